// What is seen before anything is loaded: a rally on an evening court, with the game's name above.
#pragma once

namespace client {

void ShowFirstScene();

}  // namespace client
