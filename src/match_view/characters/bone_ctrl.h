// Adds parts to a character, such as clothes, hair and a racket. A part is a template that contains
// shapes and, as its second child, the bones for which these shapes were made. The shapes are
// attached to the character's own bones with the same names. Hair, the racket and objects in the
// hands are placed at special nodes of the character.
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

    // Loads a part. The old part of that type stays until the new one is loaded. If several parts
    // of one type are being loaded, the one that finishes last stays.
    void ReplacePart(ActorPart part, const std::string& path,
                     std::function<void(engine::SceneObject&)> action = {});
    bool IsDressing() const { return loading_ > 0; }
    void RemovePart(ActorPart part);
    engine::SceneObject* GetPart(ActorPart part) const;
    // Returns a bone of the skeleton, or null. Bones are known only after the first ReplacePart().
    engine::SceneObject* GetBone(const std::string& name) const;

    BOOST_DESCRIBE_CLASS(BoneCtrl, (engine::Component),
                         (hairRoot, racketRoot, bottleRoot, bowRoot, arrowRoot, ballObj), (), ())

  private:
    // The components that a part has added, by the name of the bone.
    using Added = std::map<std::string, std::vector<engine::Ref<engine::Component>>>;

    void Wear(ActorPart part, engine::SceneObject& object);
    void HideOwnClothes() const;
    void BuildBoneMap();
    void RebindBones(engine::SkinnedShape& shape) const;
    // Copies the springs and colliders of a part, for example of a skirt, to the character's bones.
    Added TransferComponentsToBones(const engine::SkinnedShape& shape);

    int loading_ = 0;  // number of parts that are being loaded
    engine::Ref<engine::SceneObject> rootBone_;
    std::map<std::string, engine::Ref<engine::SceneObject>> boneMap_;
    std::map<ActorPart, engine::Ref<engine::SceneObject>> partMap_;
    std::map<ActorPart, Added> componentMap_;
    // The colliders of all parts, by the name of their bone, because the springs of one part may
    // touch another part.
    std::map<std::string, engine::Ref<engine::SpringBoneCollider>> globalColliders_;
};
