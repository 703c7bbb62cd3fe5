#include "sdk/account/moblie_carrier.h"

#include <algorithm>
#include <charconv>

#include "sdk/account/errors.h"
#include "sdk/account/log.h"

namespace sdk {
namespace {

enum class Ends { Nothing, Login, Cancelled, Failed };

struct Step {
    const char* code;
    Ends ends;
    bool closesPage;
    NotificationKey<> tells = {};
};

constexpr Step STEPS[] = {
    {"600000", Ends::Login, true},
    {"600001", Ends::Nothing, false, MoblieCarrierHelper::LoginPageEnter},
    {"600002", Ends::Cancelled, true},  // the page could not be opened
    {"600011", Ends::Failed, true},
    {"700000", Ends::Cancelled, true},
    {"700001", Ends::Cancelled, true, MoblieCarrierHelper::SwitchOtherLogin},
    {"700002", Ends::Nothing, false},
    {"700003", Ends::Nothing, false},
    {"700004", Ends::Nothing, false},
    {"700006", Ends::Nothing, false},
    {"700007", Ends::Nothing, false},
    {"700008", Ends::Nothing, false},
    {"700009", Ends::Nothing, false},
    {"700010", Ends::Nothing, false},
    {"700011", Ends::Cancelled, true},
    {"700020", Ends::Nothing, false},
};
constexpr Step UNKNOWN{"", Ends::Failed, true};

}  // namespace

std::int32_t MoblieCarrierAuthResult::Code() const {
    std::int32_t code = 0;
    const char* const end = ResultCode.data() + ResultCode.size();
    return std::from_chars(ResultCode.data(), end, code).ptr == end ? code : 0;
}

bool MoblieCarrierAuthResult::IsUnavailable() const {
    constexpr std::string_view CODES[] = {"600004", "600007", "600008", "600009"};
    return std::ranges::find(CODES, ResultCode) != std::end(CODES);
}

void MoblieCarrierHelper::HandleMoblieCarrierResult(
    const MoblieCarrierAuthResult& result, const ResultCallable<ProviderAuthorize>& callable) {
    const auto* known = std::ranges::find_if(
        STEPS, [&](const Step& step) { return step.code == result.ResultCode; });
    const Step& step = known != std::end(STEPS) ? *known : UNKNOWN;
    AccountLog().Info("一键登录交互行为事件，结果码：{}，消息：{}", result.ResultCode,
                      result.ResultMsg);
    if (step.closesPage) NotificationCenter::Default().Post(CloseLoginPage);
    if (step.tells.Identifier) NotificationCenter::Default().Post(step.tells);
    switch (step.ends) {
        case Ends::Nothing:
            break;
        case Ends::Login:
            callable.InvokeSuccess(ProviderAuthorize({{"token", result.Token}}));
            break;
        case Ends::Cancelled:
            callable.InvokeFailure(AccountSdkError::ProviderAuthCancelled());
            break;
        case Ends::Failed:
            callable.InvokeFailure({&step == &UNKNOWN ? result.Code() : -1, result.ResultMsg});
    }
}

}  // namespace sdk
