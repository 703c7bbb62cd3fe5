// Creates the application and its services. The table in services.cpp defines in which order they
// start, run in each frame, and end at a logout. It also connects rooms that don't know each other.
#pragma once

class App;

namespace client {

// Creates the application object and its services, and starts to load the config tables.
App& StartGame();

}  // namespace client
