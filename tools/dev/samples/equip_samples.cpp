/*
 * Opens the equipment panels as samples, each listed by the panel's Info with a function that
 * brings it up. Details are shown for the racket that the player wears, so the account decides
 * which item appears.
 */
#include "config/tables/equip_1.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/lobby_events.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "panel_samples.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"

using Configs::EquipPart;

namespace {

int Worn(EquipPart part) {
    return Datas().equipsData->GetCurEquipId(part);
}

const dev::PanelSamples EquipPanels = {
    {&UIEquip::Info,
     [] {
         dev::OnTab(Tab::Role, [] {
             // Each step waits for the one before: the tab, the panel, its racket page, and then
             // the event that acts like a click on the worn racket.
             UIEquip::Open([] {
                 UIEquip::SetTab(EquipPart::Racket);
                 Dispatch(EventsDef::ON_EQUIP_ITEM_CLICK, Worn(EquipPart::Racket));
             });
         });
     }},
    {&UIEquipUpgradeInfo::Info,
     [] {
         // The worn racket must have an entry in the table, since the result of Get is
         // dereferenced.
         UIEquipUpgradeInfo::Open(
             [] { UIEquipUpgradeInfo::RefreshView(*Equip1Manager::Get(Worn(EquipPart::Racket))); });
     }},
    {&UIExercise::Info, [] { dev::OnTab(Tab::Role, [] { UIExercise::Open(); }); }},
    {&UISkin::Info, [] { UISkin::Open(); }, dev::Behind::Nothing},
    {&UISkinCustom::Info, [] { dev::OnTab(Tab::Fashion, [] { UISkinCustom::Open(); }); }},
    {&UIEquipEvolve::Info,
     [] { UIEquipEvolve::Open([] { UIEquipEvolve::ShowGetData(Worn(EquipPart::Racket)); }); }},
};

}  // namespace
