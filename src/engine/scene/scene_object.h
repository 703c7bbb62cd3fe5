// An object in a scene. It has a name and a position, and owns its children and components. Other
// code refers to it with a Ref, which becomes null when the object is gone. A destroyed object
// exists until the end of the frame.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

namespace engine {

class Scene;

class SceneObject final : public Owner {
  public:
    // Without a parent, the object becomes a root of the active scene. If the parent belongs to a
    // Building, the object stays inactive until Building::Finish().
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    // Finds an active object in any scene by its name, or an object below it by a path such as
    // "Canvas/Panel". Returns null if there is none.
    static SceneObject* FindActive(std::string_view path);

    SceneObject(const SceneObject&) = delete;
    ~SceneObject() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    std::int32_t InstanceId() const { return instanceId_; }

    // Destroys the object with its children and components at the end of the frame.
    void Destroy();
    // Returns whether the object is destroyed now or will be at the end of this frame.
    bool IsDestroyed() const;

    bool ActiveSelf() const { return isActiveSelf_; }
    bool ActiveInHierarchy() const { return isActive_; }
    void SetActive(bool active);

    SceneObject* Parent() const { return parent_; }
    // If the parent is null, the object becomes a root of the active scene.
    void SetParent(SceneObject* parent, bool keepWorldPosition = true);
    // Makes the object a root that remains when its scene is unloaded.
    void KeepAcrossScenes();
    engine::Scene& Scene() const;

    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children_; }
    int ChildCount() const { return static_cast<int>(children_.size()); }
    SceneObject& Child(int index) const { return *children_.at(index); }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    // Finds an object below this one by its path, such as "Panel/Title", even if it is inactive.
    // Returns null if there is none.
    SceneObject* Find(std::string_view path) const;

    engine::Transform& Transform() { return transform_; }
    const engine::Transform& Transform() const { return transform_; }

    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(TypeOf<T>()));
    }
    Component& AddComponent(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

    // Returns the first component of this class or a derived one, or null.
    template <class T>
    T* Get() const {
        for (auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : AddComponent<T>();
    }
    // Returns the first component of class T on this object or, depth first, on the objects below
    // it. Returns null if there is none.
    template <class T>
    T* GetInChildren(bool includeInactive = false) const {
        if (!isActive_ && !includeInactive) return nullptr;
        if (T* found = Get<T>()) return found;
        for (auto& child : children_)
            if (T* found = child->template GetInChildren<T>(includeInactive)) return found;
        return nullptr;
    }
    // Returns all components of class T on this object and the objects below it, depth first.
    template <class T>
    std::vector<T*> GetAllInChildren(bool includeInactive = false) const {
        std::vector<T*> found;
        Visit([&](SceneObject& object) {
            if (!object.isActive_ && !includeInactive) return false;
            for (auto& component : object.components_)
                if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
            return true;
        });
        return found;
    }
    // Returns the component of class T on this object or, if there is none, on its nearest ancestor
    // that has one. Returns null if there is none.
    template <class T>
    T* GetInParents() const {
        for (const SceneObject* object = this; object; object = object->parent_)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }

    // Calls the function for this object and all objects below it, parents first. If the function
    // returns false for an object, the objects below that one are skipped. The function must not
    // add or remove objects.
    template <class Function>
    void Visit(Function&& function) const {
        if (!function(const_cast<SceneObject&>(*this))) return;
        for (auto& child : children_) child->Visit(function);
    }

  private:
    friend class Component;
    friend class engine::Scene;
    friend class engine::Transform;
    friend class Building;
    friend class SceneManager;

    explicit SceneObject(std::string name);

    void Remove(const Component& component);
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    std::unique_ptr<SceneObject> Detach();
    void Attach(std::unique_ptr<SceneObject> self, SceneObject* parent, engine::Scene* scene);
    void Move(SceneObject* parent, engine::Scene* scene, bool keepWorldPosition);
    void UpdateActive();
    std::vector<Ref<Component>> ComponentsBelow() const;
    void CallEndHooks();

    std::string name_;
    std::int32_t instanceId_;
    SceneObject* parent_ = nullptr;
    engine::Scene* scene_ = nullptr;  // null if the object has a parent
    std::vector<std::unique_ptr<SceneObject>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    engine::Transform transform_{*this};
    bool isActiveSelf_ = true;
    bool isActive_ = false;
    bool isDestroyed_ = false;
};

// A tree under construction. Its objects stay inactive until Finish(), so that all fields are set
// before the first hook runs. If it is destroyed unfinished, no hook runs.
class Building {
  public:
    explicit Building(std::string name) : root_(new SceneObject(std::move(name))) {}

    SceneObject& Root() const { return *root_; }
    // Adds the tree to a scene and activates it. Calls every OnCreated() before any OnEnabled().
    SceneObject& Finish(SceneObject* parent);
    SceneObject& Finish(Scene& scene);

  private:
    std::unique_ptr<SceneObject> root_;
};

}  // namespace engine
