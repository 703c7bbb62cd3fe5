// Sends the player's feedback to the developers, at most once a minute.
#include "engine/tasks/clock.h"
#include "engine/text/utf8.h"
#include "engine/ui/input_field.h"
#include "login/http_req.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

// Returns the length in UTF-16 code units, as the text fields of phones count it.
int Length(std::string_view text) {
    // A code point above 0xFFFF takes a surrogate pair in UTF-16, so U+1F600 adds 2 while 请 adds
    // 1. The UTF-8 byte count would be 4 and 3.
    int length = 0;
    while (!text.empty()) length += engine::TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return length;
}

struct UIFeedBackProperties : UIViewProperties {
    NODES(engine::Button, ContinueBtn, closeBtn, submitBtn);
    NODES(engine::InputField, InputField);
};

class UIFeedBackPanel : public LobbyWindow<UIFeedBack, UIFeedBackProperties> {
    void Bind() override {
        CloseOnClick(Nodes().ContinueBtn, Nodes().closeBtn);
        BindingClick(Nodes().submitBtn, Sfx::General, [this] { Submit(); });
    }
    void Submit() {
        constexpr int MinInterval = 59, MaxLength = 500;
        // The elapsed time is cut to whole seconds: 20.7 seconds after sending, 59 - 20 leaves 39.
        // Without isSent_, the initial 0 in sentAt_ would count as feedback sent at time 0.
        const int left =
            isSent_ ? MinInterval - static_cast<int>(engine::Clock::UnscaledTime() - sentAt_) : 0;
        if (left > 0) return UITips::Show(fmt::format("请{}秒后再反馈", left));
        const std::string text = Nodes().InputField->text;
        if (text.empty()) return UITips::Show("反馈内容不能为空");
        if (Length(text) > MaxLength) return UITips::Show("反馈内容不能超过 500 字");
        // The wait starts only after all checks have passed, so a refused text costs the player
        // nothing. It doesn't depend on the result of the request.
        isSent_ = true;
        sentAt_ = engine::Clock::UnscaledTime();
        Close();
        App::Instance->httpReq->SendFeedback(text);
    }

    bool isSent_ = false;
    double sentAt_ = 0;
};
PANEL(UIFeedBackPanel);

}  // namespace
