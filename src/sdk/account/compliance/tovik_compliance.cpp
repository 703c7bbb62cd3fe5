#include "sdk/account/compliance/tovik_compliance.h"

#include <algorithm>

#include "engine/engine.h"
#include "sdk/account/compliance/log.h"
#include "sdk/core/notification_center.h"
#include "sdk/core/requests.h"

namespace sdk {
namespace {

constexpr const char* AlertTitle = "健康系统提示";

// Returns whether the player's real name and age are confirmed. The account service has sent this
// status with the login.
std::optional<RealnameCerResult> ReadModel() {
    const auto* account = ModuleRegister::Find<IRegisterAccountService>();
    std::string json;
    for (const auto& [key, value] : account->ExtraData())
        json += fmt::format("{}\"{}\":{}", json.empty() ? "" : ",", key, value);
    auto model = engine::ReadRecord<RealnameCerResult>("{" + json + "}", "ExtraData");
    if (model) return std::move(*model);
    ComplianceLog().Error("登录解析实名模型出错 -> {}", model.error);
    return {};
}

}  // namespace

AntiAddictionService& AntiAddictionService::Instance() {
    return engine::Engine::Part<AntiAddictionService>();
}
void AntiAddictionService::PreRegisterModule() {
    ModuleRegister::Service().Register(Instance());
}

void AntiAddictionService::Setup() {
    playTime_ = std::make_unique<PlayTime>();
    NotificationCenter::Default().AddObserver(*this, NotificationSdkKeys::Initialize, [this] {
        auto* account = ModuleRegister::Find<IRegisterAccountService>();
        if (!account) return;
        account->OnLogin.Add(GetLife(), [this] { OnLoggedIn(); });
        account->OnLogout.Add(GetLife(), [this] { OnLoggedOut(); });
    });
    ComplianceLog().Info("合规模块初始化成功");
}

void AntiAddictionService::OnLoggedIn() {
    // Stops the check of the previous player. After a switch of accounts, it is still running,
    // because there was no logout.
    OnLoggedOut();
    model_ = ReadModel();
}

// Replacing login_ cancels the pending requests for the previous player.
void AntiAddictionService::OnLoggedOut() {
    login_ = std::make_unique<engine::CancellationSource>();
    model_.reset();
    playTime_->ResetWarnings();
    Pause();
}

void AntiAddictionService::Pause() {
    heartbeat_.Stop();
    playTime_->Stop();
}

void AntiAddictionService::Continue() {
    const RealnameCerType status = model_ ? model_->NppaStatus() : RealnameCerType::Failed;
    const bool isMinor = status == RealnameCerType::Success && !model_->IsAdult;
    if (isMinor) CountPlayTime();
    if (isMinor || status == RealnameCerType::Waiting) heartbeat_.Start();
}

// Functions that check a player's age and play time after the login.

void AntiAddictionService::ExecuteAntiAddiction(SdkPages sdkPages) {
    sdkPages_ = sdkPages;
    const auto* account = ModuleRegister::Find<IRegisterAccountService>();
    if (!account || !account->Profile()) {
        const TComplianceError error(-1, "当前未登录账号，无法执行此功能");
        return Notify(&AntiAddictionObserver::OnRealnameCerResultAction, nullptr, &error);
    }
    if (!model_) model_ = ReadModel();
    if (model_) ApplyResult();
}

// Acts on the player's real-name status: asks for the real name, starts the countdown for a minor,
// or tells a minor that no play time is left. The observers receive the result.
void AntiAddictionService::ApplyResult() {
    const RealnameCerResult result = *model_;
    const auto notify = [&] {
        if (sdkPages_ == SdkPages::Shown)
            Notify(&AntiAddictionObserver::OnRealnameCerResultAction, &result, nullptr);
    };
    if (result.NppaStatus() == RealnameCerType::Failed) {
        if (sdkPages_ == SdkPages::Shown) OpenRealnamePage();
    } else if (result.NppaStatus() == RealnameCerType::Success && !result.IsAdult &&
               result.RemainTime < 1) {
        notify();
        ComplianceLog().Info("实名认证完成，但已无可游玩时间");
        EndPlayTime(
            "尊敬的用户，根据国家最新发布的游戏防沉迷规定，不满 18 岁的未成年人仅能在周五、周六、"
            "周日和法定节假日 20 时至 21  时登录游戏。为了您的身心健康，请合理安排时间。",
            "我知道了");
    } else {
        Continue();
        notify();
    }
}

void AntiAddictionService::CountPlayTime() {
    playTime_->Count(
        model_->RemainTime,
        [this] {
            ComplianceLog().Info("可游玩时间结束");
            EndPlayTime("您好，防沉迷时间已到，该账号将退出游戏。请您注意休息。", "退出游戏");
        },
        [this](int secondsLeft) { ShowTimeWarning(secondsLeft); });
}

void AntiAddictionService::EndPlayTime(const char* content, const char* button) {
    Notify(&AntiAddictionObserver::OnNotDuringGameTimeAction);
    heartbeat_.Stop();
    if (sdkPages_ == SdkPages::Hidden) return;
    OpenAlert(AlertTitle, content, button, [this] {
        ComplianceLog().Info("不可游玩弹窗点击回调");
        Notify(&AntiAddictionObserver::OnNotDuringGameTimeConfirmAction);
    });
}

void AntiAddictionService::ShowTimeWarning(int secondsLeft) {
    ComplianceLog().Info("剩余 {}s 游玩时间", secondsLeft);
    if (sdkPages_ == SdkPages::Hidden) return;
    OpenAlert(
        AlertTitle,
        fmt::format("未成年可游玩时间剩余{}分钟，请合理安排时间，注意休息～", secondsLeft / 60),
        "我知道了",
        [secondsLeft] { ComplianceLog().Info("{} 分钟警告弹窗点击回调", secondsLeft / 60.0); });
}

// Functions that regularly ask for the status of minors, and of players who are not verified yet.

void AntiAddictionService::SendHeartbeat() {
    ModuleRegister::Find<IRegisterNetwork>()->Send(
        PostAntiHeartbeatRequest(),
        ResultCallable<RealnameCerResult>{
            // A response that arrives after the end of the play time would start the countdown
            // again.
            .Owner = heartbeat_.RunLife(),
            .OnSuccessCallable =
                [this](const RealnameCerResult& result) { OnHeartbeatResult(result); },
            .OnFailureCallable =
                [](const ServiceError& error) {
                    ComplianceLog().Error("心跳请求失败 - {}", error.Message);
                }});
}

void AntiAddictionService::OnHeartbeatResult(const RealnameCerResult& result) {
    switch (result.NppaStatus()) {
        case RealnameCerType::Waiting:
            return;
        case RealnameCerType::Success:
            model_ = result;
            if (!result.IsAdult) return CountPlayTime();
            heartbeat_.Stop();
            return playTime_->Stop();
        case RealnameCerType::Failed:
            heartbeat_.Stop();
            playTime_->Stop();
            model_.reset();
            Notify(&AntiAddictionObserver::OnRetryRealnameAuthAction);
            if (sdkPages_ == SdkPages::Shown) OpenRealnamePage();
    }
}

// Functions for the page where players enter their real name.

void AntiAddictionService::OpenRealnamePage() {
    if (AccountUI::Current().OpenRealname(*this)) return;
    const TComplianceError error(-1, "当前没有实名认证页面");
    Notify(&AntiAddictionObserver::OnRealnameCerResultAction, nullptr, &error);
}

void AntiAddictionService::CommitInfoAuth(const std::string& name, const std::string& idNumber,
                                          ResultCallable<RealnameCerResult> callable) {
    const auto succeed = callable.OnSuccessCallable;
    callable.OnSuccessCallable =
        [this, succeed, login = engine::Ref(login_.get())](const RealnameCerResult& result) {
            if (!login) return;  // the player has logged out meanwhile
            model_ = result;
            if (succeed) succeed(result);
        };
    ModuleRegister::Find<IRegisterNetwork>()->Send(PostRealnameCerRequest({idNumber, name}),
                                                   std::move(callable));
}

void AntiAddictionService::SwitchOtherAccount() {
    AccountUI::Current().CloseRealname();
    Notify(&AntiAddictionObserver::OnSwitchOtherAction);
}

void AntiAddictionService::OnSuccessAuth() {
    AccountUI::Current().CloseRealname();
    if (model_) ApplyResult();
}

// Functions for games that have their own pages for the real name and the alerts.

ResultCallable<RealnameCerResult> AntiAddictionService::ObserverCallable() {
    return {.Owner = GetLife(),
            .OnSuccessCallable =
                [this](const RealnameCerResult& result) {
                    Notify(&AntiAddictionObserver::OnRealnameCerResultAction, &result, nullptr);
                },
            .OnFailureCallable =
                [this](const ServiceError& failure) {
                    const TComplianceError error(failure.Code, failure.Message);
                    Notify(&AntiAddictionObserver::OnRealnameCerResultAction, nullptr, &error);
                }};
}

void AntiAddictionService::ExecuteRealnameCertification(const RealnameInfo& info) {
    CommitInfoAuth(info.Realname, info.IdCardNumber, ObserverCallable());
}

void AntiAddictionService::FetchRealnameCertificationResult() {
    ModuleRegister::Find<IRegisterNetwork>()->Send(PostAntiHeartbeatRequest(), ObserverCallable());
}

std::optional<RealnameCerResult> AntiAddictionService::GetCurrentRealnameCer() const {
    std::optional<RealnameCerResult> result = model_;
    if (result) result->RemainTime = result->IsAdult ? -1 : playTime_->SecondsLeft();
    return result;
}

void AntiAddictionService::OpenAlert(const std::string& title, const std::string& content,
                                     const std::string& okBtnText,
                                     std::function<void()> onBtnClick) {
    playTime_->OpenAlert(title, content, okBtnText, std::move(onBtnClick));
}

void AntiAddictionService::AddObserver(std::shared_ptr<const AntiAddictionObserver> observer) {
    if (std::ranges::find(observers_, observer) == observers_.end())
        observers_.push_back(std::move(observer));
}
void AntiAddictionService::RemoveObserver(
    const std::shared_ptr<const AntiAddictionObserver>& observer) {
    std::erase(observers_, observer);
}

template <class... Arguments>
void AntiAddictionService::Notify(std::function<void(Arguments...)> AntiAddictionObserver::*action,
                                  std::type_identity_t<Arguments>... arguments) const {
    const auto observers = observers_;  // a copy, because an observer may change the list
    for (const auto& observer : observers)
        if ((*observer).*action) ((*observer).*action)(arguments...);
}

}  // namespace sdk
