// The compliance module of the SDK. Enforces the legal limits on play time: minors may only play at
// certain hours and for a limited time, and players must verify their real name. The game starts
// the check after each login, and observers receive the result:
//
//   AntiAddictionService::PreRegisterModule();  // at program start
//   TovikCompliance::AddObserver(std::make_shared<AntiAddictionObserver>(...));
//   TovikCompliance::ExecuteAntiAddiction();
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "sdk/account/account_ui.h"
#include "sdk/account/compliance/play_time.h"
#include "sdk/account/errors.h"
#include "sdk/account/heartbeat.h"
#include "sdk/core/services.h"

namespace sdk {

enum class RealnameCerType { Success = 1, Waiting = 2, Failed = 3 };

struct RealnameCerResult {
    std::int32_t Status = 3;
    bool IsAdult = false;
    std::int64_t RemainTime = 0;  // remaining play time of a minor, in seconds; -1: adult

    RealnameCerType NppaStatus() const {
        return Status == 1 || Status == 2 ? static_cast<RealnameCerType>(Status)
                                          : RealnameCerType::Failed;
    }
};
RECORD_NAMES(RealnameCerResult, (Status, "nppa_status"), (IsAdult, "adult"),
             (RemainTime, "remain_time"))

// Secret. Never log it.
struct RealnameInfo {
    std::string IdCardNumber;
    std::string Realname;
};

using TComplianceError = ErrorOf<struct Compliance>;

// The callbacks for the results of the check. Each can be left empty.
struct AntiAddictionObserver {
    // Receives either the result or an error. The pointer to the other one is null.
    std::function<void(const RealnameCerResult*, const TComplianceError*)>
        OnRealnameCerResultAction = nullptr;
    // A real name that was still being checked was rejected. The player must enter it again.
    std::function<void()> OnRetryRealnameAuthAction = nullptr;
    // The player has no play time left.
    std::function<void()> OnNotDuringGameTimeAction = nullptr;
    // The player has closed the alert that says that no play time is left.
    std::function<void()> OnNotDuringGameTimeConfirmAction = nullptr;
    // The player wants to log in with another account.
    std::function<void()> OnSwitchOtherAction = nullptr;
};

class AntiAddictionService : public IRegisterCompliance, public IRealnameAuthentication {
  public:
    static AntiAddictionService& Instance();
    static void PreRegisterModule();

    // Shown: the SDK asks for the real name and shows alerts. Hidden: the game does this with its
    // own pages.
    enum class SdkPages { Shown, Hidden };
    void ExecuteAntiAddiction(SdkPages sdkPages);
    void ExecuteRealnameCertification(const RealnameInfo& info);
    void FetchRealnameCertificationResult();
    std::optional<RealnameCerResult> GetCurrentRealnameCer() const;

    void AddObserver(std::shared_ptr<const AntiAddictionObserver> observer);
    void RemoveObserver(const std::shared_ptr<const AntiAddictionObserver>& observer);
    void RemoveAllObserver() { observers_.clear(); }

    void Setup() override;
    bool IsAdults() const override { return model_ && model_->IsAdult; }
    void OpenAlert(const std::string& title, const std::string& content,
                   const std::string& okBtnText, std::function<void()> onBtnClick) override;

    void CommitInfoAuth(const std::string& name, const std::string& idNumber,
                        ResultCallable<RealnameCerResult> callable) override;
    void SwitchOtherAccount() override;
    void OnSuccessAuth() override;

    // Stops the countdown and all requests for the current player. Called at a logout. The game
    // must also call it when the player leaves the game but stays logged in to the account.
    void OnLoggedOut();

    // Stop and continue to count the play time and to ask for the player's status. The check after
    // a login starts both. A game calls these functions if the player is not in the game yet.
    void Pause();
    void Continue();

  private:
    void OnLoggedIn();
    void ApplyResult();
    void CountPlayTime();
    void EndPlayTime(const char* content, const char* button);
    void ShowTimeWarning(int secondsLeft);
    void SendHeartbeat();
    void OnHeartbeatResult(const RealnameCerResult& result);
    void OpenRealnamePage();
    ResultCallable<RealnameCerResult> ObserverCallable();
    template <class... Arguments>
    void Notify(std::function<void(Arguments...)> AntiAddictionObserver::*action,
                std::type_identity_t<Arguments>... arguments) const;

    std::vector<std::shared_ptr<const AntiAddictionObserver>> observers_;
    std::optional<RealnameCerResult> model_;  // status of the current player; empty: unknown
    // Replaced at each login and logout, which cancels the previous player's requests.
    std::unique_ptr<engine::CancellationSource> login_ =
        std::make_unique<engine::CancellationSource>();
    SdkPages sdkPages_ = SdkPages::Shown;
    Heartbeat heartbeat_{120, 120, [this] { SendHeartbeat(); }};
    std::unique_ptr<PlayTime> playTime_;
};

struct TovikCompliance {
    static constexpr const char* Version = "2.6.0";

    static void ExecuteAntiAddiction() {
        AntiAddictionService::Instance().ExecuteAntiAddiction(
            AntiAddictionService::SdkPages::Shown);
    }
    static std::optional<RealnameCerResult> GetCurrentRealnameCer() {
        return AntiAddictionService::Instance().GetCurrentRealnameCer();
    }
    static void AddObserver(std::shared_ptr<const AntiAddictionObserver> observer) {
        AntiAddictionService::Instance().AddObserver(std::move(observer));
    }
    static void RemoveObserver(const std::shared_ptr<const AntiAddictionObserver>& observer) {
        AntiAddictionService::Instance().RemoveObserver(observer);
    }
    static void RemoveAllObserver() { AntiAddictionService::Instance().RemoveAllObserver(); }

    // For games that have their own pages for the real name and the alerts. The results are passed
    // to the observers.
    struct API {
        static void ExecuteRealnameCertification(const RealnameInfo& info) {
            AntiAddictionService::Instance().ExecuteRealnameCertification(info);
        }
        static void FetchRealnameCertificationResult() {
            AntiAddictionService::Instance().FetchRealnameCertificationResult();
        }
        static void StartChildProtectionRules() {
            AntiAddictionService::Instance().ExecuteAntiAddiction(
                AntiAddictionService::SdkPages::Hidden);
        }
    };
};

}  // namespace sdk
