// A file whose bytes the system reads when they are used.
//
//   const auto file = MappedFile::Open(path);
//   if (file) Use((*file)->Bytes());
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/files/result.h"

namespace engine {

class MappedFile {
  public:
    static Result<std::unique_ptr<MappedFile>> Open(const std::string& path);
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;

    std::string_view Bytes() const { return {start_, size_}; }
    // Frees the memory of all bytes that were read. The system reads them again if necessary.
    void ReleaseMemory() const;

  private:
    MappedFile(char* start, std::size_t size) : start_(start), size_(size) {}

    char* const start_;  // null if the file is empty
    const std::size_t size_;
};

}  // namespace engine
