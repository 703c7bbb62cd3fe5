/*
 * Plays simulated matches with their real content and compares what the views, the HUD and the
 * sounds show with the state of the game logic. Some tests let both sides play by themselves and
 * wait for a situation, trying several seeds if it is rare. Others switch the automatic player off
 * and pass made-up hits and results straight to the match, so that no other shot of the player
 * interferes. A test starts a match first, because the logic, the views and the scene are fetched
 * from it afterwards.
 */
#include "core/events/match_events.h"
#include "engine/draw/shapes.h"
#include "engine/tasks/step.h"
#include "match/match_content.h"
#include "match/match_guide.h"
#include "match/rally/game_logic.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/maps/map_loader.h"
#include "match_view/play/prepare_match.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "watched_match_fixture.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// Plays a match from the first serve to the last point, and checks what the player sees and hears.
TEST_F(WatchedMatchTest, ShowsAWholeMatch) {
    // With this style of play, the player swipes before the shuttle arrives. The game then knows
    // the time of each hit in advance.
    match.style = PlayStyle::Blind;
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    EXPECT_EQ(hud.callLog, "away home start ");
    const ActorView* player = match.View()->actorViewMgr.GetHomeView();
    ASSERT_TRUE(player && player->initFinish);
    EXPECT_EQ(player->RoleShowCtrl()->actorGo->Transform().LocalScale(), Vector3(1, 1, 1));
    // A reference that turns false once the object is destroyed; it is needed below, when the view
    // itself is already gone.
    const engine::Ref<SceneObject> object = player->Trans();

    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    float farthest = 0;
    // The limit of 600 simulated seconds keeps a match that never ends from blocking the test; the
    // assertion after the loop then reports it.
    for (int second = 0; second < 600 && !match.IsOver(); ++second) {
        Run(1);
        const Vector3 place(logic.badmintonLogic.curPosition);
        // Between rallies the shuttle may be drawn away from its simulated place, so only
        // distances during play count.
        if (logic.IsPlaying())
            farthest = std::max(farthest,
                                engine::Length(match.View()->badmintonView.GetPosition() - place));
    }
    ASSERT_TRUE(match.IsOver());
    EXPECT_LT(farthest, 0.75f);  // metres; the shuttle is drawn at most one simulation step late
    const auto [home, away] = hud.scores.back();
    // The HUD receives one score per point, so the number of entries equals the sum of the final
    // score. A point needs at least one serve, hence the weaker check below.
    EXPECT_EQ(hud.scores.size(), static_cast<std::size_t>(home + away));
    EXPECT_GE(hud.serves, home + away);
    EXPECT_GT(hud.serveTips, 0);
    EXPECT_EQ(match.sounds["win"], home);
    EXPECT_THAT(loggedProblems, testing::IsEmpty());

    // The players stay visible after the match until LeaveCourt() is called.
    Run(0.1);
    EXPECT_TRUE(object);
    BattleManager::GetInstance().LeaveCourt();
    // The view is gone at once, but its scene object only after the next steps, so it is checked
    // after another Run().
    EXPECT_EQ(match.View()->actorViewMgr.GetHomeView(), nullptr);
    Run(0.1);
    EXPECT_FALSE(object);
    EXPECT_FALSE(RVGameScene::GetInstance()->badminton->ActiveSelf());
    // A new match must be able to create its views again after the court was left.
    ASSERT_EQ(match.Start(2), "");
    Run(2);
    EXPECT_NE(match.View()->actorViewMgr.GetHomeView(), nullptr);
}

