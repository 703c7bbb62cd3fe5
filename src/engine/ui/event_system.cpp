/*
 * Turns window events into calls of handler interfaces on scene objects. Handle() sends keys to
 * the selected node. For the mouse and each touch it keeps a Pointer record, finds the front node
 * under it, updates the entered nodes and then passes presses, moves and releases to Down(),
 * Move() and Up(). EndPress() finishes a press however it ends, so that a node is not left pressed
 * or dragged. TrackLastPress() runs at each update and notes what appears at the place of the last
 * press, from which IsTooLate() decides whether a new press came too soon. Several systems can be
 * enabled, but only the first one handles events.
 */
#include "engine/ui/event_system.h"

#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"
#include "engine/ui/canvas_manager.h"

namespace engine {
namespace {

constexpr double DoubleClick = 0.3;  // longest time between the two clicks, in seconds

struct EventSystems {
    std::vector<EventSystem*> live;  // the one enabled first is at the front

    static std::vector<EventSystem*>& Get() { return Engine::Part<EventSystems>().live; }
};

SceneObject* Nearest(Vector2 screen) {
    const std::vector<Hit> hits = EventSystem::HitsAt(screen);
    return hits.empty() ? nullptr : hits.front().object;
}

// Returns the object and all objects above it, from the bottom up.
std::vector<Ref<SceneObject>> WithAncestors(SceneObject* object) {
    // These are Refs and not plain pointers, because a handler may destroy a node while Enter()
    // still goes through the list.
    std::vector<Ref<SceneObject>> objects;
    for (; object; object = object->Parent()) objects.push_back(object);
    return objects;
}

// Returns the page that contains the object. Each page has its own canvas.
Canvas* PageOf(SceneObject* object) {
    for (; object; object = object->Parent())
        if (auto* const canvas = object->Get<Canvas>()) return canvas;
    return nullptr;
}

}  // namespace

EventSystem* EventSystem::Current() {
    return EventSystems::Get().empty() ? nullptr : EventSystems::Get().front();
}

std::vector<Hit> EventSystem::HitsAt(Vector2 screen) {
    std::vector<Hit> hits;
    HitsAt(screen, hits);
    return hits;
}

void EventSystem::HitsAt(Vector2 screen, std::vector<Hit>& hits) {
    CanvasManager::Get().FindHits(screen, hits);
}

void EventSystem::Select(SceneObject* object) {
    if (object == Selected()) return;
    SceneObject* const before = Selected();
    // Set before the handlers run, so that Selected() already returns the new node in OnDeselect()
    // and OnSelect().
    selected_ = object;
    if (before) CallHandlers<SelectHandler>(*before, std::mem_fn(&SelectHandler::OnDeselect));
    if (object) CallHandlers<SelectHandler>(*object, std::mem_fn(&SelectHandler::OnSelect));
}

void EventSystem::Handle(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    if (event.kind == Kind::KeyDown || event.kind == Kind::KeyUp || event.kind == Kind::Text) {
        if (SceneObject* selected = Selected())
            CallHandlers<SelectHandler>(*selected,
                                        [&](SelectHandler& handler) { handler.OnKey(event); });
        return;
    }
    if (event.kind == Kind::FocusLost)  // without the focus, the window reports no releases
        for (auto& [id, pointer] : pointers_) EndPress(pointer);
    if (event.kind == Kind::FocusGained || event.kind == Kind::FocusLost) return;

    const int id = event.touch ? event.pointerId : PointerEvent::Mouse;
    Pointer& pointer = pointers_[id];
    PointerEvent& state = pointer.event;
    state.pointerId = id;
    state.time = event.time;
    if (pointer.screen != Screen::Size())
        // The screen's size has changed, so the positions of the press are no longer valid.
        EndPress(pointer);
    pointer.screen = Screen::Size();
    if (event.kind == Kind::Wheel) {
        // For the wheel, event.position holds the amount of scrolling and not a place. The hit
        // test therefore uses the position from the pointer's previous event.
        state.delta = event.position;
        SendUp(Nearest(state.position), &ScrollHandler::OnScroll, state);
        return;
    }
    state.delta = event.position - state.position;
    state.position = event.position;
    SceneObject* const hit = Nearest(event.position);
    Enter(pointer, hit);
    if (event.kind == Kind::Down) Down(pointer, hit);
    if (event.kind == Kind::Move) Move(pointer);
    if (event.kind != Kind::Up) return;
    Up(pointer, hit);
    // A lifted finger is no longer over anything, so its nodes get their exit events. The mouse
    // stays where it is and keeps them.
    if (event.touch) Enter(pointer, nullptr);
}

void EventSystem::Down(Pointer& pointer, SceneObject* hit) {
    EndPress(pointer);  // in case the last release was not reported
    PointerEvent& event = pointer.event;
    event.pressPosition = event.position;
    event.delta = {};
    event.target = hit;
    pointer.isDown = true;

    // A press outside the selected node deselects it.
    if (Selected() && FindHandler<SelectHandler>(hit) != Selected()) Select(nullptr);

    pointer.dragged = FindHandler<DragHandler>(hit);
    bool mayClick = true;
    if (pointer.dragged)
        CallHandlers<DragHandler>(*pointer.dragged, [&](DragHandler& handler) {
            // A drag handler that returns true here claims the press: no node gets OnPointerDown()
            // or a click from it.
            if (handler.OnMayDrag(event)) mayClick = false;
        });
    SceneObject* clicked = mayClick ? FindHandler<PointerClickHandler>(hit) : nullptr;
    SceneObject* pressed = mayClick ? FindHandler<PointerDownHandler>(hit) : nullptr;
    Canvas* const page = PageOf(hit);
    // Has to run before lastPress_ is replaced below. A press that is too late leaves lastPress_
    // as it is, so the next one is still compared with the earlier press.
    if (clicked && IsTooLate(event.position, page, clicked)) {
        if (pressed == clicked) pressed = nullptr;
        clicked = nullptr;
    } else {
        // A press that hits nothing clickable keeps the page of the press before it. If that page
        // then shows again, it does not count as new.
        const Ref<Canvas> pressedPage = clicked || !lastPress_ ? page : lastPress_->pressedPage;
        lastPress_ = LastPress{.position = event.position,
                               .pressedPage = pressedPage,
                               .currentPage = page,
                               .pressedButton = clicked,
                               .currentButton = clicked};
    }
    // Measured from the release of the last click to this press. After a click at 1.0 s, a press
    // on the same node at 1.2 s raises clickCount to 2, but one at 1.4 s starts again at 1.
    const bool again = clicked && clicked == pointer.lastClicked.Get() &&
                       event.time - pointer.lastClick < DoubleClick;
    event.clickCount = again ? event.clickCount + 1 : 1;
    pointer.clicked = clicked;
    // A node that handles only clicks is stored here too, so that it is sent the release.
    pointer.pressed = pressed ? pressed : clicked;
    if (pressed) Send(*pressed, &PointerDownHandler::OnPointerDown, event);
}

void EventSystem::TrackLastPress() {
    if (!lastPress_) return;
    HitsAt(lastPress_->position, hits_);
    SceneObject* const hit = hits_.empty() ? nullptr : hits_.front().object;
    const double now = Clock::UnscaledTime();
    if (Canvas* const page = PageOf(hit); page != lastPress_->currentPage.Get()) {
        lastPress_->currentPage = page;
        lastPress_->shownSince = now;
    }
    SceneObject* const button = FindHandler<PointerClickHandler>(hit);
    if (button == lastPress_->currentButton.Get()) return;
    lastPress_->currentButton = button;
    lastPress_->buttonSince = now;
}

bool EventSystem::IsTooLate(Vector2 position, const Canvas* page, const SceneObject* button) {
    constexpr double ReactionTime = 0.4;  // seconds that players need to notice a change
    // Presses within this fraction of the screen's width count as being at the same place.
    constexpr float MaxDistance = 0.08f;
    // The page may have changed since the last update, so the record has to be refreshed before it
    // is used.
    TrackLastPress();
    // On a screen 1000 pixels wide, a press 80 or more pixels away from the last one is accepted
    // at once.
    if (!lastPress_ || Length(position - lastPress_->position) >= MaxDistance * Screen::Size().x)
        return false;
    const LastPress& last = *lastPress_;
    const double now = Clock::UnscaledTime();
    // If another page appeared at this place at 10.0 s, a press on it at 10.3 s is too late for
    // the old page, and one at 10.5 s is accepted.
    const bool isNewPage = page == last.currentPage.Get() && page != last.pressedPage.Get() &&
                           now - last.shownSince < ReactionTime;
    // A button that is still there was not replaced, but has moved, for example in a list.
    const bool isReplaced = last.pressedButton && !last.pressedButton->ActiveInHierarchy();
    return isNewPage || (isReplaced && button == last.currentButton.Get() &&
                         now - last.buttonSince < ReactionTime);
}

void EventSystem::Move(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    if (!pointer.isDown || !pointer.dragged) return;
    if (!event.dragging) {
        const float moved = Length(event.position - event.pressPosition);
        // With the default threshold and a width of 1000 pixels, a drag begins after 20 pixels.
        if (moved < dragThreshold * Screen::Size().x) return;
        event.dragging = true;
        // The drag takes the press away from any other node, which gets its release now and no
        // click. If the dragged node itself holds the press, press and click both remain.
        if (pointer.pressed.Get() != pointer.dragged.Get()) {
            const Ref<SceneObject> pressed = std::exchange(pointer.pressed, {});
            pointer.clicked = {};
            if (pressed) Send(*pressed, &PointerUpHandler::OnPointerUp, event);
        }
        if (pointer.dragged) Send(*pointer.dragged, &DragHandler::OnBeginDrag, event);
    }
    if (pointer.dragged) Send(*pointer.dragged, &DragHandler::OnDrag, event);
}

void EventSystem::Up(Pointer& pointer, SceneObject* hit) {
    if (!pointer.isDown) return;
    const Ref<SceneObject> clicked = std::exchange(pointer.clicked, {});
    const bool isClick = clicked && FindHandler<PointerClickHandler>(hit) == clicked.Get();
    const Ref<SceneObject> pressed = std::exchange(pointer.pressed, {});
    if (pressed) Send(*pressed, &PointerUpHandler::OnPointerUp, pointer.event);
    // Tests the node again, because the release handler may have destroyed it.
    if (isClick && clicked) {
        // If the player presses two buttons at once, only the one that is released first is
        // clicked. Otherwise two pages could open on top of each other.
        for (auto& [id, other] : pointers_)
            if (other.clicked.Get() != clicked.Get()) other.clicked = {};
        pointer.lastClicked = clicked;
        pointer.lastClick = pointer.event.time;
        Send(*clicked, &PointerClickHandler::OnPointerClick, pointer.event);
    }
    EndPress(pointer);
}

// Ends a press. Handlers that have not yet received the release or the end of the drag get it now.
void EventSystem::EndPress(Pointer& pointer) {
    // The fields are cleared before any handler is called. If a handler disables the event system,
    // the nested EndPress() finds nothing left to send.
    const Ref<SceneObject> pressed = std::exchange(pointer.pressed, {});
    const Ref<SceneObject> dragged = std::exchange(pointer.dragged, {});
    pointer.clicked = {};
    pointer.isDown = false;
    if (pressed) {
        // A copy, so that isLost does not stay set for the pointer's later events.
        PointerEvent lost = pointer.event;
        lost.isLost = true;
        Send(*pressed, &PointerUpHandler::OnPointerUp, lost);
    }
    if (std::exchange(pointer.event.dragging, false) && dragged)
        Send(*dragged, &DragHandler::OnEndDrag, pointer.event);
}

void EventSystem::Enter(Pointer& pointer, SceneObject* hit) {
    if ((pointer.entered.empty() ? nullptr : pointer.entered.front().Get()) == hit) return;
    // Both lists are local copies, because a handler can cause another Enter(), which replaces
    // pointer.entered.
    const std::vector<Ref<SceneObject>> before = std::exchange(pointer.entered, WithAncestors(hit));
    const std::vector<Ref<SceneObject>> now = pointer.entered;
    // Nodes in both lists get no event. Moving between two children of a panel sends exit and
    // enter to the children, but nothing to the panel.
    const auto has = [](const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& object) {
        return std::ranges::find(list, object) != list.end();
    };
    for (const Ref<SceneObject>& object : before)
        if (object && !has(now, object))
            Send(*object, &PointerExitHandler::OnPointerExit, pointer.event);
    for (const Ref<SceneObject>& object : now)
        if (object && !has(before, object))
            Send(*object, &PointerEnterHandler::OnPointerEnter, pointer.event);
}

void EventSystem::OnCreated() {
    // Also runs while input is disabled, because the player still sees new pages.
    During(Phase::Update).Add(GetLife(), [this] { TrackLastPress(); });
}

void EventSystem::OnEnabled() {
    EventSystems::Get().push_back(this);
    input_ = Input::Events().Add([this](const WindowEvent& event) {
        // All enabled systems subscribe, so the next one takes over as soon as the first is
        // disabled.
        if (Current() == this) Handle(event);
    });
}

void EventSystem::OnDisabled() {
    // Leaves the list first, so that Current() no longer returns this system in the handlers
    // called below.
    std::erase(EventSystems::Get(), this);
    input_.End();
    for (auto& [id, pointer] : pointers_) {
        EndPress(pointer);
        Enter(pointer, nullptr);
    }
    Select(nullptr);
}

COMPONENT(EventSystem);

}  // namespace engine
