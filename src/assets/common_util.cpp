/*
 * Turns a byte count into readable text, in steps of 1024.
 */
#include "assets/common_util.h"

#include <cmath>

std::string CommonUtil::FormatBytesToString(std::int64_t bytes) {
    static constexpr const char* SizeUnits[] = {"B", "KB", "MB", "GB", "TB"};
    double size = static_cast<double>(bytes);
    std::size_t unit = 0;
    // 1536 gives "1.5 KB". Sizes beyond the last unit stay in TB.
    for (; size >= 1024 && unit + 1 < std::size(SizeUnits); ++unit) size /= 1024;
    return fmt::format("{} {}", std::round(size * 100) / 100, SizeUnits[unit]);
}
