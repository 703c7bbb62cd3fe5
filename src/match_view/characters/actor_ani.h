// The animation list of a character, "AssetRaw/Config/animation/male01Ingame.json": what the match
// calls a movement, and the clip that shows it.
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

struct AnimState {
    std::string name;
    std::string url;
    bool loop = false;
    std::string autoSwitchTo;  // what comes when it is over, if it does not loop
};
BOOST_DESCRIBE_STRUCT(AnimState, (), (name, url, loop, autoSwitchTo))

struct ActorAni {
    std::string actorName;
    std::vector<AnimState> list;
};
BOOST_DESCRIBE_STRUCT(ActorAni, (), (actorName, list))
