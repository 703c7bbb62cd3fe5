// Creates the objects that exist before anything is loaded: the cameras, the event system, the root
// of all panels, and a background for the start of the game.
#pragma once

namespace client {

void BuildFirstScene();

}  // namespace client
