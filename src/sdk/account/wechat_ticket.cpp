/*
 * Answers ticket requests that arrive as notifications. A request for "wechat" fetches a ticket
 * through the network module, signs it and hands the result to the native side as JSON. An error
 * takes the same way back, with its own code where a success has 0.
 */
#include "sdk/account/wechat_ticket.h"

#include <nlohmann/json.hpp>

#include "engine/tasks/clock.h"
#include "sdk/account/log.h"
#include "sdk/account/native_bridge.h"
#include "sdk/core/crypto_helper.h"
#include "sdk/core/notification_center.h"
#include "sdk/core/requests.h"

namespace sdk {
namespace {

struct TicketRequest {
    std::string name;  // the provider, for example "wechat"
    std::string appid;
};
BOOST_DESCRIBE_STRUCT(TicketRequest, (), (name, appid))

constexpr NotificationKey<TicketRequest> RequestTicket{"quendar.sdk.request.ticket.message"};

// The nonce and the time in the reply must be the very values that went into the signature,
// otherwise it would not match them. The ticket itself is left out of the reply.
engine::Json SignedTicket(const std::string& appId, const std::string& ticket) {
    const std::string nonce = CryptoHelper::NewUuid();
    // Whole seconds: 1,700,000,000,123 milliseconds become 1,700,000,000.
    const std::int64_t now = engine::Clock::UtcMilliseconds() / 1000;
    return {{"appid", appId},
            {"noncestr", nonce},
            {"scope", "snsapi_userinfo"},
            {"timestamp", std::to_string(now)},
            {"signature", SignTicket(appId, nonce, ticket, now)},
            {"code", 0},
            {"message", "微信签名成功"}};
}

void TicketWeChat(const std::string& appId) {
    AccountLog().Info("开始请求微信扫码票据");
    const auto sendResult = [](const engine::Json& data) {
        NativeBridge::Instance().ContinueAuthorizeProcess(engine::JsonText(data));
    };
    // The callbacks copy appId and sendResult, so they do not depend on this call still running
    // when the reply arrives.
    ModuleRegister::Find<IRegisterNetwork>()->Send(
        GetWeChatScanTicketRequest(),
        ResultCallable<WeChatTicket>{
            .OnSuccessCallable =
                [=](const WeChatTicket& ticket) {
                    AccountLog().Info("获取微信票据成功");
                    sendResult(SignedTicket(appId, ticket.Ticket));
                },
            // Also reports errors, because the native class waits for a result.
            .OnFailureCallable =
                [=](const ServiceError& error) {
                    AccountLog().Warning("获取微信票据失败 - {}, {}", error.Code, error.Message);
                    sendResult({{"code", error.Code}, {"message", error.Message}});
                }});
}

}  // namespace

void HandleTicketRequests(const engine::Owner& owner) {
    NotificationCenter::Default().AddObserver(
        owner, RequestTicket, [](const TicketRequest& request) {
            if (request.name == "wechat") return TicketWeChat(request.appid);
            AccountLog().Warning("未识别的渠道 <{}> ，无法请求票据", request.name);
        });
}

// The names and their order are part of the hashed text, so changing either gives another
// signature. For "a", "n", "t" and 5 the text is "appid=a&noncestr=n&sdk_ticket=t&timestamp=5".
std::string SignTicket(const std::string& appId, const std::string& nonce,
                       const std::string& ticket, std::int64_t timestamp) {
    return CryptoHelper::ComputeSHA1Hash(fmt::format(
        "appid={}&noncestr={}&sdk_ticket={}&timestamp={}", appId, nonce, ticket, timestamp));
}

}  // namespace sdk
