/*
 * Draws one coach and reacts to clicks, both depending on uICoachItemType. Set that type before
 * OnRegister(), which uses it to choose the events to listen to. Show() stores the coach in curID,
 * and clicks, red points and later redraws work from that id. The data itself stays in the shared
 * CoachsData and equipment data.
 */
#include "ui/growth/coach/ui_coach_item.h"

#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/player_events.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "engine/anim/animator.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/panels/messages.h"

COMPONENT(UICoachItem);

using Configs::EquipPart;
using enum UICoachItemType;

static int WornIn(EquipPart part) {
    return Datas().equipsData->GetCurEquipId(part);
}

void UICoachItem::OnRegister() {
    selectedBtn->onClick.Add(GetLife(), [this] { OnClick(); });
    EventDispatcher& events = Events();
    events.Register(EventsDef::ON_SYNC_ITEM_COUNT, this, &UICoachItem::CheckRedPoint);
    events.Register(EventsDef::ON_COACH_REFRESH_ID, this, &UICoachItem::ShowID);
    if (uICoachItemType == List)
        events.Register(EventsDef::ON_COACH_POS_CHANGE_REFRESH, this, &UICoachItem::CheckRedPoint);
    if (uICoachItemType == Pos)
        events.Register(EventsDef::ON_COACH_POS_CHANGE, this, &UICoachItem::ShowCurPos);
    if (uICoachItemType == Desc)
        events.Register(EventsDef::ON_COACH_UPSTAR_ANIM, this, &UICoachItem::PlayUpStar);
}

void UICoachItem::OnClick() {
    EventDispatcher& events = Events();
    CoachsData& coaches = *Datas().coachData;
    // Runs for each type of item, even if the click has no further effect.
    coaches.ClickNewMap(curID);
    switch (uICoachItemType) {
        case PosList:
            // A coach who already holds the current position causes neither a request nor an
            // event.
            if (coaches.isIDCurPosFlag(curID)) return UITips::Show("此教练已是当前位置上阵教练");
            events.Dispatch(EventsDef::ON_CLICK_COACH_POS_LIST_ITEM);
            coaches.UseReq(curID);
            events.Dispatch(EventsDef::ON_COACH_EQUIPED);
            break;
        case List:
            coaches.curCoachDescID = curID;
            events.Dispatch(EventsDef::ON_CLICK_COACH_ITEM);
            break;
        case Buy:
        case Book:
        case Get:
            coaches.curCoachDescID = curID;
            break;
        case Pos:
        case Desc:
        case Story:
            break;
    }
}

void UICoachItem::Show(int id, bool /*forceNoMask*/) {
    // The marks are cleared before the lookup, because an id without a row returns early and would
    // leave the marks of the previous coach.
    for (const auto* mark : {&rpUpgrade, &rpUpstar, &rpNew}) (*mark)->SetActive(false);
    posTip->Object().SetActive(false);
    hornBgGO->SetActive(true);
    const bool isPos = uICoachItemType == Pos;
    // In a Pos item, the id -1 means an empty position. The item becomes transparent but stays
    // active, and such items take no input even when filled.
    canvasGroup->alpha = isPos && id == -1 ? 0.0f : 1.0f;
    canvasGroup->interactable = canvasGroup->blocksInput = !isPos;
    curID = id;
    const Configs::Coach* const row = CoachManager::Get(id);
    if (!row) {
        if (!isPos) engine::Log::Info("Coach", "[Coach] 没有此配置{}", id);
        return;
    }
    CheckRedPoint();
    UIMgr::SetSprite(*rareBgImg, CoachLooks::GetRareBgIcon(row->Quality));
    rareText->text = CoachLooks::GetQualityName(row->Quality);
    rareText->color = CoachLooks::GetQualityNameColor(row->Quality);
    UIMgr::SetSprite(*icon, CoachLooks::GetIcon(row->Id));
    UIMgr::SetSprite(*attrTypeIcon, CoachLooks::GetTypeIcon(row->Type));
    showName->text = row->Name;

    const CoachsData& coaches = *Datas().coachData;
    const auto owned = coaches.allMap.find(id);
    const bool isOwned = owned != coaches.allMap.end(), isBuy = uICoachItemType == Buy;
    const bool isPresented = uICoachItemType == Book || uICoachItemType == Get;
    lv->Object().SetActive(!isPresented);
    lv->color = isBuy && !isOwned ? notGetCol : commonCol;
    // A Buy item shows no level: it is blank for an owned coach and says "not obtained" otherwise.
    // Other types show the owned coach's level, or 1 for a coach the player lacks.
    lv->text = isBuy     ? isOwned ? "" : "未获取"
               : isOwned ? fmt::format("{}{}", CoachsData::lv, owned->second.lv)
                         : fmt::format("{}{}", CoachsData::lv, 1);
    uIStarFive->Show(isOwned && !isBuy && !isPresented ? owned->second.star : 0, true);
    // The background is hidden along with its text: for Book and Get, and for an owned coach in a
    // Buy item, whose text is empty.
    hornBgGO->SetActive(!isPresented && !(isBuy && isOwned));
    if (isPresented) showName->Transform().SetPosition(namePos->Transform().Position());
    curPosImg->SetActive(uICoachItemType == PosList && coaches.isIDInPosFlag(id));
}

void UICoachItem::ShowCurPos() {
    // A Pos item first reads again who holds its position, since that may have changed. Other
    // items are redrawn with the same coach.
    if (uICoachItemType == Pos && posTypePart >= EquipPart::Coach1 &&
        posTypePart <= EquipPart::Coach3)
        curID = WornIn(posTypePart);
    Show(curID, false);
}

void UICoachItem::PlayUpStar() {
    if (auto* const animator = Object().Get<engine::Animator>()) animator->Play("UpStar");
}

void UICoachItem::CheckRedPoint() {
    CoachsData& coaches = *Datas().coachData;
    const auto needs = [&](RPLevel level) { return coaches.NeedRedPoint(level, curID); };
    const bool isList = uICoachItemType == List;
    // At most one mark is lit, in the order star, stronger, new. If a List item qualifies for all
    // three, it shows just the star mark. A Get item can show only the mark for new.
    const bool canUpgrade = isList && needs(RPLevel::UpStarID),
               isStronger = isList && !canUpgrade && needs(RPLevel::UpgradeStrongerID),
               isNew = isList ? !canUpgrade && !isStronger && needs(RPLevel::NewID)
                              : uICoachItemType == Get && needs(RPLevel::NewID) &&
                                    coaches.NeedShow(curID);
    rpUpstar->SetActive(canUpgrade);
    rpUpgrade->SetActive(isStronger);
    rpNew->SetActive(isNew);
    posTip->Object().SetActive(false);
    // In a List item the position text gives way to a mark; a PosList item shows it regardless.
    if (uICoachItemType == PosList || (isList && !canUpgrade && !isStronger && !isNew))
        ShowPosTip();
}

void UICoachItem::ShowPosTip() {
    // A coach in none of the three positions gets no text. The first position has a text of its
    // own, and the other two share one.
    const bool isFirst = curID == WornIn(EquipPart::Coach1);
    if (!isFirst && curID != WornIn(EquipPart::Coach2) && curID != WornIn(EquipPart::Coach3))
        return;
    posTip->text = isFirst ? CoachsData::mainPosTip : CoachsData::otherPosTip;
    posTip->Object().SetActive(true);
}
