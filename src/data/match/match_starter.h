// Starts matches for the panels. The panel that presents the opponent calls PreloadGame(), and
// calls StartGame() when the presentation is over. At the end of the match, the result is sent to
// the server and shown in a panel.
//
//   MatchStarter::Current().PreloadGame();   // when the panel of the opponent opens
//   MatchStarter::Current().StartGame();     // when the presentation is over
//
// If the match is still loading when StartGame() is called, it starts as soon as it is ready. In
// programs that show no matches, these functions do nothing.
#pragma once

#include "core/pluggable.h"

namespace Share {
class RobotData;
}

class MatchStarter : public Pluggable<MatchStarter> {
  public:
    virtual ~MatchStarter() = default;

    // Loads a match against ActorData::curFakeInfo: a story level if BattleLvData::isPVE is true,
    // otherwise a duel. Dispatches ON_MAP_LOAD_FINISH when the court is loaded.
    virtual void PreloadGame() {}
    virtual void StartGame() {}
    // Cancels the match that is being prepared.
    virtual void Cancel() {}

    virtual void PreLoadTowerGame(const Share::RobotData&) {}
    virtual void PreLoadPresidentChallenge(const Share::RobotData&) {}
    // Starts the tower match or the president's challenge that was loaded before.
    virtual void StartTowerGame() {}
    // Loads and starts a training floor of the tower. No call of StartTowerGame() is needed.
    virtual void StartTrainGame(int /*trainId*/, const Share::RobotData&) {}

    // Load and start a drill, by its ID in SpecializedTrainingConf. The opponent is a machine that
    // throws shuttles.
    virtual void PreloadSpecializeTrainingGame(int /*drillId*/) {}
    virtual void StartSpecializeTrainingGame() {}

    // Loads the tutorial match, against ActorData::curFakeInfo.
    virtual void PreloadGuideGame() {}
};
