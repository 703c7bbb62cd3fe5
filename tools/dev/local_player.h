// An account of the local server that is used directly, without a connection. The caller decides
// when a day passes.
//
//   LocalPlayer player;
//   player.account.Give({60006}, {10});
//   player.Ask<Box::OpenBoxReq>([](auto& bag) { bag.set_boxid(60006), bag.set_num(10); });
#pragma once

#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "net/messages/message.h"

class LocalPlayer {
  public:
    server::PlayerAccount account{"content/server/game", ""};

    template <class Request>
    typename Request::Response Ask(const std::function<void(Request&)>& fill = {}) {
        Request request;
        if (fill) fill(request);
        ResponseOf<typename Request::Response> response;
        account.notifications.clear();
        rules_.Answer(account, RequestOf<Request>(std::move(request)), response);
        return response.message;
    }
    // Sends a request and returns whether it succeeded.
    template <class Request>
    bool Do(const std::function<void(Request&)>& fill = {}) {
        return Ask<Request>(fill).code() == server::Code{};
    }

    std::int64_t Power() { return account.Snapshot().power(); }
    void PassDay() {
        account.progress.lastDay = 0;
        server::BeginDayIfNew(account);
    }

  private:
    const server::Rules rules_;
};
