#include "data/jump_module.h"

#include <vector>

#include "config/tables/popup_conf.h"
#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/events/lobby_events.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "ui/panels/lobby.h"

namespace {

using Configs::JumpInterface;

std::vector<int>& MoreStack() {
    return PlayerDatas::GetInstance().itemDatas->uiCache.moreStack;
}

void OpenMore() {
    PlayerDatas::GetInstance().itemDatas->uiCache.getMoreItemId = MoreStack().back();
    UiMore::Open();
}

template <auto&... Events>
void Tell(int /*approachId*/) {
    (App::Instance->globalDispatcher->Dispatch(Events), ...);
}
// Over the page of the home tab, where the button is that begins a match.
template <auto& Event>
void TellApproach(int approachId) {
    Tell<EventsDef::ON_JUMP_MAIN_INTERFACE>(approachId);
    App::Instance->globalDispatcher->Dispatch(Event, approachId);
}

constexpr struct {
    JumpInterface target;
    void (*jump)(int approachId);
} Jumps[] = {
    {JumpInterface::MainLevel, TellApproach<EventsDef::ON_JUMP_MAINLEVEL>},
    {JumpInterface::Masters, TellApproach<EventsDef::ON_JUMP_MASTERS>},
    {JumpInterface::CoachRecruit, Tell<EventsDef::ON_JUMP_COACH_RECRUIT>},
    {JumpInterface::MainInterface, Tell<EventsDef::ON_JUMP_MAIN_INTERFACE>},
    {JumpInterface::DressUp, Tell<EventsDef::ON_JUMP_DRESS_UP>},
    {JumpInterface::Bottle, Tell<EventsDef::ON_JUMP_BOTTLE>},
    {JumpInterface::ProteinPowder, Tell<EventsDef::ON_JUMP_PROTEIN_POWDER>},
    {JumpInterface::Racket, Tell<EventsDef::ON_JUMP_RACKET>},
    {JumpInterface::Sneakers, Tell<EventsDef::ON_JUMP_SNEAKERS>},
    {JumpInterface::Coach, Tell<EventsDef::ON_JUMP_COACH>},
    {JumpInterface::Challenge, Tell<EventsDef::ON_JUMP_CHALLENGE>},
    {JumpInterface::DailyTask, Tell<EventsDef::ON_JUMP_DAILYTASK>},
    {JumpInterface::SpecializedTraining, Tell<EventsDef::ON_JUMP_SPECIALIZEDTRAINING>},
};

}  // namespace

bool JumpModule::ShowMore(int itemId) {
    if (!PlayerDatas::GetInstance().userData->IsOpenOrTold(Configs::FunctionMark::Popup))
        return false;
    MoreStack().push_back(itemId);
    OpenMore();
    return true;
}

void JumpModule::CloseMore() {
    if (MoreStack().empty()) return;
    MoreStack().pop_back();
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
        App::Instance->globalDispatcher->Dispatch(EventsDef::ON_JUMP_GOTO);
    }
}
