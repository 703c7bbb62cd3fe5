// What is there before anything is loaded: the cameras, the root of all panels, who finds out what
// lies under a finger, and a picture behind it all while the game starts.
#pragma once

namespace client {

void BuildFirstScene();

}  // namespace client
