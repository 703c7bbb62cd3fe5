// The base of the player's data modules: each keeps what the server says of one area, sends that
// area's requests and hears its pushes.
//
//   void ShopDatas::OpenGift() {
//       Ask(Server().Shop().OpenGift(), [this](const Shop::OpenGiftRsp& answer) { ... });
//   }
//   void ShopDatas::OnLogin() { OnPush(&ShopDatas::OnNotifyGift); }
//
// Nobody holds a module across time: a logout replaces them all, and what they asked for falls
// silent.
#pragma once

#include <functional>

#include "core/asked_of.h"
#include "engine/tasks/life.h"
#include "net/rpc/proto.h"

namespace Player {
class EnterMainViewRsp;
}

// Where requests go. It is the game server of the network, unless a test puts another in its place.
class ServerLink : public AskedOf<ServerLink> {
  public:
    virtual ~ServerLink() = default;
    virtual Protocol::Proto* Server();  // null before the first login
};

// Why a request had no effect.
struct Refusal {
    Code code{};              // of the server; SUCCESS when it was not asked
    bool isRepeated = false;  // one of the same kind is under way, which will be answered
    bool isLate = false;      // nobody has answered, and nobody waits any longer

    // The player, unless he hears of it anyway.
    void Tell() const;
};

class DataModule : public engine::Owner {
  public:
    // Once after each login of the player, not after a mere reconnection.
    virtual void OnLogin() {}
    // The player as the server has him, soon after that. Those before it in PlayerDatas know
    // already.
    virtual void OnSnapshot(const Player::EnterMainViewRsp&) {}

  protected:
    using Refused = std::function<void(const Refusal&)>;

    static Protocol::Proto& Server();

    // For refusals that stand in the log, too.
    static Refused LogAndTell(std::string text);

    // `done` hears the answer if the server agrees; `refused`, if anything else happens. Without it
    // the player is told. Says whether the request is on its way.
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
    // For answers that matter whatever their code is: `done` hears them all, before `refused`.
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
    // For what the game asks by itself: the same, but the player is not told.
    template <class Response>
    bool AskQuietly(const Protocol::Call<Response>& call,
                    std::type_identity_t<std::function<void(const Response&)>> done) const {
        return call.Send(GetLife(), std::move(done));
    }
    // For who awaits the answer, whatever its code is: the player is told of a refusal, and when
    // none comes.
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
