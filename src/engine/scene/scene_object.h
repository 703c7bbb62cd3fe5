// A thing in a scene: a name, a place, children and components, all of which it owns. Everyone else
// holds a Ref, which is empty once the object is gone; until the end of the frame in which it is
// destroyed, the object still exists.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

namespace engine {

class Scene;

class SceneObject final : public Owner {
  public:
    // Without a parent: a root of the active scene. Under an object that sleeps in a Building it
    // sleeps too.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    // The first active object of that name in any scene, or one below it: "Canvas/Panel".
    static SceneObject* FindActive(std::string_view path);

    SceneObject(const SceneObject&) = delete;
    ~SceneObject() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    std::int32_t InstanceId() const { return instanceId_; }

    // With all that it owns, at the end of the frame.
    void Destroy();
    bool IsDestroyed() const;  // or about to be

    bool ActiveSelf() const { return activeSelf_; }
    bool ActiveInHierarchy() const { return active_; }
    void SetActive(bool active);

    SceneObject* Parent() const { return parent_; }
    // Null makes it a root of the active scene.
    void SetParent(SceneObject* parent, bool keepWorldPlace = true);
    // Makes it a root that outlives its scene.
    void KeepAcrossScenes();
    engine::Scene& Scene() const;

    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children_; }
    int ChildCount() const { return static_cast<int>(children_.size()); }
    SceneObject& Child(int index) const { return *children_.at(index); }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    // "Panel/Title", inactive ones too; null when there is none.
    SceneObject* Find(std::string_view path) const;

    engine::Transform& Transform() { return transform_; }
    const engine::Transform& Transform() const { return transform_; }

    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(TypeOf<T>()));
    }
    Component& AddComponent(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

    // The first of that class or one derived from it; null when there is none.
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
    // On itself first, then below, depth first.
    template <class T>
    T* GetInChildren(bool inactiveToo = false) const {
        if (!active_ && !inactiveToo) return nullptr;
        if (T* found = Get<T>()) return found;
        for (auto& child : children_)
            if (T* found = child->template GetInChildren<T>(inactiveToo)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool inactiveToo = false) const {
        std::vector<T*> found;
        Visit([&](SceneObject& object) {
            if (!object.active_ && !inactiveToo) return false;
            for (auto& component : object.components_)
                if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
            return true;
        });
        return found;
    }
    // On itself first, then above.
    template <class T>
    T* GetInParents() const {
        for (const SceneObject* object = this; object; object = object->parent_)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }

    // Itself and all below, parents first; below those for which the function says false it does
    // not go. Objects must not come or go meanwhile.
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
    friend class SceneWork;

    explicit SceneObject(std::string name);

    void Remove(const Component& component);
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    std::unique_ptr<SceneObject> Detach();
    void Attach(std::unique_ptr<SceneObject> self, SceneObject* parent, engine::Scene* scene);
    void Move(SceneObject* parent, engine::Scene* scene, bool keepWorldPlace);
    void UpdateActive();
    std::vector<Ref<Component>> ComponentsBelow() const;
    void CallEndHooks();

    std::string name_;
    std::int32_t instanceId_;
    SceneObject* parent_ = nullptr;
    engine::Scene* scene_ = nullptr;  // of a root
    std::vector<std::unique_ptr<SceneObject>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    engine::Transform transform_{*this};
    bool activeSelf_ = true;
    bool active_ = false;
    bool destroyed_ = false;
};

// A tree under construction. It sleeps until it is finished, so that all its fields are filled
// before the first hook runs; dropped unfinished, it is gone without one.
class Building {
  public:
    explicit Building(std::string name) : root_(new SceneObject(std::move(name))) {}

    SceneObject& Root() const { return *root_; }
    // Puts the tree where it belongs and wakes it: first every created hook, then the enabled ones.
    SceneObject& Finish(SceneObject* parent);
    SceneObject& Finish(Scene& scene);

  private:
    std::unique_ptr<SceneObject> root_;
};

}  // namespace engine
