// For modules that are still being built: calls those members that they have by now.
#pragma once

#include <string>

#define WHEN_BUILT(object, ...)                                     \
    [&](auto& it) {                                                 \
        if constexpr (requires { it.__VA_ARGS__; }) it.__VA_ARGS__; \
    }(object)

#define TEXT_WHEN_BUILT(Class, ...)                                        \
    [&]<class C = Class>()->std::string {                                  \
        if constexpr (requires { C::__VA_ARGS__; }) return C::__VA_ARGS__; \
        return "";                                                         \
    }                                                                      \
    ()
