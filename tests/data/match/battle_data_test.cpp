/*
 * Checks how matches are started, how their results reach the server, and what the responses
 * change. A result is stored on the device under the player's account before it is sent and stays
 * there until the server has processed it. The next login and the next start in the same mode send
 * it again, and the start waits for that. The fixtures simulate this with NewSession(), which
 * drops everything in memory, and LogIn(), which brings a new snapshot. Most tests then compare
 * the requests and messages since the last check, so leftovers have to be taken out in between.
 */
#include "common/errors.common.pb.h"
#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/settlement_score_conf.h"
#include "config/tables/specialized_training_conf.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/match_records.h"
#include "data/match/rank_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_test.h"
#include "engine/files/preferences.h"
#include "gameserver/battle.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/rewards.h"

namespace {

using namespace Battle;

class BattleDataTest : public PlayerTest {
  protected:
    BattleDataTest() {
        std::string levels;
        // Levels 1 to 3 form chapter 1 and level 4 begins chapter 2. The player logs in with level
        // 3 as the best level, so one more victory finishes a chapter.
        for (const auto& [level, chapter] : {std::pair(1, 1), {2, 1}, {3, 1}, {4, 2}})
            levels += fmt::format("{},,,,,,{},,,,,,,,,,,,,\n", level, chapter);
        LoadRows<LevelConfManager>(levels);
        LogIn(3);
    }
    // The snapshot is also the moment when stored results are sent again, so app.openID has to be
    // set before this call.
    void LogIn(int bestLevel) {
        Player::EnterMainViewRsp snapshot;
        snapshot.mutable_playerlv()->set_bestlv(bestLevel);
        player.OnSnapshot(snapshot);
    }
    // The task continues only while time runs, so the response comes first and Run() after it. The
    // start request is taken out at the end, so later checks do not see it.
    void Start(int level) {
        const engine::Task<bool> start = player.battleLvData->StartLv(level);
        Receive(StartLevelChallengeRsp());
        Run(0.1);
        EXPECT_TRUE(start.Done() && start.Result());
        TakeRequests();
    }
    // The best level in the response tells whether the victory has counted: 4 after a victory in
    // level 3.
    void EndAt(int bestLevel) {
        EndLevelChallengeRsp response;
        response.mutable_playerlv()->set_bestlv(bestLevel);
        Receive(response);
    }
    // A new connection and fresh player data imitate a restart of the game. What the old session
    // had in memory is lost, and what it had stored on the device remains.
    void NewSession() {
        proto = NewProto();
        player.Init();
    }
    std::string LastBytes() {
        // The request id depends on how many requests were sent before, so a fixed id makes the
        // bytes comparable.
        lastRequest->SetReqId(9);
        std::string bytes;
        for (const unsigned char byte : lastRequest->Body().SerializeAsString())
            bytes += fmt::format("{:02X} ", byte);
        return bytes;
    }

