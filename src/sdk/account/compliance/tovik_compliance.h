// Enforces the legal limits on play time: players who are not certified as adults may play only at
// certain hours and for a limited time. The game starts the check after each login, and observers
// receive the result:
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
    std::int64_t RemainTime = 0;  // remaining play time of a minor, in seconds

    RealnameCerType NppaStatus() const {
        return Status == 1 || Status == 2 ? static_cast<RealnameCerType>(Status)
                                          : RealnameCerType::Failed;
    }
};
RECORD_NAMES(RealnameCerResult, (Status, "nppa_status"), (IsAdult, "adult"),
             (RemainTime, "remain_time"))

struct RealnameInfo {  // secret
    std::string IdCardNumber;
    std::string Realname;
};

using TComplianceError = ErrorOf<struct Compliance>;

// Actions that are not set are skipped.
struct AntiAddictionObserver {
    // Exactly one of the two pointers is null.
    std::function<void(const RealnameCerResult*, const TComplianceError*)>
        OnRealnameCerResultAction = nullptr;
    std::function<void()> OnRetryRealnameAuthAction = nullptr;
    std::function<void()> OnNotDuringGameTimeAction = nullptr;
    std::function<void()> OnNotDuringGameTimeConfirmAction = nullptr;
    std::function<void()> OnSwitchOtherAction = nullptr;
};

class AntiAddictionService : public IRegisterCompliance, public IRealnameAuthentication {
  public:
    static AntiAddictionService& Instance();
    static void PreRegisterModule();

    // Pages: the SDK asks for the real name and shows warnings. Nothing: the game does both.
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

    // Stops the countdown and all requests for the previous player. Called after a logout. The game
    // must also call it after switching to another account.
    void OnLoggedOut();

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
    std::optional<RealnameCerResult> model_;  // of the current player; empty if unknown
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

    // For games with their own pages. The observers receive the results.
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
