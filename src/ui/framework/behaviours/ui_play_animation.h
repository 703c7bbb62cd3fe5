// Notifies a panel when an animation clip ends. The clip needs an animation event at its end that
// calls OnFinish().
#pragma once

#include <functional>

#include "ui/framework/controls/ui_control.h"

class UIPlayAnimation : public engine::Component, public IWidget {
  public:
    void BindFinish(std::function<void()> onPlayFinish) { onPlayFinish_ = std::move(onPlayFinish); }
    void OnFinish() {
        if (const auto action = onPlayFinish_) action();
    }

    BOOST_DESCRIBE_CLASS(UIPlayAnimation, (engine::Component, IWidget), (OnFinish), (), ())

  private:
    std::function<void()> onPlayFinish_;
};
