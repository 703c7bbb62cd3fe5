// Finds the nodes under the pointer and sends them its events. The UI reacts to input only while
// there is an enabled event system.
#pragma once

#include <map>
#include <optional>

#include "engine/tasks/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input.h"
#include "engine/ui/pointer_event.h"

namespace engine {

struct Hit {
    SceneObject* object;
    engine::Graphic* graphic;
};

class EventSystem : public Component {
  public:
    // A drag begins when the pointer has moved by this fraction of the screen's width.
    float dragThreshold = 0.02f;

    // Returns the event system that handles all input, or null. If several are enabled, this is the
    // one that was enabled first.
    static EventSystem* Current();

    // Returns everything that can be touched at this point, from front to back, as of the last
    // layout.
    static std::vector<Hit> HitsAt(Vector2 screen);
    // Finds everything that can be touched at this point, like the function above, but stores the
    // result in `hits`, to reuse its memory.
    static void HitsAt(Vector2 screen, std::vector<Hit>& hits);

    // Return and set the node that receives keys and typed text, or null.
    SceneObject* Selected() const { return selected_.Get(); }
    void Select(SceneObject* object);

    // Calls the handler of all enabled components on the object:
    //   EventSystem::Send(object, &PointerClickHandler::OnPointerClick, event)
    // Returns whether there was a handler. Exceptions are logged.
    template <class Handler>
    static bool Send(SceneObject& object, void (Handler::*call)(const PointerEvent&),
                     const PointerEvent& event) {
        return CallHandlers<Handler>(object,
                                     [&, event](Handler& handler) { (handler.*call)(event); });
    }
    // Returns the nearest object that has an enabled component of the class Handler: this object or
    // one above it. Returns null if there is none.
    template <class Handler>
    static SceneObject* FindHandler(SceneObject* object);
    // Sends the event to the object that FindHandler() returns. Returns this object, or null.
    template <class Handler>
    static SceneObject* SendUp(SceneObject* object, void (Handler::*call)(const PointerEvent&),
                               const PointerEvent& event) {
        SceneObject* receiver = FindHandler<Handler>(object);
        if (receiver) Send(*receiver, call, event);
        return receiver;
    }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(EventSystem, (Component), (dragThreshold), (), ())

  private:
    struct Pointer {
        PointerEvent event;
        Vector2 screen;  // the screen's size at the pointer's last event
        bool isDown = false;
        Ref<SceneObject> pressed;  // the node that gets the release event
        Ref<SceneObject> clicked;  // gets the click if the pointer is released on it
        Ref<SceneObject> dragged;
        std::vector<Ref<SceneObject>> entered;  // the node under the pointer and all above it
        Ref<SceneObject> lastClicked;
        double lastClick = 0;
    };
    // The place of the last press. If a new page has just appeared there, another tap at this place
    // was meant for the old page and is ignored. The same applies to a button that has just
    // replaced the pressed one.
    struct LastPress {
        Vector2 position;
        Ref<Canvas> pressedPage;  // the page that received the press
        Ref<Canvas> currentPage;  // the page that is at this place now
        double shownSince = 0;    // when currentPage appeared, as Clock::UnscaledTime()
        Ref<SceneObject> pressedButton, currentButton;
        double buttonSince = 0;  // when currentButton appeared
    };

    // Calls the function for each enabled component of the object that derives from Handler.
    // Returns whether there was one.
    template <class Handler, class Function>
    static bool CallHandlers(SceneObject& object, Function&& function);
    void Handle(const WindowEvent& event);
    void Down(Pointer& pointer, SceneObject* hit);
    void Move(Pointer& pointer);
    void Up(Pointer& pointer, SceneObject* hit);
    void Enter(Pointer& pointer, SceneObject* hit);
    void EndPress(Pointer& pointer);
    void TrackLastPress();
    // Returns whether a tap on `button` was meant for what was there before.
    bool IsTooLate(Vector2 position, const Canvas* page, const SceneObject* button);

    std::map<int, Pointer> pointers_;
    std::optional<LastPress> lastPress_;
    std::vector<Hit> hits_;  // kept between calls to reuse its memory
    Ref<SceneObject> selected_;
    Subscription input_;
};

template <class Handler, class Function>
bool EventSystem::CallHandlers(SceneObject& object, Function&& function) {
    // Copied, because a handler may add or destroy components.
    std::vector<Ref<Component>> components;
    for (auto& component : object.Components()) components.push_back(component.get());
    bool handled = false;
    for (const Ref<Component>& component : components) {
        if (!component || !component->IsLive()) continue;
        auto* handler = dynamic_cast<Handler*>(component.Get());
        if (!handler) continue;
        CallAndLogErrors("UI", component->Type().name, [&] { function(*handler); });
        handled = true;
    }
    return handled;
}

template <class Handler>
SceneObject* EventSystem::FindHandler(SceneObject* object) {
    for (; object; object = object->Parent())
        for (auto& component : object->Components())
            if (component->IsLive() && dynamic_cast<Handler*>(component.get())) return object;
    return nullptr;
}

}  // namespace engine
