#include "ui/account/phone_messages.h"

#include "engine/tasks/step.h"

PhoneMessages::PhoneMessages() {
    engine::During(engine::Phase::Tasks).Add(GetLife(), [this] { Show(); });
}

void PhoneMessages::SendCode(const std::string& code) {
    Send("你的验证码是 " + code);
}

void PhoneMessages::SendCannotKeep() {
    Send("游戏进度无法保存，请检查存储空间");
}

// Shows an alert instead of a toast, so that the player has time to read the path.
void PhoneMessages::SendLost(const std::string& file) {
    Later([file] {
        sdk::AccountUI::Current().Alert(
            "存档已损坏", "游戏进度无法读取，将从头开始。\n损坏的文件保留在：\n" + file, "知道了",
            [] {});
    });
}

void PhoneMessages::Send(const std::string& message) {
    Later([this, message] {
        constexpr float SECONDS = 10;
        view_.Add([message](SDKUIToast& toast) {
            toast.Show(message, SECONDS, sdk::ToastStyle::Normal);
        });
    });
}

void PhoneMessages::Later(std::function<void()> show) {
    const std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(show));
}

void PhoneMessages::Show() {
    std::vector<std::function<void()>> waiting;
    {
        const std::lock_guard lock(mutex_);
        waiting.swap(waiting_);
    }
    for (const auto& show : waiting) show();
}
