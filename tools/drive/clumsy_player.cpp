#include "drive/clumsy_player.h"

#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/ui/event_system.h"
#include "match_view/play/swipe_handler.h"

using engine::Vector2;

namespace {

constexpr double TapSeconds = 0.08;
// After this time, the player makes no more clumsy touches. In some levels, the opponent gets no
// points, so a match would not end if the player never won a rally.
constexpr double MaxClumsySeconds = 300;

// Returns whether a press at this point reaches the court. A button or a story may be in front of
// it.
bool IsOnCourt(Vector2 point) {
    using engine::EventSystem;
    const std::vector<engine::Hit> hits = EventSystem::HitsAt(point);
    const engine::SceneObject* const receiver =
        hits.empty() ? nullptr
                     : EventSystem::FindHandler<engine::PointerDownHandler>(hits.front().object);
    return receiver && receiver->Get<SwipeHandler>();
}

}  // namespace

void ClumsyPlayer::Update(double time) {
    gesture_.DoUntil(time);
    const bool isFirstBusy = !gesture_.IsOver() && gesture_.pointerId == 0;
    if (!isFirstBusy) SwipePlayer::Update(time);
    if (!startedAt_) startedAt_ = time;
    if (gesture_.IsOver() && time >= nextGestureAt_ && time - *startedAt_ < MaxClumsySeconds)
        StartGesture(time);
}

Vector2 ClumsyPlayer::DrawPlace() {
    // Metres. A half of the court is 6.7 m long, and the court is 5.2 m wide.
    constexpr float MaxX = 3.5f, MaxZ = 8;
    const engine::Camera* const camera = engine::Camera::Main();
    const engine::Vector3 floor{Draw(-MaxX, MaxX), 0, Draw(-MaxZ, MaxZ)};
    const Vector2 screen = engine::Screen::Size();
    const Vector2 point = camera ? camera->WorldToScreen(floor).XY() : screen * 0.5f;
    return {std::clamp(point.x, 1.0f, screen.x - 1), std::clamp(point.y, 1.0f, screen.y - 1)};
}

void ClumsyPlayer::StartGesture(double time) {
    nextGestureAt_ = time + Draw(0.2f, 3);
    const Vector2 place = DrawPlace();
    if (!IsOnCourt(place)) return;
    gesture_ = {};
    gesture_.pointerId = IsSwiping() || Draw(0, 1) < 0.3f ? 1 : 0;
    const float kind = Draw(0, 1);
    if (kind < 0.6f) return gesture_.AddSwipe(time, place, place, TapSeconds);
    if (kind < 0.7f) return gesture_.AddSwipe(time, place, place, Draw(0.3f, 3));
    if (kind < 0.85f) return AddCircle(time, place);
    for (int swipes = 0; swipes < 6; ++swipes) {
        const double seconds = Draw(0.03f, 0.2f);
        gesture_.AddSwipe(time, DrawPlace(), DrawPlace(), seconds);
        time += seconds;
    }
}

void ClumsyPlayer::AddCircle(double time, Vector2 start) {
    constexpr int Steps = 30;
    const float radius = engine::Screen::Size().x * Draw(0.05f, 0.4f);
    const double seconds = Draw(0.3f, 2);
    const auto add = [&](TouchAction::Kind kind, int step) {
        const float angle = 2 * engine::Pi * static_cast<float>(step) / Steps;
        gesture_.actions.push_back({time + seconds * step / Steps,
                                    kind,
                                    start + Vector2{1 - std::cos(angle), std::sin(angle)} * radius,
                                    {}});
    };
    add(TouchAction::Kind::Down, 0);
    for (int step = 1; step < Steps; ++step) add(TouchAction::Kind::Move, step);
    add(TouchAction::Kind::Up, Steps);
}
