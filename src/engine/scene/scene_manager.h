// Owns the scenes, and runs the hooks of their components in each frame.
#pragma once

#include "engine/scene/scene.h"

namespace engine {

class SceneManager {
  public:
    static SceneManager& Get();

    SceneManager();
    ~SceneManager();

    Scene& Add(std::string name);
    Scene& Active();

    void Join(Component& component);
    void Leave(Component& component);
    void DestroyLater(Ref<SceneObject> object) { objects_.push_back(object); }
    void DestroyLater(Ref<Component> component) { components_.push_back(component); }

    std::int32_t lastInstanceId = 0;
    std::vector<std::unique_ptr<Scene>> scenes;
    Scene* active = nullptr;
    Scene persistent{"Persistent"};

  private:
    struct HookList {
        std::vector<Component*> members, joining;
    };

    void Run(FrameHook hook, void (Component::*call)());
    void DestroyDue();

    HookList lists_[4];  // one list for each FrameHook
    std::vector<Ref<SceneObject>> objects_;
    std::vector<Ref<Component>> components_;
    CancellationSource life_;
};

}  // namespace engine
