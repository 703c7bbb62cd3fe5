// What came of asking the outside world (a file, a peer, a table) for something: the value, or a
// text that says why there is none and names its source.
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
