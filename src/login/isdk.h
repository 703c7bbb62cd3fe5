// The interface to the account service and the device:
//
//   SDKManager::SDK().Login([](const std::string& jsCode) { ... }, [] { ... });
//
// Many functions are only needed by games that run inside another app. Here they always have the
// same result.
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
    // Receives the secret code with which the game logs in to its own service.
    using LoggedIn = std::function<void(const std::string& jsCode)>;
    using Button = const engine::Rectangle&;  // the button's place on the screen

    static constexpr int GRANTED = 200;

    virtual ~ISDK() = default;

    virtual bool IsTovikAccount() const = 0;
    void InitSDK(const std::function<void(int)>& onComplete) const;
    virtual void Login(LoggedIn onSuccess, Action onFail) = 0;
    virtual void Logout() = 0;
    // Returns to the entry screen.
    virtual void Restart(Action onSuccess = nullptr, Action onFail = nullptr) = 0;
    void CheckUpdate() const;

    int GetAuthCode(const std::string& /*scope*/) const { return GRANTED; }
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

    // Buttons that the surrounding app would draw. They do not exist here.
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

    // Not supported.
    void VibrateShort() const {}
    void VibrateLong() const {}

    // Returns the width and height of the screen, then those of its safe area, in pixels.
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
