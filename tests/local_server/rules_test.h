// Fixture for tests that call the rules of the server directly, without a connection. The tests can
// also change the account, for example to simulate a new day.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "gameserver/player.pb.h"
#include "local_server/rules.h"

class RulesTest : public testing::Test {
  protected:
    static constexpr int GOLD = 10001, STAMINA = 10008;

    template <class Request>
    typename Request::Response Ask(Request request) {
        ResponseOf<typename Request::Response> response;
        rules.Answer(account, RequestOf<Request>(std::move(request)), response);
        return response.message;
    }
    // Returns how many notifications of this type the client would have received.
    template <class Notification>
    int CountNotifications() {
        return static_cast<int>(
            std::ranges::count_if(account.notifications, [](const auto& notification) {
                return notification->Identity() == Notification::IDENTITY;
            }));
    }
    // Returns the last notification about a reward. It contains the items and where they come from.
    Player::NotifyReward LastReward() {
        Player::NotifyReward last;
        for (const auto& notification : account.notifications)
            if (notification->Identity() == Player::NotifyReward::IDENTITY)
                last = notification->As<Player::NotifyReward>();
        return last;
    }

    server::PlayerAccount account{"content/server/game", ""};
    const server::Rules rules;
};
