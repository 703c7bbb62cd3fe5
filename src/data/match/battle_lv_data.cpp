#include "data/match/battle_lv_data.h"

#include <numeric>

#include "config/tables/level_conf.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "data/items_data.h"
#include "data/match/actor_data.h"
#include "data/match/match_records.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/match.h"

using Battle::EndLevelChallengeRsp, Battle::StartLevelChallengeReq;
using engine::Log;

// Remembers on the device that a chapter was completed, until its reward has been requested.
static StoredRequest ChapterEnd() {
    return StoredRequest("chapterEnd");
}
// Remembers on the device that a chapter was unlocked, until its introduction has been shown.
static StoredRequest ChapterStart() {
    return StoredRequest("chapterStart");
}
// Remembers the ID of the current level on the device, until its victory has been shown.
static StoredRequest LevelStart() {
    return StoredRequest("levelStart");
}

void BattleLvData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    if (snapshot.has_playerlv()) SetProgress(snapshot.playerlv());
    prevBestLv = BestLv();
    Battle::ReceiveChapterRewardReq unclaimed;
    if (ChapterEnd().Load(unclaimed)) isCurCptFinished = true;
    // The server may have counted the stored result before the game was restarted. Then the server
    // will refuse the result, although the player has won the level. Check now whether this has
    // finished a chapter, because the game may be closed again before the response arrives.
    StartLevelChallengeReq played;
    if (results_.HasStored() && LevelStart().Load(played) && played.levelid() < BestLv())
        CheckChapterFinished();
    results_.OnSnapshot();
    SpecialtyHelper::Instance().OnSnapshot(snapshot);
}

engine::Task<bool> BattleLvData::StartLv(int lvId) {
    Log::Info("Level", "[select lv] start lvid: {}", lvId);
    const engine::Ref self(this);
    const RequestPage page;
    const engine::Task<bool> isAllowed = results_.AllowNextMatch();
    if (!co_await isAllowed) co_return false;
    // The response for the previous match may have shown that this level is already won.
    if (lvId < BestLv()) {
        const RequestPage::Response response(page);
        ShowLateVictory();
        co_return false;
    }
    challengingLvId = lvId;
    isCurCptFinished = false;
    prevBestLv = BestLv();
    const auto started =
        AskPatiently(Server().Battle().StartLevelChallenge(lvId, Share::MAIN_LEVEL));
    const auto response = co_await started;
    if (!self || !response) co_return false;
    results_.OnMatchStart();
    StartLevelChallengeReq played;
    played.set_levelid(lvId);
    LevelStart().Store(played);
    Datas().actorData->GenRobotInfo(response->robot());
    co_return true;
}

void BattleLvData::ShowLateVictory() {
    UISelectLv::Open();
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
}

// Returns the second line of a level's hint on the map: how to play against its opponent. Null if
// there is none.
static const char* HintOf(int levelId) {
    constexpr std::string_view LineBreak = "\\n";
    const Configs::LevelConf* const level = LevelConfManager::Get(levelId);
    const std::size_t end = level ? level->PreviewText.find(LineBreak) : std::string::npos;
    return end == std::string::npos ? nullptr : level->PreviewText.c_str() + end + LineBreak.size();
}

static bool AsksForQuickSwipes(std::string_view hint) {
    return hint.find("划快些") != hint.npos || hint.find("划得快") != hint.npos;
}

void BattleLvData::TakeResult(const MatchReport& report) {
    earlierResult_ = LastResult();
    resultInfo = ResultInfo(report);
    const LostBy reason = resultInfo.lostMostBy;
    if (reason == LostBy::Late && earlierResult_.lostMostBy == LostBy::Late)
        slowAtLevel_ = curLvId;
    else if (reason == LostBy::Early || reason == LostBy::SlightlyEarly)
        slowAtLevel_ = 0;
    if (resultInfo.HasLeftEarly()) return;  // the player continues with the last errand
    const bool isExhausted = reason == LostBy::Exhausted;
    const char* const hint = HintOf(curLvId);
    const bool isQuick = hint && AsksForQuickSwipes(hint);
    const bool needsPower = IsPlayerTooWeak() || (isExhausted && (isQuick || HasFollowedHint()));
    errand = needsPower && !resultInfo.isHomeWin ? Errand::Choose(isExhausted) : Errand();
}

void BattleLvData::EndLv(const MatchReport& report) {
    TakeResult(report);
    results_.Send(MakeLevelEndRequest(report),
                  [this](const EndLevelChallengeRsp& response) { OnEndLvResp(response); });
}

// Returns whether the player has played more than three of four returns as this hint says. A return
// that differs in two ways counts twice. True if the hint says nothing about how to swipe.
static bool HasFollowed(std::string_view hint, const ReturnCounts& returns) {
    const auto says = [hint](std::string_view words) { return hint.find(words) != hint.npos; };
    const bool isQuick = AsksForQuickSwipes(hint);
    if (!isQuick && !says("不快不慢")) return true;
    if (says("中间") && returns.lostAside > 1) return false;
    const auto& swipes = returns.bySwipeTime;
    const int clearsAndDrops = std::accumulate(swipes.begin(), swipes.end(), 0);
    const SwipeTimeType best = isQuick ? SwipeTimeType::Short : SwipeTimeType::Middle;
    int different = clearsAndDrops - swipes.at(static_cast<std::size_t>(best));
    if (says("别扣")) different += returns.smashes;
    if (says("就扣")) different += returns.missedSmashes;
    if (says("高远球")) different += returns.drops;
    return different * 4 < clearsAndDrops + returns.smashes;
}

const ResultInfo& BattleLvData::LastResult() const {
    return resultInfo.HasLeftEarly() ? earlierResult_ : resultInfo;
}

