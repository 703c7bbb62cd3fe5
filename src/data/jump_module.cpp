/*
 * Keeps a stack of item IDs for the pop-up and turns approach IDs into the events that open a
 * screen. ShowMore() pushes an item and CloseMore() pops one, and both go through OpenMore(),
 * which copies the top of the stack to getMoreItemId before the panel opens. JumpTo() is
 * independent of the stack: it reads the table row and looks up its target in Jumps.
 */
#include "data/jump_module.h"

#include <vector>

#include "config/tables/popup_conf.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "ui/panels/lobby.h"

namespace {

using Configs::JumpInterface;

std::vector<int>& MoreStack() {
    return Datas().itemDatas->uiCache.moreStack;
}

// The stack must not be empty, because back() would then be undefined. ShowMore() pushes first,
// and CloseMore() checks.
void OpenMore() {
    Datas().itemDatas->uiCache.getMoreItemId = MoreStack().back();
    UiMore::Open();
}

template <auto&... Events>
void DispatchEvents(int /*approachId*/) {
    (Dispatch(Events), ...);
}
// Opens the home page first, because the button that starts the match is there.
template <auto& Event>
void OpenHomeAndDispatch(int approachId) {
    DispatchEvents<EventsDef::ON_JUMP_MAIN_INTERFACE>(approachId);
    Dispatch(Event, approachId);
}

// A row with the target MainLevel sends ON_JUMP_MAIN_INTERFACE, then ON_JUMP_MAINLEVEL with the
// approach ID. Entries that use DispatchEvents ignore the ID.
constexpr struct {
    JumpInterface target;
    void (*jump)(int approachId);
} Jumps[] = {
    {JumpInterface::MainLevel, OpenHomeAndDispatch<EventsDef::ON_JUMP_MAINLEVEL>},
    {JumpInterface::Masters, OpenHomeAndDispatch<EventsDef::ON_JUMP_MASTERS>},
    {JumpInterface::CoachRecruit, DispatchEvents<EventsDef::ON_JUMP_COACH_RECRUIT>},
    {JumpInterface::MainInterface, DispatchEvents<EventsDef::ON_JUMP_MAIN_INTERFACE>},
    {JumpInterface::DressUp, DispatchEvents<EventsDef::ON_JUMP_DRESS_UP>},
    {JumpInterface::Bottle, DispatchEvents<EventsDef::ON_JUMP_BOTTLE>},
    {JumpInterface::ProteinPowder, DispatchEvents<EventsDef::ON_JUMP_PROTEIN_POWDER>},
    {JumpInterface::Racket, DispatchEvents<EventsDef::ON_JUMP_RACKET>},
    {JumpInterface::Sneakers, DispatchEvents<EventsDef::ON_JUMP_SNEAKERS>},
    {JumpInterface::Coach, DispatchEvents<EventsDef::ON_JUMP_COACH>},
    {JumpInterface::Challenge, DispatchEvents<EventsDef::ON_JUMP_CHALLENGE>},
    {JumpInterface::DailyTask, DispatchEvents<EventsDef::ON_JUMP_DAILYTASK>},
    {JumpInterface::SpecializedTraining, DispatchEvents<EventsDef::ON_JUMP_SPECIALIZEDTRAINING>},
};

}  // namespace

bool JumpModule::ShowMore(int itemId) {
    if (!Datas().userData->IsOpenOrShowHint(Configs::FunctionMark::Popup)) return false;
    MoreStack().push_back(itemId);
    OpenMore();
    return true;
}

void JumpModule::CloseMore() {
    // ClearMoreCache() may have emptied the stack before the pop-up closes, and pop_back() needs
    // an element.
    if (MoreStack().empty()) return;
    MoreStack().pop_back();
    // With the items 5 and 8 on the stack, closing 8 opens the pop-up for 5, and closing 5 opens
    // nothing.
    if (!MoreStack().empty()) OpenMore();
}

void JumpModule::ClearMoreCache() {
    MoreStack().clear();
}

void JumpModule::JumpTo(int approachId) {
    const Configs::PopupConf* const row = PopupConfManager::Get(approachId);
    if (!row) return;
    for (const auto& [target, jump] : Jumps) {
        if (target != row->JumpInterface) continue;
        jump(approachId);
        // Sent after the events of the screen itself. A target without an entry in Jumps sends
        // nothing at all.
        Dispatch(EventsDef::ON_JUMP_GOTO);
    }
}
