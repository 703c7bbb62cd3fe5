// The interface through which the game logs players in, and asks the device or the surrounding app
// for permissions, user data and buttons:
//
//   SDKManager::SDK().Login([](const std::string& jsCode) { ... }, [] { ... });
//
// Many functions are only needed if the game runs as a mini game inside another app. In this build,
// they do nothing, or report success at once.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>

namespace engine {
class Canvas;
class Rectangle;
}  // namespace engine

class ISDK {
  public:
    using Action = std::function<void()>;
    // Receives the token with which the game logs in to the game service. Secret.
    using LoggedIn = std::function<void(const std::string& jsCode)>;
    using Button = const engine::Rectangle&;  // position of a button on the screen

    static constexpr int Granted = 200;

    virtual ~ISDK() = default;

    virtual bool IsTovikAccount() const = 0;
    void InitSDK(const std::function<void(int)>& onComplete) const;
    virtual void Login(LoggedIn onSuccess, Action onFail) = 0;
    virtual void Logout() = 0;
    // Leaves the game and returns to the entry screen. The player stays logged in to the account.
    virtual void Restart(Action onSuccess = nullptr, Action onFail = nullptr) = 0;
    void CheckUpdate() const;

    int GetAuthCode(const std::string& /*scope*/) const { return Granted; }
    void Authorize(const std::string& scope, const std::function<void(int)>& onResult,
                   bool allowOpenSetting) const;
    void OpenSetting(const Action& onComplete) const;
    void CheckIsAddedToMyMiniProgram(const std::function<void(bool)>& onResult) const;
    void ShareAppMessage(const Action& onComplete) const;
    void OnShareAppMessage() const;

    void GetHasUserInfoAuth(const engine::Canvas& canvas, Button target,
                            const Action& onUserInfoAuthorization) const;
    void GetUserInformationInAuth(const Action& onComplete) const;
    void GetUserInfo(
        const std::function<void(const std::string& name, const std::string& avatarUrl)>& onSuccess,
        const Action& onFail) const;

    // Buttons that the surrounding app draws over the game. They do not exist in this build.
    void CreateUserInfoButton(const engine::Canvas& canvas, Button target,
                              const Action& onComplete) const;
    void DestroyUserInfoButton() const {}
    void ShowUserInfoButton() const {}
    void HideUserInfoButton() const {}
    void CreateGameClubButton(Button) const {}
    void DestroyGameClubButton() const {}
    void ShowGameClubButton() const {}
    void HideGameClubButton() const {}
    void CreateServiceButton(Button) const {}
    void ShowServiceButton() const {}
    void HideServiceButton() const {}

    // Do nothing, because vibration is not supported.
    void VibrateShort() const {}
    void VibrateLong() const {}

    // Returns the width and height of the screen, and the width and height of its safe area, in
    // pixels.
    std::array<float, 4> GetWindowInfo() const;
};

class SDKManager {
  public:
    static SDKManager& Instance();
    static ISDK& SDK() { return Instance().CurrentSDK(); }

    ISDK& CurrentSDK();

  private:
    static std::unique_ptr<ISDK> CreateSDK();

    std::unique_ptr<ISDK> currentSDK_;  // created at the first use
};
