// Dresses a skeleton. A part is a template with its shapes and, as its second child, the bones that
// they were made on; here they are hung on the character's bones of the same names. Hair, racket
// and what hands hold are simply put in their places.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/anim/spring_bone.h"
#include "match/actors/actor_part.h"

namespace engine {
class SkinnedShape;
}

class BoneCtrl : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> hairRoot, racketRoot, bottleRoot, bowRoot, arrowRoot;
    engine::Ref<engine::SceneObject> ballObj;  // the shuttle in the hand

    // The old part of that kind stays until the new one is there. Of two requests the last to
    // arrive stays.
    void ReplacePart(ActorPart part, const std::string& path,
                     std::function<void(engine::SceneObject&)> action = {});
    bool IsDressing() const { return loading_ > 0; }
    void RemovePart(ActorPart part);
    engine::SceneObject* GetPart(ActorPart part) const;
    // One of the skeleton's own, once it wears something; null when there is no such bone.
    engine::SceneObject* GetBone(const std::string& name) const;

    BOOST_DESCRIBE_CLASS(BoneCtrl, (engine::Component),
                         (hairRoot, racketRoot, bottleRoot, bowRoot, arrowRoot, ballObj), (), ())

  private:
    // By the bone for which the part brought them.
    using Added = std::map<std::string, std::vector<engine::Ref<engine::Component>>>;

    void Wear(ActorPart part, engine::SceneObject& object);
    void HideOwnClothes() const;
    void BuildBoneMap();
    void RebindBones(engine::SkinnedShape& shape) const;
    // Swinging parts: their springs, and the balls that these avoid, move to the character.
    Added TransferComponentsToBones(const engine::SkinnedShape& shape);

    int loading_ = 0;  // parts
    engine::Ref<engine::SceneObject> rootBone_;
    std::map<std::string, engine::Ref<engine::SceneObject>> boneMap_;
    std::map<ActorPart, engine::Ref<engine::SceneObject>> partMap_;
    std::map<ActorPart, Added> componentMap_;
    // Of all parts, by the names of the objects that they came on: springs of one part may avoid
    // what another has brought.
    std::map<std::string, engine::Ref<engine::SpringBoneCollider>> globalColliders_;
};
