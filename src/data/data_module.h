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
};

namespace Player {
class EnterMainViewRsp;
}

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

    // For requests whose refusal leaves no more than a line in the log.
    static Refused LogRefusal(std::string text);

    // `done` hears the answer if the server agrees; `refused`, if anything else happens. Says
    // whether the request is on its way.
    template <class Response>
    bool Ask(const Protocol::Call<Response>& call,
             std::type_identity_t<std::function<void(const Response&)>> done,
             Refused refused = nullptr) const {
        return AskForAny(
            call,
            [done = std::move(done), refused](const Response& answer) {
                if (answer.code() == Code{})
                    done(answer);
                else if (refused)
                    refused({answer.code()});
            },
            refused);
    }
    // For answers that matter whatever their code is.
    template <class Response>
    bool AskForAny(const Protocol::Call<Response>& call,
                   std::type_identity_t<std::function<void(const Response&)>> done,
                   const Refused& repeated = nullptr) const {
        if (call.Send(GetLife(), std::move(done))) return true;
        if (repeated) repeated({.isRepeated = true});
        return false;
    }

    template <class Module, class Push>
    void OnPush(void (Module::*method)(const Push&)) {
        auto* const self = static_cast<Module*>(this);
        Server().AddEventListener<Push>(
            GetLife(), [self, method](const Push& push) { (self->*method)(push); });
    }
};
