// Functions that create tweens, for any value with a setter and for common properties of objects.
// Owners and nodes can be pointers or Refs. If they are null, the tween does nothing.
#pragma once

#include <cmath>

#include "engine/anim/tween_state.h"
#include "engine/scene/scene_object.h"

namespace engine {

namespace detail {

template <class T>
T Between(const T& from, const T& to, float part) {
    if (part == 1) return to;
    if constexpr (std::is_integral_v<T>)
        return static_cast<T>(from + std::llround((double(to) - double(from)) * part));
    else if constexpr (std::is_arithmetic_v<T>)
        return from + (to - from) * part;
    else
        return Lerp(from, to, part);
}

template <class T>
class ValueState final : public TweenState {
  public:
    ValueState(const Ref<Owner>& owner, std::function<T()> get, std::function<void(T)> set, T to,
               float seconds)
        : TweenState(owner, seconds), get_(std::move(get)), set_(std::move(set)), to_(to) {}

    void From(T start) {
        from_ = start;
        if (!ended) set_(start);
    }

  private:
    void Begin() override {
        if (!from_) from_ = get_();
    }
    void Show(float at, InnerCallbacks) override {
        const float part = duration > 0 ? Eased(ease, at / duration, overshoot) : 1;
        set_(Between(*from_, to_, part));
    }
    void RewindInside() override { set_(*from_); }

    std::function<T()> get_;
    std::function<void(T)> set_;
    std::optional<T> from_;
    T to_;
};

}  // namespace detail

template <class T>
class ValueTween : public Tween {
  public:
    using Tween::Tween;

    // Sets the value to `start` now and lets the tween begin there. Without this call, the tween
    // begins with the value that it finds when it starts to run.
    const ValueTween& From(T start) const {
        static_cast<detail::ValueState<T>&>(*state_).From(start);
        return *this;
    }
};

template <class T>
ValueTween<T> TweenValue(const Ref<Owner>& owner, std::type_identity_t<std::function<T()>> get,
                         std::type_identity_t<std::function<void(T)>> set, T to, float seconds) {
    auto state =
        std::make_shared<detail::ValueState<T>>(owner, std::move(get), std::move(set), to, seconds);
    Start(state);
    return ValueTween<T>(std::move(state));
}

// Creates a tween that changes no object, but passes a changing number to the callback in each
// frame.
template <class T>
ValueTween<T> TweenNumber(const Ref<Owner>& owner, std::type_identity_t<T> from, T to,
                          float seconds, std::type_identity_t<std::function<void(T)>> set) {
    return TweenValue<T>(
        owner, [from] { return from; }, std::move(set), to, seconds);
}

// Changes a public field: TweenField(camera, &Camera::fieldOfView, 40, 0.3f)
template <class Object, class T>
ValueTween<T> TweenField(const std::type_identity_t<Ref<Object>>& object, T Object::*field,
                         std::type_identity_t<T> to, float seconds) {
    Object* const raw = object.Get();
    return TweenValue<T>(
        object, [raw, field] { return raw->*field; },
        [raw, field](T value) { raw->*field = value; }, to, seconds);
}

// Changes a value that has a getter and a setter: TweenProperty(slider, &Slider::Value,
// &Slider::SetValue, 1, 0.5f)
template <class Object, class Read, class T>
ValueTween<T> TweenProperty(const std::type_identity_t<Ref<Object>>& object,
                            Read (Object::*get)() const, void (Object::*set)(T),
                            std::type_identity_t<T> to, float seconds) {
    Object* const raw = object.Get();
    return TweenValue<T>(
        object, [raw, get] { return (raw->*get)(); }, [raw, set](T value) { (raw->*set)(value); },
        to, seconds);
}

// The node that a tween changes, given as an object or as one of its components.
class TweenNode {
  public:
    template <class T>
    TweenNode(T* node) : owner(node), transform(node ? &node->Transform() : nullptr) {}
    template <class T>
    TweenNode(const Ref<T>& node) : TweenNode(node.Get()) {}

    Ref<Owner> owner;
    Transform* transform;
};

// Moves the node to this position in world coordinates.
ValueTween<Vector3> TweenPosition(const TweenNode& node, Vector3 to, float seconds);
// Change the scale of the node relative to its parent, for each axis or for all axes.
ValueTween<Vector3> TweenScale(const TweenNode& node, Vector3 to, float seconds);
ValueTween<Vector3> TweenScale(const TweenNode& node, float to, float seconds);
// Turns the node to these angles relative to its parent, in degrees. 720 turns it twice.
ValueTween<Vector3> TweenEuler(const TweenNode& node, Vector3 to, float seconds);

// TweenAnchoredPosition(), TweenFill() and TweenAlpha() accept any component with the field
// `anchoredPosition`, `fillAmount` or `alpha`. TweenAlpha() also accepts components with a `color`.
template <class Node>
ValueTween<Vector2> TweenAnchoredPosition(const Node& node, Vector2 to, float seconds) {
    return TweenField(node, &std::remove_reference_t<decltype(*node)>::anchoredPosition, to,
                      seconds);
}
template <class Node>
ValueTween<float> TweenFill(const Node& node, float to, float seconds) {
    return TweenField(node, &std::remove_reference_t<decltype(*node)>::fillAmount, to, seconds);
}
template <class Node>
ValueTween<float> TweenAlpha(const Node& node, float to, float seconds) {
    using Object = std::remove_reference_t<decltype(*node)>;
    if constexpr (requires(Object & object) { object.alpha; }) {
        return TweenField(node, &Object::alpha, to, seconds);
    } else {
        const Ref<Object> ref = node;
        Object* const raw = ref.Get();
        return TweenValue<float>(
            ref, [raw] { return raw->color.a; }, [raw](float alpha) { raw->color.a = alpha; }, to,
            seconds);
    }
}

// Calls the callback once, after this time.
Tween CallAfter(const Ref<Owner>& owner, float seconds, std::function<void()> callback);

}  // namespace engine
