#include "guide/masks/guide_controller.h"

#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

using Configs::Hollow, engine::Vector2;

COMPONENT(GuideController);

void GuideController::OnCreated() {
    Object().Get<engine::Image>()->material = hole_;
}

void GuideController::Guide(engine::Rectangle& target, Hollow shape, float scale, float seconds) {
    target_ = &target;
    shape_ = shape;
    scale_ = scale;
    seconds_ = seconds;
    passed_ = 0;
    Cut(seconds > 0 ? scale : 1);
}

void GuideController::Clear() {
    target_ = nullptr;
    hole_->values.clear();
}

// Updates the hole in each frame, because the target can move, for example in a list that scrolls.
void GuideController::OnFrame() {
    if (!target_) return;
    const bool wasShrinking = passed_ < seconds_;
    passed_ = std::min(passed_ + engine::Clock::DeltaTime(), seconds_);
    Cut(seconds_ > 0 ? engine::Lerp(scale_, 1, passed_ / seconds_) : 1);
    if (wasShrinking && passed_ == seconds_) onComplete.Call();
}

float GuideController::CornerOf(const engine::Rectangle& target) {
    constexpr float WithoutFace = 28;
    const auto* const image = target.Object().Get<engine::Image>();
    return std::min(image ? image->cornerRadius : WithoutFace,
                    std::min(target.Width(), target.Height()) / 2);
}

float GuideController::MarginOf(const engine::Rectangle& target) const {
    constexpr float Room = 4;  // for the frame around the hole, which grows and shrinks
    const engine::Rect rect = target.ScreenRect();
    const Vector2 screen = engine::Screen::Size();
    const float pixels = std::min({rect.x, rect.y, screen.x - rect.Right(), screen.y - rect.Top()});
    return std::clamp(pixels / engine::Rectangle::Of(Object())->PixelsPerUnit() - Room, -Room,
                      margin);
}

void GuideController::Cut(float scale) {
    const engine::Rectangle& self = *engine::Rectangle::Of(Object());
    const engine::Rect rect = target_->ScreenRect();
    const Vector2 low = self.ScreenToLocal({rect.x, rect.y});
    const Vector2 high = self.ScreenToLocal({rect.Right(), rect.Top()});
    const Vector2 center = (low + high) * 0.5f, half = (high - low) * 0.5f;
    const float distance = MarginOf(*target_);
    hole_->SetVector("_Center", {center.x, center.y, 0, 0});
    if (shape_ == Hollow::Circle)
        return hole_->SetFloat("_Slider", Length(half) * scale + distance);
    hole_->SetFloat("_SliderX", half.x * scale + distance);
    hole_->SetFloat("_SliderY", half.y * scale + distance);
    hole_->SetFloat("_Corner", CornerOf(*target_) + distance);
}
