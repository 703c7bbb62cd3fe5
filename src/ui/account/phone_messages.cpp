#include "ui/account/phone_messages.h"

#include "engine/tasks/step.h"

PhoneMessages::PhoneMessages() {
    engine::During(engine::Phase::Tasks).Add(GetLife(), [this] { Show(); });
}

void PhoneMessages::Hear(const std::string& line) {
    if (!line.starts_with("The code for ")) return;
    const std::lock_guard lock(mutex_);
    codes_.push_back(line.substr(line.rfind(' ') + 1));
}

void PhoneMessages::Show() {
    constexpr float SECONDS = 10;
    std::vector<std::string> codes;
    {
        const std::lock_guard lock(mutex_);
        codes.swap(codes_);
    }
    for (const std::string& code : codes)
        view_.Add([code](SDKUIToast& message) {
            message.Show("你的验证码是 " + code, SECONDS, sdk::ToastStyle::Normal);
        });
}
