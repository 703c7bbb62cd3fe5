// The player's progress in the story levels, the current level and its result.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/growth/errand.h"
#include "data/match/match_result.h"
#include "data/match/result_sender.h"
#include "data/rewards/reward_item.h"
#include "engine/tasks/task.h"

namespace Battle {
class EndLevelChallengeReq;
class EndLevelChallengeRsp;
}  // namespace Battle
namespace CommonProtocol::Commonshare {
class Item;
}
namespace Share {
enum LevelType : int;
class PlayerLv;
}  // namespace Share

struct PlayerLv {
    int curLv = 0;
    int bestLv = 0;  // the highest level that the player has reached
    bool hasNewChapter = false;
};

class BattleLvData : public DataModule {
  public:
    using Item = CommonProtocol::Commonshare::Item;

    std::optional<PlayerLv> data;  // empty until the server has sent it
    int CurLv() const { return data ? data->curLv : 1; }
    int BestLv() const { return data ? data->bestLv : 0; }
    int PreCurLv() const { return data ? data->bestLv - 1 : 0; }

    // State of the panels: the visible chapter and the selected level.
    int curChapter = 0;
    int curLvId = 0;
    bool isGuideBattle = false;
    bool isAutoEnterBattle = false;
    // True after the player has closed the result panel, until the list of levels has shown the
    // opponent's last words and the next level.
    bool CloseResult = false;

    bool isPVE = false;             // false for duels, true for all other matches
    bool isCurCptFinished = false;  // the player has just completed a chapter
    // The part of the last response to EndLv() that the result panel shows.
    struct {
        std::vector<RewardItem> reward;
    } curEndLvRsp;
    ResultInfo resultInfo;
    // How the player should get stronger after the last defeat. Nothing to do if they only need to
    // play better, or have won since.
    Errand errand;
    // Returns which mistake has lost most points in the last level. If the player has left the last
    // match early, this is still the mistake of the defeat before it, if there is one.
    LostBy LostMostBy() const { return LastResult().lostMostBy; }
    // Returns whether the player has less power than the last level recommends. The map also warns
    // these players before a match.
    bool IsPlayerTooWeak() const;
    // Returns how to play against the opponent of the last level: the second line of the hint on
    // the map. Null if there is none. Players who swipe too late read another one.
    const char* Hint() const;
    // Returns what the player should change in the way they play: to swipe in time or, if they have
    // lost by something else, what the hint says. If they have already played like this, to swipe
    // less far, unless most of their clears were short. Those who smash too early have to know
    // whether they should smash at all. Null: the usual advice for the mistake, also for exhausted
    // players whose hint asks for quick swipes. Empty: nothing.
    const char* WayToWin() const;
    int challengingLvId = 0;
    int prevBestLv = 0;  // BestLv() at the login or at the start of the last level

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // Requests a level from the server and stores its opponent in ActorData::curFakeInfo. Returns
    // false if the level can't start.
    engine::Task<bool> StartLv(int lvId);
    // To be called if a victory was counted while the map was open. Shows the map again, and
    // announces what the victory has unlocked.
    static void ShowLateVictory();
    // Sends the result of the level to the server. Opens the result panel when the response
    // arrives.
    void EndLv(const MatchReport& report);
    // Stores the result of the level, so that the functions above can give advice. After a defeat,
    // also chooses an errand for players who need more power.
    void TakeResult(const MatchReport& report);
    // Called if the level can't be played, for example because its court can't be loaded.
    void CancelLv() const { results_.SendUnplayed(); }

    void SweepLv(int num, int lvId, const std::function<void()>& onRsp);
    void GetCptReward(std::function<void(const std::vector<Item>& reward)> callback);
    int GetCptUnlockedCount(int cptId) const;
    void UnlockNewChapter(Share::LevelType levelType, std::function<void(bool)> callback);

    // Returns whether the player has won a level and has not seen the victory in the list of levels
    // yet. Returns true only once per victory. Stored on the device, because the game may have been
    // restarted in the meantime.
    bool TakeVictory();
    // Returns whether the player has unlocked a chapter whose introduction was not shown yet.
    // Stored on the device.
    bool IsChapterUnseen() const;
    void OnChapterSeen();

  private:
    void SetProgress(const Share::PlayerLv& progress);
    void OnResult(const Battle::EndLevelChallengeRsp& response);
    void OnEndLvResp(const Battle::EndLevelChallengeRsp& response);
    void CheckChapterFinished();
    // Returns the result of the last match that the player has not left early.
    const ResultInfo& LastResult() const;
    bool HasFollowedHint() const;  // in the last result; true if there is no hint

    ResultInfo earlierResult_;  // LastResult() before the last match
    // The level at which the player has lost most points by swiping too late, twice running, so
    // that quick swipes help them. 0: none, or they have swiped too early since.
    int slowAtLevel_ = 0;
    ResultSender<Battle::EndLevelChallengeReq, Battle::EndLevelChallengeRsp> results_{
        MatchMode::Level, [this](const auto& response) { OnResult(response); }};
};
