// Darkens the home page of the lobby except for one button, as defined in the table Guide. A click
// on this button ends the guide (see UIExtraData) and may start the next one.
#include "config/tables/guide.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/timers/timer_system.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/wait.h"
#include "guide/masks/guide_controller.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"

namespace {

using Configs::GuideFinger, Configs::Hollow;

struct UISystemGuideProperties : UIViewProperties {
    NODES(engine::SceneObject, content, grouphollow, finger, fingerLeft, fingerRight, imgprotect);
    NODES(GuideController, hollow);
};

class UISystemGuidePanel : public UIViewBehaviour<UISystemGuide, UISystemGuideProperties> {
  public:
    void ShowGuide(int guideId, engine::SceneObject* target) {
        row_ = GuideManager::Get(guideId);
        target_ = target ? engine::Rectangle::Of(*target) : nullptr;
        if (row_ && target_) Open([this] { UpdateView(); });
    }
    void Close() override;

  private:
    void Bind() override {
        Nodes().hollow->onComplete.Add(GetLife(), [this] {
            Nodes().imgprotect->SetActive(false);
            ShowFinger();
        });
    }
    void UpdateView();
    void ShowFinger();
    engine::Task<> FollowTarget();

    const Configs::Guide* row_ = nullptr;
    engine::Ref<engine::Rectangle> target_;
};
PANEL(UISystemGuidePanel, ShowGuide);

void UISystemGuidePanel::UpdateView() {
    if (!target_) return UIViewBehaviour::Close();
    const UISystemGuideProperties& nodes = Nodes();
    nodes.content->SetActive(true);
    nodes.finger->SetActive(false);
    const bool hasHole = row_->Hollow != Hollow::None;
    const bool isMoving = hasHole && row_->Animate;
    nodes.grouphollow->SetActive(hasHole);
    nodes.imgprotect->SetActive(isMoving);
    nodes.hollow->Object().Get<engine::Image>()->color = {
        0, 0, 0, static_cast<float>(row_->MaskAlpha) / 100};
    constexpr float FromSize = 20;
    if (hasHole)
        nodes.hollow->Guide(*target_, row_->Hollow, FromSize,
                            isMoving ? static_cast<float>(row_->AniTime) / 1000 : 0);
    if (!isMoving) ShowFinger();
    engine::Detach(FollowTarget(), "UISystemGuide", WhileOpen());
}

void UISystemGuidePanel::ShowFinger() {
    const bool isLeft = row_->EffectType == GuideFinger::LeftHand;
    Nodes().finger->SetActive(isLeft || row_->EffectType == GuideFinger::RightHand);
    Nodes().fingerLeft->SetActive(isLeft);
    Nodes().fingerRight->SetActive(!isLeft);
}

// Keeps the pointing hands on the button. Closes the guide if the button disappears.
engine::Task<> UISystemGuidePanel::FollowTarget() {
    while (target_ && target_->Object().ActiveInHierarchy()) {
        const engine::Vector2 center = target_->ScreenRect().Center();
        for (engine::SceneObject* const hand :
             {Nodes().fingerLeft.Get(), Nodes().fingerRight.Get()})
            hand->Transform().SetPosition({center.x, center.y, 0});
        co_await engine::NextFrame(WhileOpen());
    }
    if (row_) UIViewBehaviour::Close();
}

void UISystemGuidePanel::Close() {
    if (State() != UIState::Open || !row_) return UIViewBehaviour::Close();
    Nodes().hollow->Clear();
    const Configs::Guide& row = *std::exchange(row_, nullptr);
    if (row.NextTrigger < 1) {
        UIViewBehaviour::Close();
    } else {
        Nodes().imgprotect->SetActive(true);
        Nodes().content->SetActive(false);
        App::Instance->timerSystem->GetTimer(
            WhileOpen(),
            [this, next = row.NextTrigger] {
                UIViewBehaviour::Close();
                Dispatch(EventsDef::ON_GUIDE_TRIGGER_NEXT, next);
            },
            0.2f);
    }
    Datas().userData->SavePoint(row.Id);
}

}  // namespace
