#include "ui/rewards/bags/ball_bag_ani_panel.h"

#include "engine/anim/tween_values.h"
#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"

COMPONENT(BallBagAniPanel);

void BallBagAniPanel::Init(engine::RawImage& image) {
    ReleaseTexture();
    image_ = &image;
    FitTexture();
    for (engine::TimelineDirector* timeline : Timelines())
        timeline->stopped.Add(GetLife(), [this, timeline] { OnEnd(*timeline); });
    ShowEff(0);
}

// Renders at the size at which the image is shown, which changes with the window and with
// Enlarge().
void BallBagAniPanel::FitTexture() {
    if (!image_ || enlarging_.IsActive()) return;
    const engine::Rect place = engine::Rectangle::Of(image_->Object())->ScreenRect();
    const int width = static_cast<int>(place.width), height = static_cast<int>(place.height);
    if (renderTexture_ && renderTexture_->width == width && renderTexture_->height == height)
        return;
    // The previous texture isn't returned to the pool, because its size won't be needed again.
    renderTexture_ = engine::RenderTexture::GetTemporary(width, height);
    mainCamera->targetTexture = renderTexture_;
    image_->texture = renderTexture_;
}

// The bag is as high as the image, so on wide screens its zip would be shorter than the swipe that
// opens it. Enlarges the image until the zip is long enough.
void BallBagAniPanel::Enlarge() {
    if (!image_) return;
    constexpr float ZipLength = 0.365f;    // of the image's height
    constexpr float MinLength = 1.1f / 3;  // of the screen's width
    constexpr float Seconds = 0.5f;        // as long as pushAni
    const engine::Vector2 size = engine::Rectangle::Of(image_->Object())->Size();
    const float scale = std::max(1.0f, MinLength * size.x / (ZipLength * size.y));
    if (scale > 1) enlarging_ = engine::TweenScale(image_, scale, Seconds);
}

void BallBagAniPanel::EndEnlarging() {
    enlarging_.Kill();
    if (image_) image_->Transform().SetLocalScale({1, 1, 1});
}

std::vector<engine::TimelineDirector*> BallBagAniPanel::Timelines() const {
    return {downAni.Get(), idleAni.Get(), pushAni.Get(), pushIdleAni.Get(), openAni.Get()};
}

void BallBagAniPanel::Play(const engine::Ref<engine::TimelineDirector>& timeline) {
    playing_ = nullptr;  // so that OnEnd() ignores the timelines that are stopped here
    for (engine::TimelineDirector* other : Timelines()) {
        other->Stop();
        other->Object().SetActive(other == timeline.Get());
    }
    playing_ = timeline;
    if (timeline) timeline->Play();
}

void BallBagAniPanel::SetCurItem(int itemId, bool isHave) {
    for (const BallBagItem& bag : bagItems)
        if (bag.itemPrefab) bag.itemPrefab->SetActive(isHave && bag.itemId == itemId);
    isSliding_ = isSwiping_ = false;
    EndEnlarging();
    Play(isHave ? downAni : nullptr);
}

void BallBagAniPanel::ShowReward(int maxQuality, std::function<void(bool isWaiting)> onWait,
                                 std::function<void()> onComplete) {
    onWait_ = std::move(onWait);
    onEndCall_ = std::move(onComplete);
    ShowEff(maxQuality);
    Enlarge();
    Play(pushAni);
}

void BallBagAniPanel::OnEnd(engine::TimelineDirector& timeline) {
    if (playing_ != &timeline) return;
    if (playing_ == downAni) {
        Play(idleAni);
    } else if (playing_ == pushAni) {
        Play(pushIdleAni);
        isSliding_ = true;
        if (onWait_) onWait_(true);
    } else if (playing_ == openAni) {
        ShowEff(0);
        EndEnlarging();
        Play(downAni);
        if (const auto done = std::exchange(onEndCall_, nullptr)) done();
    }
}

// The bag opens after a swipe over a third of the screen's width, in any direction.
void BallBagAniPanel::OnFrame() {
    FitTexture();
    if (!isSliding_) return;
    const engine::Vector2 pointer = engine::Input::MousePosition();
    if (engine::Input::MouseWentDown()) {
        startPos_ = pointer;
        isSwiping_ = true;
    }
    if (!isSwiping_) return;
    // Checked after the movement of this frame, so that the last movement before the release counts
    // too.
    isSwiping_ = engine::Input::MouseIsDown();
    if (Length(pointer - startPos_) <= engine::Screen::Size().x / 3) return;
    isSliding_ = isSwiping_ = false;
    if (onWait_) onWait_(false);
    Play(openAni);
}

void BallBagAniPanel::ShowEff(int quality) {
    for (std::size_t i = 0; i < effItems.size(); ++i)
        if (effItems[i]) effItems[i]->SetActive(static_cast<int>(i) + 1 == quality);
}

void BallBagAniPanel::ReleaseTexture() {
    if (mainCamera) mainCamera->targetTexture = nullptr;
    if (image_) image_->texture = nullptr;
    if (renderTexture_)
        engine::RenderTexture::ReleaseTemporary(std::exchange(renderTexture_, nullptr));
}

void BallBagAniPanel::Close() {
    ReleaseTexture();
    Object().SetActive(false);
    Object().Destroy();
}
