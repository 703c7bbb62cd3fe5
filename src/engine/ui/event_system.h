// Finds out who is under a finger, and tells them. A scene needs one for its UI to react; switched
// off, fingers reach nobody.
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
    float dragThreshold = 0.02f;  // of the screen's width

    // The oldest live one; null when there is none.
    static EventSystem* Current();

    // All that takes fingers there, as it was last laid out, the nearest first.
    static std::vector<Hit> HitsAt(Vector2 screen);
    // The same without memory of its own.
    static void HitsAt(Vector2 screen, std::vector<Hit>& hits);

    // The node that gets what is typed.
    SceneObject* Selected() const { return selected_.Get(); }
    void Select(SceneObject* object);

    // Calls that handler of all live components on the object:
    //   EventSystem::Send(object, &PointerClickHandler::OnPointerClick, event)
    // Says whether there was one. A failure is logged.
    template <class Handler>
    static bool Send(SceneObject& object, void (Handler::*call)(const PointerEvent&),
                     const PointerEvent& event) {
        return Tell<Handler>(object, [&, event](Handler& handler) { (handler.*call)(event); });
    }
    // The nearest object, from this one up, that has such a handler; null when none has.
    template <class Handler>
    static SceneObject* FindHandler(SceneObject* object);
    // To the nearest that has one, which it returns.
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
        Vector2 screen;  // its size, in whose pixels the event counts
        bool isDown = false;
        Ref<SceneObject> pressed;  // got the press
        Ref<SceneObject> clicked;  // gets the click if the finger is still on it in the end
        Ref<SceneObject> dragged;
        std::vector<Ref<SceneObject>> entered;  // the node under it and all above
        Ref<SceneObject> lastClicked;
        double lastClick = 0;
    };
    // Where a finger pressed last. Who taps there once more, while the page changes, means the one
    // that he has seen.
    struct Place {
        Vector2 position;
        Ref<Canvas> pressed;  // the page that took the press
        Ref<Canvas> page;     // that lies there now
        double since = 0;
    };

    // Calls the function with each live component of the object that is such a handler.
    template <class Handler, class Function>
    static bool Tell(SceneObject& object, Function&& function);
    void Handle(const WindowEvent& event);
    void Down(Pointer& pointer, SceneObject* hit);
    void Move(Pointer& pointer);
    void Up(Pointer& pointer, SceneObject* hit);
    void Enter(Pointer& pointer, SceneObject* hit);
    void EndPress(Pointer& pointer);
    void LookAtPlace();
    bool ComesTooSoon(Vector2 position, const Canvas* page);

    std::map<int, Pointer> pointers_;
    std::optional<Place> place_;
    std::vector<Hit> hits_;  // at that place
    Ref<SceneObject> selected_;
    Subscription input_;
};

template <class Handler, class Function>
bool EventSystem::Tell(SceneObject& object, Function&& function) {
    // A handler may add components, and it may end others.
    std::vector<Ref<Component>> components;
    for (auto& component : object.Components()) components.push_back(component.get());
    bool handled = false;
    for (const Ref<Component>& component : components) {
        if (!component || !component->IsLive()) continue;
        auto* handler = dynamic_cast<Handler*>(component.Get());
        if (!handler) continue;
        Guarded("UI", component->Type().name, [&] { function(*handler); });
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
