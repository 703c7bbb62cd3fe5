/*
 * Checks how spectators fill the stands, react to points and leave again. All tests but the one
 * for distances start a match, give the crowd a moment to appear and then read it from the current
 * RVGameScene. Points are not played but sent as events, and the reaction is read from the
 * animation state of each spectator. The crowd outlives the end of a match: it is removed when the
 * court is unloaded or when another match starts, and its objects are used again.
 */
#include "config/tables/audience_distribution.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "engine/draw/shapes.h"
#include "match_view/crowd/audience_regional_manager.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "watched_match_fixture.h"

using engine::SceneObject;

namespace {

class CrowdTest : public WatchedMatchTest {
  protected:
    static const AudienceRegionalManager& Crowd() {
        return *RVGameScene::GetInstance()->audienceRegionalManager;
    }
    // Returns how many spectators play this animation, and how many there are.
    static std::pair<int, int> Playing(std::string_view animation) {
        int playing = 0, all = 0;
        for (const auto& region : Crowd().Regionals())
            for (const auto& item : region->AudienceItems()) {
                // A spectator without an animator counts as present but not as playing, so
                // comparing both numbers also finds figures that are incomplete.
                const auto* animator = item->View()->GetInChildren<engine::Animator>();
                playing += animator && animator->CurrentState() == animation;
                ++all;
            }
        return {playing, all};
    }
    // The tests read the animations directly after this call, without a frame in between, so the
    // crowd has to react while the event is dispatched.
    static void Score(bool isHomeWin) { Dispatch(EventsDef::ON_PLAYER_SCORE, isHomeWin); }
};

TEST_F(CrowdTest, FillsTheAreasAsTheTableSays) {
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    ASSERT_EQ(Crowd().Regionals().size(), 3u);
    const Configs::AudienceDistribution& row = *AudienceDistributionManager::Get(1);
    const std::vector<int>* ranges[] = {&row.RegionalPopulation1, &row.RegionalPopulation2,
                                        &row.RegionalPopulation3};
    std::set<int> figures;
    int count = 0;
    for (const auto& region : Crowd().Regionals()) {
        // The ids of the areas begin at 1, the array at 0.
        const std::vector<int>& range = *ranges[region->id - 1];
        const int regionCount = static_cast<int>(region->AudienceItems().size());
        EXPECT_GE(regionCount, range[0]);
        // The upper end is exclusive: a range of {10, 14} allows 10 to 13 spectators. In area 1 it
        // would also require 9 bubble items, and the other areas have none.
        EXPECT_LT(regionCount, range[1]);
        EXPECT_EQ(region->AudienceBubbleItems().size(), region->id == 1 ? range[0] - 1 : 0);
        for (const auto& item : region->AudienceItems()) {
            const engine::Vector3 seat = item->View()->Transform().LocalPosition();
            // Seats are relative to the centre of their area, so they reach at most half its width
            // to each side.
            EXPECT_LE(std::abs(seat.x), region->size.x / 2);
            EXPECT_EQ(item->View()->Parent(), &region->Object());
            // The count runs on across the areas. The set drops repeated figures, so its size
            // matches below only if the first spectators are all different.
            if (++count <= AudienceItem::Figures) figures.insert(item->Id);
        }
    }
    EXPECT_EQ(figures.size(), std::min(count, AudienceItem::Figures))
        << "the first spectators all look different";
    EXPECT_EQ(Playing("idle"), std::pair(count, count));
}

TEST_F(CrowdTest, KeepsTheMinimumDistanceBetweenSpectators) {
    SceneObject& bench = SceneObject::Create("Bench");
    AudienceRegional& region = bench.AddComponent<AudienceRegional>();
    AudienceRegionalManager crowd(bench);
    const struct {
        engine::Vector3 size;
        int count;
        float minDistance;
    } cases[] = {{{8.2f, 0, 0.1f}, 11, 0.75f}, {{0, 0, 2.6f}, 5, 0.65f}, {{5, 0, 0}, 11, 0.5f}};
    // 11 spectators have 10 gaps. In the first case they need 10 * 0.75 = 7.5 of 8.2 metres, and
    // in the second 4 * 0.65 = 2.6 fills the bench exactly. The third asks for 0.65, which would
    // need 6.5 of only 5 metres, so the spectators have to move together to 5 / 10 = 0.5.
    for (const auto& row : cases) {
        region.size = row.size;
        // The upper end is exclusive, so this range allows exactly row.count spectators.
        region.SetPopulation(crowd, {row.count, row.count + 1, std::max(row.minDistance, 0.65f)});
        Run(0.1);
        std::vector<float> seats;
        for (const auto& item : region.AudienceItems()) {
            const engine::Vector3 seat = item->View()->Transform().LocalPosition();
            // The spectators sit along the longer side of the area.
            seats.push_back(row.size.x > row.size.z ? seat.x : seat.z);
        }
        ASSERT_EQ(std::ssize(seats), row.count);
        // The items need not be in the order of their seats. Once sorted, only neighbours have to
        // be compared.
        std::ranges::sort(seats);
        for (std::size_t i = 1; i < seats.size(); ++i)
            EXPECT_GE(seats[i] - seats[i - 1], row.minDistance - 0.001f);
        region.ClearPopulation(crowd);
    }
}

TEST_F(CrowdTest, MoreSpectatorsCheerAfterEachPointOfThePlayer) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    Score(false);
    EXPECT_EQ(Playing("cheer01").first, 0);
    Score(true);
    EXPECT_FLOAT_EQ(Crowd().BehaviorRatio(), 0.2f);
    const int firstCheering = Playing("cheer01").first;
    EXPECT_GE(firstCheering, 3) << "at least one spectator of each area cheers";
    // The cheering must still go on after 2.5 seconds and must be over after 4.
    Run(2.5);
    EXPECT_EQ(Playing("cheer01").first, firstCheering) << "the spectators cheer three times";
    Run(1.5);
    EXPECT_EQ(Playing("cheer01").first, 0);
    // Six steps of 0.2 would make 1.2, but the ratio ends at exactly 1, where the whole crowd
    // cheers.
    for (int points = 0; points < 5; ++points) Score(true);
    const auto [cheering, all] = Playing("cheer01");
    EXPECT_EQ(cheering, all);
    EXPECT_EQ(Crowd().BehaviorRatio(), 1);
}

