// Reads the rows of a CSV text. Commas and line breaks inside quotes are part of the cell. All
// quotes are removed, also doubled ones. Spaces are kept.
#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace Configs {

class CsvReader {
  public:
    explicit CsvReader(std::string_view text) : at_(text.data()), end_(text.data() + text.size()) {
        if (text.starts_with("\xEF\xBB\xBF")) at_ += 3;  // byte-order mark
    }

    // Returns the cells of the next row, valid until the next call. Returns false at the end of the
    // text.
    bool Next(std::vector<std::string_view>& cells);
    // Returns the line where this row begins, from 1.
    int Line() const { return line_; }
    // Returns whether the text ended inside quotes. Then a quote is missing or surplus, and several
    // rows were read as one cell.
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
