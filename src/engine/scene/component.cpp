#include "engine/scene/component.h"

#include "engine/scene/scene_manager.h"
#include "engine/tasks/log.h"

namespace engine {

Transform& Component::Transform() const {
    return object_->Transform();
}

void Component::Call(void (Component::*hook)()) {
    CallAndLogErrors("Scene", type_->name, [&] { (this->*hook)(); });
}

void Component::SetEnabled(bool enabled) {
    isEnabled_ = enabled;
    UpdateLive();
}

void Component::Destroy() {
    if (std::exchange(isDestroyed_, true)) return;
    SceneManager::Get().DestroyLater(Ref<Component>(this));
}

void Component::UpdateLive() {
    const bool live = isEnabled_ && isCreated_ && object_->ActiveInHierarchy();
    if (live == isLive_) return;
    isLive_ = live;
    if (live) {
        SceneManager::Get().Join(*this);
        Call(&Component::OnEnabled);
    } else {
        SceneManager::Get().Leave(*this);
        Call(&Component::OnDisabled);
    }
}

void Component::CallEndHooks() {
    const bool wasCreated = isCreated_;
    // If only this component is destroyed, its object can be active. Components that are not
    // created can't become live, so the hooks can't enable this one again.
    if (isDestroyed_) isCreated_ = false;
    UpdateLive();
    // OnDisabled() may have moved the object out of the destroyed one.
    if (!isDestroyed_ && !object_->IsDestroyed()) return;
    isCreated_ = false;
    if (wasCreated) Call(&Component::OnDestroyed);
}

}  // namespace engine
