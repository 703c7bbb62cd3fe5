#include "net/network_system.h"

#include <algorithm>

#include "core/app.h"
#include "core/automatic_action.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/timers/time_mgr.h"
#include "engine/device/application.h"
#include "engine/net/web_socket.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/tasks/wait.h"
#include "gameserver/account.pb.h"
#include "gameserver/bag.pb.h"
#include "gameserver/guide.pb.h"
#include "net/network_screen.h"

using engine::Clock;
using engine::Log;

namespace {

constexpr const char* ReconnectTimer = "CT_Net_TryReconn";

// After attempt N to reconnect, the client waits N * ReconnInterval milliseconds, but at most
// MaxReconnInterval.
constexpr int ReconnInterval = 300;
constexpr int MaxReconnInterval = 2000;
constexpr int MaxRetryTimes = 20;
constexpr int MaxDialTime = 5000;        // milliseconds
constexpr int ResponseTimeout = 60'000;  // milliseconds; not counted during a match

// When a connection is lost, its last messages are handled for up to DrainTime milliseconds, and
// at most MaxDrainedPerFrame of each service per frame.
constexpr int DrainTime = 1000;
constexpr int MaxDrainedPerFrame = 100;

// Returns whether the game sends this request without an action of the player. An error in the
// response does not log the player out.
bool IsSentAutomatically(std::int16_t identity) {
    return identity == Bag::ResumeMuscleReq::IDENTITY || identity == Guide::PlotEndReq::IDENTITY;
}

// What NetworkSystem does if a response has this code: shows a message, logs the player out, or
// nothing. It always writes `text` to the log.
struct Reaction {
    enum Kind { None, Tip, Logout };

    Code code;
    const char* text;
    Kind kind = None;
};

Reaction ReactionTo(Code code) {
    using namespace CommonProtocol::Commonerror;
    static constexpr Reaction Reactions[] = {
        {SERVER_ERROR, "服务器异常", Reaction::Tip},
        {SERVER_MAINTENANCE, "服务器维护", Reaction::Logout},
        {SESSION_ABANDONED, "会话已废弃", Reaction::Logout},
        {SESSION_UNAUTHORIZED, "会话未授权"},
        {RATE_LIMIT, "请求频率限制", Reaction::Tip},
        {BAN_LOGIN, "账号被封禁", Reaction::Tip},
        {API_CLOSED, "服务暂未开放", Reaction::Tip},
        {PARAM_INVALID, "非法参数"},
    };
    const auto* known = std::ranges::find(Reactions, code, &Reaction::code);
    return known != std::end(Reactions) ? *known : Reaction{code, "服务暂未知异常"};
}

// Returns whether the player has to wait for the response. This is not the case for the login after
// a reconnection, which happens in the background.
bool IsAwaited(const IRequest& request) {
    if (request.Identity() == Account::LoginReq::IDENTITY)
        return request.As<Account::LoginReq>().login();
    return request.Identity() != Bag::ResumeMuscleReq::IDENTITY;
}

std::string WaitTimer(std::int16_t identity) {
    return fmt::format("CDT_Net_{}", identity);
}

TimerOptions Unscaled(std::string name, const engine::Owner& owner) {
    return {
        .name = std::move(name), .isUnique = true, .isUnscaled = true, .owner = owner.GetLife()};
}

engine::Task<> Open(Network& network, std::string address) {
    // The ping timeout is 3 s, because a usable mobile connection may take more than a second.
    const engine::Task<> opening = network.Connect(std::move(address), 2000, 3000, 3000);
    co_await opening;
    Log::Info("Network", "finish connect");
}

}  // namespace

NetworkSystem::NetworkSystem(int trySendInterval, int reDialInterval, int retryFail)
    : trySendInterval_(trySendInterval), reDialInterval_(reDialInterval), retryFail_(retryFail) {
    engine::Application::OnQuit(GetLife(), [this] {
        Log::Info("Network", "-------quit--------");
        Dispose();
    });
}

NetworkSystem::~NetworkSystem() {
    EndLife();
    DropTransport();
}

void NetworkSystem::Connect(const std::string& address, std::function<void()> onConnected) {
    Log::Info("Network", "address: {}", address);
    address_ = address;
    onConnected_ = std::move(onConnected);
    DropTransport();
    // These values count what happened during the previous connection, so they start again at 0.
    for (auto& [identity, record] : resendDict_) record.count = record.dialTime = 0;
    network_ = std::make_shared<Network>("", 2000);
    Log::Info("Network", "start connect");
    engine::Detach(Open(*network_, address_), "connecting", network_->GetLife());
}

