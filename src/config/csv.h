// The rows of a CSV text as the game's tables are written: quotes switch commas and line breaks to
// plain text and never reach a cell, nothing is trimmed.
#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace Configs {

class CsvReader {
  public:
    explicit CsvReader(std::string_view text) : at_(text.data()), end_(text.data() + text.size()) {
        if (text.starts_with("\xEF\xBB\xBF")) at_ += 3;  // a byte-order mark
    }

    // The cells of the next row, which hold until the call after; false at the end of the text.
    bool Next(std::vector<std::string_view>& cells);
    // Where that row began, counted from 1.
    int Line() const { return line_; }
    // The text ended inside quotes: one is missing or too many, and rows were swallowed.
    bool OpenQuote() const { return openQuote_; }

  private:
    std::string_view QuotedCell(const char* begin);
    bool AtLineEnd() const;

    const char* at_;
    const char* end_;
    int line_ = 0;
    int breaks_ = 0;
    bool openQuote_ = false;
    std::deque<std::string> quoted_;
    std::size_t quotedCount_ = 0;
};

}  // namespace Configs