    const MatchReport lost{
        .result = MatchResult::Lose, .duration = 29, .selfMatchScore = 5, .rivalMatchScore = 11};
    const MatchReport won{.result = MatchResult::Win, .smash = 7};
};

// When the response is late, the server has already taken the stamina.
TEST_F(BattleDataTest, LevelStartsAfterALateResponse) {
    const engine::Task<bool> start = player.battleLvData->StartLv(3);
    // Even 20 seconds without a response must not end the task.
    Run(20);
    Receive(StartLevelChallengeRsp());
    Run(0.1);
    EXPECT_TRUE(start.Done() && start.Result());
}

TEST_F(BattleDataTest, StoresTheOpponentAtTheStartAndTheProgressAtTheEnd) {
    BattleLvData& levels = *player.battleLvData;
    engine::Task<bool> start = levels.StartLv(3);
    StartLevelChallengeRsp response;
    response.mutable_robot()->set_nickname("Lao Zheng");
    (*response.mutable_robot()->mutable_attribute())[1] = 7.9f;
    response.mutable_robot()->add_behaviors()->set_mistakeprop(2);
    Receive(response);
    Run(0.1);
    ASSERT_TRUE(start.Done() && start.Result());
    const ActorInfo& rival = player.actorData->GetRobotInfo();
    EXPECT_EQ(rival.nickName, "Lao Zheng");
    // The server sends 7.9, and the fraction is cut off, not rounded.
    EXPECT_EQ(rival.attribute[Configs::Attribute::AttributePower], 7);
    // One behaviour was received, but the list is filled up to three entries.
    EXPECT_EQ(rival.robotBehaviors.size(), 3u);

    levels.EndLv(won);
    EndAt(4);
    // Best level 4 belongs to chapter 2, so chapter 1 is complete with its 3 levels and chapter 2
    // has its first one.
    EXPECT_TRUE(levels.isCurCptFinished);
    EXPECT_EQ(levels.GetCptUnlockedCount(1), 3);
    EXPECT_EQ(levels.GetCptUnlockedCount(2), 1);

    start = levels.StartLv(4);
    // The flag is cleared as soon as the next level is requested, before the server has answered.
    EXPECT_FALSE(levels.isCurCptFinished);
    response.set_code(static_cast<Code>(7));
    Receive(response);
    Run(0.1);
    EXPECT_FALSE(start.Result());
}

TEST_F(BattleDataTest, ResultRequestsHaveTheExpectedBytes) {
    player.battleLvData->EndLv(lost);
    // Numbers are sent in zigzag form, which doubles positive ones: 12 is request id 9, 3A is the
    // duration 29, 0A is the score 5 and 16 is the score 11. Values of 0, such as the smashes, are
    // left out. The duel's request differs just in its second field.
    EXPECT_EQ(LastBytes(), "08 12 10 01 18 3A 20 0A 28 16 ");
    player.battleResultDatas->SendFinishInfo(lost);
    EXPECT_EQ(LastBytes(), "08 12 10 02 18 3A 20 0A 28 16 ");
}

TEST_F(BattleDataTest, SendsAnUnconfirmedResultAgainAfterTheNextLogin) {
    // Results are stored per account, so the account must be known before the matches end.
    app.openID = "me";
    Start(3);
    player.battleLvData->EndLv(won);
    player.battleResultDatas->SendFinishInfo(won);
    // StartLv() waits until the server has confirmed the result of the previous match, but not for
    // long.
    const engine::Task<bool> tooEarly = player.battleLvData->StartLv(3);
    // The wait lasts about one second: it still goes on after 0.9 seconds and has given up after
    // 1.1.
    Run(0.9);
    EXPECT_FALSE(tooEarly.Done());
    Run(0.2);
    EXPECT_TRUE(tooEarly.Done() && !tooEarly.Result());
    EXPECT_EQ(TakeLog(), "上一场比赛的结果还没有送达，请稍后再试 ");
    // Each result was sent once, and the start that gave up has sent nothing.
    EXPECT_EQ(TakeRequests(), "EndLevelChallengeReq ReportBattle3Req ");
    NewSession();

    // Another player on the same device must not send the results of the first one.
    app.openID = "somebody else";
    LogIn(1);
    EXPECT_EQ(TakeRequests(), "");
    app.openID = "me";
    LogIn(3);
    EXPECT_EQ(TakeRequests(), "ReportBattle3Req EndLevelChallengeReq ");
    // The details of the match survive the restart, not just the fact that it was won.
    EXPECT_THAT(lastRequest->ToString(), testing::HasSubstr(R"("smash":7)"));
    EndAt(4);
    Receive(ReportBattle3Rsp());
    EXPECT_EQ(player.battleLvData->BestLv(), 4);
    EXPECT_EQ(player.userData->battleLevel, 3);
    LogIn(4);
    // Both results were confirmed, so nothing is left to send.
    EXPECT_EQ(TakeRequests(), "");

    // Level 4 was the last one of its chapter. The chapter stays finished at each login until the
    // player has collected its reward.
    NewSession();
    LogIn(4);
    EXPECT_TRUE(player.battleLvData->isCurCptFinished);
    // Collecting the reward ends the finished state, and the login after it must not bring it
    // back.
    player.battleLvData->GetCptReward([](const auto&) {});
    Receive(ReceiveChapterRewardRsp());
    LogIn(4);
    EXPECT_FALSE(player.battleLvData->isCurCptFinished);
}

// The game was closed before the server had confirmed a victory. After the restart, the server no
// longer knows the match and refuses the result. The player's data then show whether the server had
// counted the victory before.
TEST_F(BattleDataTest, VictoryIsShownOnceAndOnlyIfTheServerHasCountedIt) {
    // The two passes differ in the best level at the login after the restart: 3 if the victory was
    // lost, 4 if the server had counted it.
    for (const bool isCounted : {false, true}) {
        NewSession();
        LogIn(3);
        Start(3);
        player.battleLvData->EndLv(won);
        NewSession();
        LogIn(isCounted ? 4 : 3);
        EXPECT_EQ(player.battleLvData->isCurCptFinished, isCounted)
            << "must be stored now, because the game may be closed again before the response";
        EndLevelChallengeRsp unknown;
        unknown.set_code(CommonProtocol::Commonerror::MISS_DATA);
        Receive(unknown);
        EXPECT_EQ(player.battleLvData->isCurCptFinished, isCounted);
        // TakeVictory() also clears the victory, so the second call returns false and the player
        // sees it once.
        EXPECT_EQ(player.battleLvData->TakeVictory(), isCounted);
        EXPECT_FALSE(player.battleLvData->TakeVictory());
    }
}

// One game mode: its requests, and how the game and the server cause them.
struct Mode {
    std::string end, start;  // the names of the requests, each followed by a space
    // finish() ends a won match and thereby sends its result. startNext() tries to start another
    // match in the same mode.
    std::function<void()> finish, startNext;
    // Both take the code of the response. With NoAnswer they send no response and just let time
    // pass.
    std::function<void(int code)> answerEnd, answerStart;
};

// Runs the same checks for every game mode, because all of them must treat unconfirmed results
// alike.
class ResultSenderTest : public BattleDataTest {
  protected:
    static constexpr int NoAnswer = -1;

