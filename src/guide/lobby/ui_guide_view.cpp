// The panel that shows a step of a guide. A hand icon points at the button while the coach
// explains it. A forced guide darkens the rest of the screen and blocks touches there. A weak guide
// does not: any click ends the step, and also reaches the node behind the panel. But if the step
// has no button and asks for a tap anywhere, this tap does nothing else.
#include "config/tables/coach.h"
#include "config/tables/guide_talk.h"
#include "config/tables/normal_const_parameter.h"
#include "data/growth/coach_looks.h"
#include "data/ui_utils.h"
#include "engine/anim/tween_values.h"
#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/wait.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"
#include "guide/lobby/lobby_guides.h"
#include "guide/masks/guide_controller.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"

using engine::Vector2;

namespace {

const Configs::NormalConstParameter* Constants() {
    return NormalConstParameterManager::Get(1);
}

class UIGuideItem : public engine::BoundComponent {
  public:
    void Hide() {
        NodeDialog->SetActive(false);
        NodeGuidePos->SetActive(false);
        TxtClickSceenTips->SetActive(false);
    }
    // If `blocks` is false, touches reach the nodes behind the bubble.
    void SetBlocksTouches(bool blocks) { paper->raycastTarget = blocks; }
    void SetClickScreenTipsActive(bool active) { TxtClickSceenTips->SetActive(active); }

    // Sets the name and the portrait of the coach who speaks in all guides.
    void SetCoach() {
        const Configs::NormalConstParameter* const constants = Constants();
        const Configs::Coach* const coach =
            constants ? CoachManager::Get(constants->GuideCoachId) : nullptr;
        if (coach) UIMgr::SetSprite(*ImgHead, CoachLooks::GetCoachAvatarIcon(coach->Id));
        TxtName->text = coach ? coach->Name : "";
    }
    void ShowDialog(const Configs::GuideTalk& talk) {
        TxtDialog->text = talk.Content;
        NodeDialog->SetActive(true);
    }
    // Places the speech bubble `above` units above the centre of a rectangle on the screen
    // (negative: below it), farther away if it would cover a large rectangle, but always within the
    // screen. Uses the other side if only that one has room, or if neither has and it has more. The
    // bubble's tail points to the centre, unless the rectangle is empty.
    void PlaceDialog(const engine::Rect& place, int above) {
        engine::Rectangle& bubble = *engine::Rectangle::Of(*NodeDialog);
        const engine::Rectangle& screen = *engine::Rectangle::Of(Object());
        const Vector2 target = screen.ScreenToLocal(place.Center());
        constexpr float Margin = 24, Gap = 40, FaceAboveBubble = 46;
        const float maxOffset = (screen.Height() - bubble.Height()) / 2 - Margin;
        const float nearest = (place.height / screen.PixelsPerUnit() + bubble.Height()) / 2 + Gap;
        // How much farther away the bubble could be on each side. Negative: it covers the
        // rectangle.
        float room = maxOffset - target.y - nearest;
        float otherRoom = maxOffset + target.y - nearest - FaceAboveBubble;
        if (above < 0) std::swap(room, otherRoom);
        if (room < 0 && room < otherRoom) above = -above;
        float offset = static_cast<float>(above);
        if (above > 0) offset = std::max(offset, nearest);
        if (above < 0) offset = std::min(offset, -nearest - FaceAboveBubble);
        bubble.anchoredPosition.y = std::clamp(target.y + offset, -maxOffset, maxOffset);
        for (const auto& [tail, isShown] :
             {std::pair{&tailBelow, above > 0}, {&tailAbove, above < 0}}) {
            (*tail)->Object().SetActive(isShown && place.height > 0);
            const float side = bubble.Width() / 2 - 70;
            (*tail)->anchoredPosition.x = std::clamp(target.x, -side, side);
        }
    }
    void ShowGuide(Vector2 point, int rotateZ) {
        NodeGuidePos->SetActive(true);
        NodeGuidePos->Transform().SetPosition({point.x, point.y, 0});
        NodeGuidePos->Transform().SetLocalEuler({0, 0, static_cast<float>(rotateZ)});
    }

