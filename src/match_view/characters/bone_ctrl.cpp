/*
 * Exchanges the parts that a character wears and lets them move with its skeleton. ReplacePart()
 * loads a template, and its callback removes the old part before it hands the new object to
 * Wear(). Except for hair and the racket, Wear() then copies springs and colliders to the
 * character's bones, points the shapes at these bones and destroys the part's own. Bones are
 * matched by name through boneMap_, which must be filled first. partMap_ and componentMap_ hold
 * what RemovePart() destroys.
 */
#include "match_view/characters/bone_ctrl.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/draw/shapes.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/tasks/log.h"
#include "match_view/load_asset.h"

using engine::Component;
using engine::Log;
using engine::Ref;
using engine::SceneObject;
using engine::SkinnedShape;
using engine::SpringBone;
using engine::SpringBoneCollider;

COMPONENT(BoneCtrl);

namespace {

constexpr int OwnBones = 1;  // the index of the child with the part's bones

void InitPosition(SceneObject* object) {
    if (!object) return;
    object->Transform().SetLocalPosition({});
    object->Transform().SetLocalRotation({});
    object->Transform().SetLocalScale({1, 1, 1});
}

// Copies field by field, using the field list of the source's type. Both components must therefore
// have the same type, which MoveTo() ensures.
void CopyComponent(const Component& source, Component& destination) {
    engine::TemplateCopy copy;
    for (const engine::ComponentField& field : engine::FindFields(source.Type()))
        field.copy(source, destination, copy);
}

// Returns a separate list, so that callers can add or destroy components without changing the list
// they are looping over.
template <class T>
std::vector<T*> FindAllOn(const SceneObject& object) {
    std::vector<T*> found;
    for (auto& component : object.Components())
        if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    return found;
}

template <class T>
T& MoveTo(SceneObject& target, const T& source) {
    T& copy = target.AddComponent<T>();
    CopyComponent(source, copy);
    return copy;
}

}  // namespace

SceneObject* BoneCtrl::GetPart(ActorPart part) const {
    const auto found = partMap_.find(part);
    return found == partMap_.end() ? nullptr : found->second.Get();
}

void BoneCtrl::ReplacePart(ActorPart part, const std::string& path,
                           std::function<void(SceneObject&)> action) {
    if (!rootBone_) rootBone_ = Object().Find("root");
    if (path.empty() || !rootBone_ || part == ActorPart::None) return;
    if (boneMap_.empty()) BuildBoneMap();
    // Counted before the request starts. The callback counts down before it checks the model, so a
    // failed load also ends IsDressing(). In that case the old part stays and the action is not
    // called.
    ++loading_;
    LoadAsset<engine::ViewTemplate>(
        this, path, [this, part, path, action = std::move(action)](const auto& model) {
            --loading_;
            if (!model)
                return Log::Warning("Character", "Failed to load part {} from path {}.",
                                    boost::describe::enum_to_string(part, "?"), path);
            SceneObject& object = model->Instantiate(&Object());
            // This must come before Wear(), which overwrites the entries of partMap_ and
            // componentMap_ through which the old part is found.
            RemovePart(part);
            Wear(part, object);
            if (action) action(object);
        });
}

// Needs rootBone_. If several active bones have the same name, the one visited last is kept.
void BoneCtrl::BuildBoneMap() {
    rootBone_->Visit([this](SceneObject& bone) {
        if (!bone.ActiveSelf()) return false;
        boneMap_[bone.Name()] = &bone;
        return true;
    });
}

void BoneCtrl::Wear(ActorPart part, SceneObject& object) {
    const std::map<ActorPart, SceneObject*> slots = {{ActorPart::Hair, hairRoot.Get()},
                                                     {ActorPart::Racket, racketRoot.Get()},
                                                     {ActorPart::Bottle, bottleRoot.Get()},
                                                     {ActorPart::Bow, bowRoot.Get()},
                                                     {ActorPart::Arrow, arrowRoot.Get()}};
    // A part with only one child has no bones of its own, so this is null. With two children,
    // Child(1) is taken.
    SceneObject* const ownBones =
        object.ChildCount() > OwnBones ? &object.Child(OwnBones) : nullptr;
    if (const auto slot = slots.find(part); slot != slots.end()) {
        // Without a node for the slot, the part stays where ReplacePart() created it, directly
        // below the character.
        if (slot->second) object.SetParent(slot->second, false);
        InitPosition(ownBones);
    }
    InitPosition(&object);
    partMap_[part] = &object;
    // Must follow the entry in partMap_, because GetPart() decides there which clothes are
    // covered.
    HideOwnClothes();
    if (part == ActorPart::Hair || part == ActorPart::Racket) return;

    const std::vector<SkinnedShape*> shapes = object.GetAllInChildren<SkinnedShape>(true);
    if (shapes.empty())
        return Log::Warning(
            "Character", "{} is worn as {} but has no SkinnedShape: it does not follow the bones",
            object.Name(), boost::describe::enum_to_string(part, "?"));
    for (SkinnedShape* shape : shapes) {
        componentMap_[part] = TransferComponentsToBones(*shape);
        // Must come after the transfer, which reads the springs and colliders from the part's
        // bones. From here on, the shape refers only to the character's bones.
        RebindBones(*shape);
    }
    // Destroyed only after the loop, because each shape still looks up its bones here by name.
    if (ownBones) ownBones->Destroy();
}

