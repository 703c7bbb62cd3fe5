// The interfaces of the SDK's modules. See module_register.h for how to find a module.
#pragma once

#include <map>
#include <optional>

#include "engine/device/system_info.h"
#include "sdk/core/configuration.h"
#include "sdk/core/module_register.h"
#include "sdk/core/request.h"
#include "sdk/core/typed_storage.h"

namespace sdk {

class IRegisterConfiguration : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.configuration";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 999; }

    virtual const TovikConfiguration& Base() const = 0;
    // Returns the server's address, empty if the game's environment and region have no server.
    virtual std::string ServiceApiBaseURL() const = 0;
    // Returns whether the server has sent the configuration. Until then, ServerConfig() is empty.
    virtual bool IsUpdated() const = 0;
    virtual const AppServerConfig& ServerConfig() const = 0;
    virtual void FetchServerConfig(ResultCallable<AppServerConfig> callable = {}) = 0;
};

class IRegisterNetwork : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.network";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 900; }

    // Sends a request and calls one of the callbacks with the result. A request with the player's
    // token fails if another account logs in before the response arrives.
    template <class T>
    void Send(TovikRequestAbstract<T> request, ResultCallable<T> callable) {
        RequestCallbacks callbacks{callable.Owner, nullptr, [callable](const ServiceError& error) {
                                       callable.InvokeFailure(error);
                                   }};
        callbacks.succeed = [callable, path = request.Path](const std::string& body) {
            engine::Result<T> result;
            if (!std::is_same_v<T, TovikVoid> || !body.empty())
                result = engine::ReadRecord<T>(body, path);
            if (result) callable.InvokeSuccess(*result);
            return result.error;
        };
        SendRequest(std::make_shared<TovikRequest>(std::move(request)), std::move(callbacks));
    }

  protected:
    // The callbacks of a request in a form that doesn't depend on the type of the response.
    struct RequestCallbacks {
        engine::Life owner;
        // Handles the body of a successful response. Returns an error message if the body can't be
        // parsed.
        std::function<std::string(const std::string& body)> succeed;
        std::function<void(const ServiceError&)> fail;
    };
    virtual void SendRequest(std::shared_ptr<TovikRequest> request, RequestCallbacks callbacks) = 0;
};

class IRegisterDataStorage : public ITovikModule, public TypedStorage {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.data.storage";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 910; }
};

// Translates the texts of the SDK's own pages and messages.
class IRegisterLocalization : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.localization";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 980; }

    engine::Signal<engine::SystemLanguage> OnLanguageChange;

    virtual engine::SystemLanguage CurrentLanguage() const = 0;
    virtual std::string CurrentLanguageCode() const = 0;  // "zh", "zh-hant" or "en"
    virtual void SetLanguage(engine::SystemLanguage language) = 0;
    // Loads a table from TSDK/Localization, for example "account_ui_i18n".
    virtual void LoadStringsFromResources(const std::string& fileName) = 0;
    // Returns the identifier itself if there is no translation.
    virtual std::string GetLocalizedString(const std::string& identifier) const = 0;
};

class IRegisterNativePlatformInfo : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.native.platform.info";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 800; }

    virtual std::string AppName() const { return engine::SystemInfo::AppName(); }
    virtual std::string AppVersion() const { return engine::SystemInfo::AppVersion(); }
    virtual std::string PackageName() const { return engine::SystemInfo::AppIdentifier(); }
    virtual std::string DeivceUniqueIdentifier() const {
        return engine::SystemInfo::DeviceUniqueIdentifier();
    }
    virtual std::string DeviceModel() const { return engine::SystemInfo::DeviceModel(); }
    virtual engine::SystemLanguage CurrentLanguage() const {
        return engine::SystemInfo::Language();
    }
    virtual std::string CodeName() const { return "android"; }
};

class IRegisterAgreementService : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.agreement.service";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 500; }

    virtual std::string GetTermsOfUseURL() const = 0;
    virtual std::string GetPrivacyProtocolURL() const = 0;
    virtual std::string GetChildProtocolURL() const = 0;
};

struct ModelInnerToken {
    std::string Value;  // secret, like RefreshValue
    std::string RefreshValue;
    std::string Account = "";  // identifies the account; does not change when a token is refreshed
};

// Returns the error of a request that failed because another account has logged in meanwhile.
inline ServiceError AccountChanged() {
    return {-1, "当前账号已经改变"};
}

struct ModelProfile {
    std::string UserID;
    std::string UserName;
    std::string LoginOptionName;
    bool IsGuest = false;
};

class IRegisterAccountService : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.account.service";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 110; }

    engine::Signal<> OnLogin;
    engine::Signal<> OnLogout;

    // InnerToken() and Profile() return an empty value if no player is logged in.
    virtual std::optional<ModelInnerToken> InnerToken() const = 0;
    virtual std::optional<ModelProfile> Profile() const = 0;

    // Exchanges an expired token for a new one. The network module calls this once for all requests
    // that the server has rejected at the same time.
    virtual void RefreshInnerToken(ResultCallable<> callable) = 0;
    virtual std::map<std::string, std::string> ExtraData() const { return {}; }
};

class IRegisterCompliance : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.compliance.service";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 0; }

    virtual bool IsAdults() const = 0;
    virtual void OpenAlert(const std::string& title, const std::string& content,
                           const std::string& okBtnText, std::function<void()> onBtnClick) = 0;
};

}  // namespace sdk