std::shared_ptr<NetworkSystem::Proto> NetworkSystem::Dail(std::uint32_t remoteId,
                                                          std::function<void(bool)> action) {
    if (dialCB_.contains(remoteId))
        throw std::invalid_argument(fmt::format("remote id {} is already dialled", remoteId));
    // The handlers check `self`, because the caller may keep the Proto after this object has ended.
    const engine::Ref self(this);
    Proto::Handlers handlers;
    handlers.beforeSend = [self](Proto& proto, const auto& request) {
        if (self) self->BeforeSend(proto, request);
    };
    handlers.mustWait = [self](const Proto& proto, const IRequest& request) {
        return self && request.Identity() != Account::LoginReq::IDENTITY &&
               self->IsLoginAwaited(proto.RemoteId());
    };
    handlers.staysPending = [self](Proto& proto, const IResponse& response) {
        return self && self->StaysPending(proto, response);
    };
    handlers.afterReceive = [self](const IResponse& response) {
        if (self) self->AfterReceive(response);
    };
    handlers.dropped = [self](std::int16_t identity) {
        if (self) self->OnRequestEnded(identity);
    };
    const auto root = std::make_shared<Proto>(data_, std::move(handlers));
    root->AddEventListener<Account::NotifyClose>(
        GetLife(),
        [this](const Account::NotifyClose& notification) { OnAccountNotifyClose(notification); });
    protos_.emplace(remoteId, root);
    dialCB_.emplace(remoteId, action);
    if (!defaultProto_) defaultProto_ = root;
    if (network_) root->Dial(*network_, remoteId);
    if (action) action(false);
    return root;
}

void NetworkSystem::CloseDail(std::uint32_t remoteId) {
    const auto found = protos_.extract(remoteId);
    if (!found) return;
    found.mapped()->Dispose();
    engine::KeepForThisFrame(found.mapped());
    dialCB_.erase(remoteId);
    loginDict_.erase(remoteId);
    if (defaultProto_ == found.mapped()) defaultProto_ = nullptr;
}

void NetworkSystem::UpdateProtoLoginStatus(std::uint32_t remoteId, bool status) {
    const bool isLoginOver = status && IsLoginAwaited(remoteId);
    loginDict_[remoteId] = status;
    if (isLoginOver) SendPendingRequests(remoteId);
}

bool NetworkSystem::ProtoLoginStatus(std::uint32_t remoteId) const {
    const auto found = loginDict_.find(remoteId);
    return found != loginDict_.end() && found->second;
}

// Returns whether the player has to log in again. Unlike ProtoLoginStatus(), this is false before
// the first login.
bool NetworkSystem::IsLoginAwaited(std::uint32_t remoteId) const {
    const auto found = loginDict_.find(remoteId);
    return found != loginDict_.end() && !found->second;
}

// Sends the pending requests in their order. Otherwise, an earlier response could arrive last, with
// outdated numbers of items.
void NetworkSystem::SendPendingRequests(std::uint32_t remoteId) {
    const auto root = protos_.find(remoteId);
    if (root == protos_.end()) return;
    std::map<std::int32_t, std::shared_ptr<IRequest>> requests;
    for (const auto& [identity, record] : resendDict_)
        if (root->second->IsInOnceEvent(identity))
            requests[record.request->ReqId()] = record.request;
    for (const auto& [id, request] : requests) root->second->Resend(*request);
}

// Listeners may replace this object and its network. `self` and `network` keep both until the
// function ends.
void NetworkSystem::Update() {
    const auto self = weak_from_this().lock();
    engine::WebSocket::Pump();
    const auto network = network_;
    if (!network) return;
    if (network->Status() != status_) OnStatus(network->Status());
    switch (network->Status()) {
        case NetworkStatus::Disconnected:
        case NetworkStatus::ConnectFailed:
        case NetworkStatus::TryReconnFailed:
            if (!HandleRemainingMessages()) Reconnect();
            break;
        case NetworkStatus::Connected:
            if (const auto connected = std::exchange(onConnected_, nullptr)) connected();
            UpdateProtos(network);
            break;
        case NetworkStatus::Connecting:
        case NetworkStatus::TryReconn:
            break;
    }
}

