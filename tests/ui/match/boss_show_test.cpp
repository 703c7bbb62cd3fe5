/*
 * Introduces opponents before the first serve and checks which panels and cut-scenes appear and
 * when the match leaves START_SHOW. The fixture creates audio, the UI root and the player data,
 * then registers the panels. Start() stores the opponent in the battle manager and starts the
 * match, whose overridden hook hands the opponent to match_panels. The tests cover the full
 * introduction, the shorter repeat, the change from the loading panel, and opponents for whom
 * there is no introduction.
 */
#include <gmock/gmock.h>

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "data/player_datas.h"
#include "drive/watched_match.h"
#include "engine/ui/text.h"
#include "match/actors/actor_part.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/characters/bone_ctrl.h"
#include "support/engine_test.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/match_panels.h"
#include "ui/panels/match.h"

using engine::SceneObject;

namespace {

class Match : public WatchedMatch {
    void EnterStarShow(const GameStartShowData& opponent) override {
        match_panels::IntroduceOpponent(opponent);
    }
};

class BossShowTest : public EngineTest {
  protected:
    BossShowTest() {
        engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
        App::Instance->audioManager = std::make_shared<AudioManager>();
        App::Instance->audioManager->Init();
        SceneObject& ui = SceneObject::Create("UI");
        ui.AddComponent<UIMgr>().m_Root = &ui;
        PlayerDatas::GetInstance().Init();
        match_panels::RegisterAll();
    }
    // The opponent must be stored before the match starts, because the start show takes it from
    // there. The half second here is part of the times that the tests measure.
    void Start(const GameStartShowData& opponent) {
        BattleManager::GetInstance().gameStartShowData = opponent;
        ASSERT_EQ(match.Start(7), "");
        Run(0.5);
    }
    static GameState State() { return BattleManager::GetInstance().Logic()->curState; }
    static bool HasCutScene() { return SceneObject::FindActive("match_start_male(Clone)"); }

    Match match;
};

TEST_F(BossShowTest, IntroducesABossBeforeTheFirstServe) {
    // The third value appears as the power text below. The last one is the number of the
    // cut-scene.
    Start({1007, Configs::EnemyType::Boss, 158, 0});
    ASSERT_TRUE(UiBossShow::IsOpen() && HasCutScene());
    const SceneObject& view = Panels::Find(UiBossShow::Info()).View()->Object();
    EXPECT_EQ(view.Find("content/RobotName")->Get<engine::Text>()->text, "馆长罗平");
    EXPECT_EQ(view.Find("content/Power/AttrText")->Get<engine::Text>()->text, "158");
    const SceneObject* const racket = SceneObject::FindActive("match_start_male(Clone)")
                                          ->GetInChildren<BoneCtrl>()
                                          ->GetPart(ActorPart::Racket);
    EXPECT_EQ(racket ? racket->Name() : "none", "racket_01(Clone)") << "as in the match";
    Run(5);
    // 5.5 seconds after the start, the second panel has replaced the first but the match still
    // waits. At 7.5 seconds the show must be over.
    EXPECT_FALSE(UiBossShow::IsOpen() || HasCutScene());
    EXPECT_TRUE(UiBossCome::IsOpen());
    EXPECT_EQ(State(), GameState::START_SHOW);
    Run(2);
    EXPECT_FALSE(UiBossCome::IsOpen());
    EXPECT_NE(State(), GameState::START_SHOW);
    // The data is used up, so it can't introduce this boss again in a later match.
    EXPECT_FALSE(BattleManager::GetInstance().gameStartShowData);
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

TEST_F(BossShowTest, IntroducesTheSameBossWithinThreeSecondsWhenThePlayerTriesAgain) {
    // Returns the length of the show in frames, 60 per second. It gives up at 600, so a show that
    // never ends counts as 10 seconds.
    const auto countFrames = [this] {
        Start({1007, Configs::EnemyType::Boss, 158, 0});
        EXPECT_TRUE(UiBossShow::IsOpen() && HasCutScene());
        int frames = 30;  // in Start()
        for (; State() == GameState::START_SHOW && frames < 600; ++frames) Run(1 / 60.0);
        UIGameTips::Close();
        return frames;
    };
    EXPECT_GT(countFrames(), 5 * 60);
    EXPECT_LE(countFrames(), 3 * 60);
    // Closing all panels must also forget which boss was introduced, so the third show is long
    // again.
    UIMgr::CloseAll();  // as after a logout
    EXPECT_GT(countFrames(), 5 * 60) << "another player may not know this boss";
}

TEST_F(BossShowTest, CourtStaysHiddenUntilTheBossEnters) {
    const GameStartShowData boss{1007, Configs::EnemyType::Boss, 158, 0};
    BattleManager::GetInstance().gameStartShowData = boss;
    UIMatchGameLevel::Open([&] {
        UIMatchGameLevel::StartFakeMatch(nullptr, [&] { match_panels::IntroduceOpponent(boss); });
    });
    Run(1);
    Dispatch(EventsDef::ON_MAP_LOAD_FINISH);
    // Stops in the first frame without the loading panel. The cut-scene must already exist then,
    // or the player would see the bare court.
    for (int frame = 0; frame < 300 && UIMatchGameLevel::IsOpen(); ++frame) Run(1 / 60.0);
    EXPECT_FALSE(UIMatchGameLevel::IsOpen());
    EXPECT_TRUE(HasCutScene());
}

TEST_F(BossShowTest, StartsTheMatchWithoutAMissingCutScene) {
    for (const GameStartShowData& opponent :
         {GameStartShowData{1007, Configs::EnemyType::Elite},
          GameStartShowData{-1, Configs::EnemyType::Boss},              // there is no opponent -1
          GameStartShowData{1007, Configs::EnemyType::Boss, 0, 99}}) {  // there is no cut-scene 99
        // These opponents get neither panel nor cut-scene, yet the match still stays in START_SHOW
        // at first and leaves it within 2.5 seconds.
        Start(opponent);
        EXPECT_FALSE(UiBossShow::IsOpen() || HasCutScene());
        EXPECT_EQ(State(), GameState::START_SHOW);
        Run(2);
        EXPECT_NE(State(), GameState::START_SHOW) << opponent.timelineId;
        UIGameTips::Close();
    }
}

}  // namespace
