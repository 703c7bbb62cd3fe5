/*
 * Hangs a chain of bones under a body, adds an animation component to the body, lets time pass and
 * checks where the bones point or lie. Each test changes targets, weights or positions between
 * runs, so its later checks build on the state that the earlier ones left.
 */
#include "engine/anim/rig.h"
#include "engine/anim/spring_bone.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

class RigTest : public EngineTest {
  protected:
    // Creates a chain of three bones, one above the other and slightly bent forwards, with a tip at
    // the end.
    RigTest() {
        SceneObject* bone = &body;
        for (int i = 0; i < 4; ++i) {
            bone = &SceneObject::Create("bone", bone);
            // The turns add up along the chain, so the bones lean 5, 10, 15 and 20 degrees.
            bone->Transform().SetLocalPosition({0, i ? 1.0f : 0.0f, 0});
            bone->Transform().SetLocalEuler({5, 0, 0});
            bones.push_back(bone);
        }
    }
    static Vector3 At(const SceneObject* object) { return object->Transform().Position(); }

    SceneObject& body = SceneObject::Create("body");
    SceneObject& target = SceneObject::Create("target");
    std::vector<SceneObject*> bones;
};

TEST_F(RigTest, AimConstraintTurnsToItsWeightedSources) {
    SceneObject& other = SceneObject::Create("other");
    MultiAimConstraint& aim = body.AddComponent<MultiAimConstraint>();
    aim.bone = bones[3];
    // Neither the source with weight 0 nor the one without an object may pull the bone, so at
    // first only the target counts.
    aim.sources = {{&target, 1}, {&other, 0}, {{}, 1}};
    body.AddComponent<RigBuilder>();
    const Vector3 before = bones[3]->Transform().Forward();
    // Both sources are five units away, so equal weights give the exact diagonal (1, 1, 0).
    target.Transform().SetPosition(At(bones[3]) + Vector3(5, 0, 0));
    other.Transform().SetPosition(At(bones[3]) + Vector3(0, 5, 0));
    const auto looks = [&](Vector3 direction) {
        Run(0.1);
        return Dot(bones[3]->Transform().Forward(), Normalized(direction)) > 0.9999f;
    };
    EXPECT_TRUE(looks({1, 0, 0}));
    aim.sources[1].weight = 1;
    EXPECT_TRUE(looks({1, 1, 0}));
    aim.weight = 0;
    EXPECT_TRUE(looks(before));  // with weight 0, the bone looks in its original direction
}

TEST_F(RigTest, SpringBonesSwingBackWithoutStretching) {
    SpringBone& spring = body.AddComponent<SpringBone>();
    spring.rootBone = bones[0];
    const Vector3 rest = At(bones[3]);
    Step(1 / 60.0);
    body.Transform().SetPosition({2, 0, 0});
    Step(1 / 60.0);
    EXPECT_LT(At(bones[3]).x, rest.x + 1.9f);  // the bones follow the body with a delay
    EXPECT_NEAR(Length(At(bones[3]) - At(bones[2])), 1, 1e-3f);
    Run(5);
    EXPECT_LT(Length(At(bones[3]) - rest - Vector3(2, 0, 0)), 0.01f);

    SpringBoneCollider& ball = target.AddComponent<SpringBoneCollider>();
    ball.radius = 0.5f;
    // The bone starts inside the ball, 0.1 from its centre, and must be pushed out. The limit of
    // 0.4 leaves some room below the radius of 0.5.
    target.Transform().SetPosition(At(bones[1]) + Vector3(0.1f, 0, 0));
    spring.colliders = {&ball};
    Run(1);
    EXPECT_GT(Length(At(bones[1]) - At(&target)), 0.4f);
    bones[2]->Destroy();
    Run(0.1);
}

}  // namespace
