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
    // From here on, the component counts as not created, so that its hooks can't enable it again.
    const bool wasCreated = std::exchange(isCreated_, false);
    UpdateLive();
    // OnDisabled() may have moved the object out of the destroyed one, which creates it again.
    if (wasCreated && !isCreated_) Call(&Component::OnDestroyed);
}

}  // namespace engine
