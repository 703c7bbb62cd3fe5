// Tests the animations that characters and effects play by themselves.
#include <gmock/gmock.h>

#include "core/app.h"
#include "core/timers/timer_system.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "match/actors/actor_part.h"
#include "match/match_content.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/particle_speed_controller.h"
#include "match_view/characters/play_animation_sample.h"
#include "match_view/characters/random_animation.h"
#include "match_view/load_asset.h"
#include "watched_match_fixture.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// The length is in seconds. The clip has no curves, so the tests that use it can only ask which
// clip or state is current.
PlayAnimationSample::Clip Clip(std::string name, float length) {
    auto clip = std::make_shared<engine::AnimationClip>();
    clip->name = std::move(name);
    clip->length = length;
    return clip;
}

class PlayAnimationSampleTest : public EngineTest {
  protected:
    // The member initializer of sample has already run here, so its object exists and can take the
    // animator. clipIdles stays empty: each test fills it before the first Run().
    PlayAnimationSampleTest() {
        sample.Object().AddComponent<engine::Animator>();
        sample.clipIdle2Racket = Clip("idle2racket", 1);
        sample.clipRacket = Clip("racket", 2);
        sample.clipRacket2Idle = Clip("racket2idle", 1);
        sample.clipTrainArchery = Clip("archery", 1);
    }
    // Gives an empty name while no clip is current, so that a comparison fails instead of
    // dereferencing null.
    std::string ClipName() const { return sample.CurrentClip() ? sample.CurrentClip()->name : ""; }

    PlayAnimationSample& sample = SceneObject::Create("Player").AddComponent<PlayAnimationSample>();
};

TEST_F(PlayAnimationSampleTest, PlaysEachIdleMovementOncePerRound) {
    sample.clipIdles = {Clip("a", 1), Clip("b", 1), Clip("c", 1)};
    for (int round = 0; round < 5; ++round) {
        std::set<std::string> names;
        for (int i = 0; i < 3; ++i) {
            // The component itself chooses the very first movement once time runs; PlayIdle()
            // requests each later one. Three choices must give three different names, so a
            // repetition within a round makes the set smaller than 3.
            round + i == 0 ? Run(0.1) : sample.PlayIdle();
            names.insert(ClipName());
        }
        EXPECT_EQ(names.size(), 3u) << "round " << round;
    }
}

TEST_F(PlayAnimationSampleTest, ChangesTheIdleMovementAfterThreeSeconds) {
    sample.clipIdles = {Clip("a", 1), Clip("b", 1)};
    Run(2.9);  // each movement is shown for three seconds, even if its clip is shorter
    const std::string first = ClipName();
    // 2.9 + 0.2 = 3.1 seconds, just past the change.
    Run(0.2);
    EXPECT_NE(ClipName(), first);
    EXPECT_EQ(sample.CurrentState(), AnimationState::Idle);
}

