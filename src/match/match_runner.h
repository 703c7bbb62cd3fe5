// Whoever has matches played: the game, the developers' tool, a test. He may play along, and gets
// the result.
#pragma once

#include <functional>

#include "core/asked_of.h"

class RVGameLogic;
struct MatchReport;

class MatchRunner : public AskedOf<MatchRunner> {
  public:
    virtual ~MatchRunner() = default;

    // Before each logic frame, which are counted from the start of the match.
    virtual void OnLogicFrame(const RVGameLogic&, int /*frame*/) {}
    virtual void OnFinish(const RVGameLogic&) {}  // the result stands
    // What the server has to hear. A challenge lasts until `answered` is called: with any answer,
    // or when none will come.
    virtual void ReportResult(const MatchReport&, std::function<void()> answered) { answered(); }
};
