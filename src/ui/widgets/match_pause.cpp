#include "ui/widgets/match_pause.h"

#include "engine/scene/component_type.h"
#include "match/battle_manager.h"

COMPONENT(MatchPause);

// The match may begin behind the view, and whatever else paused it may let go.
void MatchPause::OnFrame() {
    if (BattleManager::GetInstance().isInBattle && PauseUtils::RealtimePauseCount() == 0)
        pause_ = PauseUtils::PauseMatchAndTime();
}

void MatchPause::OnDisabled() {
    pause_ = {};
}
