// The game's clock. Only Step() advances it, so that tests control the time.
#pragma once

#include <cstdint>

namespace engine {

class Clock {
  public:
    // Return seconds since the engine started. Time() is game time, which the time scale slows down
    // or speeds up. UnscaledTime() is the sum of all frames. RealTime() also includes the time in
    // which the program was suspended, for example while the device slept.
    static double Time();
    static double UnscaledTime();
    static double RealTime();
    static float DeltaTime();
    static float UnscaledDeltaTime();
    static std::int64_t FrameCount();

    static float TimeScale();
    static void SetTimeScale(float scale);

    // Returns the length of a physics step in seconds of game time.
    static float FixedDeltaTime();

    // The frames per second that a window aims at, and the screen refreshes per frame (0: no wait).
    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);
    static int VSyncCount();
    static void SetVSyncCount(int refreshes);

    // Milliseconds since 1970, UTC. Starts with the machine's time and advances with RealTime().
    static std::int64_t UtcMilliseconds();
    static void SetUtcMilliseconds(std::int64_t now);
};

}  // namespace engine
