/*
 * Checks how a character takes on body parts, clothes and rackets that load while it already
 * exists. The fixture puts small prefabs into a bundle, creates the character from one of them and
 * keeps its BoneCtrl. Tests request parts by path, let frames pass until they are loaded, and then
 * check that shapes, springs and colliders use the bones of the character. They also cover
 * requests that fail, are empty or outlive the character.
 */
#include "match_view/characters/bone_ctrl.h"

#include <gmock/gmock.h>

#include "assets/package_test.h"
#include "engine/anim/animated_value.h"
#include "engine/draw/shapes.h"
#include "engine/scene/template.h"

using engine::SceneObject;
using engine::SpringBone;
using engine::SpringBoneCollider;

namespace {

class BoneCtrlTest : public PackageTest {
  protected:
    BoneCtrlTest() {
        // Each piece of clothing brings bones of its own, named like those of the character. The @
        // references point to these at first, and the tests check that they lead to the
        // character's bones afterwards.
        AddBundle("a", {{"body.prefab", R"(/body
  /shape
    SkinnedShape bones=[@bones/hips, @bones/head]
  /bones
    /hips
    /head
)"},
                        {"skirt.prefab", R"(/skirt
  /skirt_a
    SkinnedShape bones=[@bones/hips, @bones/wing]
  /bones
    /hips
      SpringBoneCollider radius=0.3
    /wing
      SpringBone rootBone=@bones/wing elasticity=0.7 colliders=[@bones/hips]
)"},
                        {"racket.prefab", "/racket\n"},
                        {"other.prefab", "/other\n"},
                        {"small.prefab", R"(/small
  RacketHand root=@root hand=@root/hand
  /root scale=[0.5, 0.5, 0.5]
    /hand position=[1, 2, 0]
)"},
                        {"male.prefab", R"(/male
  BoneCtrl racketRoot=@root/hips/hand
  /root
    /hips
      /head
      /hand
      /wing
)"}});
        Start();
        AssetsManager::Load(&owner, "a/male.prefab",
                            [this](const engine::AssetRef<engine::ViewTemplate>& model) {
                                character = &model->Instantiate();
                            });
        // The model arrives through a callback some frames later, and only then can its BoneCtrl
        // be fetched.
        Frames(10);
        boneCtrl = character->Get<BoneCtrl>();
    }

    engine::Owner owner;
    SceneObject* character = nullptr;
    BoneCtrl* boneCtrl = nullptr;
};

// Clothes can be loaded while the character is inactive, because a match may start before they are
// complete.
TEST_F(BoneCtrlTest, BindsShapesToTheBonesOfTheCharacter) {
    character->SetActive(false);
    boneCtrl->ReplacePart(ActorPart::Body, "a/body.prefab");
    Frames(10);
    const SceneObject* body = boneCtrl->GetPart(ActorPart::Body);
    const auto& bones = body->GetInChildren<engine::SkinnedShape>(true)->bones;
    EXPECT_EQ(bones[0].Get(), character->Find("root/hips"));
    EXPECT_EQ(bones[1].Get(), character->Find("root/hips/head"));
    // The bones that came with the part go away later than the binding, hence the second wait.
    Frames(10);
    EXPECT_EQ(body->Find("bones"), nullptr);
}

TEST_F(BoneCtrlTest, SmallCharactersOnlyRaiseTheRacketToMeetTheShuttle) {
    SceneObject* small = nullptr;
    AssetsManager::Load(&owner, "a/small.prefab",
                        [&](const engine::AssetRef<engine::ViewTemplate>& model) {
                            small = &model->Instantiate();
                        });
    Frames(10);
    ASSERT_TRUE(small);
    engine::Transform& hand = small->Find("root/hand")->Transform();
    // The root halves everything, so the local position (1, 2, 0) becomes (0.5, 1, 0).
    EXPECT_EQ(hand.Position(), engine::Vector3(0.5f, 1, 0));
    engine::AnimatedValue::Find(*small, "RacketHand.meetsShuttle").write({1});
    hand.SetLocalPosition({1, 4, 0});  // as an animation would
    Frames(1);
    // Scaling alone would put the hand at (0.5, 2, 0). While meetsShuttle is set, it must reach
    // the point where a character of full size would have it.
    EXPECT_EQ(hand.Position(), engine::Vector3(1, 4, 0));
}

TEST_F(BoneCtrlTest, AddsAndRemovesSpringsAndCollidersWithTheirPart) {
    boneCtrl->ReplacePart(ActorPart::Cloth, "a/skirt.prefab");
    Frames(10);
    const SceneObject* hips = character->Find("root/hips");
    const SceneObject* wing = character->Find("root/hips/wing");
    const auto* spring = wing->Get<SpringBone>();
    ASSERT_NE(spring, nullptr);
    EXPECT_EQ(spring->elasticity, 0.7f);
    // In the prefab, rootBone and colliders refer to the skirt's own bones. The copy on the
    // character must refer to the character's wing and hips instead.
    EXPECT_EQ(spring->rootBone.Get(), wing);
    ASSERT_EQ(spring->colliders.size(), 1u);
    EXPECT_EQ(spring->colliders[0].Get(), hips->Get<SpringBoneCollider>());
    Frames(10);
    // The springs and colliders sit on the character's bones and not inside the part, so they have
    // to be removed separately.
    boneCtrl->RemovePart(ActorPart::Cloth);
    Frames(10);
    EXPECT_EQ(hips->Get<SpringBoneCollider>(), nullptr);
    EXPECT_EQ(wing->Get<SpringBone>(), nullptr);
}

TEST_F(BoneCtrlTest, KeepsTheOldPartUntilTheNewOneIsLoaded) {
    int replacedCount = 0;
    const auto onReplaced = [&](SceneObject&) { ++replacedCount; };
    boneCtrl->ReplacePart(ActorPart::Racket, "a/racket.prefab", onReplaced);
    Frames(10);
    // A Ref turns false once its object is destroyed, so it shows when the old racket disappears.
    const engine::Ref<SceneObject> first = boneCtrl->GetPart(ActorPart::Racket);
    EXPECT_EQ(first->Parent(), character->Find("root/hips/hand"));
    // This prefab doesn't exist. The failure is logged, the old racket stays, and the callback
    // isn't called.
    boneCtrl->ReplacePart(ActorPart::Racket, "a/lost.prefab", onReplaced);
    Frames(10);
    EXPECT_TRUE(first);
    EXPECT_THAT(loggedProblems,
                testing::Contains(testing::HasSubstr("Failed to load part Racket")));
    boneCtrl->ReplacePart(ActorPart::Racket, "a/other.prefab", onReplaced);
    // Right after the request the old racket must still be there, so that the hand is never empty
    // while the new one loads.
    EXPECT_TRUE(first);
    Frames(10);
    EXPECT_FALSE(first);
    EXPECT_NE(boneCtrl->GetPart(ActorPart::Racket), nullptr);

    // Neither a request for no part nor one with an empty path may call the callback.
    boneCtrl->ReplacePart(ActorPart::None, "a/racket.prefab", onReplaced);
    boneCtrl->ReplacePart(ActorPart::Racket, "", onReplaced);
    // The character is destroyed while this part is still loading, so the callback is not called.
    boneCtrl->ReplacePart(ActorPart::Body, "a/body.prefab", onReplaced);
    character->Destroy();
    Frames(10);
    // Only the two rackets that were really loaded count.
    EXPECT_EQ(replacedCount, 2);
}

}  // namespace
