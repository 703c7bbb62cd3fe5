// Tests the first levels, which teach the player to play. The matches are real, and the player does
// only what the guides show.
#include <gmock/gmock.h>

#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/player_facts_from_data.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "guide/lessons/lv_guide_util.h"
#include "headless/match_script.h"
#include "match/battle_manager.h"
#include "match/flight/flight_prediction.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"
#include "match_view/match_hud.h"
#include "match_view/scene/rv_game_scene.h"
#include "support/lobby_test.h"
#include "ui/framework/turns.h"
#include "ui/panels/guide.h"
#include "ui/panels/match.h"

namespace {

// Records what the guides ask the HUD to show instead of drawing it. The values stay until the
// next call replaces them, so slide keeps the last hand even after it was hidden. Visibility has
// to be checked with isSwipeShown or with the open panels.
struct Hud : MatchHud {
    void ChangeSlideType(SlideType type, bool) override { slide = type; }
    void FadeInServeTips(bool) override { isSwipeShown = true; }
    void FadeOutServeTips(bool) override { isSwipeShown = false; }
    void AddActorTip(ShowImgType type, std::int64_t, float) override { sign = type; }

    SlideType slide = SlideType::None;
    bool isSwipeShown = false;
    // Nothing here resets it. A test that expects no new sign must clear the old one first, as the
    // first test does with std::exchange.
    std::optional<ShowImgType> sign;  // the last sign above a player
};

// Makes the match wait as long as the turn of the speech bubble is in use, so the timing of
// bubbles matters in these tests although no real match view exists.
struct FakeMatchView : MatchView {
    bool MustMatchWait() const override { return !Turns::IsIdle(UIInGameTalk::Info().name); }
};

// Runs the real BattleManager with recorded output. Simulated time passes in Run and WaitFor. The
// tests either play with Swipe or dispatch match events through the Simulate methods, which skip
// the flight of the shuttle. Tests that start several matches end each one with OnGameFinish
// before the next StartLevel.
class LevelGuidesTest : public LobbyTest {
  protected:
    // The members exist before this body runs, so their addresses can be registered here. The
    // level guides need isPVE: without it, even level 1 does not count as a guided level, as
    // EarlyLevelsForgiveMistakes shows.
    LevelGuidesTest() {
        PlayerFacts::Use(&facts);
        MatchHud::Use(&hud);
        MatchView::Use(&view);
        MatchGuide::Use(&guides);
        player.battleLvData->isPVE = true;
        // Drives the match from the frame update, so Run moves both the panels and the shuttle.
        // The check skips the time before StartLevel and after the end of a match.
        engine::During(engine::Phase::Update).Add(GetLife(), [this] {
            if (manager.isInBattle) manager.OnPhysicsStep(engine::Clock::DeltaTime());
        });
    }
    // The logout comes first, while the manager can still reach the guides, the view and the HUD.
    // They are then unregistered in reverse order, before the members are destroyed. A pointer
    // that stayed registered would dangle in the next test.
    ~LevelGuidesTest() override {
        manager.OnLogout();
        MatchGuide::Use(nullptr);
        MatchView::Use(nullptr);
        MatchHud::Use(nullptr);
        PlayerFacts::Use(nullptr);
    }

    // The current level is set first, because the guides look it up there to decide whether they
    // apply. PlanMatch must know the level, since its result is dereferenced unchecked. The final
    // half second gives the match and its first panels time to start.
    void StartLevel(int level) {
        player.battleLvData->curLvId = level;
        const MatchPlan plan = *PlanMatch(MatchMode::Level, level);
        manager.myInfo = MakePlayer(1002);
        manager.rivalInfo = MakeOpponent(plan);
        ASSERT_TRUE(manager.PreloadGame(plan));
        manager.StartGame();
        Run(0.5);
    }
    // Does nothing if no story is open, so conditions that are polled can call it freely. The
    // limit of 20 taps turns a story that never closes into a failed check instead of an endless
    // loop.
    void TapThroughStory() const {
        for (int taps = 0; UIStory::IsOpen() && taps < 20; ++taps) Tap<UIStory>("mask");
    }
    // An angle of 90 is straight up, less leans to the right and more to the left. A serve has to
    // cross diagonally, so a left server swipes at 80 and a right server at 100. Returns go
    // straight.
    void Swipe(ShotType type) {
        const Actor& me = *Logic().actorMgr.GetHomeFieldActor();
        const bool serves = Logic().curState == GameState::READY;
        const float angle = !serves ? 90 : me.IsLeftServer() ? 80 : 100;
        MatchCommand{.shotType = type,
                     .angle = angle,
                     .strength = 0.5f,
                     .swipeTimeType = SwipeTimeType::Middle}
            .Apply(manager);
    }
    // Returns whether the condition becomes true within this time.
    template <class Condition>
    bool WaitFor(Condition condition, double seconds = 20) {
        // Tests the condition before each step of 0.05 simulated seconds, so 3 seconds give about
        // 60 steps. On success the condition runs a second time for the return value. A condition
        // that taps or swipes must therefore still be true right after it was true.
        for (; seconds > 0 && !condition(); seconds -= 0.05) Run(0.05);
        return condition();
    }
    static bool IsHeld() { return PauseUtils::PauseCount() > 0; }
    // Covers the four ways in which a guide can stop the player: both kinds of pause, blocked
    // input and a changed time scale. The first three are counters, so one pause that was not
    // taken back is enough to make this false.
    static bool IsNothingBlocked() {
        return PauseUtils::PauseCount() == 0 && PauseUtils::RealtimePauseCount() == 0 &&
               InputUtils::InputBlock() == 0 && engine::Clock::TimeScale() == 1;
    }
    // A closed panel gives an empty string, so a comparison fails normally and no node of a closed
    // panel is read. The node names the place of the text, and a hint fills only the one that
    // belongs to its position.
    std::string TipText(std::string_view node = "DownTip") const {
        return UIGuideTips::IsOpen() ? Text<UIGuideTips>(node) : "";
    }
    std::string SpeechBubbleText() const {
        return UIInGameTalk::IsOpen() ? Text<UIInGameTalk>("TalkText") : "";
    }
    // Needs a match that StartLevel has loaded, because the pointer is dereferenced unchecked.
    RVGameLogic& Logic() const { return *manager.Logic(); }

