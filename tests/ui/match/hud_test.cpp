/*
 * Plays matches, lessons and drills in small time steps and checks what the match HUD shows.
 * HudTest finds nodes by their paths, sends touches through engine::Input, and calls MatchHud,
 * dispatches events or writes match state to reach a situation directly. Run() then advances the
 * time, so reactions are usually read after it. StartIdle() leaves the serve to the test, while
 * some loops switch the automatic player on only between rallies. CoachHudTest adds coaches before
 * its match starts. The last tests check a progress formula and a row of attributes without a
 * match.
 */
#include <gmock/gmock.h>

#include "assets/assets_manager.h"
#include "config/config_mgr.h"
#include "config/tables/coach.h"
#include "config/tables/skill.h"
#include "config/tables/skill_effect.h"
#include "config/tables/specialized_training_conf.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "core/utils/pause_utils.h"
#include "data/growth/coachs_data.h"
#include "data/match/actor_data.h"
#include "data/player_datas.h"
#include "drive/watched_match.h"
#include "engine/draw/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "headless/match_script.h"
#include "match/battle_manager.h"
#include "match/flight/flight_prediction.h"
#include "match/match_content.h"
#include "match/match_guide.h"
#include "match/modes/specialized_training_logic.h"
#include "match/rally/game_logic.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/hud/tip_view.h"
#include "match_view/play/swipe_handler.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "support/engine_test.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/hud/ui_game_specialty.h"
#include "ui/match/hud/ui_in_game.h"
#include "ui/match/match_panels_setup.h"
#include "ui/match/opponent/ui_match_vs_tip_item.h"
#include "ui/match/results/defeat_texts.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

using engine::SceneObject;

namespace {

class Match : public WatchedMatch {
  public:
    void OnFinish(const RVGameLogic& logic) override {
        // Appends one word per finished match, so a test with several matches can check their
        // results in order, such as "lost won ". A match that finished twice would show up as an
        // additional word.
        results += logic.statisticsMgr.isHomeWin ? "won " : "lost ";
    }

    std::string results;
};

class HudTest : public EngineTest {
  protected:
    HudTest() { SetUpMatchPanels(); }

    // Throws instead of returning null, so a wrong path ends the test with that path in the
    // message. The view of the panel must have been loaded.
    SceneObject& Node(std::string_view path) const {
        SceneObject* const node = panel.View()->Object().Find(path);
        if (!node) throw std::runtime_error("there is no " + std::string(path));
        return *node;
    }
    // Takes inactive parents into account but not the scale. The scoreboard hides by a scale of 0,
    // so tests look at its transform instead.
    bool IsShown(std::string_view path) const { return Node(path).ActiveInHierarchy(); }
    std::string Text(std::string_view path) const { return Node(path).Get<engine::Text>()->text; }
    // Returns whether a sign over the court shows this text, for example after a mistake.
    bool HasSign(std::string_view text) const {
        // Skips inactive signs, because old ones can remain in the layer with their text.
        for (const auto& sign : Node("content/Shows/TextLayer").Children())
            if (sign->ActiveSelf() && sign->Find("Image/Text")->Get<engine::Text>()->text == text)
                return true;
        return false;
    }
    // Reads the small bar that is visible during rallies. BoardScore() reads the large scoreboard,
    // which may still show the old score for a moment after a point.
    std::string Score() const {
        return Text("content/Shows/uiInGame/home/score") + ":" +
               Text("content/Shows/uiInGame/away/score");
    }
    std::string BoardScore() const {
        return Text("content/Shows/scoreShow/player1/playerScore/score") + ":" +
               Text("content/Shows/scoreShow/player2/playerScore/score");
    }
    void Tap(const SceneObject& node) {
        // Takes the position from the current layout, so a tap hits the node at any screen size.
        // The half second gives dialogs time to open or close.
        engine::Input::Tap(node.Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.5);
    }
    // Returns whether the hand that demonstrates a swipe has left the start of its path.
    bool IsHandSwiping() const {
        // The hand moves by its anchor within its path: 0 is the start, and a larger value means
        // that the swipe is under way.
        return Node("content/Shows/fadeCom/handSwip/Way/Hand")
                   .Get<engine::Rectangle>()
                   ->anchorMin.y > 0;
    }
    // Returns how often the hand begins to swipe in this time. Calls `onSwipe` each time.
    int CountSwipesOfHand(int seconds, const std::function<void()>& onSwipe = {}) {
        int swipes = 0;
        for (int frame = 0; frame < 60 * seconds; ++frame) {
            // Compares the state before and after each step and counts only the change to swiping.
            // A swipe that was already under way at the beginning is therefore not counted.
            const bool wasSwiping = IsHandSwiping();
            Run(1 / 60.0);
            if (wasSwiping || !IsHandSwiping()) continue;
            ++swipes;
            if (onSwipe) onSwipe();
        }
        return swipes;
    }
    // Starts a match without an automatic player, and runs it for this time.
    void StartIdle(double seconds = 0, int id = 1, MatchMode mode = MatchMode::Level) {
        match.isAutoPlayed = false;
        match.mode = mode;
        // An ASSERT here would only leave this helper and let the test go on without a match. The
        // exception ends the test.
        if (const std::string error = match.Start(id); !error.empty())
            throw std::runtime_error(error);
        Run(seconds);
    }
    void StartIdleDrill() { StartIdle(0.5, 1001, MatchMode::Training); }
    static RVGameLogic& Logic() { return *BattleManager::GetInstance().Logic(); }
    // Reports a hit to the HUD alone. The shuttle and the rally stay as they are, and only the two
    // fields that are set here differ from the defaults.
    void Hit(bool isHome, ShotType type) {
        HitInfo hit;
        hit.hitActorID = Logic().actorMgr.GetActor(isHome)->id;
        hit.shotType = type;
        MatchHud::Current().OnHit(hit);
    }

