// Tables of texts: cells between separators, in quotes where they hold separators or line breaks.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace sdk {

struct TovikCSV {
    // Blank lines are skipped, and so is an empty last cell of a line. In quotes, "" and \" stand
    // for a quote, \n for a line break.
    static std::vector<std::vector<std::string>> LoadText(std::string_view text, char separator);
};

}  // namespace sdk
