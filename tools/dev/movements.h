// The animations that move a character's body, and how to show one moment of them.
#pragma once

#include <string>
#include <vector>

class BoneCtrl;

namespace dev {

struct Movement {
    std::string name;  // the name of its file and of the folder with it, such as "ingame/smash"
    std::string clip;  // its asset path
    bool isInMatch;    // false: characters move like this outside of matches

    bool IsDrinking() const { return name == "ingame/drink" || name == "outgame/bottle"; }
};

// Returns all animations in content/ that move the hips, sorted by name.
std::vector<Movement> AllMovements();

// Shows a character at one moment of an animation, from the next frame on. `time` is 0 at its start
// and 1 at its end.
void ShowMoment(BoneCtrl& body, const std::string& clip, float time);

}  // namespace dev
