// Pictures of what players see after some taps: what a button opens, and what a response of the
// server changes. They are listed in samples/taps.txt, which explains the format.
#pragma once

#include <string>
#include <vector>

namespace dev {

class Lobby;

// The player of a walk that begins with a new account.
constexpr const char* Newcomer = "newcomer";

struct Walk {
    std::string start;               // the panel or page that is open at the beginning
    std::string player;              // a file in samples/, without its ending, or Newcomer
    std::vector<std::string> steps;  // as in samples/taps.txt
};
std::vector<Walk> LoadWalks();

// Performs a step as soon as it is possible. If it isn't, prints what the player could tap instead,
// and returns false.
bool Perform(Lobby& lobby, const std::string& step);

}  // namespace dev
