// The root of a server's protocol: sends requests, knows who waits for which answer, and hands
// pushes to their listeners. The stubs of all services hang on it:
//
//   proto.Shop().GetShopData(shopId, GetLife(), [this](const Shop::GetShopDataRsp& answer) {...});
//   proto.AddEventListener<Player::NotifyItems>(GetLife(), [this](const auto& push) {...});
//
// One request of a kind waits at a time. Requests may be sent without a connection: they wait, and
// whoever owns the root sends them again when there is one.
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
    using Answer = Protocol::IProto::Answer;

    // What the owner does for each request, besides.
    struct Handlers {
        std::function<void(BasicProto&, const std::shared_ptr<IRequest>&)> sendBefore;
        // Whether that answer leaves the request waiting; it is sent again then.
        std::function<bool(BasicProto&, const IResponse&)> isPutOff;
        std::function<void(const IResponse&)> receiveAfter;
        std::function<void(std::int16_t identity)> dropped;  // nobody waits for it any more
    };

    // The hooks are shared by all roots of an owner.
    BasicProto(std::shared_ptr<Hooks> data, Handlers handlers);
    BasicProto(const BasicProto&) = delete;

    // Replaces the connection; requests that wait go on waiting.
    bool Dial(Network& network, std::uint32_t remoteId);
    bool Connected() const { return connected_; }
    bool Closed() const { return !conn_ || conn_->Closed(); }
    bool IsDialling() const { return !Closed() && !conn_->IsAccepted(); }
    std::uint32_t RemoteId() const { return remoteId_; }
    int WaitRecvCount() const { return conn_ ? conn_->WaitRecvCount() : 0; }
    // Once a frame: hands on one message, or notices that the connection is closed.
    void Process();
    void Close();
    // Also forgets all requests and listeners.
    void Dispose();

    bool IsInOnceEvent(std::int16_t identity) const { return pending_.contains(identity); }
    // What the link brought: an answer or a push.
    void OnProcess(const Answer& message);
    // A request that still waits, past the check for repeats.
    void Resend(const IRequest& request);

    // One listener for each kind of push; a later one takes its place.
    template <class Push>
    void AddEventListener(const engine::Life& owner, std::function<void(const Push&)> handler) {
        AddEventListener(Push::IDENTITY, owner,
                         [handler](const IResponse& push) { handler(push.As<Push>()); });
    }
    void AddEventListener(std::int16_t identity, const engine::Life& owner,
                          std::function<void(const IResponse&)> handler);
    void RemoveEventListener(std::int16_t identity) { listeners_.erase(identity); }

  protected:
    bool SendRequest(std::shared_ptr<IRequest> request,
                     std::function<void(const Answer&)> handler) override;
    engine::Task<Protocol::AsyncResult<Answer>> SendRequestAsync(
        std::shared_ptr<IRequest> request) override;

  private:
    struct Pending {
        std::shared_ptr<IRequest> request;
        std::function<void(const Answer&)> handler;
    };
    struct Listener {
        engine::Life owner;
        std::function<void(const IResponse&)> handler;
    };

    void Drop(const std::shared_ptr<IRequest>& request);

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
