// Sends the results of one game mode to the server. Each result is stored on the device until the
// server has processed it. Until then, it is sent again after each login and before the next match
// of this mode.
//
// A result does not say to which match it belongs: the server counts it for the match of this mode
// that was started last. So the next match must not be requested before AllowNextMatch() has
// returned true:
//
//   const engine::Task<bool> isAllowed = results_.AllowNextMatch();
//   if (!co_await isAllowed) co_return;
//   Ask(Server().Battle().StartTowerChallenge(), [this](const auto&) { results_.OnMatchStart(); });
#pragma once

#include <functional>
#include <optional>

#include "data/match/match_records.h"
#include "engine/tasks/task.h"
#include "match/modes/match_mode.h"

template <class Request, class Response>
class ResultSender {
  public:
    // update: updates the player's data. Called with every response, including those to results
    // that were sent again.
    ResultSender(MatchMode mode, std::function<void(const Response&)> update)
        : stored_(StoredResult(mode)), update_(std::move(update)) {}
    ResultSender(const ResultSender&) = delete;

    // Sends the result of a match that has just ended. Calls `show` with the response, after
    // `update`.
    void Send(const Request& result, std::function<void(const Response&)> show) const;
    // Reports that the match could not be played: a draw after 0 seconds, which no match that was
    // played has as its result. The server then returns what the match has cost.
    void SendUnplayed() const;
    // Called when the server has sent the player's data after a login. Sends a stored result again.
    void OnSnapshot();
    // Returns whether the next match can be requested. If the previous result is still stored,
    // first sends it again and waits up to a second for the response. If the server does not
    // process the result, shows the player a message and returns false. The player can then try
    // again. After five attempts and at least a minute, returns true without a response, because
    // the server may never process the result.
    engine::Task<bool> AllowNextMatch();
    // Called when the server has started the next match. Deletes the previous result if it is still
    // stored.
    void OnMatchStart();

    // Returns whether there is a result that the server may not have processed yet.
    bool HasStored() const;

  private:
    void SendAgain() const;
    void Post(const Request& result, std::function<void(const Response&)> show) const;

    const StoredRequest stored_;
    const std::function<void(const Response&)> update_;
    // The value of Clock::UnscaledTime() when AllowNextMatch() first returned false for this
    // result.
    std::optional<double> blockedSince_;
    // How often AllowNextMatch() has sent this result without success since then.
    int attempts_ = 0;
};
