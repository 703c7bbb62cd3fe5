// How a finger's way over the screen becomes a swipe.
#pragma once

#include <boost/describe/class.hpp>

struct SwipConfig {
    float moveTipDispearTime = 0, clickTipDispearTime = 0;  // seconds
    bool isMirrorModule = false;
    float maxSwipeCMLength = 0, maxSmashCMLength = 0, minSwipeCMLength = 0;  // on the screen
    float shortSwipeTime = 0, middleSwipeTime = 0;  // seconds; longer ones are long
    float k = 0;
};
BOOST_DESCRIBE_STRUCT(SwipConfig, (),
                      (moveTipDispearTime, clickTipDispearTime, isMirrorModule, maxSwipeCMLength,
                       maxSmashCMLength, minSwipeCMLength, shortSwipeTime, middleSwipeTime, k))
