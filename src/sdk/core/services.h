// What the SDK's modules offer each other, each by one identifier and interface; see
// module_register.h for how to reach them.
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
    // Empty where there is no such service.
    virtual std::string ServiceApiBaseURL() const = 0;
    // Whether the server's configuration is known, and it. It changes as a whole.
    virtual bool IsUpdated() const = 0;
    virtual const AppServerConfig& ServerConfig() const = 0;
    virtual void FetchServerConfig(ResultCallable<AppServerConfig> callable = {}) = 0;
};

class IRegisterNetwork : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.network";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 900; }

    // Ends in exactly one of the callable's two ways: a failure once somebody else is logged in
    // than whose token the request takes along.
    template <class T>
    void Send(TovikRequestAbstract<T> request, ResultCallable<T> callable) {
        Answered answered{callable.Owner, nullptr,
                          [callable](const ServiceError& error) { callable.InvokeFailure(error); }};
        answered.succeed = [callable, path = request.Path](const std::string& body) {
            engine::Result<T> answer;
            if (!std::is_same_v<T, TovikVoid> || !body.empty())
                answer = engine::ReadRecord<T>(body, path);
            if (answer) callable.InvokeSuccess(*answer);
            return answer.error;
        };
        SendRequest(std::make_shared<TovikRequest>(std::move(request)), std::move(answered));
    }

  protected:
    // The callable without the type of its answer.
    struct Answered {
        engine::Life owner;
        std::function<std::string(const std::string& body)> succeed;  // why it cannot be read
        std::function<void(const ServiceError&)> fail;
    };
    virtual void SendRequest(std::shared_ptr<TovikRequest> request, Answered answered) = 0;
};

class IRegisterDataStorage : public ITovikModule, public TypedStorage {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.data.storage";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 910; }
};

// The texts of the SDK's own pages and messages.
class IRegisterLocalization : public ITovikModule {
  public:
    static constexpr const char* IDENTIFIER = "quendar.sdk.internal.localization";
    std::string Identifier() const override { return IDENTIFIER; }
    int Level() const override { return 980; }

    engine::Signal<engine::SystemLanguage> OnLanguageChange;

    virtual engine::SystemLanguage CurrentLanguage() const = 0;
    virtual std::string CurrentLanguageCode() const = 0;  // "zh", "zh-hant" or "en"
    virtual void SetLanguage(engine::SystemLanguage language) = 0;
    // A table below TSDK/Localization: "account_ui_i18n".
    virtual void LoadStringsFromResources(const std::string& fileName) = 0;
    // The identifier itself when there is no such text.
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
    std::string Value;  // secret, as is the next
    std::string RefreshValue;
    std::string Account = "";  // whose it is, also after it was renewed
};

// What a request ends in that was made for another player than the one who is logged in now.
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

    // Empty when nobody is logged in.
    virtual std::optional<ModelInnerToken> InnerToken() const = 0;
    virtual std::optional<ModelProfile> Profile() const = 0;
    // The network module asks for one refresh at a time, however many requests were refused.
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
