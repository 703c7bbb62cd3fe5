// Calculates where the main camera of a match should be. Lengths are in metres, angles in degrees.
#pragma once

#include "engine/draw/camera.h"

struct RVCameraCtrl {
    // Returns a position behind the followed player, shifted towards the opponent if that one is
    // farther aside than the threshold.
    static engine::Vector3 CalcCameraPosition(float height, engine::Vector3 follow,
                                              engine::Vector3 lookAt, float distance,
                                              float thresholdX, float rate, float limitZ);
    // Returns how far to tilt the camera so that the opponent appears at 90 % of the screen's
    // height. If the opponent is in the box, returns the difference to the default angle.
    static float GetEulerAnglesYow(const engine::Camera* camera, engine::Vector3 lookAt,
                                   float defaultAngle, const engine::Bounds& deadBoundingBox);
    // Returns how far to turn sideways. maxAngle is for players who are a court's width apart.
    static float GetEulerAnglesPitch(engine::Vector3 follow, engine::Vector3 lookAt,
                                     float thresholdX, float maxAngle);
    // Returns a wider field of view the nearer the player is to the centre.
    static float CalcCameraFOV(engine::Vector3 follow, float centerZ, float baseFOV,
                               float thresholdZ, float maxExtraFOV);

    static constexpr float CourtWidth = 5.18f;
};
