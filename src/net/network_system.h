// The game's connection to its servers. Sends requests and repeats them until they are answered.
// Reconnects if the connection is lost, and informs the player if that takes long.
//
//   auto& net = *App::Instance->networkSystem;
//   net.Connect(wsUrl, [&net] { net.Dail(sid, [](bool isReconnection) { /* log in */ }); });
//   net.proto()->Mail().MailList(GetLife(), [this](const Mail::MailListRsp& response) { ... });
//
// Dail() connects to a service behind the gateway. It returns a Proto, which sends the requests.
// NetworkScreen shows problems to the player.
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

    // trySendInterval: milliseconds until a request is sent again.
    // reDialInterval: milliseconds between two attempts to connect to a service.
    // retryFail: how often a request is sent again before the system reconnects. The number doubles
    // with each of these reconnections, until the server responds quickly again.
    NetworkSystem(int trySendInterval, int reDialInterval, int retryFail);
    ~NetworkSystem() override;

    // Connects to the gateway. Replaces an existing connection, but keeps pending requests,
    // listeners and services.
    void Connect(const std::string& address, std::function<void()> onConnected);
    // Connects to the service with this ID. Throws if the service has been connected before. Calls
    // `action` with false before it returns, and with true whenever the player has to log in again,
    // for example after a reconnection.
    std::shared_ptr<Proto> Dail(std::uint32_t remoteId, std::function<void(bool)> action);
    void CloseDail(std::uint32_t remoteId);

    // Returns the Proto of the service that was connected first, or null if there is none.
    const std::shared_ptr<Proto>& proto() const { return defaultProto_; }
    const std::shared_ptr<Protocol::DataBase>& DataBase() const { return data_; }

    // Set and return whether the player is logged in to this service. After a reconnection, this is
    // false, and all requests wait for the login. They are sent in their order when it is true
    // again.
    void UpdateProtoLoginStatus(std::uint32_t remoteId, bool status);
    bool ProtoLoginStatus(std::uint32_t remoteId) const;

    // Returns whether this system informs the player about a response with this code. If so, the
    // sender of the request does not need to.
    static bool NotifiesPlayer(Code code);

    // Called when the player does not have to wait for the response to this pending request. If it
    // is late, no mask appears and the system does not reconnect. If it contains an error, the
    // player sees no message and is not logged out.
    void ContinueInBackground(std::int16_t identity);

    // Called once per frame. Receives and handles messages, and reconnects if necessary.
    void Update();
    // Closes the connection. It stays closed until the next Connect().
    void Dispose();

    bool needCircleMask = false;  // true: NetworkScreen shows the mask for late responses

  private:
    struct ResendRecord : engine::Owner {
        std::shared_ptr<IRequest> request;
        int count = 0;     // how often the request was sent again over the current connection
        int maxCount = 0;  // the count after which the system reconnects
        int dialTime = 0;  // milliseconds spent waiting for the gateway to accept the connection
        int waitTime = 0;  // milliseconds that the player has waited for the response
        bool hasRenewedLogin = false;
        bool isInBackground = false;  // see ContinueInBackground()
        bool isAutomatic = false;     // the game has sent the request by itself
    };

    void OnStatus(NetworkStatus status);
    void ShowReconnecting();
    void UpdateProtos(const std::shared_ptr<Network>& network);
    void RequestLogin(std::uint32_t remoteId);
    bool IsLoginAwaited(std::uint32_t remoteId) const;
    void SendPendingRequests(std::uint32_t remoteId);
    bool HandleRemainingMessages();
    void Reconnect();
    void GiveUp();
    void DropTransport();

    void BeforeSend(Proto& proto, const std::shared_ptr<IRequest>& request);
    bool StaysPending(Proto& proto, const IResponse& response);
    void AfterReceive(const IResponse& response);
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
    // The status of network_ at the last call of Update().
    NetworkStatus status_ = NetworkStatus::Disconnected;
    std::string address_;
    std::function<void()> onConnected_;
    std::int64_t reconnCD_ = 0;  // the earliest time for the next reconnection
    int retryTimes_ = 0;
    std::int64_t drainUntil_ = 0;  // until this time, messages of a lost connection are handled

    std::map<std::uint32_t, std::shared_ptr<Proto>> protos_;
    std::shared_ptr<Proto> defaultProto_;
    std::map<std::uint32_t, bool> loginDict_;
    std::map<std::uint32_t, std::function<void(bool)>> dialCB_;
    std::int64_t dialCD_ = 0;  // the earliest time for connecting to a service again

    std::int32_t reqId_ = 1;
    int maxCount_ = retryFail_;  // ResendRecord::maxCount of new requests
    std::map<std::int16_t, ResendRecord> resendDict_;
    std::set<std::int16_t> reqIDs_;  // identities of requests whose response is late
};
