// Follows one touch on a touch area, from the press to the release. The area receives touches only
// while showTouchAreaDebug is true.
#pragma once

#include <optional>

#include "match_view/play/touch_area_handler.h"

class DynamicJoystickController : public engine::Component {
  public:
    bool enableDynamicMode = true;
    engine::Ref<TouchAreaHandler> touchHandler;
    bool showTouchAreaDebug = false;

    void SetDynamicMode(bool enable);
    bool IsDynamicMode() const { return isDynamicMode_; }
    std::optional<int> CurrentTouch() const { return currentTouchId_; }
    engine::Vector2 LastTouchPosition() const { return lastTouchPosition_; }

    void OnFirstFrame() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(DynamicJoystickController, (engine::Component),
                         (enableDynamicMode, touchHandler, showTouchAreaDebug, SetDynamicMode), (),
                         ())

  private:
    void SetupTouchArea();

    bool isDynamicMode_ = false;
    std::optional<int> currentTouchId_;
    engine::Vector2 lastTouchPosition_;
};
