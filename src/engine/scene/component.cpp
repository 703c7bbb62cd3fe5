#include "engine/scene/component.h"

#include "engine/scene/scene_manager.h"
#include "engine/tasks/log.h"

namespace engine {

Transform& Component::Transform() const {
    return object_->Transform();
}

void Component::Call(void (Component::*hook)()) {
    Guarded("Scene", type_->name, [&] { (this->*hook)(); });
}

void Component::SetEnabled(bool enabled) {
    enabled_ = enabled;
    UpdateLive();
}

void Component::Destroy() {
    if (std::exchange(destroyed_, true)) return;
    SceneManager::Get().DestroyLater(Ref<Component>(this));
}

void Component::UpdateLive() {
    const bool live = enabled_ && created_ && object_->ActiveInHierarchy();
    if (live == live_) return;
    live_ = live;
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
    const bool wasCreated = std::exchange(created_, false);
    UpdateLive();
    if (wasCreated) Call(&Component::OnDestroyed);
}

}  // namespace engine
