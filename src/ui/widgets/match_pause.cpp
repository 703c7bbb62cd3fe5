#include "ui/widgets/match_pause.h"

#include "engine/scene/component_type.h"
#include "match/battle_manager.h"

COMPONENT(MatchPause);

// Pauses the match if nothing else has paused it. Checks this in each frame, because a match may
// begin while the view is open, or another pause may end.
void MatchPause::OnFrame() {
    if (BattleManager::GetInstance().isInBattle && PauseUtils::RealtimePauseCount() == 0)
        pause_ = PauseUtils::PauseMatchAndTime();
}

void MatchPause::OnDisabled() {
    pause_ = {};
}
