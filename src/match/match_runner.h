// The interface to the code that runs matches, such as the game, the headless tool or a test. It
// can act in every frame, and it receives the result.
#pragma once

#include <functional>

#include "core/pluggable.h"

class RVGameLogic;
struct MatchReport;

class MatchRunner : public Pluggable<MatchRunner> {
  public:
    virtual ~MatchRunner() = default;

    // Called before each logic frame. Frames count from the start of the match.
    virtual void OnLogicFrame(const RVGameLogic&, int /*frame*/) {}
    virtual void OnFinish(const RVGameLogic&) {}  // the result is final
    // Sends the result to the server. A challenge ends only when `answered` is called, so call it
    // after any response and also if none will come.
    virtual void ReportResult(const MatchReport&, std::function<void()> answered) { answered(); }
};
