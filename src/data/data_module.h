// The base class of the player's data modules. Each module stores what the server sends about one
// area, sends the requests of this area and handles its notifications.
//
//   void ShopDatas::OpenGift() {
//       Ask(Server().Shop().OpenGift(), [this](const Shop::OpenGiftRsp& answer) { ... });
//   }
//   void ShopDatas::OnLogin() { OnPush(&ShopDatas::OnNotifyGift); }
//
// Don't keep pointers to modules: a logout replaces them all. The callbacks of a replaced module
// are no longer called.
#pragma once

#include <functional>

#include "core/pluggable.h"
#include "engine/tasks/life.h"
#include "net/rpc/proto.h"

namespace Player {
class EnterMainViewRsp;
}

// Provides the game server that receives the requests. Tests replace it with ServerLink::Use().
class ServerLink : public Pluggable<ServerLink> {
  public:
    virtual ~ServerLink() = default;
    virtual Protocol::Proto* Server();  // null before the first login
};

// The reason why a request failed.
struct Refusal {
    Code code{};              // from the response; SUCCESS if there was none
    bool isRepeated = false;  // not sent: a request of this kind still waits for its response
    bool isLate = false;      // the response did not arrive in time

    // Shows the player a message, unless the network layer already shows one for this code. Does
    // nothing for a repeated request.
    void Tell() const;
};

class DataModule : public engine::Owner {
  public:
    // Called once after each login of the player, but not after a reconnection.
    virtual void OnLogin() {}
    // Called soon after OnLogin(), with the state of the player on the server. The modules are
    // called in the order in which PlayerDatas lists them.
    virtual void OnSnapshot(const Player::EnterMainViewRsp&) {}

  protected:
    using Refused = std::function<void(const Refusal&)>;

    static Protocol::Proto& Server();

    // Returns a `refused` handler that logs this text as an error and informs the player.
    static Refused LogAndTell(std::string text);

    // Sends a request. Calls `done` if it succeeds, and `refused` if the server refuses it or if a
    // request of the same kind still waits for its response. The default `refused` informs the
    // player. Returns false if the request was not sent because of such a repetition.
    template <class Response>
    bool Ask(const Protocol::Call<Response>& call,
             std::type_identity_t<std::function<void(const Response&)>> done,
             Refused refused = &Refusal::Tell) const {
        return AskForAny(
            call,
            [done = std::move(done)](const Response& answer) {
                if (answer.code() == Code{}) done(answer);
            },
            std::move(refused));
    }
    // The same, but calls `done` with every response, even a refusal, before `refused`.
    template <class Response>
    bool AskForAny(const Protocol::Call<Response>& call,
                   std::type_identity_t<std::function<void(const Response&)>> done,
                   Refused refused = &Refusal::Tell) const {
        const auto heard = [done = std::move(done), refused](const Response& answer) {
            if (done) done(answer);
            if (refused && answer.code() != Code{}) refused({answer.code()});
        };
        if (call.Send(GetLife(), heard)) return true;
        if (refused) refused({.isRepeated = true});
        return false;
    }
    // The same without `refused`, for requests that the game sends on its own: the player is not
    // informed of failures.
    template <class Response>
    bool AskQuietly(const Protocol::Call<Response>& call,
                    std::type_identity_t<std::function<void(const Response&)>> done) const {
        return call.Send(GetLife(), std::move(done));
    }
    // Waits for a response and returns it, whatever its code is. Informs the player if the server
    // refuses or does not respond in time.
    template <class Response>
    static engine::Task<Protocol::AsyncResult<Response>> Ask(
        engine::Task<Protocol::AsyncResult<Response>> asking) {
        auto answer = co_await asking;
        Refusal{.code = answer.Result.code(), .isLate = answer.Error == Protocol::TimedOut}.Tell();
        co_return answer;
    }

    template <class Module, class Push>
    void OnPush(void (Module::*method)(const Push&)) {
        auto* const self = static_cast<Module*>(this);
        Server().AddEventListener<Push>(
            GetLife(), [self, method](const Push& push) { (self->*method)(push); });
    }
};
