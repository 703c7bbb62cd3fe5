// Starts the matches. The panel that presents the opponent preloads the match, and starts it when
// the presentation is over. At the end of the match, the result is sent to the server and shown in
// a panel.
//
//   MatchStarter::Current().PreloadGame();   // when the panel of the opponent opens
//   MatchStarter::Current().StartGame();     // when the presentation is over
//
// If the match is still loading, it starts as soon as it is ready. In programs that show no
// matches, these functions do nothing.
#pragma once

#include "core/pluggable.h"

namespace Share {
class RobotData;
}

class MatchStarter : public Pluggable<MatchStarter> {
  public:
    virtual ~MatchStarter() = default;

    // Loads a story level if BattleLvData::isPVE is true, otherwise a duel, against
    // ActorData::curFakeInfo. ON_MAP_LOAD_FINISH is dispatched when the court is loaded.
    virtual void PreloadGame() {}
    virtual void StartGame() {}
    // Cancels the match that is being prepared.
    virtual void Cancel() {}

    virtual void PreLoadTowerGame(const Share::RobotData&) {}
    virtual void PreLoadPresidentChallenge(const Share::RobotData&) {}
    virtual void StartTowerGame() {}  // starts either of the two
    // A training floor of the tower, which starts without a call of StartTowerGame().
    virtual void StartTrainGame(int /*trainId*/, const Share::RobotData&) {}

    // A drill, by its ID in SpecializedTrainingConf. The opponent is the ball machine.
    virtual void PreloadSpecializeTrainingGame(int /*drillId*/) {}
    virtual void StartSpecializeTrainingGame() {}

    // The tutorial match, against ActorData::curFakeInfo.
    virtual void PreloadGuideGame() {}
};
