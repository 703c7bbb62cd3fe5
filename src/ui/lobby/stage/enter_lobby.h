// The lobby once the player is known: its backdrop, his character, and the frame of all its pages.
#pragma once

#include "engine/tasks/task.h"

// What is behind a player who has not chosen a character yet.
engine::Task<> LoadLobbyBackdrop();
// Without the panels: what lies behind them.
engine::Task<> BuildLobbyStage();
engine::Task<> EnterLobby();
