// What a scene object can do. A component is a class with public fields, which templates fill, and
// with those hooks that it needs; hooks that it does not write cost nothing.
//
//   class Spinner : public Component {
//     public:
//       float speed = 90;
//       void OnFrame() override;
//       BOOST_DESCRIBE_CLASS(Spinner, (Component), (speed), (), ())
//   };
//   COMPONENT(Spinner);  // in the .cpp, with component_type.h: templates know it by its name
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

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    // Enabled, on an object that is active with all its ancestors.
    bool IsLive() const { return live_; }
    // At the end of the frame.
    void Destroy();

    // A failure in a hook ends only that hook; it is logged.
    virtual void OnCreated() {}  // once, when its object is active for the first time
    virtual void OnEnabled() {}
    virtual void OnFirstFrame() {}
    virtual void OnPhysicsStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnRectangleResized() {}
    virtual void OnParentChanged() {}  // of its object or of one above
    // Its object's position is about to be read or set, or was just set: for a component that works
    // that out from fields of its own. The object may be asleep.
    virtual void OnPositionUsed() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    // Among the components of one frame: lower first, then the older.
    static constexpr int FrameOrder = 0;

  private:
    friend class SceneObject;
    friend class SceneWork;

    void Call(void (Component::*hook)());
    void UpdateLive();
    void CallEndHooks();

    SceneObject* object_ = nullptr;
    const ComponentType* type_ = nullptr;
    bool enabled_ = true;
    bool created_ = false;
    bool live_ = false;
    bool hadFirstFrame_ = false;
    bool destroyed_ = false;
};
BOOST_DESCRIBE_STRUCT(Component, (), ())

enum class FrameHook { FirstFrame, PhysicsStep, Frame, LateFrame };

// What is known of a class of components without its fields.
struct ComponentType {
    std::string name;
    std::unique_ptr<Component> (*make)();
    int frameOrder;
    bool has[4];  // by FrameHook
    bool placesObject;
};

template <class T>
const ComponentType& TypeOf() {
    // A member that T inherits unchanged keeps Component as its class.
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
