// The position, rotation and scale of an object, relative to its parent and in the world.
#pragma once

#include "engine/scene/math.h"

namespace engine {

class Component;
class SceneObject;

class Transform {
  public:
    explicit Transform(SceneObject& object) : object_(object) {}

    Vector3 LocalPosition() const {
        Settle();
        return position_;
    }
    Quaternion LocalRotation() const { return rotation_; }
    Vector3 LocalEuler() const { return rotation_.Euler(); }
    Vector3 LocalScale() const { return scale_; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalEuler(Vector3 degrees) { SetLocalRotation(Quaternion::FromEuler(degrees)); }
    void SetLocalScale(Vector3 scale);

    Vector3 Position() const { return ToWorld().move; }
    Quaternion Rotation() const;
    Vector3 Euler() const { return Rotation().Euler(); }
    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetEuler(Vector3 degrees) { SetRotation(Quaternion::FromEuler(degrees)); }

    // Converts from the object's space to world space: ToWorld() * p for points,
    // ToWorld().Direction(v) for directions. ToWorld().Inverse() converts from world space.
    const Affine& ToWorld() const {
        Settle();
        return PlacedToWorld();
    }
    // Returns the same transformation as ToWorld(), but without calling OnPositionUsed() first.
    const Affine& PlacedToWorld() const;
    // Returns a number that increases whenever the object's position, rotation or scale in the
    // world has changed.
    std::uint32_t Version() const {
        PlacedToWorld();
        return version_;
    }

  private:
    friend class Rectangle;  // sets the position of its object
    friend class SceneObject;

    const Transform* Parent() const;
    void Settle() const {
        if (placer_) AskPlacer();
    }
    void AskPlacer() const;
    void Place(Vector3 position);
    void Changed();

    SceneObject& object_;
    Component* placer_ = nullptr;
    Vector3 position_;
    Quaternion rotation_;
    Vector3 scale_{1, 1, 1};
    mutable Affine toWorld_;
    mutable std::uint32_t version_ = 0;
    mutable bool isStale_ = true;
};

}  // namespace engine
