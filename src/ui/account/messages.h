// Short messages of the SDK: toasts, which disappear by themselves, and alerts, which the player
// has to close.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "sdk/account/account_ui.h"
#include "ui/account/sdk_view.h"

// Converts the error message of a service to one for players. Replaces messages that are empty or
// not meant to be read: web pages, JSON, and those that begin with the path of the request.
std::string ForPlayers(const std::string& message);

// Each toast has its own view, in front of earlier ones.
class ToastUI {
  public:
    void Show(const std::string& message, float duration = 1,
              sdk::ToastStyle style = sdk::ToastStyle::Normal) const;
    void ShowFail(const std::string& message) const { Show(message, 1, sdk::ToastStyle::Fail); }
    void ShowWarning(const std::string& message) const {
        Show(message, 1, sdk::ToastStyle::Warning);
    }
};

class SDKUIToast : public engine::BoundComponent {
  public:
    static constexpr int maxTextLength = 300;

    // Destroys the view at the end.
    void Show(const std::string& text, float duration, sdk::ToastStyle style);

  private:
    static constexpr float fadeDuration = 0.3f;

    NODE_LIST(engine::SceneObject, styles);  // in the order of ToastStyle
};

struct AlertActionItem {
    std::string label;
    std::function<void()> clickAction = nullptr;
};

// A button with an empty label is hidden. If both labels are empty, one button says "好的".
class SDKUIAlert : public engine::BoundComponent {
  public:
    void Show(const std::string& title, const std::string& content, AlertActionItem cancel,
              AlertActionItem ok);

  private:
    void Show(engine::Button& button, engine::Text& label, AlertActionItem item);

    NODES(engine::Text, titleLabel, contentLabel, cancelText, okText);
    NODES(engine::Button, cancelButton, okButton);
};
