#pragma once

#include <string>

struct ClipboardManager {
    // Returns whether the text was copied. An empty string is not copied.
    static bool CopyToClipboard(const std::string& copyText);
};
