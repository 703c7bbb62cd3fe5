// Calculates where the main camera of a match should be. Lengths are in metres, angles in degrees.
#pragma once

#include "engine/draw/camera.h"

struct RVCameraCtrl {
    // Returns a position behind the player (`follow`). If the opponent (`lookAt`) is more than
    // thresholdX to the left or right of the player, the position is shifted to that side.
    static engine::Vector3 CalcCameraPosition(float height, engine::Vector3 follow,
                                              engine::Vector3 lookAt, float distance,
                                              float thresholdX, float rate, float limitZ);
    // Returns how far to tilt the camera so that the opponent appears at 90 % of the screen's
    // height. While the opponent is inside deadBoundingBox (a part of the court), the camera does
    // not follow: the function returns how far to tilt the camera back to defaultAngle.
    static float GetEulerAnglesYow(const engine::Camera* camera, engine::Vector3 lookAt,
                                   float defaultAngle, const engine::Bounds& deadBoundingBox);
    // Returns how far to turn the camera sideways, towards the opponent. The result is maxAngle if
    // the opponent is a whole court's width to the side of the player.
    static float GetEulerAnglesPitch(engine::Vector3 follow, engine::Vector3 lookAt,
                                     float thresholdX, float maxAngle);
    // Returns the field of view: baseFOV, and up to maxExtraFOV more if the player is close to
    // centerZ.
    static float CalcCameraFOV(engine::Vector3 follow, float centerZ, float baseFOV,
                               float thresholdZ, float maxExtraFOV);

    static constexpr float CourtWidth = 5.18f;
};
