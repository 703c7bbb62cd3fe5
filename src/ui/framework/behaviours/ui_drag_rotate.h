// An area in which the player can drag to rotate the character of the lobby.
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
    float rotationSpeed = 1;  // degrees per pixel
    // Part of the remaining angle by which the character turns in each frame, from 0 to 1.
    float smoothFactor = 1;

    void ResetRotation();

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(UIDragRotate, (engine::Component, IWidget),
                         (rotationSpeed, smoothFactor, ResetRotation), (), ())

  private:
    std::optional<engine::Vector2> lastPosition_;
    std::optional<float> initialYaw_;  // in degrees; empty until the character is loaded
    float targetYaw_ = 0;
};
