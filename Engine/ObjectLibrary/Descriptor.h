// Owns a file descriptor of the operating system; -1 is none.
#pragma once

#include <unistd.h>

#include <utility>

namespace Brv {

class CDescriptor {
public:
    explicit CDescriptor(int number = -1) noexcept : number(number) {}
    CDescriptor(CDescriptor&& other) noexcept : number(std::exchange(other.number, -1)) {}
    CDescriptor& operator=(CDescriptor&& other) noexcept
    {
        std::swap(number, other.number);
        return *this;
    }
    ~CDescriptor()
    {
        if (IsOpen()) {
            close(number);
        }
    }

    bool IsOpen() const { return number >= 0; }
    int Number() const { return number; }
    // Hands the descriptor over to the caller.
    int Release() noexcept { return std::exchange(number, -1); }

private:
    int number;
};

} // namespace Brv
