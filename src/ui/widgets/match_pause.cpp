#include "ui/widgets/match_pause.h"

#include "engine/scene/component_type.h"
#include "match/battle_manager.h"

COMPONENT(MatchPause);

// Checks this in each frame, because a match may begin while the view is open, and another pause
// may end.
void MatchPause::OnFrame() {
    if (BattleManager::GetInstance().isInBattle && PauseUtils::RealtimePauseCount() == 0)
        pause_ = PauseUtils::PauseMatchAndTime();
}

void MatchPause::OnDisabled() {
    pause_ = {};
}
