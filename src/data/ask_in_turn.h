// Sends a request as soon as no other request of the same kind waits for its response. The network
// allows only one waiting request of each kind and drops all others. Use this function for data
// that several panels may request at the same time.
//
//   AskInTurn<Shop::GetGoodsDataRsp>(
//       GetLife(), [ids] { return Server().Shop().GetGoodsData(ids); },
//       [](const Shop::GetGoodsDataRsp& answer) { ... });
#pragma once

#include "data/data_module.h"

// Returns whether no request of this kind waits for its response.
bool IsRequestAllowed(std::int16_t identity);

// Lets the player continue while this request waits for its response: see
// NetworkSystem::ContinueInBackground().
void ContinueInBackground(std::int16_t identity);

// Calls `send` as soon as no request of this kind waits for its response: immediately or in a later
// frame. Does nothing if the owner is destroyed before.
void WhenRequestIsAllowed(std::int16_t identity, const engine::Life& owner,
                          std::function<void()> send);

// Calls `done` with the response, even if the server refuses the request. The player then also sees
// a message, unless the game has sent the request by itself.
template <class Response>
void AskInTurn(const engine::Life& owner, std::function<Protocol::Call<Response>()> call,
               std::function<void(const Response&)> done) {
    const auto send = [owner, call = std::move(call), done = std::move(done)] {
        call().Send(owner,
                    [done, isAutomatic = AutomaticAction::IsRunning()](const Response& response) {
                        if (done) done(response);
                        Refusal{.code = response.code(), .isAutomatic = isAutomatic}.InformPlayer();
                    });
    };
    WhenRequestIsAllowed(Response::IDENTITY, owner, send);
}