  private:
    NODES(engine::SceneObject, NodeDialog, NodeGuidePos, TxtClickSceenTips);
    NODES(engine::Rectangle, tailAbove, tailBelow);
    NODES(engine::Image, ImgHead, paper);
    NODES(engine::Text, TxtName, TxtDialog);
};
COMPONENT(UIGuideItem);

// Darkens the screen for a moment after a step of a forced guide. The next step often follows at
// once, and the page would flash between the two.
class FadingVeil {
  public:
    static constexpr float FadeSeconds = 0.2f;

    // Keeps this colour for some seconds. Then the veil fades out.
    void Keep(engine::Color color, double seconds) {
        color_ = color;
        fadesAt_ = engine::Clock::UnscaledTime() + seconds;
        drawing_ = engine::Screen::Overlay().Add([this](engine::Batch& batch) {
            if (Alpha() <= 0) return Hide();
            const Vector2 end = engine::Screen::Size();
            const engine::Color32 color = color_.WithAlpha(Alpha());
            batch.Quad(nullptr, {{{0, 0}, color, {}},
                                 {{0, end.y}, color, {}},
                                 {end, color, {}},
                                 {{end.x, 0}, color, {}}});
        });
    }
    void Hide() { *this = {}; }
    float Alpha() const {
        const double passed = engine::Clock::UnscaledTime() - fadesAt_;
        return color_.a * (1 - engine::Clamp01(static_cast<float>(passed) / FadeSeconds));
    }

  private:
    engine::Color color_{0, 0, 0, 0};
    double fadesAt_ = 0;
    engine::Subscription drawing_;
};

struct UIGuideViewProperties : UIViewProperties {
    NODES(GuideController, btnForceMaskBg);
    NODES(engine::Button, btnForceBg, btnForceButton, BtnSkip);
    NODES(engine::Image, frame);
    NODES(UIGuideItem, uiGudieItem);
};

class UIGuideViewPanel : public UIViewBehaviour<UIGuideView, UIGuideViewProperties> {
  public:
    void Show(GuideStepNode* step) {
        step_ = step;
        Open([this] { Begin(); },
             [step = engine::Ref(step)] {
                 if (step) step->Fail();
             });
    }

  private:
    using Target = GuideViewBinding::ButtonEntry;

    void Bind() override;
    void Internal_Initialize() override;

    void Begin();
    engine::Task<> ShowStep();
    engine::Task<> ShowSkip();
    void ShowBackground(bool hasTarget);
    void KeepVeil();
    void PointAt(engine::Rectangle& target);

    void OnClickBackground();
    void OnClickTarget();
    void EndStep(bool isDone);  // isDone = false: the player skips the step
    static void PassClickOn(const GuideViewBinding* panel);

