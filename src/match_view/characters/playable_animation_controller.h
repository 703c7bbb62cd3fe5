// Plays the animations of one character in a match. Each state of its list is a clip in a graph;
// one of them shows, or two during a cross-fade, which is counted in frames of 1/30 s.
#pragma once

#include <functional>
#include <map>

#include "engine/anim/animation_graph.h"
#include "match_view/characters/actor_ani.h"

enum class AnimPlayState { None, Playing, Blending };

class PlayableAnimationController : public engine::Owner {
  public:
    ~PlayableAnimationController() override { Destroy(); }

    // Once, when every clip has come or failed: inside of Init if all are in the pool.
    std::function<void()> OnAnimLoadFinish;

    void Init(engine::Animator& animator, const std::vector<AnimState>& states,
              const std::string& animSign);
    // One that is shown already goes on, or begins again when it is over.
    void PlayClip(std::string_view stateName, int blendFrames);
    // Of the present clip.
    void SetSpeed(float speed);
    void ManualUpdate(float deltaTime);
    // In seconds; 0 for a state that is not there.
    float GetLength(std::string_view stateName) const;
    // Gives the clips back to the pool.
    void Destroy();

    bool IsLoaded() const { return graph_ && arrived_ == inputs_.size(); }
    AnimPlayState PlayState() const { return playState_; }
    // 0 to 1; 0 for a state that is not there.
    float GetWeight(std::string_view stateName) const;

  private:
    // A state whose clip never came has none.
    struct Input {
        AnimState state;
        std::string key;
        engine::AssetRef<engine::AnimationClip> pooled;
        engine::Ref<engine::GraphClip> clip;
    };

    static constexpr float FrameDelta = 1 / 30.0f;
    static constexpr int SwitchFrames = 10;  // of the blend to a following state

    void AddClip(std::size_t index, const std::string& key,
                 const engine::AssetRef<engine::AnimationClip>& clip);
    const Input* Find(std::string_view stateName) const;
    void Show(float weight);
    static void Restart(engine::GraphClip& clip);

    std::unique_ptr<engine::AnimationGraph> graph_;
    std::vector<Input> inputs_;
    std::map<std::string, int, std::less<>> stateIndexMap_;
    std::size_t arrived_ = 0;
    int currentIndex_ = -1, lastIndex_ = -1;
    float blendDuration_ = 0, blendTime_ = 0;
    AnimPlayState playState_ = AnimPlayState::None;
};
