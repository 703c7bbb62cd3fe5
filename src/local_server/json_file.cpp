#include "local_server/json_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/files/damaged_file.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"

namespace fs = std::filesystem;

namespace server {
namespace {

// Calls the function with the file's content. Returns an error message if the content is invalid.
std::string Load(const std::string& path, const std::function<void(const nlohmann::json&)>& load) {
    const engine::Result<std::string> text = engine::ReadFile(path);
    if (!text) throw std::runtime_error(text.error);
    try {
        load(nlohmann::json::parse(*text));
        return "";
    } catch (const std::exception& error) {
        return path + ": " + error.what();
    }
}

// Only the owner may read the file, because it can contain password hashes. fsync() makes sure that
// the content is on the disk before the file replaces the old one. Otherwise the file could be
// empty after a power cut. If this fails, errno is the reason.
bool WriteForOwnerOnly(const std::string& path, const std::string& text) {
    std::error_code error;
    if (!std::ofstream(path)) return false;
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

void JsonFile::Read(const std::function<void(const nlohmann::json&)>& load) {
    const bool exists = fs::exists(path_), hasBackup = fs::exists(BackupPath());
    if (path_.empty() || (!exists && !hasBackup)) return;
    const std::string damage = exists ? Load(path_, load) : path_ + " is missing";
    if (damage.empty()) return;
    const bool isBackupGood = hasBackup && Load(BackupPath(), load).empty();
    std::vector<std::string> damaged;
    if (exists) damaged.push_back(engine::KeepDamagedFile(path_));
    if (hasBackup && !isBackupGood) damaged.push_back(engine::KeepDamagedFile(BackupPath()));
    std::error_code ignored;
    if (isBackupGood)
        fs::rename(BackupPath(), path_, ignored);
    else
        damagedFile_ = damaged.front();
    engine::Log::Warning(
        "Server", "{}; {}{}", damage,
        isBackupGood ? "the previous version is used" : "starting anew",
        damaged.empty() ? "" : fmt::format(". Damaged files: {}", fmt::join(damaged, ", ")));
}

void JsonFile::Write(const nlohmann::json& content) {
    if (path_.empty()) return;
    std::string text = content.dump(1) + "\n";
    if (text == lastWritten_) return;
    const std::string next = path_ + ".new";
    std::error_code error;
    fs::create_directories(fs::path(path_).parent_path(), error);
    bool isWritten = WriteForOwnerOnly(next, text);
    if (isWritten) {
        // This fails the first time, because there is no previous version yet.
        fs::rename(path_, BackupPath(), error);
        fs::rename(next, path_, error);
        isWritten = !error;
    } else {
        error.assign(errno, std::generic_category());
    }
    if (isWritten)
        lastWritten_ = std::move(text);
    else if (!isFailing_)
        engine::Log::Warning("Server", "can't save changes to {}: {}", path_, error.message());
    isFailing_ = !isWritten;
}

void JsonFile::Delete() const {
    if (path_.empty()) return;
    // The names of all versions begin with that of the file.
    const std::string file = fs::absolute(path_).string();
    for (const std::string& version : engine::ListFiles(fs::path(file).parent_path().string())) {
        if (!version.starts_with(file)) continue;
        std::error_code error;
        fs::remove(version, error);
        if (error) engine::Log::Warning("Server", "can't delete {}: {}", version, error.message());
    }
}

}  // namespace server
