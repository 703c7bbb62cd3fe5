// Turns what a finger does on the court into shots: its way gives their kind, direction and
// strength. A tap sends the player there. Lengths are pixels, as the screen reports them.
#pragma once

#include <map>

#include "core/timers/timer_system.h"
#include "engine/draw/gradient.h"
#include "engine/ui/pointer_event.h"
#include "match/records/shot_type.h"

class SwipeHandler : public engine::Component,
                     public engine::PointerDownHandler,
                     public engine::DragHandler,
                     public engine::PointerUpHandler {
  public:
    // Colours of the line that follows the pointer. The red of a smash is dark because a bright red
    // is as bright as the court, and players who can't tell red from green would not see it.
    engine::Gradient smashColor =
        engine::Gradient::Between({1, 0.9f, 0.6f, 0}, {0.62f, 0.06f, 0.05f});
    engine::Gradient lobColor = engine::Gradient::Between({1, 1, 1, 0}, {0.55f, 0.9f, 0.78f});
    engine::Gradient normalColor = engine::Gradient::Between({1, 1, 1, 0}, {1, 0.85f, 0.55f});
    engine::Vector3 planeNormal{0, 1, 0}, planePoint;  // the ground

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void CheckOnClickPanel(engine::Vector2 position);
    // The line stays under the finger, however the camera moves.
    void OnLateFrame() override;
    static constexpr int FrameOrder = 300;  // behind the camera's brain

    // All of them are 0 without the document of swipes.
    static float CalculateVelocityRate(float length, bool isSmash);
    static float CalculateStrengthRate(float length, bool isSmash);
    static float CalculateVelocity(float seconds, float length);
    static ShotType CalculateShotType(float length);
    static SwipeTimeType GetSwipTimeType(float seconds);

    BOOST_DESCRIBE_CLASS(SwipeHandler, (engine::Component),
                         (smashColor, lobColor, normalColor, planeNormal, planePoint), (), ())

  private:
    struct Press {
        engine::Vector2 position;
        double time;
    };

    void Swipe(engine::Vector2 way, float seconds);
    void HideLineLater();

    std::map<int, Press> presses_;         // by finger: with two thumbs each makes its own shots
    engine::Vector2 lineStart_, lineEnd_;  // of the finger that moved last
    TimerSystem::Task hideLine_, hideMarker_;
};
