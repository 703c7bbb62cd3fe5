/*
 * Plays a randomly chosen animation after a random wait when the animator enters a certain state.
 * Leaving the state cancels the wait through Cancel(). While curTimer_ is set, entering the state
 * again chooses nothing.
 */
#include "match_view/characters/random_animation.h"

#include "core/app.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/random.h"

COMPONENT(RandomAnimation);

void RandomAnimation::OnCreated() {
    animator_ = Object().Get<engine::Animator>();
    if (!animator_) return;
    animator_->stateEntered.Add(GetLife(), [this](const std::string& entered) {
        if (entered == state) OnStateEnter();
    });
    animator_->stateExited.Add(GetLife(), [this](const std::string& left) {
        if (left == state) Cancel();
    });
}

void RandomAnimation::OnStateEnter() {
    const RandomConfig* const config = curTimer_ ? nullptr : Choose();
    if (!config) return;
    const float wait = engine::Random::Range(config->minInterval, config->maxInterval);
    // Without a wait, no timer is made, so nothing blocks the next choice.
    if (wait <= 0) return animator_->Play(config->animationName);
    curTimer_ = App::Instance->timerSystem->GetTimer(
        GetLife(),
        [this, name = config->animationName] {
            if (animator_) animator_->Play(name);
        },
        wait);
}

const RandomConfig* RandomAnimation::Choose() const {
    int left = 0;
    for (const RandomConfig& config : configs) left += config.weight;
    if (left <= 0) return nullptr;
    // With the weights 1 and 3, a draw of 1 picks the first entry and 2 to 4 the second. An entry
    // with the weight 0 is never picked.
    left = engine::Random::Range(1, left + 1);
    for (const RandomConfig& config : configs)
        if ((left -= config.weight) <= 0) return &config;
    return nullptr;
}

void RandomAnimation::Cancel() {
    if (curTimer_) curTimer_->Finish();
    curTimer_ = nullptr;
}