    ResultSenderTest() {
        // Training level 5 needs a row, because the last mode below starts it.
        LoadRows<SpecializedTrainingConfManager>("5,,,,,,,,,,,,,,,,,\n");
        app.openID = "me";
    }
    template <class Response>
    std::function<void(int)> Answer() {
        // Without an answer, 1.1 seconds pass, which is longer than a start waits for the previous
        // result. After a response, 0.1 seconds are enough for the waiting task to go on.
        return [this](int code) {
            Response response;
            response.set_code(static_cast<Code>(code));
            if (code != NoAnswer) Receive(response);
            Run(code == NoAnswer ? 1.1 : 0.1);
        };
    }
    // Ends a session and logs in as this player.
    void Restart(const std::string& openID) {
        NewSession();
        // The account changes between the two calls, because LogIn() sends the results stored for
        // the account that is set then.
        app.openID = openID;
        LogIn(3);
    }
    // A blocked start sends the old result again, does not send its own request, and asks the
    // player to try again later.
    void ExpectBlocked(const Mode& mode, int code) {
        mode.startNext();
        EXPECT_EQ(TakeRequests(), mode.end) << "the result is sent again first";
        mode.answerEnd(code);
        EXPECT_EQ(TakeRequests(), "");
        EXPECT_EQ(TakeLog(), "上一场比赛的结果还没有送达，请稍后再试 ");
    }
    // Plays a match whose result the server never processes. Then tries to start the next match
    // until the game no longer waits for this result.
    void StartAfterUnprocessedResult(const Mode& mode, int code) {
        using namespace CommonProtocol::Commonerror;
        mode.finish();
        // After the restart the result comes from the device, so the counting below starts in a
        // new session.
        Restart("me");
        mode.answerEnd(SERVER_ERROR);
        TakeRequests();
        ExpectBlocked(mode, code);
        // Attempts alone do not make the game give up, as the test with the impatient player
        // shows. Some time has to pass as well.
        Run(60);
        // Together with the attempt before the pause, four starts are blocked. The next one may go
        // through.
        for (int attempt = 2; attempt < 5; ++attempt) {
            mode.startNext();
            mode.answerEnd(code);
            EXPECT_EQ(TakeLog(), "上一场比赛的结果还没有送达，请稍后再试 ");
        }
        TakeRequests();
        // The first start request is refused, so no match has begun and the next attempt must
        // still work. The second is accepted, and from then on the old result must not be sent any
        // more.
        for (const int startCode : {int{SERVER_ERROR}, int{SUCCESS}}) {
            mode.startNext();
            mode.answerEnd(code);
            // Only the end is compared, because the old result may or may not be sent again before
            // the start request.
            EXPECT_THAT(TakeRequests(), testing::EndsWith(mode.start));
            mode.answerStart(startCode);
        }
    }

