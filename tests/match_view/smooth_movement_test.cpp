// Tests that everything moves smoothly. A match is simulated 50 times per second but drawn 60
// times, so the positions of most frames lie between two simulation steps.

#include "match/rally/game_logic.h"
#include "match_view/views/actor_view.h"
#include "watched_match_fixture.h"

using engine::Vector3;

namespace {

// Measures how evenly an object moves: by how much the distance per frame changes, compared to the
// distance itself.
class MovementRecorder {
  public:
    void Add(Vector3 position) {
        const float distance = engine::Length(position - lastPosition_);
        if (frames_++ > 1 && std::max(distance, lastDistance_) > 0.01f) {
            totalDistance_ += distance;
            totalChange_ += std::abs(distance - lastDistance_);
        }
        lastPosition_ = position;
        lastDistance_ = distance;
    }
    void Restart() { frames_ = 0; }
    float Unevenness() const { return totalDistance_ > 0 ? totalChange_ / totalDistance_ : 1; }

  private:
    Vector3 lastPosition_;
    int frames_ = 0;  // frames since the last Restart()
    float lastDistance_ = 0, totalDistance_ = 0, totalChange_ = 0;
};

class HitRecorder : public Match {
  public:
    void OnShuttleHit(const HitInfo& info) override {
        hit = info;
        Match::OnShuttleHit(info);
    }
    HitInfo hit;  // empty: no player has hit the shuttle in the last frame
};

TEST_F(WatchedMatchTest, ShuttleAndPlayersMoveSmoothly) {
    HitRecorder recorder;
    recorder.style = PlayStyle::Blind;  // the player mostly swipes before the shuttle arrives
    // In this level, the opponent only swipes when the shuttle has arrived.
    constexpr int LevelWithLateHits = 3;
    ASSERT_EQ(recorder.Start(LevelWithLateHits), "");
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const auto& [actors, shuttle] =
        std::tie(recorder.View()->actorViewMgr, recorder.View()->badmintonView);
    MovementRecorder flight, player, opponent;
    std::vector<float> jumps;  // metres that the shuttle moves in the frame in which it is hit
    int stuckFrames = 0, maxStuckFrames = 0;  // successive frames in which the shuttle hardly moves
    for (int frame = 0; frame < 60 * 40; ++frame) {
        const Vector3 before = shuttle.GetPosition();
        const bool wasPlaying = logic.IsPlaying();
        const bool hasSwiped = !logic.actorMgr.GetHomeFieldActor()->hitMgr.waitToHit.IsEmpty();
        recorder.hit = {};
        engine::Step(1 / 60.0);
        const bool isPlayersHit = logic.badmintonLogic.lastHitFromHomeField;
        if (!recorder.hit.IsEmpty() && recorder.hit.shotType != ShotType::Serve &&
            (hasSwiped || !isPlayersHit))
            jumps.push_back(engine::Length(shuttle.GetPosition() - before));
        const Vector3 expectedMovement = Vector3(logic.badmintonLogic.curVelocity) * (1 / 60.0f);
        const bool isStuck = recorder.hit.IsEmpty() && wasPlaying && logic.IsPlaying() &&
                             logic.badmintonLogic.lastHitFromHomeField &&
                             engine::Dot(shuttle.GetPosition() - before, expectedMovement) <
                                 engine::Dot(expectedMovement, expectedMovement) / 4;
        stuckFrames = isStuck ? stuckFrames + 1 : 0;
        maxStuckFrames = std::max(maxStuckFrames, stuckFrames);
        if (!recorder.hit.IsEmpty() || !logic.IsPlaying()) flight.Restart();
        if (!wasPlaying) {
            player.Restart();
            opponent.Restart();
        }
        flight.Add(shuttle.GetPosition());
        player.Add(actors.GetHomeView()->GetPosition());
        opponent.Add(actors.GetAwayView()->GetPosition());
    }
    EXPECT_LT(maxStuckFrames, 4);
    EXPECT_LT(flight.Unevenness(), 0.1f);
    EXPECT_LT(player.Unevenness(), 0.2f);
    EXPECT_LT(opponent.Unevenness(), 0.2f);
    ASSERT_GT(jumps.size(), 5u);
    EXPECT_LT(std::ranges::max(jumps), 0.5f);
    EXPECT_GT(std::ranges::count_if(jumps, [](float distance) { return distance < 0.25f; }) * 3,
              std::ssize(jumps) * 2);
}

// After a late swipe, the racket hits the shuttle at once, even if they are still far apart.
TEST_F(WatchedMatchTest, ShuttleNeverMovesFasterThanTheFastestShot) {
    match.style = PlayStyle::Lags;
    ASSERT_EQ(match.Start(8), "");
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const auto& shuttle = match.View()->badmintonView;
    float fastestShot = 0, fastestMovement = 0;  // metres per second
    for (int frame = 0; frame < 60 * 40; ++frame) {
        const Vector3 before = shuttle.GetPosition();
        engine::Step(1 / 60.0);
        if (!logic.IsPlaying()) continue;
        fastestShot =
            std::max(fastestShot, engine::Length(Vector3(logic.badmintonLogic.curVelocity)));
        fastestMovement =
            std::max(fastestMovement, engine::Length(shuttle.GetPosition() - before) * 60);
    }
    EXPECT_GT(fastestMovement, 0);
    EXPECT_LT(fastestMovement, fastestShot * 1.1f);
}

TEST_F(WatchedMatchTest, RunningPlayersComeToRestAfterAPoint) {
    match.style = PlayStyle::Blind;      // is still running when some shuttles land
    constexpr float MaxBraking = 0.02f;  // metres per frame, from one frame to the next
    int runs = 0;                        // how often the player was running at the end of a rally
    for (match.seed = 1; match.seed <= 10 && runs < 2; ++match.seed) {
        ASSERT_EQ(match.Start(22), "");
        const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
        const ActorView& player = *match.View()->actorViewMgr.GetHomeView();
        float step = 0;  // metres in the last frame
        for (int frame = 0; frame < 60 * 60 && !match.IsOver(); ++frame) {
            const bool wasPlaying = logic.IsPlaying();
            const Vector3 before = player.GetPosition();
            engine::Step(1 / 60.0);
            const float previous =
                std::exchange(step, engine::Length(player.GetPosition() - before));
            if (logic.curState != GameState::SINGLE_FINISH) continue;
            runs += wasPlaying && previous > 2 / 60.0f;
            EXPECT_LT(previous - step, MaxBraking) << "seed " << match.seed << ", frame " << frame;
        }
    }
    EXPECT_GE(runs, 2);
}

// If the player has tapped a position, the simulated player may set off again right after a point.
TEST_F(WatchedMatchTest, PlayersDoNotSpeedUpAfterAPoint) {
    ASSERT_EQ(match.Start(4), "");
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const Actor& actor = *logic.actorMgr.GetHomeFieldActor();
    const ActorView& player = *match.View()->actorViewMgr.GetHomeView();
    const float fastest = static_cast<float>(actor.props.GetSpeed() * actor.manualMoveSpeed) + 1;
    float furthest = 0;  // metres in one frame
    int runs = 0;        // how often the simulated player has set off again
    for (int frame = 0; frame < 60 * 120 && !match.IsOver(); ++frame) {
        match.isAutoPlayed = !logic.IsPlaying();  // only serves
        if (logic.IsPlaying() && frame % 20 == 0)
            BattleManager::GetInstance().TryMove({frame % 40 == 0 ? -2.5f : 2.5f, 0, -6});
        const bool wasPlaying = logic.IsPlaying();
        const Vector3 before = player.GetPosition();
        engine::Step(1 / 60.0);
        if (logic.curState != GameState::SINGLE_FINISH) continue;
        runs += wasPlaying && actor.moveCtrl.isMoving;
        furthest = std::max(furthest, engine::Length(player.GetPosition() - before));
    }
    EXPECT_GT(runs, 0);
    EXPECT_LT(furthest * 60, fastest * 1.1f);
}

TEST_F(WatchedMatchTest, ShuttleStopsDuringAPauseAndNeverMovesBack) {
    ASSERT_EQ(match.Start(1), "");
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const auto& shuttle = match.View()->badmintonView;
    const auto isRising = [&] {
        return logic.IsPlaying() && logic.badmintonLogic.curVelocity.y > 3;
    };
    for (int frame = 0; frame < 600 && !isRising(); ++frame) engine::Step(1 / 60.0);
    ASSERT_TRUE(isRising());
    Run(0.05);
    float height = shuttle.GetPosition().y;
    const auto runFrames = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            engine::Step(1 / 60.0);
            EXPECT_GE(shuttle.GetPosition().y, height - 1e-4f);
            height = shuttle.GetPosition().y;
        }
    };
    hud.mustWait = true;  // only the match waits: the game time goes on
    runFrames(7);
    const float pausedHeight = height;
    runFrames(20);
    EXPECT_NEAR(height, pausedHeight, 1e-4f);
    hud.mustWait = false;
    runFrames(5);
    EXPECT_GT(height, static_cast<float>(logic.badmintonLogic.curPosition.y) - 0.5f);
}

TEST_F(WatchedMatchTest, ShowsTheServePositionsAtOnceAfterAPoint) {
    ASSERT_EQ(match.Start(1), "");
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    int serves = 0;
    for (int frame = 0; frame < 60 * 90 && !match.IsOver(); ++frame) {
        const GameState before = logic.curState;
        engine::Step(1 / 60.0);
        if (before != GameState::SINGLE_FINISH || logic.curState != GameState::READY) continue;
        ++serves;
        for (const bool isHome : {true, false})
            EXPECT_LT(
                engine::Length(match.View()->actorViewMgr.GetOpponentView(!isHome)->GetPosition() -
                               Vector3(logic.actorMgr.GetActor(isHome)->props.position)),
                1e-3f);
        EXPECT_LT(engine::Length(match.View()->badmintonView.GetPosition() -
                                 Vector3(logic.badmintonLogic.curPosition)),
                  1e-3f);
    }
    EXPECT_GT(serves, 1);
}

}  // namespace
