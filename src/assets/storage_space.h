// The total and the free space of the disk that contains the player's folder.
#pragma once

#include <cstdint>
#include <string>

#include "assets/common_util.h"

class StorageSpace {
  public:
    // The constructor and ForceUpdateStorageSpace() measure the disk. The other functions return
    // the values of the last measurement. Throws if the measurement fails.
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
