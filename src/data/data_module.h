// The base class of the player's data modules. Each module stores what the server has sent about
// one area, such as the shops or the mailbox, sends the requests of this area and handles its
// notifications.
//
//   void ShopDatas::OpenGift() {
//       Ask(Server().Shop().OpenGift(), [this](const Shop::OpenGiftRsp& response) { ... });
//   }
//   void ShopDatas::OnLogin() { ListenToServer(&ShopDatas::OnNotifyGift); }
//
// Don't keep pointers to modules, because a logout replaces them all. Callbacks of a replaced
// module are no longer called.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "core/automatic_action.h"
#include "core/pluggable.h"
#include "engine/tasks/life.h"
#include "engine/tasks/wait.h"
#include "net/rpc/proto.h"
#include "ui/framework/request_page.h"

namespace Player {
class EnterMainViewRsp;
}

// Provides the connection to the game server through which the modules send their requests. Tests
// replace it with ServerProvider::Use().
class ServerProvider : public Pluggable<ServerProvider> {
  public:
    virtual ~ServerProvider() = default;
    virtual Protocol::Proto* Server();  // null before the first login
};

// Describes why a request has failed.
struct Refusal {
    Code code{};              // the error code of the response; SUCCESS if there was no response
    bool isRepeated = false;  // not sent: the same kind of request still waits for its response
    bool isLate = false;      // no response has arrived in time
    // The game has sent the request by itself (see core/automatic_action.h).
    bool isAutomatic = false;

    // Shows the player a message that the request has failed. Does nothing if isRepeated or
    // isAutomatic is true, or if the network layer already shows a message for this code.
    void InformPlayer() const;
};

class DataModule : public engine::Owner {
  public:
    // Called once after each login of the player, but not after a reconnection.
    virtual void OnLogin() {}
    // Called after OnLogin(), when the server has sent the snapshot: the complete state of the
    // player. The modules are called in the order in which PlayerDatas lists them.
    virtual void OnSnapshot(const Player::EnterMainViewRsp&) {}

  protected:
    using Refused = std::function<void(const Refusal&)>;

    static Protocol::Proto& Server();

    // Returns a handler for failed requests. It logs this text as an error and shows the player a
    // message.
    static Refused LogAndInform(std::string text);

    // Sends a request. Calls `done` if the request succeeds, and `refused` if the server refuses
    // it. By default, `refused` shows the player a message, unless the game has sent the request by
    // itself (see core/automatic_action.h). If a request of the same kind still waits for its
    // response, this function sends nothing, calls `refused` and returns false. If these functions
    // open a page or a window, it stays closed if the player has gone elsewhere since, or has
    // closed the window that sent the request.
    template <class Response>
    bool Ask(const Protocol::Call<Response>& call,
             std::type_identity_t<std::function<void(const Response&)>> done,
             Refused refused = &Refusal::InformPlayer) const {
        return AskForAnyResponse(
            call,
            [done = std::move(done)](const Response& response) {
                if (response.code() == Code{}) done(response);
            },
            std::move(refused));
    }
    // Sends a request like Ask(), but calls `done` with every response. After a refusal, it then
    // also calls `refused`.
    template <class Response>
    bool AskForAnyResponse(const Protocol::Call<Response>& call,
                           std::type_identity_t<std::function<void(const Response&)>> done,
                           Refused refused = &Refusal::InformPlayer) const {
        // The response may open a panel. The handler is destroyed when the response has been
        // handled.
        const auto onResponse =
            [done = std::move(done), refused, panel = ExpectPanel(), page = RequestPage(),
             isAutomatic = AutomaticAction::IsRunning()](const Response& response) {
                const RequestPage::Response context(page);
                if (done) done(response);
                if (refused && response.code() != Code{})
                    refused({.code = response.code(), .isAutomatic = isAutomatic});
            };
        if (call.Send(GetLife(), onResponse)) return true;
        if (refused) refused({.isRepeated = true});
        return false;
    }
    // Sends a request like AskForAnyResponse(), but never shows the player a message. For requests
    // that the game always sends by itself.
    template <class Response>
    bool AskQuietly(const Protocol::Call<Response>& call,
                    std::type_identity_t<std::function<void(const Response&)>> done) const {
        return call.Send(GetLife(), std::move(done));
    }
    // Waits for the response to a request and returns it, even if it is a refusal. Shows the player
    // a message if the server refuses or does not respond in time.
    template <class Response>
    static engine::Task<Protocol::AsyncResult<Response>> Ask(
        engine::Task<Protocol::AsyncResult<Response>> pending) {
        const auto panel = ExpectPanel();
        const bool isAutomatic = AutomaticAction::IsRunning();
        auto response = co_await pending;
        Refusal{.code = response.Result.code(),
                .isLate = response.Error == Protocol::TimedOut,
                .isAutomatic = isAutomatic}
            .InformPlayer();
        co_return response;
    }

    // Sends a request and returns the response, or null if the server refuses. Unlike the function
    // above, it does not give up after ten seconds. For requests that change something, because the
    // server may have done so although the response is late.
    template <class Response>
    engine::Task<std::optional<Response>> AskPatiently(Protocol::Call<Response> call) const {
        engine::Task<Response> response;
        {
            // This variable ends with the block, so that only the handler keeps a copy of it. If
            // the server refuses or the player logs out, the handler is destroyed, and `response`
            // fails.
            const engine::CompletionSource<Response> source;
            response = source.Wait();
            Ask(call, [source](const Response& received) {
                source.SetResult(received, engine::Continue::NextFrame);
            });
        }
        try {
            co_return co_await response;
        } catch (const engine::Cancelled&) {
            co_return std::nullopt;
        }
    }

    // Makes stories and guides wait until the returned object is destroyed. See turns.h.
    static std::shared_ptr<const void> ExpectPanel();

    template <class Module, class Push>
    void ListenToServer(void (Module::*method)(const Push&)) {
        auto* const self = static_cast<Module*>(this);
        Server().AddEventListener<Push>(
            GetLife(), [self, method](const Push& push) { (self->*method)(push); });
    }
};
