// A place where a finger turns the character of the lobby.
#pragma once

#include <optional>

#include "engine/ui/pointer_event.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/controls/ui_control.h"

class UIDragRotate : public engine::Component,
                     public IWidget,
                     public engine::PointerDownHandler,
                     public engine::DragHandler {
  public:
    float rotationSpeed = 1;  // degrees a pixel
    float smoothFactor = 1;   // the part of the way that it turns in each frame

    void ResetRotation();

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(UIDragRotate, (engine::Component, IWidget),
                         (rotationSpeed, smoothFactor, ResetRotation), (), ())

  private:
    std::optional<engine::Vector2> lastPosition_;
    std::optional<float> initialYaw_;  // none: the actor was never there
    float targetYaw_ = 0;
};
