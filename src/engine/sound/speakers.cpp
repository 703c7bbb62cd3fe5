#include "engine/sound/speakers.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <condition_variable>
#include <mutex>

#include "engine/engine.h"
#include "engine/sound/audio_clip.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

constexpr int Rate = 44100;
constexpr int OutputChannels = 2;
// The samples per channel that are mixed at once: 46 ms. With half of them, the sound has gaps
// while other programs use the processor.
constexpr int BufferSize = 2048;
constexpr int MixerChannels = 32;
constexpr int MusicChannel = MixerChannels;  // SDL_mixer plays music outside of its channels

void IgnoreError(const char*, int, const char*, int, const char*, ...) {}
// Without a sound card, ALSA would print eight lines to the terminal for each attempt to open a
// device. SDL reports the error, too. Does nothing if SDL does not use ALSA.
void SilenceAlsa() {
    void* const setHandler = dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler");
    if (setHandler) reinterpret_cast<int (*)(decltype(&IgnoreError))>(setHandler)(IgnoreError);
}

// SDL_mixer can only decode sounds while a sound device is open. While there is no Speakers object,
// this is a dummy device.
class Device {
  public:
    Device() = default;
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;
    ~Device() { Close(); }

    // Opens a sound device. If `driver` is null, the system chooses the driver.
    bool Open(const char* driver) {
        Close();
        SilenceAlsa();
        if (driver)
            SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
        else
            SDL_ResetHint(SDL_HINT_AUDIODRIVER);
        // Without a window, SDL must not handle Ctrl-C: it would only send an event to the event
        // loop of a window, and the program would not end.
        if (!SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
        // A device with a small buffer closes sooner. While the next real device is awaited, the
        // dummy device is opened and closed for each sound.
        const int bufferSize = isAwaited ? 64 : driver ? 512 : BufferSize;
        isOpen =
            Mix_OpenAudioDevice(Rate, AUDIO_S16SYS, OutputChannels, bufferSize, nullptr, 0) == 0;
        if (isOpen)
            Mix_AllocateChannels(MixerChannels);
        else
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return isOpen;
    }

    void Close() {
        isAudible = false;
        lastCutOff = lastVoice;
        if (!std::exchange(isOpen, false)) return;
        std::ranges::fill(voices, 0);  // closing the device ends all sounds
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    bool isOpen = false;
    bool isAudible = false;
    // Whether a thread waits for the next sound device. It locks the mutex while it uses SDL's
    // audio, which must be closed then.
    bool isAwaited = false;
    std::mutex audio;
    // Sounds that were loaded while the thread used SDL's audio, and the contents of their files.
    std::vector<std::pair<std::weak_ptr<AudioClip>, std::vector<std::uint8_t>>> undecoded;
    // The number of the last sound on each channel. With it, a Voice checks that its sound was not
    // replaced by another.
    std::uint64_t voices[MixerChannels + 1] = {};
    std::uint64_t lastVoice = 0;
    std::uint64_t lastCutOff = 0;  // the last sound before the device was closed
};

Device& GetDevice() {
    return Engine::Part<Device>();
}

void SetVolume(int channel, float loudness) {
    const int volume = static_cast<int>(std::clamp(loudness, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f);
    channel == MusicChannel ? Mix_VolumeMusic(volume) : Mix_Volume(channel, volume);
}

// Opens a sound to decode it while it plays. Returns null if it is short or damaged.
std::shared_ptr<Mix_Music> OpenMusic(std::span<const std::uint8_t> file) {
    constexpr double ShortestMusic = 30;  // seconds
    std::vector<std::uint8_t> copy(file.begin(), file.end());
    SDL_RWops* const bytes = SDL_RWFromConstMem(copy.data(), static_cast<int>(copy.size()));
    Mix_Music* const music = bytes ? Mix_LoadMUS_RW(bytes, 1) : nullptr;
    if (!music) return nullptr;
    std::shared_ptr<Mix_Music> opened(
        music, [copy = std::move(copy)](Mix_Music* unused) { Mix_FreeMusic(unused); });
    return Mix_MusicDuration(music) >= ShortestMusic ? opened : nullptr;
}

void OpenSpeakers() {
    Device& device = GetDevice();
    device.isAudible = device.Open(nullptr);
    if (!device.isAudible)
        Log::Warning("Sound", "cannot open a sound device, so the game is silent: {}",
                     SDL_GetError());
    for (const auto& [waiting, file] : std::exchange(device.undecoded, {})) {
        const std::shared_ptr<AudioClip> clip = waiting.lock();
        const AssetRef<AudioClip> sound = Exists(clip) ? DecodeSound(file, clip->name) : nullptr;
        if (!sound) continue;
        clip->length = sound->length;
        clip->samples = sound->samples;
        clip->music = sound->music;
    }
}

// Opens a device only to try it. Starts SDL's audio for this, because SDL does not replace a lost
// connection to the sound server.
bool CanOpenDevice(const char* driver) {
    if (SDL_AudioInit(driver) != 0) return false;
    SDL_AudioSpec format{};
    format.freq = Rate;
    format.format = AUDIO_S16SYS;
    format.channels = OutputChannels;
    const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (device) SDL_CloseAudioDevice(device);
    SDL_AudioQuit();
    return device != 0;
}

// Sends an SDL_USEREVENT when a sound device can be opened.
void WaitForDevice(const std::stop_token& stop, std::mutex& audio, const char* driver) {
    std::unique_lock lock(audio);
    std::condition_variable_any stopped;
    while (!stop.stop_requested() && !CanOpenDevice(driver))
        stopped.wait_for(lock, stop, std::chrono::seconds(1), [] { return false; });
    SDL_Event found{};
    found.type = SDL_USEREVENT;
    if (!stop.stop_requested()) SDL_PushEvent(&found);
    SDL_TLSCleanup();  // frees the error messages of this thread
}

// Needs an open device.
AssetRef<AudioClip> Decode(std::span<const std::uint8_t> file, const std::string& name) {
    auto clip = std::make_shared<AudioClip>(name, 0.0f);
    if (const std::shared_ptr<Mix_Music> music = OpenMusic(file)) {
        clip->length = static_cast<float>(Mix_MusicDuration(music.get()));
        clip->music = music;
        return clip;
    }
    SDL_RWops* const bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Mix_Chunk* const samples = bytes ? Mix_LoadWAV_RW(bytes, 0) : nullptr;
    if (bytes) SDL_RWclose(bytes);  // if the file is too short, the mixer does not close it
    if (!samples) {
        Log::Warning("Sound", "cannot decode the sound {}: {}", name, SDL_GetError());
        return nullptr;
    }
    clip->length =
        static_cast<float>(samples->alen) / (Rate * OutputChannels * sizeof(std::int16_t));
    clip->samples.reset(samples, Mix_FreeChunk);
    return clip;
}

}  // namespace

Speakers::Speakers() {
    OpenSpeakers();
}

Speakers::~Speakers() {
    StopSearch();
    GetDevice().Close();
}

void Speakers::StopSearch() {
    search_ = {};  // waits until the thread has ended
    GetDevice().isAwaited = false;
}

void Speakers::OnEvent(const SDL_Event& event) {
    Device& device = GetDevice();
    // Only a device that was open has a number. Another thread waits for the next device, because a
    // sound server that is starting can take seconds to answer.
    if (event.type == SDL_AUDIODEVICEREMOVED && event.adevice.which != 0 && !device.isAwaited) {
        const char* const driver = SDL_GetCurrentAudioDriver();
        device.Close();
        device.isAwaited = true;
        search_ = std::jthread(WaitForDevice, std::ref(device.audio), driver);
    }
    if (event.type == SDL_USEREVENT) {
        StopSearch();
        OpenSpeakers();
    }
    // The player may have turned on the sound in the meantime. To try this more often would make
    // the game jerk on machines without sound.
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED &&
        !device.isAudible && !device.isAwaited)
        device.isAudible = device.Open(nullptr);
}

void Speakers::SetPaused(bool isPaused) const {
    if (!GetDevice().isAudible) return;
    isPaused ? Mix_Pause(-1) : Mix_Resume(-1);
    isPaused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

Voice::Voice(const AudioClip& clip, bool loop, float loudness) {
    Device& device = GetDevice();
    id_ = ++device.lastVoice;
    if (!device.isAudible || !(clip.samples || clip.music)) return;
    const int channel = clip.music ? MusicChannel : Mix_GroupAvailable(-1);
    if (channel < 0) return;
    SetVolume(channel, loudness);
    constexpr int FadeIn = 500;  // milliseconds; music that loops may begin with a loud sample
    const int repeats = loop ? -1 : 0;
    const int result =
        clip.music ? Mix_FadeInMusic(static_cast<Mix_Music*>(clip.music.get()), repeats, FadeIn)
                   : Mix_PlayChannel(channel, clip.samples.get(), repeats);
    if (result < 0) return;
    channel_ = channel;
    device.voices[channel] = id_;
}

void Voice::SetLoudness(float loudness) const {
    if (channel_ >= 0 && GetDevice().voices[channel_] == id_) SetVolume(channel_, loudness);
}

void Voice::Stop() const {
    if (channel_ < 0 || GetDevice().voices[channel_] != id_) return;
    channel_ == MusicChannel ? Mix_HaltMusic() : Mix_HaltChannel(channel_);
}

bool Voice::IsCutOff() const {
    return id_ > 0 && id_ <= GetDevice().lastCutOff;
}

AssetRef<AudioClip> DecodeSound(std::span<const std::uint8_t> file, const std::string& name) {
    Device& device = GetDevice();
    const std::unique_lock lock(device.audio, std::try_to_lock);
    if (!lock) {
        // The thread that waits for a device may be connecting to a sound server, which can take
        // seconds.
        const auto clip = std::make_shared<AudioClip>(name, 0.0f);
        std::erase_if(device.undecoded, [](const auto& sound) { return sound.first.expired(); });
        device.undecoded.emplace_back(clip, std::vector(file.begin(), file.end()));
        return clip;
    }
    if (!device.isOpen) device.Open("dummy");
    const AssetRef<AudioClip> clip = Decode(file, name);
    if (device.isAwaited) device.Close();
    return clip;
}

}  // namespace engine
