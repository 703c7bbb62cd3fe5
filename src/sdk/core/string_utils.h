// Checks what players type into the SDK's forms, and encodes strings for URLs.
#pragma once

#include <string>
#include <string_view>

namespace sdk {

struct TovikStringUtils {
    // Returns whether the string has 11 characters. Does not check that they are digits.
    static bool IsMatchPhone(std::string_view value);
    static bool IsMatchEmail(std::string_view value);

    // Returns the number of characters in a UTF-8 string.
    static int Length(std::string_view text);
    // Percent-encodes a string for the query of a URL.
    static std::string EscapeUri(std::string_view text);
};

}  // namespace sdk
