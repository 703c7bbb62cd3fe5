// The messages of the SDK: toasts, which disappear after a short time, and alerts, which the player
// has to close with a button.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "sdk/account/account_ui.h"
#include "ui/account/sdk_view.h"

// Returns an error message that players can understand. Replaces technical messages from a server,
// which are empty, or begin with HTML, a JSON object or the path of the request. Messages that
// begin with an error code in brackets are meant for players.
std::string ForPlayers(const std::string& message);

// Shows toasts. A new toast appears in front of those that are still visible.
class ToastUI {
  public:
    void Show(const std::string& message, float duration = 1,
              sdk::ToastStyle style = sdk::ToastStyle::Normal) const;
    void ShowFail(const std::string& message) const { Show(message, 1, sdk::ToastStyle::Fail); }
    void ShowWarning(const std::string& message) const {
        Show(message, 1, sdk::ToastStyle::Warning);
    }
};

// The view of a single toast.
class SDKUIToast : public engine::BoundComponent {
  public:
    static constexpr int maxTextLength = 300;

    // Shows the text for `duration` seconds, then destroys the view.
    void Show(const std::string& text, float duration, sdk::ToastStyle style);
    void Close() { Object().Destroy(); }

  private:
    static constexpr float fadeDuration = 0.3f;

    NODE_LIST(engine::SceneObject, styles);  // one node for each ToastStyle, in the same order
};

struct AlertActionItem {
    std::string label;
    std::function<void()> clickAction = nullptr;
};

// The view of an alert with up to two buttons. A button with an empty label is hidden. If both
// labels are empty, there is one button with the label "好的".
class SDKUIAlert : public engine::BoundComponent {
  public:
    void Show(const std::string& title, const std::string& content, AlertActionItem cancel,
              AlertActionItem ok);

  private:
    void Show(engine::Button& button, engine::Text& label, AlertActionItem item);

    NODES(engine::Text, titleLabel, contentLabel, cancelText, okText);
    NODES(engine::Button, cancelButton, okButton);
};
