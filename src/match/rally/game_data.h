// Who serves next in a match, and the settings of the match.
#pragma once

class BadmintonBaseConfig;
class RVAnimationConfig;

enum class GameType { Normal, Guide, Train, Test, Tower, SpecializeTraining };

struct RVGameData {
    bool isHomeCourtServe = true;
    // True while the serving side must not change, as in some lessons. SetServePlayer() then only
    // has an effect if `force` is true.
    bool isServeLock = false;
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