TEST_F(WatchedMatchTest, LeavingDuringARallyRemovesItsMarksAndStopsThePlayers) {
    ASSERT_EQ(match.Start(1), "");
    RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const RVGameScene& scene = *RVGameScene::GetInstance();
    // Both conditions are read afresh on each call, because the loop below waits until a line is
    // drawn and the opponent runs during the same rally.
    const auto line = [&] { return scene.drawMgr->GetRenderer(888)->points.size(); };
    const auto isRunning = [&] { return logic.actorMgr.GetAwayFieldActor()->moveCtrl.isMoving; };
    for (int i = 0; i < 1000 && !(logic.IsPlaying() && line() > 0 && isRunning()); ++i) Run(0.02);
    // The loop also ends after 1000 * 0.02 = 20 seconds, so the condition is checked again.
    // Without it, the test could pass with nothing to clean up.
    ASSERT_TRUE(logic.IsPlaying() && line() > 0 && isRunning());

    logic.GiveUp();
    Run(0.1);
    EXPECT_TRUE(match.IsOver());
    EXPECT_FALSE(scene.badminton->ActiveSelf()) << "the shuttle would stay in the air";
    // The landing mark is hidden by a scale of zero, not by being deactivated.
    EXPECT_EQ(scene.downShowGo->Transform().LocalScale(), Vector3());
    EXPECT_EQ(line(), 0u);
    for (const auto& trail : scene.trailList) EXPECT_FALSE(trail->Object().ActiveSelf());
    const ActorViewMgr& players = match.View()->actorViewMgr;
    for (const ActorView* player : {players.GetHomeView(), players.GetAwayView()}) {
        ASSERT_TRUE(player);
        // A weight of 1 means that the standing pose is fully shown and no running movement is
        // mixed in.
        EXPECT_EQ(player->Animations().GetWeight("Stand"), 1);
    }
}

// A running player comes to rest shortly after a point. The dialog that asks whether to leave the
// match can stop the time before.
TEST_F(WatchedMatchTest, LeavingRightAfterAPointStopsThePlayers) {
    match.style = PlayStyle::Blind;  // is still running when some shuttles land
    // Finds the short moment after a point when the losing animation has been chosen but still has
    // no weight, so an earlier movement is what the player sees.
    const auto isStillRunning = [&] {
        if (!match.View()) return false;  // before the first match
        const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
        const ActorView& player = *match.View()->actorViewMgr.GetHomeView();
        return logic.curState == GameState::SINGLE_FINISH &&
               player.AnimationName() == logic.gameData.animationNameConfig.GetLoseStr() &&
               player.Animations().GetWeight(player.AnimationName()) == 0;
    };
    // The seed itself is the loop variable, so each round plays a different match. Stepping frame
    // by frame matters, because a longer step could skip the moment that is looked for.
    for (match.seed = 1; match.seed <= 10 && !isStillRunning(); ++match.seed) {
        ASSERT_EQ(match.Start(22), "");
        while (!match.IsOver() && !isStillRunning()) engine::Step(1 / 60.0);
    }
    ASSERT_TRUE(isStillRunning());
    BattleManager::GetInstance().Logic()->GiveUp();
    Run(0.1);
    EXPECT_TRUE(match.IsOver());
    EXPECT_EQ(match.View()->actorViewMgr.GetHomeView()->Animations().GetWeight("Stand"), 1);
}

TEST_F(WatchedMatchTest, PlayersWhoMissTheShuttleFinishTheirLunge) {
    bool hasEndedWithAMiss = false;
    for (match.seed = 1; match.seed <= 10 && !hasEndedWithAMiss; ++match.seed) {
        ASSERT_EQ(match.Start(1), "");
        const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
        const RVAnimationConfig& names = logic.gameData.animationNameConfig;
        while (!match.IsOver()) {
            const ActorView& opponent = *match.View()->actorViewMgr.GetAwayView();
            // The name is read before the step and compared after it: a lunge that was shown in
            // one frame must not have given way to the losing animation in the next.
            const std::string before = opponent.AnimationName();
            const bool hasMissed = before == names.GetMissAnim(Direction::L) ||
                                   before == names.GetMissAnim(Direction::R);
            engine::Step(1 / 60.0);
            if (!hasMissed) continue;
            EXPECT_NE(opponent.AnimationName(), names.GetLoseStr());
            // Remembers whether a match ended during a lunge. This is the hardest case, so the
            // test tries up to ten seeds and fails if it has not occurred.
            hasEndedWithAMiss |= logic.curState == GameState::ALL_FINISH;
        }
    }
    EXPECT_TRUE(hasEndedWithAMiss);
}

