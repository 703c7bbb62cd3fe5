/*
 * Shows toasts and alerts as views that remove themselves. ToastUI opens a separate view for each
 * toast, which fades in, waits, fades out and destroys its node. An alert stays until one of its
 * buttons is clicked. Neither applies ForPlayers(), so callers with a raw server message have to
 * do that first.
 */
#include "ui/account/messages.h"

#include "engine/anim/tween_values.h"
#include "engine/engine.h"
#include "engine/scene/component_type.h"
#include "engine/text/utf8.h"
#include "engine/ui/layout.h"

COMPONENT(SDKUIToast);
COMPONENT(SDKUIAlert);

namespace {

std::string Shortened(const std::string& text) {
    // Counts characters, not bytes, so a character of several bytes is never cut apart. A text of
    // 300 characters stays whole. With 301 characters of 3 bytes each, `rest` keeps 3 of the 903
    // bytes, and the first 900 are returned with "..." added.
    std::string_view rest = text;
    for (int i = 0; i < SDKUIToast::maxTextLength; ++i) {
        if (rest.empty()) return text;
        engine::TakeCharacter(rest);
    }
    return rest.empty() ? text : text.substr(0, text.size() - rest.size()) + "...";
}

}  // namespace

std::string ForPlayers(const std::string& message) {
    if (message == "Unauthorized") return sdk::Localized("account.message.account.expired");
    // The test for an empty text comes first because front() needs at least one character.
    const bool isTechnical = message.empty() || std::strchr("<{/", message.front());
    return isTechnical ? "服务暂时不可用，请稍后再试" : message;
}

void ToastUI::Show(const std::string& message, float duration, sdk::ToastStyle style) const {
    struct Toasts {
        SdkView<SDKUIToast> view{"TSDK/Toast", "TSDKToast"};
    };
    // Captures copies, so the message need not outlive this call.
    engine::Engine::Part<Toasts>().view.OpenAnother(
        [=](SDKUIToast& toast) { toast.Show(message, duration, style); });
}

void SDKUIToast::Show(const std::string& text, float duration, sdk::ToastStyle style) {
    constexpr float MaxWidth = 560;
    for (int i = 0; i < styles.Count(); ++i) styles[i].SetActive(i == static_cast<int>(style));
    auto& label = *styles[static_cast<int>(style)].GetInChildren<engine::Text>(true);
    label.text = Shortened(text);
    // Measured after the text is set. A label that would be 800 wide gets 560, and one of 200
    // keeps 200.
    label.Object().GetOrAdd<engine::LayoutElement>().preferredWidth =
        std::min(label.PreferredWidth(), MaxWidth);

    engine::CanvasGroup* const canvasGroup = Object().Get<engine::CanvasGroup>();
    canvasGroup->alpha = 0;
    // With the default duration of 1, the toast lasts 0.3 + 1 + 0.3 = 1.6 seconds.
    engine::Sequence(this)
        .Append(engine::TweenAlpha(canvasGroup, 1, fadeDuration))
        .Interval(duration)
        .Append(engine::TweenAlpha(canvasGroup, 0, fadeDuration))
        .Call([this] { Close(); })
        .Unscaled();  // in real time, because the game may be paused
}

void SDKUIAlert::Show(const std::string& title, const std::string& content, AlertActionItem cancel,
                      AlertActionItem ok) {
    // Without this label both buttons would be hidden, and the player could not close the alert.
    if (cancel.label.empty() && ok.label.empty()) cancel.label = "好的";
    titleLabel->text = title;
    contentLabel->text = content;
    Show(*cancelButton, *cancelText, std::move(cancel));
    Show(*okButton, *okText, std::move(ok));
}

void SDKUIAlert::Show(engine::Button& button, engine::Text& label, AlertActionItem item) {
    button.Object().SetActive(!item.label.empty());
    label.text = item.label;
    button.onClick.Add(GetLife(), [this, action = std::move(item.clickAction)] {
        // The alert is closed before the action runs, so it does not cover what the action opens.
        // Without an action, the button only closes it.
        Object().SetActive(false);
        Object().Destroy();
        if (action) action();
    });
}
