// Sends requests to a server, calls their handlers with the responses, and passes the server's
// notifications to listeners. It contains the generated stubs of all services:
//
//   proto.Mail().MailList(GetLife(), [this](const Mail::MailListRsp& response) { ... });
//   proto.AddEventListener<Player::NotifyItems>(GetLife(), [this](const auto& notification) {...});
//
// Only one request of each class can be pending. Requests can also be sent without a connection:
// the owner, usually NetworkSystem, sends them again when there is one.
#pragma once

#include <functional>
#include <map>
#include <memory>

#include "gameserver/services.h"
#include "net/transport/virtual_conn.h"
#include "rankserver/services.h"

class Network;

template <class Stubs, class Hooks>
class BasicProto : public Stubs, public engine::Owner {
  public:
    using ResponsePtr = Protocol::IProto::ResponsePtr;

    // Functions that are called for each request.
    struct Handlers {
        std::function<void(BasicProto&, const std::shared_ptr<IRequest>&)> beforeSend;
        // Returns true if the request can't be sent yet. The owner of this object then sends it
        // later, with Resend().
        std::function<bool(const BasicProto&, const IRequest&)> mustWait;
        // Returns true if the request must stay pending although the server has responded. The
        // owner of this object then sends the request again.
        std::function<bool(BasicProto&, const IResponse&)> staysPending;
        std::function<void(const IResponse&)> afterReceive;
        std::function<void(std::int16_t identity)> dropped;  // the request ended without a response
    };

    // `data` contains the hooks (see messages/hooks.h). Several objects can share them.
    BasicProto(std::shared_ptr<Hooks> data, Handlers handlers);
    BasicProto(const BasicProto&) = delete;

    // Connects to a service. Replaces an existing connection, but keeps the pending requests.
    bool Dial(Network& network, std::uint32_t remoteId);
    bool Connected() const { return connected_; }
    bool Closed() const { return !conn_ || conn_->Closed(); }
    bool IsDialling() const { return !Closed() && !conn_->IsAccepted(); }
    std::uint32_t RemoteId() const { return remoteId_; }
    int WaitRecvCount() const { return conn_ ? conn_->WaitRecvCount() : 0; }
    // Called once per frame. Handles one received message.
    void Process();
    void Close();
    // Closes the connection and removes all requests and listeners.
    void Dispose();

    bool IsInOnceEvent(std::int16_t identity) const { return pending_.contains(identity); }
    // Handles a response or a notification.
    void OnProcess(const ResponsePtr& message);
    // Sends a pending request again.
    void Resend(const IRequest& request);
    // Removes a pending request. It is not sent again, and its handler is not called.
    void Drop(std::int16_t identity);

    // Sets the listener for a class of notifications. There is only one: a new one replaces it.
    template <class Notification>
    void AddEventListener(const engine::Life& owner,
                          std::function<void(const Notification&)> handler) {
        AddEventListener(Notification::IDENTITY, owner, [handler](const IResponse& notification) {
            handler(notification.As<Notification>());
        });
    }
    void AddEventListener(std::int16_t identity, const engine::Life& owner,
                          std::function<void(const IResponse&)> handler);
    void RemoveEventListener(std::int16_t identity) { listeners_.erase(identity); }

  protected:
    bool SendRequest(std::shared_ptr<IRequest> request,
                     std::function<void(const ResponsePtr&)> handler) override;
    engine::Task<Protocol::AsyncResult<ResponsePtr>> SendRequestAsync(
        std::shared_ptr<IRequest> request) override;

  private:
    struct Pending {
        std::shared_ptr<IRequest> request;
        std::function<void(const ResponsePtr&)> handler;
    };
    struct Listener {
        engine::Life owner;
        std::function<void(const IResponse&)> handler;
    };

    std::uint32_t remoteId_ = 0;
    std::shared_ptr<VirtualConn> conn_;
    bool connected_ = false;
    std::map<std::int16_t, Pending> pending_;
    std::map<std::int16_t, Listener> listeners_;
    std::shared_ptr<Hooks> data_;
    Handlers handlers_;
};

namespace Protocol {
using Proto = BasicProto<Stubs, DataBase>;
}
namespace RankProtocol {
using Proto = BasicProto<Stubs, DataBase>;
}
