// The user center: login methods, the other accounts on this device, logout and account deletion.
// It sends requests to the SDK, which calls Hear() with the results.
#pragma once

#include "engine/device/native.h"
#include "engine/scene/bound_nodes.h"
#include "sdk/account/bind_info.h"
#include "ui/account/forms.h"
#include "ui/framework/lists/copies.h"
#include "ui/widgets/quick_taps.h"

// A row for a login method or an account.
class SDKUIUserCenterRow : public engine::BoundComponent {
  public:
    struct Content {
        std::string title, note;
        std::string action;  // empty: no button
        std::function<void()> onAction;
        std::function<void()> onRemove = nullptr;
    };
    void Show(Content content);
    void OnCreated() override;

  private:
    NODES(engine::Text, titleLabel, noteLabel, actionText);
    NODES(engine::Button, actionButton, removeButton);
    Content content_;
    QuickTaps taps_;
};

class SDKUIUserCenterView : public engine::BoundComponent {
  public:
    // `handler` receives the requests by name, see user_center.cpp.
    void Open(const engine::NativeObject& handler, std::function<void()> onClose);
    void OnResult(const std::string& callbackId, const sdk::ServiceError* error);
    // Requests the profile, because the account may have changed.
    void UpdateProfile();
    void Close();

    void OnCreated() override;

  private:
    void Refresh();
    void ShowLoginMethods(const sdk::BindStatus& status);
    void CloseAndCall(const char* method);
    void OpenDeregisterView();
    void SendCode();
    void Deregister();

    NODES(engine::Text, accountLabel, idLabel);
    NODES(engine::SceneObject, wayTemplate, ways, accountTemplate, accounts, accountsTitle,
          deregisterView);
    NODES(engine::Button, closeButton, otherButton, logoutButton, deregisterButton, keepButton);
    NODES(engine::InputField, codeInputField);
    NODES(QDSmsCodeButtonTimerHandler, sendCodeButton);
    NODES(CommitButton, deleteButton);

    Copies<SDKUIUserCenterRow> loginMethodRows_, accountRows_;
    engine::NativeObject handler_;
    std::function<void()> onClose_;
};
