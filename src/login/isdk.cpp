/*
 * Answers the requests meant for a surrounding app with fixed results, and creates the SDK object
 * that does the real login. The callbacks run before the called function returns, so callers must
 * be ready for that. SDKManager is an engine part that owns the one ISDK object.
 */
#include "login/isdk.h"

#include "core/settings/build_settings.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "login/tovik_sdk.h"

using engine::Log;

namespace {

// Skips an empty callback, because calling an empty std::function throws. type_identity_t lets
// only the callback decide the argument types; the values are then converted to them.
template <class... Args>
void CallIfSet(const std::function<void(Args...)>& action, std::type_identity_t<Args>... args) {
    if (action) action(args...);
}

}  // namespace

void ISDK::InitSDK(const std::function<void(int)>& onComplete) const {
    CallIfSet(onComplete, 0);
}
void ISDK::CheckUpdate() const {
    Log::Info("SDK", "CheckUpdate");
}

void ISDK::Authorize(const std::string&, const std::function<void(int)>& onResult, bool) const {
    CallIfSet(onResult, Granted);
}
void ISDK::OpenSetting(const Action& onComplete) const {
    CallIfSet(onComplete);
}
void ISDK::CheckIsAddedToMyMiniProgram(const std::function<void(bool)>& onResult) const {
    CallIfSet(onResult, false);
}
void ISDK::ShareAppMessage(const Action& onComplete) const {
    Log::Info("SDK", "ShareAppMessage");
    CallIfSet(onComplete);
}
void ISDK::OnShareAppMessage() const {
    Log::Info("SDK", "OnShareAppMessage");
}

void ISDK::GetHasUserInfoAuth(const engine::Canvas&, Button,
                              const Action& onUserInfoAuthorization) const {
    CallIfSet(onUserInfoAuthorization);
}
void ISDK::GetUserInformationInAuth(const Action& onComplete) const {
    CallIfSet(onComplete);
}
// onFail is never called, since the fixed name and avatar are always available.
void ISDK::GetUserInfo(const std::function<void(const std::string&, const std::string&)>& onSuccess,
                       const Action&) const {
    if (onSuccess) onSuccess("编辑器用户", BuildSettings::Current().avatar);
}
void ISDK::CreateUserInfoButton(const engine::Canvas&, Button, const Action& onComplete) const {
    CallIfSet(onComplete);
}

std::array<float, 4> ISDK::GetWindowInfo() const {
    const engine::Vector2 screen = engine::Screen::Size();
    const engine::Rect safe = engine::Screen::SafeArea();
    // The position of the safe area is not included, only its size.
    return {screen.x, screen.y, safe.width, safe.height};
}

SDKManager& SDKManager::Instance() {
    return engine::Engine::Part<SDKManager>();
}

ISDK& SDKManager::CurrentSDK() {
    // Later calls return the same object, so its login state is kept between them.
    if (!currentSDK_) {
        currentSDK_ = CreateSDK();
        Log::Info("SDK", "SDKManager: CreateSDK_ TovikSDK");
    }
    return *currentSDK_;
}

std::unique_ptr<ISDK> SDKManager::CreateSDK() {
    return std::make_unique<TovikSDK>();
}
