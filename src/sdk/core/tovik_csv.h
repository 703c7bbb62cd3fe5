// Parses CSV tables, such as the translations of the SDK's texts.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace sdk {

struct TovikCSV {
    // Returns the rows with their cells. Skips blank lines, and an empty cell at the end of a row.
    // A cell can be quoted; within the quotes, "" and \" mean a quote, and \n means a line break.
    static std::vector<std::vector<std::string>> LoadText(std::string_view text, char separator);
};

}  // namespace sdk