    engine::Ref<GuideStepNode> step_;
    engine::Subscription onStepEnd_;
    bool isReady_ = false;  // the step is visible
    FadingVeil veil_;       // remains from the previous step
    Target target_;
    int above_ = 0;  // units from the target up to the speech bubble; negative: down
};
PANEL(UIGuideViewPanel, Show);

void UIGuideViewPanel::Bind() {
    BindingClick(Nodes().btnForceBg, [this] { OnClickBackground(); });
    BindingClick(Nodes().btnForceButton, [this] { OnClickTarget(); });
    BindingClick(Nodes().BtnSkip, Sfx::General, [this] { EndStep(false); });
}

// Called when this panel opens. From then on, a forced step blocks all other input. The step itself
// becomes visible a little later, when the layout of its panel is complete.
void UIGuideViewPanel::Internal_Initialize() {
    const UIGuideViewProperties& nodes = Nodes();
    nodes.uiGudieItem->Hide();
    nodes.uiGudieItem->SetCoach();  // the portrait loads before the step becomes visible
    nodes.btnForceBg->Object().SetActive(step_ && step_->isForced);
    nodes.btnForceBg->Object().Get<engine::Image>()->color.a = 0;
    for (engine::SceneObject* const node :
         {&nodes.btnForceMaskBg->Object(), &nodes.btnForceButton->Object(),
          &nodes.BtnSkip->Object()})
        node->SetActive(false);
    isReady_ = false;
    target_ = {};
}

void UIGuideViewPanel::Begin() {
    if (!step_ || !step_->IsShown()) return Close();  // the step ended while the panel was loading
    onStepEnd_ = step_->WhileShown().OnEnd([this] {
        Close();
        KeepVeil();
    });
    UIUtils::GuideEvent(0, step_->row.Id, step_->guideId);
    engine::Detach(ShowStep(), "UIGuideView", WhileOpen());
    if (step_->isForced) engine::Detach(ShowSkip(), "UIGuideView", WhileOpen());
}

engine::Task<> UIGuideViewPanel::ShowSkip() {
    const Configs::NormalConstParameter* const constants = Constants();
    co_await engine::Delay(constants ? constants->GuideJumpTime : 0, engine::TimeKind::Scaled,
                           WhileOpen());
    Nodes().BtnSkip->Object().SetActive(true);
}

engine::Task<> UIGuideViewPanel::ShowStep() {
    co_await engine::WaitFrames(2, WhileOpen());
    // Something may open in front of the guide, for example because the player has just pressed a
    // button. So the step begins again later.
    if (!Turns::IsIdle()) co_return step_->Stop();
    const Configs::GuideStep& row = step_->row;
    const bool hasTarget = row.ConditionType == GuideStepNode::Button;
    const Configs::GuideTalk* const talk = GuideTalkManager::Get(row.TalkId);
    above_ = talk ? talk->Position : 0;
    if (hasTarget)
        if (const Target* const found = GuideHelper::TryGetGuideViewBinding(row.ConditionNum))
            target_ = *found;
    isReady_ = true;
    ShowBackground(hasTarget);
    UIGuideItem& item = *Nodes().uiGudieItem;
    item.SetClickScreenTipsActive(!hasTarget);
    if (talk) item.ShowDialog(*talk);
    if (!hasTarget) {
        const Vector2 center = engine::Rectangle::Of(Root())->ScreenRect().Center();
        item.PlaceDialog({center.x, center.y, 0, 0}, above_);
        co_return;
    }
    // The hand icon follows the button. If the button disappears, the step stops and the player can
    // act freely.
    while (target_.button && (target_.isClickThrough || target_.button->IsLive())) {
        PointAt(*engine::Rectangle::Of(target_.button->Object()));
        co_await engine::NextFrame(WhileOpen());
    }
    step_->Stop();
}

void UIGuideViewPanel::ShowBackground(bool hasTarget) {
    const UIGuideViewProperties& nodes = Nodes();
    const bool isForced = step_->isForced, blocksPage = step_->BlocksPage();
    if (!blocksPage)
        engine::Input::Events().Add(WhileOpen(), [this](const engine::WindowEvent& event) {
            if (event.kind == engine::WindowEvent::Kind::Down) EndStep(true);
        });
    nodes.btnForceButton->Object().Get<engine::HitTarget>()->raycastTarget = isForced;
    // If only the speech bubble blocks touches, a tap on it does not click a button behind it.
    nodes.uiGudieItem->SetBlocksTouches(!blocksPage);
    nodes.btnForceMaskBg->Object().SetActive(isForced && hasTarget);
    nodes.btnForceBg->Object().SetActive(!hasTarget);
    nodes.btnForceButton->Object().SetActive(hasTarget);
    constexpr float Dim = 0.6f;
    const float alpha = isForced && step_->row.IsTransparent != 1 ? Dim : 0;
    for (engine::SceneObject* const node :
         {&nodes.btnForceMaskBg->Object(), &nodes.btnForceBg->Object()}) {
        engine::KillTweens(node);
        engine::TweenAlpha(node->Get<engine::Image>(), alpha, FadingVeil::FadeSeconds)
            .From(veil_.Alpha())
            .Unscaled();
    }
    veil_.Hide();
}

// Called when a step ends. Keeps the page dark until the guide's next step is likely to be there.
void UIGuideViewPanel::KeepVeil() {
    if (!std::exchange(isReady_, false) || !IsInit()) return;  // the page is not dark
    constexpr double SecondsToNextStep = 0.4;
    veil_.Keep(Nodes().btnForceBg->Object().Get<engine::Image>()->color,
               LobbyGuides::GetInstance().IsInForceGuide() ? SecondsToNextStep : 0);
}

void UIGuideViewPanel::PointAt(engine::Rectangle& target) {
    engine::Rectangle& copy = *engine::Rectangle::Of(Nodes().btnForceButton->Object());
    const engine::Rect rect = target.ScreenRect();
    const Vector2 center = rect.Center();
    copy.sizeDelta = Vector2{rect.width, rect.height} * (1 / copy.PixelsPerUnit());
    copy.Transform().SetPosition({center.x, center.y, 0});
    const float margin = Nodes().btnForceMaskBg->MarginOf(target);
    Nodes().frame->cornerRadius = GuideController::CornerOf(target) + margin;
    Nodes().frame->Rectangle().sizeDelta = Vector2{margin, margin} * 2;
    if (step_->isForced) Nodes().btnForceMaskBg->Guide(target, Configs::Hollow::Rect);
    Nodes().uiGudieItem->PlaceDialog(rect, above_);
    Nodes().uiGudieItem->ShowGuide(center, step_->row.Rotate);
    // The skip button is at the top or bottom of the screen, whichever is farther from the target.
    engine::Rectangle& skip = *engine::Rectangle::Of(Nodes().BtnSkip->Object());
    const bool isBelow =
        center.y > engine::Rectangle::Of(View()->Object())->ScreenRect().Center().y;
    skip.anchorMin.y = skip.anchorMax.y = isBelow ? 0 : 1;
    skip.anchoredPosition.y = std::abs(skip.anchoredPosition.y) * (isBelow ? 1 : -1);
}

void UIGuideViewPanel::OnClickBackground() {
    if (!step_ || !isReady_) return;
    const bool isPassedOn =
        step_->isForced && step_->row.ConditionType == GuideStepNode::ScreenThrough;
    const engine::Ref<GuideViewBinding> panel = GuideHelper::GetGuideModule().CurrentBinding();
    EndStep(true);
    if (isPassedOn) PassClickOn(panel.Get());
}

// Ends the step before it clicks the button, because the click may open the next panel.
void UIGuideViewPanel::OnClickTarget() {
    const Target target = target_;
    const engine::Ref<GuideViewBinding> panel = GuideHelper::GetGuideModule().CurrentBinding();
    EndStep(true);
    if (target.isClickThrough)
        PassClickOn(panel.Get());
    else if (target.button)
        target.button->Click();
}

void UIGuideViewPanel::EndStep(bool isDone) {
    const engine::Ref<GuideStepNode> step = std::exchange(step_, {});
    onStepEnd_.End();
    Close();
    if (!step) return;
    engine::Log::Info("Guide", "引导:{}: GuideID={}, StepId={}", isDone ? "点击完成" : "跳过引导",
                      step->guideId, step->row.Id);
    if (isDone) UIUtils::GuideEvent(1, step->row.Id, step->guideId);
    step->Complete();
    LobbyGuides::GetInstance().UpdateGuide();
    KeepVeil();
}

// Clicks the button under the pointer, but only if the button belongs to this panel.
void UIGuideViewPanel::PassClickOn(const GuideViewBinding* panel) {
    if (!panel) return;
    const engine::PointerEvent event{.position = engine::Input::MousePosition()};
    for (const engine::Hit& hit : engine::EventSystem::HitsAt(event.position)) {
        const auto* const button = hit.object->GetInParents<engine::Button>();
        if (!button || hit.object->GetInParents<GuideViewBinding>() != panel) continue;
        engine::SceneObject& pressed = button->Object();
        using engine::EventSystem;
        EventSystem::Send(pressed, &engine::PointerDownHandler::OnPointerDown, event);
        EventSystem::Send(pressed, &engine::PointerUpHandler::OnPointerUp, event);
        EventSystem::Send(pressed, &engine::PointerClickHandler::OnPointerClick, event);
        return;
    }
}

}  // namespace
