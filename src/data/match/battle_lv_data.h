// The story levels: how far the player has got, which one he plays, and how it ended. The end of a
// match reaches the server even after a lost link or a restart of the game.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/match/kept_request.h"
#include "data/match/match_result.h"
#include "engine/tasks/task.h"
#include "gameserver/battle.pb.h"

class BattleLvData : public DataModule {
  public:
    using Item = CommonProtocol::Commonshare::Item;

    std::optional<Share::PlayerLv> data;  // none before the first snapshot
    int CurLv() const { return data ? data->curlv() : 1; }
    int BestLv() const { return data ? data->bestlv() : 0; }
    int PreCurLv() const { return data ? data->bestlv() - 1 : 0; }

    // Of the panels: the chapter that is shown, the level that was chosen.
    int curChapter = 0;
    int curLvId = 0;
    bool isGuideBattle = false;
    bool isEntering = false;  // a level has been chosen, and its match does not run yet
    bool isAutoEnterBattle = false;
    // From the end of a level's result until the levels are there again: the opponent has a last
    // word, and the next one is uncovered.
    bool CloseResult = false;

    bool isPVE = false;             // the match that is played is a story level
    bool isCurCptFinished = false;  // it was the last of its chapter, won for the first time
    Battle::EndLevelChallengeRsp curEndLvRsp;
    ResultInfo resultInfo;
    int challengingLvId = 0;
    int prevBestLv = 0;  // before that level

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // True once the server has named the opponent: ActorData::curFakeInfo. The end of the level
    // before comes first.
    engine::Task<bool> StartLv(int lvId);
    // Opens the result's panel when the server has answered.
    void EndLv(const MatchReport& report);

    void SweepLv(int num, int lvId, const std::function<void()>& onRsp);
    void GetCptReward(std::function<void(const std::vector<Item>& reward)> callback);
    int GetCptUnlockedCount(int cptId) const;
    void UnlockNewChapter(Share::LevelType levelType, std::function<void(bool)> callback);

    // What the player has not seen yet waits for him, even if the game ends before. Whether the
    // level that he played last was won; true once.
    bool TakeVictory();
    // The last chapter was unlocked, and has not introduced itself.
    bool IsChapterUnseen() const;
    void OnChapterSeen();

  private:
    void ReportUntold();
    void OnEndLvResp(const Battle::EndLevelChallengeRsp& answer);
    void NoteFinishedChapter();

    const KeptRequest kept_{"levelEnd"};
    bool isEnding_ = false;  // the server has not answered yet
};
