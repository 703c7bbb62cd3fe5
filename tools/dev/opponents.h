// The opponents of a match mode, each with a typical player who meets it. The subcommands that
// measure the balance let these players play.
#pragma once

#include <cmath>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/files/result.h"
#include "headless/auto_player.h"
#include "match/actors/actor_info_prop.h"
#include "match/modes/match_mode.h"

class HeadlessMatch;

namespace dev {

// Contains how strong players are when they reach each level. See typical_player.h.
constexpr const char* PlayersFile = "tools/dev/difficulty.csv";

// The opponents of earlier levels hardly win points, or play with a guide.
constexpr int FirstHardLevel = 7;

struct Opponent {
    int id = 0;  // the ID of the level, floor or challenge; in duels, the same as robotId
    int robotId = 0;
    int power = 0;            // the recommended power of the level, or the opponent's power
    ActorInfoProp player;     // the attributes of the player
    std::vector<int> skills;  // the skills of the player's coaches, racket and drinks
    bool isBoss = false;
};

// The players of most measurements.
constexpr std::pair<PlayStyle, const char*> PlayerKinds[] = {{PlayStyle::Varies, "good"},
                                                             {PlayStyle::Follows, "beginner"}};

// Returns a function that reads the option --mode: a mode with opponents.
std::function<bool(const std::string&)> ReadMode(MatchMode& mode);
// Returns all opponents of a mode. In levels, the players are as strong as in PlayersFile. In other
// modes, they have as much power as the opponent.
engine::Result<std::vector<Opponent>> OpponentsOf(MatchMode mode);
// Returns all opponents of a mode, or only the one with the ID `onlyId` if it is not 0. Fails if
// there is none. Starts an engine and loads the content, but only for this call, so that
// MeasureInProcesses() can follow.
engine::Result<std::vector<Opponent>> LoadOpponents(MatchMode mode, int onlyId);
// Calls `measure` with the numbers from 0 to `count` - 1, each in a new process with an engine and
// the content. It returns an error message, empty on success, and stores its results in a
// SharedArray. Returns an error message if a process fails.
std::string MeasureInProcesses(std::size_t count,
                               const std::function<std::string(std::size_t)>& measure);

// Prepares a match of the typical player against this opponent. In duels, it is a match of the
// first rank. Returns an error message, empty on success.
std::string SetOpponent(HeadlessMatch& match, MatchMode mode, const Opponent& opponent);
// Lets a player with these habits play the next matches. Those who follow the marks don't swipe at
// 1 of 100 shuttles, because people overlook some.
void SetPlayer(HeadlessMatch& match, PlayStyle style, const Habits& habits);

struct Points {
    int won = 0, lost = 0;
    int matches = 0, wonMatches = 0;

    void Add(const Points& other);
    // Returns how many of 100 points the player has won.
    double Share() const { return 100.0 * won / (won + lost); }
    double StandardError() const { return 50 / std::sqrt(won + lost); }  // of Share()
    // Returns how many of 100 matches the player has won.
    double MatchShare() const { return 100.0 * wonMatches / matches; }
};
// Plays matches with the seeds from `firstSeed` on, and counts all their points. Fails if a match
// does not start or does not end.
engine::Result<Points> PlayMatches(HeadlessMatch& match, int firstSeed, int matches);

float PowerOf(const ActorInfoProp& attributes);
ActorInfoProp Multiply(ActorInfoProp attributes, float factor);

}  // namespace dev
