// The story levels: the player's progress, the current level and its result. A result is stored
// until the server has received it, even if the connection is lost or the game is restarted.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/match/match_result.h"
#include "data/match/stored_request.h"
#include "engine/tasks/task.h"
#include "gameserver/battle.pb.h"

class BattleLvData : public DataModule {
  public:
    using Item = CommonProtocol::Commonshare::Item;

    std::optional<Share::PlayerLv> data;  // empty before the first snapshot
    int CurLv() const { return data ? data->curlv() : 1; }
    int BestLv() const { return data ? data->bestlv() : 0; }
    int PreCurLv() const { return data ? data->bestlv() - 1 : 0; }

    // State of the panels: the visible chapter and the selected level.
    int curChapter = 0;
    int curLvId = 0;
    bool isGuideBattle = false;
    bool isEntering = false;  // the selected level is being requested
    bool isAutoEnterBattle = false;
    // True from the closing of the result panel until the list of levels has shown the last words
    // of the opponent and the next level.
    bool CloseResult = false;

    bool isPVE = false;             // false for duels, true for all other matches
    bool isCurCptFinished = false;  // the first victory in the last level of a chapter
    Battle::EndLevelChallengeRsp curEndLvRsp;
    ResultInfo resultInfo;
    int challengingLvId = 0;
    int prevBestLv = 0;  // BestLv() before that level

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // Requests a level and stores its opponent in ActorData::curFakeInfo. First waits until the
    // server has received the result of the previous level. Returns false if the level can't start.
    engine::Task<bool> StartLv(int lvId);
    // Reports the result to the server. Opens the result panel when the response arrives.
    void EndLv(const MatchReport& report);

    void SweepLv(int num, int lvId, const std::function<void()>& onRsp);
    void GetCptReward(std::function<void(const std::vector<Item>& reward)> callback);
    int GetCptUnlockedCount(int cptId) const;
    void UnlockNewChapter(Share::LevelType levelType, std::function<void(bool)> callback);

    // Returns true, but only once, if the player has won the last level. Stored on the device, so
    // that the victory is shown even after a restart of the game.
    bool TakeVictory();
    // Returns whether a chapter is unlocked whose introduction has not been shown yet. Also stored
    // on the device.
    bool IsChapterUnseen() const;
    void OnChapterSeen();

  private:
    void ResendResult();
    void OnEndLvResp(const Battle::EndLevelChallengeRsp& answer);
    void CheckChapterFinished();

    const StoredRequest storedResult_{"levelEnd"};
    bool isEnding_ = false;  // the response to a result has not arrived yet
};
