// The native classes for the SDK's log, its storage and information about the device.
#include <nlohmann/json.hpp>

#include "engine/engine.h"
#include "engine/files/damaged_file.h"
#include "engine/files/files.h"
#include "sdk/core/native/notifier.h"
#include "sdk/core/platform_kit.h"

using engine::Log;
using engine::LogLevel;
using engine::SystemInfo;

namespace sdk {
namespace {

// Stores strings by key. Only the current user may read the file, because it contains tokens.
class Storage {
  public:
    Storage() {
        std::error_code ignored;
        if (!std::filesystem::exists(path_, ignored)) return;
        const engine::Result<std::string> text = engine::ReadFile(path_);
        auto read = text ? engine::ReadRecord<std::map<std::string, std::string>>(*text, path_)
                         : engine::Result<std::map<std::string, std::string>>{{}, text.error};
        if (read) {
            values = std::move(*read);
            return;
        }
        Log::Error("Storage",
                   "cannot read the SDK's storage, so it is reset; the old file is now {}: {}",
                   engine::KeepDamagedFile(path_), read.error);
    }
    // The disk may have been full, and may have space again. Without this, players who have logged
    // in meanwhile would have to log in again at the next start.
    ~Storage() {
        if (isUnsaved_) Write();
    }

    void Save() {
        const std::string error = Write();
        isUnsaved_ = !error.empty();
        if (isUnsaved_) throw engine::NativeError(error);
    }

    // Deletes a value, such as the token of a player who logs out, and saves the file. If the disk
    // is full, deletes the old file first to make room. Otherwise the value would still be there at
    // the next start.
    void Delete(const std::string& key) {
        if (!values.erase(key)) return;
        try {
            Save();
        } catch (const engine::NativeError&) {
            std::remove(path_.c_str());
            Save();
        }
    }

    std::map<std::string, std::string> values;

  private:
    // Returns an error message, or an empty string.
    std::string Write() const {
        return engine::WriteFile(path_, engine::WriteRecord(values, engine::Layout::Indented),
                                 engine::Readers::OwnerOnly);
    }

    std::string path_ = engine::GetFolders().player + "/sdk/storage.json";
    bool isUnsaved_ = false;  // the last Save() has failed
};

struct Listeners {
    engine::NativeObject notifications;
};

class CoreWrapper {
  public:
    void SetupNotification(const engine::NativeObject& listener) {
        NativeNotifier::Listen(listener);
    }

    void StorageSet(const std::string& key, const std::string& value) {
        CurrentStorage().values[key] = value;
        CurrentStorage().Save();
    }
    std::string StorageGet(const std::string& key) {
        const auto found = CurrentStorage().values.find(key);
        return found == CurrentStorage().values.end() ? "" : found->second;
    }
    bool StorageHasKey(const std::string& key) { return CurrentStorage().values.contains(key); }
    void StorageDeleteKey(const std::string& key) { CurrentStorage().Delete(key); }

    std::string DeviceInfos() {
        return engine::JsonText({{"appName", SystemInfo::AppName()},
                                 {"appVersion", SystemInfo::AppVersion()},
                                 {"packageName", SystemInfo::AppIdentifier()},
                                 {"deviceModel", SystemInfo::DeviceModel()}});
    }
    std::string DeivceUniqueIdentifier() { return SystemInfo::DeviceUniqueIdentifier(); }
    std::string CurrentLanguage() { return SystemInfo::LanguageTag(); }

    BOOST_DESCRIBE_CLASS(CoreWrapper, (),
                         (SetupNotification, StorageSet, StorageGet, StorageHasKey,
                          StorageDeleteKey, DeviceInfos, DeivceUniqueIdentifier, CurrentLanguage),
                         (), ())

  private:
    static Storage& CurrentStorage() { return engine::Engine::Part<Storage>(); }
};
const engine::NativeClass<CoreWrapper> coreWrapper(NativeNames::CoreWrapper);

class NativeLogger {
  public:
    void EnableLog(bool enable) { State().isInfoEnabled = enable; }
    void LogInfo(const std::string& tag, const std::string& content) {
        if (State().isInfoEnabled) Write(LogLevel::Info, tag, content);
    }
    void LogWarning(const std::string& tag, const std::string& content) {
        Write(LogLevel::Warning, tag, content);
    }
    void LogError(const std::string& tag, const std::string& content) {
        Write(LogLevel::Error, tag, content);
    }
    BOOST_DESCRIBE_CLASS(NativeLogger, (), (EnableLog, LogInfo, LogWarning, LogError), (), ())

  private:
    struct LogState {
        bool isInfoEnabled = true;
    };
    static LogState& State() { return engine::Engine::Part<LogState>(); }

    // Removes the brackets around the tag, because Log::Write() adds its own.
    static void Write(LogLevel level, std::string_view tag, const std::string& content) {
        if (tag.starts_with("[ ") && tag.ends_with(" ]")) tag = tag.substr(2, tag.size() - 4);
        Log::Write(level, tag, content);
    }
};
const engine::NativeClass<NativeLogger> nativeLogger(NativeNames::Logger);

}  // namespace

void NativeNotifier::Listen(engine::NativeObject listener) {
    engine::Engine::Part<Listeners>().notifications = std::move(listener);
}

void NativeNotifier::Post(const std::string& identifier, const std::optional<std::string>& value) {
    const engine::NativeObject listener = engine::Engine::Part<Listeners>().notifications;
    if (!listener) return;
    value ? listener.Call("Post", identifier, *value) : listener.Call("Post", identifier);
}

}  // namespace sdk
