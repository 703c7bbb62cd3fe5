/*
 * Plays short clips from a test bundle and checks how a controller blends them, what follows when
 * they end and what becomes of clips that are missing or late. Init() requests the clips of its
 * states, a few frames let them load, and Play() then advances the engine and the controller
 * together. Finished controllers return their clips to a pool that all controllers share and that
 * is keyed by path, so its counts depend on which controllers still hold clips.
 */
#include <gmock/gmock.h>

#include "assets/package_test.h"
#include "match_view/characters/foot_steps.h"
#include "match_view/characters/playable_animation_controller.h"
#include "match_view/characters/playable_clip_creator.h"

namespace {

class AnimationTest : public PackageTest {
  protected:
    AnimationTest() {
        // At 30 frames per second, Run and Hit last 15 frames and Jump lasts 30. Jump rises to y =
        // 9 halfway, so playing through its middle would be noticed.
        AddBundle("a", {{"run.anim", "clip Run\n  length = 0.5\n"},
                        {"hit.anim", "clip Hit\n  length = 0.5\n"},
                        {"jump.anim",
                         "clip Jump\n  length = 1\n"
                         "  position = {0: [0, 0, 0], 0.5: [0, 9, 0], 1: [6, 0, 0]}\n"}});
        Start();
    }

    // The callback must be set before Init(), which can finish at once if the pool has all clips.
    void Init(const std::vector<AnimState>& states) {
        controller.OnAnimLoadFinish = [this] { ++finishedCount; };
        controller.Init(animator, states, "male");
        Frames(10);
    }
    // Both clocks advance by the same thirtieth of a second, so one frame here equals one unit of
    // the blend durations given to PlayClip().
    void Play(int frames) {
        while (frames-- > 0) {
            engine::Step(1 / 30.0);
            controller.ManualUpdate(1 / 30.0f);
        }
    }
    std::size_t PooledCount(const std::string& key) {
        return PlayableClipCreator::GetInstance().clipPool[key].size();
    }

    engine::Animator& animator =
        engine::SceneObject::Create("Player").AddComponent<engine::Animator>();
    PlayableAnimationController controller;
    int finishedCount = 0;

