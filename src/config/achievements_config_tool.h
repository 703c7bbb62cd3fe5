// Achievements come in chains: the steps of one, by what they ask for.
#pragma once

#include <utility>
#include <vector>

namespace Configs {
struct AchievementConf;
}

struct AchievementsConfigTool {
    using Chain = std::vector<const Configs::AchievementConf*>;

    // Where the achievement stands in its chain, counted from 0, and how long the chain is.
    static std::pair<int, int> GetCurTaskIndex(const Configs::AchievementConf& achievement);
    // At most max steps for a progress bar, up to the second after the achievement.
    static Chain GetCurShowProgress(const Configs::AchievementConf& achievement, int max);
};
