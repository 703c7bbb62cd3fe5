// The components of scene objects. A component is a class with public fields, which templates can
// set, and with the hooks that it needs. Frame hooks that it does not override cost nothing.
//
//   class Spinner : public Component {
//     public:
//       float speed = 90;
//       void OnFrame() override;
//       BOOST_DESCRIBE_CLASS(Spinner, (Component), (speed), (), ())
//   };
//   COMPONENT(Spinner);  // in the .cpp, with component_type.h: registers the class for templates
#pragma once

#include <boost/describe/class.hpp>
#include <memory>
#include <string>
#include <type_traits>

#include "engine/scene/math.h"
#include "engine/tasks/life.h"
#include "engine/tasks/type_name.h"

namespace engine {

class SceneObject;
class Transform;
struct ComponentType;

class Component : public Owner {
  public:
    SceneObject& Object() const { return *object_; }
    engine::Transform& Transform() const;
    const ComponentType& Type() const { return *type_; }

    bool Enabled() const { return isEnabled_; }
    void SetEnabled(bool enabled);
    // Returns whether the component is enabled and its object is active with all its ancestors.
    bool IsLive() const { return isLive_; }
    // Destroys the component at the end of the frame.
    void Destroy();

    // Exceptions in hooks are logged and do not affect other hooks.
    virtual void OnCreated() {}  // once, when its object first becomes active
    virtual void OnEnabled() {}
    virtual void OnFirstFrame() {}
    virtual void OnPhysicsStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnRectangleResized() {}
    // Called after the object or one of its ancestors got a new parent, and after the object got a
    // new sibling index.
    virtual void OnParentChanged() {}
    // Called before the object's position is read or set and after it was set, also on inactive
    // objects. For components such as Rectangle, which compute the position from their own fields.
    virtual void OnPositionUsed() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    // Components with a lower value run their frame hooks first. With equal values, the component
    // that was enabled first runs first.
    static constexpr int FrameOrder = 0;

  private:
    friend class SceneObject;
    friend class SceneManager;

    void Call(void (Component::*hook)());
    void UpdateLive();
    void CallEndHooks();

    SceneObject* object_ = nullptr;
    const ComponentType* type_ = nullptr;
    bool isEnabled_ = true;
    bool isCreated_ = false;
    bool isLive_ = false;
    bool hadFirstFrame_ = false;
    bool isDestroyed_ = false;
};
BOOST_DESCRIBE_STRUCT(Component, (), ())

enum class FrameHook { FirstFrame, PhysicsStep, Frame, LateFrame };

// Describes a component class, except for its fields.
struct ComponentType {
    std::string name;
    std::unique_ptr<Component> (*make)();
    int frameOrder;
    bool has[4];  // whether the class overrides each FrameHook
    bool placesObject;
};

template <class T>
const ComponentType& TypeOf() {
    // Finds out which hooks T overrides. The type of &T::OnFrame names the class that defines
    // OnFrame(): if this is Component, T does not override it.
    static const ComponentType type{
        TypeName(typeid(T)),
        []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
        T::FrameOrder,
        {!std::is_same_v<decltype(&T::OnFirstFrame), void (Component::*)()>,
         !std::is_same_v<decltype(&T::OnPhysicsStep), void (Component::*)()>,
         !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>,
         !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>},
        !std::is_same_v<decltype(&T::OnPositionUsed), void (Component::*)()>,
    };
    return type;
}

}  // namespace engine
