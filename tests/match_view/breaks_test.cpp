// Tests the breaks of a match: drinks between two rallies, and the close-ups that show the players.
#include "core/app.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/match_events.h"
#include "engine/tasks/clock.h"
#include "match/rally/game_logic.h"
#include "match_view/breaks/feature_camera.h"
#include "match_view/breaks/game_drink_helper.h"
#include "match_view/views/actor_view.h"
#include "watched_match_fixture.h"

namespace {

struct FakeDrinkScene : DrinkScene {
    FakeDrinkScene() { DrinkScene::Use(this); }
    ~FakeDrinkScene() override { DrinkScene::Use(nullptr); }
    void ShowDrinks(const std::vector<DrinkSkillInfo>& infos, std::function<void()>) override {
        ++shown;
        drinks = infos;
    }
    void EndDrinks() override { ++ended; }

    std::vector<DrinkSkillInfo> drinks;
    int shown = 0, ended = 0;
};

class DrinkTest : public WatchedMatchTest {
  protected:
    static RVGameLogic& Logic() { return *BattleManager::GetInstance().Logic(); }
    static void Drink(bool isHome, int leftNum) {
        Events().Dispatch(EventsDef::ON_DRINK_TRIGGER_SKILL, Logic().actorMgr.GetActor(isHome),
                          50101, leftNum);
    }
    static int Points() {
        return Logic().statisticsMgr.homeCourtScore + Logic().statisticsMgr.awayCourtScore;
    }
    // Runs the match until the rally is over and the next serve can begin. Also stops if the match
    // pauses.
    static void PlayRally() {
        const int points = Points();
        for (int frame = 0; frame < 60 * 60 &&
                            (Points() == points || Logic().curState == GameState::SINGLE_FINISH);
             ++frame)
            engine::Step(1 / 60.0);
    }
    static int SimulatedFrames() {
        const int before = Logic().gameFrame;
        Run(0.2);
        return Logic().gameFrame - before;
    }
};

TEST_F(DrinkTest, PausesTheMatchWhileThePlayerDrinks) {
    FakeDrinkScene scene;
    ASSERT_EQ(match.Start(1), "");
    Run(1);
    Drink(false, 1);
    PlayRally();
    EXPECT_EQ(scene.shown, 0) << "only the player's drinks are shown";
    EXPECT_GT(SimulatedFrames(), 0);

    Drink(true, 2);
    Drink(true, 1);
    PlayRally();
    ASSERT_EQ(scene.shown, 1);
    ASSERT_EQ(scene.drinks.size(), 2u);
    EXPECT_EQ(scene.drinks[0].leftNum, 2);
    EXPECT_EQ(SimulatedFrames(), 0);
    Events().Dispatch(EventsDef::ON_DRINK_VIEW_LOGIC_END);
    EXPECT_GT(SimulatedFrames(), 0);

    // The player gives up while a drink is shown. This must end the drink scene.
    ASSERT_EQ(match.Start(1), "");
    Run(1);
    PlayRally();
    EXPECT_EQ(scene.shown, 1);
    Drink(true, 0);
    PlayRally();
    EXPECT_EQ(scene.shown, 2);
    Logic().GiveUp();
    EXPECT_EQ(scene.ended, 1);
}

TEST_F(DrinkTest, ContinuesTheMatchIfTheDrinkSceneCannotBeShown) {
    struct FinishListener : engine::Owner {
        void OnFinish() { ++finished; }
        int finished = 0;
    } listener;
    ASSERT_EQ(match.Start(1), "");
    Events().Register(EventsDef::ON_DRINK_FINISH, &listener, &FinishListener::OnFinish);
    Run(1);
    Drink(true, 2);
    PlayRally();
    EXPECT_EQ(listener.finished, 1) << "the drink takes effect even without its scene";
    EXPECT_GT(SimulatedFrames(), 0);
}

// Each match creates a new view. The views of earlier matches must no longer react to a drink.
TEST_F(DrinkTest, ShowsADrinkOnlyOnceAfterSeveralMatches) {
    FakeDrinkScene scene;
    match.mode = MatchMode::President;
    for (int i = 0; i < 3; ++i) {
        ASSERT_EQ(match.Start(1), "");
        Run(1);
        if (i < 2) Logic().GiveUp();
        Run(0.1);
    }
    Drink(true, 2);
    PlayRally();
    EXPECT_EQ(scene.shown, 1);
    EXPECT_EQ(scene.drinks.size(), 1u);
}

// A logout replaces the event dispatcher. The next match must receive its events from the new one.
TEST_F(DrinkTest, ShowsDrinksAfterALogout) {
    FakeDrinkScene scene;
    ASSERT_EQ(match.Start(1), "");
    Run(1);
    Drink(true, 2);
    PlayRally();
    BattleManager::GetInstance().OnLogout();
    EXPECT_EQ(scene.ended, 1);
    App::Instance->globalDispatcher = std::make_shared<EventDispatcher>();
    ASSERT_EQ(match.Start(1), "");
    Run(1);
    EXPECT_GT(SimulatedFrames(), 0);
    Drink(true, 2);
    PlayRally();
    EXPECT_EQ(scene.shown, 2);
}

TEST_F(DrinkTest, PlayersWithoutADrinkWipeTheirFaces) {
    const RVAnimationConfig names{AnimationConfig{.drink = "Drink", .wipeSweat = "Wipe"}};
    ActorInfo player, other;
    player.id = 5;
    other.id = 6;
    const std::vector<DrinkSkillInfo> drinks = {{player, 50101, 1}};
    player.score = 3;  // the player is found by ID, even if other data has changed
    EXPECT_EQ(GameDrinkHelper::GetDrinkViewAnimationStr(drinks, player, names), "Drink");
    EXPECT_EQ(GameDrinkHelper::GetDrinkViewAnimationStr(drinks, other, names), "Wipe");
}

TEST_F(EngineTest, ReusesCloseUpCameras) {
    engine::SceneObject& canvas = engine::SceneObject::Create("Canvas");
    auto& image = canvas.AddComponent<engine::RawImage>();
    engine::SceneObject& player = engine::SceneObject::Create("Player");
    FeatureCameraLogic closeUps;
    ActorInfo first, second;
    first.id = 1;
    second.id = 2;

    FeatureCamera& camera = closeUps.GetFeatureCamera(first, &player);
    EXPECT_EQ(&closeUps.GetFeatureCamera(first, nullptr), &camera);
    EXPECT_EQ(camera.Camera()->Object().Parent(), &player);
    camera.GetReanderTexture(75, 52, image);
    EXPECT_FALSE(image.texture) << "the camera has not rendered yet";
    Run(0.05);
    const engine::AssetRef<engine::Texture> texture = image.texture;
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->width, 75);

    closeUps.ReleaseFeatureCamera(first);
    EXPECT_FALSE(camera.Camera()->IsLive());
    EXPECT_EQ(camera.Camera()->Object().Parent(), nullptr);
    closeUps.ReleaseFeatureCamera(first);  // a second release must have no effect

    // If a player's object is destroyed, the close-up camera that belongs to it is destroyed as
    // well.
    engine::SceneObject& other = engine::SceneObject::Create("Other");
    EXPECT_EQ(&closeUps.GetFeatureCamera(second, &other), &camera);
    camera.GetReanderTexture(75, 52, image);
    Run(0.05);
    EXPECT_EQ(image.texture, texture) << "a texture of the same size is reused";
    other.Destroy();
    Run(0.05);
    closeUps.ReleaseFeatureCamera(second);
    closeUps.GetFeatureCamera(first, &player).GetReanderTexture(60, 52, image);
    Run(0.05);
    EXPECT_EQ(image.texture->width, 60);
}

}  // namespace
