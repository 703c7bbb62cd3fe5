// Creates the scene objects that the game needs before it loads any file: the cameras, the event
// system, the parent node of all panels, the splash screen and its background.
#pragma once

namespace client {

void BuildFirstScene();

}  // namespace client
