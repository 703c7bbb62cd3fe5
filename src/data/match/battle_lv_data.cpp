#include "data/match/battle_lv_data.h"

#include "config/tables/level_conf.h"
#include "data/ask_in_turn.h"
#include "data/growth/actor_data.h"
#include "data/match/match_records.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/player.pb.h"
#include "ui/panels/match.h"

using Battle::EndLevelChallengeReq, Battle::EndLevelChallengeRsp, Battle::StartLevelChallengeReq;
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
    if (snapshot.has_playerlv()) data = snapshot.playerlv();
    Battle::ReceiveChapterRewardReq unclaimed;
    if (ChapterEnd().Load(unclaimed)) isCurCptFinished = true;
    SpecialtyHelper::Instance().ResendResult();
    ResendResult();
}

void BattleLvData::ResendResult() {
    EndLevelChallengeReq result;
    if (!storedResult_.Load(result)) return;
    // If the connection was lost while the result panel was waiting for the response, the panel
    // still has to open.
    const bool isPanelWaiting = isEnding_;
    // The server may have counted this result before the game was restarted. Then it will refuse
    // the result, but the level is won all the same. This must be stored now, because the game may
    // be closed again before the response arrives.
    StartLevelChallengeReq played;
    const bool wasCounted = LevelStart().Load(played) && played.levelid() < BestLv();
    if (wasCounted) {
        challengingLvId = played.levelid();
        CheckChapterFinished();
    }
    const auto onResponse = [this, isPanelWaiting, wasCounted,
                             level = played.levelid()](const EndLevelChallengeRsp& response) {
        if (isPanelWaiting) return OnEndLvResp(response);
        isEnding_ = false;
        const bool isProcessed = storedResult_.OnResponse(response.code());
        if (response.has_playerlv()) data = response.playerlv();
        challengingLvId = level;
        if (isProcessed && !wasCounted && level < BestLv()) CheckChapterFinished();
    };
    isEnding_ = true;
    SendResultAgain(Server().Battle().EndLevelChallenge(result), GetLife(), onResponse);
}

engine::Task<bool> BattleLvData::StartLv(int lvId) {
    Log::Info("Level", "[select lv] start lvid: {}", lvId);
    const engine::Ref self(this);
    if (!isEnding_) ResendResult();
    const engine::Task<bool> arrival =
        PreviousResultArrives(EndLevelChallengeRsp::IDENTITY, GetLife());
    const bool hasArrived = co_await arrival;
    if (!self || !hasArrived) co_return false;
    // The response for the previous match may have shown that this level is already won.
    if (lvId < BestLv()) {
        UISelectLv::Open();
        co_return false;
    }
    challengingLvId = lvId;
    isCurCptFinished = false;
    prevBestLv = BestLv();
    const auto response =
        co_await Ask(Server().Battle().StartLevelChallengeAsync(lvId, Share::MAIN_LEVEL));
    if (!self || !response.IsSuccess || response.Result.code() != Code{}) co_return false;
    // The stored result belongs to an earlier match. If it were sent now, the server would count it
    // for this level.
    storedResult_.Delete();
    StartLevelChallengeReq played;
    played.set_levelid(lvId);
    LevelStart().Store(played);
    Datas().actorData->GenRobotInfo(response.Result.robot());
    co_return true;
}

void BattleLvData::EndLv(const MatchReport& report) {
    resultInfo = ResultInfo(report);
    const EndLevelChallengeReq request = MakeLevelEndRequest(report);
    storedResult_.Store(request);
    isEnding_ = AskQuietly(Server().Battle().EndLevelChallenge(request),
                           [this](const EndLevelChallengeRsp& response) { OnEndLvResp(response); });
}

void BattleLvData::OnEndLvResp(const EndLevelChallengeRsp& response) {
    isEnding_ = false;
    storedResult_.OnResponse(response.code());
    curEndLvRsp = response;
    if (response.has_playerlv()) data = response.playerlv();
    if (prevBestLv < BestLv()) CheckChapterFinished();
    UIResultScoreLv::Open();
}

void BattleLvData::CheckChapterFinished() {
    const Configs::LevelConf* level = LevelConfManager::Get(challengingLvId);
    if (!level)
        return Log::Warning("Level", "level {} is not in the table LevelConf", challengingLvId);
    const int last = LevelConfManager::ManyByChapterId(level->ChapterId).back()->LevelId;
    Log::Info("Level", "[select lv] lvid: {}, challengingLvId: {}", last, challengingLvId);
    if (last != challengingLvId) return;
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
            if (response.has_playerlv()) data = response.playerlv();
            callback(true);
        },
        [callback](const Refusal&) { callback(false); });
}

bool BattleLvData::TakeVictory() {
    StartLevelChallengeReq played;
    if (!LevelStart().Load(played) || played.levelid() >= BestLv()) return false;
    LevelStart().Delete();
    return true;
}

bool BattleLvData::IsChapterUnseen() const {
    Battle::UnlockNewChapterReq unlocked;
    return data && !data->hasnewchapter() && ChapterStart().Load(unlocked);
}

void BattleLvData::OnChapterSeen() {
    ChapterStart().Delete();
}
