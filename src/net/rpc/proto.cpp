/*
 * Matches responses to requests by message class and passes notifications to listeners.
 * SendRequest() stores a request in pending_ before it tries to send it, so a request made without
 * a connection stays there and can go out later through Resend(). Received messages come from
 * Process() through the callback set in Dial() to OnProcess(), which removes the pending entry and
 * calls its handler. SendRequestAsync() wraps the same path in a task with a timeout.
 */
#include "net/rpc/proto.h"

#include "core/automatic_action.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "net/transport/network.h"

using engine::Log;

template <class Stubs, class Hooks>
BasicProto<Stubs, Hooks>::BasicProto(std::shared_ptr<Hooks> data, Handlers handlers)
    : data_(std::move(data)), handlers_(std::move(handlers)) {}

template <class Stubs, class Hooks>
bool BasicProto<Stubs, Hooks>::Dial(Network& network, std::uint32_t remoteId) {
    remoteId_ = remoteId;
    conn_ =
        network.Dial(remoteId, *this, [this](const ResponsePtr& message) { OnProcess(message); });
    // connected_ is true only while conn_ is not null, so the other methods can use conn_ after
    // testing connected_ alone.
    return connected_ = conn_ != nullptr;
}

template <class Stubs, class Hooks>
void BasicProto<Stubs, Hooks>::Process() {
    if (!connected_) return;
    const auto conn = conn_;  // keeps the connection alive, because a listener may replace conn_
    if (!conn->Closed()) return void(conn->Process());
    connected_ = false;
    Log::Warning("Proto", "RemoteId={} disconnected.", remoteId_);
}

template <class Stubs, class Hooks>
void BasicProto<Stubs, Hooks>::Close() {
    if (connected_ && !conn_->Closed()) conn_->Close();
}

template <class Stubs, class Hooks>
void BasicProto<Stubs, Hooks>::Dispose() {
    // pending_ is emptied before the loop, so the `dropped` function can change it without
    // disturbing the iteration.
    for (const auto& [identity, pending] : std::exchange(pending_, {}))
        if (handlers_.dropped) handlers_.dropped(identity);
    listeners_.clear();
    Close();
    connected_ = false;
}

template <class Stubs, class Hooks>
void BasicProto<Stubs, Hooks>::Resend(const IRequest& request) {
    if (conn_) conn_->Send(request);
}

template <class Stubs, class Hooks>
void BasicProto<Stubs, Hooks>::AddEventListener(std::int16_t identity, const engine::Life& owner,
                                                std::function<void(const IResponse&)> handler) {
    if (handler) listeners_.insert_or_assign(identity, Listener{owner, std::move(handler)});
}

// Returns false only if a request of the same class is already pending; the new handler is then
// discarded. True means that the request is pending, not that it was sent: mustWait may hold it
// back, or the connection may be closed.
template <class Stubs, class Hooks>
bool BasicProto<Stubs, Hooks>::SendRequest(std::shared_ptr<IRequest> request,
                                           std::function<void(const ResponsePtr&)> handler) {
    if (!pending_.try_emplace(request->Identity(), Pending{request, std::move(handler)}).second) {
        Log::Error("Proto", "Repeated req: {} : {}", request->Name(), request->ToString());
        return false;
    }
    if (handlers_.beforeSend) handlers_.beforeSend(*this, request);
    if (handlers_.mustWait && handlers_.mustWait(*this, *request)) return true;
    if (connected_ && !conn_->Closed())
        conn_->Send(*request);
    else
        Log::Warning("Proto", "Virtual conn closed.");
    return true;
}

template <class Stubs, class Hooks>
engine::Task<Protocol::AsyncResult<Protocol::IProto::ResponsePtr>>
BasicProto<Stubs, Hooks>::SendRequestAsync(std::shared_ptr<IRequest> request) {
    using Result = Protocol::AsyncResult<ResponsePtr>;
    constexpr int Timeout = 10'000;

    // Checked here because the result of SendRequest() below is ignored.
    if (IsInOnceEvent(request->Identity())) {
        Log::Warning("Proto", "Repeated req: {} : {}", request->Name(), request->ToString());
        co_return Result::Failure("Repeated req" + request->Name());
    }
    engine::Task<ResponsePtr> response;
    {
        // This variable ends with the block, so that only the handler keeps a copy of it. If the
        // request is dropped, the handler and its copy are destroyed, and `response` fails instead
        // of waiting forever.
        const engine::CompletionSource<ResponsePtr> source;
        response = source.Wait();
        SendRequest(request, [source](const ResponsePtr& message) {
            source.SetResult(message, engine::Continue::NextFrame);
        });
    }
    const engine::Life life = this->GetLife();
    std::string error = Protocol::TimedOut;
    try {
        if (co_await engine::FinishedWithin(response, Timeout))
            co_return Result::Success(co_await response);
    } catch (const std::exception& thrown) {
        error = thrown.what();
    }
    Log::Error("Proto", "{}: {}", request->Name(), error);
    // After a timeout, the entry is still in pending_ and would block further requests of this
    // class. The pointers are compared because the entry may belong to a newer request: if this
    // one was dropped and another of its class was sent, that one must stay.
    if (!life.Ended()) {
        const auto found = pending_.find(request->Identity());
        if (found != pending_.end() && found->second.request == request) Drop(request->Identity());
    }
    co_return Result::Failure(std::move(error));
}

template <class Stubs, class Hooks>
void BasicProto<Stubs, Hooks>::Drop(std::int16_t identity) {
    if (pending_.erase(identity) > 0 && handlers_.dropped) handlers_.dropped(identity);
}

// Handles a message from the server. A response belongs to the pending request of the same class:
// the request IDs are not compared.
template <class Stubs, class Hooks>
void BasicProto<Stubs, Hooks>::OnProcess(const ResponsePtr& message) {
    const AutomaticAction action;
    if (IsInOnceEvent(message->Identity()) && handlers_.staysPending &&
        handlers_.staysPending(*this, *message))
        return;
    // The entry is taken out before the handler runs, so the handler can send another request of
    // the same class. `waiting` keeps the request and the handler alive until the end of the
    // block.
    if (const auto waiting = pending_.extract(message->Identity())) {
        const Pending& pending = waiting.mapped();
        data_->InvokeHook(message->ServiceID(), message->MessageID(), *pending.request, *message);
        if (handlers_.afterReceive) handlers_.afterReceive(*message);
        pending.handler(message);
    }
    // A message that has just answered a request still goes on to the listener if it is also a
    // notification.
    if (!message->IsNotify()) return;
    data_->InvokeHook(message->ServiceID(), message->MessageID(), *message);
    const auto found = listeners_.find(message->Identity());
    if (found == listeners_.end() || found->second.owner.Ended()) return;
    // Copies the handler, because it may replace the original while it runs.
    const auto handler = found->second.handler;
    handler(*message);
}

// The member functions are defined in this file, so each pair of template arguments in use must be
// instantiated here, or the program does not link.
template class BasicProto<Protocol::Stubs, Protocol::DataBase>;
template class BasicProto<RankProtocol::Stubs, RankProtocol::DataBase>;
