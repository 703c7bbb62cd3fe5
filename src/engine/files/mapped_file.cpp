/*
 * Maps a file read-only into memory and unmaps it on destruction; an empty file has a null start
 * and no mapping.
 */
#include "engine/files/mapped_file.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace engine {

Result<std::unique_ptr<MappedFile>> MappedFile::Open(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat status {};
    void* start = nullptr;
    bool isOpen = file >= 0 && fstat(file, &status) == 0;
    // mmap() rejects a length of 0, so an empty file is opened without it.
    if (isOpen && status.st_size > 0) {
        start = mmap(nullptr, status.st_size, PROT_READ, MAP_PRIVATE, file, 0);
        isOpen = start != MAP_FAILED;
    }
    // Built before close(), which could change errno.
    std::string error = isOpen ? "" : fmt::format("cannot read {}: {}", path, std::strerror(errno));
    // The mapping stays valid without the descriptor.
    if (file >= 0) close(file);
    if (!isOpen) return {nullptr, std::move(error)};
    return {std::unique_ptr<MappedFile>(new MappedFile(static_cast<char*>(start), status.st_size)),
            {}};
}

MappedFile::~MappedFile() {
    if (start_) munmap(start_, size_);
}

void MappedFile::ReleaseMemory() const {
    // Views from Bytes() stay valid, because the mapping itself remains.
    if (start_) madvise(start_, size_, MADV_DONTNEED);
}

}  // namespace engine
