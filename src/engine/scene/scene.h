// A scene is a group of root objects that are unloaded together. New objects without a parent are
// added to the active scene.
#pragma once

#include <string>

#include "engine/scene/scene_object.h"

namespace engine {

class Scene final : public Owner {
  public:
    // Creates an empty scene. The first one becomes the active scene.
    static Scene& Create(std::string name);
    static Scene& Active();
    static Scene* Find(std::string_view name);
    static int Count();

    const std::string& Name() const { return name_; }
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots_; }
    void Activate();
    // Destroys the scene and its objects at the end of the frame. If the scene is active, the
    // oldest of the other scenes becomes active at once.
    void Unload();
    void UnloadOthers();

  private:
    friend class SceneObject;
    friend class SceneManager;

    explicit Scene(std::string name) : name_(std::move(name)) {}

    std::string name_;
    std::vector<std::unique_ptr<SceneObject>> roots_;
    bool isUnloaded_ = false;
};

}  // namespace engine
