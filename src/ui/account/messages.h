// What the SDK shows in short: toasts, which go by themselves, the sign that something is under
// way, and alerts, which the player answers.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "sdk/account/account_ui.h"
#include "ui/account/sdk_view.h"

// What a service says of a mistake, for those who play. It may answer with nothing, a web page or
// JSON; where its answer could not be read, the text begins with the address that was asked.
std::string ForPlayers(const std::string& message);

// Each is a view of its own: the next lies over the last.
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

    // Ends with its view.
    void Show(const std::string& text, float duration, sdk::ToastStyle style);

  private:
    static constexpr float fadeDuration = 0.3f;

    NODE_LIST(engine::SceneObject, styles);  // in the order of ToastStyle
};

struct AlertActionItem {
    std::string label;
    std::function<void()> clickAction = nullptr;
};

// An empty label leaves the button out; with two of them, one says "好的".
class SDKUIAlert : public engine::BoundComponent {
  public:
    void Show(const std::string& title, const std::string& content, AlertActionItem cancel,
              AlertActionItem ok);

  private:
    void Show(engine::Button& button, engine::Text& label, AlertActionItem item);

    NODES(engine::Text, titleLabel, contentLabel, cancelText, okText);
    NODES(engine::Button, cancelButton, okButton);
};
