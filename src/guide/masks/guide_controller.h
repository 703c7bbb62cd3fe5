// On an image that covers the screen: cuts a hole into it around what a guide points at. Fingers
// reach what lies behind through the hole alone.
#pragma once

#include "config/tables/enums.h"
#include "engine/ui/image.h"

class GuideController : public engine::Component, public engine::HitFilter {
  public:
    engine::Signal<> onComplete;  // the hole has its size
    float margin = 0;             // of the hole around the target; presses on it stay blocked

    // In so many seconds it shrinks from that many times its size. A rectangle is as round as the
    // target.
    void Guide(engine::Rectangle& target, Configs::Hollow shape, float scale = 1,
               float seconds = 0);
    void Clear();
    // How round a button is.
    static float CornerOf(const engine::Rectangle& target);

    bool TakesHit(engine::Vector2 screen) override {
        return !target_ || !target_->Contains(screen);
    }
    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(GuideController, (engine::Component), (margin), (), ())

  private:
    void Cut(float scale);

    engine::Ref<engine::Rectangle> target_;
    Configs::Hollow shape_ = Configs::Hollow::None;
    float scale_ = 1, seconds_ = 0, passed_ = 0;
    engine::AssetRef<engine::Material> hole_ = std::make_shared<engine::Material>();
};
