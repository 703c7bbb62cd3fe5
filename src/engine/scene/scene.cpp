#include "engine/scene/scene.h"

#include "engine/scene/scene_manager.h"

namespace engine {

Scene& Scene::Create(std::string name) {
    return SceneManager::Get().Add(std::move(name));
}

Scene& Scene::Active() {
    return SceneManager::Get().Active();
}

Scene* Scene::Find(std::string_view name) {
    for (auto& scene : SceneManager::Get().scenes)
        if (scene->name_ == name && !scene->isUnloaded_) return scene.get();
    return nullptr;
}

int Scene::Count() {
    return static_cast<int>(SceneManager::Get().scenes.size());
}

void Scene::Activate() {
    SceneManager::Get().active = this;
}

void Scene::Unload() {
    isUnloaded_ = true;
    // The scene exists until the end of the frame. Another scene becomes active now, so that new
    // objects are not added to this one.
    SceneManager& manager = SceneManager::Get();
    const auto next =
        std::ranges::find_if(manager.scenes, [](const auto& scene) { return !scene->isUnloaded_; });
    if (manager.active == this && next != manager.scenes.end()) manager.active = next->get();
    for (auto& root : roots_) root->Destroy();
}

void Scene::UnloadOthers() {
    Activate();
    for (auto& scene : SceneManager::Get().scenes)
        if (scene.get() != this) scene->Unload();
}

}  // namespace engine
