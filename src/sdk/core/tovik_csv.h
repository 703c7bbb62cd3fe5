// Parses CSV tables. Cells that contain separators or line breaks are quoted.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace sdk {

struct TovikCSV {
    // Skips blank lines and an empty last cell. In quotes, "" and \" mean a quote, \n a line break.
    static std::vector<std::vector<std::string>> LoadText(std::string_view text, char separator);
};

}  // namespace sdk
