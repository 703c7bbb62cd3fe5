// Creates the application object and its services, such as the network and the timers. The table in
// services.cpp lists all services in the order in which they are created, updated in each frame and
// ended at a logout. It also connects interfaces of lower libraries with their implementations in
// higher ones.
#pragma once

class App;

namespace client {

// Creates the application object and its services, and starts to load the config tables.
App& StartGame();

}  // namespace client
