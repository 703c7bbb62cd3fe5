// How much room the player's disk has, as it was when somebody asked to measure it.
#pragma once

#include <cstdint>
#include <string>

#include "assets/common_util.h"

class StorageSpace {
  public:
    // Both fail with an exception when the disk cannot be asked.
    StorageSpace() { ForceUpdateStorageSpace(); }
    void ForceUpdateStorageSpace();

    std::int64_t GetTotalSize() const { return totalSize_; }
    std::int64_t GetAvailableSize() const { return availableSize_; }
    std::string FormatBytesToString(std::int64_t bytes) const {
        return CommonUtil::FormatBytesToString(bytes);
    }

  private:
    std::int64_t totalSize_ = 0;
    std::int64_t availableSize_ = 0;
};
