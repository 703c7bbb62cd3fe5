// The interface to the code that runs a match, such as the game, the headless tool or a test. It is
// called before each frame and receives the result.
#pragma once

#include <functional>

#include "core/pluggable.h"

class RVGameLogic;
struct MatchReport;

class MatchRunner : public Pluggable<MatchRunner> {
  public:
    virtual ~MatchRunner() = default;

    // Called before each logic frame. Frames are counted from the start of the match.
    virtual void OnLogicFrame(const RVGameLogic&, int /*frame*/) {}
    // Called once when the match is decided, some seconds before ReportResult(). Stores the result,
    // because the player may close the game in between. Not called if the player gives up.
    virtual void StoreResult(const MatchReport&) {}
    virtual void OnFinish(const RVGameLogic&) {}  // called when the result is final
    // Sends the result to the server, then calls `answered`. Some matches wait for this call before
    // they end, so it is also needed if the server refuses the result or does not respond.
    virtual void ReportResult(const MatchReport&, std::function<void()> answered) { answered(); }
};
