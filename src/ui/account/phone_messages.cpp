#include "ui/account/phone_messages.h"

#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "engine/tasks/step.h"

PhoneMessages::PhoneMessages() {
    engine::During(engine::Phase::Tasks).Add(GetLife(), [this] { ShowPosted(); });
}

// After its use or a login, the code is not needed any more and would cover the next page. Until
// then, it stays long enough for players who mistype it and have to look again.
void PhoneMessages::ShowCode(const std::string& code) {
    ShowToast("你的验证码是 " + code, 30, [this](SDKUIToast& toast) {
        Events().Register(EventsDef::ON_ACCOUNT_LOGIN, &toast, &SDKUIToast::Close);
        codesClosed_.Add(toast.GetLife(), [&toast] { toast.Close(); });
    });
}

void PhoneMessages::CloseCodes() {
    Post([this] { codesClosed_.Call(); });
}

void PhoneMessages::ShowSavingFailed() {
    ShowToast("游戏进度无法保存，请检查存储空间", 10);
}

// Uses an alert instead of a toast, so that the player has time to read the path of the file.
void PhoneMessages::ShowDamagedSave(const std::string& file) {
    Post([file] {
        sdk::AccountUI::Current().Alert(
            "存档已损坏", "游戏进度无法读取，将从头开始。\n损坏的文件保留在：\n" + file, "知道了",
            [] {});
    });
}

void PhoneMessages::ShowToast(const std::string& message, float seconds,
                              std::function<void(SDKUIToast& toast)> onShown) {
    Post([this, message, seconds, onShown = std::move(onShown)] {
        view_.OpenAnother([message, seconds, onShown](SDKUIToast& toast) {
            toast.Show(message, seconds, sdk::ToastStyle::Normal);
            if (onShown) onShown(toast);
        });
    });
}

void PhoneMessages::Post(std::function<void()> show) {
    const std::lock_guard lock(mutex_);
    posted_.push_back(std::move(show));
}

void PhoneMessages::ShowPosted() {
    std::vector<std::function<void()>> posted;
    {
        const std::lock_guard lock(mutex_);
        posted.swap(posted_);
    }
    for (const auto& show : posted) show();
}