    Match match;
    // Members are initialized before the body of the constructor, so this lookup comes before
    // SetUpMatchPanels(). The reference belongs to the panel and not to its view, which is why it
    // can be used across several matches.
    IUIViewBehaviour& panel = Panels::Find(UIGameTips::Info());
};

constexpr const char* Board = "content/Shows/scoreShow";
constexpr const char* Bar = "content/Shows/uiInGame";
constexpr const char* HomeScore = "content/Shows/uiInGame/home/score";
constexpr const char* ServeTips = "content/Shows/serveTips";
// The circle and the arrow down mark a smash. The mark for a clear has its own ring and arrow
// below one parent, so hiding UpMark hides both.
constexpr const char* Circle = "content/Shows/smashTip/smashTipCircle";
constexpr const char* DownArrow = "content/Shows/smashTip/down";
constexpr const char* UpMark = "content/Shows/smashTip/up";
constexpr const char* UpRing = "content/Shows/smashTip/up/ring";
constexpr const char* UpArrow = "content/Shows/smashTip/up/arrow";
constexpr const char* Gauge = "content/Shows/hitStrength";

TEST_F(HudTest, ShowsTheScoreboardBetweenTheRallies) {
    ASSERT_EQ(match.Start(1), "");
    Run(0.2);
    EXPECT_EQ(Score(), "0:0");
    EXPECT_EQ(Text("content/Shows/uiInGame/away/name"),
              BattleManager::GetInstance().rivalInfo.nickName);
    int boards = 0, scoreChanges = 0, circles = 0, downArrows = 0, upMarks = 0;
    bool wasBoard = false;
    std::string shownScore = Score();
    for (int frame = 0; frame < 60 * 600 && !match.IsOver(); ++frame) {
        Run(1 / 60.0);
        const bool isBoard = Node(Board).Transform().LocalScale().x > 0;
        // Exactly one of the scoreboard and the bar is visible in each frame.
        EXPECT_NE(isBoard, IsShown(Bar));
        // Adds 1 only in the frame in which the scoreboard appears, however long it stays.
        boards += isBoard && !wasBoard;
        wasBoard = isBoard;
        // Follows the score that the player sees, across the change between bar and scoreboard. If
        // the bar shows 0:0, the scoreboard 0:0 and then 1:0, and the bar 1:0, this is one change.
        // A bar that fell back to 0:0 would add two more.
        const std::string score = isBoard ? BoardScore() : Score();
        scoreChanges += score != std::exchange(shownScore, score);
        // These three count frames and not appearances. They only prove that each mark was seen at
        // all.
        circles += IsShown(Circle);
        downArrows += IsShown(DownArrow);
        upMarks += IsShown(UpMark);
        EXPECT_FALSE(IsShown(Circle) && IsShown(UpRing));
        if (!Logic().IsPlaying()) continue;
        // A swipe waits here until the character hits the shuttle. During that time no mark may
        // ask the player for another swipe.
        const bool hasSwiped = !Logic().actorMgr.GetHomeFieldActor()->hitMgr.waitToHit.IsEmpty();
        EXPECT_FALSE(hasSwiped && (IsShown(DownArrow) || IsShown(UpMark)));
    }
    ASSERT_TRUE(match.IsOver());
    const RVGameStatistics& statistics = Logic().statisticsMgr;
    EXPECT_EQ(Score(), fmt::format("{}:{}", statistics.homeCourtScore, statistics.awayCourtScore));
    const int points = statistics.homeCourtScore + statistics.awayCourtScore;
    // The scoreboard appears after each point except the last one, which the result panel shows.
    EXPECT_EQ(boards, points - 1);
    EXPECT_EQ(scoreChanges, points) << "the old score must not appear again";
    EXPECT_GT(circles, 0);
    EXPECT_GT(downArrows, 0);
    EXPECT_GT(upMarks, 0);
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

TEST_F(HudTest, ShowsThePlayersAvatarAndTitle) {
    ASSERT_EQ(match.Start(1), "");
    ActorInfo player;
    player.nickName = "小羽毛";
    player.avatarData.avatarId = 4;
    player.titleId = 2;
    MatchHud::Current().SetPlayerInfo(true, player);
    engine::AssetRef<engine::Sprite> face;
    // The sprite may arrive later through the callback, and so may the avatar in the HUD. Both get
    // 0.2 seconds, after which they must be the same asset.
    AssetsManager::Load(App::Instance, "AssetRaw/Texture/ui_textures/ui_avatar/avatar_04.png",
                        [&](const engine::AssetRef<engine::Sprite>& sprite) { face = sprite; });
    Run(0.2);
    ASSERT_TRUE(face);
    for (const char* const head : {"uiInGame/home/head", "scoreShow/player1/head"})
        EXPECT_EQ(Node(fmt::format("content/Shows/{}/ImgHead", head)).Get<engine::Image>()->sprite,
                  face);
    EXPECT_TRUE(Node("content/Shows/scoreShow/player1/title").ActiveSelf());
    player.titleId = 1;  // title 1 is not shown, because every player has it
    MatchHud::Current().SetPlayerInfo(true, player);
    EXPECT_FALSE(Node("content/Shows/scoreShow/player1/title").ActiveSelf());
}

TEST_F(HudTest, ScoreboardAnimatesOnlyTheSideThatScored) {
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    Run(3);
    MatchHud::Current().HideServeTips();
    // Measured from here, the old score is still visible at 0.4 seconds. At 0.65 the digit of the
    // scoring side is squeezed, at 0.85 it shows the new score, and at 2.05 the bar is back.
    MatchHud::Current().BoardCastScore(1, 0);
    Run(0.1);
    Run(0.3);
    EXPECT_EQ(BoardScore(), "0:0");
    Run(0.25);
    EXPECT_LT(Node("content/Shows/scoreShow/player1/playerScore/score").Transform().LocalScale().y,
              1);
    EXPECT_EQ(Node("content/Shows/scoreShow/player2/playerScore/score").Transform().LocalScale().y,
              1);
    Run(0.2);
    EXPECT_EQ(BoardScore(), "1:0");
    EXPECT_FALSE(IsShown(Bar));
    Run(1.2);
    EXPECT_TRUE(IsShown(Bar));
    EXPECT_EQ(Node(Board).Transform().LocalScale().x, 0);
}

TEST_F(HudTest, LeavingAMatchCountsAsDefeat) {
    StartIdle(0.1);
    const SceneObject& exit = Node("content/btnExist");
    IUIViewBehaviour& dialog = Panels::Find(UIPopupTip::Info());
    // Opens the dialog, checks that the match stands still for a second, and presses the given
    // button. The button is looked up only after the dialog has opened.
    const auto answer = [&](const char* button) {
        Tap(exit);
        ASSERT_EQ(dialog.State(), UIState::Open);
        const int frame = BattleManager::GetInstance().serverFrame;
        Run(1);
        // The match is paused while the dialog is open.
        EXPECT_EQ(BattleManager::GetInstance().serverFrame, frame);
        Tap(*dialog.View()->Object().Find(button));
    };
    answer("content/buttons/cancle");
    // Cancelling must give back the pause that the dialog took, or the match would stand still
    // forever.
    EXPECT_EQ(PauseUtils::PauseCount(), 0);
    EXPECT_FALSE(match.IsOver());
    // The statistics claim a win, so the result "lost" can only come from giving up.
    Logic().statisticsMgr.isHomeWin = true;
    answer("content/buttons/confirm");
    EXPECT_TRUE(match.IsOver());
    EXPECT_EQ(match.results, "lost ");
    EXPECT_EQ(panel.State(), UIState::Close);
    EXPECT_EQ(dialog.State(), UIState::Close);

    // The player wants to give up, but the match ends before the player confirms this. The real
    // result counts.
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    Tap(exit);
    Logic().statisticsMgr.isHomeWin = true;
    // The match ends while the dialog is still open, so the tap on the button comes too late to
    // change the result.
    Logic().SetState(GameState::SHOW_RESULT);
    Tap(*dialog.View()->Object().Find("content/buttons/confirm"));
    EXPECT_EQ(match.results, "lost won ");

    // If the player gives up after the last point, the real result counts, too.
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    Logic().statisticsMgr.isHomeWin = true;
    Logic().SetState(GameState::ALL_FINISH);
    answer("content/buttons/confirm");
    EXPECT_EQ(match.results, "lost won won ");
}

TEST_F(HudTest, RemovesSignsBeforeTheNextMatch) {
    match.isAutoPlayed = false;
    // Counts only active signs, because inactive objects may remain in the layer.
    const auto signs = [this] {
        return std::ranges::count_if(Node("content/Shows/TextLayer").Children(),
                                     [](const auto& sign) { return sign->ActiveSelf(); });
    };
    ASSERT_EQ(match.Start(1), "");
    Run(0.5);
    EXPECT_EQ(signs(), 1) << "the sign that the player serves";
    Tap(Node("content/btnExist"));
    Tap(*Panels::Find(UIPopupTip::Info()).View()->Object().Find("content/buttons/confirm"));
    ASSERT_EQ(match.Start(1), "");
    Run(0.5);
    // The second match shows its own sign for the serve. One left over from the abandoned match
    // would make it two.
    EXPECT_EQ(signs(), 1);
}

TEST_F(HudTest, OpeningTheResultClosesTheHud) {
    StartIdle(0.5);
    EXPECT_EQ(panel.State(), UIState::Open);
    Tap(Node("content/btnExist"));
    EXPECT_TRUE(UIPopupTip::IsOpen());
    // The question is still open at this moment, so opening the result has to close two panels.
    UIResultScoreLv::Open();
    Run(0.5);
    EXPECT_TRUE(UIResultScoreLv::IsOpen());
    EXPECT_EQ(panel.State(), UIState::Close);
    // The result panel also closes the question whether to give up.
    EXPECT_FALSE(UIPopupTip::IsOpen());
}

TEST_F(HudTest, ShowsTheServeHintUntilTheServe) {
    StartIdle(0.5);
    EXPECT_FALSE(IsShown(ServeTips));  // the hint waits until the banner has disappeared
    Run(3.5);
    EXPECT_TRUE(IsShown(ServeTips));
    // The reference stays bound to the component, so the later checks read its current value. The
    // hand disappears by its alpha while the node remains.
    const auto& hand = *Node("content/Shows/fadeCom").Get<engine::CanvasGroup>();
    EXPECT_EQ(hand.alpha, 1);

    // Serves with a swipe on the court.
    engine::Input::Down({270, 250});
    // The steps between press, move and release spread the swipe over several frames, as with a
    // real finger.
    Run(0.05);
    engine::Input::Move({220, 400});
    Run(0.05);
    engine::Input::Up({200, 500});
    Run(1);
    EXPECT_TRUE(Logic().badmintonLogic.hasBeenServed);
    EXPECT_FALSE(IsShown(ServeTips));
    EXPECT_EQ(hand.alpha, 0);
    EXPECT_TRUE(IsShown(Gauge));
}

// The character hits the shuttle some time after the swipe.
TEST_F(HudTest, HandIsHiddenFromTheSwipeUntilTheHit) {
    StartIdle(4);
    const auto& hand = *Node("content/Shows/fadeCom").Get<engine::CanvasGroup>();
    // This is the player's waiting hit itself and not a copy. Writing to it simulates a swipe that
    // the character has not carried out yet.
    HitOp& swipe = Logic().actorMgr.GetHomeFieldActor()->hitMgr.waitToHit;
    swipe.shotType = ShotType::Drop_Far;
    Run(0.3);
    ASSERT_EQ(hand.alpha, 1) << "a swipe after the last rally is no serve";
    // Sets only the field. The same waiting swipe now counts as a serve, so the hand must
    // disappear.
    Logic().curState = GameState::SINGLE_NORMAL;
    Run(0.3);
    EXPECT_EQ(hand.alpha, 0);
    MatchHud::Current().FadeInServeTips(true);
    Run(0.3);
    EXPECT_EQ(hand.alpha, 0) << "the hint comes after the swipe that it asks for";
    // An empty hit means that no swipe is waiting any more. The hint requested before is still
    // wanted, so the hand returns without a new request.
    swipe = {};
    Run(0.3);
    EXPECT_EQ(hand.alpha, 1) << "the swipe has failed, so the player must swipe again";
}

TEST_F(HudTest, HandShowsASmashInDrillsWhenTheSmashRingLightsUp) {
    StartIdleDrill();
    const auto& visibility = *Node("content/Shows/fadeCom").Get<engine::CanvasGroup>();
    // In 15 seconds the hand must begin at least three swipes. At the start of each one the smash
    // ring must be lit and the hand fully visible.
    EXPECT_GT(CountSwipesOfHand(15,
                                [&] {
                                    EXPECT_TRUE(IsShown(Circle));
                                    EXPECT_EQ(visibility.alpha, 1);
                                }),
              2);
}

TEST_F(HudTest, HandShowsASmashInItsLessonWhenTheSmashRingLightsUp) {
    StartIdle(4);
    EXPECT_GT(CountSwipesOfHand(5), 2) << "before the serve, the hand swipes again and again";

    // Claims that this lesson is running and leaves the rest of the guide at its defaults.
    struct SmashGuide : MatchGuide {
        bool IsInGuide_5() const override { return true; }
    } guide;
    // The guide is a local object and is passed by its address. It therefore has to be replaced by
    // null before the test ends.
    MatchGuide::Use(&guide);
    MatchHud::Current().ChangeSlideType(SlideType::Smash, true);
    EXPECT_EQ(CountSwipesOfHand(5), 0) << "the player can't smash yet";
    const SwipeTiming& timing = Logic().actorMgr.GetHomeFieldActor()->swipeTiming;
    // Waits up to a minute for a shuttle that can be smashed. The loop ends in the step in which
    // the ring has been lit, so the next check can demand a swipe within 0.1 seconds.
    for (int frame = 0; frame < 60 * 60 && !timing.HasRingBeenLit(); ++frame) {
        // The automatic player is off as soon as a rally runs. It serves but doesn't return the
        // shuttle, so the marks stay up to the player.
        match.isAutoPlayed = !Logic().IsPlaying();  // only serves
        MatchHud::Current().ChangeSlideType(SlideType::Smash, true);
        Run(1 / 60.0);
    }
    Run(0.1);
    EXPECT_TRUE(IsHandSwiping()) << "the hand swipes as soon as the ring lights up";
    // The match stands still as long as this object lives. The hand has to go on swiping in spite
    // of that, because the player needs the demonstration while the guide waits.
    const PauseUtils::Pause pause = PauseUtils::PauseMatchAndTime();
    EXPECT_GT(CountSwipesOfHand(5), 2) << "the guide waits for the smash";
    MatchGuide::Use(nullptr);
}

// In bullet time, the ring of a shuttle that can only just be smashed is dark in every second logic
// frame.
TEST_F(HudTest, MarksDoNotFlickerInBulletTime) {
    StartIdle(4);
    SwipeTiming& timing = Logic().actorMgr.GetHomeFieldActor()->swipeTiming;
    // Returns whether the ring is lit and the arrow up would appear now without it.
    const auto canFlicker = [&] {
        const RVBadmintonLogic& shuttle = Logic().badmintonLogic;
        // Counts logic frames until the shuttle lands. The loop below looks for the one moment at
        // which this number equals the limit for the arrow up, since only there could the two
        // marks alternate.
        const int framesLeft = shuttle.predictionPoints.dropFarFrame - Logic().gameFrame;
        return shuttle.IsInBulletTime() && timing.Mark() == SwipeMark::Down &&
               framesLeft == SwipeTiming::EarliestBeforeLanding + SwipeTiming::ShortestReaction;
    };
    for (int frame = 0; frame < 60 * 60 && !canFlicker(); ++frame) {
        match.isAutoPlayed = !Logic().IsPlaying();  // only serves
        Run(1 / 60.0);
    }
    for (int frame = 0; frame < 6; ++frame) {
        // Makes the ring dark in frames 0, 2 and 4 and lit in 1, 3 and 5. The HUD must bridge
        // these gaps of one frame and show the circle throughout.
        timing.willHitBadly = frame % 2 == 0;
        Run(1 / 60.0);
        EXPECT_TRUE(IsShown(Circle)) << frame;
        EXPECT_FALSE(IsShown(UpMark)) << frame;
    }
    // Now the ring stays dark for six frames, so the HUD must give in. The bridging may only delay
    // the end of the mark, not prevent it.
    timing.willHitBadly = true;
    Run(0.1);
    EXPECT_FALSE(IsShown(Circle));
}

TEST_F(HudTest, HandStaysVisibleUntilTheFirstShuttleOfADrill) {
    StartIdleDrill();
    const auto& hand = *Node("content/Shows/fadeCom").Get<engine::CanvasGroup>();
    // Checks the hand before each step until the first shuttle is in play. The limit is 10
    // seconds, and the check after the loop tells a start from a timeout.
    for (int frame = 0; !Logic().IsPlaying() && frame < 60 * 10; ++frame) {
        ASSERT_EQ(hand.alpha, 1) << frame;
        Run(1 / 60.0);
    }
    EXPECT_TRUE(Logic().IsPlaying());
}

TEST_F(HudTest, AnimatedHandSwipesAsFarAsItsShotRequires) {
    StartIdle(3);
    // Returns the length of the path in pixels. The layout gives it in units of the canvas, but
    // SwipeHandler is asked about pixels here, so it must be converted for each screen size.
    const auto lengthFor = [&](SlideType tip) {
        MatchHud::Current().ChangeSlideType(tip, true);
        Run(0.1);
        const auto& way = *Node("content/Shows/fadeCom/handSwip/Way").Get<engine::Rectangle>();
        return way.sizeDelta.y * way.PixelsPerUnit();
    };
    const float minLength = BattleManager::GetInstance().tuning->swipConfig.minSwipeCMLength;
    for (const int width : {394, 540, 1080, 1440}) {
        // Keeps the ratio of 9 to 16 with whole numbers: a width of 394 gives a height of 700, and
        // 1080 gives 1920.
        engine::Screen::SetSize(width, width * 16 / 9);
        const float smash = lengthFor(SlideType::SmashHalfL);
        // Players copy the hand only roughly. Even a swipe that is a quarter too short must reach
        // the minimum.
        EXPECT_GE(smash * 0.75f, minLength) << "a shorter swipe would be a tap";
        EXPECT_LE(SwipeHandler::CalculateVelocityRate(smash, true), 0.15f)
            << "a stronger smash lands behind the near targets of drills";
        for (const auto& [tip, shot] : {std::pair{SlideType::Normal, ShotType::Drop_Far},
                                        std::pair{SlideType::Drop, ShotType::Drop_Near}}) {
            const float length = lengthFor(tip);
            // If the hand swipes 200 pixels, swipes of 150, 200 and 250 pixels must all result in
            // the same shot.
            for (const float error : {0.75f, 1.0f, 1.25f})
                EXPECT_EQ(SwipeHandler::CalculateShotType(length * error), shot)
                    << "the hand swipes " << length << " pixels, the player " << length * error;
        }
    }
}

TEST_F(HudTest, ServesThatFollowTheHandRoughlyLandInside) {
    StartIdle(4, 7);
    RVGameLogic& logic = Logic();
    const BadmintonBaseConfig& config = logic.gameData.baseConfig;
    const engine::Transform& way = Node("content/Shows/fadeCom/handSwip/Way").Transform();
    for (const bool isLeft : {false, true}) {
        for (const float error : {-10, 10}) {
            // The flag becomes the score: 0 for the right side and 1 for the left. READY then
            // prepares a new serve from that side.
            logic.statisticsMgr.homeCourtScore = isLeft;  // at odd scores, servers stand left
            logic.gameData.isHomeCourtServe = true;
            logic.SetState(GameState::READY);
            Run(1);
            // Turns the direction "up" by the rotation of the path to get the direction in which
            // the hand swipes. Straight up would be 90 degrees.
            const engine::Vector3 swipe = way.Rotation() * engine::Vector3(0, 1, 0);
            const float angle = std::atan2(swipe.y, swipe.x) * 180 / std::numbers::pi_v<float>;
            // Hands the serve to the match without a touch, so the angle is exactly 10 degrees off
            // and its strength is full.
            MatchCommand{.shotType = ShotType::Drop_Far, .angle = angle + error, .strength = 1}
                .Apply(BattleManager::GetInstance());
            for (int frame = 0; frame < 120 && !logic.badmintonLogic.hasBeenServed; ++frame)
                Run(1 / 60.0);
            // Computes the landing point from the hit itself, so the test needn't wait for the
            // flight, in which an opponent could return the shuttle.
            const Fix64_3 landing = PredictLanding(config, logic.badmintonLogic.lastHitInfo);
            EXPECT_TRUE(config.GetServeEffectBounds(true, isLeft).Contains(landing))
                << "the hand swipes at " << angle << " degrees, the player at " << angle + error;
        }
    }
}

// On a small screen, the path of a clear reaches up to the shuttle. Players who copy the hand would
// swipe too late if it appeared in the middle of a swipe.
TEST_F(HudTest, AnimatedHandAppearsInTimeAndDoesNotCoverTheShuttle) {
    engine::Screen::SetSize(394, 700);
    StartIdle(0, 2, MatchMode::Tower);  // this floor teaches clears
    const auto& ring = *Node(UpRing).Get<engine::Rectangle>();
    const auto& hand = *Node("content/Shows/fadeCom/handSwip/Way/Hand").Get<engine::Rectangle>();
    // A reference to the value and not a copy, so it follows the fading in the loop below.
    const float& visibility = Node("content/Shows/fadeCom").Get<engine::CanvasGroup>()->alpha;
    int shown = 0, covered = 0;
    for (int frame = 0; frame < 60 * 20; ++frame) {
        const bool wasHidden = visibility == 0;
        Run(1 / 60.0);
        // If the hand becomes visible in this step, it must still be at the start of its path.
        EXPECT_FALSE(wasHidden && visibility > 0 && hand.anchorMin.y > 0) << frame;
        if (!IsShown(UpMark) || visibility < 1) continue;
        ++shown;
        // Adds 1 if the middle of the ring lies inside the hand. Frames in which the mark is off
        // or the hand is not fully visible were skipped above.
        covered += hand.Contains(ring.ScreenRect().Center());
    }
    // Without this check, a hand that never appeared would pass as one that covers nothing.
    EXPECT_GT(shown, 0);
    EXPECT_EQ(covered, 0);
}

TEST_F(HudTest, IsHiddenAsSoonAsAStoryComesNext) {
    StartIdle();
    const auto& content = *Node("content").Get<engine::CanvasGroup>();
    const engine::Owner owner;
    // The turn is held by a local variable, so the request ends with this function. The banner for
    // the start of the match can then appear after it.
    const auto expectHidden = [&] {
        const auto story = Turns::Take(UIStory::Info().name, owner.GetLife());
        Run(1 / 60.0);
        EXPECT_EQ(content.alpha, 0);
    };
    expectHidden();
    Run(0.5);
    ASSERT_TRUE(UIIngamePopupTips::IsOpen());
    {
        // This request has to wait behind the banner. It ends with the block, so the story never
        // gets its turn here.
        const auto story = Turns::Take(UIStory::Info().name, owner.GetLife());
        Run(0.5);
        EXPECT_EQ(content.alpha, 1) << "the player first sees the banner";
    }
    Run(5);
    EXPECT_EQ(content.alpha, 1);
    MatchHud::Current().HideServeTips();
    MatchHud::Current().BoardCastScore(1, 0);
    Run(0.5);
    const auto story = Turns::Take(UIStory::Info().name, owner.GetLife());
    Run(0.5);
    EXPECT_EQ(content.alpha, 1) << "the player first sees the score";
    while (Node(Board).Transform().LocalScale().x > 0) Run(1 / 60.0);
    // One frame after the scoreboard has gone, the HUD must be hidden. This request is held until
    // the end of the test, so nothing else can come between.
    Run(1 / 60.0);
    EXPECT_EQ(content.alpha, 0);
}

TEST_F(HudTest, ReportsAServeIntoTheWrongField) {
    StartIdle(3);
    engine::Input::Down({270, 250});
    Run(0.2);
    engine::Input::Up({330, 500});  // serves to the wrong side of the court
    // Waits up to 6 seconds for the shuttle to land and stops in the first frame with the sign,
    // before it can disappear again.
    for (int frame = 0; frame < 60 * 6 && !HasSign("没进框"); ++frame) Run(1 / 60.0);
    EXPECT_TRUE(HasSign("没进框"));
    Run(1);
    // The fault gives the point to the opponent.
    EXPECT_EQ(Score(), "0:1");
}

TEST_F(HudTest, ExplainsWhyASmashMissed) {
    StartIdle(3);
    // The reason is reported directly, so no smash has to be played and missed.
    Dispatch(EventsDef::ON_SWIPE_FAIL, LostBy::EarlySmash);
    EXPECT_TRUE(HasSign("扣早了"));
    // The opponent's hit separates the two mistakes, so the second one belongs to a new shuttle.
    match.OnShuttleHit({.hitActorID = Logic().actorMgr.GetAwayFieldActor()->id});
    Dispatch(EventsDef::ON_SWIPE_FAIL, LostBy::LowSmash);
    EXPECT_TRUE(HasSign("球太低了"));
    EXPECT_FALSE(HasSign("扣早了")) << "the new sign replaces it";

    // Puts the player near the side of the court. The signs must not run over the right edge of
    // the screen there, which is at 540 pixels; one more is allowed for rounding.
    Logic().actorMgr.GetHomeFieldActor()->props.position.x = 3;
    Run(0.5);
    EXPECT_TRUE(HasSign("球太低了"));
    for (const auto& sign : Node("content/Shows/TextLayer").Children())
        EXPECT_LE(sign->Get<engine::Rectangle>()->ScreenRect().Right(), 541) << "at the side line";
}

TEST_F(HudTest, TheScoreBoardNamesMistakesInTheWordsOfTheSigns) {
    StartIdle(3);
    TipView& signs = *Node("content/Shows/TextLayer").Get<TipView>();
    // Makes a copy of the sign's template, so the loop can fill it without showing the mistakes in
    // a match.
    auto& sign = *signs.tipItem->Instantiate(&signs.Object()).Get<TipsItem>();
    // Goes through the numeric values from Serve up to Chance, which is left out. This needs
    // values without gaps in between. A mistake added between the two is then tested as well.
    for (LostBy mistake = LostBy::Serve; mistake != LostBy::Chance;
         mistake = static_cast<LostBy>(static_cast<int>(mistake) + 1)) {
        sign.SetImg(SignOf(mistake));
        EXPECT_TRUE(sign.Object().ActiveSelf());
        EXPECT_EQ(sign.tipText->text, DefeatTextsFor(mistake).mistake);
    }
}

TEST_F(HudTest, IgnoresHintsOfTheMatchDuringALesson) {
    StartIdle(3);
    const auto& hand = *Node("content/Shows/fadeCom").Get<engine::CanvasGroup>();
    MatchHud& hud = MatchHud::Current();
    // From here on a lesson controls the HUD. Requests with false come from the match and are
    // ignored, while those with true are obeyed.
    hud.OnGuideShow();
    EXPECT_FALSE(IsShown(Bar));
    hud.FadeOutServeTips(false);
    Run(0.5);
    EXPECT_EQ(hand.alpha, 1);
    hud.FadeOutServeTips(true);
    Run(0.5);
    EXPECT_EQ(hand.alpha, 0);
    hud.OnGuideHide();
    EXPECT_TRUE(IsShown(Bar));
}

TEST_F(HudTest, LeavingALessonWithoutPointsCountsAsDefeat) {
    constexpr int FloorWithLesson = 2;
    StartIdle(4, FloorWithLesson, MatchMode::Tower);
    EXPECT_FALSE(IsShown(Bar));
    MatchHud::Current().OnGuideHide();  // as at the end of the lesson
    EXPECT_TRUE(IsShown(Bar));
    EXPECT_FALSE(IsShown(HomeScore)) << "lessons have no score";
    EXPECT_FALSE(IsShown("content/Shows/uiInGame/away/score"));
    EXPECT_TRUE(IsShown("content/Shows/uiInGame/away"));
    Tap(Node("content/btnExist"));
    // Finds the button by its exported name, so this works wherever it is placed in the dialog.
    Tap(*Panels::Find(UIPopupTip::Info())
             .View()
             ->Object()
             .Get<UIViewProperties>()
             ->GetExportGameObject("confirm"));
    EXPECT_FALSE(BattleManager::GetInstance().isInBattle);
    // There was no score to compare, yet leaving must still be reported as a defeat.
    EXPECT_EQ(BattleManager::GetInstance().Report().result, MatchResult::Lose);
    // Starts an ordinary match after the lesson. The score that the lesson had hidden must be
    // back.
    StartIdle(4);
    EXPECT_TRUE(IsShown(Bar));
    EXPECT_TRUE(IsShown(HomeScore));
    EXPECT_TRUE(IsShown("content/btnExist"));
}

TEST_F(HudTest, ShowsHintsThatWereRequestedBeforeOpening) {
    MatchHud& hud = MatchHud::Current();
    // No match has been started yet, so these requests must be remembered until the panel opens.
    hud.FadeInServeTips(false);
    hud.UpdateHpRate(true, 1, 2, true);  // has no effect, because the panel is not loaded yet
    hud.ShowServeTips();
    // Runs for no additional time, so the hint must be there as soon as the match has started.
    StartIdle();
    EXPECT_TRUE(IsShown(ServeTips));
}

TEST_F(HudTest, StrengthGaugeDisappearsIfThePlayerTakesAServeBack) {
    StartIdle(4);
    engine::Input::Down({270, 250});
    // The finger goes 200 pixels up and comes back to 1 pixel above its start. The gauge stays as
    // long as the finger is down, even though the swipe has nearly vanished.
    for (const float y : {450, 251}) {
        engine::Input::Move({270, y});
        Run(0.1);
        EXPECT_TRUE(IsShown(Gauge));
    }
    // Released here, the swipe is only 1 pixel long and doesn't count as a serve.
    engine::Input::Up({270, 251});
    Run(0.1);
    EXPECT_FALSE(Logic().badmintonLogic.hasBeenServed);
    EXPECT_FALSE(IsShown(Gauge));
}

TEST_F(HudTest, StrengthGaugeDisappearsAfterEachShuttleOfADrill) {
    StartIdleDrill();
    match.isAutoPlayed = true;
    // Waits for the next rally and then for its end. It has to be called between two rallies, or
    // the first check would look at one that is already under way.
    const auto playRally = [&] {
        while (!Logic().IsPlaying()) Run(1 / 60.0);
        EXPECT_TRUE(IsShown(Gauge));
        while (Logic().IsPlaying()) Run(1 / 60.0);
        EXPECT_FALSE(IsShown(Gauge));
    };
    playRally();
    Logic().gameFrame = 1'000'000;  // the time of the drill is over after the next shuttle
    playRally();
    // The second call covers the last shuttle, after which no further rally begins that could
    // reset the gauge.
    EXPECT_EQ(Logic().curState, GameState::ALL_FINISH);
}

TEST_F(HudTest, StrengthGaugeIgnoresSwipesAfterAPoint) {
    StartIdle(4);
    engine::Input::Down({270, 250});
    // The finger stays down while the state changes. The same swipe shows the gauge in READY and
    // must hide it once the point is over, although the finger goes on moving.
    for (const auto& [state, y] :
         {std::pair{GameState::READY, 400.f}, {GameState::SINGLE_FINISH, 450.f}}) {
        Logic().curState = state;
        engine::Input::Move({270, y});
        Run(1 / 60.0);
        EXPECT_EQ(IsShown(Gauge), state == GameState::READY);
    }
}

TEST_F(HudTest, StrengthGaugeHasTheColorOfTheStrength) {
    StartIdle();
    const SceneObject& bar = Node("content/Shows/hitStrength/layer/progress/value/progress1");
    const engine::Color red{0xF2 / 255.f, 0x54 / 255.f, 0x5B / 255.f},
        orange{1, 0x9F / 255.f, 0x4A / 255.f}, yellow{1, 0xD1 / 255.f, 0x66 / 255.f},
        green{0x4C / 255.f, 0xC3 / 255.f, 0x8A / 255.f};
    // The bar is filled by the strength but at most completely, so 1.3 gives 1. The limit itself
    // belongs to the stronger colour: 0.5 is orange and 0.49 is yellow.
    const std::tuple<float, float, engine::Color> cases[] = {
        {1.3f, 1.0f, red}, {0.5f, 0.5f, orange}, {0.49f, 0.49f, yellow}, {0.2f, 0.2f, green}};
    for (const auto& [strength, fill, color] : cases) {
        SCOPED_TRACE(strength);
        HitInfo& hit = Logic().badmintonLogic.lastHitInfo;
        hit.velocity.y = 1;  // the shuttle flies
        hit.strengthRateShow = Fix64(strength);
        Run(1 / 60.0);
        const engine::Image& image = *bar.Get<engine::Image>();
        EXPECT_NEAR(image.fillAmount, fill, 1e-4f);
        // Green alone tells the four colours apart. The closest values are 0xD1 and 0xC3, about
        // 0.055 apart, which is well above the tolerance.
        EXPECT_NEAR(image.color.g, color.g, 0.01f);
        EXPECT_NEAR(image.color.b, color.b, 0.01f);
    }
}

TEST_F(HudTest, ShowsTheRingWhileASmashIsPossible) {
    ASSERT_EQ(match.Start(9), "");
    Run(0.1);
    const auto& ring = *Node(Circle).Get<engine::Image>();
    // Remembers the usual picture of the ring. The burst after a smash borrows the same image and
    // must put this picture back, or the next ring would look like a burst.
    const auto swipeRing = ring.ActiveSprite();
    Hit(true, ShotType::Fly_Smash);
    EXPECT_TRUE(IsShown(Circle));
    EXPECT_NE(ring.ActiveSprite(), swipeRing) << "the burst looks as if the player had to swipe";
    Run(0.4);
    EXPECT_FALSE(IsShown(Circle));
    EXPECT_EQ(ring.ActiveSprite(), swipeRing);

    // In some matches, the player can smash no clear or no serve. Serves fly near a side line.
    std::set<ShotType> smashable, smashedAside;
    const auto isComplete = [&] {
        return smashable.contains(ShotType::Drop_Far) && !smashedAside.empty();
    };
    // Tries up to ten seeds, and stops as soon as a clear could be smashed and an arrow has
    // pointed to the side.
    for (match.seed = 1; match.seed <= 10 && !isComplete(); ++match.seed) {
        ASSERT_EQ(match.Start(9), "");
        Run(0.1);
        // Far enough in the past that the tolerance below can't apply before the ring has been lit
        // once.
        int lastLit = -100;
        // The step is in the head of the loop, so each pass compares the match and the HUD after
        // the same step.
        for (int frame = 0; frame < 60 * 600 && !match.IsOver(); ++frame, Run(1 / 60.0)) {
            const bool isLit = Logic().actorMgr.GetHomeFieldActor()->swipeTiming.IsSmashRingLit() &&
                               !Logic().badmintonLogic.isNetInTheWay;
            if (isLit) lastLit = frame;
            // In bullet time, the ring goes out a little later: see MarksDoNotFlickerInBulletTime.
            const bool canStay = Logic().badmintonLogic.IsInBulletTime() && frame <= lastLit + 3;
            ASSERT_TRUE(IsShown(Circle) == isLit || canStay) << frame;
            const ShotType shot = Logic().badmintonLogic.lastHitInfo.shotType;
            if (isLit) smashable.insert(shot);
            // An arrow turned by more than one degree points to the side instead of straight down.
            const bool isAside = std::abs(Node(DownArrow).Transform().LocalEuler().z) > 1;
            if (IsShown(DownArrow) && isAside) smashedAside.insert(shot);
        }
    }
    EXPECT_THAT(smashable, testing::Contains(ShotType::Drop_Far));
    // Must match exactly, so an arrow to the side after another kind of shot would fail.
    EXPECT_THAT(smashedAside, testing::ElementsAre(ShotType::Serve));
}

// While a smash and a clear are both in time, the player can choose. The mark for the smash must
// stay the clearer one, and nothing may jump when its time is over. Players who never smash wait
// for the arrow up and then for the ring to close, so the ring must not open again.
TEST_F(HudTest, ShowsASmallArrowUpWhileTheSmashRingIsLit) {
    Configs::SkillEffect jumpSmash;  // with this skill, the ring opens before the arrow up appears
    jumpSmash.EffectType = {static_cast<int>(SkillEffectType::FlySmash)};
    ASSERT_EQ(match.Start(8), "");
    const auto scaleOf = [&](const char* node) { return Node(node).Transform().LocalScale().x; };
    // Treats the two rings as one, because the player sees one ring that goes on closing when the
    // marks change.
    const auto ringScale = [&] { return scaleOf(IsShown(UpRing) ? UpRing : Circle); };
    // The closing animation has to last as long as the timing assumes, or the ring would close too
    // early or too late.
    EXPECT_FLOAT_EQ(Node(UpRing).Get<engine::Animator>()->ClipLength("CloseIn"),
                    static_cast<float>(SwipeTiming::LongestRingSeconds));
    int choices = 0, changes = 0;
    for (int frame = 0; frame < 60 * 600 && !match.IsOver(); ++frame) {
        match.isAutoPlayed = !Logic().IsPlaying();  // only serves
        auto& skills = Logic().actorMgr.GetHomeFieldActor()->actorInfo.skillEffectList;
        // The first change happens without the skill and the next one with it, so both orders in
        // which the marks can appear are tested.
        if (changes == 1) skills = {&jumpSmash};
        const bool wasUp = IsShown(UpMark), wasSmash = IsShown(Circle);
        const bool wasChoice = wasUp && wasSmash;
        // These sizes are taken before the step, so that a jump within this one frame can be seen.
        const float ring = ringScale(), arrow = scaleOf(UpArrow);
        Run(1 / 60.0);
        if (IsShown(UpMark) && (wasUp || wasSmash)) {
            // While the arrow up is already visible, the ring may only close. In the frame in
            // which the arrow appears, the ring may still grow by up to 0.05.
            const float opening = wasUp ? 0.001f : 0.05f;  // it may open until the arrow appears
            EXPECT_LE(ringScale(), ring + opening);
        }
        if (IsShown(Circle) && IsShown(UpMark)) {
            ++choices;
            // The smash has the ring and the full arrow. The clear only gets a small arrow without
            // a ring of its own.
            EXPECT_TRUE(IsShown(DownArrow) && !IsShown(UpRing));
            EXPECT_LT(scaleOf(UpArrow), 0.8f);
        } else if (wasChoice) {
            ++changes;
            EXPECT_TRUE(IsShown(UpArrow) && IsShown(UpRing));
            // The time for the smash ended in this step. The other ring takes over at nearly the
            // same size, and the small arrow starts to grow from where it was.
            EXPECT_NEAR(ringScale(), ring, 0.1f);
            EXPECT_NEAR(scaleOf(UpArrow), arrow, 0.1f);
            Run(0.2);
            EXPECT_EQ(scaleOf(UpArrow), 1);
        }
    }
    EXPECT_GT(changes, 1);
    // On average, a choice has to last more than 10 frames, or a sixth of a second.
    EXPECT_GT(choices, 10 * changes) << "players need time to see the arrow";
}

// Exhausted players have no bullet time, and here the shuttle lands after 0.6 seconds.
TEST_F(HudTest, RingIsNearlyClosedIfAnExhaustedPlayerHasLittleTime) {
    StartIdle(4);
    Actor& player = *Logic().actorMgr.GetHomeFieldActor();
    RVBadmintonLogic& shuttle = Logic().badmintonLogic;
    for (const bool isExhausted : {false, true}) {
        for (int frame = 0; frame < 60 * 60 && !IsShown(UpRing); ++frame) {
            match.isAutoPlayed = !Logic().IsPlaying();  // only serves
            // Written again before each step, like the flag below, so that the logic can't restore
            // it for longer than one step.
            if (isExhausted) player.props.hp = 0;
            player.swipeTiming.willHitBadly = true;  // so the smash ring stays dark
            // While the opponent is hitting, the landing is kept 30 logic frames ahead. Little
            // time is then left when the player's turn begins.
            if (player.IsOpponentHitting())
                shuttle.predictionPoints.dropFarFrame = Logic().gameFrame + 30;
            Run(1 / 60.0);
        }
        ASSERT_TRUE(IsShown(UpRing));
        // The ring begins above its normal size if there is enough time. Only for the exhausted
        // player may it appear already smaller than 1.
        EXPECT_EQ(Node(UpRing).Transform().LocalScale().x < 1, isExhausted);
        // Lets this shuttle finish, so that the second round waits for a new ring.
        Run(2);
    }
}

TEST_F(HudTest, ShowsHowARallyEndedUntilTheNextOne) {
    StartIdle(0.1);
    const std::string tips = "content/Shows/belowBoard/singleFinishTips";
    const std::tuple<EndReasonType, bool, bool> cases[] = {
        {EndReasonType::NormalScore, false, false},
        {EndReasonType::OutOfBounds, true, false},
        {EndReasonType::SelfNet, false, true},
        {EndReasonType::OpponentNet, false, true}};
    for (const auto& [reason, isOut, isNet] : cases) {
        SCOPED_TRACE(static_cast<int>(reason));
        FinishState state;
        state.endReason = reason;
        // A point far beyond the side of the court. It forces the hint for a shuttle that is out
        // against the edge of the screen.
        Logic().badmintonLogic.predictionPoints.fallPoint = {Fix64(30), Fix64(0), Fix64(6)};
        MatchHud::Current().OnSingleEnd(state);
        EXPECT_EQ(IsShown(tips), isOut || isNet);
        EXPECT_EQ(IsShown(tips + "/outTips"), isOut);
        EXPECT_EQ(IsShown(tips + "/inTips"), isNet);
        // The hint shows where the shuttle has landed, or who has hit the net. Its position is
        // limited to the part of the screen below the scoreboard.
        if (isOut || isNet) {
            const auto rect = [&](const std::string& path) {
                return Node(path).Get<engine::Rectangle>()->ScreenRect();
            };
            if (isNet) {
                // SelfNet stands for the player and OpponentNet for the other side, so the
                // comparison selects who hit the net.
                const Actor& hitter = *Logic().actorMgr.GetActor(reason == EndReasonType::SelfNet);
                const engine::Vector3 feet =
                    engine::Camera::Main()->WorldToScreen(engine::Vector3(hitter.props.position));
                EXPECT_NEAR(rect(tips).Center().x, feet.x, 10);
                // The hint stands 100 to 200 pixels above the feet of that player.
                EXPECT_NEAR(rect(tips).y, feet.y + 150, 50);
            } else {
                EXPECT_NEAR(rect(tips).Right(), 540, 1);
            }
            // The scoreboard is hidden by its scale and would have no size to measure. It is
            // enlarged only to find its lower edge.
            Node(Board).Transform().SetLocalScale({1, 1, 1});
            EXPECT_LT(rect(tips).Top(), rect(Board).y);
        }
    }
    Dispatch(EventsDef::ON_GAME_STATE_READY);
    EXPECT_FALSE(IsShown(tips));

    // When the match ends, the hints disappear. Only the score stays until the result panel opens.
    Logic().badmintonLogic.lastHitInfo.velocity.y = 1;  // the shuttle flies
    // The gauge reads the shuttle once per frame, so it needs one step to appear before the match
    // ends.
    Run(1 / 60.0);
    FinishState state;
    state.endReason = EndReasonType::OutOfBounds;
    MatchHud::Current().OnSingleEnd(state);
    EXPECT_TRUE(IsShown(tips) && IsShown(Gauge));
    // Ends the match directly. Hints and gauge must go at once, without another step.
    BattleManager::GetInstance().OnGameFinish();
    EXPECT_FALSE(IsShown(tips) || IsShown(Gauge));
    EXPECT_TRUE(UIGameTips::IsOpen());
}

TEST_F(HudTest, StaminaBarChangesColourAtItsLimits) {
    ASSERT_EQ(match.Start(1), "");
    UIInGameItem& item = *Node("content/Shows/uiInGame/home").Get<UIInGameItem>();
    const engine::Image& fill = *item.hpBar->fill->Object().Get<engine::Image>();
    // Exactly 20 percent is still orange and 19 is red with the warning effect. A maximum of 0
    // must count as low instead of leading to a division by zero.
    const std::tuple<float, float, engine::Color, bool> cases[] = {
        {90, 100, item.green, false},  {59, 100, item.yellow, false}, {39, 100, item.orange, false},
        {20, 100, item.orange, false}, {19, 100, item.red, true},     {30, 0, item.red, true}};
    for (const auto& [hp, maximum, color, isLow] : cases) {
        SCOPED_TRACE(fmt::format("{} of {}", hp, maximum));
        item.UpdateHp(hp, maximum, false);
        EXPECT_EQ(fill.color, color);
        EXPECT_EQ(item.hpEff->ActiveSelf(), isLow);
    }
    // The text still comes from the last case, 30 of 0.
    EXPECT_EQ(item.progressText->text, "30 / 0 ");
    // Starts with both bars full. After the drop to 50, the bar behind follows slowly: 0.25
    // seconds later it has gone from 1 to 0.9, a fifth of the way to 0.5.
    item.UpdateHp(100, 100, true);
    item.UpdateHp(50, 100, false);
    item.UpdateTime(0.25f);
    EXPECT_NEAR(item.hpBgBar->value, 0.9f, 1e-5f);
}

// The panel lists the effects of the drink. It must not list the effects of other equipment.
TEST_F(HudTest, ShowsTheDrinkBeforeTheNextServe) {
    ASSERT_EQ(match.Start(1), "");
    Actor& player = *Logic().actorMgr.GetHomeFieldActor();
    player.actorInfo.wearEquipDic[Configs::EquipPart::Bottle] = 32001;
    Run(1);
    Dispatch(EventsDef::ON_DRINK_TRIGGER_SKILL, &player, 50101, 2);
    IUIViewBehaviour& drink = Panels::Find(UIGameDrink::Info());
    // The serve can be marked by the sign or by the aid on the court. Neither may appear while the
    // player has to wait.
    const auto isServeMarked = [&] {
        return HasSign("发球") || SceneObject::FindActive("serveAssist(Clone)");
    };
    int waits = 0;  // frames in which the scene waits for the coach's banner
    for (int frame = 0; frame < 60 * 60 && drink.State() != UIState::Open; ++frame) {
        const GameState previous = Logic().curState;
        Run(1 / 60.0);
        // True only in the step in which a rally ends. The coach's skill is activated at that
        // moment, so its banner comes before the drink.
        if (previous != GameState::SINGLE_FINISH && Logic().curState == GameState::SINGLE_FINISH)
            Dispatch(EventsDef::ON_SKILL_ACTIVE, 10101);
        if (!Logic().IsPause()) continue;
        ++waits;
        ASSERT_FALSE(isServeMarked()) << "the player can't serve yet";
    }
    ASSERT_EQ(drink.State(), UIState::Open);
    // The last checks expect the marks for the player's own serve, so they only hold if the player
    // serves next.
    ASSERT_TRUE(Logic().gameData.isHomeCourtServe);
    // More than half a second of waiting shows that the coach's banner really came first.
    EXPECT_GT(waits, 30);
    match.isAutoPlayed = false;
    const auto findNode = [&](std::string_view path) {
        return drink.View()->Object().Find("content/NodeFeature/" + std::string(path));
    };
    const auto count = [&] { return findNode("Uses/TxtCurNum")->Get<engine::Text>()->text; };
    const auto& views = match.View()->actorViewMgr;
    EXPECT_EQ(views.GetHomeView()->AnimationName(), "Drink");
    EXPECT_EQ(views.GetHomeView()->Animations().GetWeight("Drink"), 1) << "without a blend";
    EXPECT_EQ(views.GetAwayView()->AnimationName(), "WipeSweat");
    // The opponent of the side that doesn't serve is the server, whose hand normally holds the
    // shuttle.
    ActorView& server = *views.GetOpponentView(!Logic().gameData.isHomeCourtServe);
    const SceneObject& held = *server.RoleShowCtrl()->badmintonView;
    EXPECT_FALSE(held.ActiveSelf()) << "the hands hold the drink";
    EXPECT_FALSE(isServeMarked());
    EXPECT_EQ(count(), "3");
    Run(0.5);
    EXPECT_TRUE(findNode("RImgRT")->Get<engine::RawImage>()->texture);
    EXPECT_EQ(findNode("NodeEffect")->GetAllInChildren<engine::Text>().size(), 1u);
    EXPECT_TRUE(Logic().IsPause());
    Run(0.5);
    // The counter goes from 3 to 2 within the first second. The panel closes by itself 0.7 seconds
    // later.
    EXPECT_EQ(count(), "2");
    Run(0.7);
    EXPECT_EQ(drink.State(), UIState::Close);
    EXPECT_FALSE(Logic().IsPause());
    // Both the animation and the shuttle in the hand must return to the serve when the drink is
    // over.
    EXPECT_EQ(views.GetHomeView()->AnimationName(),
              Logic().gameData.isHomeCourtServe ? "ServeWait" : "ReceiveWait");
    EXPECT_TRUE(held.ActiveSelf());
    EXPECT_TRUE(HasSign("发球"));
    EXPECT_TRUE(SceneObject::FindActive("serveAssist(Clone)"));
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

// Two coaches support the player.
class CoachHudTest : public HudTest {
  protected:
    CoachHudTest() {
        CoachsData& coaches = *PlayerDatas::GetInstance().coachData;
        // Slot 2 has coach 0 and stays empty. The HUD closes the gap, so the two coaches appear at
        // places 1 and 2 and place 3 is hidden.
        for (const auto& [slot, coach] : {std::pair(1, 1001), {2, 0}, {3, 1002}}) {
            coaches.slotData[slot].coachId = coach;
            coaches.coachData[coach].star = 1;
        }
        // The coaches must be in their slots before the match starts, because the HUD shows them
        // from the start.
        StartIdle(0.1);
    }
    // Returns the place of a node of the coach display on the screen, so tests can compare
    // positions independently of the layout.
    engine::Rect At(const char* node) {
        return Node(part + node).Get<engine::Rectangle>()->ScreenRect();
    }

    const std::string part = "content/coachSkill/";
};

TEST_F(CoachHudTest, TappingACoachDescribesTheirSkill) {
    EXPECT_TRUE(IsShown(part + "Coaches/2"));
    EXPECT_FALSE(IsShown(part + "Coaches/3"));
    EXPECT_FALSE(IsShown(part + "Bubble"));
    Tap(Node(part + "Coaches/1"));
    EXPECT_TRUE(IsShown(part + "Bubble"));
    // The tip of the bubble must point to the coach who was tapped.
    EXPECT_NEAR(At("Bubble/Tip").Center().x, At("Coaches/1").Center().x, 1);
    EXPECT_LT(At("Bubble/Ground").Top(), At("Coaches/1").y) << "the description covers no coach";
    EXPECT_EQ(Text(part + "Bubble/Name"), SkillManager::Get(10101)->Name);
    // Any click closes the description, wherever it lands.
    Dispatch(EventsDef::ON_CLICK_ANY);
    EXPECT_FALSE(IsShown(part + "Bubble"));
    Run(4);  // until the start of the match is over
    MatchHud::Current().BoardCastScore(1, 0);
    Run(0.5);
    EXPECT_FALSE(IsShown(part + "Coaches/1")) << "the scoreboard is in front";
    Run(2);
    EXPECT_TRUE(IsShown(part + "Coaches/1"));
}

TEST_F(CoachHudTest, ShowsBannersOneAfterAnother) {
    // The banner for a coach's skill waits until the start of the match and the serve hint are
    // over.
    Dispatch(EventsDef::ON_SKILL_ACTIVE, 10301);
    Run(4);
    EXPECT_TRUE(IsShown(ServeTips));
    EXPECT_FALSE(IsShown(part + "Banner"));
    MatchHud::Current().HideServeTips();
    Run(0.3);
    EXPECT_TRUE(IsShown(part + "Banner"));
    EXPECT_FALSE(IsShown(part + "Banner/Talk"));
    // The band is still growing from the left and hasn't reached the place of the text.
    EXPECT_LT(At("Banner/Band").Right(), At("Banner/Talk").x) << "there is no text to frame yet";
    Run(0.5);
    EXPECT_TRUE(IsShown(part + "Banner/Talk"));
    EXPECT_GT(At("Banner/Band").Right(), At("Banner/Talk").Right());
    Run(3);
    KillBanner::Current().ShowKill(50, 0);
    MatchHud::Current().BoardCastScore(1, 0);
    // Each coach speaks only once per match, even if the same skill is activated again, like 10101
    // here.
    for (const int skill : {10301, 10101, 10201, 1, 10101})
        Dispatch(EventsDef::ON_SKILL_ACTIVE, skill);
    // Looks after 0.1, 1.3 and 3 seconds. Until then the banner for the smash and the scoreboard
    // have the screen, and the coaches wait.
    for (const double seconds : {0.1, 1.2, 1.7}) {
        Run(seconds);
        EXPECT_FALSE(IsShown(part + "Banner"));
    }
    Run(0.3);
    const auto isSpeaking = [&](int coach) {
        // The sentences of a coach are separated by bars. With a bar added at both ends, "a|b"
        // becomes "|a|b|", so only a complete sentence can match and not a part of one.
        const std::string sentences = "|" + CoachManager::Get(coach)->SkillTriggerTalk + "|";
        return IsShown(part + "Banner/Talk") &&
               sentences.find("|" + Text(part + "Banner/Talk/Text") + "|") != std::string::npos;
    };
    Run(1);
    EXPECT_TRUE(isSpeaking(1001));
    Run(2);
    EXPECT_TRUE(isSpeaking(1002));
    Run(1.4);
    EXPECT_LT(Node(part + "Banner").Get<engine::CanvasGroup>()->alpha, 1);
    EXPECT_TRUE(isSpeaking(1002)) << "the text disappears together with its box";
    // While this banner disappears, another one is requested, and the match ends.
    Dispatch(EventsDef::ON_SKILL_ACTIVE, 10401);
    Dispatch(EventsDef::ON_BATTLE_END);
    EXPECT_TRUE(IsShown(part + "Banner")) << "a banner is not cut off";
    // The banner that was visible has ended normally, and the one requested last must not follow
    // it.
    Run(1);
    EXPECT_FALSE(IsShown(part + "Banner"));
}

TEST_F(CoachHudTest, DropsABannerThatHasToWaitUntilTheNextPoint) {
    Dispatch(EventsDef::ON_SKILL_ACTIVE, 10601);
    Run(4);
    EXPECT_TRUE(IsShown(ServeTips));
    // The point ends while the request still waits behind the hint. This drops it, so it can't
    // appear when the hint goes.
    Dispatch(EventsDef::ON_SINGLE_FINISH);
    MatchHud::Current().HideServeTips();
    Run(0.5);
    EXPECT_FALSE(IsShown(part + "Banner")) << "the scores are no longer equal";
    // A dropped banner doesn't count as spoken, so the same skill may show it now.
    Dispatch(EventsDef::ON_SKILL_ACTIVE, 10601);
    Run(0.5);
    EXPECT_TRUE(IsShown(part + "Banner"));
}

TEST_F(HudTest, DrillShowsHitsAndRemainingTime) {
    match.mode = MatchMode::Training;
    ASSERT_EQ(match.Start(1001), "");
    Run(0.1);
    const std::string part = "content/Shows/specialty/";
    // The cast to a reference throws if the match is not a drill, so a wrong mode can't go
    // unnoticed.
    auto& drill = dynamic_cast<RVSpecializedTrainingLogic&>(Logic());
    EXPECT_EQ(Text(part + "Time"), fmt::format("倒计时：{}", drill.conf.LimitedTime));
    // Exactly the number of hits for the first star. It must be reached now, and the bar is filled
    // by one third.
    drill.hitNum = drill.conf.StarCondition[0];
    Dispatch(EventsDef::ON_SPECIALTY_SCORE_CHANGE);
    EXPECT_EQ(Text(part + "Hits"), fmt::format("扣杀计数：{}", drill.hitNum));
    EXPECT_TRUE(IsShown(part + "Bar/1/Done"));
    EXPECT_FALSE(IsShown(part + "Bar/2/Done"));
    EXPECT_NEAR(Node(part + "Bar/Fill").Get<engine::Image>()->fillAmount, 1 / 3.0f, 1e-4f);

    Dispatch(EventsDef::ON_SPECIALTY_GET_SCORE);
    const SceneObject& plusOnes = Node("content/Shows/addText");
    // The second child is the copy that was made for this hit. It is switched off after its
    // animation and not destroyed.
    ASSERT_EQ(plusOnes.ChildCount(), 2);
    EXPECT_TRUE(plusOnes.Child(1).ActiveSelf());
    Run(1.1);
    EXPECT_FALSE(plusOnes.Child(1).ActiveSelf());
    Dispatch(EventsDef::ON_SPECIALTY_GET_SCORE);
    EXPECT_EQ(plusOnes.ChildCount(), 2) << "the first copy is used again";
}

TEST(UIGameSpecialtyTest, FillsAThirdOfTheBarForEachStar) {
    // The steps 10, 20 and 30 take a third of the bar each. 5 hits are half of the first third, or
    // 1/6, and 15 are one and a half thirds, or 0.5. More than 30 hits leave the bar full.
    for (const auto& [hits, fill] :
         {std::pair(0, 0.0f), {5, 1 / 6.0f}, {15, 0.5f}, {30, 1.0f}, {35, 1.0f}})
        EXPECT_NEAR(UIGameSpecialty::Progress(hits, {10, 20, 30}), fill, 1e-5f) << hits;
}

TEST_F(HudTest, ComparesAttributesWithTheOpponents) {
    // No match is started here, so the test has to load the tables itself.
    ASSERT_EQ(LoadContent(), "");
    SceneObject& object = SceneObject::Create("Row");
    auto& row = object.AddComponent<UIMatchVSTipItem>();
    // Creates a text below the row and binds it to the given field, since this row is built by
    // hand.
    const auto add = [&](engine::Ref<engine::Text>& text) {
        text = &SceneObject::Create("Text", &object).AddComponent<engine::Text>();
    };
    for (auto* text : {&row.vsName, &row.leftValueText, &row.rightValueText, &row.leftTitleText,
                       &row.rightTitleText})
        add(*text);
    row.leftImg = &SceneObject::Create("Image", &object).AddComponent<engine::Image>();
    // Only the colour for the bigger value contains red, so the red channel tells which one was
    // chosen.
    row.biggerColor = {1, 0, 0};
    row.smallerColor = {0, 1, 0};
    ActorInfoProp& own = PlayerDatas::GetInstance().actorData->attribute;
    using enum Configs::Attribute;
    own[AttributeStamina] = 1200;
    own[AttributeMoveRatio] = 15;
    own[AttributePowerRatio] = 5;
    // Stamina is shown as it is. The move ratio is added to 100, so 15 becomes 115, and the power
    // ratio also gets a percent sign. Equal values don't count as bigger.
    const std::tuple<Configs::Attribute, int, const char*, const char*, bool> cases[] = {
        {AttributeStamina, 1300, "1200", "1300", false},
        {AttributeMoveRatio, 10, "115", "110", true},
        {AttributePowerRatio, 5, "105%", "105%", false}};
    for (const auto& [attribute, other, left, right, isBigger] : cases) {
        row.ShowData(attribute, other);
        EXPECT_EQ(row.leftValueText->text, left);
        EXPECT_EQ(row.rightValueText->text, right);
        EXPECT_EQ(row.leftImg->color.r, isBigger);
    }
}

}  // namespace
