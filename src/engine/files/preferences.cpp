/*
 * Keeps all settings as one JSON object in memory, read from preferences.json when the Store is
 * created. Getters look only there. Setters and Delete() change it and call MarkChanged(), which
 * sets the time of the next save. A step in the late phase saves when that time has come;
 * Preferences::Save() and the destructor do so at once.
 */
#include "engine/files/preferences.h"

#include <filesystem>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/engine.h"
#include "engine/files/damaged_file.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"

namespace engine {
namespace {

// Writing a file can take longer than a frame, and while the player drags a slider, its setting
// changes in each frame. So the settings are saved when there was no change for some time.
constexpr double SaveDelay = 0.5;  // seconds

class Store {
  public:
    Store() {
        During(Phase::Late).Add(life_.GetLife(), [this] {
            if (Clock::UnscaledTime() >= saveTime_) Save();
        });
        // With an error code, exists() does not throw; a failed check counts as no file.
        std::error_code ignored;
        if (!std::filesystem::exists(path_, ignored)) return;
        const Result<std::string> text = ReadFile(path_);
        // Turns a read error into the same kind of result as a syntax error, so one branch handles
        // both.
        Result<Json> read = text ? ParseJson(*text, path_) : Result<Json>{{}, text.error};
        if (read && read->is_object()) {
            values = std::move(*read);
            return;
        }
        Log::Error("Preferences",
                   "cannot read the preferences, so all are reset; the old file is now {}: {}",
                   KeepDamagedFile(path_), read ? "not an object" : read.error);
    }
    ~Store() { Save(); }

    void MarkChanged() {
        unsaved_ = true;
        // Each change moves the save: changes at 10.0 and 10.3 lead to one write, at 10.8 or just
        // after.
        saveTime_ = Clock::UnscaledTime() + SaveDelay;
    }

    // Writes all settings to the disk. If that fails, tries again after the next change and at the
    // end of the program.
    void Save() {
        // Reset before the write, so that a failed write is not repeated in each frame.
        saveTime_ = Never;
        if (!unsaved_) return;
        const std::string error = WriteFile(path_, JsonText(values, Layout::Indented));
        unsaved_ = !error.empty();
        if (unsaved_) Log::Error("Preferences", "{}", error);
    }

    Json values = Json::object();

  private:
    static constexpr double Never = std::numeric_limits<double>::infinity();

    bool unsaved_ = false;
    double saveTime_ = Never;
    std::string path_ = GetFolders().player + "/preferences.json";
    CancellationSource life_;
};

Store& CurrentStore() {
    return Engine::Part<Store>();
}

// A value of another type counts as missing: GetInt() for a stored 0.5 returns the fallback, while
// GetFloat() also takes a stored 3.
template <class T>
T Get(const std::string& key, bool (Json::*hasType)() const noexcept, T fallback) {
    const Json& values = CurrentStore().values;
    const auto found = values.find(key);
    return found != values.end() && ((*found).*hasType)() ? found->template get<T>() : fallback;
}

void Set(const std::string& key, Json value) {
    // A new key starts as null, which equals no value set here, so even a first 0 is saved.
    Json& stored = CurrentStore().values[key];
    if (stored == value) return;
    stored = std::move(value);
    CurrentStore().MarkChanged();
}

}  // namespace

int Preferences::GetInt(const std::string& key, int fallback) {
    return Get(key, &Json::is_number_integer, fallback);
}
std::int64_t Preferences::GetTime(const std::string& key) {
    return Get(key, &Json::is_number_integer, std::int64_t{0});
}
float Preferences::GetFloat(const std::string& key, float fallback) {
    return Get(key, &Json::is_number, fallback);
}
std::string Preferences::GetText(const std::string& key, std::string fallback) {
    return Get(key, &Json::is_string, std::move(fallback));
}
void Preferences::SetInt(const std::string& key, std::int64_t value) {
    Set(key, value);
}
void Preferences::SetFloat(const std::string& key, float value) {
    Set(key, value);
}
void Preferences::SetText(const std::string& key, const std::string& value) {
    Set(key, value);
}

bool Preferences::Has(const std::string& key) {
    return CurrentStore().values.contains(key);
}

void Preferences::Delete(const std::string& key) {
    // erase() returns 0 for an unknown key, and then nothing needs to be saved.
    if (CurrentStore().values.erase(key)) CurrentStore().MarkChanged();
}

void Preferences::Save() {
    CurrentStore().Save();
}

}  // namespace engine
