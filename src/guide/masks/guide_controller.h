// Cuts a hole into an image that covers the screen, around the target of a guide. Touches inside
// the target reach the nodes behind the image. All others are blocked.
#pragma once

#include "config/tables/enums.h"
#include "engine/ui/image.h"

class GuideController : public engine::Component, public engine::HitFilter {
  public:
    engine::Signal<> onComplete;  // sent when the hole has reached its final size
    // Distance from the target to the edge of the hole; touches there are blocked. See MarginOf().
    float margin = 0;

    // Cuts a hole around the target. At first, the hole is `scale` times as large. It shrinks to
    // its final size within `seconds`. The corners of a rectangular hole are as round as those of
    // the target.
    void Guide(engine::Rectangle& target, Configs::Hollow shape, float scale = 1,
               float seconds = 0);
    void Clear();
    // Returns the corner radius of a node.
    static float CornerOf(const engine::Rectangle& target);
    // Returns `margin`, or less if the hole would reach beyond the edge of the screen. The result
    // is negative if the target itself touches the edge.
    float MarginOf(const engine::Rectangle& target) const;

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
