/*
 * Passes the countdown and the alerts to a native object and receives its events as notifications.
 * Callbacks wait in members until their notification arrives, and each is removed before it is
 * called, so it runs at most once.
 */
#include "sdk/account/compliance/play_time.h"

#include <algorithm>
#include <limits>

#include "engine/text/numbers.h"
#include "sdk/account/compliance/log.h"
#include "sdk/account/native_bridge.h"
#include "sdk/core/crypto_helper.h"
#include "sdk/core/notification_center.h"

namespace sdk {
namespace {

constexpr NotificationKey<> TimeIsUp{"SDK.Compliance.TimeUp"};

// The pointer form of any_cast returns null for data of another type instead of throwing, so such
// data becomes an empty text.
std::string Text(const std::any& data) {
    const auto* text = std::any_cast<std::string>(&data);
    return text ? *text : "";
}

}  // namespace

PlayTime::PlayTime() : native_(AccountNativeNames::Compliance) {
    NotificationCenter& notifications = NotificationCenter::Default();
    notifications.AddObserver(*this, TimeIsUp, [this] {
        // Emptied before the call, because the callback may call Count() and store a new callback
        // that must not be erased afterwards.
        if (const auto onTimeUp = std::exchange(onTimeUp_, nullptr)) onTimeUp();
    });
    notifications.AddObserver(*this, "SDK.Compliance.TimeLeft", [this](const std::any& data) {
        const std::string text = Text(data);
        int seconds = 0;
        if (!engine::ReadNumber(text, seconds))
            return ComplianceLog().Warning("防沉迷计时剩余秒数转换失败, leftSec: {}", text);
        ComplianceLog().Info("防沉迷计时剩余秒数: {}", seconds);
        if (const auto onTimeLeft = std::exchange(onTimeLeft_, nullptr)) onTimeLeft(seconds);
    });
    notifications.AddObserver(*this, "SDK.Compliance.OnOk", [this](const std::any& data) {
        // An unknown key yields an empty node and is ignored. Testing mapped() matters too, since
        // calling an empty std::function throws.
        if (const auto dialog = onOk_.extract(Text(data)); dialog && dialog.mapped())
            dialog.mapped()();
    });
}

void PlayTime::Count(std::int64_t seconds, std::function<void()> onTimeUp,
                     std::function<void(int)> onTimeLeft) {
    ComplianceLog().Info("启动或更新防沉迷计时器, 秒数: {}", seconds);
    // The callbacks are stored before the native call, so that they are in place if the countdown
    // ends at once. The clamp below turns -5 into 0 and 3,000,000,000 into 2,147,483,647, the
    // largest 32-bit value.
    onTimeUp_ = std::move(onTimeUp);
    onTimeLeft_ = std::move(onTimeLeft);
    // A negative number would stop the countdown, and the player could play without a limit.
    native_.Call("UpdateCountdown4Compliance",
                 std::clamp<std::int64_t>(seconds, 0, std::numeric_limits<std::int32_t>::max()));
}

void PlayTime::Stop() {
    ComplianceLog().Info("停止防沉迷计时器");
    // Count() never passes a negative number, so -1 is reserved for stopping.
    native_.Call("UpdateCountdown4Compliance", -1);
}
int PlayTime::SecondsLeft() const {
    return native_.Call<int>("GetCountdown4Compliance");
}
void PlayTime::ResetWarnings() {
    ComplianceLog().Info("重置防沉迷提示状态");
    native_.Call("ResetWarning4Compliance");
}

void PlayTime::OpenAlert(const std::string& title, const std::string& content,
                         const std::string& okText, std::function<void()> onOk) {
    // A new key for each alert keeps the callbacks apart if several are open. The callback is
    // stored first, so that the answer finds it.
    const std::string key = CryptoHelper::NewUuid(true);
    onOk_[key] = std::move(onOk);
    native_.Call("ShowComplianceDialog", title, content, okText, key);
}

}  // namespace sdk
