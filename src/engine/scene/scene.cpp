#include "engine/scene/scene.h"

#include "engine/scene/scene_work.h"

namespace engine {

Scene& Scene::Create(std::string name) {
    return SceneWork::Get().Add(std::move(name));
}

Scene& Scene::Active() {
    return SceneWork::Get().Active();
}

Scene* Scene::Find(std::string_view name) {
    for (auto& scene : SceneWork::Get().scenes)
        if (scene->name_ == name && !scene->unloaded_) return scene.get();
    return nullptr;
}

int Scene::Count() {
    return static_cast<int>(SceneWork::Get().scenes.size());
}

void Scene::Activate() {
    SceneWork::Get().active = this;
}

void Scene::Unload() {
    unloaded_ = true;
    // The scene exists until the end of the frame. Another scene becomes active now, so that new
    // objects are not added to this one.
    SceneWork& work = SceneWork::Get();
    const auto next =
        std::ranges::find_if(work.scenes, [](const auto& scene) { return !scene->unloaded_; });
    if (work.active == this && next != work.scenes.end()) work.active = next->get();
    for (auto& root : roots_) root->Destroy();
}

void Scene::UnloadOthers() {
    Activate();
    for (auto& scene : SceneWork::Get().scenes)
        if (scene.get() != this) scene->Unload();
}

}  // namespace engine
