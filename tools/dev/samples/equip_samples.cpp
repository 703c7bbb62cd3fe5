#include "config/tables/equip_1.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/lobby_events.h"
#include "data/growth/equips_data.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "panel_samples.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"

using Configs::EquipPart;

namespace {

int Worn(EquipPart part) {
    return Datas().equipsData->GetCurEquipId(part);
}

// Gives the player three more rackets. The last one has the highest level, the others can be
// upgraded.
void AddRackets() {
    for (const auto& [id, level] : {std::pair(30002, 1), {30004, 1}, {30005, 20}})
        Datas().equipsData->allEquipMap[id] = {.id = id, .lv = level, .star = 0};
    for (const auto& [item, count] : {std::pair(10001, 12800), {20006, 9}})
        Datas().itemDatas->GenItem(item, count);
}

// Opens a panel on its tab of the lobby, even if the player has not unlocked it.
void OnTab(Tab tab, const std::function<void()>& open) {
    UIBottomMenu::Open([tab, open] {
        UIBottomMenu::SelectTab(tab);
        open();
    });
}

const dev::PanelSamples EquipPanels = {
    {&UIEquip::Info,
     [] {
         AddRackets();
         OnTab(Tab::Role, [] {
             UIEquip::Open([] {
                 UIEquip::SetTab(EquipPart::Racket);
                 Dispatch(EventsDef::ON_EQUIP_ITEM_CLICK, Worn(EquipPart::Racket));
             });
         });
     }},
    {&UIEquipUpgradeInfo::Info,
     [] {
         UIEquipUpgradeInfo::Open(
             [] { UIEquipUpgradeInfo::RefreshView(*Equip1Manager::Get(Worn(EquipPart::Racket))); });
     }},
    {&UIExercise::Info, [] { OnTab(Tab::Role, [] { UIExercise::Open(); }); }},
    {&UISkinCustom::Info, [] { OnTab(Tab::Fashion, [] { UISkinCustom::Open(); }); }},
    {&uiconsumablespurchase::Info,
     [] { uiconsumablespurchase::Open([] { uiconsumablespurchase::Show(2); }); }},
    {&UIEquipEvolve::Info,
     [] { UIEquipEvolve::Open([] { UIEquipEvolve::ShowGetData(Worn(EquipPart::Racket)); }); }},
    {&UIEquipObtain::Info,
     [] {
         UIEquipObtain::Open(
             [] { UIEquipObtain::ShowEquipUpgrade(Worn(EquipPart::Racket), 1, 2); });
     }},
};

}  // namespace
