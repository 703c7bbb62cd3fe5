// Achievements form chains. Each chain is sorted by the number that its steps require.
#pragma once

#include <utility>
#include <vector>

namespace Configs {
struct AchievementConf;
}

struct AchievementsConfigTool {
    using Chain = std::vector<const Configs::AchievementConf*>;

    // Returns the index of the achievement in its chain, from 0, and the length of the chain.
    static std::pair<int, int> GetCurTaskIndex(const Configs::AchievementConf& achievement);
    // Returns at most `max` steps for a progress bar. They end two steps after the achievement, or
    // at the end of the chain.
    static Chain GetCurShowProgress(const Configs::AchievementConf& achievement, int max);
};
