/*
 * Compares a frame in which an animation graph blends two looping clips with setting as many
 * rotations by hand. The clips find their targets by name, so the tracks made by Wave and the
 * children of the animated figure must use the same names, "bone0" to "bone24".
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/anim/animation_graph.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"

using namespace engine;

constexpr int Bones = 25;

static AssetRef<AnimationClip> Wave(float height) {
    auto clip = std::make_shared<AnimationClip>();
    clip->length = 1;
    clip->loop = true;
    for (int bone = 0; bone < Bones; ++bone) {
        AnimationClip::Track track{"bone" + std::to_string(bone), "rotation", {}};
        // One curve for each of the three parts of the rotation.
        for (int part = 0; part < 3; ++part) {
            std::vector<Curve::Key> keys;
            // The values alternate between 0 and the height: for 30, they are 0 at 0 s, 30 at 0.1
            // s and 0 at 0.2 s. The eleventh key, at the clip's end, is 0 like the first, so the
            // loop has no jump.
            for (int i = 0; i <= 10; ++i) keys.push_back({i * 0.1f, height * (i % 2)});
            track.curves.emplace_back(keys);
        }
        clip->tracks.push_back(std::move(track));
    }
    return clip;
}

// Measures one frame of a 3D character with 25 bones that blends two animations.
static void BlendTwoClips(benchmark::State& state) {
    Engine engine;
    SceneObject& figure = SceneObject::Create("figure");
    for (int bone = 0; bone < Bones; ++bone)
        SceneObject::Create("bone" + std::to_string(bone), &figure);
    AnimationGraph graph;
    graph.SetOutput(figure.AddComponent<Animator>());
    // Both clips move all bones, with equal weights that add up to 1.
    graph.Add(Wave(30), 0.5f);
    graph.Add(Wave(50), 0.5f);
    graph.Play();
    for (auto _ : state) Step(0.016);
}
BENCHMARK(BlendTwoClips)->Unit(benchmark::kMicrosecond);

// The baseline for BlendTwoClips: sets the same number of rotations, each calculated from three
// sines.
static void SetRotationsDirectly(benchmark::State& state) {
    Engine engine;
    std::vector<Transform*> bones;
    for (int bone = 0; bone < Bones; ++bone)
        bones.push_back(&SceneObject::Create("bone").Transform());
    float time = 0;
    for (auto _ : state) {
        time += 0.016f;
        // Two passes over 25 bones make 50 rotations, one for each clip and bone. Both passes set
        // the same values.
        for (int clip = 0; clip < 2; ++clip)
            for (Transform* bone : bones)
                bone->SetLocalEuler({std::sin(time), std::sin(time + 1), std::sin(time + 2)});
    }
}
BENCHMARK(SetRotationsDirectly)->Unit(benchmark::kMicrosecond);
