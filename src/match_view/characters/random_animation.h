// Plays idle movements from time to time. When the animator enters `state`, this component chooses
// one of several movements by weight and plays it after a random time. If the animator leaves the
// state earlier, the movement is not played.
#pragma once

#include "core/timers/timer_system.h"
#include "engine/anim/animator.h"

struct RandomConfig {
    std::string animationName;  // the name of an animator state
    float minInterval = 3, maxInterval = 10;
    int weight = 1;
};
BOOST_DESCRIBE_STRUCT(RandomConfig, (), (animationName, minInterval, maxInterval, weight))

class RandomAnimation : public engine::Component {
  public:
    std::string state;
    std::vector<RandomConfig> configs;

    void OnCreated() override;
    void OnDisabled() override { Cancel(); }
    BOOST_DESCRIBE_CLASS(RandomAnimation, (engine::Component), (state, configs), (), ())

  private:
    void OnStateEnter();
    const RandomConfig* Choose() const;
    void Cancel();

    engine::Ref<engine::Animator> animator_;
    TimerSystem::Task curTimer_;
};