    // Run and Rest are separate states with the same file, so each needs its own instance of the
    // clip. The last field of Hit names the state that follows it.
    const AnimState run{"Run", "a/run.anim", true, ""}, rest{"Rest", "a/run.anim", true, ""},
        hit{"Hit", "a/hit.anim", false, "Run"};
};

TEST_F(AnimationTest, BlendDurationIsGivenInThirtiethsOfASecond) {
    Init({run, hit});
    controller.PlayClip("Run", 0);
    EXPECT_EQ(controller.GetWeight("Run"), 1);
    controller.PlayClip("Hit", 6);
    EXPECT_EQ(controller.PlayState(), AnimPlayState::Blending);
    // Three of six frames give both states half the weight. Four more make seven, one past the end
    // of the blend.
    Play(3);
    EXPECT_NEAR(controller.GetWeight("Hit"), 0.5f, 1e-3);
    EXPECT_NEAR(controller.GetWeight("Run"), 0.5f, 1e-3);
    Play(4);
    EXPECT_EQ(controller.PlayState(), AnimPlayState::Playing);
    EXPECT_EQ(controller.GetWeight("Run"), 0);
}

TEST_F(AnimationTest, FootStepsToItsPlaceIfACrossFadeIsInterrupted) {
    engine::SceneObject& foot = engine::SceneObject::Create("Foot", &animator.Object());
    animator.Object().AddComponent<FootSteps>().feet = {&foot};
    Init({run, rest, hit});
    controller.PlayClip("Run", 0);
    Play(10);
    // Moves the foot like an animation, and returns where it is in the next frame.
    const auto move = [&](float x) {
        foot.Transform().SetLocalPosition({x, 0, 0});
        Play(1);
        return foot.Transform().Position().x;
    };
    controller.PlayClip("Hit", 10);
    // During an undisturbed cross-fade the foot follows the animation exactly.
    EXPECT_EQ(move(1), 1);
    controller.PlayClip("Rest", 10);
    // The second fade cuts off the first while the animation puts the foot back to 0. One frame
    // later it must still be more than halfway out, because it steps back gradually instead of
    // jumping.
    EXPECT_GT(move(0), 0.5f);
}

TEST_F(AnimationTest, PlayEndMovesDirectlyToTheLastPose) {
    Init({run, {"Jump", "a/jump.anim", false, ""}});
    controller.PlayClip("Run", 0);
    controller.PlayEnd("Jump", 0.1f);
    // The blend of 0.1 s takes three frames. The first frame still shows the start, then x grows
    // by a third of 6 each time and stays at 6.
    for (const float x : {0, 2, 4, 6, 6}) {
        Play(1);
        const engine::Vector3 position = animator.Transform().LocalPosition();
        EXPECT_NEAR(position.x, x, 1e-3f);
        EXPECT_EQ(position.y, 0);
    }
}

TEST_F(AnimationTest, PlaysTheNextStateWhenAClipEnds) {
    Init({run, hit});
    controller.PlayClip("Hit", 0);
    // Hit lasts 15 frames, so nothing of Run may show after 14. After 21 the blend into Run is
    // under way, and after 31 it is complete.
    Play(14);
    EXPECT_EQ(controller.GetWeight("Run"), 0);
    Play(7);
    EXPECT_GT(controller.GetWeight("Run"), 0);
    EXPECT_LT(controller.GetWeight("Run"), 1);
    Play(10);
    EXPECT_EQ(controller.GetWeight("Run"), 1);
}

// If a clip is missing, only the state that uses it has no animation. The character is loaded
// anyway.
TEST_F(AnimationTest, FinishesLoadingIfAClipIsMissing) {
    Init({run, rest, {"Lost", "a/lost.anim", false, ""}, hit});
    EXPECT_EQ(finishedCount, 1);
    EXPECT_EQ(controller.GetLength("Rest"), 0.5f);
    EXPECT_EQ(controller.GetLength("Lost"), 0);
    EXPECT_THAT(loggedProblems, testing::Contains("Animation: 找不到片段 Lost"));
    // Rest and Run use the same file, yet only the state that was played may get weight.
    controller.PlayClip("Rest", 0);
    EXPECT_EQ(controller.GetWeight("Rest"), 1);
    EXPECT_EQ(controller.GetWeight("Run"), 0);
}

TEST_F(AnimationTest, ReturnsClipsToThePoolEvenIfTheyLoadLate) {
    {
        // Destroyed before any frame has run, so its clips arrive when their controller is gone
        // and must go to the pool instead of getting lost.
        PlayableAnimationController shortLived;
        shortLived.Init(animator, {run, rest, hit}, "male");
    }
    EXPECT_EQ(PooledCount("a/run.anim"), 0u);
    Frames(10);
    // One instance each for Run and Rest.
    EXPECT_EQ(PooledCount("a/run.anim"), 2u);
    EXPECT_EQ(PooledCount("a/hit.anim"), 1u);

    bool isLoaded = false;
    controller.OnAnimLoadFinish = [&] { isLoaded = true; };
    controller.Init(animator, {run, rest, hit}, "male");
    EXPECT_TRUE(isLoaded);  // all clips are in the pool, so Init() finishes at once
    // Init() has taken the clips out of the pool, and Destroy() must put both back.
    EXPECT_EQ(PooledCount("a/run.anim"), 0u);
    controller.Destroy();
    EXPECT_EQ(PooledCount("a/run.anim"), 2u);
}

TEST(ClipPathTest, KeepsCapitalLettersOnlyAfterThePrefix) {
    EXPECT_EQ(PlayableClipCreator::StripAssetPrefix("Asset://Art/Run.anim"), "Art/Run.anim");
    EXPECT_EQ(PlayableClipCreator::StripAssetPrefix("Art/Run.anim"), "art/run.anim");
}

}  // namespace