void NetworkSystem::OnStatus(NetworkStatus status) {
    status_ = status;
    const int number = static_cast<int>(status);
    Log::Info("Network", "[NETWORK STATUS]: {}", number);
    if (status == NetworkStatus::ConnectFailed || status == NetworkStatus::TryReconn) {
        Log::Info("Network", "[NETWORK STATUS]: {} 尝试重连或者连接失败", number);
        return ShowReconnecting();
    }
    if (status == NetworkStatus::Connected) retryTimes_ = 0;
    if (status == NetworkStatus::Disconnected) drainUntil_ = Clock::UtcMilliseconds() + DrainTime;
    App::Instance->timeMgr->RemoveTimer(ReconnectTimer);
    Log::Info("Network", "[NETWORK STATUS]: {} 尝试重连或者连接失败 后 成功连接 移除 Tip ", number);
}

void NetworkSystem::ShowReconnecting() {
    App::Instance->timeMgr->AddCycleTimer(Unscaled(ReconnectTimer, *this), 4, [this] {
        NetworkScreen::Current().ShowTip("网络空间波动，正在尝试重新连接……");
        App::Instance->timeMgr->AddCountDownTimer(Unscaled("CDT_Net_TryReconn", *this), 0.8f,
                                                  [] { NetworkScreen::Current().CloseTip(); });
    });
}

// Handles one message of each connected service, and tries to connect to the others again.
void NetworkSystem::UpdateProtos(const std::shared_ptr<Network>& network) {
    for (const auto& [remoteId, root] : std::map(protos_)) {
        if (network_ != network) return;
        if (root->Connected()) {
            engine::CallAndLogErrors("Network", "a message's listener", [&] { root->Process(); });
            continue;
        }
        const std::int64_t now = Clock::UtcMilliseconds();
        if (now < dialCD_) continue;
        dialCD_ = now + reDialInterval_;
        loginDict_[remoteId] = false;
        if (root->Dial(*network, remoteId)) RequestLogin(remoteId);
    }
}

void NetworkSystem::RequestLogin(std::uint32_t remoteId) {
    const auto found = dialCB_.find(remoteId);
    if (found == dialCB_.end() || !found->second) return;
    // Copies the function, because it may call CloseDail(), which destroys the original.
    const auto action = found->second;
    action(true);
}

// Handles the last messages of a closed connection, because they may contain the reason for its
// end. Returns false if there are none, or if DrainTime is over.
bool NetworkSystem::HandleRemainingMessages() {
    if (Clock::UtcMilliseconds() >= drainUntil_) return false;
    bool any = false;
    for (const auto& [remoteId, root] : std::map(protos_)) {
        if (!root->Connected() || root->WaitRecvCount() == 0) continue;
        any = true;
        for (int i = 0; i < MaxDrainedPerFrame && root->WaitRecvCount() > 0; ++i)
            engine::CallAndLogErrors("Network", "a message's listener", [&] { root->Process(); });
    }
    return any;
}

void NetworkSystem::Reconnect() {
    const std::int64_t now = Clock::UtcMilliseconds();
    if (now < reconnCD_) return;
    ++retryTimes_;
    // During a match, the client never gives up, but tries to reconnect at the longest interval.
    if (!NetworkScreen::Current().MayInterrupt())
        retryTimes_ = std::min(retryTimes_, MaxReconnInterval / ReconnInterval + 1);
    if (retryTimes_ > MaxRetryTimes) return GiveUp();
    reconnCD_ = now + std::min(MaxReconnInterval, retryTimes_ * ReconnInterval);
    status_ = NetworkStatus::Connecting;
    Connect(std::string(address_), std::move(onConnected_));
}

void NetworkSystem::GiveUp() {
    Dispose();
    for (auto& [identity, record] : resendDict_) record.waitTime = 0;
    Dispatch(EventsDef::ON_NET_ERROR, "服务器断开连接");
}

void NetworkSystem::Dispose() {
    if (!network_) return;
    DropTransport();
    needCircleMask = false;
    App::Instance->timeMgr->RemoveTimer(ReconnectTimer);
}

void NetworkSystem::DropTransport() {
    if (!network_) return;
    for (const auto& [remoteId, root] : protos_) root->Close();
    network_->Close();
    engine::KeepForThisFrame(std::exchange(network_, nullptr));
}

