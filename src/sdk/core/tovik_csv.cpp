#include "sdk/core/tovik_csv.h"

#include <utility>

namespace sdk {

std::vector<std::vector<std::string>> TovikCSV::LoadText(std::string_view text, char separator) {
    std::vector<std::vector<std::string>> rows;
    std::vector<std::string> row;
    std::string cell;
    const auto endCell = [&] { row.push_back(std::exchange(cell, {})); };
    const auto endRow = [&] {
        if (!cell.empty()) endCell();
        if (!row.empty()) rows.push_back(std::exchange(row, {}));
    };
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // a byte-order mark
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char next = text[i];
        const std::string_view pair = text.substr(i, 2);
        if (!isQuoted) {
            if (next == '\r' || next == '\n')
                endRow();
            else if (next == separator)
                endCell();
            else if (next == '"')
                isQuoted = true;
            else
                cell += next;
        } else if (pair == "\\\"" || pair == "\"\"" || pair == "\\n") {
            cell += pair == "\\n" ? '\n' : '"';
            ++i;
        } else if (next == '"') {
            endCell();
            isQuoted = false;
            if (pair.size() == 2 && pair[1] == separator) ++i;
        } else {
            cell += next;
        }
    }
    endRow();
    return rows;
}

}  // namespace sdk
