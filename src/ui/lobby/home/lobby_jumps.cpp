/*
 * Turns each jump event into calls on the panels that own the pages. A jump to recruitment or to a
 * kind of consumable finishes at once if the page it needs is open. Otherwise it registers a
 * handler for the event that reports this page as open, asks the bottom menu to open it, and
 * finishes in that handler.
 */
#include "ui/lobby/home/lobby_jumps.h"

#include "config/tables/enums.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/lobby_events.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/wait.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

using Configs::EquipPart;

namespace {

// If the page is open, its tab is set directly: while the equipment tab is selected,
// OnClickPrepareTab() only sends ON_TRY_SELECT_TAB and ignores `part`.
void OpenEquip(EquipPart part) {
    UIEquip::IsOpen() ? UIEquip::SetTab(part) : UIBottomMenu::OnClickPrepareTab(part);
}

void SelectConsumable(EquipPart part) {
    UIEquip::SetTab(EquipPart::Juice);
    UIEquip::SetConsumableTab(part);
}

}  // namespace

void LobbyJumps::Listen(EventDispatcher& events) {
    events.Register(EventsDef::ON_JUMP_MAIN_INTERFACE, this, &LobbyJumps::OpenHome);
    events.Register(EventsDef::ON_JUMP_COACH_RECRUIT, this, &LobbyJumps::OpenRecruitment);
    events.Register(EventsDef::ON_JUMP_COACH, this, &LobbyJumps::OpenCoaches);
    events.Register(EventsDef::ON_JUMP_DRESS_UP, this, &LobbyJumps::OpenFashion);
    events.Register(EventsDef::ON_JUMP_DAILYTASK, this, &LobbyJumps::OpenTasks);
    events.Register(EventsDef::ON_JUMP_SPECIALIZEDTRAINING, this, &LobbyJumps::OpenTraining);
    events.Register(EventsDef::ON_JUMP_CHALLENGE, this, &LobbyJumps::OpenTower);
    events.Register(EventsDef::ON_JUMP_RACKET, this, &LobbyJumps::OpenRackets);
    events.Register(EventsDef::ON_JUMP_SNEAKERS, this, &LobbyJumps::OpenShoes);
    events.Register(EventsDef::ON_JUMP_BOTTLE, this, &LobbyJumps::OpenBottles);
    events.Register(EventsDef::ON_JUMP_PROTEIN_POWDER, this, &LobbyJumps::OpenPowders);
}

void LobbyJumps::OpenHome() {
    UIBottomMenu::OnClickGameTab();
}

void LobbyJumps::OpenRecruitment() {
    if (UIMain::IsOpen()) return UICoachRecruit::Open();
    // Registers before OpenHome(), so that the event is not missed if the page opens during that
    // call.
    Events().Register(EventsDef::ON_OPEN_MAIN, this, &LobbyJumps::OnHomeOpened);
    OpenHome();
}

void LobbyJumps::OnHomeOpened() {
    // Ends the registration first. Otherwise each later opening of the home page would open
    // recruitment again.
    Events().Unregister(EventsDef::ON_OPEN_MAIN, this, &LobbyJumps::OnHomeOpened);
    UICoachRecruit::Open();
}

void LobbyJumps::OpenCoaches() {
    UIBottomMenu::OnClickCourse();
}

void LobbyJumps::OpenFashion() {
    UIBottomMenu::OnClickStadium();
}

void LobbyJumps::OpenTasks() {
    OpenHome();
    UITask::Open([] { UITask::ShowDailyTasks(); });
}

void LobbyJumps::OpenTraining() {
    OpenHome();
    SpecialtyHelper::Instance().OpenUISpecialty();
}

void LobbyJumps::OpenTower() {
    OpenHome();
    UIInfinite::Open();
}

void LobbyJumps::OpenRackets() {
    OpenEquip(EquipPart::Racket);
}

void LobbyJumps::OpenShoes() {
    OpenEquip(EquipPart::Shoes);
}

void LobbyJumps::OpenBottles() {
    OpenConsumables(EquipPart::Bottle);
}

void LobbyJumps::OpenPowders() {
    OpenConsumables(EquipPart::ProteinPowder);
}

void LobbyJumps::OpenConsumables(EquipPart part) {
    if (UIEquip::IsOpen()) return SelectConsumable(part);
    // Must come before the registration: OnClickPrepareTab() opens nothing while the feature is
    // locked, so the handler would stay registered and change the tab at some later opening.
    if (!Datas().userData->IsOpenOrShowHint(Configs::FunctionMark::Equipment)) return;
    // Kept in a field because the handler of ON_OPEN_EQUIP gets no argument.
    consumable_ = part;
    Events().Register(EventsDef::ON_OPEN_EQUIP, this, &LobbyJumps::OnEquipOpened);
    OpenEquip(EquipPart::Racket);
}

void LobbyJumps::OnEquipOpened() {
    Events().Unregister(EventsDef::ON_OPEN_EQUIP, this, &LobbyJumps::OnEquipOpened);
    engine::Detach(ShowConsumable(), "LobbyJumps", GetLife());
}

// When the equipment page opens, it first selects the racket tab. So this function waits two frames
// before it selects the tab that the player wants.
engine::Task<> LobbyJumps::ShowConsumable() {
    co_await engine::WaitFrames(2, GetLife());
    // The player can leave the page during the two frames; then no tab is selected.
    if (UIEquip::IsOpen()) SelectConsumable(consumable_);
}
