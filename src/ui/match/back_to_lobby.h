// From the result of a match back to the lobby: its tabs, its backdrop, the character at ease, and
// then the page from which the match was entered.
//
//   BackToLobby([] { UISelectLv::Open(); });
#pragma once

#include <functional>

void BackToLobby(std::function<void()> next = {});
