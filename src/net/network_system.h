// The game's connection to its server. It numbers the requests, sends them again until they are
// answered, comes back when the link is lost, and tells the player when that takes long.
//
//   auto& net = *App::Instance->networkSystem;
//   net.Connect(wsUrl, [&net] { net.Dail(sid, [](bool isReconnection) { /* log in */ }); });
//   net.proto()->Mail().MailList(GetLife(), [this](const Mail::MailListRsp& answer) { ... });
//
// What the messages say is the matter of the player's data; what the player sees, of NetworkScreen.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "net/rpc/proto.h"
#include "net/transport/network.h"

namespace Account {
class NotifyClose;
}

class NetworkSystem : public engine::Owner, public std::enable_shared_from_this<NetworkSystem> {
  public:
    using Proto = Protocol::Proto;

    // Milliseconds before a request is sent again, between two dials, and how many unanswered
    // copies of a request mean that the link is dead.
    NetworkSystem(int trySendInterval, int reDialInterval, int retryFail);
    ~NetworkSystem() override;

    // Replaces the link. Requests, listeners and dials stay.
    void Connect(const std::string& address, std::function<void()> onConnected);
    // Calls back now, with false, and after each reconnection, with true: then the player has to
    // log in again. Each remote id once.
    std::shared_ptr<Proto> Dail(std::uint32_t remoteId, std::function<void(bool)> action);
    void CloseDail(std::uint32_t remoteId);

    // The first that was dialled; none before.
    const std::shared_ptr<Proto>& proto() const { return defaultProto_; }
    std::shared_ptr<Proto> GetProto(std::uint32_t remoteId) const;
    const std::shared_ptr<Protocol::DataBase>& DataBase() const { return data_; }

    // Whether the player is logged in there: until then only the login itself is sent again.
    void UpdateProtoLoginStatus(std::uint32_t remoteId, bool status);
    bool ProtoLoginStatus(std::uint32_t remoteId) const;

    // Whether the player hears from here of an answer with that code, whoever asked.
    static bool Tells(Code code);

    bool IsAsking() const { return !resendDict_.empty(); }  // an answer is on its way

    // Once a frame.
    void Update();
    // Hangs up, until somebody connects again.
    void Dispose();

    bool needCircleMask = false;  // whether the wait mask is wanted

  private:
    struct ResendRecord : engine::Owner {
        int count = 0;    // copies that the link of now has carried
        int dialled = 0;  // milliseconds that the gateway of now has taken to let it through
        int waited = 0;   // milliseconds, over links that were up
        bool hasRenewedLogin = false;
    };

    void OnStatus(NetworkStatus status);
    void ShowReconnecting();
    void UpdateRoots(const std::shared_ptr<Network>& network);
    void AskForLogin(std::uint32_t remoteId);
    bool HandOutRest();
    void Reconnect();
    void GiveUp();
    void DropTransport();

    void SendBefore(Proto& proto, const std::shared_ptr<IRequest>& request);
    bool IsPutOff(Proto& proto, const IResponse& response);
    void ReceiveAfter(const IResponse& response);
    void OnCode(Code code, std::int16_t identity);
    void OnLongWait(std::int16_t identity, std::int32_t reqId);
    void StopWaiting(std::int16_t identity);
    engine::Task<> Resend(engine::Ref<Proto> proto, std::shared_ptr<IRequest> request,
                          engine::Ref<ResendRecord> record);
    void OnAccountNotifyClose(const Account::NotifyClose& push);

    const int trySendInterval_;
    const int reDialInterval_;
    const int retryFail_;
    const std::shared_ptr<Protocol::DataBase> data_ = std::make_shared<Protocol::DataBase>();

    std::shared_ptr<Network> network_;
    NetworkStatus status_ = NetworkStatus::Disconnected;  // as the last frame saw it
    std::string address_;
    std::function<void()> onConnected_;
    std::int64_t reconnCD_ = 0;  // no reconnection before that time
    int retryTimes_ = 0;
    std::int64_t restUntil_ = 0;  // the last words of a lost link are heard until that time

    std::map<std::uint32_t, std::shared_ptr<Proto>> protos_;
    std::shared_ptr<Proto> defaultProto_;
    std::map<std::uint32_t, bool> loginDict_;
    std::map<std::uint32_t, std::function<void(bool)>> dialCB_;
    std::int64_t dialCD_ = 0;  // no dial before that time

    std::int32_t reqId_ = 1;
    std::map<std::int16_t, ResendRecord> resendDict_;
    std::set<std::int16_t> reqIDs_;  // those that keep the player waiting
};