// Story levels use the map of their chapter, drills that of the first level. The maps of duels and
// lessons follow the player's progress in the story.
TEST_F(WatchedMatchTest, MapDependsOnTheLevelOrOnTheProgressInTheStory) {
    // Each row separates the two sources of the map. Level 8 has its own map although the progress
    // is 0, the same duel changes its map when the progress rises from 0 to 8, and the drill
    // ignores a progress of 15.
    const struct {
        MatchMode mode;
        int id, battleLevel;
        std::string map;
    } cases[] = {{MatchMode::Level, 8, 0, "school_gym"},
                 {MatchMode::Duel, 1, 0, "community_gym"},
                 {MatchMode::Duel, 1, 8, "school_gym"},
                 {MatchMode::Tower, 2, 15, "night_market"},  // a lesson
                 {MatchMode::Training, 1001, 15, "community_gym"}};
    for (const auto& row : cases) {
        match.mode = row.mode;
        hud.battleLevel = row.battleLevel;
        ASSERT_EQ(match.Start(row.id), "");
        EXPECT_EQ(RVGameScene::GetInstance()->GetMapLoader()->Cache().CurScene()->Name(), row.map);
        // Ends the match so that the next row starts from a finished one.
        BattleManager::GetInstance().OnGameFinish();
    }
}

TEST_F(WatchedMatchTest, ReportsAMissingCharacterModel) {
    ASSERT_EQ(match.Start(1), "");
    // The manager must count as out of battle again, so that the preparation can be run by hand
    // with a changed opponent.
    BattleManager::GetInstance().isInBattle = false;
    const MatchPlan plan = *PlanMatch(MatchMode::Level, 1);
    ActorInfo rival = MakeOpponent(plan);
    rival.prefabPath = "AssetRaw/Art/Character/nobody.prefab";
    engine::Task<std::string> prepared = PrepareMatch(match, plan, rival);
    // Up to 1000 * 0.25 = 250 simulated seconds, well beyond the limit of 30 seconds after which
    // the preparation gives up.
    for (int i = 0; i < 1000 && !prepared.Done(); ++i) engine::Step(0.25);
    ASSERT_TRUE(prepared.Done());
    EXPECT_EQ(prepared.Result(),
              "the character model of the opponent was not loaded within 30 seconds");
    EXPECT_EQ(match.View(), nullptr);  // no match was started, so the player stays in the lobby
    // A failed preparation must not prevent the next match.
    EXPECT_EQ(match.Start(1), "");
}

TEST_F(WatchedMatchTest, ShotsWithoutAnEffectEntryHaveTheDefaultSound) {
    ASSERT_EQ(match.Start(1), "");
    // Without entries, each lookup of an effect fails, and the shot must fall back to its default
    // sound. The gap is still logged as a problem.
    RVGameScene::GetInstance()->showAsset.clear();
    Run(3);
    EXPECT_GT(match.sounds["Drop_Far_0"], 0);
    EXPECT_THAT(loggedProblems, testing::Contains(testing::HasSubstr("出事拉")));
}

TEST_F(WatchedMatchTest, BackhandShotsHaveTheNameAndSoundOfTheForehand) {
    // With automatic play off, the single hit below is the only smash, so its sound can be counted
    // exactly.
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    HitInfo hit;
    hit.hitActorID = BattleManager::GetInstance().Logic()->actorMgr.GetHomeFieldActor()->id;
    hit.shotType = ShotType::Stand_Smash_BackHand;
    hit.swipeTimeType = SwipeTimeType::Middle;
    match.OnShuttleHit(hit);
    EXPECT_EQ(hud.shotTip, ShotType::Stand_Smash);
    EXPECT_EQ(match.sounds["Stand_Smash_1"], 1);
}

TEST_F(WatchedMatchTest, SmashOfAnExhaustedPlayerLooksWeak) {
    match.isAutoPlayed = false;
    // The fresh player comes first, so effects are still playing when the second match starts.
    // They would be mistaken for those of the exhausted player if the test did not wait.
    for (const bool isExhausted : {false, true}) {
        ASSERT_EQ(match.Start(1), "");
        Run(0.5);  // until the effects of the previous match are over
        RVGameLogic& logic = *BattleManager::GetInstance().Logic();
        Actor& player = *logic.actorMgr.GetHomeFieldActor();
        // No serve is played here, so the flag is set by hand to make the hit count as part of a
        // rally.
        logic.badmintonLogic.hasBeenServed = true;
        // Set before the hit is converted, so that both the conversion and the display see a
        // player without stamina.
        if (isExhausted) player.props.hp = 0;
        const HitOp smash{.shotType = ShotType::Stand_Smash,
                          .swipeTimeType = SwipeTimeType::Middle};
        match.OnShuttleHit(logic.hitInfoCreator.ConvertCommon(smash, player, {}, false, true, 0));
        const RVGameScene& scene = *RVGameScene::GetInstance();
        EXPECT_EQ(scene.smashEff->IsPlaying(), !isExhausted);
        EXPECT_EQ(scene.ghostEffect->IsPlaying(), !isExhausted);
    }
}

