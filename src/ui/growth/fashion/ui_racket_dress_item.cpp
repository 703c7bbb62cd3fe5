/*
 * Fills one cell of a racket list and keeps it in step with the current selection. Show() stores
 * the racket's id, which the click handlers and later refreshes use. A click doesn't mark the cell
 * directly: it dispatches ON_SKIN_SELECT_RACKET, and DressSelect(), registered for that event,
 * compares the id with its own.
 */
#include "ui/growth/fashion/ui_racket_dress_item.h"

#include "config/tables/equip_1.h"
#include "core/analytics_reports.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/fashion_events.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"

COMPONENT(UIRacketDressItem);

void UIRacketDressItem::OnCreated() {
    selectedBtn->onClick.Add(GetLife(), [this] {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        Dispatch(EventsDef::ON_SKIN_SELECT_RACKET, curId_);
        constexpr std::int64_t Racket = 1;
        AnalyticsReports::Current().ReportTovikEvent(
            "number_of_trials", {{"appearance_id", std::int64_t{curId_}}, {"try_on_type", Racket}});
        newImg->Object().SetActive(false);
    });
    wearBtn->onClick.Add(GetLife(), [this] { Wear(); });
    Events().Register(EventsDef::ON_SKIN_SELECT_RACKET, this, &UIRacketDressItem::DressSelect);
}

void UIRacketDressItem::Show(int equipId) {
    const Configs::Equip1* const row = Equip1Manager::Get(equipId);
    // For an id without a table row the cell keeps its previous content and `curId_`.
    if (!row) return;
    curId_ = equipId;
    selectedGo->SetActive(false);
    UIMgr::SetSprite(*skinImg, EquipHelper::GetEquipIcon(equipId));
    UIMgr::SetSprite(*rareImg, ItemsData::GetItemRareBgIcon(row->Quality));
    skinName->text = row->Name;
    const bool isOwned = Datas().equipsData->HasEquip(equipId);
    lockedGo->SetActive(!isOwned);
    wearText->text = isOwned ? "穿戴" : "获取";
    wearBtn->Object().SetActive(!EquipHelper::IsCurWearEquip(equipId));
    ShowWorn();
}

void UIRacketDressItem::ShowWorn() {
    wearingGo->SetActive(EquipHelper::IsCurWearEquip(curId_));
}

void UIRacketDressItem::DressSelect(int equipId) {
    const bool isSelected = equipId == curId_;
    // Hidden first for every cell that hears the event. Show() turns the button on again for the
    // selected one, unless that racket is already worn.
    wearBtn->Object().SetActive(false);
    if (isSelected) Show(equipId);
    ShowWorn();
    // Must come after Show(), which switches the selection mark off.
    selectedGo->SetActive(isSelected);
}

void UIRacketDressItem::Wear() const {
    if (Datas().equipsData->HasEquip(curId_)) return Datas().equipsData->WearEquipReq(curId_);
    UIBottomMenu::OnClickShopTabAndJumpToDress(Configs::FashionPart::Equip);
}
