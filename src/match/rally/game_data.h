// The state of a match besides the score: who serves next, and the settings.
#pragma once

class BadmintonBaseConfig;
class RVAnimationConfig;

enum class GameType { Normal, Guide, Train, Test, Tower, SpecializeTraining };

struct RVGameData {
    bool isHomeCourtServe = true;
    bool isServeLock = false;  // the server changes only if it is forced
    const BadmintonBaseConfig& baseConfig;
    const RVAnimationConfig& animationNameConfig;

    void SetServePlayer(bool isHomeServe, bool force) {
        if (!isServeLock || force) isHomeCourtServe = isHomeServe;
    }
    void Reset() {
        isHomeCourtServe = true;
        isServeLock = false;
    }
};
