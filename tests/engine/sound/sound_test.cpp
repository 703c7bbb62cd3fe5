/*
 * Checks how sounds are decoded, timed and sent to a sound device that may be missing, lost or
 * slow. AudioSource keeps track of what plays even without Speakers, so the timing tests need no
 * device. The device tests choose an SDL driver through the environment, which must happen before
 * SDL opens its audio. They then pass SDL events to Speakers by hand, run some frames and count
 * the busy mixer channels.
 */
#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_source.h"
#include "engine/tasks/clock.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

// A silent WAV file: mono, 8 bits.
std::vector<std::uint8_t> Wave(std::uint32_t rate, std::uint32_t samples) {
    std::vector<std::uint8_t> file;
    // Copies exactly four characters, which is why the tag "fmt " needs its space.
    const auto text = [&](const char* letters) { file.insert(file.end(), letters, letters + 4); };
    const auto number = [&](std::uint32_t value, int bytes) {
        // WAV numbers are little-endian, so the lowest byte goes first: 22050 is 0x5622 and is
        // written as 22 56.
        for (; bytes > 0; --bytes, value >>= 8) file.push_back(value & 0xFF);
    };
    text("RIFF");
    // The size leaves out the first 8 bytes of the 44-byte header, hence 36 plus one byte for each
    // sample.
    number(36 + samples, 4);
    text("WAVE");
    text("fmt ");
    number(16, 4);
    number(1, 2);
    number(1, 2);
    number(rate, 4);
    number(rate, 4);
    number(1, 2);
    number(8, 2);
    text("data");
    number(samples, 4);
    // Samples of 8 bits are unsigned, so silence is the middle value 128 and not 0.
    file.resize(file.size() + samples, 128);
    return file;
}

class SoundTest : public EngineTest {
  protected:
    // Plays 80000 / 8000 = 10 seconds of silence in a loop. loop must be set before Play(), which
    // reads it when it starts the sound.
    void PlayLoop() {
        source.clip = DecodeSound(Wave(8000, 80000), "a.wav");
        source.loop = true;
        source.Play();
    }
    // Notifies the speakers that their device was removed.
    static void LoseDevice(Speakers& speakers) {
        // The braces set the whole event to zero, so adevice.iscapture is 0, which means an output
        // device.
        SDL_Event event{};
        event.type = SDL_AUDIODEVICEREMOVED;
        event.adevice.which = 2;
        speakers.OnEvent(event);
    }
    // Waits until the speakers have found the next device.
    static void AwaitDevice(Speakers& speakers) {
        // Drops other events until the expected one arrives, waiting up to 10 seconds for each. A
        // failed ASSERT leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE
        // to stop as well.
        SDL_Event event{};
        do ASSERT_TRUE(SDL_WaitEventTimeout(&event, 10'000));
        while (event.type != SDL_USEREVENT);
        speakers.OnEvent(event);
    }

    AudioSource& source = SceneObject::Create("source").AddComponent<AudioSource>();
    // A clip made from just a name and a length in seconds is enough for the tests that only check
    // timing.
    AssetRef<AudioClip> half = std::make_shared<AudioClip>("half", 0.5f);
};

TEST_F(SoundTest, DecodesTheLengthOfASound) {
    // 11025 samples at 22050 per second last 0.5 seconds.
    const AssetRef<AudioClip> clip = DecodeSound(Wave(22050, 11025), "a.wav");
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->length, 0.5f, 1e-3f);
    EXPECT_EQ(DecodeSound(std::vector<std::uint8_t>(100, 7), "b.wav"), nullptr);
    ASSERT_EQ(loggedProblems.size(), 1u);
    EXPECT_TRUE(loggedProblems[0].starts_with("Sound: cannot decode the sound b.wav"))
        << loggedProblems[0];
}

TEST_F(SoundTest, IsPlayingUntilTheClipEnds) {
    source.clip = half;
    // With the game time stopped, the sound must still end after 0.5 seconds of real time.
    Clock::SetTimeScale(0);
    source.Play();
    Run(0.4);
    EXPECT_TRUE(source.IsPlaying());
    Run(0.1);
    EXPECT_FALSE(source.IsPlaying());
    // The delay counts as playing: 0.2 + 0.5 = 0.7 seconds, so the source still plays at 0.6 and
    // has ended at 0.7.
    source.PlayDelayed(0.2f);
    Run(0.6);
    EXPECT_TRUE(source.IsPlaying());
    Run(0.1);
    EXPECT_FALSE(source.IsPlaying());

    source.loop = true;
    source.Play();
    source.loop = false;  // takes effect at the next call of Play()
    Run(5);
    EXPECT_TRUE(source.IsPlaying());
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, PlaysOnlyWhileEnabled) {
    source.clip = half;
    source.Play();
    source.SetEnabled(false);
    EXPECT_FALSE(source.IsPlaying());
    // Calls on a disabled source must have no effect, neither now nor as a sound that IsPlaying()
    // reports.
    source.Play();
    source.PlayOnce(half);
    EXPECT_FALSE(source.IsPlaying());
    // A source with playOnAwake starts when it is enabled.
    source.SetEnabled(true);
    EXPECT_TRUE(source.IsPlaying());
    half->Unload();
    EXPECT_FALSE(source.IsPlaying());
    source.playOnAwake = false;
    source.SetEnabled(false);
    source.SetEnabled(true);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, PlaysWithAndWithoutSpeakers) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const AssetRef<AudioClip> clip = DecodeSound(Wave(44100, 4410), "a.wav");
    const AssetRef<AudioClip> music = DecodeSound(Wave(4000, 160000), "music.wav");
    // 160000 samples at 4000 per second last 40 seconds, far longer than the test.
    EXPECT_NEAR(music->length, 40, 1e-3f);
    std::optional<Speakers> speakers;
    speakers.emplace();
    source.clip = clip;
    source.Play();
    // Starts many more sounds at once than a scene normally needs, on top of the one from Play().
    for (int i = 0; i < 100; ++i) source.PlayOnce(clip);
    for (int i = 0; i < 2; ++i) source.PlayOnce(music);
    Run(0.05);
    EXPECT_TRUE(source.IsPlaying());
    // The clip lasts 4410 / 44100 = 0.1 seconds and must end on time after its speakers are gone,
    // at 0.05 + 0.06 seconds. The long music does not keep IsPlaying() true, because it was
    // started with PlayOnce().
    speakers.reset();
    Run(0.06);
    EXPECT_FALSE(source.IsPlaying());
}

