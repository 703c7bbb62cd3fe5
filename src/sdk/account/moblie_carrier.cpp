#include "sdk/account/moblie_carrier.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "sdk/account/errors.h"
#include "sdk/account/log.h"

namespace sdk {
namespace {

// The effect of a result code on the login. None means that the login continues.
enum class Outcome { None, Success, Cancelled, Failed };

struct Step {
    const char* code;
    Outcome outcome;
    bool closesPage;
    NotificationKey<> notification = {};
};

// The result codes of the carrier's login page. `closesPage` means that the page must be closed.
constexpr Step Steps[] = {
    {"600000", Outcome::Success, true},
    {"600001", Outcome::None, false, MoblieCarrierHelper::LoginPageEnter},
    {"600002", Outcome::Cancelled, true},  // the carrier's page could not be opened
    {"600011", Outcome::Failed, true},
    {"700000", Outcome::Cancelled, true},
    {"700001", Outcome::Cancelled, true, MoblieCarrierHelper::SwitchOtherLogin},
    {"700002", Outcome::None, false},
    {"700003", Outcome::None, false},
    {"700004", Outcome::None, false},
    {"700006", Outcome::None, false},
    {"700007", Outcome::None, false},
    {"700008", Outcome::None, false},
    {"700009", Outcome::None, false},
    {"700010", Outcome::None, false},
    {"700011", Outcome::Cancelled, true},
    {"700020", Outcome::None, false},
};
constexpr Step UnknownStep{"", Outcome::Failed, true};

}  // namespace

std::int32_t MoblieCarrierAuthResult::Code() const {
    std::int32_t code = 0;
    return engine::ReadNumber(ResultCode, code) ? code : 0;
}

bool MoblieCarrierAuthResult::IsUnavailable() const {
    constexpr std::string_view Codes[] = {"600004", "600007", "600008", "600009"};
    return std::ranges::find(Codes, ResultCode) != std::end(Codes);
}

void MoblieCarrierHelper::HandleMoblieCarrierResult(
    const MoblieCarrierAuthResult& result, const ResultCallable<ProviderAuthorize>& callable) {
    const auto* found = std::ranges::find_if(
        Steps, [&](const Step& step) { return step.code == result.ResultCode; });
    const Step& step = found != std::end(Steps) ? *found : UnknownStep;
    AccountLog().Info("一键登录交互行为事件，结果码：{}，消息：{}", result.ResultCode,
                      result.ResultMsg);
    if (step.closesPage) NotificationCenter::Default().Post(CloseLoginPage);
    if (step.notification.Identifier) NotificationCenter::Default().Post(step.notification);
    switch (step.outcome) {
        case Outcome::None:
            break;
        case Outcome::Success:
            callable.InvokeSuccess(ProviderAuthorize({{"token", result.Token}}));
            break;
        case Outcome::Cancelled:
            callable.InvokeFailure(AccountSdkError::ProviderAuthCancelled());
            break;
        case Outcome::Failed:
            callable.InvokeFailure({&step == &UnknownStep ? result.Code() : -1, result.ResultMsg});
    }
}

}  // namespace sdk
