#include <gmock/gmock.h>

#include "config/achievements_config_tool.h"
#include "config/config_utils.h"
#include "config/tables/achievement_conf.h"
#include "config/tables/box_lv.h"
#include "support/engine_test.h"

using testing::HasSubstr;

struct ConfigLookupsTest : EngineTest {};

TEST_F(ConfigLookupsTest, FindsAChestByItsLevel) {
    const std::string rest(11, ',');
    ASSERT_EQ(BoxLvManager::Load("\n1,1,1" + rest + "\n2,1,2" + rest + "\n3,1,2" + rest), "");
    EXPECT_EQ(ConfigUtils::GetBoxLvConf(1, 1)->Id, 1);
    EXPECT_TRUE(loggedProblems.empty());
    EXPECT_EQ(ConfigUtils::GetBoxLvConf(1, 2)->Id, 2) << "the first of two";
    EXPECT_EQ(ConfigUtils::GetBoxLvConf(2, 1), nullptr);
    EXPECT_THAT(loggedProblems, testing::ElementsAre(HasSubstr("rows 2 and 3"),
                                                     HasSubstr("no chest 2 at level 1")));
}

TEST_F(ConfigLookupsTest, ListsTheNeighboursOfAnAchievementInItsChain) {
    // Achievements 1, 2, 4, 5, 6 and 3 belong to chain 7, achievement 9 to chain 8.
    ASSERT_EQ(AchievementConfManager::Load("\n3,7,0,30,,,\n1,7,0,10,,,\n9,8,0,15,,,\n2,7,0,20,,,\n"
                                           "6,7,0,60,,,\n5,7,0,50,,,\n4,7,0,40,,,\n"),
              "");
    const auto steps = [](int id, int max) {
        std::string ids;
        const auto chain =
            AchievementsConfigTool::GetCurShowProgress(*AchievementConfManager::Get(id), max);
        for (const auto* row : chain) ids += std::to_string(row->Id);
        return ids;
    };
    EXPECT_EQ(steps(3, 3), "345");
    EXPECT_EQ(steps(1, 3), "123");
    EXPECT_EQ(steps(6, 3), "456");
    EXPECT_EQ(steps(1, 10), "123");
    EXPECT_EQ(steps(5, 10), "123456");
    EXPECT_EQ(steps(5, 0), "");

    const auto index = AchievementsConfigTool::GetCurTaskIndex;
    EXPECT_EQ(index(*AchievementConfManager::Get(2)), std::pair(1, 6));
    EXPECT_EQ(index({.Id = 99, .ChainId = 7}), std::pair(0, 6));
    EXPECT_EQ(index({.Id = 99, .ChainId = 99}), std::pair(0, 0));
}