TEST_F(WatchedMatchTest, PlayersHideTheShuttleOnceItIsOutOfPlay) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    match.OnShuttleHit({});
    match.ShowShuttle(true);
    RVBadmintonLogic& shuttle = BattleManager::GetInstance().Logic()->badmintonLogic;
    // Sets the state of the shuttle, then lets the views update with a step of zero seconds, so
    // that the simulation has no time to move it. A positive sorting order means that it is drawn
    // in front of the players.
    const auto isInFront = [&](bool isNetInTheWay, int height) {
        shuttle.isNetInTheWay = isNetInTheWay;
        shuttle.curPosition.y = height;
        engine::Step(0);
        return RVGameScene::GetInstance()->badminton->Get<engine::CapsuleShape>()->sortingOrder > 0;
    };
    EXPECT_TRUE(isInFront(false, 2));
    EXPECT_FALSE(isInFront(true, 2)) << "the opponent has hit the net";
    EXPECT_FALSE(isInFront(false, 0)) << "the shuttle has landed";
}

TEST_F(WatchedMatchTest, ExplainsABadHitOnlyOnce) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    // Plays one bad clear and returns the sign that is then visible. The sign is not reset, so an
    // unchanged one is returned as well. The statistics look for the mistake first, and the hit is
    // shown afterwards.
    const auto hit = [&](bool isOwn, int freshQuality = RVBattleConst::BAD_QUALITY) {
        const HitInfo shot{.hitActorID = logic.actorMgr.GetActor(isOwn)->id,
                           .shotType = ShotType::Drop_Far,
                           .shotQualityLevel = RVBattleConst::BAD_QUALITY,
                           .freshQuality = freshQuality};
        logic.statisticsMgr.FindMistake(shot);
        match.OnShuttleHit(shot);
        return hud.actorTip;
    };
    EXPECT_EQ(hit(true), ShowImgType::TooEarly);
    bool& willHitBadly = logic.actorMgr.GetHomeFieldActor()->swipeTiming.willHitBadly;
    // Reports a failed swipe through the same event as the game.
    const auto fail = [&](LostBy mistake) {
        logic.Dispatcher().Dispatch(EventsDef::ON_SWIPE_FAIL, mistake);
    };
    // A hit by the opponent begins a new exchange, so the sign of the previous case no longer
    // holds back the next one.
    hit(false);
    willHitBadly = true;
    fail(LostBy::LowSmash);
    fail(LostBy::EarlySmash);
    EXPECT_EQ(hit(true), ShowImgType::TooLow)
        << "the first mistake is the reason for the others, and its sign must stay readable";
    hit(false);
    // If the player will not hit badly as a result, the second mistake replaces the sign of the
    // first.
    willHitBadly = false;
    fail(LostBy::LowSmash);
    fail(LostBy::EarlySmash);
    EXPECT_EQ(hud.actorTip, ShowImgType::EarlySmash)
        << "the first levels don't punish mistakes, so each has its own reason";
    hit(false);
    fail(LostBy::LowSmash);
    // 50 * 0.02 = 1 second. By then the sign for the low smash no longer explains the hit, which
    // therefore gets its own.
    for (int i = 0; i < 50; ++i) engine::Step(0.02);
    EXPECT_EQ(hit(true), ShowImgType::Bad);
    // Without stamina, all hits are bad, but players still hit better in good time.
    EXPECT_EQ(hit(true, RVBattleConst::PERFECT_QUALITY), ShowImgType::Exhausted);
    // Both hits have the same bad shotQualityLevel; only freshQuality decides the sign. A perfect
    // value leaves the missing stamina as the reason, while a value of 1 points to the timing.
    EXPECT_EQ(hit(true, 1), ShowImgType::SlightlyEarly);

    // Leaves a sign behind just before a new match starts. If it survived, it would hide the name
    // of the first serve.
    fail(LostBy::Late);  // the player swipes once more after the last point
    ASSERT_EQ(match.Start(1), "");
    EXPECT_FALSE(match.View()->rallySigns.IsExplainedBySign(true));
    match.OnShuttleHit(
        {.hitActorID = logic.actorMgr.GetHomeFieldActor()->id, .shotType = ShotType::Serve});
    EXPECT_EQ(hud.shotTip, ShotType::Serve) << "the next match has its own signs";
}

