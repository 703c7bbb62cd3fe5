// The user center, the page where players manage their account: login methods, other accounts saved
// on this device, logout, and deletion of the account. It calls methods of the SDK, which calls
// OnResult() with the results.
#pragma once

#include "engine/device/native.h"
#include "engine/scene/bound_nodes.h"
#include "sdk/account/bind_info.h"
#include "ui/account/forms.h"
#include "ui/framework/lists/copies.h"
#include "ui/widgets/double_click_filter.h"

// A row in one of the two lists of the user center: login methods and accounts.
class SDKUIUserCenterRow : public engine::BoundComponent {
  public:
    struct Content {
        std::string title, note;
        std::string action;  // label of the button; empty: no button
        std::function<void()> onAction;
        std::function<void()> onRemove = nullptr;  // null: no button to remove the row
    };
    void Show(Content content);
    void OnCreated() override;

  private:
    NODES(engine::Text, titleLabel, noteLabel, actionText);
    NODES(engine::Button, actionButton, removeButton);
    Content content_;
    DoubleClickFilter clicks_;
};

class SDKUIUserCenterView : public engine::BoundComponent {
  public:
    // `handler` is the SDK's object whose methods the page calls (UserCenterHandler in
    // sdk/account/user_center/user_center.cpp).
    void Open(const engine::NativeObject& handler, std::function<void()> onClose);
    void OnResult(const std::string& callbackId, const sdk::ServiceError* error);
    // Fetches the player's profile and shows it. Called after the player has bound a phone number
    // or an email address.
    void UpdateProfile();
    void Close();

    void OnCreated() override;

  private:
    void Refresh(bool showsErrors = true);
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
