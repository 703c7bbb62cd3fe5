/*
 * Finds the folders of the package and the player, and reads, writes and lists files. The folders
 * are stored in a part of the engine, so GetFolders and SetFolders need a running engine, and
 * changes last until it ends. ReadFile and WriteFile return errors as text made from errno.
 */
#include "engine/files/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>

#include "engine/engine.h"

namespace engine {
namespace {

std::string DefaultPlayerFolder() {
    // By the variable's standard, a relative path is ignored.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
        return std::string(data) + "/plumora";
    const char* home = std::getenv("HOME");
    if (!home || !*home) {
        const passwd* const user = getpwuid(getuid());
        home = user ? user->pw_dir : ".";
    }
    return std::string(home) + "/.local/share/plumora";
}

struct FolderState {
    // The defaults are worked out when an engine first uses this part, so each engine reads the
    // environment anew.
    Folders folders{BesideProgram("package"), DefaultPlayerFolder()};
};

std::string SystemError(std::string_view what, const std::string& path) {
    return fmt::format("cannot {} {}: {}", what, path, std::strerror(errno));
}

}  // namespace

std::string BesideProgram(const std::string& name) {
    std::error_code error;
    const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
    // Goes up from the program's own folder: for /opt/game/bin/run and "package", this gives
    // /opt/game/package. If the link cannot be read, only the name remains, as a relative path.
    return (program.parent_path().parent_path() / name).string();
}

const Folders& GetFolders() {
    return Engine::Part<FolderState>().folders;
}

void SetFolders(Folders folders) {
    Folders& known = Engine::Part<FolderState>().folders;
    // An empty path leaves the known folder as it is, so either can be set alone.
    if (!folders.package.empty()) known.package = std::move(folders.package);
    if (!folders.player.empty()) known.player = std::move(folders.player);
}

Result<std::string> ReadFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {{}, SystemError("read", path)};
    std::string bytes;
    struct stat status {};
    // Reserves one byte more than the file has. The last read, which finds the end of the file,
    // then needs no new memory.
    if (fstat(file, &status) == 0 && S_ISREG(status.st_mode)) bytes.reserve(status.st_size + 1);
    ssize_t count = 0;
    do {
        const std::size_t size = bytes.size();
        // Needed if the size was unknown or the file grew meanwhile. Doubling keeps the number of
        // copies low.
        if (size == bytes.capacity()) bytes.reserve(size * 2 + 4096);
        bytes.resize(bytes.capacity());
        count = read(file, bytes.data() + size, bytes.size() - size);
        // Drops the bytes that read() did not fill. A failed read returns -1, which counts as 0
        // here.
        bytes.resize(size + std::max<ssize_t>(count, 0));
    } while (count > 0);
    // Made before close(), which can change errno.
    const std::string error = count < 0 ? SystemError("read", path) : "";
    close(file);
    if (!error.empty()) return {{}, error};
    return {std::move(bytes), {}};
}

std::string WriteFile(const std::string& path, std::string_view bytes, Readers readers) {
    const bool isPrivate = readers == Readers::OwnerOnly;
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    if (isPrivate && chmod(folder.c_str(), 0700) != 0)
        return SystemError("restrict access to", folder);
    // The bytes go to a second file in the same folder, which rename() then puts in place in one
    // step. If writing fails halfway, the old file is still whole.
    const std::string temporaryPath = path + ".new";
    const mode_t mode = isPrivate ? 0600 : 0644;
    const int file = open(temporaryPath.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
    if (file < 0) return SystemError("write", path);
    // Sets the access rights again, because a temporary file from an earlier run may be readable
    // for other users.
    bool isWritten = !isPrivate || fchmod(file, mode) == 0;
    for (std::string_view rest = bytes; isWritten && !rest.empty();) {
        // write() may take fewer bytes than offered, so the loop continues with the rest.
        const ssize_t written = write(file, rest.data(), rest.size());
        isWritten = written > 0;
        if (isWritten) rest.remove_prefix(written);
    }
    // The contents must reach the disk before the rename makes them the current file.
    isWritten = isWritten && fsync(file) == 0;
    std::string error = isWritten ? "" : SystemError("write", path);
    if (close(file) != 0 && isWritten) error = SystemError("write", path);
    if (error.empty() && std::rename(temporaryPath.c_str(), path.c_str()) != 0)
        error = SystemError("write", path);
    if (!error.empty()) std::remove(temporaryPath.c_str());
    return error;
}

std::vector<std::string> ListFiles(const std::string& folder) {
    namespace fs = std::filesystem;
    std::vector<std::string> files;
    std::error_code error;
    // An error ends the walk and keeps what was found, so a missing folder gives an empty list.
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->is_regular_file(error)) files.push_back(entry->path().string());
    std::sort(files.begin(), files.end());
    return files;
}

}  // namespace engine
