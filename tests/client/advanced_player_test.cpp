// Tests that a player who begins at a later level sees the same as one who has played up to it.
#include "advanced_player_test.h"

#include <set>

#include "config/tables/achievement_conf.h"
#include "data/guide/guide_data.h"
#include "data/rewards/task_data.h"

namespace {

TEST_F(AdvancedPlayerTest, SeesAllAchievementsButNoGuidesForNewPlayers) {
    bool hasAnswer = false;
    player.taskData->GetMissionList(CommonProtocol::Commonshare::MISSION_ACHIEVEMENT,
                                    [&] { hasAnswer = true; });
    ASSERT_TRUE(WaitFor([&] { return hasAnswer; }));
    // The server lists one achievement of each chain, but only those of unlocked features.
    std::set<int> listed, all;
    for (const MissionItem& item : player.taskData->missionItems)
        listed.insert(AchievementConfManager::Get(item.id)->ChainId);
    AchievementConfManager::ForEach(
        [&](const Configs::AchievementConf* row) { all.insert(row->ChainId); });
    EXPECT_EQ(listed, all);
    EXPECT_TRUE(player.guideData->forceGuids.empty());
}

}  // namespace
