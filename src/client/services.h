// The top of the house: which services there are, in what order they start, and what runs in each
// frame. Everything that has to be wired between rooms is wired here.
#pragma once

class App;

namespace client {

// Creates the application object of the first scene, its services and what the game loads first.
App& StartGame();

}  // namespace client
