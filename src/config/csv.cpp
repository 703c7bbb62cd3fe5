/*
 * Splits the text in a single pass. A cell without quotation marks is a view into the text itself;
 * other cells are put together in buffers of the reader. Next() jumps between special characters,
 * and QuotedCell() leaves at_ on the comma or line end after its cell, or at the end of the text.
 */
#include "config/csv.h"

namespace Configs {

namespace {

struct SpecialCharacters {
    constexpr SpecialCharacters() {
        for (char c : {',', '\n', '\r', '"'}) is[static_cast<unsigned char>(c)] = true;
    }
    bool is[256] = {};
};
constexpr SpecialCharacters specialCharacters;

const char* FindSpecial(const char* at, const char* end) {
    while (at != end && !specialCharacters.is[static_cast<unsigned char>(*at)]) ++at;
    return at;
}

}  // namespace

bool CsvReader::AtLineEnd() const {
    return *at_ == '\n' || (*at_ == '\r' && at_ + 1 != end_ && at_[1] == '\n');
}

bool CsvReader::Next(std::vector<std::string_view>& cells) {
    cells.clear();
    quotedCount_ = 0;
    line_ = ++lineBreaks_;
    if (at_ == end_) return false;
    for (const char* begin = at_;;) {
        at_ = FindSpecial(at_, end_);
        if (at_ != end_ && *at_ == '\r' && !AtLineEnd()) {
            ++at_;
            continue;
        }
        const bool quoted = at_ != end_ && *at_ == '"';
        cells.push_back(quoted ? QuotedCell(begin)
                               : std::string_view(begin, static_cast<std::size_t>(at_ - begin)));
        if (at_ == end_) return true;
        if (*at_ != ',') break;
        // A comma at the very end of the text still yields a last, empty cell.
        begin = ++at_;
    }
    at_ += *at_ == '\r' ? 2 : 1;
    return true;
}

std::string_view CsvReader::QuotedCell(const char* begin) {
    // A deque doesn't move its strings when it grows, so views of earlier cells stay valid.
    if (quotedCount_ == quoted_.size()) quoted_.emplace_back();
    std::string& cell = quoted_[quotedCount_++];
    cell.assign(begin, at_);
    bool inQuotes = false;
    for (; at_ != end_; ++at_) {
        if (*at_ == '"') {
            inQuotes = !inQuotes;
        } else if (!inQuotes && (*at_ == ',' || AtLineEnd())) {
            break;
        } else {
            lineBreaks_ += *at_ == '\n';
            cell += *at_;
        }
    }
    endsInQuotes_ = inQuotes;
    return cell;
}

}  // namespace Configs