    // Simulates that the opponent hits the shuttle over the net. The parameters are the x positions
    // of the two players.
    void SimulateOpponentShot(int opponent, int player) {
        // The positions must be set before the event, because the guides choose the direction of
        // the hint from them. With the opponent at 1 the left half is open, with the opponent at
        // -1 the right half.
        Logic().actorMgr.GetAwayFieldActor()->props.position.x = opponent;
        Logic().actorMgr.GetHomeFieldActor()->props.position.x = player;
        HitInfo& hit = Logic().badmintonLogic.lastHitInfo;
        hit.hitActorID = Logic().actorMgr.GetAwayFieldActor()->id;
        // Negative z leads to the player's side of the net, positive z to the opponent's side.
        // Only the record of the last hit changes here. Tests that need another curVelocity or
        // fallPoint set it themselves before this call.
        hit.velocity = {0, 5, -5};
        Dispatch(EventsDef::ON_AWAY_HIT_ON_NET);
        Run(0.3);
    }
    // A hit by the opponent proves that the player's last shot did not win the point. A smash in
    // the wrong direction is criticized only after this.
    void SimulateReturn() {
        Dispatch(EventsDef::ON_PLAYER_HIT,
                 HitInfo{.hitActorID = Logic().actorMgr.GetAwayFieldActor()->id});
        Run(0.3);
    }
    // The guides compare the sign and size of velocityX with their hint: negative goes left,
    // positive right. If the hint asks for the left side, -0.4 is praised, while 0 counts as the
    // wrong direction.
    void SimulatePlayerShot(ShotType type, Fix64 velocityX) {
        HitInfo hit;
        hit.hitActorID = Logic().actorMgr.GetHomeFieldActor()->id;
        hit.shotType = type;
        hit.velocity = {velocityX, 5, 5};
        Dispatch(EventsDef::ON_PLAYER_HIT, hit);
        Run(0.3);
    }

