// The game's one road to the maker's accounts and to the device:
//
//   SDKManager::SDK().Login([](const std::string& jsCode) { ... }, [] { ... });
//
// Most of what it can be asked for belongs to games that run inside of other apps. Here the answer
// to that is always the same.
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
    // The code with which the game logs in to its own service: secret.
    using LoggedIn = std::function<void(const std::string& jsCode)>;
    using Button = const engine::Rectangle&;  // where it belongs on the screen

    static constexpr int GRANTED = 200;

    virtual ~ISDK() = default;

    virtual bool IsTovikAccount() const = 0;
    void InitSDK(const std::function<void(int)>& onComplete) const;
    virtual void Login(LoggedIn onSuccess, Action onFail) = 0;
    virtual void Logout() = 0;
    // Back to where the player enters the game.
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

    // Buttons that the surrounding app would draw.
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

    // This device cannot.
    void VibrateShort() const {}
    void VibrateLong() const {}

    // Width and height of the screen, then of what nothing covers of it; in pixels.
    std::array<float, 4> GetWindowInfo() const;
};

class SDKManager {
  public:
    static SDKManager& Instance();
    static ISDK& SDK() { return Instance().CurrentSDK(); }

    ISDK& CurrentSDK();

  private:
    static std::unique_ptr<ISDK> CreateSDK();

    std::unique_ptr<ISDK> currentSDK_;  // made when it is first asked for
};
