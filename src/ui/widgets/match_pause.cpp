// Pauses the match while its node is visible. Added to views that need an answer from the player.
#include "core/utils/pause_utils.h"
#include "engine/scene/component_type.h"
#include "match/battle_manager.h"

class MatchPause : public engine::Component {
  public:
    void OnFrame() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(MatchPause, (engine::Component), (), (), ())

  private:
    PauseUtils::Pause pause_;
};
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
