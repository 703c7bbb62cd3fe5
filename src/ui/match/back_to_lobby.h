// Returns from a match to the lobby: restores its scene, its tabs and the character, then calls
// `next`, which opens the page from which the match was started.
//
//   BackToLobby([] { UISelectLv::Open(); });
#pragma once

#include <functional>

void BackToLobby(std::function<void()> next = {});
