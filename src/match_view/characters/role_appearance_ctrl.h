// Loads the model, clothes and racket of a character in a match, and shows effects on its body for
// sweat, bad shots and smashes. The component is on the root of the character's template. The model
// stays invisible until ActorView has loaded its animations.
#pragma once

#include "core/timers/timer_system.h"
#include "engine/anim/animator.h"
#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "match/records/shot_type.h"
#include "match_view/characters/actor_ani.h"
#include "match_view/characters/bone_ctrl.h"

class Actor;

class RoleAppearanceCtrl : public engine::Component {
  public:
    using OnAniInitFinish = std::function<void(const ActorAni& list, engine::Animator& animator)>;

    engine::Ref<engine::SceneObject> actorRoot;  // the parent of the model
    // A node that follows the hitting point of the racket.
    engine::Ref<engine::SceneObject> hitBone;
    engine::Ref<engine::SceneObject> badTip, sweat;
    engine::Ref<engine::ParticleSystem> blinkVfx, downVfx;
    float badTipShowTime = 0.3f, badTipScale = 0.1f;

    // Parts of the model, null until it is loaded.
    engine::Ref<engine::SceneObject> actorGo;
    engine::Ref<engine::SceneObject> badmintonView;  // the shuttle in the character's hand
    engine::Ref<BoneCtrl> boneCtrl;
    engine::Ref<engine::Animator> animator;

    // Loads the model and its clothes. Calls back when the list of its animations is loaded.
    void BindActor(const Actor& actor, OnAniInitFinish onAniInitFinish);

    bool IsHomeCourt() const;

    void LoadBottlePartEquip();
    void RemoveBottlePartEquip();
    void ShowBadTip();
    void TryShowSmashSt(ShotType shotType);
    void ShowSweat(bool isShow);
    void ShowBlink();

    void OnCreated() override;
    void OnLateFrame() override;
    static constexpr int FrameOrder = 10;  // updated after the animation
    BOOST_DESCRIBE_CLASS(RoleAppearanceCtrl, (engine::Component),
                         (actorRoot, hitBone, badTip, sweat, blinkVfx, downVfx, badTipShowTime,
                          badTipScale, ShowBlink),
                         (), ())

  private:
    void OnModel(const engine::AssetRef<engine::ViewTemplate>& model);
    void InitAnimation();
    void InitFVX();

    engine::Ref<const Actor> actor_;
    OnAniInitFinish onAniInitFinish_;
    engine::Ref<engine::SceneObject> racketHitPoint_;
    engine::Ref<engine::ParticleSystem> smashVfx_;
    TimerSystem::Task landing_;
};
