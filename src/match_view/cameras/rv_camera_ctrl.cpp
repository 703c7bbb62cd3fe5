/*
 * Calculates position, tilt, sideways turn and field of view from the arguments alone; nothing is
 * kept between calls. Position and sideways turn both use Beyond(), so they ignore small sideways
 * offsets and start from zero at the threshold, without a jump.
 */
#include "match_view/cameras/rv_camera_ctrl.h"

#include "engine/scene/transform.h"

using engine::Vector3;

namespace {

// Returns by how much an offset exceeds the threshold, with the sign of the offset.
float Beyond(float offset, float threshold) {
    // With a threshold of 2, an offset of -3 gives -1, and an offset of 1.5 gives 0.
    const float beyond = std::max(std::abs(offset) - threshold, 0.0f);
    return offset < 0 ? -beyond : beyond;
}

}  // namespace

Vector3 RVCameraCtrl::CalcCameraPosition(float height, Vector3 follow, Vector3 lookAt,
                                         float distance, float thresholdX, float rate,
                                         float limitZ) {
    // With follow.z 3, lookAt.z 1 and limitZ 0.5, the camera moves back by another 1.5.
    const float passed = follow.z > lookAt.z ? follow.z - lookAt.z - limitZ : 0;
    return {follow.x + Beyond(lookAt.x - follow.x, thresholdX) * rate, height,
            follow.z - distance - std::max(passed, 0.0f)};
}

float RVCameraCtrl::GetEulerAnglesYow(const engine::Camera* camera, Vector3 lookAt,
                                      float defaultAngle, const engine::Bounds& deadBoundingBox) {
    if (!camera) return 0;
    if (deadBoundingBox.Contains(lookAt)) return defaultAngle - camera->Transform().LocalEuler().x;
    // A positive result tilts down: at a field of view of 55 and a viewport height of 0.7, it is
    // 11 degrees.
    return camera->fieldOfView * (0.9f - camera->WorldToViewport(lookAt).y);
}

float RVCameraCtrl::GetEulerAnglesPitch(Vector3 follow, Vector3 lookAt, float thresholdX,
                                        float maxAngle) {
    // Keeps the divisor below positive.
    if (CourtWidth <= thresholdX) return 0;
    return Beyond(lookAt.x - follow.x, thresholdX) * maxAngle / (CourtWidth - thresholdX);
}

float RVCameraCtrl::CalcCameraFOV(Vector3 follow, float centerZ, float baseFOV, float thresholdZ,
                                  float maxExtraFOV) {
    const float distance = std::abs(follow.z - centerZ);
    if (thresholdZ <= 0 || distance > thresholdZ) return baseFOV;
    // With thresholdZ 2 and maxExtraFOV 20, a distance of 0.5 adds 15 degrees.
    return baseFOV + (thresholdZ - distance) / thresholdZ * maxExtraFOV;
}
