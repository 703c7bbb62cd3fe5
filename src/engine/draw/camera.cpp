/*
 * Registers enabled cameras, drawables and lights in the shared DrawLists, and converts points
 * between the world and a camera's target. Each conversion builds a new CameraView from the
 * current transform, field of view and target size, so no cached state can become outdated.
 */
#include "engine/draw/camera.h"

#include "engine/draw/draw_lists.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

COMPONENT(Camera);
COMPONENT(Light);

DrawLists& DrawLists::Get() {
    return Engine::Part<DrawLists>();
}

void Camera::OnEnabled() {
    DrawLists::Get().cameras.push_back(this);
}
void Camera::OnDisabled() {
    // Keeps the order of the other cameras, on which Main() relies. A camera that is enabled again
    // goes to the end.
    std::erase(DrawLists::Get().cameras, this);
}
void Drawable::OnEnabled() {
    DrawLists::Get().drawables.push_back(this);
}
void Drawable::OnDisabled() {
    std::erase(DrawLists::Get().drawables, this);
}
void Light::OnEnabled() {
    DrawLists::Get().lights.push_back(this);
}
void Light::OnDisabled() {
    std::erase(DrawLists::Get().lights, this);
}

Camera* Camera::Main() {
    for (Camera* camera : DrawLists::Get().cameras)
        if (!camera->targetTexture) return camera;
    return nullptr;
}

Vector2 Camera::TargetSize() const {
    if (!targetTexture) return Screen::Size();
    return {static_cast<float>(targetTexture->width), static_cast<float>(targetTexture->height)};
}

CameraView Camera::View() const {
    const Quaternion rotation = Transform().Rotation();
    const Vector2 middle = TargetSize() * 0.5f;
    // On screens narrower than 9 : 16, a camera shows the same width as at 9 : 16, and more above
    // and below.
    constexpr float Slimmest = 9 / 16.0f;
    // With a target of 1080 x 2400, this is min(1200, 540 / 0.5625) = 960, so the field of view
    // spans 1920 of the 2400 pixels.
    const float half = std::min(middle.y, middle.x / Slimmest);
    // The limits keep the tangent below positive and finite.
    const float halfAngle = std::clamp(fieldOfView, 1.0f, 179.0f) / 2 * DegreesToRadians;
    return {Transform().Position(),
            rotation * Vector3(1, 0, 0),
            rotation * Vector3(0, 1, 0),
            rotation * Vector3(0, 0, 1),
            middle,
            half / std::tan(halfAngle),
            std::max(nearPlane, 0.01f)};
}

Vector3 Camera::WorldToScreen(Vector3 world) const {
    const CameraView view = View();
    const Vector3 seen = view.FromWorld(world);
    // ToScreen() divides by the distance, which is 0 for a point exactly beside the camera. With a
    // very small distance instead, the result lies far outside of the screen.
    const float distance = std::abs(seen.z) < 1e-6f ? 1e-6f : seen.z;
    const Vector2 screen = view.ToScreen({seen.x, seen.y, distance});
    // Returns the real z, not the substitute. Behind the camera, x and y are mirrored about the
    // middle, so callers must check its sign.
    return {screen.x, screen.y, seen.z};
}

Vector3 Camera::WorldToViewport(Vector3 world) const {
    const Vector3 screen = WorldToScreen(world);
    const Vector2 size = TargetSize();
    return {screen.x / size.x, screen.y / size.y, screen.z};
}

Vector3 Camera::ScreenToWorld(Vector3 screen) const {
    const CameraView view = View();
    // Inverts ToScreen(): at 900 pixels per unit and z = 2, 450 pixels from the middle become 1
    // unit.
    const Vector2 side = (screen.XY() - view.middle) * (screen.z / view.pixelsPerUnit);
    return view.position + view.right * side.x + view.up * side.y + view.forward * screen.z;
}

Ray Camera::ScreenRay(Vector2 screen) const {
    const Vector3 position = Transform().Position();
    // Any positive depth would give the same direction.
    return {position, Normalized(ScreenToWorld({screen.x, screen.y, 1}) - position)};
}

}  // namespace engine
