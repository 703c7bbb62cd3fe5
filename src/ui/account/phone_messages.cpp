#include "ui/account/phone_messages.h"

#include "engine/tasks/step.h"

PhoneMessages::PhoneMessages() {
    engine::During(engine::Phase::Tasks).Add(GetLife(), [this] { Show(); });
}

void PhoneMessages::Hear(const std::string& line) {
    std::string message;
    if (line.starts_with("The code for "))
        message = "你的验证码是 " + line.substr(line.rfind(' ') + 1);
    else if (line == "What the player gets cannot be kept")
        message = "游戏进度无法保存，请检查存储空间";
    else
        return;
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
