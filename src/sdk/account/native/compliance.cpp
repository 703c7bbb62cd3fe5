// The native class that counts down the play time of a minor, in real time. Posts notifications
// before the end and at the end, and shows alerts.
#include <cmath>

#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/wait.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/native_bridge.h"
#include "sdk/core/native/notifier.h"

namespace sdk {
namespace {

class Countdown {
  public:
    void Update(int seconds) {
        endsAt_ = engine::Clock::RealTime() + seconds;
        if (seconds < 0)
            running_.reset();
        else if (!running_)
            Start();
    }
    int SecondsLeft() const {
        if (!running_) return 0;
        return static_cast<int>(std::ceil(std::max(endsAt_ - engine::Clock::RealTime(), 0.0)));
    }
    void ResetWarnings() { warnedAt_ = Never; }

  private:
    static constexpr int Never = 1 << 30;
    // Seconds before the end. The alert rounds down to whole minutes, and a check can be late, for
    // example during a long frame. With 60 and 300 seconds, it could announce a minute less.
    static constexpr int Warnings[] = {65, 305};

    void Start() {
        running_ = std::make_unique<engine::CancellationSource>();
        // Do not use running_ after this call: if no time is left, Count() has already reset it.
        engine::Detach([this] { return Count(); }, "the countdown of play time",
                       running_->GetLife());
    }
    engine::Task<> Count() {
        while (SecondsLeft() > 0) {
            co_await engine::Delay(1000, engine::TimeKind::Unscaled);
            for (const int warning : Warnings) {
                // In the last minute, the alert would say that 0 minutes are left.
                if (SecondsLeft() > warning || warnedAt_ <= warning || SecondsLeft() < 60) continue;
                warnedAt_ = warning;
                NativeNotifier::Post("SDK.Compliance.TimeLeft", std::to_string(SecondsLeft()));
            }
        }
        const auto ended = std::move(running_);
        NativeNotifier::Post("SDK.Compliance.TimeUp");
    }

    double endsAt_ = 0;
    int warnedAt_ = Never;
    std::unique_ptr<engine::CancellationSource> running_;
};

class Compliance {
  public:
    void UpdateCountdown4Compliance(int seconds) { Current().Update(seconds); }
    void ResetWarning4Compliance() { Current().ResetWarnings(); }
    int GetCountdown4Compliance() { return Current().SecondsLeft(); }
    void ShowComplianceDialog(const std::string& title, const std::string& content,
                              const std::string& okText, const std::string& key) {
        AccountUI::Current().PlayTimeAlert(
            title, content, okText, [key] { NativeNotifier::Post("SDK.Compliance.OnOk", key); });
    }
    BOOST_DESCRIBE_CLASS(Compliance, (),
                         (UpdateCountdown4Compliance, ResetWarning4Compliance,
                          GetCountdown4Compliance, ShowComplianceDialog),
                         (), ())

  private:
    static Countdown& Current() { return engine::Engine::Part<Countdown>(); }
};
const engine::NativeClass<Compliance> compliance(AccountNativeNames::Compliance);

}  // namespace
}  // namespace sdk
