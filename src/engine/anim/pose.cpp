/*
 * Mixes clips into weighted sums and writes the results to the nodes. Each clip is bound once to
 * slots, and clips that animate the same property share a slot. In each frame, all calls of Add()
 * come first, and then Show() writes the sums and clears them.
 */
#include "engine/anim/pose.h"

#include "engine/tasks/log.h"

namespace engine {

void Pose::Add(const AssetRef<AnimationClip>& clip, double time, float weight) {
    if (weight <= 0 || !Exists(clip)) return;
    const float clipTime = clip->ToClipTime(time);
    const Binding& binding = Bind(clip);
    for (std::size_t i = 0; i < binding.slots.size(); ++i) {
        // Missing properties keep a slot of -1, so that slots and tracks have the same indices.
        if (binding.slots[i] < 0) continue;
        Slot& slot = slots_[binding.slots[i]];
        slot.Add(slot.Evaluate(clip->tracks[i].curves, clipTime), weight);
    }
}

void Pose::Show() {
    for (Slot& slot : slots_) {
        const bool isAnimated = slot.weight > 0;
        // A slot that is no longer animated is written once more, with its original value, and
        // then left alone.
        if (slot.value.owner && (isAnimated || slot.wasAnimated)) {
            // A total weight of 0.25 is filled up with 0.75 of the original value.
            if (slot.weight < 1) slot.Add(slot.original, 1 - slot.weight);
            slot.Write();
        }
        slot.wasAnimated = isAnimated;
        slot.sum = {};
        slot.weight = 0;
    }
}

void Pose::Slot::Add(Numbers numbers, float share) {
    weight += share;
    // A quaternion and its negative are the same rotation, but only those with matching signs can
    // be added.
    if (value.isRotation) {
        float dot = 0;
        for (int i = 0; i < 4; ++i) dot += sum[i] * numbers[i];
        // Only the share changes its sign. The weight still grows by the full amount.
        if (dot < 0) share = -share;
    }
    for (int i = 0; i < 4; ++i) sum[i] += numbers[i] * share;
}

Numbers Pose::Slot::Evaluate(const std::vector<Curve>& curves, float time) const {
    // The curves of a rotation contain angles, which are converted to a quaternion at the end.
    Numbers numbers = value.isRotation ? Numbers{} : original;
    if (value.isRotation && value.part >= 0) {  // only one angle is animated; the others stay
        const Vector3 own = Quaternion{original[0], original[1], original[2], original[3]}.Euler();
        numbers = {own.x, own.y, own.z};
    }
    // With part 1, the first curve sets numbers[1] and the other numbers stay. Curves beyond the
    // last number are ignored.
    const std::size_t first = std::max(value.part, 0);
    for (std::size_t i = 0; i < curves.size() && first + i < numbers.size(); ++i)
        numbers[first + i] = curves[i].Evaluate(time);
    if (!value.isRotation) return numbers;
    const Quaternion turn = Quaternion::FromEuler({numbers[0], numbers[1], numbers[2]});
    return {turn.x, turn.y, turn.z, turn.w};
}

void Pose::Slot::Write() {
    // Weights may add up to more than 1. The values 10 and 20 with a weight of 1 each give 30 / 2
    // = 15.
    if (!value.isRotation)
        for (float& number : sum) number /= weight;
    if (value.part < 0 || value.isRotation) return value.write(sum);
    // Reads the current value again, so that the other parts keep what was written to them since.
    Numbers numbers = value.read();
    numbers[value.part] = sum[value.part];
    value.write(numbers);
}

const Pose::Binding& Pose::Bind(const AssetRef<AnimationClip>& clip) {
    // Reusing the binding also means that a missing property is logged only once for each clip.
    for (const Binding& binding : bindings_)
        if (binding.clip == clip) return binding;
    Binding binding{clip, {}};
    for (const AnimationClip::Track& track : clip->tracks) {
        binding.slots.push_back(FindSlot(track));
        if (binding.slots.back() < 0)
            Log::Warning("Animation",
                         "clip {} animates \"{}\" of the node \"{}\", which {} does not have",
                         clip->name, track.property, track.node, root_.Name());
    }
    return bindings_.emplace_back(std::move(binding));
}

int Pose::FindSlot(const AnimationClip::Track& track) {
    const std::string name = track.node + "." + track.property;
    for (std::size_t i = 0; i < slots_.size(); ++i)
        if (slots_[i].name == name) return static_cast<int>(i);
    SceneObject* const node = track.node.empty() ? &root_ : root_.Find(track.node);
    if (!node) return -1;
    Slot slot{.name = name, .value = AnimatedValue::Find(*node, track.property)};
    if (!slot.value.owner) return -1;
    // The value at the first binding counts as the original. Later changes by other code do not
    // update it.
    slot.original = slot.value.read();
    slots_.push_back(std::move(slot));
    return static_cast<int>(slots_.size()) - 1;
}

}  // namespace engine
