/*
 * Lists samples of the screens that follow a match. A sample writes a finished result into the
 * shared data, and most then pass a function to Show, which sets up the opponent and the level
 * before it opens the screen. Levels keep their result in battleLvData and duels in
 * battleResultDatas, while the tower and the president's challenge get theirs as an argument of
 * ShowView.
 */
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "match/match_content.h"
#include "panel_samples.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

// Shows a result after a match against the opponent of the third level.
template <class Result>
static void Show(Result show) {
    // The opponent and the settings for unlocking must be in place before show() runs, since the
    // screen may read them as soon as it opens.
    Datas().battleLvData->isPVE = true;
    RobotData robot = MakeRobot(1003);
    robot.titleId = 5;
    // Copying the title in first matters, because InitRobot gets the robot as it is at this point.
    Datas().actorData->curFakeInfo.InitRobot(robot);
    // Pretends that the match unlocks no features, so that only the result is shown.
    UIFuncUnlock::FirstSetLv(Datas().userData->accountLevel);
    UIFuncUnlock::ShowNewFeatures.Use([] { return false; });
    show();
}

// The winner follows from the score: 5 to 2 is a win, while 2 to 5 or a tie is not.
static ResultInfo Won(int home, int away) {
    ResultInfo result;
    result.isHomeWin = home > away;
    result.homeScore = home;
    result.awayScore = away;
    return result;
}

static const std::vector<RewardItem> Rewards = {{.rewardId = 10001, .rewardCount = 140},
                                                {.rewardId = 10004, .rewardCount = 36},
                                                {.rewardId = 10002, .rewardCount = 20}};

const dev::PanelSamples Results = {
    {&UIResultScoreLv::Info,
     [] {
         BattleLvData& levels = *Datas().battleLvData;
         // Replaces the whole result, so nothing from an earlier sample is left in it.
         levels.resultInfo = Won(5, 2);
         // The list lives in the shared data, so without this the rewards would pile up with each
         // opening.
         levels.curEndLvRsp.reward.clear();
         // The counts are derived from the ids to get numbers of different lengths: 10001 gives 9,
         // 20004 gives 30 and 10033 gives 233.
         for (const int id : {10001, 10004, 10002, 10018, 10033, 20004, 10005})
             levels.curEndLvRsp.reward.push_back({.rewardId = id, .rewardCount = id % 100 * 7 + 2});
         Show([] { UIResultScoreLv::Open(); });
     },
     dev::Behind::Nothing},
    {&UIResultScoreSpecialty::Info,
     [] {
         Datas().battleLvData->resultInfo = Won(5, 4);
         Show([] { UIResultScoreSpecialty::Open(); });
     },
     dev::Behind::Nothing},
    {&UIResultScore::Info,
     [] {
         ResultInfo& duel = Datas().battleResultDatas->resultInfo;
         // Must come before the other fields, because the assignment resets them.
         duel = Won(5, 3);
         // The scores fit together: the player rose from 192 to 212, while the rival fell from 202
         // to 195 and was overtaken.
         duel.rankScore = 212;
         duel.rankScoreChange = 20;
         duel.rivalScore = 195;
         duel.rivalScoreChange = -7;
         duel.recordList = {{1, 0, 1}, {2, 0, 5}, {3, 0, 4}};
         Show([] { UIResultScore::Open(); });
     },
     dev::Behind::Nothing},
    {&UIResultScoreDesc::Info,
     [] {
         // Sets only the list of rallies and opens without Show, as a description needs no
         // opponent.
         Datas().battleResultDatas->resultInfo.recordList = {
             {1, 0, 1}, {2, 0, 5}, {3, 0, 4}, {5, 0, 2}};
         UIResultScoreDesc::Open();
     },
     dev::Behind::Nothing},
    {&UIResultScoreTower::Info,
     [] {
         Show([] {
             UIResultScoreTower::Open([] {
                 // The fields are given by position, so a change to the order in ChallengeResult
                 // would alter their meaning here.
                 UIResultScoreTower::ShowView(ChallengeResult{true, 5, 1, true, Rewards});
             });
         });
     },
     dev::Behind::Nothing},
    {&UIResultPresidentChallenge::Info,
     [] {
         Show([] {
             UIResultPresidentChallenge::Open([] {
                 UIResultPresidentChallenge::ShowView(
                     ChallengeResult{true, 5, 4, true, {{.rewardId = 63002, .rewardCount = 1}}});
             });
         });
     },
     dev::Behind::Nothing},
    {&UISpecializedTrainingResult::Info,
     [] {
         // The training's result comes from this shared helper and not from a match, so Show is
         // not needed.
         SpecialtyHelper::Instance().spacialtyId = 1003;
         SpecialtyHelper::Instance().hitNum = 7;
         UISpecializedTrainingResult::Open();
     },
     dev::Behind::Nothing},
};
