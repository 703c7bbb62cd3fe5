// The panel for hints during a match: a text, a ring around the shuttle, and a dark mask with a
// hole around the important part.
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/step.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"
#include "ui/framework/resizable_view.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"

using engine::Rectangle, engine::Vector2, engine::Vector3;

namespace {

struct UIGuideTipsProperties : ResizableViewProperties {
    NODES(engine::Image, TipsPosDown, TipsPosMiddle, TipsPosNet, TipsPosUp, TipsPosActor);
    NODES(engine::Text, DownTip, MiddleTip, NetTip, UpTip, ActorTip);
    NODES(engine::Image, RingImg, ExclamationImg);
    NODES(Rectangle, UpMasks, AllTopTrans, LeftTopTrans, RightTopTrans, downPointArrow);
    NODES(engine::Button, downPointBtn);
    NODES(engine::CanvasGroup, content);
    // Dark images that cover the screen. The first four surround a rectangular hole: above, left,
    // right and below. The fifth has a round hole of its own.
    std::vector<engine::Ref<engine::Image>> maskImgs;
    BOOST_DESCRIBE_CLASS(UIGuideTipsProperties, (), (maskImgs), (), ())
};

const RVGameLogic* Logic() {
    return BattleManager::GetInstance().Logic();
}

Vector2 OnScreen(const Fix64_3& point) {
    const engine::Camera* const camera = engine::Camera::Main();
    return camera ? camera->WorldToScreen(Vector3(point)).XY() : Vector2();
}

class UIGuideTipsPanel : public UIViewBehaviour<UIGuideTips, UIGuideTipsProperties> {
  public:
    void Show(const std::string& message, GuidTipsPosType pos, GuideTipsMaskParameter maskParam,
              bool showRing, bool showExclamation) {
        tip_ = {message, pos, maskParam, showRing, showExclamation};
        const Actor* const opponent = Logic() ? Logic()->actorMgr.GetAwayFieldActor() : nullptr;
        isRight_ = opponent && opponent->props.position.x > Fix64::Zero;
        onComplete_ = {};
        State() == UIState::Open ? Internal_Show() : Open();
    }
    void ShowDownPointGuide(const std::string& message, GuidTipsPosType pos,
                            GuideTipsMaskParameter maskParam, std::function<void()> onComplete) {
        tip_ = {message, pos, maskParam};
        onComplete_ = std::move(onComplete);
        isDownPointShown_ = false;
        Open(
            [this] {
                // Hide the text until the landing point is shown, because the text is placed next
                // to it.
                Nodes().TipsPosMiddle->Object().SetActive(false);
                if (isDownPointShown_) ShowDownPoint();
            },
            [this] { Complete(); });
    }
    void SetDownPointMask() {
        isDownPointShown_ = true;
        if (State() == UIState::Open) ShowDownPoint();
    }
    // The match is paused while the mask is shown, so the text can be beside the shuttle. Then the
    // shuttle flies on, and the text would cover it.
    void HideMask() {
        tip_.mask.showMask = tip_.showRing = false;
        if (tip_.pos == GuidTipsPosType::MiddleBall) tip_.pos = GuidTipsPosType::Down;
        if (State() == UIState::Open) Internal_Show();
    }
    engine::Rect GetOpponentCavansRect() const {
        const Actor* const opponent = Logic() ? Logic()->actorMgr.GetAwayFieldActor() : nullptr;
        if (!opponent || !IsInit()) return {};
        const Vector2 feet = Nodes().UpMasks->ScreenToLocal(OnScreen(opponent->props.position));
        return {feet.x - 100, feet.y - 50, 200, 250};
    }

    void Close() override {
        onComplete_ = {};
        if (IsInit()) StopMoving();
        IUIViewBehaviour::Close();
    }

  private:
    struct Tip {
        std::string msg;
        GuidTipsPosType pos = GuidTipsPosType::None;
        GuideTipsMaskParameter mask;
        bool showRing = false, showExclamation = false;
    };
    struct Box {
        GuidTipsPosType pos;
        engine::Ref<engine::Image> image;
        engine::Ref<engine::Text> text;
    };

    void Bind() override {
        Nodes().downPointBtn->onClick.Add(GetLife(), [this] { OnClickDownPoint(); });
        // The text asks for a tap on the floor, but only a tap on the landing point counts.
        Nodes().maskImgs.at(4)->Object().Get<engine::Button>()->onClick.Add(
            GetLife(), [this] { ShowWhereToTap(); });
        Nodes().onResized.Add(GetLife(), [this] {
            if (Nodes().maskImgs.at(4)->Object().ActiveSelf())
                ShowDownPoint();
            else if (tip_.mask.showMask)
                SetMasks();
        });
        // Keeps the text at the net while the camera moves.
        engine::During(engine::Phase::Late).Add(GetLife(), [this] {
            if (tip_.pos == GuidTipsPosType::Net && State() == UIState::Open) PlaceAtNet();
        });
    }
    void Internal_Initialize() override {
        Internal_Show();
        Nodes().content->alpha = UIStory::IsOpen() ? 0 : 1;
        Listen(EventsDef::ON_STORY_UI_OPEN, &UIGuideTipsPanel::OnStoryOpen);
        Listen(EventsDef::MESSAGE_VIEW_CLOSE, &UIGuideTipsPanel::OnViewClose);
    }
    // The hints are hidden while a story is open.
    void OnStoryOpen() { Nodes().content->alpha = 0; }
    void OnViewClose(int uid, std::string) {
        if (uid == UIStory::Uid) Nodes().content->alpha = 1;
    }