TEST_F(PlayAnimationSampleTest, PlaysClipsInOrderAndKeepsTheLastOne) {
    sample.clipIdles = {Clip("idle", 1)};
    Run(0.1);
    // The clips last 1 and 2 seconds. After 0.5 seconds the first one is still shown; after 6.5
    // seconds both have long ended, and the second must still be current.
    sample.PlayIdle2Racket2Racket();
    Run(0.5);
    EXPECT_EQ(ClipName(), "idle2racket");
    Run(6);
    EXPECT_EQ(ClipName(), "racket") << "the last clip continues";
    sample.PlayRacket2Idle2Idle();
    // The transition clip lasts 1 second, so the idle clip is current after 1.1 seconds. The state
    // still names the sequence that was requested, not the clip that is shown.
    Run(1.1);
    EXPECT_EQ(ClipName(), "idle");
    EXPECT_EQ(sample.CurrentState(), AnimationState::Racket2Idle);
    sample.PlayTrain(7);
    EXPECT_EQ(ClipName(), "archery");
    sample.PlayWin();  // ignored, because this character has no clip for a victory
    EXPECT_EQ(ClipName(), "archery");
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

// Clips are not blended in the lobby. So all idle movements must begin and end in the same pose,
// and also be in this pose after three seconds, when the first one is replaced.
TEST_F(WatchedMatchTest, IdleMovementsInTheLobbyFollowEachOtherWithoutJumps) {
    ASSERT_EQ(LoadContent(), "");
    engine::AssetRef<engine::ViewTemplate> skeleton;
    LoadAsset<engine::ViewTemplate>(&SceneObject::Create("Lobby"),
                                    RoleAssetHelper::GetActorBipPath(0, false),
                                    [&](const auto& loaded) { skeleton = loaded; });
    Run(0.1);
    ASSERT_TRUE(skeleton);
    constexpr const char* Nodes[] = {
        "root/hips",  "root/hips/body/head", "root/hips/body/handL", "root/hips/body/handR",
        "root/footL", "root/footR"};
    // Kept across characters on purpose: the first frame of a movement is compared with the last
    // frame of the one before it, which reveals a jump between two different clips.
    std::map<std::string, Vector3> places;
    // The real count is known only after the first character has been created, so 1 lets the loop
    // begin.
    for (std::size_t first = 0, count = 1; first < count; ++first) {
        SceneObject& character = skeleton->Instantiate();
        auto& sample = *character.Get<PlayAnimationSample>();
        count = sample.clipIdles.size();
        sample.clipIdles = {sample.clipIdles[first]};  // it is followed by itself
        // Long enough to go past the replacement after three seconds, where the movement starts
        // again.
        const float seconds = 3 + sample.clipIdles[0]->length;
        for (int frame = 0; static_cast<float>(frame) < 60 * seconds; ++frame) {
            engine::Step(1 / 60.0);
            for (const char* node : Nodes) {
                const Vector3 now = character.Find(node)->Transform().Position();
                const auto [place, isNew] = places.try_emplace(node, now);
                // At 60 frames per second, 0.12 per frame allows a steady 7.2 units per second, so
                // normal movement passes and a sudden change of pose does not. A node that is seen
                // for the first time is compared with itself.
                EXPECT_LT(engine::Length(now - place->second), 0.12f)
                    << sample.clipIdles[0]->name << " moves " << node << " in frame " << frame;
                place->second = now;
            }
        }
        character.Destroy();
    }
}

TEST_F(EngineTest, ChoosesRandomAnimationsByWeight) {
    SceneObject::Create("App").AddComponent<App>();
    App::Instance->timerSystem = std::make_shared<TimerSystem>();
    SceneObject& object = SceneObject::Create("Face");
    // The object stays inactive until the clips, the state and the choices are set, so that it is
    // activated with complete settings.
    object.SetActive(false);
    auto& animator = object.AddComponent<engine::Animator>();
    auto& random = object.AddComponent<RandomAnimation>();
    animator.clips = {Clip("Rest", 1), Clip("Seldom", 1), Clip("Often", 1)};
    random.state = "Rest";
    // Each entry has a state, the shortest and longest wait in seconds, and a weight.
    random.configs = {{"Seldom", 2, 4, 1}, {"Often", 2, 4, 9}};
    object.SetActive(true);

    const auto run = [&](double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            engine::Step(1 / 60.0);
            // The timer system is ticked by hand after each step, because nothing else in this
            // test drives it.
            App::Instance->timerSystem->Tick();
        }
    };
    std::map<std::string, int> counts;
    for (int i = 0; i < 60; ++i) {
        // 1.9 seconds is less than the shortest wait, so nothing may have changed yet. After 1.9 +
        // 2.2 = 4.1 seconds the longest wait is over and a choice must have been made. Playing
        // "Rest" again begins the next wait.
        run(1.9);
        EXPECT_EQ(animator.CurrentState(), "Rest");
        run(2.2);
        ++counts[animator.CurrentState()];
        animator.Play("Rest");
    }
    EXPECT_EQ(counts["Seldom"] + counts["Often"], 60);
    // Weights of 1 and 9 suggest about 6 and 54 of 60 choices. The check already passes at 37 to
    // 23, which leaves much room for chance.
    EXPECT_GT(counts["Often"], 1.5 * counts["Seldom"]);

    // The animator waits in the state "Rest" before it chooses a random state. If another state is
    // played during this time, the choice must be cancelled.
    animator.Play("Often");
    // Longer than the longest wait of 4 seconds, so a choice that was still pending would have
    // been made by now.
    run(5);
    EXPECT_EQ(animator.CurrentState(), "Often");
}

TEST_F(EngineTest, ParticlesBecomeFasterOverTime) {
    SceneObject& object = SceneObject::Create("Effect");
    auto& particles = object.AddComponent<engine::ParticleSystem>();
    object.AddComponent<ParticleSpeedController>();
    // The test changes no setting of the controller, so the value 2 for speed and rate comes from
    // its defaults.
    Run(10);
    EXPECT_NEAR(particles.simulationSpeed, 2, 0.01);
    EXPECT_NEAR(particles.rateOverTime, 2, 0.01);
}

}  // namespace
