/*
 * Builds the chain anew from the whole table in each call and then looks up the achievement by its
 * Id. The chains hold pointers to table rows, so they are valid only as long as the table is.
 */
#include "config/achievements_config_tool.h"

#include <algorithm>

#include "config/tables/achievement_conf.h"

using Configs::AchievementConf;

static AchievementsConfigTool::Chain ChainOf(const AchievementConf& achievement) {
    AchievementsConfigTool::Chain chain;
    AchievementConfManager::ForEach([&](const AchievementConf* row) {
        if (row->ChainId == achievement.ChainId) chain.push_back(row);
    });
    // A stable sort keeps rows with equal numbers in table order, so an index means the same in
    // each call.
    std::stable_sort(chain.begin(), chain.end(),
                     [](auto* a, auto* b) { return a->StatisticsNum < b->StatisticsNum; });
    return chain;
}

// Returns the index of an achievement in its chain, or the chain's length if it is not in the
// chain. A chain contains the achievements for the same goal.
static std::ptrdiff_t IndexIn(const AchievementsConfigTool::Chain& chain,
                              const AchievementConf& achievement) {
    return std::find_if(chain.begin(), chain.end(),
                        [&](auto* row) { return row->Id == achievement.Id; }) -
           chain.begin();
}

std::pair<int, int> AchievementsConfigTool::GetCurTaskIndex(const AchievementConf& achievement) {
    const Chain chain = ChainOf(achievement);
    const int length = static_cast<int>(chain.size());
    const int index = static_cast<int>(IndexIn(chain, achievement));
    return {index < length ? index : 0, length};
}

AchievementsConfigTool::Chain AchievementsConfigTool::GetCurShowProgress(
    const AchievementConf& achievement, int max) {
    const Chain chain = ChainOf(achievement);
    // For index 4 in a chain of 10 with `max` 5, `end` is 7 and `begin` is 2, which gives the rows
    // 2 to 6. With `max` below 3, the given achievement itself can drop out.
    const std::ptrdiff_t end = std::min(IndexIn(chain, achievement) + 3, std::ssize(chain));
    const std::ptrdiff_t begin = std::clamp(end - max, std::ptrdiff_t{0}, end);
    return {chain.begin() + begin, chain.begin() + end};
}
