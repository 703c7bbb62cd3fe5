/*
 * Keeps the id and the last position of a single touch. The handlers are added on the first frame,
 * and the first finger down claims currentTouchId_ until it is lifted.
 */
#include "match_view/play/dynamic_joystick_controller.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"

COMPONENT(DynamicJoystickController);

void DynamicJoystickController::OnFirstFrame() {
    SetupTouchArea();
    isDynamicMode_ = enableDynamicMode;
}

void DynamicJoystickController::SetupTouchArea() {
    if (!touchHandler) return;
    touchHandler->OnTouchDown.Add(GetLife(), [this](engine::Vector2 position, int touchId) {
        // A second finger is ignored: while touch 0 is held, touch 1 neither replaces it nor moves
        // the position.
        if (currentTouchId_) return;
        currentTouchId_ = touchId;
        lastTouchPosition_ = position;
    });
    touchHandler->OnTouchUp.Add(GetLife(), [this](engine::Vector2, int touchId) {
        if (currentTouchId_ == touchId) currentTouchId_.reset();
    });
    touchHandler->OnTouchMove.Add(GetLife(), [this](engine::Vector2 position, int touchId) {
        if (currentTouchId_ == touchId) lastTouchPosition_ = position;
    });
}

void DynamicJoystickController::OnFrame() {
    // Compares first, so that SetActive is called only on a change.
    if (touchHandler && touchHandler->Object().ActiveSelf() != showTouchAreaDebug)
        touchHandler->Object().SetActive(showTouchAreaDebug);
}

void DynamicJoystickController::SetDynamicMode(bool enable) {
    // Sets both fields, because OnFirstFrame copies enableDynamicMode and would otherwise undo an
    // earlier call.
    isDynamicMode_ = enableDynamicMode = enable;
    engine::Log::Info("Match", "动态模式设置: {}", enable ? "启用" : "禁用");
}
