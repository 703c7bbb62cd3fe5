// The game's connection to its server. Numbers the requests, repeats them until they are answered,
// reconnects after a failure, and informs the player if that takes long.
//
//   auto& net = *App::Instance->networkSystem;
//   net.Connect(wsUrl, [&net] { net.Dail(sid, [](bool isReconnection) { /* log in */ }); });
//   net.proto()->Mail().MailList(GetLife(), [this](const Mail::MailListRsp& response) { ... });
//
// The player's data modules handle the messages; NetworkScreen shows problems to the player.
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

    // Milliseconds before a request is repeated, milliseconds between two dials, and the number of
    // unanswered copies of a request after which the system reconnects.
    NetworkSystem(int trySendInterval, int reDialInterval, int retryFail);
    ~NetworkSystem() override;

    // Replaces the connection. Requests, listeners and dials are kept.
    void Connect(const std::string& address, std::function<void()> onConnected);
    // Connects to a service; each remote ID can be dialled only once. Calls back now with false,
    // and later with true whenever the player has to log in again.
    std::shared_ptr<Proto> Dail(std::uint32_t remoteId, std::function<void(bool)> action);
    void CloseDail(std::uint32_t remoteId);

    // Returns the service that was dialled first. Null before that.
    const std::shared_ptr<Proto>& proto() const { return defaultProto_; }
    std::shared_ptr<Proto> GetProto(std::uint32_t remoteId) const;
    const std::shared_ptr<Protocol::DataBase>& DataBase() const { return data_; }

    // Whether the player is logged in to this service. Until then, only logins are repeated.
    void UpdateProtoLoginStatus(std::uint32_t remoteId, bool status);
    bool ProtoLoginStatus(std::uint32_t remoteId) const;

    // Returns whether the player is informed here about a response with this code.
    static bool NotifiesPlayer(Code code);

    bool HasPendingRequests() const { return !resendDict_.empty(); }  // a request is pending

    // Must be called once per frame.
    void Update();
    // Closes the connection. It stays closed until the next Connect().
    void Dispose();

    bool needCircleMask = false;  // whether the mask should be open

  private:
    struct ResendRecord : engine::Owner {
        int count = 0;     // copies sent over the current connection
        int dialTime = 0;  // milliseconds of waiting for the gateway to accept the dial
        int waitTime = 0;  // milliseconds of waiting while connected
        bool hasRenewedLogin = false;
    };

    void OnStatus(NetworkStatus status);
    void ShowReconnecting();
    void UpdateProtos(const std::shared_ptr<Network>& network);
    void RequestLogin(std::uint32_t remoteId);
    bool HandleRemainingMessages();
    void Reconnect();
    void GiveUp();
    void DropTransport();

    void SendBefore(Proto& proto, const std::shared_ptr<IRequest>& request);
    bool StaysPending(Proto& proto, const IResponse& response);
    void ReceiveAfter(const IResponse& response);
    void OnCode(Code code, std::int16_t identity);
    void OnLateResponse(std::int16_t identity, std::int32_t reqId);
    void OnRequestEnded(std::int16_t identity);
    engine::Task<> Resend(engine::Ref<Proto> proto, std::shared_ptr<IRequest> request,
                          engine::Ref<ResendRecord> record);
    void OnAccountNotifyClose(const Account::NotifyClose& notification);

    const int trySendInterval_;
    const int reDialInterval_;
    const int retryFail_;
    const std::shared_ptr<Protocol::DataBase> data_ = std::make_shared<Protocol::DataBase>();

    std::shared_ptr<Network> network_;
    NetworkStatus status_ = NetworkStatus::Disconnected;  // at the last Update()
    std::string address_;
    std::function<void()> onConnected_;
    std::int64_t reconnCD_ = 0;  // the earliest time for the next reconnection
    int retryTimes_ = 0;
    std::int64_t drainUntil_ = 0;  // until then, messages of a lost connection are handled

    std::map<std::uint32_t, std::shared_ptr<Proto>> protos_;
    std::shared_ptr<Proto> defaultProto_;
    std::map<std::uint32_t, bool> loginDict_;
    std::map<std::uint32_t, std::function<void(bool)>> dialCB_;
    std::int64_t dialCD_ = 0;  // the earliest time for the next dial

    std::int32_t reqId_ = 1;
    std::map<std::int16_t, ResendRecord> resendDict_;
    std::set<std::int16_t> reqIDs_;  // late requests, for which the mask is open
};