void NetworkSystem::BeforeSend(Proto& proto, const std::shared_ptr<IRequest>& request) {
    const std::int16_t identity = request->Identity();
    const std::int32_t reqId = reqId_++;
    request->SetReqId(reqId);
    resendDict_.erase(identity);
    ResendRecord& record = resendDict_[identity];
    record.request = request;
    record.maxCount = maxCount_;
    record.isAutomatic = AutomaticAction::IsRunning();
    engine::Detach(Resend(&proto, request, &record), "sending again", record.GetLife());
    Log::Info("Network", "---sendBeforeHandler--- identity: {} reqId: {}", identity, reqId);
    if (identity == Account::LoginReq::IDENTITY || !IsAwaited(*request)) return;
    App::Instance->timeMgr->AddCountDownTimer(
        Unscaled(WaitTimer(identity), *this), 0.5f,
        [this, identity, reqId] { OnLateResponse(identity, reqId); });
}

void NetworkSystem::ContinueInBackground(std::int16_t identity) {
    const auto record = resendDict_.find(identity);
    if (record == resendDict_.end()) return;
    record->second.isInBackground = true;
    App::Instance->timeMgr->RemoveTimer(WaitTimer(identity));
}

// Sends a request again and again, until `record` is destroyed because the request was answered or
// dropped.
engine::Task<> NetworkSystem::Resend(engine::Ref<Proto> proto, std::shared_ptr<IRequest> request,
                                     engine::Ref<ResendRecord> record) {
    constexpr int ClosedInterval = 200;
    constexpr int MaxInterval = 1000;
    constexpr int MaxCount = ResponseTimeout / MaxInterval;
    const bool isLogin = request->Identity() == Account::LoginReq::IDENTITY;
    for (;;) {
        if (network_)
            Log::Info("Network", "trySend identity:{} reqId:{} closed: {} connected: {}",
                      request->Identity(), request->ReqId(), proto->Closed(), proto->Connected());
        const int interval = proto->Closed()
                                 ? ClosedInterval
                                 : std::clamp(trySendInterval_ * record->count, trySendInterval_,
                                              std::max(MaxInterval, trySendInterval_));
        co_await engine::Delay(interval, engine::TimeKind::Unscaled);
        if (!proto || !proto->IsInOnceEvent(request->Identity())) co_return;
        if (!network_) continue;
        const bool isAwaited = IsAwaited(*request) && !record->isInBackground &&
                               NetworkScreen::Current().MayInterrupt();
        if (isAwaited && (record->waitTime += interval) > ResponseTimeout) {
            GiveUp();
            if (!record) co_return;  // a listener may have destroyed this object
            continue;
        }
        // Without a connection, the request can't be sent again.
        if (network_->Status() != NetworkStatus::Connected) continue;
        // Some received messages are not handled yet. The response may be among them.
        if (proto->WaitRecvCount() > 0) continue;
        // The gateway has not accepted the connection yet, so the service can't have answered.
        if (proto->IsDialling() && (record->dialTime += interval) < MaxDialTime) continue;
        Log::Info("Network", "trySend identity:{} reqId:{} ", request->Identity(),
                  request->ReqId());
        if (record->count >= record->maxCount && !record->isInBackground) {
            record->count = 0;
            // The server may only be slow. Waits longer each time, so that its responses arrive.
            for (auto& [identity, pending] : resendDict_)
                pending.maxCount = std::min(2 * pending.maxCount, MaxCount);
            maxCount_ = std::min(2 * maxCount_, MaxCount);
            Reconnect();
            if (!record) co_return;  // a listener may have destroyed this object
        }
        if (proto->Closed() || !(isLogin || ProtoLoginStatus(proto->RemoteId()))) continue;
        ++record->count;
        Log::Info("Network", "default send identity:{} reqId:{} ", request->Identity(),
                  request->ReqId());
        proto->Resend(*request);
    }
}

void NetworkSystem::OnLateResponse(std::int16_t identity, std::int32_t reqId) {
    // After Dispose(), no response can arrive, so the mask must not appear.
    if (!network_) return;
    needCircleMask = true;
    reqIDs_.insert(identity);
    Log::Info("Network",
              "[NetMgr][NetReqMaskUI] 发送消息请求超过时间 打开转圈 UI Identity : {} ReqId : {} ",
              identity, reqId);
    NetworkScreen::Current().OpenReqMask();
}

