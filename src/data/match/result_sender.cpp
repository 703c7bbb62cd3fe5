#include "data/match/result_sender.h"

#include "data/ask_in_turn.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "gameserver/battle.pb.h"
#include "gameserver/guide.pb.h"
#include "ui/panels/messages.h"

template <class Request, class Response>
void ResultSender<Request, Response>::Send(const Request& result,
                                           std::function<void(const Response&)> show) const {
    stored_.Store(result);
    Post(result, std::move(show));
}

template <class Request, class Response>
void ResultSender<Request, Response>::SendUnplayed() const {
    Request result;
    result.set_result(Battle::Draw);
    Send(result, {});
}

template <class Request, class Response>
void ResultSender<Request, Response>::OnSnapshot() {
    blockedSince_.reset();
    SendAgain();
}

template <class Request, class Response>
engine::Task<bool> ResultSender<Request, Response>::AllowNextMatch() {
    constexpr int LongestWait = 1000;  // milliseconds
    constexpr double LongestBlock = 60;
    constexpr int FewestAttempts = 5;
    if (!HasStored()) co_return true;
    SendAgain();
    const engine::Life player = Datas().userData->GetLife();
    engine::Task<> response =
        engine::WaitUntil([] { return IsRequestAllowed(Response::IDENTITY); }, player);
    co_await engine::FinishedWithin(response, LongestWait);
    if (player.Ended()) co_return false;
    if (!HasStored()) co_return true;
    const double now = engine::Clock::UnscaledTime();
    if (!blockedSince_) {
        blockedSince_ = now;
        attempts_ = 0;
    }
    if (++attempts_ < FewestAttempts || now - *blockedSince_ < LongestBlock) {
        UITips::Show("上一场比赛的结果还没有送达，请稍后再试");
        co_return false;
    }
    engine::Log::Error("Match", "The server does not process {}", Request().GetTypeName());
    // If the result were sent again after the start of the next match, it would count for that
    // match.
    ServerProvider::Current().Server()->Drop(Response::IDENTITY);
    co_return true;
}

template <class Request, class Response>
void ResultSender<Request, Response>::OnMatchStart() {
    blockedSince_.reset();
    stored_.Delete();
}

template <class Request, class Response>
bool ResultSender<Request, Response>::HasStored() const {
    Request result;
    return stored_.Load(result);
}

// Sends the stored result in the background. Does nothing if there is none, or if it still waits
// for its response.
template <class Request, class Response>
void ResultSender<Request, Response>::SendAgain() const {
    Request result;
    if (!stored_.Load(result) || !IsRequestAllowed(Response::IDENTITY)) return;
    Post(result, {});
    ContinueInBackground(Response::IDENTITY);
}

// The handler ends with the player's session, not with this object, because SpecialtyHelper
// outlives a logout.
template <class Request, class Response>
void ResultSender<Request, Response>::Post(const Request& result,
                                           std::function<void(const Response&)> show) const {
    ServerProvider::Current().Server()->Send(
        result, Datas().userData->GetLife(),
        [this, show = std::move(show)](const Response& response) {
            stored_.OnResponse(response.code());
            update_(response);
            if (show) show(response);
        });
}

// Each match mode needs a line here. Otherwise, the linker reports undefined references to
// ResultSender.
template class ResultSender<Battle::EndLevelChallengeReq, Battle::EndLevelChallengeRsp>;
template class ResultSender<Battle::ReportBattle3Req, Battle::ReportBattle3Rsp>;
template class ResultSender<Battle::EndTowerChallengeReq, Battle::EndTowerChallengeRsp>;
template class ResultSender<Battle::EndchairpersonChallengeReq, Battle::EndchairpersonChallengeRsp>;
template class ResultSender<Guide::EndTutorialLevelReq, Guide::EndTutorialLevelRsp>;