TEST_F(CrowdTest, DrillsAreCheeredOnlyForHitsInTheTarget) {
    match.isAutoPlayed = false;
    match.mode = MatchMode::Training;
    ASSERT_EQ(match.Start(1001), "");
    Run(0.1);
    // The same event makes the crowd cheer in a match. It has to be tested before the other one,
    // because both checks count the same animation.
    Score(true);  // the shuttle has landed inside, but outside the target area
    EXPECT_EQ(Playing("cheer01").first, 0);
    Dispatch(EventsDef::ON_SPECIALTY_GET_SCORE);
    EXPECT_GT(Playing("cheer01").first, 0);
}

TEST_F(CrowdTest, CheeringSpectatorsStandOnTheirLegs) {
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    for (const auto& region : Crowd().Regionals()) region->PlayAnimation(1, "cheer01");
    int count = 0;
    // Each frame of one second is checked, because a gap may open in only a part of the movement.
    for (int frame = 0; frame < 60; ++frame) {
        Run(1 / 60.0);
        for (const auto& region : Crowd().Regionals())
            for (const auto& item : region->AudienceItems()) {
                const SceneObject& view = item->View()->GetInChildren<engine::Animator>()->Object();
                const auto& torso = *view.Find("body/torso")->Get<engine::CapsuleShape>();
                const auto& leg = *view.Find("shins/shinL")->Get<engine::CapsuleShape>();
                // Compares the lowest point of the torso with the highest point of the shin, both
                // in world space and including the radius of the capsule. They must overlap in
                // height.
                const float bottom = (torso.Transform().ToWorld() * torso.from).y;
                const float top = (leg.Transform().ToWorld() * leg.from).y;
                EXPECT_LT(bottom - torso.fromRadius, top + leg.fromRadius) << view.Name();
                ++count;
            }
    }
    // Without any spectators the loops would pass without a check.
    EXPECT_GT(count, 0);
}

TEST_F(CrowdTest, StaysUntilTheCourtIsLeftAndIsReusedInTheNextMatch) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    // Keeps hold of one spectator over several matches. The reference can be tested later to see
    // whether the object still exists.
    const engine::Ref first = Crowd().Regionals()[0]->AudienceItems()[0]->View();
    BattleManager::GetInstance().OnGameFinish();
    Run(0.1);
    EXPECT_TRUE(first->ActiveInHierarchy());
    RVGameScene::GetInstance()->GetMapLoader()->UnloadBattleScene();
    EXPECT_THAT(Crowd().Regionals(), testing::IsEmpty());
    // The spectator is only hidden, not destroyed, so that the next match can take it again.
    EXPECT_FALSE(first->ActiveInHierarchy());
    Score(true);  // the removed spectators must not react to this point

    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    EXPECT_TRUE(first && first->ActiveInHierarchy()) << "the spectator is reused";

    // The previous match was not finished. Its spectators must be removed before the next match
    // begins.
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    // Without this check, an empty crowd would pass the next line as 0 == 0.
    EXPECT_GT(Playing("idle").second, 0);
    EXPECT_EQ(Playing("idle").first, Playing("idle").second);
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

TEST_F(CrowdTest, IsHeardOnlyWhereItIsSeen) {
    match.isAutoPlayed = false;
    const struct {
        MatchMode mode;
        int id;
        bool isHeard;
    } cases[] = {{MatchMode::Tower, 1, false},
                 {MatchMode::Level, 1, true},
                 {MatchMode::President, 1, false},
                 {MatchMode::President, 2, true}};  // in an arena whose stands are always full
    // Silent and audible cases alternate, so each match has to set the loudness itself and cannot
    // keep that of the match before it.
    for (const auto& row : cases) {
        match.mode = row.mode;
        ASSERT_EQ(match.Start(row.id), "");
        Run(3);
        const RVGameScene& scene = *RVGameScene::GetInstance();
        const auto* const cheers = scene.pointWon->Object().Get<engine::AudioSource>();
        // The sound is judged by the loudness of its output group, not by whether the source is
        // playing.
        EXPECT_EQ(cheers->outputGroup->Loudness(), row.isHeard ? 1 : 0)
            << NameOf(row.mode) << " " << row.id;
    }
}

}  // namespace
