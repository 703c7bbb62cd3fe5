// Queues requests of the same kind, for data that several panels may request at the same time. The
// network allows one waiting request of each kind and drops others; here they wait for their turn.
// `done` receives every response, even a refusal. The player is not informed.
//
//   AskInTurn<Shop::GetGoodsDataRsp>(
//       GetLife(), [ids] { return Server().Shop().GetGoodsData(ids); },
//       [](const Shop::GetGoodsDataRsp& answer) { ... });
#pragma once

#include "data/data_module.h"

// Calls `ask` as soon as no request of this kind waits for its response, at best immediately.
void WhenFree(std::int16_t identity, const engine::Life& asker, std::function<void()> ask);

template <class Response>
void AskInTurn(const engine::Life& asker, std::function<Protocol::Call<Response>()> call,
               std::function<void(const Response&)> done) {
    WhenFree(Response::IDENTITY, asker,
             [asker, call = std::move(call), done = std::move(done)] { call().Send(asker, done); });
}
