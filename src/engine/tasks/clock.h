// What time it is. Only `Step` moves it; nothing else in the program reads the machine's clock.
#pragma once

#include <cstdint>

namespace engine {

class Clock {
  public:
    // Seconds since the engine started: of the game, which TimeScale slows; of all frames; and of
    // the world, where time also passes while the program is held up or the device sleeps.
    static double Time();
    static double UnscaledTime();
    static double RealTime();
    static float DeltaTime();
    static float UnscaledDeltaTime();
    static std::int64_t FrameCount();

    static float TimeScale();
    static void SetTimeScale(float scale);

    // The length of a physics step in seconds of the game.
    static float FixedDeltaTime();

    // Frames a second that a window aims at, and how many refreshes of the screen each one waits
    // for (0: none).
    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);
    static int VSyncCount();
    static void SetVSyncCount(int refreshes);

    // Milliseconds since 1970. Starts at the machine's time, or where a test puts it.
    static std::int64_t UtcMilliseconds();
    static void SetUtcMilliseconds(std::int64_t now);
};

}  // namespace engine
