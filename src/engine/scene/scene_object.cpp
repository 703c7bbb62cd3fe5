/*
 * Keeps the tree of scene objects and the state that follows from it. Detach() and Attach() move
 * the owning pointer between the child list of a parent and the root list of a scene. Whether an
 * object is active depends on the objects above it, so UpdateActive() works the state out again
 * after an attach or a SetActive(), and only then runs hooks. Destroy() only queues the object;
 * the scene manager later calls CallEndHooks() and detaches it.
 */
#include "engine/scene/scene_object.h"

#include "engine/scene/scene.h"
#include "engine/scene/scene_manager.h"
#include "engine/tasks/erase.h"
#include "engine/tasks/log.h"

namespace engine {

SceneObject::SceneObject(std::string name)
    : name_(std::move(name)), instanceId_(++SceneManager::Get().lastInstanceId) {}

SceneObject::~SceneObject() {
    // Stops all callbacks before any member is destroyed.
    EndLife();
    for (auto& component : components_) component->EndLife();
}

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    return Building(std::move(name)).Finish(parent);
}

SceneObject& Building::Finish(SceneObject* parent) {
    if (!parent) return Finish(Scene::Active());
    SceneObject& root = *root_;
    root.Attach(std::move(root_), parent, nullptr);
    return root;
}

SceneObject& Building::Finish(Scene& scene) {
    SceneObject& root = *root_;
    root.Attach(std::move(root_), nullptr, &scene);
    return root;
}

SceneObject* SceneObject::FindActive(std::string_view path) {
    const std::size_t slash = path.find('/');
    SceneObject* found = nullptr;
    // For "Canvas/Panel", looks for an active object named "Canvas" and then for "Panel" below it.
    // If that "Canvas" has no "Panel", the search goes on with further objects of the same name.
    const auto look = [&](SceneObject& object) {
        if (found || !object.isActive_) return false;
        if (object.name_ == path.substr(0, slash))
            found = slash == path.npos ? &object : object.Find(path.substr(slash + 1));
        return !found;
    };
    SceneManager& manager = SceneManager::Get();
    for (auto& scene : manager.scenes)
        for (auto& root : scene->roots_) root->Visit(look);
    for (auto& root : manager.persistent.roots_) root->Visit(look);
    return found;
}

void SceneObject::Destroy() {
    if (std::exchange(isDestroyed_, true)) return;
    SceneManager::Get().DestroyLater(Ref<SceneObject>(this));
}

bool SceneObject::IsDestroyed() const {
    // Destroy() sets the flag on one object only, so the objects below it ask upwards. One that is
    // moved out in time therefore no longer counts as destroyed.
    return isDestroyed_ || (parent_ && parent_->IsDestroyed());
}

void SceneObject::SetActive(bool active) {
    isActiveSelf_ = active;
    UpdateActive();
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPosition) {
    if (parent == parent_) return;
    // Starts at the new parent itself, so this also rejects an object as its own parent. In a
    // cycle, loops that go up through parent_ would never end.
    for (SceneObject* above = parent; above; above = above->parent_)
        if (above == this)
            return Log::Error("Scene", "{} cannot become a child of {}, which is below it", name_,
                              parent->name_);
    Move(parent, parent ? nullptr : &Scene::Active(), keepWorldPosition);
}

void SceneObject::KeepAcrossScenes() {
    Move(nullptr, &SceneManager::Get().persistent, true);
}

void SceneObject::Move(SceneObject* parent, engine::Scene* scene, bool keepWorldPosition) {
    // Reads the world values before the move, because they depend on the old parent.
    const Affine world = transform_.ToWorld();
    const Quaternion rotation = transform_.Rotation();
    Attach(Detach(), parent, scene);
    if (!keepWorldPosition) return;
    transform_.SetPosition(world.move);
    transform_.SetRotation(rotation);
    const Affine above = parent ? parent->transform_.ToWorld() : Affine();
    // An axis with world length 6 below a parent axis with length 2 gets the local scale 3. A
    // parent axis with no length gives 0 instead of a division by zero.
    const auto ratio = [](Vector3 size, Vector3 unit) {
        return Length(unit) > 0 ? Length(size) / Length(unit) : 0;
    };
    transform_.SetLocalScale(
        {ratio(world.x, above.x), ratio(world.y, above.y), ratio(world.z, above.z)});
}

engine::Scene& SceneObject::Scene() const {
    return scene_ ? *scene_ : parent_->Scene();
}

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    // An attached object has either a parent or a scene. The root of an unfinished Building has
    // neither, so it must not get here.
    return parent_ ? parent_->children_ : scene_->roots_;
}

