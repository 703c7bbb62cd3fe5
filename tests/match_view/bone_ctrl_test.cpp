#include "match_view/characters/bone_ctrl.h"

#include <gmock/gmock.h>

#include "assets/package_test.h"
#include "engine/draw/shapes.h"
#include "engine/scene/template.h"

using engine::SceneObject;
using engine::SpringBone;
using engine::SpringBoneCollider;

namespace {

class BoneCtrlTest : public PackageTest {
  protected:
    BoneCtrlTest() {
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
                            [this](const engine::AssetRef<engine::ViewTemplate>& character) {
                                figure = &character->Instantiate();
                            });
        Frames(10);
        parts = figure->Get<BoneCtrl>();
    }

    engine::Owner owner;
    SceneObject* figure = nullptr;
    BoneCtrl* parts = nullptr;
};

// Also while the character is inactive: a match may start before all clothes have loaded.
TEST_F(BoneCtrlTest, BindsShapesToTheBonesOfTheCharacter) {
    figure->SetActive(false);
    parts->ReplacePart(ActorPart::Body, "a/body.prefab");
    Frames(10);
    const SceneObject* body = parts->GetPart(ActorPart::Body);
    const auto& bones = body->GetInChildren<engine::SkinnedShape>(true)->bones;
    EXPECT_EQ(bones[0].Get(), figure->Find("root/hips"));
    EXPECT_EQ(bones[1].Get(), figure->Find("root/hips/head"));
    Frames(10);
    EXPECT_EQ(body->Find("bones"), nullptr);
}

TEST_F(BoneCtrlTest, AddsAndRemovesSpringsAndCollidersWithTheirPart) {
    parts->ReplacePart(ActorPart::Cloth, "a/skirt.prefab");
    Frames(10);
    const SceneObject* hips = figure->Find("root/hips");
    const SceneObject* wing = figure->Find("root/hips/wing");
    const auto* spring = wing->Get<SpringBone>();
    ASSERT_NE(spring, nullptr);
    EXPECT_EQ(spring->elasticity, 0.7f);
    EXPECT_EQ(spring->rootBone.Get(), wing);
    ASSERT_EQ(spring->colliders.size(), 1u);
    EXPECT_EQ(spring->colliders[0].Get(), hips->Get<SpringBoneCollider>());
    Frames(10);
    parts->RemovePart(ActorPart::Cloth);
    Frames(10);
    EXPECT_EQ(hips->Get<SpringBoneCollider>(), nullptr);
    EXPECT_EQ(wing->Get<SpringBone>(), nullptr);
}

TEST_F(BoneCtrlTest, KeepsTheOldPartUntilTheNewOneIsLoaded) {
    int worn = 0;
    const auto count = [&](SceneObject&) { ++worn; };
    parts->ReplacePart(ActorPart::Racket, "a/racket.prefab", count);
    Frames(10);
    const engine::Ref<SceneObject> first = parts->GetPart(ActorPart::Racket);
    EXPECT_EQ(first->Parent(), figure->Find("root/hips/hand"));
    parts->ReplacePart(ActorPart::Racket, "a/lost.prefab", count);
    Frames(10);
    EXPECT_TRUE(first);
    EXPECT_THAT(loggedProblems,
                testing::Contains(testing::HasSubstr("Failed to load part Racket")));
    parts->ReplacePart(ActorPart::Racket, "a/other.prefab", count);
    EXPECT_TRUE(first);
    Frames(10);
    EXPECT_FALSE(first);
    EXPECT_NE(parts->GetPart(ActorPart::Racket), nullptr);

    parts->ReplacePart(ActorPart::None, "a/racket.prefab", count);
    parts->ReplacePart(ActorPart::Racket, "", count);
    // This part arrives after its character has been destroyed.
    parts->ReplacePart(ActorPart::Body, "a/body.prefab", count);
    figure->Destroy();
    Frames(10);
    EXPECT_EQ(worn, 2);
}

}  // namespace