// Hides the body's own clothes where the character wears other parts. Also hides the face until the
// body is loaded.
void BoneCtrl::HideOwnClothes() const {
    const SceneObject* const body = GetPart(ActorPart::Body);
    if (SceneObject* const face = hairRoot ? hairRoot->Find("face") : nullptr)
        face->SetActive(body);
    for (const auto& [part, name] : {std::pair(ActorPart::Hair, "parts/hair"),
                                     {ActorPart::Cloth, "parts/shirt"},
                                     {ActorPart::Bottom, "parts/trousers"},
                                     {ActorPart::Shoes, "parts/shoes"}})
        if (SceneObject* const own = body ? body->Find(name) : nullptr)
            own->SetActive(!GetPart(part));
}

SceneObject* BoneCtrl::GetBone(const std::string& name) const {
    const auto found = boneMap_.find(name);
    return found == boneMap_.end() ? nullptr : found->second.Get();
}

// Exchanges each bone for the character's bone with the same name. An entry without a match
// becomes null instead of being removed, so that the other entries keep their indices.
void BoneCtrl::RebindBones(SkinnedShape& shape) const {
    for (std::size_t i = 0; i < shape.bones.size(); ++i) {
        Ref<SceneObject>& bone = shape.bones[i];
        SceneObject* const own = bone ? GetBone(bone->Name()) : nullptr;
        if (!bone)
            Log::Error("Character", "bone {} of {} is missing", i, shape.Object().Name());
        else if (!own)
            Log::Warning("Character", "Bone '{}' not found in the bone map.", bone->Name());
        bone = own;
    }
    shape.rootBone = rootBone_;
}

BoneCtrl::Added BoneCtrl::TransferComponentsToBones(const SkinnedShape& shape) {
    Added added;
    // Only shapes whose names end with "a" have springs.
    if (!shape.Object().Name().ends_with('a')) return added;
    // The first of two passes copies only colliders. A spring may refer to a collider on a bone
    // that comes later in the list, so all colliders of this shape must be registered before the
    // springs are copied.
    for (const Ref<SceneObject>& source : shape.bones) {
        SceneObject* const target = source ? GetBone(source->Name()) : nullptr;
        if (!target) {
            if (source)
                Log::Warning("Character", "Target bone '{}' not found in boneMap.", source->Name());
            continue;
        }
        for (auto* old : FindAllOn<SpringBoneCollider>(*target)) old->Destroy();
        for (auto* collider : FindAllOn<SpringBoneCollider>(*source)) {
            target->SetActive(true);
            SpringBoneCollider& copy = MoveTo(*target, *collider);
            globalColliders_[source->Name()] = &copy;
            added[source->Name()].push_back(&copy);
        }
    }
    for (const Ref<SceneObject>& source : shape.bones) {
        SceneObject* const target = source ? GetBone(source->Name()) : nullptr;
        if (!target) continue;
        for (auto* old : FindAllOn<SpringBone>(*target)) old->Destroy();
        for (auto* spring : FindAllOn<SpringBone>(*source)) {
            SpringBone& copy = MoveTo(*target, *spring);
            // The root and the colliders are looked up again by bone name, because the part's own
            // bones are destroyed at the end of Wear().
            if (SceneObject* const root =
                    spring->rootBone ? GetBone(spring->rootBone->Name()) : nullptr)
                copy.rootBone = root;
            copy.colliders.clear();
            for (const auto& collider : spring->colliders) {
                if (!collider) continue;
                // Finds colliders from this shape and from parts put on earlier. A collider whose
                // bone name is not registered is left out.
                const auto known = globalColliders_.find(collider->Object().Name());
                if (known != globalColliders_.end()) copy.colliders.push_back(known->second);
            }
            added[source->Name()].push_back(&copy);
        }
    }
    return added;
}

// Does nothing if the part is not worn. The copied springs and colliders need their own loop
// because they sit on the character's bones, so they are not below the destroyed object. The entry
// that componentMap_[part] may create here is erased again at the end.
void BoneCtrl::RemovePart(ActorPart part) {
    if (SceneObject* const worn = GetPart(part)) {
        worn->Destroy();
        partMap_.erase(part);
    }
    for (auto& [bone, components] : componentMap_[part])
        for (const Ref<Component>& component : components)
            if (component) component->Destroy();
    componentMap_.erase(part);
}
