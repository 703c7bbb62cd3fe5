// The player's request for a match: exists from the tap on a start button until the opponent is
// presented. Meanwhile, panels that open by themselves wait (turns.h), because the match would
// close them before the player has read them.
//
// Every mode needs a request: BattleHelper::ShowOpponent() takes it as an argument. The handler of
// the server's response keeps it, so it also ends if the server refuses.
//
//   const MatchRequestPtr request = MatchRequest::Begin();
//   if (!request) return;  // the player has already requested a match
//   Ask(Server().Guide().StartTutorialLevel(id, type), [request](const auto&) {
//       BattleHelper::ShowOpponent<UiSpecialtyGame>(request, prepare, start);
//   });
#pragma once

#include <memory>

#include "ui/framework/turns.h"

class MatchRequest {
  public:
    // Returns null if another match is being requested.
    static std::shared_ptr<const MatchRequest> Begin();
    // Returns whether a match is being requested.
    static bool IsPending();

  private:
    MatchRequest() = default;

    const Turns::Turn opponent_ = Turns::ExpectPanel();
};

using MatchRequestPtr = std::shared_ptr<const MatchRequest>;
