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

void PhoneMessages::Send(std::string message) {
    const std::lock_guard lock(mutex_);
    messages_.push_back(std::move(message));
}

void PhoneMessages::Show() {
    constexpr float SECONDS = 10;
    std::vector<std::string> messages;
    {
        const std::lock_guard lock(mutex_);
        messages.swap(messages_);
    }
    for (const std::string& message : messages)
        view_.Add([message](SDKUIToast& toast) {
            toast.Show(message, SECONDS, sdk::ToastStyle::Normal);
        });
}
