# Shared by the scripts that build the project; they source it from the project's folder.
# Prepares a Debian 12 machine and builds, and says which step failed.

set -Eeuo pipefail

packages=(g++ cmake ninja-build pkg-config libgtest-dev libgmock-dev libbenchmark-dev libicu-dev libre2-dev nettle-dev
    zlib1g-dev)

current_step="starting"
trap 'echo "FAILED while $current_step." >&2' ERR

step()
{
    current_step=$1
    echo "== ${1^} ..."
}

is_installed()
{
    [ "$(dpkg-query -W -f '${db:Status-Status}' "$1" 2>/dev/null)" = installed ]
}

as_root()
{
    if [ "$(id -u)" = 0 ]; then
        env DEBIAN_FRONTEND=noninteractive "$@"
    else
        sudo env DEBIAN_FRONTEND=noninteractive "$@"
    fi
}

install_packages()
{
    local missing=() package
    for package in "${packages[@]}"; do
        is_installed "$package" || missing+=("$package")
    done
    if [ ${#missing[@]} = 0 ]; then
        return
    fi
    step "installing ${missing[*]}"
    if ! command -v apt-get >/dev/null || { [ "$(id -u)" != 0 ] && ! command -v sudo >/dev/null; }; then
        echo "This needs Debian's apt-get, as root or through sudo. Install the packages above yourself, then run this again." >&2
        return 1
    fi
    as_root apt-get update -qq
    as_root apt-get install -y -qq -o Dpkg::Use-Pty=0 --no-install-recommends "${missing[@]}"
}

# build PRESET [TARGET...]
build()
{
    local preset=$1
    shift
    install_packages
    step "configuring the $preset build"
    cmake --preset "$preset" >/dev/null
    step "building ($preset)"
    cmake --build --preset "$preset" ${@:+--target "$@"}
}
