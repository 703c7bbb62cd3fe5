// For what several panels ask for at the same time with the same request. The network has one of a
// kind under way and drops the others; here each waits for its turn. Only `done` hears of refusals.
//
//   AskInTurn<Shop::GetGoodsDataRsp>(
//       GetLife(), [ids] { return Server().Shop().GetGoodsData(ids); },
//       [](const Shop::GetGoodsDataRsp& answer) { ... });
#pragma once

#include "data/data_module.h"

// Calls at once, if nothing of that kind is under way.
void WhenFree(std::int16_t identity, const engine::Life& asker, std::function<void()> ask);

template <class Response>
void AskInTurn(const engine::Life& asker, std::function<Protocol::Call<Response>()> call,
               std::function<void(const Response&)> done) {
    WhenFree(Response::IDENTITY, asker,
             [asker, call = std::move(call), done = std::move(done)] { call().Send(asker, done); });
}