TEST_F(WatchedMatchTest, NamesTheMistakeThatHasLostThePoint) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    // Clears the sign first, so that an empty result means that this point got no explanation. A
    // point without a mistake counts as won by the player.
    const auto finish = [&](LostBy mistake, bool isOwnHit = true) {
        hud.actorTip.reset();
        const bool isWin = mistake == LostBy::Nothing;
        match.OnShuttleFinish(
            {.isHomeFieldWin = isWin, .isHomeFieldHit = isOwnHit, .lostBy = mistake});
        return hud.actorTip;
    };
    using enum LostBy;
    EXPECT_EQ(finish(NoSwipe, false), ShowImgType::NoSwipe);
    // Makes the landing without a swipe seem to have happened in the current frame, so that the
    // swipe in the next line counts as too late.
    logic.statisticsMgr.noSwipeFrame = logic.gameFrame = 1;
    logic.statisticsMgr.OnSwipe();
    EXPECT_EQ(hud.actorTip, ShowImgType::TooLate) << "the player has swiped after the landing";
    EXPECT_EQ(finish(SlightlyEarly), ShowImgType::SlightlyEarly);
    EXPECT_EQ(finish(Exhausted), ShowImgType::Exhausted);
    EXPECT_EQ(finish(Nothing), ShowImgType::Missed) << "the opponent has not returned the shot";
    EXPECT_FALSE(finish(Nothing, false)) << "the opponent has hit the net or the shuttle out";
    EXPECT_FALSE(finish(Chance)) << "the hit was good";
    EXPECT_FALSE(finish(Serve)) << "the sign is at the shuttle";
    // The failed swipe shows its sign at once. finish() clears it, so the check passes only if it
    // is shown again for the lost point.
    logic.Dispatcher().Dispatch(EventsDef::ON_SWIPE_FAIL, Early);
    EXPECT_EQ(finish(Early), ShowImgType::TooEarly) << "the same sign says why the point is lost";
    // Starts a new exchange, so that the sign of the failed swipe cannot influence the cases with
    // a guide.
    match.OnShuttleHit({.hitActorID = logic.actorMgr.GetAwayFieldActor()->id});

    // A guide for a level that does not teach timing. The switch decides whether the opponent gets
    // the point, which is the only difference between the next two results.
    struct : MatchGuide {
        bool IsTimingTaught() const override { return false; }
        bool GuideAwayScoreIsAdd() const override { return isForgiving; }
        bool isForgiving = false;
    } earlyLevel;
    MatchGuide::Use(&earlyLevel);
    EXPECT_EQ(finish(SlightlyEarly), ShowImgType::SlightlyEarly);
    earlyLevel.isForgiving = true;
    EXPECT_FALSE(finish(SlightlyEarly)) << "the guide gives hints, and the opponent gets no point";
    EXPECT_EQ(finish(Late, false), ShowImgType::TooLate) << "a late swipe is explained everywhere";
    // The guide is a local object, so it must be removed before the test ends.
    MatchGuide::Use(nullptr);
    // During such a lesson the usual explanations are silent, and only a late swipe still gets its
    // sign.
    logic.statisticsMgr.isForbidden = true;
    EXPECT_FALSE(finish(SlightlyEarly)) << "the lesson gives another hint";
    EXPECT_FALSE(finish(NoSwipe, false)) << "the lesson asks for a swipe";
    EXPECT_EQ(finish(Late, false), ShowImgType::TooLate);
}

TEST_F(WatchedMatchTest, CallsAShuttleInOnlyIfItHasCrossedTheNet) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    logic.badmintonLogic.curPosition = {2.53f, 0.0f, -2.0f};  // just inside the side line
    // The position stays the same for both results. After touching the net the shuttle must not be
    // called in, although it lies inside the court; the second result, without that end reason,
    // must be.
    match.OnShuttleFallNet();
    match.OnShuttleFinish({.endReason = EndReasonType::OpponentNet});
    EXPECT_EQ(hud.landingTip, ShowImgType::FallNet);
    match.OnShuttleFinish({});
    EXPECT_EQ(hud.landingTip, ShowImgType::InBounds);
}

