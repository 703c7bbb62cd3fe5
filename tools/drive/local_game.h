// The whole game with its own local server, as a player starts it. For tools, tests and benchmarks
// that play it by touch.
//
//   engine::Engine engine;
//   LocalGame game;
//   while (...) game.Step(1 / 60.0);
#pragma once

#include <random>
#include <string>

#include "client/start_up.h"
#include "drive/shared_clock.h"
#include "local_server/local_server.h"
#include "ui/match/game_matches.h"

class LocalGame {
  public:
    struct Options {
        // The folder for the player's files and the server's account. Empty: a temporary one.
        std::string folder;
        int level = 1;  // level at which new players start
        // The network delays messages by random times up to this one, in seconds.
        double maxLag = 0;
        // Of the delays and the server's rewards. Responses then also arrive in the same frames
        // whenever the game is repeated. 0: different in each game.
        int seed = 0;
    };
    explicit LocalGame(const Options& options);
    LocalGame() : LocalGame(Options()) {}

    // Players who log in for the first time after this call start at this level, with items and
    // coins.
    void BeginAtLevel(int level) const;

    // Runs a frame as fast as possible, or in real time while the server delays responses. Waits
    // until the game has read all files that it is loading.
    void Step(double seconds);

  private:
    void DelayMessages(double seconds);

    // Removes a temporary folder at the end. It must be the first member, because the server still
    // saves accounts when it is destroyed.
    struct Folder {
        ~Folder();
        const std::string path;
        const bool isTemporary;
    };

    const Folder folder_;
    const SharedClock clock_;

  public:
    server::LocalServer server;

  private:
    const GameMatches matches_;
    StartUp start_;
    const double maxLag_;
    double lag_ = 0;  // seconds until the network delivers messages again
    std::mt19937 lags_;
};
