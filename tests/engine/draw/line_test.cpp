/*
 * Checks colour gradients, trails, particle systems and material copies against the engine's own
 * scene objects. The timed tests set up a component, let simulated time pass with Run() and then
 * look at its state, so the order of changes, Run() and checks matters. Within a test, later steps
 * build on what earlier ones left behind.
 */
#include "engine/draw/line.h"

#include "engine/draw/particles.h"
#include "engine/draw/shapes.h"
#include "engine/tasks/clock.h"
#include "support/engine_test.h"

using namespace engine;

struct LineTest : EngineTest {};

TEST(Gradient, InterpolatesBetweenKeysAndClampsOutside) {
    Gradient gradient{{{{1, 0, 0}, 0.2f}, {{0, 0, 1}, 0.6f}}, {{1, 0}, {0, 1}}};
    EXPECT_EQ(gradient.Evaluate(0), (Color{1, 0, 0, 1}));
    EXPECT_EQ(gradient.Evaluate(1), (Color{0, 0, 1, 0}));
    // 0.4 lies halfway between the colour keys at 0.2 and 0.6. The opacity has its own keys at 0
    // and 1, which gives 1 - 0.4 = 0.6.
    const Color middle = gradient.Evaluate(0.4f);
    EXPECT_NEAR(middle.r, 0.5f, 1e-5f);
    EXPECT_NEAR(middle.b, 0.5f, 1e-5f);
    EXPECT_NEAR(middle.a, 0.6f, 1e-5f);
    EXPECT_EQ(Gradient().Evaluate(0.5f), Color());
}

TEST_F(LineTest, TrailFollowsItsObjectAndExpires) {
    SceneObject& object = SceneObject::Create("Shuttle");
    auto& trail = object.AddComponent<TrailRenderer>();
    trail.time = 0.5f;
    for (int frame = 0; frame < 60; ++frame) {
        object.Transform().SetPosition({static_cast<float>(frame), 0, 0});
        Run(1 / 60.0);
    }
    // At 60 frames per second, 0.5 seconds keep about 30 points. The newest comes first.
    ASSERT_NEAR(static_cast<double>(trail.Points().size()), 30, 2);
    EXPECT_EQ(trail.Points().front().x, 59);
    EXPECT_EQ(trail.Points()[1].x, 58);

    const Vector3 shaken[] = {{7, 7, 7}};
    // One given point replaces just the first one. The older points stay.
    trail.SetPoints(shaken);
    EXPECT_EQ(trail.Points().front(), shaken[0]);
    EXPECT_EQ(trail.Points()[1].x, 58);

    Run(1);
    EXPECT_LE(trail.Points().size(), 1);
    trail.Clear();
    EXPECT_TRUE(trail.Points().empty());
}

TEST_F(LineTest, ParticleSystemPlaysUntilItsLastParticleExpires) {
    auto& particles = SceneObject::Create("Flash").AddComponent<ParticleSystem>();
    Run(0.5);
    EXPECT_TRUE(particles.IsPlaying());
    particles.Stop();
    EXPECT_TRUE(particles.IsPlaying());
    Run(1.5);
    EXPECT_FALSE(particles.IsPlaying());

    particles.loop = false;
    particles.duration = 0.1f;
    particles.rateOverTime = 0;
    particles.burst = 5;
    // 0.2 seconds now count as 2 simulated seconds, enough for the 5 particles of the burst to
    // expire.
    particles.simulationSpeed = 10;
    particles.Play();
    EXPECT_TRUE(particles.IsPlaying());
    Run(0.2);
    EXPECT_FALSE(particles.IsPlaying()) << "ten times as fast";
}

TEST_F(LineTest, OwnMaterialCopiesASharedOne) {
    const auto shared = std::make_shared<Material>();
    shared->SetFloat("_Radius", 1);
    auto& one = SceneObject::Create("One").AddComponent<DiscShape>();
    auto& two = SceneObject::Create("Two").AddComponent<DiscShape>();
    one.material = two.material = shared;
    one.OwnMaterial().SetFloat("_Radius", 2);
    EXPECT_EQ(&one.OwnMaterial(), one.material.get());
    EXPECT_EQ(one.material->GetFloat("_Radius"), 2);
    EXPECT_EQ(two.material->GetFloat("_Radius"), 1);
    EXPECT_EQ(shared->GetFloat("_Other"), 0);
}
