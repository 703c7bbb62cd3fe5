// Where sounds come out. As long as one of these exists they are heard; without it, or without a
// sound card, they are silent and take the same time.
#pragma once

#include <cstdint>

namespace engine {

class AudioClip;

class Speakers {
  public:
    Speakers();
    Speakers(const Speakers&) = delete;
    Speakers& operator=(const Speakers&) = delete;
    ~Speakers();
    void Hush(bool isSilent) const;  // all sounds stand still for as long
};

// A sound that is being heard. When it has ended, or never began, every call does nothing.
class Voice {
  public:
    Voice() = default;
    // The loudness is from 0 to 1.
    Voice(const AudioClip& clip, bool loop, float loudness);

    void SetLoudness(float loudness) const;
    void Stop() const;

  private:
    int channel_ = -1;
    std::uint64_t id_ = 0;
};

}  // namespace engine
