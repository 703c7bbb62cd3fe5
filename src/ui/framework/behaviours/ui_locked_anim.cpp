#include "ui/framework/behaviours/ui_locked_anim.h"

#include "core/app.h"
#include "core/timers/time_mgr.h"
#include "engine/scene/component_type.h"

COMPONENT(UILockedAnim);

void UILockedAnim::Play() {
    if (lockedAnimator) lockedAnimator->SetEnabled(true);
    Object().SetActive(true);
    isPlaying_ = true;
    App::Instance->timeMgr->AddCountDownTimer({.name = "UILockedAnim", .owner = GetLife()}, 1,
                                              [this] {
                                                  Object().SetActive(false);
                                                  isPlaying_ = false;
                                              });
}

void UILockedAnim::SetShown(bool shown) {
    if (lockedAnimator) lockedAnimator->SetEnabled(false);
    Object().SetActive(shown);
}
