// Saves JSON in a file. The file is only replaced after the new version has been written
// completely. The previous version is kept beside it, with ".last" appended, and is loaded if the
// file is damaged. Damaged files are kept: see engine::KeepDamagedFile().
//
//   JsonFile file("accounts.json");
//   file.Read([&](const nlohmann::json& saved) { players = saved.at("players"); });
//   file.Write({{"players", players}});
#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>

namespace server {

class JsonFile {
  public:
    explicit JsonFile(std::string path) : path_(std::move(path)) {}  // empty: saves nothing
    const std::string& Path() const { return path_; }

    // Calls the function with the saved JSON, if there is any. The function must throw if the
    // content is invalid, and must not change anything in this case. Throws if the file can't be
    // read at the moment.
    void Read(const std::function<void(const nlohmann::json&)>& load);
    // Returns the path of the damaged file if no good version was left, else an empty string.
    const std::string& DamagedFile() const { return damagedFile_; }
    // Saves the JSON if it has changed. On failure, logs a warning, and the next call tries again.
    void Write(const nlohmann::json& content);
    bool IsFailing() const { return isFailing_; }  // the last Write() has failed
    // Deletes the file, its previous version and damaged ones. On failure, logs a warning.
    void Delete() const;

  private:
    std::string BackupPath() const { return path_ + ".last"; }

    std::string path_;
    std::string lastWritten_;
    std::string damagedFile_;
    bool isFailing_ = false;
};

}  // namespace server
