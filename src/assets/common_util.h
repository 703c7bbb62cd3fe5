#pragma once

#include <cstdint>
#include <string>

class CommonUtil {
  public:
    // "1.5 KB".
    static std::string FormatBytesToString(std::int64_t bytes);
};
