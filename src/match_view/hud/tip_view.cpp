/*
 * Shows signs from tips_, a list of slots that grows on demand and is never shortened. The public
 * Add methods meet in Add, which takes a free slot or instantiates the template, sets its look and
 * places it. OnLateFrame then counts down the time of each used slot and moves its sign after the
 * player or the shuttle. A slot is freed when its time is over, when it is removed or when Place
 * finds nothing to follow; its node is only hidden and serves the next sign.
 */
#include "match_view/hud/tip_view.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/rv_game_view.h"

COMPONENT(TipsItem);
COMPONENT(TipView);

namespace {

// Shot types without a case of their own become Bad, so a new type needs a case here to get
// another sign.
ShowImgType ConvertShotQuality2ImgType(ShotType type) {
    switch (type) {
        case ShotType::Drop_Far:
            return ShowImgType::Normal;
        case ShotType::Drop_Near:
            return ShowImgType::Lob;
        case ShotType::Stand_Smash:
            return ShowImgType::Smash;
        case ShotType::Serve:
            return ShowImgType::Serve;
        case ShotType::Fly_Smash:
            return ShowImgType::flySmash;
        default:
            return ShowImgType::Bad;
    }
}

}  // namespace

void TipsItem::SetImg(ShowImgType type) {
    const auto look =
        std::find_if(showList.begin(), showList.end(),
                     [type](const TipLook& candidate) { return candidate.type == type; });
    // A reused sign was hidden by Free, so it has to be switched on again here.
    Object().SetActive(look != showList.end());
    if (look == showList.end()) return;
    if (tipText) tipText->text = look->text;
    if (imgUI) imgUI->color = look->color;
    if (picture) picture->sprite = look->image;
    // Set for the other types too, because a reused sign would otherwise keep the value from an
    // earlier smash.
    if (anim) anim->SetBool("show", type == ShowImgType::Smash || type == ShowImgType::flySmash);
}

void TipView::AddActorTip(ShowImgType type, std::int64_t actorId, float duration) {
    Add(type, actorId, duration);
}
void TipView::AddActorHitTip(ShotType type, std::int64_t actorId, float duration) {
    Add(ConvertShotQuality2ImgType(type), actorId, duration);
}
void TipView::AddBadmintonTip(ShowImgType type, float duration) {
    Add(type, std::nullopt, duration);
}

void TipView::Add(ShowImgType type, std::optional<std::int64_t> actorId, float duration) {
    if (!tipItem) return;
    // Signs of the shuttle have no actorId and are not replaced, so several can be visible at
    // once. Freeing comes before the search, which can then reuse the same slot.
    for (Tip& tip : tips_)  // a new sign replaces the player's previous one
        if (!tip.isFree && actorId && tip.actorId == actorId) Free(tip);
    auto tip = std::find_if(tips_.begin(), tips_.end(), [](const Tip& tip) { return tip.isFree; });
    if (tip == tips_.end()) {
        tips_.emplace_back().item = tipItem->Instantiate(&Object()).Get<TipsItem>();
        // Growing the vector may move its elements, so the iterator is taken anew.
        tip = tips_.end() - 1;
    }
    *tip = {tip->item, type, actorId, duration};
    // The assignment above leaves out isFree, which thereby returns to false and marks the slot as
    // used.
    tip->item->SetImg(type);
    // Placed at once, so that a reused sign does not appear where it was last shown.
    if (!Place(*tip)) Free(*tip);
}

void TipView::RemoveActorTip(ShowImgType type, std::int64_t actorId) {
    for (Tip& tip : tips_)
        if (!tip.isFree && tip.type == type && tip.actorId == actorId) Free(tip);
}

void TipView::RemoveAll() {
    for (Tip& tip : tips_) Free(tip);
}

// May be called for a slot that is already free, as RemoveAll does.
void TipView::Free(Tip& tip) {
    tip.isFree = true;
    tip.item->Object().SetActive(false);
}

bool TipView::Place(const Tip& tip) {
    const RVGameView* const view = RVGameScene::CurView();
    if (!view) return false;
    engine::Rectangle& node = *tip.item->Object().Get<engine::Rectangle>();
    if (tip.actorId) {
        const ActorView* const actor = view->actorViewMgr.TryGetView(*tip.actorId);
        if (!actor) return false;
        // This offset is in metres and is added before the projection, so on the screen it shrinks
        // with the distance. The shuttle's offset is added afterwards, in units of the HUD, and
        // keeps its size.
        PutOnHud(node, actor->GetPosition() +
                           (actor->IsHomeCourt() ? tip.item->homeOffset : tip.item->awayOffset));
    } else {
        PutOnHud(node, view->badmintonView.GetPosition());
        node.anchoredPosition = node.anchoredPosition + tip.item->badmintonOffset;
    }
    // Comes after the offsets, which could push the sign over the edge.
    KeepOnHud(node);
    return true;
}

void TipView::OnLateFrame() {
    const float passed = static_cast<float>(engine::Clock::UnscaledDeltaTime());
    for (Tip& tip : tips_) {
        if (tip.isFree) continue;
        // Endless is -1, so it must be tested before the subtraction, or such a sign would end in
        // its first frame. A sign of 1.5 seconds with frames of 0.5 goes to 1, 0.5 and 0, and ends
        // in the third.
        const bool isOver = tip.left != Endless && (tip.left -= passed) <= 0;
        if (isOver || !Place(tip)) Free(tip);
    }
}