// When a sound device is found, Speakers sends SDL_USEREVENT and opens it.
TEST_F(SoundTest, RepeatsLoopsOnTheNextSoundDevice) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    source.clip = DecodeSound(Wave(8000, 80000), "a.wav");
    Speakers speakers;
    source.loop = true;
    source.Play();
    source.PlayOnce(source.clip);
    // Channel -1 stands for all channels. The loop and the single sound use one each.
    EXPECT_EQ(Mix_Playing(-1), 2);
    SDL_Event event{};
    event.type = SDL_USEREVENT;
    speakers.OnEvent(event);
    // Opening the device silences everything. The next frames start the loop again, but not the
    // sound from PlayOnce(), so one channel is busy.
    EXPECT_EQ(Mix_Playing(-1), 0);
    Run(0.05);
    EXPECT_EQ(Mix_Playing(-1), 1);
}

// SDL keeps a broken connection to the sound server as long as its audio is open.
TEST_F(SoundTest, ConnectsAgainAfterTheSoundServerHasRestarted) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // SDL counts the users of each subsystem. This keeps the event queue alive while Speakers
    // shuts down the audio.
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    Speakers speakers;
    PlayLoop();
    LoseDevice(speakers);
    EXPECT_FALSE(SDL_WasInit(SDL_INIT_AUDIO));
    // Decoding must work without a device and must not open the audio again, which the next check
    // confirms.
    EXPECT_TRUE(DecodeSound(Wave(8000, 80000), "b.wav"));
    EXPECT_FALSE(SDL_WasInit(SDL_INIT_AUDIO));
    ASSERT_NO_FATAL_FAILURE(AwaitDevice(speakers));
    Run(0.05);
    EXPECT_EQ(Mix_Playing(-1), 1);
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

