// The roads into a match. Whoever shows the opponent has the match prepared meanwhile, and starts
// it when he has been seen. How it ends is told to the server, and then its result's panel opens.
//
//   MatchEntries::Current().PreloadGame();   // the screen of the opponent is up
//   MatchEntries::Current().StartGame();     // it has been seen
//
// A start that comes early waits until all is there. Where the game shows no matches, nobody
// answers.
#pragma once

#include "core/asked_of.h"

namespace Share {
class RobotData;
}

class MatchEntries : public AskedOf<MatchEntries> {
  public:
    virtual ~MatchEntries() = default;

    // A story level or a duel, as BattleLvData::isPVE has it, against ActorData::curFakeInfo.
    // ON_MAP_LOAD_FINISH says when its place is there.
    virtual void PreloadGame() {}
    virtual void StartGame() {}
    // Gives up what is being prepared.
    virtual void Cancel() {}

    virtual void PreLoadTowerGame(const Share::RobotData&) {}
    virtual void PreLoadPresidentChallenge(const Share::RobotData&) {}
    virtual void StartTowerGame() {}  // either of the two
    // A floor of the tower that teaches, which begins at once.
    virtual void StartTrainGame(int /*trainId*/, const Share::RobotData&) {}

    // A drill: BattleResultDatas knows its row. Its opponent is the ball launcher.
    virtual void PreloadSpecializeTrainingGame(int /*drillId*/) {}
    virtual void StartSpecializeTrainingGame() {}

    // The tutorial, when the player's guide is played in a match; against the same as a level.
    virtual void PreloadGuideGame() {}
};
