#include "match/modes/specialized_training_logic.h"
#include "match_view/actors/actor_view.h"
#include "match_view/scene/rv_game_scene.h"
#include "watched_match_fixture.h"

using engine::SceneObject;

namespace {

struct DrillHud : Hud {
    void ChangeSlideType(SlideType type, bool) override { slides.push_back(type); }
    void FadeOutServeTips(bool isForced) override { fades += isForced; }
    void ShowGuideTips(const std::string& text) override { tip = text; }
    void CloseGuideTips() override { tip.clear(); }

    std::vector<SlideType> slides;
    int fades = 0;
    std::string tip;
};

TEST_F(WatchedMatchTest, ADrillShowsItsLauncherAndItsTarget) {
    DrillHud drillHud;
    MatchHud::Use(&drillHud);
    match.mode = MatchMode::Training;
    ASSERT_EQ(match.Start(1001), "");
    Run(0.5);
    const engine::Ref<SceneObject> launcher = SceneObject::FindActive("Launcher(Clone)");
    ASSERT_TRUE(launcher);
    EXPECT_FALSE(match.View()->actorViewMgr.GetAwayView()->Trans()->ActiveInHierarchy());
    EXPECT_EQ(drillHud.slides.back(), SlideType::SmashR);
    EXPECT_FALSE(drillHud.tip.empty());

    const auto& drill =
        dynamic_cast<RVSpecializedTrainingLogic&>(*BattleManager::GetInstance().Logic());
    while (drill.statisticsMgr.homeCourtScore + drill.statisticsMgr.awayCourtScore < 2) Run(0.1);
    Run(0.1);
    const engine::Ref<SceneObject> target = SceneObject::FindActive("serveAssist(Clone)");
    ASSERT_TRUE(target);
    EXPECT_EQ(target->Transform().Position(), drill.TargetArea().position) << "the third";
    EXPECT_EQ(drillHud.slides.back(), SlideType::SmashHalfR);

    while (!match.IsOver()) Run(1);
    Run(0.1);
    EXPECT_GT(drillHud.fades, 0);
    EXPECT_THAT(drillHud.scores, testing::IsEmpty());
    EXPECT_EQ(drillHud.tip, "");
    EXPECT_FALSE(launcher);
    EXPECT_EQ(match.View(), nullptr);
    EXPECT_THAT(complaints, testing::IsEmpty());

    // The next match has an opponent again.
    match.mode = MatchMode::President;
    ASSERT_EQ(match.Start(1), "");
    Run(0.5);
    EXPECT_TRUE(match.View()->actorViewMgr.GetAwayView()->Trans()->ActiveInHierarchy());
    MatchHud::Use(&hud);
}

}  // namespace
