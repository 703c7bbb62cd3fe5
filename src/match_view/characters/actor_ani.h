// The list of a character's animations, for example "AssetRaw/Config/animation/male01Ingame.json":
// the names that matches use, and their clips.
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

struct AnimState {
    std::string name;
    std::string url;
    bool loop = false;
    std::string autoSwitchTo;  // the animation that follows when this one ends
};
BOOST_DESCRIBE_STRUCT(AnimState, (), (name, url, loop, autoSwitchTo))

struct ActorAni {
    std::string actorName;
    std::vector<AnimState> list;
};
BOOST_DESCRIBE_STRUCT(ActorAni, (), (actorName, list))
