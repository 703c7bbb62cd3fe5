// Who serves next in a match, and the settings of the match.
#pragma once

class BadmintonBaseConfig;
class RVAnimationConfig;

enum class GameType { Normal, Guide, Train, Test, Tower, SpecializeTraining };

struct RVGameData {
    bool isHomeCourtServe = true;
    bool isServeLock = false;  // the serving side can only be changed with `force`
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