// Leaves parent_ and scene_ as they were. The caller then holds the only owning pointer, and
// dropping it frees the object.
std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = Siblings();
    const auto position = siblings.begin() + SiblingIndex();
    std::unique_ptr<SceneObject> self = std::move(*position);
    siblings.erase(position);
    return self;
}

void SceneObject::Attach(std::unique_ptr<SceneObject> self, SceneObject* parent,
                         engine::Scene* scene) {
    // Siblings() chooses the list by these two fields, so they are set before the object is added.
    parent_ = parent;
    scene_ = scene;
    Siblings().push_back(std::move(self));
    transform_.Changed();
    UpdateActive();
    for (const Ref<Component>& component : ComponentsBelow())
        if (component && component->isCreated_) component->Call(&Component::OnParentChanged);
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    for (std::size_t i = 0; i < siblings.size(); ++i)
        if (siblings[i].get() == this) return static_cast<int>(i);
    return -1;
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    // Counts before the detach: with three siblings this is 2, which is the end of the two that
    // remain. The large index of SetAsLastSibling() is clamped to it.
    const int last = static_cast<int>(siblings.size()) - 1;
    std::unique_ptr<SceneObject> self = Detach();
    siblings.insert(siblings.begin() + std::clamp(index, 0, last), std::move(self));
    // The hooks may add components, so the loop uses an index.
    for (std::size_t i = 0; i < components_.size(); ++i)
        if (components_[i]->isCreated_) components_[i]->Call(&Component::OnParentChanged);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    for (auto& child : children_) {
        if (child->name_ != path.substr(0, slash)) continue;
        if (slash == path.npos) return child.get();
        // Several children can have the same name, so a failed search below one goes on with the
        // next.
        if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Component& SceneObject::AddComponent(const ComponentType& type) {
    components_.push_back(type.make());
    Component& component = *components_.back();
    component.object_ = this;
    component.type_ = &type;
    if (type.placesObject) transform_.placer_ = &component;
    // On an inactive object, OnCreated() waits until UpdateActive() finds the object active.
    if (isActive_) {
        component.isCreated_ = true;
        component.Call(&Component::OnCreated);
        component.UpdateLive();
    }
    return component;
}

void SceneObject::Remove(const Component& component) {
    if (transform_.placer_ == &component) transform_.placer_ = nullptr;
    EraseThenDestroy(components_, [&](const auto& other) { return other.get() == &component; });
}

std::vector<Ref<Component>> SceneObject::ComponentsBelow() const {
    std::vector<Ref<Component>> found;
    Visit([&](SceneObject& object) {
        for (auto& component : object.components_) found.push_back(component.get());
        return true;
    });
    return found;
}

void SceneObject::UpdateActive() {
    // Uses the parent's current state, which Visit() has already updated because it goes parents
    // first. The root of a Building has no scene yet and so stays inactive.
    const auto isActive = [](const SceneObject& object) {
        // A destroyed object that is inactive cannot become active again.
        return object.isActiveSelf_ && (object.isActive_ || !object.isDestroyed_) &&
               (object.parent_ ? object.parent_->isActive_ : !!object.scene_);
    };
    if (isActive(*this) == isActive_) return;
    // Skips the objects below an object whose state does not change, because their state does not
    // change either.
    std::vector<Ref<Component>> changed;
    Visit([&](SceneObject& object) {
        const bool active = isActive(object);
        if (active == object.isActive_) return false;
        object.isActive_ = active;
        for (auto& component : object.components_) changed.push_back(component.get());
        return true;
    });
    // Hooks run only after the visit, which does not allow changes to the tree. An earlier hook
    // may have freed a component or made its object inactive, hence the checks. OnCreated() runs
    // once in a component's life, not at each activation.
    for (const Ref<Component>& component : changed)
        if (component && component->object_->isActive_ && !component->isDestroyed_ &&
            !std::exchange(component->isCreated_, true))
            component->Call(&Component::OnCreated);
    for (const Ref<Component>& component : changed)
        if (component) component->UpdateLive();
}

void SceneObject::CallEndHooks() {
    // Deactivates the objects first, so that components and children that the hooks add do not
    // become active.
    Visit([](SceneObject& object) {
        object.isActive_ = false;
        return true;
    });
    // A hook may move objects out of this one, for example back to a pool. These are not destroyed,
    // but may be inactive there.
    for (const Ref<Component>& component : ComponentsBelow())
        if (component)
            component->object_->IsDestroyed() ? component->CallEndHooks() : component->UpdateLive();
}

}  // namespace engine
