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

    // Returns the index of the achievement in its chain, starting with 0, and the length of the
    // chain.
    static std::pair<int, int> GetCurTaskIndex(const Configs::AchievementConf& achievement);
    // Returns the part of the chain that a progress bar shows: at most `max` achievements, of which
    // up to two come after the given one.
    static Chain GetCurShowProgress(const Configs::AchievementConf& achievement, int max);
};
