// The steps from a login to the lobby; see game_init_flow.h.
#pragma once

#include <array>

#include "client/game_init_flow.h"

extern const std::array<InitStep, 5> INIT_STEPS;

// The first and the third step, for tools that log in without the account service. InitGetOpenId()
// requests the player's login for App::accountCode. NetworkConnect() connects to the game server
// and logs the player in, also after each reconnection.
engine::Task<> InitGetOpenId();
void NetworkConnect();
// Runs both steps with the game service at this address.
void LogInWithoutAccount(const std::string& service);