// Called with each response to a request. Returns true if the server has refused the request
// because the player is not logged in. The request then stays pending and is sent again after the
// next login. If the player was already logged in, the server has lost the session, so this
// function also starts a new login. It does this only once for each request. Login requests never
// stay pending.
bool NetworkSystem::StaysPending(Proto& proto, const IResponse& response) {
    const std::int16_t identity = response.Identity();
    const auto record = resendDict_.find(identity);
    if (response.Code() != CommonProtocol::Commonerror::SESSION_UNAUTHORIZED ||
        identity == Account::LoginReq::IDENTITY || record == resendDict_.end())
        return false;
    const bool isLoggedIn = ProtoLoginStatus(proto.RemoteId());
    if (isLoggedIn && record->second.hasRenewedLogin) return false;
    Log::Info("Network", "identity: {} waits for the login", identity);
    // The server has responded, so the counts for missing responses start again.
    record->second.count = record->second.waitTime = 0;
    if (!isLoggedIn) return true;
    record->second.hasRenewedLogin = true;
    UpdateProtoLoginStatus(proto.RemoteId(), false);
    RequestLogin(proto.RemoteId());
    return true;
}

void NetworkSystem::AfterReceive(const IResponse& response) {
    Log::Info("Network", "---receiveAfterHandler--- identity: {}", response.Identity());
    // If the server responds quickly again, new requests do not have to wait longer any more.
    const auto record = resendDict_.find(response.Identity());
    if (record != resendDict_.end() && record->second.count < retryFail_) maxCount_ = retryFail_;
    OnCode(response.Code(), response.Identity());
    OnRequestEnded(response.Identity());
}

void NetworkSystem::OnRequestEnded(std::int16_t identity) {
    resendDict_.erase(identity);
    App::Instance->timeMgr->RemoveTimer(WaitTimer(identity));
    if (reqIDs_.erase(identity) == 0) return;
    needCircleMask = !reqIDs_.empty();
    Log::Info("Network", "[NetMgr][NetReqMaskUI] 超过时间的消息被响应 关闭转圈 UI Identity : {}",
              identity);
    if (reqIDs_.empty()) NetworkScreen::Current().CloseReqMask();
}

bool NetworkSystem::NotifiesPlayer(Code code) {
    return ReactionTo(code).kind != Reaction::None;
}

void NetworkSystem::OnCode(Code code, std::int16_t identity) {
    using namespace CommonProtocol::Commonerror;
    if (code == SUCCESS) return;
    const Reaction reaction = ReactionTo(code);
    const auto record = resendDict_.find(identity);
    // The game repeats some requests, such as the result of a match whose response was lost. Others
    // it sends without knowing whether there is anything to do, such as claiming the rewards of the
    // daily tasks. It expects that the server refuses them if there is nothing to do.
    const bool isExpected = (code == OPERATE_REPEAT || code == MISS_DATA) &&
                            record != resendDict_.end() &&
                            (record->second.isAutomatic || record->second.isInBackground);
    Log::Write(code == SERVER_ERROR ? engine::LogLevel::Error
               : isExpected         ? engine::LogLevel::Info
                                    : engine::LogLevel::Warning,
               "Network", reaction.text);
    if (record != resendDict_.end() && record->second.isInBackground) return;
    NetworkScreen& screen = NetworkScreen::Current();
    if (reaction.kind == Reaction::Tip) screen.ShowTip(reaction.text);
    if (reaction.kind != Reaction::Logout || IsSentAutomatically(identity)) return;
    screen.LogoutGameServer(code == SERVER_MAINTENANCE ? "服务器维护中，请稍后再来"
                                                       : "登录已失效，请重新进入游戏");
    if (code == SERVER_MAINTENANCE) screen.OpenAnnouncement();
}

void NetworkSystem::OnAccountNotifyClose(const Account::NotifyClose& notification) {
    EventDispatcher& events = Events();
    Log::Warning("Network", "服务端通知关闭");
    switch (notification.closetype()) {
        case Account::SERVER_CLOSE:
            return NetworkScreen::Current().LatestBulletin();
        case Account::KICK:
            return events.Dispatch(EventsDef::ON_ACCOUNT_OTHER_LOGIN, "其他设备登录");
        case Account::BAN:
            return events.Dispatch(EventsDef::ON_ACCOUNT_BAN, "您的账号已被封禁");
        default:
            return events.Dispatch(EventsDef::ON_NET_ERROR, "服务器断开连接");
    }
}
