// Reads CSV files row by row. Commas and line breaks between quotation marks are part of the cell.
// All quotation marks are removed, also doubled ones. Spaces are kept.
#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace Configs {

class CsvReader {
  public:
    explicit CsvReader(std::string_view text) : at_(text.data()), end_(text.data() + text.size()) {
        if (text.starts_with("\xEF\xBB\xBF")) at_ += 3;  // skips the byte-order mark
    }

    // Replaces `cells` with the cells of the next row, which are valid until the next call. Returns
    // false at the end of the text.
    bool Next(std::vector<std::string_view>& cells);
    // Returns the line number where the current row begins. The first line is 1.
    int Line() const { return line_; }
    // Returns whether the text ended before a closing quotation mark. If so, the last cell may
    // contain several rows of the file.
    bool EndsInQuotes() const { return endsInQuotes_; }

  private:
    std::string_view QuotedCell(const char* begin);
    bool AtLineEnd() const;

    const char* at_;
    const char* end_;
    int line_ = 0;
    int lineBreaks_ = 0;
    bool endsInQuotes_ = false;
    std::deque<std::string> quoted_;
    std::size_t quotedCount_ = 0;
};

}  // namespace Configs
