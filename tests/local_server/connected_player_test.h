// Fixture for tests of the server's rules over a real connection: a new player has logged in.
#pragma once

#include <map>

#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "net/support/network_test.h"

class ConnectedPlayerTest : public NetworkTest {
  protected:
    static constexpr int GOLD = 10001, STAMINA = 10008;

    ConnectedPlayerTest() {
        Connect(server.Address());
        EXPECT_TRUE(LoggedIn());
        Root().AddEventListener<Player::NotifyItems>(
            GetLife(), [this](const Player::NotifyItems& notification) {
                for (const auto& item : notification.items()) items[item.id()] = item.num();
            });
        snapshot = Ask(Root().Player().EnterMainViewAsync());
        for (const auto& item : snapshot.items()) items[item.id()] = item.num();
    }

    template <class Response>
    Response Wait(engine::Task<Protocol::AsyncResult<Response>> request) {
        EXPECT_TRUE(WaitUntil(10, [&] { return request.Done(); }));
        Protocol::AsyncResult<Response> result = request.Promise().Result();
        EXPECT_TRUE(result.IsSuccess) << result.Error;
        return std::move(result.Result);
    }
    // Returns the response to a request, after receiving the notifications that the request causes.
    // The server sends them before the response to the next request, so this function sends a
    // second request and waits for its response.
    template <class Response>
    Response Ask(engine::Task<Protocol::AsyncResult<Response>> request) {
        Response response = Wait(std::move(request));
        Wait(Root().Guide().StartGuideAsync(0));
        return response;
    }

    Player::EnterMainViewRsp snapshot;
    std::map<int, std::int64_t> items;  // the number of items that the player owns, by item ID
};
