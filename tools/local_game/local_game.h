// The whole game beside a server of its own, as its player starts it: from the first frame on. For
// tools, tests and benchmarks that go through it with a finger.
//
//   engine::Engine engine;
//   LocalGame game;
//   while (...) game.Step(1 / 60.0);
#pragma once

#include <string>

#include "client/start_up.h"
#include "local_server/local_server.h"
#include "ui/match/game_matches.h"

class LocalGame {
  public:
    struct Options {
        // What the device and the server remember; none: nothing from before, and nothing later.
        std::string folder;
        int level = 1;  // BeginAtLevel
    };
    explicit LocalGame(const Options& options);
    LocalGame() : LocalGame(Options()) {}
    ~LocalGame();

    // Who comes to the server for the first time from now on has got that far, and has something in
    // his purse.
    void BeginAtLevel(int level) const;

    // A frame, faster than the world's time, and what the server has to say to it. Only what that
    // delays takes the time that it takes.
    void Step(double seconds);

  private:
    const std::string folder_;
    const bool isKept_;

  public:
    server::LocalServer server;

  private:
    const GameMatches matches_;
    StartUp start_;
    int awaited_ = 0;  // frames since a question that is not answered yet
};