TEST_F(WatchedMatchTest, AsksForASmashOnlyIfTheOpponentReturnsClearsAsWell) {
    for (const bool returnsSmashes : {false, true}) {
        ASSERT_EQ(match.Start(9), "");
        BattleManager& manager = BattleManager::GetInstance();
        const ActorMgr& actors = manager.Logic()->actorMgr;
        if (returnsSmashes)
            actors.GetAwayFieldActor()->actorInfo.robotBehaviors.front().reciveMistake[0] = 0;
        // Automatic play is switched again in each round: on until the rally begins, so that the
        // serve is played, then off, so that the shuttle reaches the player and the ring lights
        // up.
        while (!actors.GetHomeFieldActor()->swipeTiming.HasRingBeenLit()) {
            match.isAutoPlayed = !manager.Logic()->IsPlaying();  // only serves
            Run(0.02);
        }
        // A clear at a moment when a smash is possible. If the opponent would have missed the
        // smash, the sign names this chance; otherwise it names the timing.
        MatchCommand{.shotType = ShotType::Drop_Far, .strength = 0.5f}.Apply(manager);
        Run(0.1);
        EXPECT_EQ(hud.actorTip, returnsSmashes ? ShowImgType::TooEarly : ShowImgType::MissedSmash);
    }
}

TEST_F(WatchedMatchTest, ShowsOpponentSmashesAsClearsInTheSmashLesson) {
    struct : MatchGuide {
        bool IsInGuide_5() const override { return true; }
    } lesson;
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    // Installed only after the start, so that the lesson affects the hits below but not the
    // preparation of the match.
    MatchGuide::Use(&lesson);
    HitInfo hit;
    hit.shotType = ShotType::Stand_Smash;
    hit.velocity = {0, 9, 0};
    // The same hit is shown for both sides: only the opponent's smash is renamed, while the player
    // keeps the real name.
    for (const auto& [isHome, name] :
         {std::pair(false, ShotType::Drop_Far), {true, ShotType::Stand_Smash}}) {
        hit.hitActorID = BattleManager::GetInstance().Logic()->actorMgr.GetActor(isHome)->id;
        match.OnShuttleHit(hit);
        EXPECT_EQ(hud.shotTip, name);
    }
    MatchGuide::Use(nullptr);
}

TEST_F(WatchedMatchTest, CallsAnOpponentsShotADropOnlyIfItLandsInFrontOfTheBackLine) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(8), "");
    // The opponent stands at positive z, so the shot needs a negative z velocity to fly towards
    // the player. It is announced as a drop each time, and only its flight may change the name.
    HitInfo hit{
        .hitActorID = BattleManager::GetInstance().Logic()->actorMgr.GetAwayFieldActor()->id,
        .hitPoint = {0.0, 1.6, 5.0},
        .shotType = ShotType::Drop_Near};
    // The last shot would fly as far as the second one, but the net stops it.
    for (const auto& [upwards, forwards, name] : {std::tuple(6.3, 6.3, ShotType::Drop_Near),
                                                  {28.0, 28.0, ShotType::Drop_Far},
                                                  {-2.0, 100.0, ShotType::Drop_Near}}) {
        hit.velocity = {0.0, upwards, -forwards};
        match.OnShuttleHit(hit);
        EXPECT_EQ(hud.shotTip, name);
    }
}

