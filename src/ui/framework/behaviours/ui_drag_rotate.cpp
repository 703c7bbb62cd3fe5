#include "ui/framework/behaviours/ui_drag_rotate.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"

COMPONENT(UIDragRotate);

namespace {

engine::SceneObject* Actor() {
    return CharacterStage::Current().RotationActor();
}

}  // namespace

void UIDragRotate::OnFirstFrame() {
    if (!Actor())
        engine::Log::Warning("UI",
                             "Rotation actor not found. Please ensure it is set in UIRTPanel.");
}

void UIDragRotate::OnPointerDown(const engine::PointerEvent&) {
    lastPosition_.reset();
    if (const engine::SceneObject* actor = Actor()) targetYaw_ = actor->Transform().LocalEuler().y;
}

void UIDragRotate::OnDrag(const engine::PointerEvent& event) {
    if (!Actor()) return;
    if (lastPosition_) targetYaw_ -= (event.position.x - lastPosition_->x) * rotationSpeed;
    lastPosition_ = event.position;
}

void UIDragRotate::OnFrame() {
    engine::SceneObject* actor = Actor();
    if (!actor) return;
    const float yaw = actor->Transform().LocalEuler().y;
    if (!initialYaw_) initialYaw_ = targetYaw_ = yaw;
    // The angle is between -180 and 180 degrees, so that the character turns in the shorter
    // direction.
    const float angle = std::remainder(targetYaw_ - yaw, 360.0f);
    actor->Transform().SetLocalEuler({0, yaw + engine::Clamp01(smoothFactor) * angle, 0});
}

void UIDragRotate::ResetRotation() {
    if (initialYaw_) return void(targetYaw_ = *initialYaw_);
    // The initial rotation is unknown before the first frame. The stage knows how the character
    // stands by default.
    CharacterStage::Current().ResetRotation();
}
