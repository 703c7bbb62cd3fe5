// The size of the player's disk, as of the last measurement.
#pragma once

#include <cstdint>
#include <string>

#include "assets/common_util.h"

class StorageSpace {
  public:
    // Both measure the disk. They throw if that fails.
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
