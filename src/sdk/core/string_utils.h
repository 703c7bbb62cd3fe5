// What players type into the SDK's forms, and texts in addresses.
#pragma once

#include <string>
#include <string_view>

namespace sdk {

struct TovikStringUtils {
    // Of 11 characters; nothing else is asked.
    static bool IsMatchPhone(std::string_view value);
    static bool IsMatchEmail(std::string_view value);

    // How many characters a player sees, where the text has more bytes.
    static int Length(std::string_view text);
    // For the query of an address.
    static std::string EscapeUri(std::string_view text);
};

}  // namespace sdk
