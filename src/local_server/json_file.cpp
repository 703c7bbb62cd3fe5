#include "local_server/json_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/files/files.h"
#include "engine/tasks/log.h"

namespace fs = std::filesystem;

namespace server {
namespace {

// Calls the function with the file's content. Returns an error message if the content is invalid.
std::string Take(const std::string& path, const std::function<void(const nlohmann::json&)>& take) {
    const engine::Result<std::string> text = engine::ReadFile(path);
    if (!text) throw std::runtime_error(text.error);
    try {
        take(nlohmann::json::parse(*text));
        return "";
    } catch (const std::exception& error) {
        return path + ": " + error.what();
    }
}

// Only the owner may read the file, because it can contain password hashes. fsync() makes sure that
// the content is on the disk before the file replaces the old one. Otherwise the file could be
// empty after a power cut.
bool WriteForOwnerAlone(const std::string& path, const std::string& text) {
    std::error_code error;
    std::ofstream(path).close();
    fs::permissions(path, fs::perms::owner_read | fs::perms::owner_write, error);
    if (error) return false;
    std::ofstream file(path);
    file << text;
    file.close();
    if (file.fail()) return false;
    const int written = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isOnDisk = written >= 0 && fsync(written) == 0;
    if (written >= 0) close(written);
    return isOnDisk;
}

}  // namespace

void JsonFile::Read(const std::function<void(const nlohmann::json&)>& take) {
    const bool isThere = fs::exists(path_), hasLast = fs::exists(LastGood());
    if (path_.empty() || (!isThere && !hasLast)) return;
    const std::string damage = isThere ? Take(path_, take) : path_ + " is missing";
    if (damage.empty()) return;
    const bool hasCopy = hasLast && Take(LastGood(), take).empty();
    std::error_code ignored;
    if (isThere) fs::rename(path_, path_ + ".broken", ignored);
    if (hasLast) fs::rename(LastGood(), hasCopy ? path_ : LastGood() + ".broken", ignored);
    if (!hasCopy) lost_ = (isThere ? path_ : LastGood()) + ".broken";
    engine::Log::Warning("Server", "{}: {}; damaged files end in .broken now",
                         hasCopy ? "taking the last good copy" : "beginning anew", damage);
}

void JsonFile::Write(const nlohmann::json& content) {
    if (path_.empty()) return;
    std::string text = content.dump(1) + "\n";
    if (text == written_) return;
    const std::string next = path_ + ".new";
    std::error_code error;
    fs::create_directories(fs::path(path_).parent_path(), error);
    bool isWhole = WriteForOwnerAlone(next, text);
    if (isWhole) {
        fs::rename(path_, LastGood(), error);  // fails the first time, without effect
        fs::rename(next, path_, error);
        isWhole = !error;
    }
    if (isWhole)
        written_ = std::move(text);
    else if (!isFailing_)
        engine::Log::Warning("Server", "what changes is not kept: {} cannot be written", path_);
    isFailing_ = !isWhole;
}

}  // namespace server
