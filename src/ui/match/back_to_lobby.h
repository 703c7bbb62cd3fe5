// Closes a match and opens the lobby, with its scene, its tabs and the player's character. Then
// calls `next`, which opens the page from which the match was started.
//
//   BackToLobby([] { UISelectLv::Open(); });
#pragma once

#include <functional>

void BackToLobby(std::function<void()> next = {});
