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

// Calls `send` as soon as no request of this kind waits for its response: immediately or in a later
// frame. Does nothing if the owner is destroyed before.
void WhenRequestIsAllowed(std::int16_t identity, const engine::Life& owner,
                          std::function<void()> send);

// Calls NetworkSystem::ContinueInBackground(). Does nothing in tests without a NetworkSystem.
void ContinueInBackground(std::int16_t identity);
// Sends the result of an earlier match again, unless it still waits for its response. The player
// does not have to wait, even if the server never processes the result.
template <class Response>
void SendResultAgain(const Protocol::Call<Response>& result, const engine::Life& owner,
                     std::type_identity_t<std::function<void(const Response&)>> done) {
    if (!IsRequestAllowed(Response::IDENTITY)) return;
    result.Send(owner, std::move(done));
    ContinueInBackground(Response::IDENTITY);
}
// Waits for the response to the result of the previous match. The next match must not be requested
// before: if the connection is lost, both requests are sent again in any order, and the server
// could count the result for the next match. If the response takes longer than a second, shows the
// player a message and returns false. The player can then try again.
engine::Task<bool> PreviousResultArrives(std::int16_t identity, engine::Life owner);
// Calls `requestMatch` if PreviousResultArrives().
void AfterPreviousResult(std::int16_t identity, const engine::Life& owner,
                         std::function<void()> requestMatch);

template <class Response>
void AskInTurn(const engine::Life& owner, std::function<Protocol::Call<Response>()> call,
               std::function<void(const Response&)> done) {
    WhenRequestIsAllowed(
        Response::IDENTITY, owner,
        [owner, call = std::move(call), done = std::move(done)] { call().Send(owner, done); });
}