    // The real facts, read from the player's data, so tests choose what is unlocked by setting
    // bestLv.
    PlayerFactsFromData facts;
    Hud hud;
    FakeMatchView view;
    LvGuideUtil guides;
    // One instance serves all tests of the program, so whatever a test leaves in it would reach
    // the next one. The destructor therefore logs out.
    BattleManager& manager = BattleManager::GetInstance();
};

// Plays the whole level with nothing but the swipes that the hints ask for, and checks at both
// lessons that a wrong swipe gets a sign and changes nothing else.
TEST_F(LevelGuidesTest, FollowingTheHintsWinsTheFirstLevel) {
    StartLevel(1);
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    TapThroughStory();
    EXPECT_EQ(TipText(), "向对侧上滑即可成功发球");
    EXPECT_TRUE(hud.isSwipeShown);
    Swipe(ShotType::Stand_Smash);
    // The exchange also empties the recorded sign. Otherwise the check after the serve would find
    // this old sign and could not tell whether the third swipe caused a new one.
    EXPECT_EQ(std::exchange(hud.sign, {}), ShowImgType::WrongDirection);
    Swipe(ShotType::Drop_Far);
    Run(0.1);  // the match ignores all swipes until it has performed the serve
    Swipe(ShotType::Stand_Smash);
    EXPECT_FALSE(hud.sign) << "the player's own shot is in the air";

    // The shuttle stops in the air until the player has read the text and swiped.
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    TapThroughStory();
    EXPECT_EQ(TipText(), "箭头朝上时，向上滑动即可回球");
    EXPECT_EQ(hud.slide, SlideType::Normal);
    ASSERT_TRUE(WaitFor(IsHeld));
    EXPECT_EQ(Logic().actorMgr.GetHomeFieldActor()->swipeTiming.Mark(), SwipeMark::Up)
        << "the shuttle is high enough for a smash, which the player has not learned yet";
    // Ten seconds without a swipe show that the pause has no time limit. Only the swipe in the
    // right direction ends it.
    Run(10);
    EXPECT_TRUE(IsHeld());
    Swipe(ShotType::Stand_Smash);
    EXPECT_TRUE(IsHeld()) << "the hint asks for a swipe up";
    EXPECT_EQ(hud.sign, ShowImgType::WrongDirection);
    Swipe(ShotType::Drop_Far);
    EXPECT_TRUE(IsNothingBlocked());
    EXPECT_TRUE(WaitFor([this] { return SpeechBubbleText() == "这就对了！"; }));

    // The condition itself plays the rest of the match: it closes stories, serves, and returns
    // when the shuttle can be hit. The limit of 300 simulated seconds ends a match that gets
    // stuck.
    const bool isOver = WaitFor(
        [this] {
            TapThroughStory();
            if (Logic().curState == GameState::READY || Logic().badmintonLogic.IsInBulletTime())
                Swipe(ShotType::Drop_Far);
            return !manager.isInBattle;
        },
        300);
    EXPECT_TRUE(isOver);
    EXPECT_EQ(manager.Report().result, MatchResult::Win);
    EXPECT_EQ(manager.Report().rivalMatchScore, 0);
    EXPECT_TRUE(IsNothingBlocked());
    EXPECT_FALSE(UIGuideTips::IsOpen() || hud.isSwipeShown);
}

TEST_F(LevelGuidesTest, MarkAgreesWithTheHintWhenALevelIsPlayedAgain) {
    // The player is already past these levels, so no story is expected and the test does not tap
    // any away. The first return must still be marked with an upward swipe, like the hint, even if
    // the shuttle is high enough for a smash.
    player.battleLvData->data->bestLv = 8;
    for (const int level : {1, 2, 3}) {
        StartLevel(level);
        ASSERT_TRUE(WaitFor([this] { return Logic().curState == GameState::READY; }));
        Swipe(ShotType::Drop_Far);
        ASSERT_TRUE(WaitFor(IsHeld));
        EXPECT_EQ(Logic().actorMgr.GetHomeFieldActor()->swipeTiming.Mark(), SwipeMark::Up)
            << "level " << level;
        // The match is still held in the middle of a rally, so it is given up before the next
        // level starts.
        Logic().GiveUp();
        manager.OnGameFinish();
    }
}

// While the shuttle stops in the air, the player first taps on the court and only then swipes.
TEST_F(LevelGuidesTest, TapDuringThePauseDoesNotPreventTheFirstReturn) {
    StartLevel(1);
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    TapThroughStory();
    Swipe(ShotType::Drop_Far);
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    TapThroughStory();
    ASSERT_TRUE(WaitFor(IsHeld));
    manager.TryMove({0, 0, -1});
    Swipe(ShotType::Drop_Far);
    // The bubble praises a shot that was really hit. If the move had replaced the swipe or kept it
    // from being performed, no praise would come within these three seconds.
    EXPECT_TRUE(WaitFor([this] { return SpeechBubbleText() == "这就对了！"; }, 3));
}

TEST_F(LevelGuidesTest, SwipeBeforeTheStoryDoesNotCount) {
    player.battleLvData->data->bestLv = 2;
    // Puts the story of level 2 in the queue of the player's data. It is due at the first shot
    // that comes back to the player.
    player.plotData->UpdatePlotIds(std::vector{106});
    StartLevel(2);
    ASSERT_TRUE(WaitFor([this] { return Logic().curState == GameState::READY; }));
    Swipe(ShotType::Drop_Far);
    const RVBadmintonLogic& shuttle = Logic().badmintonLogic;
    ASSERT_TRUE(WaitFor([&] { return shuttle.hasBeenServed && !shuttle.lastHitFromHomeField; }));
    Swipe(ShotType::Drop_Far);
    // The story has asked for its turn but is not open yet. Swipes in this gap, like the one
    // before it, must not be stored, or the player would return the shuttle without ever seeing
    // the hint.
    ASSERT_TRUE(WaitFor([] { return Turns::IsWaiting(UIStory::Info().name); }));
    Swipe(ShotType::Drop_Far);
    constexpr int PreviousStory = 105;  // the server answers late that it is over
    // The end of another story must not be mistaken for the end of the one that is waiting.
    // Otherwise the hint would appear before its story.
    Dispatch(EventsDef::ON_STORY_FINISH, PreviousStory);
    EXPECT_FALSE(UIGuideTips::IsOpen());
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    // The same position after five seconds shows that the shuttle stands still during the story.
    // Later it must have moved, because the match runs on until the shuttle is close enough to
    // swipe.
    const Fix64_3 place = shuttle.curPosition;
    Run(5);
    EXPECT_EQ(shuttle.curPosition, place);
    TapThroughStory();
    EXPECT_TRUE(WaitFor(IsHeld, 3)) << "after the story, the match waits for the player's swipe";
    EXPECT_TRUE(UIGuideTips::IsOpen());
    EXPECT_NE(shuttle.curPosition, place);
}

// Without a story. The player swipes before the shuttle has crossed the net.
TEST_F(LevelGuidesTest, EarlySwipeCountsIfThePlayerHasAlreadySeenTheHint) {
    StartLevel(3);
    HitOp& swipe = Logic().actorMgr.GetHomeFieldActor()->hitMgr.waitToHit;
    // At score 0 the first swipe is dropped because its hint is new, and the second counts. The
    // smash is dropped since the hint asks for an upward swipe. Score 1 brings a new hint, so its
    // first swipe is dropped too. At score 2 no hint is left, so the swipe counts at once. The
    // length of the swipe does not matter here.
    const struct {
        int score;
        ShotType swipe;
        bool counts;
    } shots[] = {{0, ShotType::Drop_Far, false},    {0, ShotType::Drop_Far, true},
                 {0, ShotType::Stand_Smash, false}, {1, ShotType::Drop_Near, false},
                 {1, ShotType::Drop_Near, true},    {2, ShotType::Drop_Near, true}};
    for (const auto& shot : shots) {
        SCOPED_TRACE(&shot - shots);
        Logic().statisticsMgr.homeCourtScore = shot.score;
        // Writes into the field in which the player's logic keeps a swipe until the shuttle can be
        // hit. It must be filled before the opponent's shot is reported, since the guides then
        // decide whether to keep or empty it.
        swipe.shotType = shot.swipe;
        SimulateOpponentShot(1, 1);
        EXPECT_EQ(swipe.IsEmpty(), !shot.counts);
        EXPECT_EQ(UIGuideTips::IsOpen(), !shot.counts);
        Dispatch(EventsDef::ON_START_BULLET_TIME);
        EXPECT_EQ(IsHeld(), !shot.counts) << "the match only waits if a hint says why";
        // A rally reports the try before the hit, and the guides follow both events. The order
        // must stay as in a real match.
        Dispatch(EventsDef::ON_TRY_HIT);
        SimulatePlayerShot(ShotType::Drop_Far, 0);
        Run(1);  // until the player has read the speech bubble
    }
}

TEST_F(LevelGuidesTest, SwipeAtTheMomentOfTheHintDoesNotCloseIt) {
    StartLevel(3);
    // A reference to the live field, so the later checks see the current content and not a copy
    // from the start of the match.
    const HitOp& swipe = Logic().actorMgr.GetHomeFieldActor()->hitMgr.waitToHit;
    ASSERT_TRUE(WaitFor([this] { return Logic().curState == GameState::READY; }));
    Swipe(ShotType::Drop_Far);
    ASSERT_TRUE(WaitFor([] { return UIGuideTips::IsOpen(); }));
    // This swipe comes in the same step in which the hint opened, so the player cannot have read
    // it. It is dropped and the hint stays. The same swipe one second into the pause is accepted.
    Swipe(ShotType::Drop_Far);
    EXPECT_TRUE(swipe.IsEmpty());
    ASSERT_TRUE(WaitFor(IsHeld));
    Run(1);
    EXPECT_TRUE(UIGuideTips::IsOpen());
    Swipe(ShotType::Drop_Far);
    EXPECT_FALSE(swipe.IsEmpty());
}

// The player misses the shuttle, so no shot was compared with the hint.
TEST_F(LevelGuidesTest, HintIsNotComparedWithAShotOfTheNextRally) {
    // The next shot can reach the guides in two ways: as a serve, or as a return that the player
    // swiped early so that no new hint replaces the old one.
    for (const ShotType next : {ShotType::Serve, ShotType::Drop_Far}) {
        SCOPED_TRACE(static_cast<int>(next));
        StartLevel(2);
        SimulateOpponentShot(1, 1);
        EXPECT_EQ(hud.slide, SlideType::ServeR);
        // A try without a following hit is a miss. The rally then ends while the old hint is still
        // waiting for a shot to compare.
        Dispatch(EventsDef::ON_TRY_HIT);
        Logic().badmintonLogic.lastFinishState.isHomeFieldWin = false;
        Dispatch(EventsDef::ON_SINGLE_FINISH);
        Run(0.5);
        EXPECT_EQ(SpeechBubbleText(), "再来一次");
        // Closed by hand, so that the last check can only find a bubble that the next shot has
        // caused.
        UIInGameTalk::Close();
        if (next != ShotType::Serve) {
            Logic().actorMgr.GetHomeFieldActor()->hitMgr.waitToHit.shotType = next;
            SimulateOpponentShot(-1, -1);
            EXPECT_FALSE(UIGuideTips::IsOpen());
        }
        // The old hint asked for the left side and this shot goes right. If the guides still
        // compared them, the bubble would criticize the direction.
        SimulatePlayerShot(next, 1);
        EXPECT_EQ(SpeechBubbleText(), "");
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, ServeSwipedBeforeAStoryIsPlayedAfterIt) {
    player.battleLvData->data->bestLv = 3;
    player.plotData->UpdatePlotIds(std::vector{110});
    StartLevel(3);
    Logic().statisticsMgr.homeCourtScore = 2;
    Logic().SetState(GameState::SINGLE_FINISH);
    while (Logic().curState != GameState::READY) Run(1 / 60.0);
    // The loop above advances single frames, so this swipe falls into the first frame in which a
    // serve is possible, before the story opens.
    Swipe(ShotType::Drop_Far);
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    Run(5);
    // The swipe is only held back, not lost: after the story the serve follows within two seconds
    // without a second swipe.
    EXPECT_FALSE(Logic().badmintonLogic.hasBeenServed);
    TapThroughStory();
    EXPECT_TRUE(WaitFor([this] { return Logic().badmintonLogic.hasBeenServed; }, 2));
    EXPECT_TRUE(IsNothingBlocked());
}

TEST_F(LevelGuidesTest, TipsDependOnThePositionsOfBothPlayers) {
    // The target is the half that the opponent leaves open. With both players at 1, the target is
    // left and the hint asks for a swipe to the left. With the player at -1, a straight shot
    // already lands left, so the hint is straight up. A smash is swiped downwards and goes to the
    // side opposite the hand: down to the right sends the shuttle left, so velocityX -1 is praised
    // in that row.
    const struct {
        int level, score, opponent, player;
        std::string node, tip;
        SlideType slide;
        ShotType shot;
        Fix64 velocityX;
        std::string speech;
    } cases[] = {
        {2, 0, 1, 1, "DownTip", "向左侧上滑可以将球击至对手的防守薄弱区", SlideType::ServeR,
         ShotType::Drop_Far, Fix64(-0.4f), "干得漂亮！"},
        {2, 0, 1, 1, "DownTip", "向左侧上滑可以将球击至对手的防守薄弱区", SlideType::ServeR,
         ShotType::Drop_Far, 0, "方向错了"},
        {2, 1, -1, -1, "DownTip", "向右侧上滑可以将球击至对手的防守薄弱区", SlideType::ServeL,
         ShotType::Drop_Far, -1, "方向错了"},
        {2, 0, 1, -1, "DownTip", "向上滑可以将球击至对手的防守薄弱区", SlideType::Normal,
         ShotType::Drop_Far, 0, "干得漂亮！"},
        {2, 1, -1, 1, "DownTip", "向上滑可以将球击至对手的防守薄弱区", SlideType::Normal,
         ShotType::Drop_Far, 1, ""},
        {2, 0, -1, 0, "DownTip", "向右侧上滑可以将球击至对手的防守薄弱区", SlideType::ServeL,
         ShotType::Drop_Far, 1, "干得漂亮！"},
        {3, 0, 1, 1, "NetTip", "短滑 球的落点更近", SlideType::DropNearL, ShotType::Stand_Smash, 0,
         "少滑一些"},
        {3, 1, -1, -1, "NetTip", "长滑 球的落点更远", SlideType::DropFarR, ShotType::Drop_Near, 0,
         "多滑一些"},
        {3, 1, 1, -1, "NetTip", "长滑 球的落点更远", SlideType::Normal, ShotType::Drop_Far, 0,
         "干得漂亮！"},
        {5, 2, 1, 1, "DownTip", "向右侧下滑可以将球扣杀至对手的防守薄弱区", SlideType::SmashR,
         ShotType::Fly_Smash, -1, "干得漂亮！"},
        {5, 2, -1, -1, "DownTip", "向左侧下滑可以将球扣杀至对手的防守薄弱区", SlideType::SmashL,
         ShotType::Stand_Smash, -1, "方向错了"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.tip);
        StartLevel(row.level);
        // Must be set before the opponent's shot, because the hint depends on the score: in level
        // 3, score 0 teaches the short swipe and score 1 the long one.
        Logic().statisticsMgr.homeCourtScore = row.score;
        SimulateOpponentShot(row.opponent, row.player);
        EXPECT_EQ(TipText(row.node), row.tip);
        EXPECT_EQ(hud.slide, row.slide);
        SimulatePlayerShot(row.shot, row.velocityX);
        if (row.level == 5) SimulateReturn();  // until then, a smash may still win the point
        EXPECT_EQ(SpeechBubbleText(), row.speech);
        EXPECT_FALSE(UIGuideTips::IsOpen() || hud.isSwipeShown);
        Dispatch(EventsDef::ON_PLAYER_SCORE, true);
        Run(1.2);  // the previous speech bubble stays long enough to be read
        // Only criticism changes when the point is won. A praise stays as it is, and an empty
        // bubble stays empty, as in the row with velocityX 1 and a hint straight up.
        const bool isCriticized = !row.speech.empty() && row.speech != "干得漂亮！";
        EXPECT_EQ(SpeechBubbleText(), isCriticized ? "这样也能得分！" : row.speech)
            << "a shot that wins the point is praised, without contradicting the criticism";
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, ServeIsExplainedAgainAfterEachFault) {
    StartLevel(1);
    const auto score = [this] { return Logic().statisticsMgr.homeCourtScore; };
    // Wins one point by real play. The condition also serves and answers the held shots, and stops
    // as soon as the score is 1, so the faults below happen after the first lesson is over.
    ASSERT_TRUE(WaitFor(
        [&] {
            TapThroughStory();
            if (Logic().curState == GameState::READY || IsHeld()) Swipe(ShotType::Drop_Far);
            return score() == 1;
        },
        100));
    for (int fault = 0; fault < 3; ++fault) {
        SCOPED_TRACE(fault);
        ASSERT_TRUE(WaitFor([this] { return Logic().curState == GameState::READY; }));
        EXPECT_TRUE(WaitFor([this] { return TipText() == "向对侧上滑即可成功发球"; }, 0.5))
            << "players don't wait longer before they serve";
        EXPECT_TRUE(hud.isSwipeShown);
        MatchCommand{.shotType = ShotType::Drop_Far,
                     .angle = 130,  // into the wrong field
                     .strength = 0.5f,
                     .swipeTimeType = SwipeTimeType::Middle}
            .Apply(manager);
        ASSERT_TRUE(WaitFor([this] { return Logic().curState == GameState::SINGLE_FINISH; }));
        // The score has not moved, so all three rounds happen at the same score. Unlike the hints
        // for returns, which come back after two lost rallies, the serve is explained again after
        // a single fault.
        EXPECT_EQ(score(), 1);
    }
}

TEST_F(LevelGuidesTest, SmashThatWinsThePointIsNotCriticized) {
    StartLevel(5);
    Logic().statisticsMgr.homeCourtScore = 2;
    SimulateOpponentShot(-1, -1);
    SimulatePlayerShot(ShotType::Stand_Smash, -1);  // in the wrong direction
    Run(1);
    EXPECT_EQ(SpeechBubbleText(), "") << "the smash may still win the point";
    Dispatch(EventsDef::ON_PLAYER_SCORE, true);
    // Looks several times during two seconds, because a bubble may open late and close again. A
    // single check at the end could miss it.
    for (int i = 0; i < 10; ++i) {
        Run(0.2);
        EXPECT_NE(SpeechBubbleText(), "方向错了");
    }
}

TEST_F(LevelGuidesTest, HintsReturnAfterTwoLostRalliesUntilThePlayerScores) {
    for (const int level : {1, 2, 3}) {
        SCOPED_TRACE(level);
        StartLevel(level);
        // High enough that these levels give no hints for returns any more, so a hint can only
        // come from lost rallies.
        Logic().statisticsMgr.homeCourtScore = 3;
        // The hint is checked during the rally and isWon is applied at its end. Two losses bring
        // the hint in the third rally. It stays after the third loss, and the win in the fourth
        // removes it from the fifth.
        const struct {
            bool isHintShown, isWon;
        } rallies[] = {{false, false}, {false, false}, {true, false}, {true, true}, {false, false}};
        for (const auto& rally : rallies) {
            SimulateOpponentShot(1, 1);
            EXPECT_EQ(UIGuideTips::IsOpen(), rally.isHintShown) << &rally - rallies;
            Logic().badmintonLogic.lastFinishState.isHomeFieldWin = rally.isWon;
            Dispatch(EventsDef::ON_SINGLE_FINISH);
        }
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, MarksTheRightHalfWhileAWrongDirectionIsCriticized) {
    auto& scene = engine::SceneObject::Create("scene");
    scene.AddComponent<RVGameScene>().extentRoot = &scene;
    // Returns 0 if the marker does not exist or is hidden, otherwise its x position, whose sign
    // tells the marked half.
    const auto markedSide = [&scene] {
        const engine::SceneObject* const marker = scene.Find("serveAssist(Clone)");
        return marker && marker->ActiveSelf() ? marker->Transform().Position().x : 0;
    };
    StartLevel(2);
    SimulateOpponentShot(-1, -1);
    EXPECT_GT(markedSide(), 0);
    // The shot goes to the marked half, so the marker disappears. After a shot to the other half
    // it stays, to show where the shuttle should have gone.
    SimulatePlayerShot(ShotType::Drop_Far, 1);
    EXPECT_EQ(markedSide(), 0);
    Run(1);  // until the player has read the speech bubble
    SimulateOpponentShot(-1, -1);
    SimulatePlayerShot(ShotType::Drop_Far, -1);
    EXPECT_EQ(SpeechBubbleText(), "方向错了");
    EXPECT_GT(markedSide(), 0);
    Run(1);
    SimulateOpponentShot(1, 1);
    EXPECT_LT(markedSide(), 0) << "the opponent has left the other half open";
}

TEST_F(LevelGuidesTest, HintAtTheNetStaysOnItsSideWhenTheOpponentRuns) {
    StartLevel(3);
    SimulateOpponentShot(1, 1);
    const engine::Rectangle& tip = *Node<UIGuideTips>("TipsPosNet").Get<engine::Rectangle>();
    const float place = tip.anchoredPosition.x;
    // The text stands on the right because the opponent at 1 leaves the left half open, where the
    // player has to aim. If the side were chosen again in each frame, the move to -1 would make
    // the text jump.
    EXPECT_GT(place, 0) << "the player should aim at the left half";
    Logic().actorMgr.GetAwayFieldActor()->props.position.x = -1;
    Run(0.1);
    EXPECT_EQ(tip.anchoredPosition.x, place);
}

TEST_F(LevelGuidesTest, NoHintForAShotThatLosesThePoint) {
    // In the first row the shuttle will land in the player's court at z -4. At z -9 it lands
    // behind the court, and with a positive velocity it falls back on the opponent's side. In both
    // cases the player wins the point by not hitting.
    const struct {
        std::string shot;
        Fix64_3 fallPoint;
        int velocityZ;
        bool hasHint;
    } cases[] = {{"good", {1, 0, -4}, -5, true},
                 {"out", {1, 0, -9}, -5, false},
                 {"stopped by the net", {1, 0, 0}, 1, false}};
    for (const auto& row : cases) {
        StartLevel(2);
        RVBadmintonLogic& shuttle = Logic().badmintonLogic;
        shuttle.predictionPoints.fallPoint = row.fallPoint;
        shuttle.curVelocity.z = row.velocityZ;
        SimulateOpponentShot(1, 1);
        EXPECT_EQ(UIGuideTips::IsOpen(), row.hasHint) << row.shot;
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, PauseForASwipeBeginsWhenTheShuttleHasCrossedTheNet) {
    for (const int level : {2, 5}) {
        SCOPED_TRACE(level);
        StartLevel(level);
        RVBadmintonLogic& shuttle = Logic().badmintonLogic;
        // Half a unit on the opponent's side of the net. The slow motion for the hit already
        // begins here, but the match must not be held before the shuttle is on the player's side.
        shuttle.curPosition = {0, 2, Fix64::Half};
        shuttle.DoBulletTime(Logic().actorMgr.GetHomeFieldActor()->id, 100, Fix64::Half);
        EXPECT_FALSE(IsHeld());
        shuttle.curPosition.z = -Fix64::Half;
        SimulateOpponentShot(1, 1);
        Run(2);  // level 5 first explains the smash ring, with input blocked
        EXPECT_TRUE(IsHeld());
        EXPECT_EQ(InputUtils::InputBlock(), 0);
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, StoryWaitsForTheFirstShotThatThePlayerCanReturn) {
    player.battleLvData->data->bestLv = 2;
    player.plotData->UpdatePlotIds(std::vector{106});
    StartLevel(2);
    // Nothing may be used up by a shot that the player cannot reach: the story is still due at the
    // next shot, although the score has changed since.
    Logic().badmintonLogic.curVelocity.z = 1;  // the net has stopped the opponent's shot
    SimulateOpponentShot(1, 1);
    Dispatch(EventsDef::ON_START_BULLET_TIME);
    EXPECT_FALSE(IsHeld() || UIStory::IsOpen());
    Logic().statisticsMgr.homeCourtScore = 1;
    Logic().badmintonLogic.curVelocity.z = -5;
    SimulateOpponentShot(1, 1);
    EXPECT_TRUE(WaitFor([] { return UIStory::IsOpen(); }, 2));
}

TEST_F(LevelGuidesTest, HintForAShotAppearsOnlyAfterTheStory) {
    // Maps each level to the story that is put in the queue before its first shot.
    const std::map<int, int> stories = {{1, 103}, {2, 106}, {3, 109}, {5, 115}};
    for (const auto& [level, story] : stories) {
        SCOPED_TRACE(level);
        player.battleLvData->data->bestLv = level;
        player.plotData->UpdatePlotIds(std::vector{story});
        StartLevel(level);
        // Closed so that an open panel can only mean the hint for the shot. The bubble shown next
        // must delay the story, but by no more than its reading time.
        UIGuideTips::Close();  // the hint for the serve
        UIInGameTalk::Show("干得漂亮！");
        Run(0.3);
        SimulateOpponentShot(1, 1);
        EXPECT_TRUE(WaitFor([] { return UIStory::IsOpen(); }, 0.7))
            << "the story waits only until the speech bubble could be read";
        EXPECT_FALSE(UIGuideTips::IsOpen());
        TapThroughStory();
        EXPECT_TRUE(UIGuideTips::IsOpen());
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, SwipesThatFollowTheHintLandOnTheNamedSide) {
    // The names refer to the side on which the player serves, not to the direction: ServeR leans
    // left at 110 and ServeL leans right at 70.
    const std::map<SlideType, float> angles = {
        {SlideType::Normal, 90}, {SlideType::ServeR, 110}, {SlideType::ServeL, 70}};
    StartLevel(2);
    // A fixed seed makes the rallies repeat, so a failure can be reproduced.
    Logic().random = Fix64Random(1);
    // Only returns count as shots, and serves continue without counting. The loop ends after four
    // returns or at two points, after which level 2 has no more hints.
    for (int shots = 0; shots < 4 && Logic().statisticsMgr.homeCourtScore < 2;) {
        ASSERT_TRUE(WaitFor([this] { return IsHeld() || Logic().curState == GameState::READY; }));
        TapThroughStory();
        if (!IsHeld()) {
            Swipe(ShotType::Drop_Far);
            Run(1);
            continue;
        }
        const std::string tip = TipText();
        // A text that names no side asks for a straight swipe, which lands on the player's own
        // side. With the player at x -1, the shuttle must therefore land left.
        const bool isRight = tip.find("右侧") != std::string::npos ||
                             (tip.find("左侧") == std::string::npos &&
                              Logic().actorMgr.GetHomeFieldActor()->props.position.x > Fix64::Zero);
        // A hand that is missing in the map makes at() throw, so an unexpected hint fails the test
        // instead of being swiped at some default angle.
        MatchCommand{.shotType = ShotType::Drop_Far,
                     .angle = angles.at(hud.slide),
                     .strength = 0.7f,
                     .swipeTimeType = SwipeTimeType::Middle}
            .Apply(manager);
        const RVBadmintonLogic& shuttle = Logic().badmintonLogic;
        ASSERT_TRUE(WaitFor(
            [&] { return shuttle.lastHitFromHomeField && !shuttle.predictionPoints.IsEmpty(); }));
        const Fix64 place = shuttle.GetNextDownPosition().x;
        EXPECT_EQ(place > Fix64::Zero, isRight) << tip << static_cast<float>(place);
        ++shots;
    }
}

// The player follows the hand, but swipes at least 25 degrees further to the side.
TEST_F(LevelGuidesTest, RoughSwipesThatFollowTheHandLandInside) {
    using enum ShotType;
    // The angles describe where the shot goes. For upward swipes this is also the way the hand
    // moves. For smashes the hand moves down to the other side: SmashR asks for down and right,
    // and its 140 leans left like the 135 of ServeR.
    const std::map<SlideType, std::pair<ShotType, float>> swipes = {
        {SlideType::Normal, {Drop_Far, 115}},     {SlideType::Drop, {Drop_Near, 65}},
        {SlideType::ServeR, {Drop_Far, 135}},     {SlideType::ServeL, {Drop_Far, 45}},
        {SlideType::DropNearL, {Drop_Near, 150}}, {SlideType::DropNearR, {Drop_Near, 30}},
        {SlideType::DropFarL, {Drop_Far, 135}},   {SlideType::DropFarR, {Drop_Far, 45}},
        {SlideType::Smash, {Stand_Smash, 65}},    {SlideType::SmashL, {Stand_Smash, 40}},
        {SlideType::SmashR, {Stand_Smash, 140}}};
    for (const int level : {1, 2, 3, 5}) {
        StartLevel(level);
        const BadmintonBaseConfig& config = Logic().gameData.baseConfig;
        const RVBadmintonLogic& shuttle = Logic().badmintonLogic;
        // Level 5 teaches where to aim from the third point on.
        const int firstScoreWithoutHints = level == 5 ? 4 : 2;
        for (int shots = 0; shots < 20; ++shots) {
            const auto serves = [&] { return Logic().curState == GameState::READY; };
            // The hand is required besides the pause, because the match may already be held while
            // a speech bubble or the smash ring is still shown. Swiping then would use the hand of
            // the previous hint.
            ASSERT_TRUE(WaitFor([&] {
                TapThroughStory();
                return (IsHeld() && hud.isSwipeShown) || serves();
            }));
            if (Logic().statisticsMgr.homeCourtScore == firstScoreWithoutHints) break;
            // Serves are swiped by this test's own choice of hand, diagonally from the server's
            // side: a left server aims right with 45, a right server left with 135.
            if (serves())
                hud.slide = Logic().actorMgr.GetHomeFieldActor()->IsLeftServer()
                                ? SlideType::ServeL
                                : SlideType::ServeR;
            const auto& [shot, angle] = swipes.at(hud.slide);
            MatchCommand{.shotType = shot, .angle = angle, .strength = 0.7f}.Apply(manager);
            ASSERT_TRUE(
                WaitFor([&] { return shuttle.hasBeenServed && shuttle.lastHitFromHomeField; }, 3));
            // Computed from the hit alone, because in the match the opponent may reach the shuttle
            // before it lands. The landing point must be inside the court and at positive z, which
            // is beyond the net.
            const Fix64_3 landing = PredictLanding(config, shuttle.lastHitInfo);
            EXPECT_TRUE(config.courtData.venueBounds.Contains(landing) && landing.z > 0)
                << "level " << level << ", SlideType " << static_cast<int>(hud.slide);
        }
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, EndOfTheMatchRemovesPausesAndHints) {
    StartLevel(5);
    SimulateOpponentShot(1, 1);
    EXPECT_TRUE(IsHeld());
    EXPECT_EQ(InputUtils::InputBlock(), 1);
    // Ends the match in the middle of the explanation of the smash ring, when both the pause and
    // the input block are active. The three seconds afterwards are longer than the explanation, so
    // a delayed step that survived would show up.
    manager.OnGameFinish();
    EXPECT_TRUE(IsNothingBlocked());
    Run(3);
    EXPECT_TRUE(IsNothingBlocked());
    EXPECT_FALSE(UIGuideTips::IsOpen() || UIInGameTalk::IsOpen() || hud.isSwipeShown);

    // A new match explains the ring again and this time finishes by itself, so the early end has
    // left nothing behind that disturbs it.
    StartLevel(5);
    SimulateOpponentShot(1, 1);
    Run(2);
    EXPECT_TRUE(IsNothingBlocked());
    EXPECT_EQ(hud.slide, SlideType::Smash);
}

TEST_F(LevelGuidesTest, ExplainsTheSmashRingAfterTheStory) {
    player.battleLvData->data->bestLv = 5;
    player.plotData->UpdatePlotIds(std::vector{115});
    StartLevel(5);
    SimulateOpponentShot(1, 1);
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    Run(5);
    EXPECT_TRUE(IsHeld()) << "the match is paused while the story is shown";
    EXPECT_EQ(InputUtils::InputBlock(), 0) << "the player must be able to tap through the story";

    TapThroughStory();
    // Enough time for the panel to fade in. The first phase holds the match and blocks input, with
    // the ring and the text in the middle of the screen.
    Run(0.3);
    EXPECT_EQ(TipText("MiddleTip"), "球在高度足够时出现光\n圈，向下滑动即可扣杀");
    EXPECT_EQ(Node<UIGuideTips>("content").Get<engine::CanvasGroup>()->alpha, 1);
    EXPECT_TRUE(Node<UIGuideTips>("RingImg").Get<engine::Image>()->Enabled());
    EXPECT_EQ(InputUtils::InputBlock(), 1);
    // The second phase has begun: the match runs on, the hand appears, and the text moves to the
    // lower tip without its line break.
    Run(2);
    EXPECT_TRUE(IsNothingBlocked());
    EXPECT_EQ(hud.slide, SlideType::Smash);
    EXPECT_FALSE(Node<UIGuideTips>("RingImg").Get<engine::Image>()->Enabled());
    EXPECT_FALSE(Node<UIGuideTips>("TipsPosMiddle").ActiveSelf())
        << "the text would cover the shuttle, which flies on";
    EXPECT_EQ(TipText(), "球在高度足够时出现光圈，向下滑动即可扣杀");
    Dispatch(EventsDef::ON_START_BULLET_TIME);
    EXPECT_TRUE(IsHeld());
    EXPECT_FALSE(Node<UIGuideTips>("RingImg").Get<engine::Image>()->Enabled())
        << "the match shows its own ring from now on";

    // The opponent's shot was only simulated, so no serve has happened in the match. The flag must
    // be set before the swipe is handled as a return.
    Logic().badmintonLogic.hasBeenServed = true;
    // Cleared by hand so that the next check proves that the hand was requested again.
    hud.isSwipeShown = false;
    Swipe(ShotType::Drop_Far);
    EXPECT_TRUE(IsHeld() && hud.isSwipeShown) << "an upward swipe shows the hint again";
    EXPECT_EQ(Logic().statisticsMgr.Mistake(), LostBy::MissedSmash);
}

// After the first point, the match is not paused while the player reads how to smash.
TEST_F(LevelGuidesTest, SwipeHintDoesNotAppearAfterTheRally) {
    StartLevel(5);
    Logic().statisticsMgr.homeCourtScore = 1;
    SimulateOpponentShot(1, 1);
    EXPECT_FALSE(IsHeld());
    EXPECT_FALSE(Node<UIGuideTips>("TipsPosMiddle").ActiveSelf());
    // The rally ends while the hand is still due. In the test above it appears within about two
    // seconds, so a request that was not cancelled would be seen here.
    Dispatch(EventsDef::ON_SINGLE_FINISH);
    Run(2);
    EXPECT_FALSE(hud.isSwipeShown);
}

TEST_F(LevelGuidesTest, LevelSixTeachesToRunByTapping) {
    // Running by tapping is open at bestLv 6 but not at 1 or 5. Level 6 comes last in the list,
    // and the rest of the test relies on the value it leaves behind.
    for (const int level : {1, 5, 6}) {
        player.battleLvData->data->bestLv = level;
        EXPECT_EQ(facts.IsOpenFunction(Configs::FunctionMark::QuicklyMove), level == 6) << level;
    }
    // A court position has a place on the screen only through a camera. This one stands above and
    // behind the player's side.
    engine::SceneObject::Create("Eye").AddComponent<engine::Camera>().Transform().SetPosition(
        {0, 5, -12.5f});
    // Stores where the hint was tapped. The default vector means that no tap has arrived yet,
    // which the comparison below relies on.
    struct ClickListener : engine::Owner {
        void OnClick(engine::Vector2 position) { clicked = position; }
        engine::Vector2 clicked;
    } listener;
    Events().Register(EventsDef::ON_CLICK_GUIDE_6, &listener, &ClickListener::OnClick);
    StartLevel(6);
    TapThroughStory();
    SimulateOpponentShot(1, 1);
    Logic().statisticsMgr.playerCurHitCount = 1;
    Logic().badmintonLogic.predictionPoints.fallPoint = {1, 0, -4};
    UIInGameTalk::Show("再来一次");
    Run(0.3);
    EXPECT_EQ(SpeechBubbleText(), "再来一次");
    Dispatch(EventsDef::ON_HIT_RESULT_DOWNPOINT);
    Run(0.5);
    EXPECT_TRUE(IsHeld());
    EXPECT_EQ(TipText("MiddleTip"), "点击地面进行快速移动");
    EXPECT_EQ(SpeechBubbleText(), "") << "the pause would keep the speech bubble over the hint";
    const engine::Transform& ring = Node<UIGuideTips>("downPointBtn").Transform();
    // A tap beside the ring does not end the pause. It makes the ring grow for a moment, and after
    // 0.75 seconds the ring has exactly its normal size again.
    engine::Input::Tap({5, 5});
    Run(0.15);
    EXPECT_TRUE(IsHeld());
    EXPECT_GT(ring.LocalScale().x, 1.1f) << "the hint shows where to tap";
    Run(0.6);
    EXPECT_EQ(ring.LocalScale().x, 1);
    Tap<UIGuideTips>("downPointBtn");
    EXPECT_TRUE(IsNothingBlocked());
    EXPECT_FALSE(UIGuideTips::IsOpen());
    EXPECT_NE(listener.clicked, engine::Vector2());

    // This hint appears once per score: not again at score 0, but again at score 1. Two lost
    // rallies do not bring it back, unlike the hints for swipes.
    Dispatch(EventsDef::ON_SINGLE_FINISH);  // a lost rally
    Dispatch(EventsDef::ON_HIT_RESULT_DOWNPOINT);
    EXPECT_FALSE(IsHeld()) << "the player has seen the hint at this score";
    Logic().statisticsMgr.homeCourtScore = 1;
    Dispatch(EventsDef::ON_HIT_RESULT_DOWNPOINT);
    EXPECT_TRUE(IsHeld());
    Run(0.5);
    Tap<UIGuideTips>("downPointBtn");

    Logic().statisticsMgr.homeCourtScore = 2;
    for (int i = 0; i < 2; ++i) Dispatch(EventsDef::ON_SINGLE_FINISH);  // two lost rallies
    Dispatch(EventsDef::ON_HIT_RESULT_DOWNPOINT);
    EXPECT_FALSE(IsHeld()) << "the hint would return in each rally until the player wins one";
}

TEST_F(LevelGuidesTest, CoachBannersWaitUntilNoMoreHintsFollow) {
    // Gives the score at which a waiting banner first gets its turn, or -1 if it gets none at
    // scores 0 to 3. Level 1 still teaches at 0 and 1, so the banner comes at 2. Level 5 teaches
    // until 3, so the loop ends with score 4 and an unfinished request.
    const std::map<int, int> firstScores = {{1, 2}, {2, 2}, {3, 2}, {5, -1}, {6, 2}, {11, 0}};
    for (const auto& [level, firstScore] : firstScores) {
        SCOPED_TRACE(level);
        StartLevel(level);
        TapThroughStory();
        auto banner = Turns::Take(Turns::CoachSkills, GetLife());
        int score = 0;
        for (; score < 4; ++score) {
            Logic().statisticsMgr.homeCourtScore = score;
            Logic().badmintonLogic.lastFinishState.isHomeFieldWin = true;
            Dispatch(EventsDef::ON_SINGLE_FINISH);
            Run(0.5);
            if (banner.Done()) break;
        }
        EXPECT_EQ(banner.Done() ? score : -1, firstScore);
        manager.OnGameFinish();
        Run(0.5);
        // Checked again, because a banner that waited during the match may get its turn only after
        // the end. The turn has to be given back, or the banner of the next level would wait
        // behind it.
        if (banner.Done()) banner.Result().End();
    }
}

TEST_F(LevelGuidesTest, LevelElevenShowsHowToServeExceptDuringTheStory) {
    for (const bool isRepeated : {true, false}) {
        SCOPED_TRACE(isRepeated);
        // At 11 the level is new and begins with its story, at 12 it is a repetition without one.
        player.battleLvData->data->bestLv = isRepeated ? 12 : 11;
        StartLevel(11);
        Logic().SetState(GameState::READY);
        // The hand is set as visible by the test itself, so the next checks show whether the guide
        // hides it for the story and brings it back afterwards.
        Logic().gameData.isHomeCourtServe = hud.isSwipeShown = true;
        Dispatch(EventsDef::ON_INGAME_TIPS_POPUP);
        EXPECT_EQ(WaitFor([] { return UIStory::IsOpen(); }, 2), !isRepeated);
        EXPECT_EQ(hud.isSwipeShown, isRepeated);
        TapThroughStory();
        Run(4);
        EXPECT_TRUE(hud.isSwipeShown);
        manager.OnGameFinish();
    }
}

TEST_F(LevelGuidesTest, LevelElevenExplainsExhaustionWhenNoBannerIsShown) {
    StartLevel(11);
    Actor& opponent = *Logic().actorMgr.GetAwayFieldActor();
    opponent.props.hp = 0;
    // Reports a hit by the exhausted opponent, which is the moment at which the guide may explain
    // it.
    const auto hit = [&](ShotType shot = ShotType::Drop_Far) {
        Dispatch(EventsDef::ON_PLAYER_HIT, HitInfo{.hitActorID = opponent.id, .shotType = shot});
        Run(0.3);
    };
    // The test holds the turn of the coach banners, as a visible banner would. While it is held,
    // the hit explains nothing. After End, the next suitable hit does.
    auto banner = Turns::Take(Turns::CoachSkills, GetLife());
    Run(0.3);
    ASSERT_TRUE(banner.Done());
    hit();
    EXPECT_FALSE(UIGuideTips::IsOpen());
    banner.Result().End();
    hit(ShotType::Serve);
    EXPECT_FALSE(UIGuideTips::IsOpen()) << "the hint asks for a smash, but the serve may be low";
    hit();
    EXPECT_EQ(TipText("UpTip"), "对手体力已耗尽");
    // The order is now reversed: the hint was first, so this banner must wait. The hint needs no
    // tap and ends by itself between the two checks.
    auto nextBanner = Turns::Take(Turns::CoachSkills, GetLife());
    Run(4);
    EXPECT_TRUE(IsHeld());
    EXPECT_FALSE(nextBanner.Done());
    Run(1.5);
    EXPECT_TRUE(IsNothingBlocked() && nextBanner.Done());
}

TEST_F(LevelGuidesTest, SpeechBubbleWaitsForTheScoreBoard) {
    StartLevel(2);
    auto scoreBoardTurn = Turns::Take(Turns::ScoreBoard, GetLife());
    UIInGameTalk::Show("再来一次");
    Run(0.5);
    EXPECT_EQ(SpeechBubbleText(), "");
    // Done means that the score board has the turn, not that it is finished. The bubble asked
    // later and opens only after End.
    ASSERT_TRUE(scoreBoardTurn.Done());
    scoreBoardTurn.Result().End();
    Run(0.2);
    EXPECT_EQ(SpeechBubbleText(), "再来一次");
}

TEST_F(LevelGuidesTest, SpeechBubbleClosesWhenReadIfTheMatchPointWaits) {
    StartLevel(2);
    for (const bool isMatchPoint : {false, true}) {
        UIInGameTalk::Show("再来一次");
        Run(0.1);
        // Declared inside the loop, so the request for the turn is tied to this pass and does not
        // block the next one.
        const engine::Owner owner;
        const auto banner = Turns::Take(
            isMatchPoint ? UIIngamePopupTips::Info().name : Turns::ServeHint, owner.GetLife());
        // After 0.6 seconds the bubble is still open in both cases. After 1.6 seconds it has made
        // room for the match point, while a hint for the serve goes on waiting.
        Run(0.5);
        EXPECT_EQ(SpeechBubbleText(), "再来一次");
        Run(1);
        EXPECT_EQ(banner.Done(), isMatchPoint);
        Run(3);
    }
}

TEST_F(LevelGuidesTest, NextSpeechBubbleWaitsUntilThePreviousOneCouldBeRead) {
    StartLevel(2);
    UIInGameTalk::Show("方向错了");
    Run(0.3);
    UIInGameTalk::Show("干得漂亮！");
    Run(0.3);
    EXPECT_EQ(SpeechBubbleText(), "方向错了");
    // The second text is neither dropped nor shown at once. It is still waiting after 0.6 seconds
    // and has replaced the first after 1.6.
    Run(1);
    EXPECT_EQ(SpeechBubbleText(), "干得漂亮！");
}

TEST_F(LevelGuidesTest, HintWaitsUntilTheSpeechBubbleCouldBeRead) {
    StartLevel(2);
    TapThroughStory();
    SimulateOpponentShot(-1, -1);
    SimulatePlayerShot(ShotType::Drop_Far, 1);
    ASSERT_EQ(SpeechBubbleText(), "干得漂亮！");
    SimulateOpponentShot(-1, -1);  // a fast return
    EXPECT_EQ(SpeechBubbleText(), "干得漂亮！");
    // The pause does not wait for the bubble, only the hint does. Otherwise the fast return would
    // pass the player before the hint could be read.
    EXPECT_TRUE(IsHeld());
    EXPECT_FALSE(UIGuideTips::IsOpen());
    Run(0.5);
    EXPECT_TRUE(UIGuideTips::IsOpen());
    EXPECT_EQ(SpeechBubbleText(), "");
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

// The shuttle comes from the middle of the court.
TEST_F(LevelGuidesTest, SpeechBubbleDoesNotCoverTheShuttleThatComes) {
    StartLevel(2);
    for (const int opponent : {-2, 2}) {
        Logic().actorMgr.GetAwayFieldActor()->props.position.x = opponent;
        UIInGameTalk::Show("干得漂亮！");
        Run(1);
        const auto& bubble = *Node<UIInGameTalk>("TalkScaleTrans").Get<engine::Rectangle>();
        const float side = opponent < 0 ? -1 : 1;
        // The bubble is on the opponent's side and further from the middle than half its width, so
        // the middle of the court stays free.
        EXPECT_GT(bubble.anchoredPosition.x * side, bubble.Width() / 2) << opponent;
    }
}

TEST_F(LevelGuidesTest, EarlyLevelsForgiveMistakes) {
    const auto isForgiving = [this](int level) {
        player.battleLvData->curLvId = level;
        return guides.GuideAwayScoreIsAdd();
    };
    std::vector<int> levels;
    for (int level = 1; level <= 12; ++level)
        if (isForgiving(level)) levels.push_back(level);
    // Level 4 and the levels from 7 on are left out, so there the opponent's points are treated as
    // usual.
    EXPECT_THAT(levels, testing::ElementsAre(1, 2, 3, 5, 6));
    player.battleLvData->curLvId = 4;
    EXPECT_FALSE(guides.IsTimingTaught());
    player.battleLvData->curLvId = 5;
    EXPECT_TRUE(guides.IsTimingTaught());
    // Against other players no guide may apply, whatever the current level is.
    player.battleLvData->isPVE = false;
    EXPECT_FALSE(isForgiving(1) || guides.IsInGuide_1() || guides.IsInGuide_5());

    HitInfo hit;
    // The sideways part stays 3, while the upward part grows from 4 to 14 and the part across the
    // net from 0 to 5.
    hit.velocity = {3, 4, 0};
    guides.GuideHitHandling(hit);
    EXPECT_EQ(hit.velocity, Fix64_3(3, 14, 5));
}

TEST_F(LevelGuidesTest, TheMaskOfAHintCoversTheScreenAfterAResize) {
    constexpr GuideTipsMaskParameter Mask{.showMask = true, .type = GuideTipsMaskType::Text};
    UIGuideTips::Show("...", GuidTipsPosType::Down, Mask, false, false);
    Run(0.5);
    // The first width is the one the hint was opened with. The second comes while it stays open,
    // so the masks have to follow without a new call of Show.
    for (const int width : {540, 720}) {
        engine::Screen::SetSize(width, 960);
        Run(0.1);
        const engine::SceneObject& masks = Node<UIGuideTips>("UpMasks");
        // Takes the widest mask that is really visible. Masks under an inactive parent do not
        // count, because they would hide a gap.
        engine::Rect covered;
        for (const auto* mask : masks.GetAllInChildren<engine::Image>())
            if (mask->Object().ActiveInHierarchy())
                covered.width = std::max(covered.width, mask->Rectangle().ScreenRect().width);
        EXPECT_NEAR(covered.width, width, 1);
    }
}

}  // namespace