    // A test below uses a MatchMode as an index into this list, so the entries must keep the order
    // of that enum. The callbacks use the fixture's members, which the base class has created
    // before.
    const std::vector<Mode> modes = {
        {"EndLevelChallengeReq ", "StartLevelChallengeReq ",
         [this] { player.battleLvData->EndLv(won); },
         [this] { engine::Detach(player.battleLvData->StartLv(3), "a level"); },
         Answer<EndLevelChallengeRsp>(), Answer<StartLevelChallengeRsp>()},
        {"ReportBattle3Req ", "StartBattleReq ",
         [this] { player.battleResultDatas->SendFinishInfo(won); },
         [this] { engine::Detach(player.userData->StartBattleReq(3), "a duel"); },
         Answer<ReportBattle3Rsp>(), Answer<StartBattleRsp>()},
        {"EndTowerChallengeReq ", "StartTowerChallengeReq ",
         [this] { player.challengeData->EndFloor(won, [](const auto&) {}); },
         [this] { player.challengeData->StartFloor([](const auto&) {}); },
         Answer<EndTowerChallengeRsp>(), Answer<StartTowerChallengeRsp>()},
        {"EndchairpersonChallengeReq ", "StartchairpersonChallengeReq ",
         [this] { player.chairpersonData->EndChallenge(won, [](const auto&) {}); },
         [this] { player.chairpersonData->StartChallenge([](const auto&) {}); },
         Answer<EndchairpersonChallengeRsp>(), Answer<StartchairpersonChallengeRsp>()},
        {"EndTutorialLevelReq ", "StartTutorialLevelReq ",
         [] {
             SpecialtyHelper::Instance().EndSpecialty({.hits = {1, 1}});
         },
         [] { SpecialtyHelper::Instance().StarTutorLevel(5, Share::CONSUMPTION_FREE); },
         Answer<Guide::EndTutorialLevelRsp>(), Answer<Guide::StartTutorialLevelRsp>()}};
};

// The server would count a result for the match that was started last. So the next match must not
// start before the server has processed the result.
TEST_F(ResultSenderTest, NoResultIsLostIfTheServerIsBusyBeforeTheNextMatch) {
    using namespace CommonProtocol::Commonerror;
    for (const Mode& mode : modes)
        for (const int code : {int{SERVER_ERROR}, int{RATE_LIMIT}, int{SERVER_MAINTENANCE}}) {
            SCOPED_TRACE(fmt::format("{}, code {}", mode.end, code));
            mode.finish();
            EXPECT_EQ(TakeRequests(), mode.end);
            mode.answerEnd(code);
            ExpectBlocked(mode, code);
            // The result belongs to "me", so a login with another account sends nothing and must
            // not delete it either.
            Restart("somebody else");
            EXPECT_EQ(TakeRequests(), "");
            Restart("me");
            EXPECT_EQ(TakeRequests(), mode.end);
            mode.answerEnd(code);
            ExpectBlocked(mode, code);

            mode.startNext();
            EXPECT_EQ(TakeRequests(), mode.end);
            // Once the result is accepted, the start that was waiting goes on by itself, without
            // another call of startNext().
            mode.answerEnd(SUCCESS);
            EXPECT_EQ(TakeRequests(), mode.start);
            // The start is refused so that no match is open when the next pass begins. The old
            // result was processed, so the login after it sends nothing.
            mode.answerStart(MISS_DATA);
            Restart("me");
            EXPECT_EQ(TakeRequests(), "");
            TakeLog();
        }
}

// The game may be closed right after the last point, before the result is sent.
TEST_F(ResultSenderTest, SendsAResultThatWasOnlyStoredAfterTheNextLogin) {
    using enum MatchMode;
    for (const MatchMode mode : {Level, Duel, Tower, President, Training}) {
        // Store() only writes to the device. The request checked below can therefore come just
        // from the login.
        StoredResult(mode).Store(*MakeEndRequest({.mode = mode, .result = MatchResult::Win}));
        Restart("me");
        // The enum's value is the position in the list of modes, so Level takes entry 0.
        const Mode& expected = modes[static_cast<std::size_t>(mode)];
        EXPECT_EQ(TakeRequests(), expected.end);
        expected.answerEnd(0);
        Restart("me");
        EXPECT_EQ(TakeRequests(), "");
    }
}

TEST_F(ResultSenderTest, SendsAResultThatAnotherVersionOfTheGameHasStored) {
    // The key consists of the mode's name and the account. The duration is a text instead of a
    // number and one field is unknown, but the result must be sent all the same.
    engine::Preferences::SetText("levelEnd.me", R"({"duration": "29", "unknown": 1})");
    Restart("me");
    EXPECT_EQ(TakeRequests(), "EndLevelChallengeReq ");
}

TEST_F(ResultSenderTest, AResultThatIsNeverProcessedDoesNotBlockItsModeForever) {
    using namespace CommonProtocol::Commonerror;
    for (const Mode& mode : modes)
        for (const int code : {int{SERVER_ERROR}, NoAnswer}) {
            SCOPED_TRACE(fmt::format("{}, code {}", mode.end, code));
            StartAfterUnprocessedResult(mode, code);
            // The server would count the result for the match that has just started.
            Restart("me");
            EXPECT_EQ(TakeRequests(), "");
            TakeLog();
        }
}

// Only one request of each class can be pending.
TEST_F(ResultSenderTest, AResultWithoutAResponseDoesNotBlockTheNextResult) {
    for (const Mode& mode : modes) {
        StartAfterUnprocessedResult(mode, NoAnswer);
        // The earlier request for a result was never answered. It must not hold back the result of
        // this new match.
        mode.finish();
        EXPECT_EQ(TakeRequests(), mode.end) << "the player would lose the result of this match";
        mode.answerEnd(CommonProtocol::Commonerror::SUCCESS);
        TakeLog();
    }
}

TEST_F(ResultSenderTest, AnImpatientPlayerDoesNotLoseAResult) {
    using namespace CommonProtocol::Commonerror;
    const Mode& level = modes[0];
    level.finish();
    level.answerEnd(SERVER_ERROR);
    TakeRequests();
    // The ten attempts take about one second altogether. Each of them sends the result again, so
    // it has not been given up.
    for (int tap = 0; tap < 10; ++tap) ExpectBlocked(level, SERVER_ERROR);
}

TEST_F(BattleDataTest, SendsAnUnprocessedResultBeforeTheNextLevel) {
    Start(3);
    player.battleLvData->EndLv(won);
    EndLevelChallengeRsp busy;
    busy.set_code(CommonProtocol::Commonerror::RATE_LIMIT);
    Receive(busy);
    TakeRequests();
    // The late confirmation must still count for level 3, although this field now names another
    // level.
    player.battleLvData->challengingLvId = 1;  // as drills do
    RecordEvent("announce", EventsDef::MAIN_OPEN_LOOP);
    const engine::Task<bool> again = player.battleLvData->StartLv(3);
    EXPECT_EQ(TakeRequests(), "EndLevelChallengeReq ");
    // Best level 4 confirms the stored victory while the new start is waiting for it.
    EndAt(4);
    Run(0.1);
    // The server has counted the first victory after all, so the level is not started and costs no
    // stamina.
    EXPECT_EQ(TakeRequests(), "");
    EXPECT_TRUE(again.Done() && !again.Result());
    // The victory is announced, and the message about an undelivered result does not appear.
    EXPECT_EQ(TakeLog(), "announce ");
    EXPECT_EQ(player.battleLvData->BestLv(), 4);
    EXPECT_TRUE(player.battleLvData->isCurCptFinished);
}

// The server has counted the victory only before the next match. The challenge is then over, so a
// request for it would fail.
TEST_F(BattleDataTest, TellsThePlayerThatALateVictoryOverThePresidentHasCounted) {
    LoadRows<ChallengeClubchairmanConfManager>("1,,,,,,,,,,,\n2,,,,,,,,,,,\n");
    player.chairpersonData->EndChallenge(won, [](const auto&) {});
    EndchairpersonChallengeRsp response;
    response.set_code(CommonProtocol::Commonerror::RATE_LIMIT);
    Receive(response);
    TakeRequests();
    player.chairpersonData->StartChallenge([](const auto&) {});
    response.set_code({});
    // The president has moved on from 1 to 2, which shows that the victory has counted.
    response.mutable_chairperson()->set_id(2);
    Receive(response);
    Run(0.1);
    // Just the result was sent again. The start request is left out, and the message says that the
    // last challenge was won and its reward was given.
    EXPECT_EQ(TakeRequests(), "EndchairpersonChallengeReq ");
    EXPECT_EQ(TakeLog(), "上一场挑战已获胜，奖励已发放 ");
}

TEST_F(BattleDataTest, DuelResultChangesTheRankScore) {
    // The table knows the records 1 to 3. The response contains records 2 and 9, and record 9 has
    // no row, so one entry remains in the list.
    LoadRows<SettlementScoreConfManager>("1,,,0,0\n2,,,0,0\n3,,,0,0\n");
    RecordEvent("score", EventsDef::SCORE_SYNC);
    ReportBattle3Rsp response;
    response.set_rankscore(1520);
    response.set_rankscorechange(20);
    (*response.mutable_record())[2] = 4;
    (*response.mutable_record())[9] = 1;
    player.battleResultDatas->SendFinishInfo(won);
    Receive(response);
    EXPECT_EQ(TakeLog(), "score ");
    // This reference is used again after the second match, so the checks below see the changes
    // made there.
    const ResultInfo& result = player.battleResultDatas->resultInfo;
    EXPECT_TRUE(result.isHomeWin);
    EXPECT_EQ(result.rankScore, 1520);
    ASSERT_EQ(result.recordList.size(), 1u);
    EXPECT_EQ(result.recordList[0].data, 4);

    player.userData->opponentPlayerScore = 1480;
    player.battleResultDatas->SendFinishInfo(lost);
    ReportBattle3Rsp refusal;
    refusal.set_code(static_cast<Code>(1));
    Receive(refusal);
    EXPECT_EQ(TakeLog(), "");
    // A refusal leaves the rank score as it was and sends no event. The opponent's score still
    // comes from the player's own data.
    EXPECT_EQ(result.rankScore, 1520);
    EXPECT_EQ(result.rivalScore, 1480);
}

TEST_F(BattleDataTest, ShowsADoubledRewardOnlyIfTheServerGivesIt) {
    int shown = 0;
    UIRewardList::ShowPrizeList.Use([&](auto& prizes, auto&) { shown += int(prizes.size()); });
    DoubleRewardRsp response;
    response.add_reward()->set_id(10001);
    player.battleResultDatas->ReqDoubleReward("token");
    Receive(response);
    EXPECT_EQ(shown, 1);
    // The response still contains the reward, so the code alone must keep it from being shown.
    response.set_code(static_cast<Code>(1));
    player.battleResultDatas->ReqDoubleReward("token");
    Receive(response);
    EXPECT_EQ(shown, 1);
}

TEST_F(BattleDataTest, AttributesFromTheServerBecomeWholeNumbers) {
    ActorData& actor = *player.actorData;
    actor.AddEequipProp(std::map<int, float>{{1, 100.9f}, {21, 500}, {99, 3}, {-1, 3}});
    // The 100.9 is cut to 100 first, and the 500 of attribute 21 raises that by half, which gives
    // 150. With the fraction kept it would be 151. The ids 99 and -1 must not disturb the result.
    EXPECT_EQ(actor.GetActorProp(Configs::Attribute::AttributePower), 150);
    // An empty map replaces the earlier values, so the power falls back to 0.
    actor.AddEequipProp(std::map<int, float>{});
    EXPECT_EQ(actor.GetActorProp(Configs::Attribute::AttributePower), 0);
}

}  // namespace
