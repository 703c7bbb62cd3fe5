#include "client/level_reports.h"

#include "client/end_request.h"
#include "client/online.h"
#include "core/app.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/share.pb.h"
#include "net/messages/text.h"
#include "net/network_system.h"

namespace {

template <class Answer>
bool IsAccepted(const char* what, int levelId, const Protocol::AsyncResult<Answer>& answer) {
    if (answer.IsSuccess && answer.Result.code() == Code{}) return true;
    engine::Log::Warning("Online", "The server does not count the {} of level {}: {}", what,
                         levelId, answer.IsSuccess ? ToString(answer.Result.code()) : answer.Error);
    return false;
}

}  // namespace

LevelReports::LevelReports() {
    engine::Forget(Send(), "LevelReports", GetLife());
}

engine::Task<> LevelReports::Send() {
    for (;; levels_.pop_front()) {
        co_await engine::WaitUntil([this] { return !levels_.empty(); });
        co_await Send(levels_.front());
    }
}

engine::Task<> LevelReports::Send(const Level& level) {
    const auto server = [] { return App::Instance->networkSystem->proto(); };
    co_await engine::WaitUntil(Online::IsLoggedIn);
    const auto start =
        co_await server()->Battle().StartLevelChallengeAsync(level.id, Share::MAIN_LEVEL);
    if (!IsAccepted("start", level.id, start)) co_return;

    // A match without an end was given up when the next one began.
    co_await engine::WaitUntil([&] { return level.report || levels_.size() > 1; });
    if (!level.report) co_return;
    co_await engine::WaitUntil(Online::IsLoggedIn);
    const auto request = MakeEndRequest(*level.report);
    const auto end = co_await server()->Battle().EndLevelChallengeAsync(
        static_cast<const Battle::EndLevelChallengeReq&>(*request));
    IsAccepted("end", level.id, end);
}