TEST_F(WatchedMatchTest, CallsLowClearsFlatExceptInLessonsOnClears) {
    // The same number is used in both modes: in the tower it is a lesson on clears, in the story
    // an ordinary level.
    constexpr int FloorWithLesson = 2;
    match.isAutoPlayed = false;
    for (const MatchMode mode : {MatchMode::Level, MatchMode::Tower}) {
        match.mode = mode;
        ASSERT_EQ(match.Start(FloorWithLesson), "");
        for (const bool isHome : {false, true}) {
            for (const bool isFlat : {false, true}) {
                HitInfo hit;
                hit.hitActorID =
                    BattleManager::GetInstance().Logic()->actorMgr.GetActor(isHome)->id;
                hit.shotType = ShotType::Drop_Far;
                // Each side hits from its own half towards the net: the player from z = -5 with
                // +20, the opponent from z = 5 with -20. Upward speeds of 3 and 9 make the
                // difference between flat and high.
                hit.hitPoint = {0.0, 1.6, isHome ? -5.0 : 5.0};
                hit.velocity = {0.0, isFlat ? 3.0 : 9.0, isHome ? 20.0 : -20.0};
                // Without the reset, a sign from the previous round could satisfy the checks.
                hud.actorTip.reset();
                hud.shotTip = ShotType::None;
                match.OnShuttleHit(hit);
                // Exactly one of the two signs is expected: either the call that the shot is flat,
                // or its name as a clear.
                const bool isCalledFlat = isFlat && mode == MatchMode::Level;
                EXPECT_EQ(hud.actorTip == ShowImgType::Flat, isCalledFlat);
                EXPECT_EQ(hud.shotTip == ShotType::Drop_Far, !isCalledFlat);
            }
        }
    }
}

TEST_F(WatchedMatchTest, DrawsTheRacketBackBeforeTheHit) {
    ASSERT_EQ(match.Start(1), "");
    const auto& names = BattleManager::GetInstance().tuning->animationNameConfig.config;
    int prepared = 0;
    // 60 * 20 frames are 20 seconds of play. One frame in which either player fully shows a
    // preparing pose is enough.
    for (int frame = 0; frame < 60 * 20; ++frame) {
        engine::Step(1 / 60.0);
        for (const ActorView* view :
             {match.View()->actorViewMgr.GetHomeView(), match.View()->actorViewMgr.GetAwayView()})
            for (const std::string& name : {names.prevSmash, names.prevDropNear})
                prepared += view && view->Animations().GetWeight(name) == 1;
    }
    EXPECT_GT(prepared, 0);
}

TEST_F(WatchedMatchTest, MarksTheServiceAreaOnceAndOnlyUntilTheServe) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(0.1);
    RVGameScene& scene = *RVGameScene::GetInstance();
    // Counts only active children, because a marker can be hidden and still remain below the root.
    const auto markers = [&] {
        int shown = 0;
        for (auto& child : scene.extentRoot->Children()) shown += child->ActiveSelf();
        return shown;
    };
    EXPECT_EQ(markers(), 1);
    // Asks again for a marker that is already shown. The existing object must be reused, so the
    // number of children stays 1, hidden ones included.
    scene.ShowServeAssist(true, ServeAssistType::HalfFar);
    EXPECT_EQ(scene.extentRoot->ChildCount(), 1);
    // Serves by hand, because automatic play is off and the marker would otherwise remain.
    BattleManager::GetInstance().DoAccurateHit(110, 0.5f, 1000, ShotType::Drop_Far, 0.5f,
                                               SwipeTimeType::Middle);
    Run(0.5);
    EXPECT_EQ(markers(), 0);
}

TEST_F(WatchedMatchTest, UsesDefaultTrailAndEffectsIfNoneMatch) {
    ASSERT_EQ(match.Start(1), "");
    RVGameScene& scene = *RVGameScene::GetInstance();
    // No trail belongs to 7, so the first one is used. Choosing another trail switches the
    // previous one off, and -1 switches off the last one without choosing a new one.
    EXPECT_EQ(scene.SelectTrail(7), scene.trailList[0].Get());
    EXPECT_EQ(scene.SelectTrail(1), scene.trailList[1].Get());
    EXPECT_FALSE(scene.trailList[0]->Object().ActiveSelf());
    EXPECT_EQ(scene.SelectTrail(-1), nullptr);
    EXPECT_FALSE(scene.trailList[1]->Object().ActiveSelf());
    EXPECT_EQ(scene.GetAsset(2, ShotType::Serve), scene.GetAsset(0, ShotType::Serve));
    // Rules out that the comparison above passes only because both lookups return null.
    EXPECT_NE(scene.GetAsset(0, ShotType::Serve), nullptr);
    // A shot type without an entry in level 0 has nothing left to fall back on, so callers must
    // expect null.
    EXPECT_EQ(scene.GetAsset(0, ShotType::Stand_Smash_BackHand), nullptr);
}

}  // namespace
