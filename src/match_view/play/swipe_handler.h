// Turns pointer movements on the court into shots: the path defines the type, the direction and the
// strength. A tap makes the player's character run to that position. Lengths are in screen pixels.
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
    engine::Gradient smashColor{
        .colorKeys = {{{1, 0.86f, 0.45f}}, {{1, 0.6f, 0.2f}, 0.6f}, {{0.74f, 0.1f, 0.05f}, 1}},
        .alphaKeys = {{0}, {0.9f, 0.5f}, {1, 1}}};
    engine::Gradient lobColor = engine::Gradient::Between({1, 1, 1, 0}, {0.55f, 0.9f, 0.78f});
    engine::Gradient normalColor = engine::Gradient::Between({1, 1, 1, 0}, {1, 0.85f, 0.55f});
    engine::Vector3 planeNormal{0, 1, 0}, planePoint;  // the plane of the ground

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void CheckOnClickPanel(engine::Vector2 position);
    bool IsPressed() const { return !presses_.empty(); }
    // Keeps the line under the pointer while the camera moves.
    void OnLateFrame() override;
    static constexpr int FrameOrder = 300;  // updated after the cameras
    // Hides the line, which would otherwise still be there when the next match begins.
    void OnDisabled() override;

    // Calculate a shot from the length and the duration of the swipe. Until the settings for swipes
    // are loaded, the rates are 0 and the type is Drop_Far.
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
        bool canServe;  // whether the player could serve when the swipe began
        // Where the pointer rests, and since when. While it moves, these change all the time.
        engine::Vector2 restPosition;
        double restStart;
    };

    void Swipe(engine::Vector2 movement, float seconds);
    void HideLineLater();

    std::map<int, Press> presses_;  // by pointer id, because each thumb can make its own shots
    engine::Vector2 lineStart_, lineEnd_;  // the swipe of the pointer that moved last
    TimerSystem::Task hideLine_, hideMarker_;
};
