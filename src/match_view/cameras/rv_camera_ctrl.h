// Where the main camera of a match wants to be. Lengths are metres, angles degrees.
#pragma once

#include "engine/draw/camera.h"

struct RVCameraCtrl {
    // Beside the followed player, leaning towards the other when that one is farther aside than the
    // threshold.
    static engine::Vector3 CalcCameraPosition(float height, engine::Vector3 follow,
                                              engine::Vector3 lookAt, float distance,
                                              float thresholdX, float rate, float limitZ);
    // How far to turn so that the opponent stands at nine tenths of the screen's height; inside of
    // the box, to the default.
    static float GetEulerAnglesYow(const engine::Camera* camera, engine::Vector3 lookAt,
                                   float defaultAngle, const engine::Bounds& deadBoundingBox);
    // How far to turn aside, that much at a full court's width.
    static float GetEulerAnglesPitch(engine::Vector3 follow, engine::Vector3 lookAt,
                                     float thresholdX, float maxAngle);
    // Wider the nearer the player is to the center.
    static float CalcCameraFOV(engine::Vector3 follow, float centerZ, float baseFOV,
                               float thresholdZ, float maxExtraFOV);

    static constexpr float CourtWidth = 5.18f;
};
