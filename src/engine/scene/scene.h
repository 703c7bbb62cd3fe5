// Scenes: the roots that come and go together. One of them is active: new roots go there.
#pragma once

#include <string>

#include "engine/scene/scene_object.h"

namespace engine {

class Scene final : public Owner {
  public:
    // A new empty scene. The first becomes the active one.
    static Scene& Create(std::string name);
    static Scene& Active();
    static Scene* Find(std::string_view name);
    static int Count();

    const std::string& Name() const { return name_; }
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots_; }
    void Activate();
    // With everything in it, at the end of the frame. Another one becomes active.
    void Unload();
    void UnloadOthers();

  private:
    friend class SceneObject;
    friend class SceneWork;

    explicit Scene(std::string name) : name_(std::move(name)) {}

    std::string name_;
    std::vector<std::unique_ptr<SceneObject>> roots_;
    bool unloaded_ = false;
};

}  // namespace engine
