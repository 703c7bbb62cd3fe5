// The result of an operation that can fail, such as reading a file: the value, or an error that
// says what went wrong and names the source.
#pragma once

#include <string>

namespace engine {

template <class T>
struct [[nodiscard]] Result {
    T value{};
    std::string error;

    explicit operator bool() const { return error.empty(); }
    T& operator*() { return value; }
    const T& operator*() const { return value; }
    T* operator->() { return &value; }
    const T* operator->() const { return &value; }
};

}  // namespace engine
