// The steps from a login to the lobby; see game_init_flow.h.
#pragma once

#include <array>

#include "client/game_init_flow.h"

extern const std::array<InitStep, 5> INIT_STEPS;

// The first and the third of them, for tools that log in without the maker's accounts: who plays,
// by App::accountCode, and then the link to his game server. Whenever a lost link is back, he is
// logged in there again.
engine::Task<> InitGetOpenId();
void NetworkConnect();
// Both, at the service of that address.
void LogInWithoutAccount(const std::string& service);
