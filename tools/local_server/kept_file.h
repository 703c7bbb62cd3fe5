// What the server keeps between two runs, as JSON in one file. A new text takes the old one's place
// only when it is whole, and the old one stays beside it as the last good copy. That is taken when
// the file is damaged; without it whoever reads begins anew. Damaged files are set aside.
//
//   KeptFile file("accounts.json");
//   file.Read([&](const nlohmann::json& kept) { players = kept.at("players"); });
//   file.Write({{"players", players}});
#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

namespace server {

class KeptFile {
  public:
    explicit KeptFile(std::string path) : path_(std::move(path)) {}  // empty: nothing is kept
    const std::string& Path() const { return path_; }

    // What is called throws when it can make nothing of the text, and has changed nothing then.
    // Throws when the file cannot be read for now, and leaves it alone.
    void Read(const std::function<void(const nlohmann::json&)>& take);
    // Where the damaged file lies, if there was nothing else to begin with; else empty.
    const std::string& Lost() const { return lost_; }
    // What cannot be written is told in the log; the next call tries again.
    void Write(const nlohmann::json& content);
    bool IsFailing() const { return isFailing_; }

  private:
    std::string LastGood() const { return path_ + ".last"; }

    std::string path_;
    std::string written_;
    std::string lost_;
    bool isFailing_ = false;
};

}  // namespace server
