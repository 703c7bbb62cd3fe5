// The game's clock. Only Step() advances it, so that tests control the time.
#pragma once

#include <cstdint>

namespace engine {

class Clock {
  public:
    // Compensates for rounding errors in the sum of frame times. In seconds.
    static constexpr double Tolerance = 1e-6;

    // Return seconds since the engine started. Time() is game time, which the time scale slows down
    // or speeds up. UnscaledTime() is the sum of all frames. RealTime() also includes the time in
    // which the program was suspended, for example while the device slept.
    static double Time();
    static double UnscaledTime();
    static double RealTime();

    // Return the seconds by which the current frame has advanced Time() and UnscaledTime().
    static float DeltaTime();
    static float UnscaledDeltaTime();

    // Returns the number of frames since the engine started, including the current one.
    static std::int64_t FrameCount();

    static float TimeScale();
    static void SetTimeScale(float scale);

    // Returns the length of a physics step in seconds of game time.
    static float FixedDeltaTime();

    // Return and set the frames per second that the window aims at. Only used if VSyncCount() is 0.
    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);

    // Return and set how many refreshes of the screen each frame waits for. 0: it waits for none.
    static int VSyncCount();
    static void SetVSyncCount(int refreshes);

    // Return and set the date, in milliseconds since 1970, UTC. It starts with the date of the
    // machine and advances with RealTime().
    static std::int64_t UtcMilliseconds();
    static void SetUtcMilliseconds(std::int64_t now);
};

}  // namespace engine
