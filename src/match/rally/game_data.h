// What a match knows beside its score: who serves next, and the numbers that it is tuned with.
#pragma once

class BadmintonBaseConfig;
class RVAnimationConfig;

enum class GameType { Normal, Guide, Train, Test, Tower, SpecializeTraining };

struct RVGameData {
    bool isHomeCourtServe = true;
    bool isServeLock = false;  // the serve stays where it is, unless it is forced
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
