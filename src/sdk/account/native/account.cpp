// The native classes of the account module. On a phone, they would open the app of a login
// provider, such as WeChat. On this device, each provider confirms the login at once and derives
// the player's identity from the device ID.
#include <nlohmann/json.hpp>

#include "analytics/native/event_sender.h"
#include "engine/device/application.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/native_bridge.h"
#include "sdk/core/crypto_helper.h"
#include "sdk/core/native/notifier.h"
#include "sdk/core/platform_kit.h"

using engine::Json;
using engine::Log;
using engine::NativeObject;

namespace sdk {
namespace {

constexpr const char* GuestKey = "native.guest_id";

// Passes the results to the callback, one per frame, starting in the next frame. On a phone, the
// results of native methods arrive later, too.
void SendResults(const NativeObject& callback, const std::vector<Json>& results) {
    engine::Detach(
        [=]() -> engine::Task<> {
            for (const Json& result : results) {
                co_await engine::NextFrame();
                callback.Call("InvokeSuccessHandler", engine::JsonText(result));
            }
        },
        "a native callback");
}

Json OneTapStep(const char* code, const char* message, const std::string& token) {
    return {{"ResultCode", code}, {"ResultMsg", message}, {"Token", token}};
}

struct AnalysisSettings {
    std::string accessKeyId;
    std::string accessKeySecret;
    std::string endPoint;
};
BOOST_DESCRIBE_STRUCT(AnalysisSettings, (), (accessKeyId, accessKeySecret, endPoint))

// Returns the sender for reports about the SDK's pages. The game reports its own events through a
// different sender.
analytics::EventSender& Sender() {
    struct PageEvents {
        analytics::EventSender sender{"account"};
    };
    return engine::Engine::Part<PageEvents>().sender;
}

class Account {
  public:
    void Initialize() {}

    void Authorize(int provider, const NativeObject& callback) {
        const NativeObject core(NativeNames::CoreWrapper);
        const auto device = core.Call<std::string>("DeivceUniqueIdentifier");
        const std::string playerKey =
            CryptoHelper::ComputeSHA256Hash(fmt::format("{}#{}", provider, device));
        if (provider == static_cast<int>(AccountProviders::Unknown)) {
            const auto guest = core.Call<std::string>("StorageGet", std::string(GuestKey));
            SendResults(callback,
                        {{{"guest_id", guest.empty() ? device : guest}, {"channel", "android"}}});
        } else if (provider == static_cast<int>(AccountProviders::MoblieCarrier)) {
            const auto step = [](const Json& result) {
                return Json{{"rawData", engine::JsonText(result)}};
            };
            SendResults(callback, {step(OneTapStep("600001", "唤起授权页成功", "")),
                                   step(OneTapStep("600000", "获取token成功", playerKey))});
        } else {
            // This result is the same for all providers, so it contains the keys that any of them
            // needs. ProviderAuthorize ignores the others.
            Json result = {{"email", ""}, {"nickName", ""}};
            for (const char* key :
                 {"code", "accessToken", "idToken", "authCode", "user", "userId", "kid", "mac_key"})
                result[key] = playerKey;
            SendResults(callback, {result});
        }
    }
    void RegenerateGuestId() {
        NativeObject(NativeNames::CoreWrapper)
            .Call("StorageSet", std::string(GuestKey), CryptoHelper::NewUuid());
    }

    void EnableAnalysis(const std::string& json) {
        auto settings = engine::ReadRecord<AnalysisSettings>(json, "EnableAnalysis");
        if (!settings->accessKeyId.empty() && !settings->endPoint.empty())
            Sender().Open({settings->accessKeyId, settings->accessKeySecret, settings->endPoint});
    }
    void ReportAnalysisEvent(const std::string& eventName, const std::string& json) {
        engine::Result<Json> properties = engine::ParseJson(json, eventName);
        Sender().Add(
            {{"type", "Event"}, {"#event", eventName}, {"properties", std::move(*properties)}});
    }

    bool OpenWeChatMiniGame(const std::string&) {
        Log::Warning("Device", "Cannot open the mini game: WeChat is not available on this device");
        return false;
    }

    void OpenConsumerService(const std::string& url) { engine::Application::OpenUrl(url); }
    void ShowToast(const std::string& message) {
        AccountUI::Current().Toast(message, ToastStyle::Normal);
    }

    // Opens the client's page for the user center, or the web page if the client has none.
    void OpenUserCenter(const NativeObject& handler) {
        NativeNotifier::Post("kUserCenterOpenMessage");
        if (AccountUI::Current().OpenUserCenter(handler)) return;
        engine::Application::OpenUrl(handler.Call<std::string>("GetUrl"));
        NativeNotifier::Post("kUserCenterCloseMessage");
    }

    BOOST_DESCRIBE_CLASS(Account, (),
                         (Initialize, Authorize, RegenerateGuestId, EnableAnalysis,
                          ReportAnalysisEvent, OpenWeChatMiniGame, OpenConsumerService, ShowToast,
                          OpenUserCenter),
                         (), ())
};
const engine::NativeClass<Account> account(AccountNativeNames::Account);

class PhoneAuth {
  public:
    void AccelerateLoginPage(const std::string&, const NativeObject& callback) {
        SendResults(callback, {OneTapStep("600000", "预取号成功", "")});
    }
    void QuitLoginPage() {}
    BOOST_DESCRIBE_CLASS(PhoneAuth, (), (AccelerateLoginPage, QuitLoginPage), (), ())
};
const engine::NativeClass<PhoneAuth> phoneAuth(AccountNativeNames::PhoneAuth);

class UserCenterCallback {
  public:
    void onSuccess(const std::string& callbackId, const std::string&) {
        AccountUI::Current().AnswerUserCenter(callbackId, nullptr);
    }
    void onFailure(const std::string& callbackId, int code, const std::string& message) {
        const ServiceError error{code, message};
        AccountUI::Current().AnswerUserCenter(callbackId, &error);
    }
    BOOST_DESCRIBE_CLASS(UserCenterCallback, (), (onSuccess, onFailure), (), ())
};
const engine::NativeClass<UserCenterCallback> callbacks(AccountNativeNames::UserCenterCallback);

}  // namespace
}  // namespace sdk