    std::array<Box, 5> Boxes() const {
        const UIGuideTipsProperties& nodes = Nodes();
        return {{{GuidTipsPosType::Down, nodes.TipsPosDown, nodes.DownTip},
                 {GuidTipsPosType::MiddleBall, nodes.TipsPosMiddle, nodes.MiddleTip},
                 {GuidTipsPosType::Up, nodes.TipsPosUp, nodes.UpTip},
                 {GuidTipsPosType::Actor, nodes.TipsPosActor, nodes.ActorTip},
                 {GuidTipsPosType::Net, nodes.TipsPosNet, nodes.NetTip}}};
    }

    void StopMoving() const {
        engine::KillTweens(&Nodes().RingImg->Object());
        engine::KillTweens(&Nodes().downPointArrow->Object());
    }
    void Internal_Show();
    void ShowRing();
    void PlaceAtNet() const;
    engine::Rect Hole() const;
    engine::Rect RectOf(const Rectangle& node) const;
    void SetMasks();
    void ShowDownPoint();
    void ShowWhereToTap();
    void OnClickDownPoint();
    void Complete() {
        if (const auto done = std::exchange(onComplete_, {})) done();
    }

    Tip tip_;
    bool isRight_ = false;              // a text at the net is on the right half of the court
    std::function<void()> onComplete_;  // called when the player taps the landing point
    // True: the panel shows the landing point as soon as it is open.
    bool isDownPointShown_ = false;
    Vector2 downPoint_;  // the landing point, in screen pixels
};
PANEL(UIGuideTipsPanel, Show, ShowDownPointGuide, SetDownPointMask, HideMask,
      GetOpponentCavansRect);

void UIGuideTipsPanel::Internal_Show() {
    UIInGameTalk::Close();  // a hint is more important than the speech bubble
    StopMoving();
    Nodes().downPointArrow->Object().SetActive(false);
    for (const auto& mask : Nodes().maskImgs) mask->Object().SetActive(false);
    for (const Box& box : Boxes()) {
        box.image->Object().SetActive(box.pos == tip_.pos);
        if (box.pos != tip_.pos) continue;
        box.text->text = tip_.msg;
        // Line breaks are meant for narrow boxes. This one is as wide as the screen.
        if (box.pos == GuidTipsPosType::Down) std::erase(box.text->text, '\n');
    }
    ShowRing();
    Nodes().ExclamationImg->SetEnabled(tip_.mask.showMask && tip_.showExclamation);
    Nodes().UpMasks->Object().SetActive(tip_.mask.showMask);
    if (tip_.mask.showMask) SetMasks();
}

void UIGuideTipsPanel::ShowRing() {
    Rectangle& ring = Nodes().RingImg->Rectangle();
    const auto follow = [&ring] {
        if (const RVGameView* const view = RVGameScene::CurView())
            PutOnHud(ring, view->badmintonView.GetPosition());
    };
    follow();
    // The text is placed on the half of the screen without the shuttle.
    constexpr float Aside = 190;
    Nodes().TipsPosMiddle->Rectangle().anchoredPosition = {
        ring.anchoredPosition.x < 0 ? Aside : -Aside, 0};
    Nodes().RingImg->SetEnabled(tip_.showRing);
    if (!tip_.showRing) return;
    engine::TweenScale(&ring, 1.5f, 0.5f)
        .From({1, 1, 1})
        .Looped(engine::Endless, engine::Repeat::BackAndForth)
        .Unscaled()
        .OnUpdate(follow);
}

// Places the text at the net, on the left or right half of the court where the opponent stood when
// the text appeared. The player should aim at the other half, which stays visible.
void UIGuideTipsPanel::PlaceAtNet() const {
    constexpr float Tape = 1.55f, Margin = 14;
    Rectangle& box = Nodes().TipsPosNet->Rectangle();
    PutOnHud(box, {0, Tape / 2, 0});
    const float aside = (Nodes().UpMasks->Width() - box.Width()) / 2 - Margin;
    box.anchoredPosition.x = isRight_ ? aside : -aside;
}

// Returns the rectangle of a node, relative to the bottom left corner of the screen.
engine::Rect UIGuideTipsPanel::RectOf(const Rectangle& node) const {
    const Rectangle& layer = *Nodes().UpMasks;
    const engine::Rect screen = node.ScreenRect();
    const Vector2 half = layer.Size() * 0.5f;
    const Vector2 min = layer.ScreenToLocal({screen.x, screen.y}) + half;
    const Vector2 max = layer.ScreenToLocal({screen.Right(), screen.Top()}) + half;
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

engine::Rect UIGuideTipsPanel::Hole() const {
    switch (tip_.mask.type) {
        case GuideTipsMaskType::None:
            return {};
        case GuideTipsMaskType::Text:
            for (const Box& box : Boxes())
                if (box.pos == tip_.pos) return RectOf(box.image->Rectangle());
            return RectOf(Nodes().TipsPosMiddle->Rectangle());
        case GuideTipsMaskType::Custom: {
            const engine::Rect& rect = tip_.mask.canvasRect;
            const Vector2 half = Nodes().UpMasks->Size() * 0.5f;
            return {rect.x + half.x, rect.y + half.y, rect.width, rect.height};
        }
        case GuideTipsMaskType::LeftTop:
            return RectOf(*Nodes().LeftTopTrans);
        case GuideTipsMaskType::RightTop:
            return RectOf(*Nodes().RightTopTrans);
        default:
            return RectOf(*Nodes().AllTopTrans);
    }
}

void UIGuideTipsPanel::SetMasks() {
    const Vector2 all = Nodes().UpMasks->Size();
    const engine::Rect hole = Hole();
    const engine::Rect rects[] = {{0, hole.Top(), all.x, all.y - hole.Top()},
                                  {0, hole.y, hole.x, hole.height},
                                  {hole.Right(), hole.y, all.x - hole.Right(), hole.height},
                                  {0, 0, all.x, hole.y}};
    for (std::size_t i = 0; i < std::size(rects); ++i) {
        Rectangle& mask = Nodes().maskImgs.at(i)->Rectangle();
        mask.Object().SetActive(true);
        mask.anchoredPosition = {rects[i].x, rects[i].y};
        mask.sizeDelta = {rects[i].width, rects[i].height};
    }
    // Place the exclamation mark above the center of the hole, slightly to the right.
    Nodes().ExclamationImg->Rectangle().anchoredPosition =
        hole.Center() - all * 0.5f + Vector2{30, 80};
}

void UIGuideTipsPanel::ShowDownPoint() {
    if (!Logic()) return Complete();
    StopMoving();
    for (const auto& mask : Nodes().maskImgs) mask->Object().SetActive(false);
    engine::Image& mask = *Nodes().maskImgs.at(4);
    mask.Object().SetActive(true);
    Nodes().UpMasks->Object().SetActive(true);

    // If the landing point is outside the screen, the hole is moved to where the player can tap it.
    const Vector2 room = mask.Rectangle().Size() * 0.5f - Vector2{60, 60};
    const Vector2 point =
        mask.Rectangle().ScreenToLocal(OnScreen(Logic()->badmintonLogic.GetNextDownPosition()));
    const Vector2 center{std::clamp(point.x, -room.x, room.x),
                         std::clamp(point.y, -room.y, room.y)};
    downPoint_ = mask.Rectangle().LocalToScreen(center);
    constexpr float HoleRadius = 90;
    mask.material = std::make_shared<engine::Material>();
    mask.material->SetVector("_Center", {center.x, center.y, 0, 0});
    mask.material->SetFloat("_Slider", HoleRadius);
    Nodes().downPointBtn->Object().Get<Rectangle>()->anchoredPosition = center;

    Rectangle& box = Nodes().TipsPosMiddle->Rectangle();
    box.Object().SetActive(true);
    const float sides = std::max(mask.Rectangle().Width() - box.Width(), 0.0f) / 2;
    box.anchoredPosition = {std::clamp(center.x, -sides, sides), center.y - 100 - box.Height() / 2};

    Rectangle& arrow = *Nodes().downPointArrow;
    arrow.Object().SetActive(true);
    engine::TweenAnchoredPosition(&arrow, center + Vector2{0, 100}, 0.5f)
        .From(center + Vector2{0, 150})
        .Eased(engine::Ease::InOutSine)
        .Looped(engine::Endless, engine::Repeat::BackAndForth)
        .Unscaled();
}

// Lets the ring around the landing point grow twice.
void UIGuideTipsPanel::ShowWhereToTap() {
    constexpr int Changes = 4;
    engine::SceneObject& ring = Nodes().downPointBtn->Object();
    engine::KillTweens(&ring);
    engine::TweenScale(&ring, 1.4f, 0.15f)
        .From({1, 1, 1})
        .Looped(Changes, engine::Repeat::BackAndForth)
        .Unscaled();
}

void UIGuideTipsPanel::OnClickDownPoint() {
    Nodes().maskImgs.at(4)->Object().SetActive(false);
    Complete();
    Nodes().downPointArrow->Object().SetActive(false);
    Dispatch(EventsDef::ON_CLICK_GUIDE_6, downPoint_);
}

}  // namespace
