/*
 * Drives the audio manager through simulated frames and checks mixer levels, playing sources and
 * logged messages. The fixture adds a bundle with the mixer, starts the engine and then gives the
 * app a manager, all before a test body runs. Time passes through Play(), which also ticks the
 * manager, or through Frames(). Sources are found by the names of scene objects below Audio, so
 * the tests depend on those names.
 */
#include "core/audio/audio_manager.h"

#include <gmock/gmock.h>

#include "assets/package_test.h"
#include "config/config_mgr.h"
#include "config/tables/audio_conf.h"
#include "core/app.h"
#include "core/audio/sound_effect.h"
#include "core/audio/sound_helper.h"
#include "engine/draw/particles.h"
#include "engine/scene/component_call.h"
#include "engine/scene/scene.h"
#include "engine/tasks/clock.h"

using engine::SceneObject;
using testing::ElementsAre;

namespace {

struct AudioManagerTest : PackageTest {
    // Runs as the initialiser of the member app, so it may use the base fixture but not clip,
    // which is declared after app.
    App& StartApp() {
        AddBundle("assetraw/audio/mixers", {{"master.mixer", R"(mixer Master
  groups = [{path: Master}, {path: Master/MUS, level: MusVolume},
            {path: Master/SFX, level: SfxVolume}])"}});
        Start();
        App& app = SceneObject::Create("App").AddComponent<App>();
        app.audioManager = std::make_shared<AudioManager>();
        app.audioManager->Init();
        return app;
    }
    void Play(double seconds) {
        // Ten frames make a second. Adding 0.5 rounds to the nearest count, because a product just
        // below a whole number would lose a frame.
        for (int frames = static_cast<int>(seconds * 10 + 0.5); frames > 0; --frames) {
            engine::Step(0.1);
            app.audioManager->Tick();
        }
    }
    int Playing(const char* name) {
        int playing = 0;
        for (auto* source : SceneObject::FindActive(std::string("Audio/") + name)
                                ->GetAllInChildren<engine::AudioSource>())
            playing += source->IsPlaying();
        return playing;
    }

    App& app = StartApp();
    AudioClipRef clip = std::make_shared<engine::AudioClip>("clip", 0.25f);
};

TEST_F(AudioManagerTest, AppliesTheSavedVolumesToTheMixer) {
    SoundHelper::SetSoundVolume(0.5f);  // must be applied later, when the mixer has loaded
    Frames(10);
    AudioManager& audio = *app.audioManager;
    EXPECT_EQ(audio.sfxGroup->decibels, -10);
    EXPECT_EQ(audio.musGroup->decibels, 0);
    // Rates up to 0.05 are silent at -80. Above that the values follow 20 * rate - 20, so 0.06
    // gives -18.8 and 0.5 gives -10, with 0 as the upper limit.
    for (auto [rate, decibels] : {std::pair{0.0f, -80.0f},
                                  {0.05f, -80.0f},
                                  {0.06f, -18.8f},
                                  {0.5f, -10.0f},
                                  {1.0f, 0.0f},
                                  {2.0f, 0.0f}}) {
        SoundHelper::SetBgmVolume(rate);
        EXPECT_FLOAT_EQ(audio.musGroup->decibels, decibels) << rate;
        // The rate is returned as it was set, 2 included; the limit applies to the decibels.
        EXPECT_EQ(SoundHelper::GetBgmVolume(), rate);
    }
    EXPECT_EQ(audio.sfxGroup->decibels, -10);
    SoundHelper::SetSoundVolume(0);
    const auto* const effects = SceneObject::FindActive("Audio/Sfx")->Get<engine::AudioSource>();
    // -80 decibels would be a factor of 0.0001, but a muted group has to be exactly silent.
    EXPECT_EQ(effects->outputGroup->Loudness(), 0);
}

TEST_F(AudioManagerTest, TimedSoundsEndAfterTheirGameTime) {
    // The second argument is the time in seconds. The clip lasts a quarter of a second, so it has
    // to repeat.
    app.audioManager->timeAudio->Play(clip, 1, 1, nullptr);
    app.audioManager->timeAudio->Play(clip, 2, 1, nullptr);
    Play(0.9);
    EXPECT_EQ(Playing("TimeAudio"), 2);
    engine::Clock::SetTimeScale(0);
    // At time scale 0 the frames go on while game time stands still, so neither sound ends.
    Play(5);
    EXPECT_EQ(Playing("TimeAudio"), 2);
    engine::Clock::SetTimeScale(1);
    // 0.9 + 0.2 = 1.1 seconds of game time, which is past the end of the first sound but not of
    // the second.
    Play(0.2);
    EXPECT_EQ(Playing("TimeAudio"), 1);
    // The first sound has ended, so the new sound uses its audio source again.
    app.audioManager->timeAudio->Play(clip, 1, 1, nullptr);
    EXPECT_EQ(SceneObject::FindActive("Audio/TimeAudio")->Components().size(), 2u);
}

TEST_F(AudioManagerTest, ManualSoundsRepeatUntilTheirIdIsStopped) {
    ManualAudioController& manual = *app.audioManager->manualAudio;
    ManualAudioHandle first{manual.Play(clip, 1, nullptr)};
    EXPECT_EQ(manual.PlayDelayed(clip, 1, 1, nullptr), 2);
    Play(5);
    EXPECT_EQ(Playing("ManualAudio"), 2);
    first.Stop();
    EXPECT_TRUE(first.IsStopped());
    EXPECT_EQ(Playing("ManualAudio"), 1);
    // Id 1 was already stopped through its handle, so a second stop is logged as invalid.
    manual.Stop(1);
    EXPECT_THAT(loggedProblems, ElementsAre("Audio: invalid handle: 1"));
}

TEST_F(AudioManagerTest, MusicRepeatsAfterItsIntro) {
    BgmController& bgm = *app.audioManager->bgm;
    const AudioClipRef loop = std::make_shared<engine::AudioClip>("loop", 0.25f);
    bgm.Play(clip, loop, 0.3f, 0.6f);
    // The intro lasts 0.25 seconds: it still runs after 0.2 and has given way to the loop after
    // 0.4. The loop has a volume of its own, 0.6.
    Play(0.2);
    EXPECT_EQ(bgm.source.clip, clip);
    Play(0.2);
    EXPECT_EQ(bgm.source.clip, loop);
    EXPECT_EQ(bgm.source.volume, 0.6f);
    Play(5);
    EXPECT_EQ(Playing("Bgm"), 1);
    bgm.Stop();
    Play(1);
    EXPECT_EQ(Playing("Bgm"), 0);
}

TEST_F(AudioManagerTest, LogsUnknownSoundKeysAndRequestsMissingClipsOnce) {
    AudioManager& audio = *app.audioManager;
    audio.PlaySfx("button");
    ConfigMgr::GetInstance().configInited = true;
    ASSERT_EQ(AudioConfManager::Load("\n1,,button,none.wav,0.5\n"), "");
    audio.PlaySfx("bottom");
    EXPECT_THAT(loggedProblems,
                ElementsAre("Audio: 配置未初始化，无法播放音效", "Audio: 音效表不存在key: bottom"));
    // A clip that cannot be loaded is requested only once.
    audio.PlaySfx("button");
    // Gives the request for none.wav time to fail, so that its messages are logged before they are
    // counted.
    Frames(10);
    const std::size_t before = loggedProblems.size();
    int answers = 0;
    audio.GetClip("none.wav", [&](const AudioClipRef& none) { answers += none == nullptr; });
    // The callback has run within GetClip(), without waiting for a frame, because the failure is
    // remembered.
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(loggedProblems.size(), before);
}

TEST_F(AudioManagerTest, NodesOfTemplatesPlayTheirSoundsInTurn) {
    ConfigMgr::GetInstance().configInited = true;
    ASSERT_EQ(AudioConfManager::Load("\n1,,a,a.wav,1\n2,,b,b.wav,1\n"), "");
    std::string played;
    const engine::Subscription log = engine::Log::Listen([&](const engine::LogLine& line) {
        // Skips the five characters of the prefix and keeps the first one of the key, which is
        // enough for keys of one letter.
        if (line.text.starts_with("key: ")) played += line.text[5];
    });
    const auto playedIn = [&](int frames) {
        Frames(frames);
        return std::exchange(played, "");
    };
    SceneObject& page = SceneObject::Create("page");
    page.AddComponent<SoundEffect>().keys = {"a", "b"};
    page.SetActive(false);
    EXPECT_EQ(playedIn(2), "") << "a page that is only prepared must not be heard";
    // Each activation plays the next key, and the third starts over. Preparing the page has not
    // used up the first key.
    for (const char* sound : {"a", "b", "a"}) {
        page.SetActive(true);
        EXPECT_EQ(playedIn(2), sound);
        page.SetActive(false);
    }
    page.SetActive(true);
    playedIn(2);
    engine::CallMethod(page, "PlaySfx", "b");  // as an animation event does
    EXPECT_EQ(playedIn(2), "b");

    SceneObject& dust = SceneObject::Create("dust");
    // Stays inactive until the particle system is set up, so playOnAwake is already false when the
    // node is activated.
    dust.SetActive(false);
    auto& particles = dust.AddComponent<engine::ParticleSystem>();
    particles.playOnAwake = particles.loop = false;
    dust.AddComponent<SoundEffect>().keys = {"a"};
    dust.SetActive(true);
    // With a particle system on the node, the sound waits for the particles to play, not for the
    // activation.
    EXPECT_EQ(playedIn(2), "");
    particles.Play();
    EXPECT_EQ(playedIn(200), "a");
}

}  // namespace
