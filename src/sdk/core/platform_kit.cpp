#include "sdk/core/platform_kit.h"

#include <nlohmann/json.hpp>

#include "engine/engine.h"
#include "engine/files/preferences.h"
#include "sdk/core/logger.h"
#include "sdk/core/notification_center.h"

using engine::LogLevel;
using engine::NativeObject;
using engine::SystemLanguage;

namespace sdk {
namespace {

struct DefaultPlatformInfo : IRegisterNativePlatformInfo {};

// Used if the build has no native classes.
class DefaultServiceKit : public IPlatformServiceKit {
  public:
    void WriteLog(LogLevel level, const std::string& tag, const std::string& content) override {
        engine::Log::Write(level, tag, content);
    }
    IRegisterNativePlatformInfo& GetNativeInfo() override { return info_; }

  private:
    DefaultPlatformInfo info_;
};

class AndroidPlatformInfo : public IRegisterNativePlatformInfo {
  public:
    std::string AppName() const override { return DeviceInfo("appName"); }
    std::string AppVersion() const override { return DeviceInfo("appVersion"); }
    std::string PackageName() const override { return DeviceInfo("packageName"); }
    std::string DeviceModel() const override { return DeviceInfo("deviceModel"); }
    std::string DeivceUniqueIdentifier() const override {
        return platformInfo_.Call<std::string>("DeivceUniqueIdentifier");
    }
    SystemLanguage CurrentLanguage() const override {
        const std::string tag = platformInfo_.Call<std::string>("CurrentLanguage");
        if (tag == "zh" || tag == "zh-CN") return SystemLanguage::Chinese;
        if (tag == "zh-HK" || tag == "zh-TW") return SystemLanguage::ChineseTraditional;
        return SystemLanguage::English;
    }

  private:
    std::string DeviceInfo(const char* name) const {
        const auto found = deviceInfo_.find(name);
        return found == deviceInfo_.end() ? "" : found->second;
    }

    NativeObject platformInfo_{NativeNames::CoreWrapper};
    std::map<std::string, std::string> deviceInfo_ =
        *engine::ReadRecord<std::map<std::string, std::string>>(
            platformInfo_.Call<std::string>("DeviceInfos"), "DeviceInfos");
};

// Receives notifications from the native classes and posts them in the NotificationCenter.
class AndroidNotificationHelper {
  public:
    void Post(const std::string& identifier, const std::optional<std::string>& rawValue) {
        NotificationCenter::Default().Post(identifier, rawValue ? std::any(*rawValue) : std::any());
    }
    BOOST_DESCRIBE_CLASS(AndroidNotificationHelper, (), (Post), (), ())
};

class AndroidServiceKit : public IPlatformServiceKit {
  public:
    AndroidServiceKit() {
        basicService_.Call("SetupNotification",
                           NativeObject(std::make_shared<AndroidNotificationHelper>()));
    }

    void EnableLog(bool enable) override { logService_.Call("EnableLog", enable); }
    void WriteLog(LogLevel level, const std::string& tag, const std::string& content) override {
        logService_.Call(level == LogLevel::Info      ? "LogInfo"
                         : level == LogLevel::Warning ? "LogWarning"
                                                      : "LogError",
                         tag, content);
    }
    IRegisterNativePlatformInfo& GetNativeInfo() override {
        if (!nativeInfo_) nativeInfo_.emplace();
        return *nativeInfo_;
    }

    void StorageSet(const std::string& key, const std::string& value) override {
        basicService_.Call("StorageSet", key, value);
    }
    std::string StorageGet(const std::string& key, const std::string& defaultValue) override {
        try {
            return basicService_.Call<std::string>("StorageGet", key);
        } catch (const std::exception& error) {
            Logger::Core().Error("{}", error.what());
            return defaultValue;
        }
    }
    bool StorageHasKey(const std::string& key) override {
        return basicService_.Call<bool>("StorageHasKey", key);
    }
    void StorageDeleteKey(const std::string& key) override {
        basicService_.Call("StorageDeleteKey", key);
    }

  private:
    NativeObject logService_{NativeNames::Logger};
    NativeObject basicService_{NativeNames::CoreWrapper};
    std::optional<AndroidPlatformInfo> nativeInfo_;
};

struct CurrentKit {
    std::unique_ptr<IPlatformServiceKit> service = Create();

    static std::unique_ptr<IPlatformServiceKit> Create() {
        if (NativeObject::HasClass(NativeNames::CoreWrapper))
            return std::make_unique<AndroidServiceKit>();
        return std::make_unique<DefaultServiceKit>();
    }
};

// Describes a JSON object for the log by its keys and its status code. Omits the other values,
// because they can contain tokens.
std::string KeysOf(const std::string& json) {
    const engine::Result<engine::Json> read = engine::ParseJson(json, "");
    if (!read || !read->is_object()) return fmt::format("{} bytes", json.size());
    std::vector<std::string> keys;
    for (const auto& [key, value] : read->items())
        keys.push_back(key == "statusCode" ? key + " " + engine::JsonText(value) : key);
    return fmt::format("{}", fmt::join(keys, ", "));
}

}  // namespace

void IPlatformServiceKit::StorageSet(const std::string& key, const std::string& value) {
    engine::Preferences::SetText(key, value);
    engine::Preferences::Save();
}
std::string IPlatformServiceKit::StorageGet(const std::string& key,
                                            const std::string& defaultValue) {
    const std::string value = engine::Preferences::GetText(key);
    return value.empty() ? defaultValue : value;
}
bool IPlatformServiceKit::StorageHasKey(const std::string& key) {
    return engine::Preferences::Has(key);
}
void IPlatformServiceKit::StorageDeleteKey(const std::string& key) {
    engine::Preferences::Delete(key);
}

IPlatformServiceKit& NativePlatformKit::Service() {
    return *engine::Engine::Part<CurrentKit>().service;
}

void NativeCallback::CallThenFinish(const std::function<void()>& handler) {
    try {
        handler();
    } catch (...) {
        OnFinished();
        throw;
    }
    OnFinished();
}

void NativeCallback::InvokeSuccessHandler(const std::string& jsonRaw) {
    Logger::Core().Info("AndroidBridgeCallable - Success - {}", KeysOf(jsonRaw));
    CallThenFinish([&] {
        std::string failure;
        try {
            failure = OnSuccess(jsonRaw);
        } catch (const std::exception& error) {
            failure = error.what();
        }
        if (failure.empty()) return;
        Logger::Core().Error("AndroidBridgeCallable 回调数据解析出错 - {}", failure);
        OnFailure({-1, failure});
    });
}

void NativeCallback::InvokeFailureHandler(int code, const std::string& message) {
    Logger::Core().Error("AndroidBridgeCallable - Failure - [code = {}, message = {}]", code,
                         message);
    CallThenFinish([&] { OnFailure({code, message}); });
}

}  // namespace sdk
