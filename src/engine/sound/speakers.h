// The sound output. Sounds are audible while there is a Speakers object. Without one, or without a
// sound card, they are silent but take the same time.
#pragma once

#include <cstdint>
#include <thread>

union SDL_Event;

namespace engine {

class AudioClip;

class Speakers {
  public:
    Speakers();
    Speakers(const Speakers&) = delete;
    Speakers& operator=(const Speakers&) = delete;
    ~Speakers();
    void SetPaused(bool isPaused) const;  // pauses or resumes all sounds
    // Receives the events of SDL. If the sound device was lost, for example because the sound
    // server restarts, opens it again as soon as possible. If none could be opened, tries again
    // when the player returns to the window. Sounds that loop then begin again.
    void OnEvent(const SDL_Event& event);

  private:
    void StopSearch();

    std::jthread search_;  // waits for a sound device
};

// A sound that is playing. If it has ended or never started, calls do nothing.
class Voice {
  public:
    Voice() = default;
    // The loudness ranges from 0 to 1.
    Voice(const AudioClip& clip, bool loop, float loudness);

    void SetLoudness(float loudness) const;
    void Stop() const;
    // Returns whether the sound device was closed after the sound had begun.
    bool IsCutOff() const;

  private:
    int channel_ = -1;
    std::uint64_t id_ = 0;
};

}  // namespace engine
