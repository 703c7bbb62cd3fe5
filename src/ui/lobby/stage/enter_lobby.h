// Builds the lobby after the login: the 3D scene, the player's character, and the menu with the
// tabs.
#pragma once

#include "engine/tasks/task.h"

// Loads only the scene, for a player who has not chosen a character yet.
engine::Task<> LoadLobbyBackdrop();
// Waits until the character's clothes are loaded, so that the player doesn't see an empty stage.
// Ends after one second even if something could not be loaded.
engine::Task<> WaitUntilDressed();
// Loads the scene and the character, but opens no panel.
engine::Task<> BuildLobbyStage();
engine::Task<> EnterLobby();
