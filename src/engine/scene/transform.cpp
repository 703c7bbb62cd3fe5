/*
 * Stores the local placement of an object and computes its world matrix only when it is needed. A
 * change marks the object and everything below it as stale, and PlacedToWorld() refreshes the
 * parents before the object itself. A stale object therefore has only stale objects below it,
 * which lets Changed() stop early.
 */
#include "engine/scene/transform.h"

#include "engine/scene/scene_object.h"

namespace engine {

const Transform* Transform::Parent() const {
    const SceneObject* parent = object_.Parent();
    return parent ? &parent->Transform() : nullptr;
}

void Transform::Changed() {
    if (isStale_) return;  // the objects below were marked as stale together with this one
    isStale_ = true;
    for (auto& child : object_.Children()) child->Transform().Changed();
}

void Transform::AskPlacer() const {
    placer_->OnPositionUsed();
}

void Transform::SetLocalPosition(Vector3 position) {
    // A Rectangle may have changes that were not applied yet. They come first, because otherwise
    // they would replace the new position.
    Settle();
    Place(position);
    Settle();
}

// Does not call Settle(), so it can run inside OnPositionUsed() without asking the placer again.
void Transform::Place(Vector3 position) {
    if (position == position_) return;
    position_ = position;
    Changed();
}

void Transform::SetLocalRotation(Quaternion rotation) {
    if (rotation == rotation_) return;
    rotation_ = rotation;
    Changed();
}

void Transform::SetLocalScale(Vector3 scale) {
    if (scale == scale_) return;
    scale_ = scale;
    Changed();
}

const Affine& Transform::PlacedToWorld() const {
    if (isStale_) {
        toWorld_ = Affine::From(position_, rotation_, scale_);
        if (const Transform* parent = Parent()) toWorld_ = parent->PlacedToWorld() * toWorld_;
        isStale_ = false;
        // Several changes between two reads count as one.
        ++version_;
    }
    return toWorld_;
}

Quaternion Transform::Rotation() const {
    const Transform* parent = Parent();
    return parent ? parent->Rotation() * rotation_ : rotation_;
}

void Transform::SetPosition(Vector3 position) {
    const Transform* parent = Parent();
    // With a parent at (10, 0, 0) that has a scale of 2 and no rotation, the world position (14,
    // 0, 0) becomes the local position (2, 0, 0).
    SetLocalPosition(parent ? parent->ToWorld().Inverse() * position : position);
}

void Transform::SetRotation(Quaternion rotation) {
    const Transform* parent = Parent();
    SetLocalRotation(parent ? parent->Rotation().Inverse() * rotation : rotation);
}

}  // namespace engine
