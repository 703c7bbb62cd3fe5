#include "engine/scene/scene_manager.h"

#include "engine/engine.h"
#include "engine/tasks/step.h"

namespace engine {
namespace {

// Ends the lives of a destroyed object, its components and the objects below it before the first of
// them is freed. Otherwise, code that runs while they are freed could still use them.
void EndLives(SceneObject& destroyed) {
    destroyed.EndLife();
    // The callbacks may change both lists, so the loops use indexes.
    for (std::size_t i = 0; i < destroyed.Components().size(); ++i)
        destroyed.Components()[i]->EndLife();
    for (std::size_t i = 0; i < destroyed.Children().size(); ++i)
        EndLives(*destroyed.Children()[i]);
}

}  // namespace

SceneManager& SceneManager::Get() {
    return Engine::Part<SceneManager>();
}

SceneManager::SceneManager() {
    During(Phase::Physics).Add(life_.GetLife(), [this] {
        Run(FrameHook::FirstFrame, &Component::OnFirstFrame);
        Run(FrameHook::PhysicsStep, &Component::OnPhysicsStep);
    });
    During(Phase::Update).Add(life_.GetLife(), [this] {
        Run(FrameHook::FirstFrame, &Component::OnFirstFrame);
        Run(FrameHook::Frame, &Component::OnFrame);
    });
    During(Phase::Late).Add(life_.GetLife(), [this] {
        Run(FrameHook::FirstFrame, &Component::OnFirstFrame);
        Run(FrameHook::LateFrame, &Component::OnLateFrame);
    });
    During(Phase::Destroy).Add(life_.GetLife(), [this] { DestroyDue(); });
}

SceneManager::~SceneManager() {
    // Destroys the newest objects first, because they may still use older ones.
    const auto destroy = [](const Scene& scene) {
        for (auto root = scene.roots_.rbegin(); root != scene.roots_.rend(); ++root)
            (*root)->Destroy();
    };
    // The hooks may move objects out of destroyed ones or create new ones, which are destroyed in
    // the next round. The limit prevents an endless loop.
    constexpr int Rounds = 8;
    for (int round = 0; round < Rounds; ++round) {
        std::for_each(scenes.rbegin(), scenes.rend(), [&](const auto& scene) { destroy(*scene); });
        destroy(persistent);
        DestroyDue();
    }
}

Scene& SceneManager::Add(std::string name) {
    scenes.emplace_back(new Scene(std::move(name)));
    if (!active) active = scenes.back().get();
    return *scenes.back();
}

Scene& SceneManager::Active() {
    return active ? *active : Add("Main");
}

void SceneManager::Join(Component& component) {
    for (int hook = 0; hook < 4; ++hook)
        if (component.type_->has[hook] && !(hook == 0 && component.hadFirstFrame_))
            lists_[hook].joining.push_back(&component);
}

void SceneManager::Leave(Component& component) {
    for (HookList& list : lists_) {
        std::erase(list.joining, &component);
        // Replaces the component by a null pointer instead of removing it, because Run() may be
        // going through this list.
        std::replace(list.members.begin(), list.members.end(), &component,
                     static_cast<Component*>(nullptr));
    }
}

void SceneManager::Run(FrameHook hook, void (Component::*call)()) {
    HookList& list = lists_[static_cast<int>(hook)];
    std::erase(list.members, nullptr);
    for (Component* component : std::exchange(list.joining, {})) {
        const auto position =
            std::upper_bound(list.members.begin(), list.members.end(), component,
                             [](const Component* a, const Component* b) {
                                 return a->type_->frameOrder < b->type_->frameOrder;
                             });
        list.members.insert(position, component);
    }
    for (std::size_t i = 0; i < list.members.size(); ++i) {
        Component* component = list.members[i];
        if (!component) continue;
        if (hook == FrameHook::FirstFrame) {
            component->hadFirstFrame_ = true;
            list.members[i] = nullptr;
        }
        component->Call(call);
    }
}

void SceneManager::DestroyDue() {
    // The hooks of destroyed objects may destroy further objects.
    while (!objects_.empty() || !components_.empty()) {
        for (const Ref<Component>& ref : std::exchange(components_, {})) {
            Component* component = ref.Get();
            if (!component) continue;
            component->CallEndHooks();
            component->EndLife();
            component->object_->Remove(*component);
        }
        for (const Ref<SceneObject>& object : std::exchange(objects_, {})) {
            if (!object) continue;
            object->CallEndHooks();
            const std::unique_ptr<SceneObject> destroyed = object->Detach();
            EndLives(*destroyed);
        }
    }
    std::erase_if(scenes, [this](const auto& scene) {
        if (!scene->isUnloaded_ || !scene->roots_.empty()) return false;
        if (active == scene.get()) active = nullptr;
        return true;
    });
    if (!active && !scenes.empty()) active = scenes.front().get();
}

}  // namespace engine
