#include "engine/sound/speakers.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/engine.h"
#include "engine/sound/audio_clip.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

constexpr int Rate = 44100;
constexpr int OutputChannels = 2;
constexpr int MixerChannels = 32;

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
        if (driver)
            SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
        else
            SDL_ResetHint(SDL_HINT_AUDIODRIVER);
        // Without a window, SDL must not handle Ctrl-C: it would only send an event to the event
        // loop of a window, and the program would not end.
        if (!SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
        isOpen = Mix_OpenAudioDevice(Rate, AUDIO_S16SYS, OutputChannels, 1024, nullptr, 0) == 0;
        if (isOpen)
            Mix_AllocateChannels(MixerChannels);
        else
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return isOpen;
    }

    void Close() {
        isAudible = false;
        if (!std::exchange(isOpen, false)) return;
        std::ranges::fill(voices, 0);  // closing the device ends all sounds
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    bool isOpen = false;
    bool isAudible = false;
    // The number of the last sound on each channel. With it, a Voice checks that its sound was not
    // replaced by another.
    std::uint64_t voices[MixerChannels] = {};
    std::uint64_t lastVoice = 0;
};

Device& GetDevice() {
    return Engine::Part<Device>();
}

int Volume(float loudness) {
    return static_cast<int>(std::clamp(loudness, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f);
}

}  // namespace

Speakers::Speakers() {
    Device& device = GetDevice();
    device.isAudible = device.Open(nullptr);
    if (!device.isAudible)
        Log::Warning("Sound", "cannot open a sound device, so the game is silent: {}",
                     SDL_GetError());
}

Speakers::~Speakers() {
    GetDevice().Close();
}

void Speakers::SetPaused(bool isPaused) const {
    if (GetDevice().isAudible) isPaused ? Mix_Pause(-1) : Mix_Resume(-1);
}

Voice::Voice(const AudioClip& clip, bool loop, float loudness) {
    Device& device = GetDevice();
    if (!device.isAudible || !clip.samples) return;
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return;
    Mix_Volume(channel, Volume(loudness));
    if (Mix_PlayChannel(channel, clip.samples.get(), loop ? -1 : 0) < 0) return;
    channel_ = channel;
    id_ = device.voices[channel] = ++device.lastVoice;
}

void Voice::SetLoudness(float loudness) const {
    if (channel_ >= 0 && GetDevice().voices[channel_] == id_)
        Mix_Volume(channel_, Volume(loudness));
}

void Voice::Stop() const {
    if (channel_ >= 0 && GetDevice().voices[channel_] == id_) Mix_HaltChannel(channel_);
}

AssetRef<AudioClip> DecodeSound(std::span<const std::uint8_t> file, const std::string& name) {
    Device& device = GetDevice();
    if (!device.isOpen) device.Open("dummy");
    SDL_RWops* const bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Mix_Chunk* const samples = bytes ? Mix_LoadWAV_RW(bytes, 0) : nullptr;
    if (bytes) SDL_RWclose(bytes);  // if the file is too short, the mixer does not close it
    if (!samples) {
        Log::Warning("Sound", "cannot decode the sound {}: {}", name, SDL_GetError());
        return nullptr;
    }
    auto clip = std::make_shared<AudioClip>(
        name, static_cast<float>(samples->alen) / (Rate * OutputChannels * sizeof(std::int16_t)));
    clip->samples.reset(samples, Mix_FreeChunk);
    return clip;
}

}  // namespace engine
