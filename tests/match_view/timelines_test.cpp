/*
 * Loads timelines and plays a cut scene through TimelineTools, and feeds strokes to the controller
 * of the audience's sounds, in a started match without automatic play. Loading may end in a later
 * frame with a callback, so the tests run the engine before they look at a result. Problems go to
 * the log, whose entries the first test counts.
 */
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "core/utils/pause_utils.h"
#include "match/rally/game_logic.h"
#include "match_view/timelines/multy_hit_sfx_controller.h"
#include "match_view/timelines/timeline_tools.h"
#include "watched_match_fixture.h"

using engine::SceneObject;

namespace {

class TimelinesTest : public WatchedMatchTest {
  protected:
    TimelinesTest() {
        match.isAutoPlayed = false;
        EXPECT_EQ(match.Start(1), "");
        Run(0.1);
    }
    // Waits up to 100 steps of 0.02 s for the callback. The result is the id of the instance, -1
    // if loading failed and 0 if no answer came in time.
    int Load(int id) {
        int instanceId = 0;
        TimelineTools::Instance().LoadTimeline(id, [&](int instance) { instanceId = instance; });
        for (int i = 0; i < 100 && instanceId == 0; ++i) Run(0.02);
        return instanceId;
    }
};

TEST_F(TimelinesTest, EachLoadCreatesItsOwnInstance) {
    TimelineTools& tools = TimelineTools::Instance();
    // Counts the successes of two loads that nobody waits for, while Load asks for the same
    // timeline again.
    int loadedCount = 0;
    for (int i = 0; i < 2; ++i)
        tools.LoadTimeline(1, [&](int instanceId) { loadedCount += instanceId != -1; });
    const int first = Load(1), second = Load(1);
    EXPECT_EQ(loadedCount, 2);
    ASSERT_NE(first, second);
    // The reference turns false when the director is destroyed, for which the test allows a frame
    // after the removal.
    const engine::Ref director = tools.GetTimelineController(first);
    ASSERT_TRUE(director);
    tools.RemoveTimeline(first);
    Run(0.02);
    EXPECT_FALSE(director);
    EXPECT_THAT(loggedProblems, testing::IsEmpty());

    EXPECT_EQ(tools.GetTimelineController(first), nullptr);
    EXPECT_EQ(Load(99), -1);
    bool isReady = false;
    tools.PreLoadTimeline(99, [&] { isReady = true; });
    EXPECT_TRUE(isReady) << "the callback is called even if loading fails";
    // One problem each for the removed instance, the load of 99 and its preloading.
    EXPECT_EQ(loggedProblems.size(), 3u);
}

TEST_F(TimelinesTest, SendsAnEventAtTheEndOfACutScene) {
    struct EndListener : engine::Owner {
        void OnEnd(int instanceId) { endedScene = instanceId; }
        int endedScene = 0;
    } listener;
    Events().Register(EventsDef::ON_TIMELINE_PLAY_END, &listener, &EndListener::OnEnd);
    SceneObject& parent = SceneObject::Create("Place");
    TimelineTools::Instance().ShowTimeline(2, parent);
    // The scene lasts longer than 1 s and less than 7, so the event must not have come yet after
    // this.
    Run(1);
    ASSERT_EQ(parent.ChildCount(), 1);
    EXPECT_EQ(listener.endedScene, 0);
    Run(6);
    EXPECT_EQ(listener.endedScene, parent.Child(0).InstanceId());
}

TEST_F(TimelinesTest, AudienceGetsLoudInALongRally) {
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const std::int64_t home = logic.actorMgr.GetHomeFieldActor()->id,
                       away = logic.actorMgr.GetAwayFieldActor()->id;
    BattleManager::GetInstance().Logic()->badmintonLogic.lastHitInfo.velocity = {1, 1, 1};
    MultyHitSfxController sounds;
    const auto hit = [&](std::int64_t actor, ShotType type) {
        HitInfo info;
        info.hitActorID = actor;
        info.shotType = type;
        sounds.HitOnce(logic, info);
        Run(0.1);
        return sounds.SfxRef()->State();
    };
    // Resetting twice in a row must be as good as once.
    sounds.Reset();
    sounds.Reset();
    Run(0.1);
    ASSERT_NE(sounds.SfxRef(), nullptr);
    hit(away, ShotType::Stand_Smash);
    // One smash of the home player leaves the audience calm; his second one starts the noise.
    EXPECT_EQ(hit(home, ShotType::Stand_Smash), NoiseState::None);
    EXPECT_EQ(hit(home, ShotType::Fly_Smash), NoiseState::In);
    EXPECT_EQ(match.sounds["fight_spike_01"], 1);
    EXPECT_EQ(match.sounds["fight_spike_02"], 1);
    PauseUtils::Pause pause = PauseUtils::PauseMatchAndTime();
    Run(sounds.SfxRef()->inClip->length);
    EXPECT_EQ(sounds.SfxRef()->State(), NoiseState::Loop) << "the audience is no part of the match";
    // Gives up the pause, so the match time runs again.
    pause = {};
    sounds.OnFinishSingle();
    Run(0.1);
    EXPECT_EQ(sounds.SfxRef()->State(), NoiseState::Out);
    Run(sounds.SfxRef()->outClip->length);
    EXPECT_EQ(sounds.SfxRef()->State(), NoiseState::None);
}

TEST_F(TimelinesTest, AudienceFollowsTheVolumeOfTheSoundEffects) {
    const auto audio = std::make_shared<AudioManager>();
    // The manager has to be in place before the controller makes its sound source, since the
    // source joins a group under sfxGroup and so follows its volume.
    App::Instance->audioManager = audio;
    audio->Init();
    MultyHitSfxController sounds;
    sounds.Reset();
    Run(0.1);
    sounds.StartPlayNoise();
    ASSERT_NE(audio->sfxGroup, nullptr);
    EXPECT_EQ(sounds.SfxRef()->source->outputGroup->parent, audio->sfxGroup);
}

}  // namespace
