/*
 * Queues window events as they arrive and turns them into mouse, touch and key state once per
 * input phase. The simulating functions send their events through the same window signal as real
 * input, so both take one path: into the queue, then into the state, then out to the listeners.
 * The query functions only read that state, so a simulated event shows up in them after the next
 * input phase, not straight after the call.
 */
#include "engine/ui/input.h"

#include <set>

#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"

namespace engine {
namespace {

using Kind = WindowEvent::Kind;

struct InputState {
    InputState() {
        WindowEvents().Add(life.GetLife(),
                           [this](const WindowEvent& event) { pending.push_back(event); });
        During(Phase::Input).Add(life.GetLife(), [this] { HandleEvents(); });
    }

    static InputState& Get() { return Engine::Part<InputState>(); }

    // Clears what lasts a single frame before applying new events, so an ended touch stays
    // readable until the next call. The queue is swapped out first: an event that a listener
    // raises lands in the new queue and waits for the next frame. Each listener call sees the
    // state up to its own event, not the later ones.
    void HandleEvents() {
        wentDown = false;
        keysDown.clear();
        std::erase_if(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Ended; });
        for (Touch& touch : touches) touch.phase = TouchPhase::Stationary;
        for (const WindowEvent& event : std::exchange(pending, {})) {
            Apply(event);
            events.Call(event);
        }
    }

    void Apply(const WindowEvent& event) {
        switch (event.kind) {
            case Kind::Down:
            case Kind::Move:
            case Kind::Up:
                if (event.touch) ApplyTouch(event);
                if (!event.touch || event.pointerId == 0) ApplyMouse(event);
                break;
            case Kind::KeyDown:
                // A repeated KeyDown for a held key inserts nothing, so it doesn't count as a new
                // press.
                if (keys.insert(event.text).second) keysDown.insert(event.text);
                break;
            case Kind::KeyUp:
                keys.erase(event.text);
                break;
            case Kind::FocusLost:  // without the focus, the window reports no releases
                keys.clear();
                isDown = false;
                for (Touch& touch : touches) touch.phase = TouchPhase::Ended;
                break;
            default:
                break;
        }
    }

    void ApplyMouse(const WindowEvent& event) {
        mouse = event.position;
        // A release leaves wentDown set, so a press and release within one frame still reads as a
        // press, with isDown false.
        if (event.kind == Kind::Down) isDown = wentDown = true;
        if (event.kind == Kind::Up) isDown = false;
    }

    void ApplyTouch(const WindowEvent& event) {
        // Skips ended touches because an id can return in the same frame: two taps with id 0 leave
        // two entries.
        const auto found = std::ranges::find_if(touches, [&](const Touch& touch) {
            return touch.pointerId == event.pointerId && touch.phase != TouchPhase::Ended;
        });
        if (event.kind == Kind::Down) {
            touches.push_back({event.pointerId, event.position, TouchPhase::Began});
        } else if (found != touches.end()) {
            found->position = event.position;
            // Began outlasts moves in its first frame, but a release replaces it, so a tap within
            // one frame shows only as Ended.
            if (event.kind == Kind::Up)
                found->phase = TouchPhase::Ended;
            else if (found->phase != TouchPhase::Began)
                found->phase = TouchPhase::Moved;
        }
    }

    CancellationSource life;
    std::vector<WindowEvent> pending;
    Signal<const WindowEvent&> events;
    Vector2 mouse;
    bool isDown = false, wentDown = false;
    std::vector<Touch> touches;
    std::set<std::string, std::less<>> keys, keysDown;
};

void Simulate(Kind kind, Vector2 position, int pointerId, std::string_view text = {}) {
    // Creates the InputState if there is none yet, because it has to receive this event.
    InputState::Get();
    const bool isTouch = pointerId != Input::Mouse;
    WindowEvents().Call({kind, isTouch, isTouch ? pointerId : 0, position, std::string(text),
                         Clock::UnscaledTime()});
}

}  // namespace

void Input::Down(Vector2 position, int pointerId) {
    Simulate(Kind::Down, position, pointerId);
}
void Input::Move(Vector2 position, int pointerId) {
    Simulate(Kind::Move, position, pointerId);
}
void Input::Up(Vector2 position, int pointerId) {
    Simulate(Kind::Up, position, pointerId);
}
void Input::Tap(Vector2 position, int pointerId) {
    Down(position, pointerId);
    Up(position, pointerId);
}
// The amount travels in the event's position, which Apply() ignores for this kind, so the mouse
// stays where it was.
void Input::Wheel(Vector2 turned) {
    Simulate(Kind::Wheel, turned, Mouse);
}
void Input::Press(std::string_view key) {
    Simulate(Kind::KeyDown, {}, Mouse, key);
    Simulate(Kind::KeyUp, {}, Mouse, key);
}
void Input::Type(std::string_view text) {
    Simulate(Kind::Text, {}, Mouse, text);
}

Vector2 Input::MousePosition() {
    return InputState::Get().mouse;
}
bool Input::MouseWentDown() {
    return InputState::Get().wentDown;
}
bool Input::MouseIsDown() {
    return InputState::Get().isDown;
}
const std::vector<Touch>& Input::Touches() {
    return InputState::Get().touches;
}
bool Input::KeyWentDown(std::string_view key) {
    return InputState::Get().keysDown.contains(key);
}
bool Input::KeyIsDown(std::string_view key) {
    return InputState::Get().keys.contains(key);
}
Signal<const WindowEvent&>& Input::Events() {
    return InputState::Get().events;
}

}  // namespace engine
