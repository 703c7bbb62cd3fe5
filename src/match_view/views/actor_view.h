// The view of one player in a match: follows the actor's position, plays the animations that the
// simulation requests, and draws the racket back in time for the next hit.
#pragma once

#include "engine/draw/line.h"
#include "match/actors/actor.h"
#include "match_view/characters/playable_animation_controller.h"
#include "match_view/views/positionable.h"
#include "match_view/views/step_interpolation.h"

class RoleAppearanceCtrl;
class RVGameView;
struct FinishState;

class ActorView : public engine::Owner, public IPositionable {
  public:
    ActorView(engine::SceneObject& object, RVGameView& gameView, std::shared_ptr<Actor> actor);
    // Also destroys the node of the character.
    ~ActorView() override;

    bool initFinish = false;  // true: the character is loaded and visible

    void UpdateTime(float deltaTime);
    // Lets a running character come to rest after the last point. Called instead of UpdateTime().
    void FinishRun(float deltaTime);
    void OnReady();
    void OnHit(const HitInfo& info);
    void OnSingleFinish(const FinishState& finishState);
    // Called at the end of the match. The character stays visible, but is no longer updated.
    // `isInRally` is true if the match was left during a rally.
    void OnAllFinish(bool isInRally);
    void ShowBadminton(bool isShow);

    void PlayAnimation(std::string_view name, int blendTime);
    void SetAnimSpeed(float speed) { animations_.SetSpeed(speed); }
    const std::string& AnimationName() const { return animationName_; }
    const PlayableAnimationController& Animations() const { return animations_; }

    engine::Vector3 GetPosition() const override;
    bool IsHomeCourt() const { return actor_->isHomeCourt; }
    const ActorInfo& GetActorInfo() const { return actor_->actorInfo; }
    const Actor& ActorLogic() const { return *actor_; }
    engine::SceneObject* Trans() const { return object_.Get(); }
    RoleAppearanceCtrl* RoleShowCtrl() const;

  private:
    // The simulation stops the players when a rally ends. A running character slows down instead.
    struct RunOut {
        engine::Vector3 way;  // from the simulated position to where the character comes to rest
        engine::Vector3 covered;  // the part of the way that the character has already run
        float duration = 0;       // seconds; 0: the character does not run out
        int startFrame = 0;       // the logic frame in which the rally ended
        std::string reaction;     // the animation that follows; empty: it has begun
    };

    void InitPosition();
    void InitTrail();
    void OnAnimInit(const ActorAni& list, engine::Animator& animator);
    // Returns where the character should be: at its simulated position, or further on if it has not
    // come to rest after a rally.
    engine::Vector3 FindPosition();
    void Approach(engine::Vector3 position);
    bool StartRunOut(std::string_view reaction);
    engine::Vector3 UpdateRunOut();
    void UpdateHpBar(bool isForce);
    void UpdateTrail();
    void UpdateReadyToHit();

    const std::shared_ptr<Actor> actor_;
    RVGameView& gameView_;
    const engine::Ref<engine::SceneObject> object_;
    const engine::Ref<RoleAppearanceCtrl> roleShowCtrl_;
    InterpolatedPosition position_;
    RunOut runOut_;
    PlayableAnimationController animations_;
    std::string animationName_;                            // the animation that was requested last
    engine::Ref<engine::TrailRenderer> backHandParticle_;  // the trail of the racket
    bool isPreparing_ = false;  // the racket is already drawn back, or will miss the shuttle
};
