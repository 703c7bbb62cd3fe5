#pragma once

#include <string>

struct ClipboardManager {
    // Whether the text is on the device's clipboard now. An empty one leaves it as it is.
    static bool CopyToClipboard(const std::string& copyText);
};
