// The steps between a login and the lobby, for GameInitFlow (game_init_flow.h).
#pragma once

#include <array>

#include "client/game_init_flow.h"

extern const std::array<InitStep, 5> InitSteps;

// Fetches the player's game account and the address of the game server from the game service.
engine::Task<> InitGetOpenId();
// Connects to the game server and logs the player in there, also after each reconnection.
void NetworkConnect();
// Calls InitGetOpenId() and NetworkConnect() without a login to the account service. For tools and
// tests. `service` is the address of the game service.
void LogInWithoutAccount(const std::string& service);