bool BattleLvData::IsPlayerTooWeak() const {
    const Configs::LevelConf* const level = LevelConfManager::Get(curLvId);
    return level && Datas().userData->powerCount < level->RecommendFight;
}

const char* BattleLvData::Hint() const {
    const char* const hint = HintOf(curLvId);
    if (!hint || slowAtLevel_ != curLvId) return hint;
    // Players who can't swipe earlier win more by quick swipes, whatever the map recommends. They,
    // too, should not smash against opponents who return smashes well.
    return std::string_view(hint).starts_with("别扣") ? "别扣，往中间划快些" : "往中间划快些";
}

bool BattleLvData::HasFollowedHint() const {
    const char* const hint = Hint();
    return !hint || HasFollowed(hint, LastResult().returns);
}

const char* BattleLvData::WayToWin() const {
    const char* const hint = Hint();
    if (!hint) return nullptr;
    const ResultInfo& result = LastResult();
    const bool hasFollowed = HasFollowedHint(), isSlow = slowAtLevel_ == curLvId;
    const bool isExhausted = result.lostMostBy == LostBy::Exhausted;
    // A quick swipe ends sooner, so it has to begin later.
    const bool isQuick = AsksForQuickSwipes(HintOf(curLvId));
    switch (result.lostMostBy) {
        case LostBy::Late:
            if (isSlow && !hasFollowed) return hint;
            return isQuick ? "光圈一合拢就划" : "光圈快合拢就划";
        case LostBy::Early:
        case LostBy::SlightlyEarly:
            return isQuick ? "光圈合拢了，再快速划" : nullptr;
        case LostBy::EarlySmash:
        case LostBy::LowSmash:
            return hint;
        default:
            // Quick shots of exhausted players fly out most often, whatever the hint says. But
            // players who are always late would be too late with medium swipes.
            if (isExhausted && isQuick && !isSlow) return nullptr;
            if (!hasFollowed) return hint;
            if (result.returns.longClears > result.returns.shortClears)
                return "划短一点，别变成吊球";
            return isExhausted ? "" : nullptr;
    }
}

void BattleLvData::SetProgress(const Share::PlayerLv& progress) {
    data = {progress.curlv(), progress.bestlv(), progress.hasnewchapter()};
    Datas().userData->battleLevel = PreCurLv();
}

void BattleLvData::OnResult(const EndLevelChallengeRsp& response) {
    if (response.has_playerlv()) SetProgress(response.playerlv());
    if (prevBestLv < BestLv()) CheckChapterFinished();
}

void BattleLvData::OnEndLvResp(const EndLevelChallengeRsp& response) {
    curEndLvRsp.reward = ItemsData::ConvertToReawrd(response.reward());
    UIResultScoreLv::Open();
}

// Called when the player has won the current level for the first time. Does not use
// challengingLvId, because the player may have started a drill since, or restarted the game.
void BattleLvData::CheckChapterFinished() {
    StartLevelChallengeReq played;
    LevelStart().Load(played);
    const Configs::LevelConf* level = LevelConfManager::Get(played.levelid());
    if (!level)
        return Log::Warning("Level", "level {} is not in the table LevelConf", played.levelid());
    const int last = LevelConfManager::ManyByChapterId(level->ChapterId).back()->LevelId;
    Log::Info("Level", "[select lv] lvid: {}, challengingLvId: {}", last, played.levelid());
    if (last != played.levelid()) return;
    Log::Info("Level", "[select lv] isCurCptFinished: {}", isCurCptFinished);
    isCurCptFinished = true;
    ChapterEnd().Store(Battle::ReceiveChapterRewardReq());
}

// Completes a level several times without playing it. Calls `onRsp` immediately, because the
// rewards arrive as notifications.
void BattleLvData::SweepLv(int num, int lvId, const std::function<void()>& onRsp) {
    AskForAnyResponse(Server().Battle().SweepLevel(num, lvId, Share::MAIN_LEVEL),
                      [](const Battle::SweepLevelRsp&) {});
    if (onRsp) onRsp();
}

void BattleLvData::GetCptReward(std::function<void(const std::vector<Item>&)> callback) {
    AskQuietly(
        Server().Battle().ReceiveChapterReward(Share::MAIN_LEVEL),
        [this, callback = std::move(callback)](const Battle::ReceiveChapterRewardRsp& response) {
            isCurCptFinished = false;
            ChapterEnd().OnResponse(response.code());
            callback({response.reward().begin(), response.reward().end()});
        });
}

int BattleLvData::GetCptUnlockedCount(int cptId) const {
    int count = 0;
    for (const Configs::LevelConf* level : LevelConfManager::ManyByChapterId(cptId))
        if (level->LevelId <= BestLv()) ++count;
    return count;
}

void BattleLvData::UnlockNewChapter(Share::LevelType levelType,
                                    std::function<void(bool)> callback) {
    if (IsChapterUnseen()) return callback(true);
    ChapterStart().Store(Battle::UnlockNewChapterReq());
    Ask(
        Server().Battle().UnlockNewChapter(levelType),
        [this, callback](const Battle::UnlockNewChapterRsp& response) {
            if (response.has_playerlv()) SetProgress(response.playerlv());
            callback(true);
        },
        [callback](const Refusal& refusal) {
            refusal.InformPlayer();
            callback(false);
        });
}

bool BattleLvData::TakeVictory() {
    StartLevelChallengeReq played;
    if (!LevelStart().Load(played) || played.levelid() >= BestLv()) return false;
    LevelStart().Delete();
    return true;
}

bool BattleLvData::IsChapterUnseen() const {
    Battle::UnlockNewChapterReq unlocked;
    return data && !data->hasNewChapter && ChapterStart().Load(unlocked);
}

void BattleLvData::OnChapterSeen() {
    ChapterStart().Delete();
}
