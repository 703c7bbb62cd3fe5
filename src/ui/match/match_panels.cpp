/*
 * Links the match logic to its panels through the interfaces they implement, and frames the
 * introduction of an opponent. IntroduceOpponent() opens the panels, and BeginMatch() later brings
 * back the HUD that they hid and moves the match on.
 */
#include "ui/match/match_panels.h"

#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "ui/panels/guide.h"
#include "ui/panels/match.h"

namespace {

template <class Declaration, class Interface>
void Provide() {
    // Casting to a reference makes a panel that lacks the interface throw std::bad_cast here
    // instead of registering a null pointer.
    Interface::Use(&dynamic_cast<Interface&>(Panels::Find(Declaration::Info())));
}

}  // namespace

void match_panels::RegisterAll() {
    Provide<UIIngamePopupTips, MatchBanners>();
    Provide<UIKill, KillBanner>();
    Provide<UIGameDrink, DrinkScene>();
    Provide<UIGuideAssistView, LessonBoard>();
    Provide<UIGameTips, MatchHud>();
    UIGameTips::Preload();
}

void match_panels::IntroduceOpponent(const GameStartShowData& opponent) {
    if (opponent.robotType == Configs::EnemyType::Boss) UiBossShow::Open();
    UiBossCome::Open({}, BeginMatch);
}

void match_panels::BeginMatch() {
    MatchHud::Current().ShowAll();
    BattleManager& manager = BattleManager::GetInstance();
    manager.gameStartShowData.reset();
    RVGameLogic* const logic = manager.Logic();
    // Only a match still in its introduction moves on, so one in another state is not set back to
    // READY.
    if (logic && logic->curState == GameState::START_SHOW) logic->SetState(GameState::READY);
}
