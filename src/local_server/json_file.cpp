#include "local_server/json_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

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
// empty after a power cut.
bool WriteForOwnerOnly(const std::string& path, const std::string& text) {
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

void JsonFile::Read(const std::function<void(const nlohmann::json&)>& load) {
    const bool exists = fs::exists(path_), hasBackup = fs::exists(BackupPath());
    if (path_.empty() || (!exists && !hasBackup)) return;
    const std::string damage = exists ? Load(path_, load) : path_ + " is missing";
    if (damage.empty()) return;
    const bool isBackupGood = hasBackup && Load(BackupPath(), load).empty();
    std::error_code ignored;
    if (exists) fs::rename(path_, path_ + ".broken", ignored);
    if (hasBackup)
        fs::rename(BackupPath(), isBackupGood ? path_ : BackupPath() + ".broken", ignored);
    if (!isBackupGood) damagedFile_ = (exists ? path_ : BackupPath()) + ".broken";
    engine::Log::Warning("Server", "{}; {}. Damaged files now end in .broken", damage,
                         isBackupGood ? "the previous version is used" : "starting anew");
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
    }
    if (isWritten)
        lastWritten_ = std::move(text);
    else if (!isFailing_)
        engine::Log::Warning("Server", "can't save changes: {} can't be written", path_);
    isFailing_ = !isWritten;
}

void JsonFile::Delete() const {
    if (path_.empty()) return;
    for (const std::string& version : {path_, BackupPath()}) {
        for (const char* ending : {"", ".new", ".broken"}) {
            std::error_code error;
            fs::remove(version + ending, error);
            if (error)
                engine::Log::Warning("Server", "can't delete {}: {}", version + ending,
                                     error.message());
        }
    }
}

}  // namespace server
