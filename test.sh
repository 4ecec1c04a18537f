#!/bin/bash
# Builds everything and runs all tests: `./test.sh` as released, `./test.sh sanitizers` with
# the address and undefined-behaviour sanitizers. Installs what a Debian 12 machine lacks.
cd "$(dirname "$0")" && . .ci/setup.sh

preset=${1:-release}
if [ "$preset" != release ] && [ "$preset" != sanitizers ]; then
    echo "usage: ./test.sh [release | sanitizers]" >&2
    exit 2
fi

build "$preset"
step "testing ($preset)"
ctest --preset "$preset"
