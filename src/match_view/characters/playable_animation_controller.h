// Plays the animations of one character in a match. Each entry of the character's list
// (actor_ani.h) is a state with a clip. PlayClip() changes to another state, with a cross-fade that
// is measured in frames of 1/30 s.
#pragma once

#include <functional>
#include <map>

#include "engine/anim/animation_graph.h"
#include "match_view/characters/actor_ani.h"

class FootSteps;

enum class AnimPlayState { None, Playing, Blending };

class PlayableAnimationController : public engine::Owner {
  public:
    ~PlayableAnimationController() override { Destroy(); }

    // Called once, when each clip is loaded or has failed to load. If all clips are in the pool,
    // Init() already calls it.
    std::function<void()> OnAnimLoadFinish;

    void Init(engine::Animator& animator, const std::vector<AnimState>& states,
              const std::string& animSign);
    // Changes to another state, with a cross-fade of `blendFrames`. If the state is already
    // playing, it continues. If its clip has ended, the clip starts again.
    void PlayClip(std::string_view stateName, int blendFrames);
    // Changes to the last pose of a state within this time.
    void PlayEnd(std::string_view stateName, float seconds);
    // Sets the speed of the current clip.
    void SetSpeed(float speed);
    void ManualUpdate(float deltaTime);
    // Returns the length of the state's clip in seconds, or 0 if there is no such state.
    float GetLength(std::string_view stateName) const;
    // Returns the clips to the pool.
    void Destroy();

    bool IsLoaded() const { return graph_ && arrived_ == inputs_.size(); }
    AnimPlayState PlayState() const { return playState_; }
    // Returns how visible the state is, from 0 to 1. Returns 0 if there is no such state.
    float GetWeight(std::string_view stateName) const;

  private:
    // A state and its clip. The clip is null if it could not be loaded.
    struct Input {
        AnimState state;
        std::string key;
        engine::AssetRef<engine::AnimationClip> pooled;
        engine::Ref<engine::GraphClip> clip;
    };

    static constexpr float FrameDelta = 1 / 30.0f;
    static constexpr int SwitchFrames = 10;  // length of the cross-fade to the state autoSwitchTo

    void AddClip(std::size_t index, const std::string& key,
                 const engine::AssetRef<engine::AnimationClip>& clip);
    const Input* Find(std::string_view stateName) const;
    void Show(float weight);
    static void Restart(engine::GraphClip& clip);

    std::unique_ptr<engine::AnimationGraph> graph_;
    engine::Ref<FootSteps> feet_;  // null if the character has none
    std::vector<Input> inputs_;
    std::map<std::string, int, std::less<>> stateIndexMap_;
    std::size_t arrived_ = 0;
    int currentIndex_ = -1, lastIndex_ = -1;
    float blendDuration_ = 0, blendTime_ = 0;
    AnimPlayState playState_ = AnimPlayState::None;
};
