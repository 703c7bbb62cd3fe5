// Finds the position of an achievement in its chain. A chain contains the achievements for the same
// goal, sorted by the number that they require: win 10 matches, win 20 matches and so on.
#pragma once

#include <utility>
#include <vector>

namespace Configs {
struct AchievementConf;
}

struct AchievementsConfigTool {
    using Chain = std::vector<const Configs::AchievementConf*>;

    // Returns the index of the achievement in its chain, starting with 0, and the number of
    // achievements in this chain.
    static std::pair<int, int> GetCurTaskIndex(const Configs::AchievementConf& achievement);
    // Returns the achievements that a progress bar shows: a part of the chain with at most `max`
    // achievements. Up to two of them come after the given one.
    static Chain GetCurShowProgress(const Configs::AchievementConf& achievement, int max);
};