// SDL's disk driver writes the sound to a file. If this is a named pipe, opening it takes until a
// reader opens it, too, like a connection to a sound server that does not respond.
TEST_F(SoundTest, LoadsSoundsWhileTheSoundServerDoesNotRespond) {
    std::filesystem::create_directories(folder);
    const std::string output = folder + "/sound";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", output.c_str(), 1);
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    // The first device opens a normal file. The pipe takes its place only afterwards, because the
    // constructor could otherwise wait for a reader. mkfifo also fails if the path still exists.
    Speakers speakers;
    std::filesystem::remove(output);
    ASSERT_EQ(mkfifo(output.c_str(), 0600), 0);
    LoseDevice(speakers);
    alarm(60);  // ends the test if loading waits for the sound server
    // While the device is being opened, a decoded clip has the length 0. The same clip gets its
    // real length of 10 seconds once the device is there, as the check further down shows.
    do source.clip = DecodeSound(Wave(8000, 80000), "a.wav");
    while (source.clip->length > 0);  // the other thread has not opened the pipe yet
    alarm(0);
    source.loop = true;
    source.Play();

    // Opening the read end releases the thread that waits to open the pipe. The reader stays open
    // until the test ends, so that writing to the pipe does not fail for lack of a reader.
    const std::ifstream reader(output);
    std::filesystem::remove(output);  // the next device writes to a normal file
    ASSERT_NO_FATAL_FAILURE(AwaitDevice(speakers));
    EXPECT_NEAR(source.clip->length, 10, 1e-3f);
    Run(0.05);
    EXPECT_EQ(Mix_Playing(-1), 1);
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST_F(SoundTest, StartsLoopsWhenThePlayerReturnsAfterTurningOnTheSound) {
    setenv("SDL_AUDIODRIVER", "none", 1);
    Speakers speakers;
    PlayLoop();
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_GAINED;
    // SDL has no driver called none, so the first return to the window finds no device. The second
    // finds one and must start the loop that was requested long before.
    for (const char* driver : {"none", "dummy"}) {
        setenv("SDL_AUDIODRIVER", driver, 1);
        speakers.OnEvent(event);
        Run(0.05);
    }
    EXPECT_EQ(Mix_Playing(-1), 1);
    // No frame runs before the check. If the event opened the device again, no channel would be
    // busy at this point.
    speakers.OnEvent(event);
    EXPECT_EQ(Mix_Playing(-1), 1) << "a sound that plays must not begin again";
}

TEST(AudioMixerTest, MultipliesTheVolumesOfParentGroups) {
    const auto file = ReadTemplatePart(R"(mixer Master
  groups = [{path: Master}, {path: Master/MUS, level: MusVolume},
            {path: Master/SFX, level: SfxVolume, decibels: -20}])",
                                       "Master.mixer");
    const auto mixer = std::dynamic_pointer_cast<AudioMixer>(*file);
    ASSERT_TRUE(mixer) << file.error;
    // A group is found by its full path or by its last part, but not by a piece of a name such as
    // FX.
    const AssetRef<AudioMixerGroup> effects = mixer->FindGroup("Master/SFX");
    ASSERT_TRUE(effects);
    EXPECT_EQ(mixer->FindGroup("SFX"), effects);
    EXPECT_EQ(mixer->FindGroup("Master")->name, "Master");
    EXPECT_EQ(mixer->FindGroup("FX"), nullptr);
    // Decibels become a factor of 10^(decibels / 20), so -20 gives 0.1.
    EXPECT_NEAR(effects->Loudness(), 0.1f, 1e-6f);
    EXPECT_TRUE(mixer->SetLevel("SfxVolume", -80));
    // -80 counts as silence. The formula alone would give 0.0001, not 0.
    EXPECT_EQ(effects->Loudness(), 0);
    EXPECT_TRUE(mixer->SetLevel("SfxVolume", 0));
    // -6.0206 decibels are a factor of 0.5. The group itself is at 0 decibels, a factor of 1, so
    // the product is 0.5.
    effects->parent->decibels = -6.0206f;
    EXPECT_NEAR(effects->Loudness(), 0.5f, 1e-4f);
    EXPECT_FALSE(mixer->SetLevel("Volume", 0));
    EXPECT_EQ(ReadTemplatePart("mixer M groups=[{path: A/B}]", "m").error,
              "m:1: mixer M: the group above A/B is missing");
    EXPECT_EQ(ReadTemplatePart("", "m").error, "m: expected one part, found 0");
}

}  // namespace
