#pragma once

#include <cstdint>
#include <string>

class CommonUtil {
  public:
    // Returns a text such as "1.5 KB".
    static std::string FormatBytesToString(std::int64_t bytes);
};
