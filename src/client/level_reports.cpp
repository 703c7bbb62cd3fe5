#include "client/level_reports.h"

#include "client/online.h"
#include "core/app.h"
#include "data/battle_lv_data.h"
#include "data/match_records.h"
#include "data/player_datas.h"
#include "engine/files/preferences.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "gameserver/battle.pb.h"
#include "gameserver/services.h"
#include "gameserver/share.pb.h"
#include "net/messages/text.h"
#include "net/network_system.h"

namespace {

using Battle::EndLevelChallengeReq, Battle::StartLevelChallengeReq;

// Sends it until there is an answer, over lost links and new logins. The server answers copies of
// one request once, and counts one end for each start.
template <class Request>
engine::Task<typename Request::Response> Ask(Request request) {
    using Answer = typename Request::Response;
    const auto isFree = [] {
        return Online::IsLoggedIn() &&
               !App::Instance->networkSystem->proto()->IsInOnceEvent(Request::IDENTITY);
    };
    for (;;) {
        co_await engine::WaitUntil(isFree);
        engine::Task<Answer> waiting;
        {
            // Only the network keeps the source: when it drops the request, the wait ends.
            const engine::CompletionSource<Answer> source;
            waiting = source.Wait();
            App::Instance->networkSystem->proto()->Send(
                request, {}, [source](const Answer& answer) {
                    source.SetResult(answer, engine::Continue::NextFrame);
                });
        }
        try {
            co_return co_await waiting;
        } catch (const engine::Cancelled&) {  // another login follows
        }
    }
}

template <class Answer>
bool IsAccepted(const char* what, const Answer& answer) {
    if (answer.code() == Code{}) return true;
    engine::Log::Warning("Online", "The server does not count the {} of a level: {}", what,
                         ToString(answer.code()));
    return false;
}

// A result that the server has not heard of yet stands here, for the account that played.
std::string KeyOfResult() {
    return "levelResult." + App::Instance->openID;
}

engine::Task<> SendResult(const EndLevelChallengeReq& result) {
    const std::string key = KeyOfResult();
    engine::Preferences::SetText(key, ToJson(result));
    const auto answer = co_await Ask(result);
    engine::Preferences::Delete(key);
    if (IsAccepted("end", answer))
        PlayerDatas::GetInstance().battleLvData->data = answer.playerlv();
}

}  // namespace

LevelReports::LevelReports() {
    engine::Forget(Send(), "LevelReports", GetLife());
}

engine::Task<> LevelReports::Send() {
    co_await SendKeptResult();
    for (;; levels_.pop_front()) {
        co_await engine::WaitUntil([this] { return !levels_.empty(); });
        co_await Send(levels_.front());
    }
}

engine::Task<> LevelReports::Send(const Level& level) {
    StartLevelChallengeReq start;
    start.set_levelid(level.id);
    start.set_leveltype(Share::MAIN_LEVEL);
    const auto answer = co_await Ask(start);
    if (!IsAccepted("start", answer)) co_return;

    // A match without an end was given up when the next one began.
    co_await engine::WaitUntil([&] { return level.report || levels_.size() > 1; });
    if (!level.report) co_return;
    co_await SendResult(EndOfLevel(*level.report));
}

// What the last run of the game could not tell any more.
engine::Task<> LevelReports::SendKeptResult() {
    co_await engine::WaitUntil(Online::IsLoggedIn);
    const std::string kept = engine::Preferences::GetText(KeyOfResult());
    EndLevelChallengeReq result;
    if (kept.empty() || !FromJson(kept, result).empty()) co_return;
    co_await SendResult(result);
}
