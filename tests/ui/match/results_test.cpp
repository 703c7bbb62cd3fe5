/*
 * Writes a finished match into the shared `player` data or the `SpecialtyHelper` singleton, opens
 * a results panel, advances the game with `Run` and reads the texts and visible nodes. Levels and
 * duels take their result from `player`, while the two challenge panels get theirs through
 * `ShowView` inside the callback of `Open`. The data must be complete before a panel opens, and a
 * `Run` has to come between opening and reading. Longer waits are part of some checks, because
 * panels change their content or close after a while. Much of the code concerns the advice after a
 * defeat, which depends on the way the player has played, on earlier defeats and on what they can
 * afford.
 */
#include <gmock/gmock.h>

#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "core/utils/time_util.h"
#include "data/growth/coachs_data.h"
#include "data/growth/exercise_data.h"
#include "data/item_helper.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/match_result.h"
#include "data/match/specialty_helper.h"
#include "data/user_datas.h"
#include "engine/files/preferences.h"
#include "engine/ui/slider.h"
#include "support/lobby_test.h"
#include "ui/match/results/defeat_texts.h"
#include "ui/match/results/result_rank_info.h"
#include "ui/match/results/result_rewards.h"
#include "ui/match/results/result_scene.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

class ResultsTest : public LobbyTest {
  protected:
    // The panels are opened without a match before them, so the fixture has to put a robot into
    // `curFakeInfo` itself.
    ResultsTest() { player.actorData->curFakeInfo.InitRobot(MakeRobot(1003)); }

    // Returns the text of the node `name` within the node `part` of a panel.
    template <class Panel>
    static std::string TextIn(std::string_view part, std::string_view name) {
        // `template` is needed because the type of `Panel` is still open here; without it, `<`
        // would be read as a comparison.
        return In<Panel>(part, name).template Get<engine::Text>()->text;
    }
    template <class Panel>
    static engine::SceneObject& In(std::string_view part, std::string_view name) {
        // Both pointers are dereferenced without a check, so a wrong node name ends in a crash and
        // not in a failed expectation.
        return *Node<Panel>(part).template Get<engine::BoundComponent>()->FindNode(name);
    }
    // Returns a text of the box that says why the player did not do better.
    static std::string Reason(const engine::SceneObject& box, std::string_view name) {
        // Takes the box as a parameter because its place differs: the match panels have it within
        // "board", while the drill panel has it as a node of its own.
        return box.Get<engine::BoundComponent>()->FindNode(name)->Get<engine::Text>()->text;
    }
    template <class Panel>
    static std::string Reason(std::string_view name) {
        return Reason(In<Panel>("board", "reasonObj"), name);
    }
    template <class Panel>
    static int Rewards() {
        // Counts the cells that are visible together with all their parents. Hiding the whole list
        // therefore gives 0, just like hiding every cell.
        int count = 0;
        for (const auto* cell :
             Node<Panel>("rewardObj").template GetAllInChildren<UIResultBoxItem>())
            count += cell->Object().ActiveInHierarchy();
        return count;
    }
    // Fills both places that the level panel reads, the score in `resultInfo` and the rewards in
    // the server's response, and then opens the panel. The result doesn't pass through
    // `TakeResult`, so this helper suits tests that don't look at advice. Each ID becomes a reward
    // with the count 3.
    void EndLevel(bool isWin, const std::vector<int>& rewards) {
        ResultInfo& result = player.battleLvData->resultInfo;
        // Starts from an empty result, so that nothing from an earlier call in the same test
        // remains.
        result = {};
        result.isHomeWin = isWin;
        result.homeScore = isWin ? 5 : 2;
        result.awayScore = isWin ? 2 : 5;
        std::vector<RewardItem>& shown = player.battleLvData->curEndLvRsp.reward;
        // The response outlives the call. Without this, the rewards of several calls would add up
        // and the counts below would be too high.
        shown.clear();
        for (const int id : rewards) shown.push_back({.rewardId = id, .rewardCount = 3});
        UIResultScoreLv::Open();
    }
};

TEST_F(ResultsTest, ShowsTheScoreAndTheRewardsOfALevel) {
    // No item has this ID. The panel must leave it out and still show the rewards after it, so
    // four IDs give three cells.
    const int unknown = 99999999;
    EndLevel(true, {10001, unknown, 10002, 10004});
    Run(2);
    EXPECT_EQ(TextIn<UIResultScoreLv>("board", "TxtMeScore"), "5");
    EXPECT_EQ(TextIn<UIResultScoreLv>("board", "TxtOtherScore"), "2");
    EXPECT_TRUE(In<UIResultScoreLv>("board", "winObj").ActiveSelf());
    EXPECT_EQ(Rewards<UIResultScoreLv>(), 3);
    // Opens the panel again without closing it. Cells left from the three rewards before must
    // disappear, or the count would stay at 3.
    EndLevel(true, {10001});
    Run(0.1);
    EXPECT_EQ(Rewards<UIResultScoreLv>(), 1);
    // After a defeat, the panel must not show a reward, even if the server sends one.
    EndLevel(false, {10001});
    Run(0.1);
    EXPECT_EQ(Rewards<UIResultScoreLv>(), 0);
    EXPECT_TRUE(In<UIResultScoreLv>("board", "loseObj").ActiveSelf());
    // A defeat gives nothing to double, so the button has to be hidden as well.
    EXPECT_FALSE(Node<UIResultScoreLv>("doubleBtn").ActiveSelf());
}

TEST_F(ResultsTest, SaysAfterADefeatWhatToDoBetterInAllModes) {
    // The pointer only tells the compiler which panel is meant, since the template argument of a
    // lambda is awkward to write at a call. It is never dereferenced, so callers pass null.
    const auto read = []<class Panel>(Panel*) {
        Run(0.1);
        // Texts in a hidden box don't count. A victory therefore gives an empty string, whatever
        // the text nodes still contain.
        const bool isShown = In<Panel>("board", "reasonObj").ActiveInHierarchy();
        std::string texts;
        // Adds a space after each text, even an empty one. This is why the expected string for a
        // defeat without an errand ends with two spaces.
        for (const char* const text : {"TxtReason", "TxtAdvice", "TxtErrand"})
            if (isShown) texts += Reason<Panel>(text) + " ";
        return texts;
    };
    SetItemCount(ItemConfManager::coinID, 0);  // the player can't buy upgrades
    // With neither coins nor chests there is nothing to send the player to, so the errand stays
    // empty in all four panels.
    RemoveChests();
    for (const bool isWin : {false, true}) {
        const std::string expected = isWin ? "" : "输在“太晚了” 往中间划快些  ";
        ResultInfo result;
        result.isHomeWin = isWin;
        result.lostMostBy = LostBy::Late;
        // The level panel and the duel panel read different objects, so both get the same result.
        player.battleLvData->resultInfo = player.battleResultDatas->resultInfo = result;
        UIResultScoreLv::Open();
        EXPECT_EQ(read(static_cast<UIResultScoreLv*>(nullptr)), expected);
        UIResultScore::Open();
        EXPECT_EQ(read(static_cast<UIResultScore*>(nullptr)), expected);
        const ChallengeResult challenge{.isWin = isWin, .lostMostBy = LostBy::Late};
        // The challenge panels are handed their result and don't read it from `player`. The
        // callback holds `challenge` by reference, so it has to run before this pass of the loop
        // ends.
        UIResultScoreTower::Open([&] { UIResultScoreTower::ShowView(challenge); });
        EXPECT_EQ(read(static_cast<UIResultScoreTower*>(nullptr)), expected);
        UIResultPresidentChallenge::Open([&] { UIResultPresidentChallenge::ShowView(challenge); });
        EXPECT_EQ(read(static_cast<UIResultPresidentChallenge*>(nullptr)), expected);
    }
    // The opponent has more power, and the player can buy some. Only in levels, the map names this
    // upgrade after the player has opened the chest.
    constexpr int Chest = 60001;
    player.battleLvData->data->bestLv = 30;
    SetItemCount(Chest, 1);
    SetItemCount(ItemConfManager::coinID, 5000);
    // The loop ended with a victory. The empty result turns it into a defeat again, for which the
    // box with the reason is shown.
    player.battleResultDatas->resultInfo = {};
    player.battleResultDatas->resultInfo.lostMostBy = LostBy::Late;
    UIResultScore::Open();
    EXPECT_EQ(read(static_cast<UIResultScore*>(nullptr)),
              "输在“太晚了” 往中间划快些 去装备页，启程拍升1次 ");
}

// The map shows the same: see LevelsTest.ShowsAfterADefeatWhatWinsAndTheMostUsefulAdvice.
TEST_F(ResultsTest, SaysFirstHowToPlayAndToWeakPlayersAlsoHowToGetStronger) {
    // Without chests, the errands below can only be exercise or earning experience.
    RemoveChests();
    // The ways to win: medium swipes without or with smashes, medium clears, and quick swipes.
    constexpr int Patience = 8, Smashes = 17, Boss = 21, Quick = 29;
    // Builds the counts of a match from a few numbers. Quick and medium swipes go to the slots 1
    // and 2, and those that weren't drops become short clears: `returned(2, 16, 9, 2, 9)` has 2 +
    // 16 - 9 = 9 of them. Smashes are counted separately and don't reduce this number.
    const auto returned = [](int quick, int medium, int drops, int smashes, int missedSmashes) {
        return ReturnCounts{.bySwipeTime = {0, quick, medium, 0},
                            .drops = drops,
                            .smashes = smashes,
                            .missedSmashes = missedSmashes,
                            .shortClears = quick + medium - drops};
    };
    // `none` tells nothing about how the player swiped, while `patient` is someone who has already
    // played as level 8 recommends.
    const ReturnCounts none, patient = returned(0, 20, 0, 0, 0);
    const std::string exhausted = "“体力不足”：累了，球容易飞出界",
                      patience = "别扣，不快不慢往中间划", wait = "光圈快合拢再划",
                      exercise = "去装备页，锻炼9次", earn = "去旧关快速比赛，攒经验",
                      medium = "累了就不快不慢往中间划";
    // The advice comes first and the errand second. When a player already follows the way to win,
    // exercise moves up from the errand to the advice, and the errand becomes empty. Some rows lie
    // on both sides of a limit: on level 8, 16 medium swipes with 2 smashes count as patient, but
    // 15 with 3 smashes don't. On level 17, 4 missed smashes of 10 are accepted and 5 are not.
    // Rows that leave out the last two fields have enough power and 9000 coins.
    const struct {
        int level;
        LostBy lostMostBy;
        ReturnCounts returns;
        std::string reason, advice, errand;
        int missingPower = 0, coins = 9000;
    } cases[] = {
        {Patience, LostBy::SlightlyEarly, none, "“早了一点”", wait, ""},
        {Patience, LostBy::SlightlyEarly, none, "“早了一点”", wait, exercise, 1},
        {Patience, LostBy::Late, none, "“太晚了”", "光圈快合拢就划", earn, 1, 0},
        // Players who have not played as the map recommends win more by that than by an upgrade.
        {Patience, LostBy::Exhausted, none, exhausted, patience, ""},
        {Patience, LostBy::Exhausted, none, exhausted, patience, exercise, 1},
        {Patience, LostBy::Exhausted, patient, exhausted, exercise, ""},
        {Patience, LostBy::Exhausted, patient, exhausted, earn, "", 0, 0},
        {Patience, LostBy::Exhausted, returned(2, 16, 9, 2, 9), exhausted, exercise, ""},
        {Patience, LostBy::Exhausted, returned(2, 15, 0, 3, 0), exhausted, patience, ""},
        {Smashes, LostBy::Exhausted, returned(0, 10, 0, 10, 4), exhausted, exercise, ""},
        {Smashes, LostBy::Exhausted, returned(0, 10, 0, 10, 5), exhausted, "不快不慢，箭头朝下就扣",
         ""},
        {Smashes, LostBy::Exhausted, returned(5, 15, 0, 0, 0), exhausted, "不快不慢，箭头朝下就扣",
         ""},
        {Boss, LostBy::Exhausted, returned(0, 20, 6, 0, 0), exhausted, "不快不慢往中间划高远球",
         ""},
        {Quick, LostBy::Exhausted, none, exhausted, medium, exercise},
        {Quick, LostBy::Exhausted, returned(10, 10, 0, 0, 0), exhausted, medium, exercise},
        {Patience, LostBy::EarlySmash, none, "“扣早了”", patience, ""},
        {Smashes, LostBy::EarlySmash, none, "“扣早了”", "箭头朝下再往下划", ""}};
    player.userData->accountLevel = 10;
    player.battleLvData->data->bestLv = 30;
    for (const auto& [level, lostMostBy, returns, reason, advice, errand, missingPower, coins] :
         cases) {
        BattleLvData& levels = *player.battleLvData;
        levels.curLvId = level;
        // The power is exactly what the level recommends, or one point less. That single point
        // makes the difference between the first two rows, where only the second has an errand.
        player.userData->powerCount = LevelConfManager::Get(level)->RecommendFight - missingPower;
        SetItemCount(ItemConfManager::coinID, coins);
        // Unlike `EndLevel`, this takes the usual way for a result, because the advice also needs
        // the counts of the player's returns.
        levels.TakeResult(
            {.result = MatchResult::Lose, .lostMostBy = lostMostBy, .returns = returns});
        UIResultScoreLv::Open();
        Run(0.1);
        EXPECT_EQ(Reason<UIResultScoreLv>("TxtReason"), "输在" + reason);
        EXPECT_EQ(Reason<UIResultScoreLv>("TxtAdvice"), advice) << reason;
        EXPECT_EQ(Reason<UIResultScoreLv>("TxtErrand"), errand) << reason;
        UIResultScoreLv::Close();
    }
}

// Each player obeys what they read after the defeat before.
TEST_F(ResultsTest, NeverAdvisesTheOppositeOfEarlierAdvice) {
    RemoveChests();
    using enum LostBy;
    // Each of these players returns in one manner. `straight` differs from `medium` only by two
    // shots lost aside, and `fullLength` only by its clears, 15 long and 5 short, so a different
    // advice must come from these fields.
    const ReturnCounts medium{.bySwipeTime = {0, 0, 20, 0}}, quick{.bySwipeTime = {0, 20, 0, 0}},
        smashes{.bySwipeTime = {0, 0, 10, 0}, .smashes = 10},
        straight{.bySwipeTime = {0, 0, 20, 0}, .lostAside = 2},
        fullLength{.bySwipeTime = {0, 0, 20, 0}, .longClears = 15, .shortClears = 5};
    const std::string patience = "别扣，不快不慢往中间划", shorter = "划短一点，别变成吊球",
                      exercise = "去装备页，锻炼9次", inTime = "光圈快合拢就划",
                      quickly = "别扣，往中间划快些", whenTired = "累了就不快不慢往中间划";
    // `reason` is just the start of the text, since the one for exhaustion goes on with an
    // explanation.
    struct Defeat {
        ReturnCounts returns;
        LostBy mostBy;
        std::string reason, advice;
    };
    // Each entry is one player: a level and the defeats there in order. The returns of a defeat
    // follow the advice of the one before. The last player shows why the order matters: a second
    // late defeat with medium swipes changes the advice to quick ones, and a defeat by early
    // smashes doesn't change it back. Exhaustion then leads to exercise, because slower swipes
    // would contradict this. After a defeat by being too early, the same exhaustion leads to
    // patience again.
    const std::pair<int, std::vector<Defeat>> players[] = {
        {8, {{smashes, Aside, "打偏了", patience}, {medium, Exhausted, "体力不足", exercise}}},
        {12, {{quick, Exhausted, "体力不足", patience}, {medium, Late, "太晚了", inTime}}},
        {14,
         {{quick, Exhausted, "体力不足", "不快不慢往中间划高远球"},
          {medium, SlightlyEarly, "早了一点", "光圈快合拢再划"}}},
        {26, {{straight, Exhausted, "体力不足", patience}}},
        {26,
         {{fullLength, Exhausted, "体力不足", shorter},
          {medium, Exhausted, "体力不足", exercise}}},  // still shorter swipes would be drops
        {29,
         {{quick, Exhausted, "体力不足", whenTired}, {medium, Exhausted, "体力不足", whenTired}}},
        {29,
         {{medium, Late, "太晚了", "光圈一合拢就划"},
          {quick, SlightlyEarly, "早了一点", "光圈合拢了，再快速划"}}},
        // This player is always late, so only quick swipes help. Smashes still don't.
        {8,
         {{medium, Late, "太晚了", inTime},
          {medium, Late, "太晚了", quickly},
          {smashes, EarlySmash, "扣早了", quickly},
          {quick, Exhausted, "体力不足", exercise},
          {quick, Late, "太晚了", inTime},
          {quick, Early, "太早了", "光圈快合拢再划"},  // no longer late
          {quick, Exhausted, "体力不足", patience}}},
    };
    player.userData->accountLevel = 20;  // much exercise is allowed
    player.battleLvData->data->bestLv = 30;
    SetItemCount(ItemConfManager::coinID, 100000);
    for (const auto& [level, defeats] : players) {
        BattleLvData& levels = *player.battleLvData;
        levels.curLvId = level;
        // One object takes the results of all players. Without a victory between them, the two
        // players on level 26, or those on level 29, would look like one player with more defeats.
        levels.TakeResult({.result = MatchResult::Win});
        // Nobody lacks power here, so exercise appears as advice because of how the player has
        // played, not because they are too weak.
        player.userData->powerCount = LevelConfManager::Get(level)->RecommendFight;
        for (const Defeat& defeat : defeats) {
            levels.TakeResult({.result = MatchResult::Lose,
                               .lostMostBy = defeat.mostBy,
                               .returns = defeat.returns});
            UIResultScoreLv::Open();
            Run(0.1);
            EXPECT_THAT(Reason<UIResultScoreLv>("TxtReason"),
                        testing::StartsWith("输在“" + defeat.reason));
            // The message computes the number of the defeat from its address. This works only
            // while `defeat` is a reference into the vector; a copy would give a meaningless
            // number.
            EXPECT_EQ(Reason<UIResultScoreLv>("TxtAdvice"), defeat.advice)
                << "level " << level << ", defeat " << &defeat - defeats.data() + 1;
            UIResultScoreLv::Close();
        }
    }
}

TEST_F(ResultsTest, HidesTheFirstGiftOnlyForTheRestOfTheDay) {
    ItemHelper::SetFirstGiftTodayToggle(true);
    EXPECT_TRUE(ItemHelper::IsFirstGiftTodayToggle());
    const char* const key = "FirstGiftTodayToggle";
    // Moves the stored time back by one day, which has the same effect as waiting until tomorrow
    // but leaves the clock alone.
    engine::Preferences::SetInt(key, engine::Preferences::GetInt(key) - TimeUtil::OneDay);
    EXPECT_FALSE(ItemHelper::IsFirstGiftTodayToggle());
}

// The first tap on the button shows the new equipment and leaves the results open behind it. The
// second tap confirms them, and then the unlocked features appear. Only after that panel is closed
// does the player get back to the choice of levels.
TEST_F(ResultsTest, StaysOpenUntilNewEquipmentIsShown) {
    const Configs::ItemConf* const piece =
        ItemsData::FindItem(Configs::SysItemType::EquipFragment, 30002);
    // Stops the test here if the item doesn't exist, because the next line dereferences the
    // pointer.
    ASSERT_TRUE(piece);
    EndLevel(true, {piece->Id});
    Run(0.3);
    Tap<UIResultScoreLv>("confirmBtn");
    EXPECT_TRUE(UIResultScoreLv::IsOpen());
    Run(3);
    UIEquipObtain::Close();
    EXPECT_FALSE(UIFuncUnlock::IsOpen()) << "not before the result is confirmed";
    Tap<UIResultScoreLv>("confirmBtn");
    Run(0.5);
    Tap<UIFuncUnlock>("bgClose");  // closes the panel that shows the unlocked features
    EXPECT_FALSE(UIResultScoreLv::IsOpen());
    Run(1);
    EXPECT_TRUE(UISelectLv::IsOpen());
    // The flag must be reset at the end of this sequence, or it would still be set for the next
    // result.
    EXPECT_FALSE(player.battleLvData->CloseResult);
}

// The stored score is the one after the duel, so the tier before it follows from the score minus
// the change: 110 - 20 = 90 is still 青铜1, and 95 + 7 = 102 was already 青铜2. The animation depends
// on the tier and not on the points. That is why 20 points more, from 2620 to 2640, still play the
// clip for no change.
TEST_F(ResultsTest, ShowsTheTierBeforeAndAfterADuel) {
    struct Case {
        int score, change;
        std::string before, after, clip, amount;
    };
    const Case cases[] = {{110, 20, "青铜1", "青铜2", "tx_rankInfo_up", "+20"},
                          {95, -7, "青铜2", "青铜1", "tx_rankInfo_down", "-7"},
                          {95, 0, "青铜1", "青铜1", "tx_rankInfo_keep", " 0"},
                          {2640, 20, "传奇2", "传奇2", "tx_rankInfo_keep", "+20"}};
    for (const Case& duel : cases) {
        ResultInfo& result = player.battleResultDatas->resultInfo;
        // Clears what the case before has left, since the cases share this object.
        result = {};
        result.rankScore = duel.score;
        result.rankScoreChange = duel.change;
        UIResultScore::Open();
        Run(0.2);
        EXPECT_EQ(TextIn<UIResultScore>("selfRankInfo", "rankText"), duel.before);
        const auto isShown = [](const char* mark) {
            return In<UIResultScore>("selfRankInfo", mark).ActiveSelf();
        };
        // The panel shows the sign as an image and not as text. Joining both into one string also
        // proves that a change of 0 shows neither image.
        EXPECT_EQ((isShown("addResourceImage") ? "+" : "") +
                      std::string(isShown("reduceResourceImage") ? "-" : "") +
                      TextIn<UIResultScore>("selfRankInfo", "addResourceText"),
                  duel.amount);
        // The player can't leave before the animation has ended. At this early moment the old tier
        // is visible, and 1.6 seconds later the new one.
        EXPECT_FALSE(Node<UIResultScore>("continueBtn").ActiveSelf());
        Run(1.6);
        EXPECT_EQ(TextIn<UIResultScore>("selfRankInfo", "rankText"), duel.after);
        EXPECT_EQ(TextIn<UIResultScore>("selfRankInfo", "resourceText"),
                  fmt::format("({})", duel.score));
        EXPECT_EQ(
            In<UIResultScore>("selfRankInfo", "animator").Get<engine::Animator>()->CurrentState(),
            duel.clip);
        EXPECT_TRUE(Node<UIResultScore>("continueBtn").ActiveSelf());
    }
}

TEST_F(ResultsTest, ContinuesAutomaticallyAfterAnAutomaticDuel) {
    // With this flag nobody has to tap: the panel closes by itself within a second. The flag must
    // be cleared then, or later duels would also count as automatic.
    player.battleLvData->isAutoEnterBattle = true;
    UIResultScore::Open();
    Run(1);
    EXPECT_FALSE(UIResultScore::IsOpen());
    EXPECT_TRUE(UIBottomMenu::IsOpen());
    EXPECT_FALSE(player.battleLvData->isAutoEnterBattle);
}

TEST_F(ResultsTest, MultipliersAddAShareOfThePointsListedAbove) {
    // Each entry has an ID and, at its end, a count: one victory, five points, one bonus for no
    // mistakes, and an entry with the count 0, which is not shown.
    player.battleResultDatas->resultInfo.recordList = {{1, 0, 1}, {2, 0, 5}, {6, 0, 1}, {3, 0, 0}};
    UIResultScoreDesc::Open();
    Run(0.5);
    std::string points;
    // The list has other texts too, so this picks the points by the name of their node. Rows that
    // aren't in use are skipped because they are inactive.
    for (const auto* text : Node<UIResultScoreDesc>("parent").GetAllInChildren<engine::Text>())
        if (text->Object().Name() == "dataText" && text->Object().ActiveInHierarchy())
            points += text->text + " ";
    // The victory gives 100, and five points give 10 each. The bonus is a fifth of the 150 listed
    // so far, so 30. It would be different if its entry came earlier.
    EXPECT_EQ(points, "+ 100 + 50 + 30 ");
}

TEST_F(ResultsTest, ChallengeResultsReturnToTheirPages) {
    UIResultScoreTower::Open([] {
        UIResultScoreTower::ShowView(
            ChallengeResult{.isWin = true,
                            .isShowScore = false,
                            .reward = {{.rewardId = 10001, .rewardCount = 5}},
                            .lesson = "吊球"});
    });
    Run(0.5);
    // Floor 5 of the tower is a lesson, which has no score.
    EXPECT_FALSE(In<UIResultScoreTower>("board", "scores").ActiveSelf());
    // The result only has the name of the lesson; the panel adds that it is passed.
    EXPECT_EQ(In<UIResultScoreTower>("board", "TxtLesson").Get<engine::Text>()->text, "吊球过关");
    EXPECT_EQ(Rewards<UIResultScoreTower>(), 1);
    Tap<UIResultScoreTower>("confirmBtn");
    Run(1);
    EXPECT_TRUE(UIInfinite::IsOpen());

    // Opens the panel with the given rewards and returns whether it shows the large picture of a
    // title. The inner lambda copies the rewards, so they remain valid whenever the callback runs.
    const auto showPresident = [](std::vector<RewardItem> reward) {
        UIResultPresidentChallenge::Open([reward] {
            UIResultPresidentChallenge::ShowView(ChallengeResult{true, 5, 1, true, reward});
        });
        Run(0.5);
        return Node<UIResultPresidentChallenge>("titleRewardObj").ActiveSelf();
    };
    const RewardItem title{.rewardId = 63002, .rewardCount = 1};
    // A title that is the only reward gets the large picture and no cell. Together with another
    // reward it becomes an ordinary cell, so there are two cells and no picture.
    EXPECT_TRUE(showPresident({title}));
    EXPECT_EQ(Rewards<UIResultPresidentChallenge>(), 0);
    EXPECT_FALSE(showPresident({title, {.rewardId = 10001, .rewardCount = 5}}));
    EXPECT_EQ(Rewards<UIResultPresidentChallenge>(), 2);
    Tap<UIResultPresidentChallenge>("confirmBtn");
    Run(1);
    EXPECT_TRUE(UISelectLv::IsOpen());
}

TEST_F(ResultsTest, PowerChangesDoNotCoverTheScore) {
    UIResultScoreTower::Open([] {
        UIResultScoreTower::ShowView(ChallengeResult{true, 5, 1, true, {}});
    });
    Run(0.5);
    UIPowerChangeTip::Open([] { UIPowerChangeTip::ShowUp(1000, 250); });
    Run(0.3);
    // The two nodes belong to different panels, so their positions can only be compared on the
    // screen.
    const auto areaOf = [](engine::SceneObject& node) {
        return engine::Rectangle::Of(node)->ScreenRect();
    };
    EXPECT_LT(areaOf(Node<UIPowerChangeTip>("content")).Top(),
              areaOf(In<UIResultScoreTower>("board", "scores")).y);
}

TEST_F(ResultsTest, DrillResultFillsAThirdOfTheBarForEachStar) {
    SpecialtyHelper::Instance().spacialtyId = 1001;  // this drill gives stars for 2, 4 and 6 hits
    // The bar shows the hits divided by 6, and every second hit gives a star: 3 hits fill half of
    // it and give one star. More than 6 hits change nothing, so 9 give the same as 6.
    for (const auto& [hits, bar, stars] : std::vector<std::tuple<int, float, int>>{
             {0, 0, 0}, {1, 1 / 6.0f, 0}, {3, 0.5f, 1}, {5, 5 / 6.0f, 2}, {6, 1, 3}, {9, 1, 3}}) {
        SpecialtyHelper::Instance().hitNum = hits;
        UISpecializedTrainingResult::Open();
        Run(2);
        EXPECT_NEAR(Node<UISpecializedTrainingResult>("ProgressImg").Get<engine::Slider>()->Value(),
                    bar, 0.001f);
        int lit = 0;
        for (auto& star : Node<UISpecializedTrainingResult>("stars").Children())
            lit += star->Find("litImg")->ActiveSelf();
        EXPECT_EQ(lit, stars);
        EXPECT_EQ(Node<UISpecializedTrainingResult>("winObj").ActiveSelf(), stars > 0);
        // A reward that the player missed stays in the list under a mask, so those without a mask
        // are counted. With 3 hits, these are one for the star and two basic ones.
        int earned = 0;
        for (auto& reward : Node<UISpecializedTrainingResult>("rewardItems").Children())
            earned += !reward->Find("cell/maskGO")->ActiveSelf();
        EXPECT_EQ(earned, stars + (hits >= 2 ? 2 : 0)) << "the basic reward has two items";
        EXPECT_EQ(Text<UISpecializedTrainingResult>("HitNumText"),
                  fmt::format("扣杀球数：{}", hits));
    }
    // In the drill above, the basic reward and the first star need the same number of hits. This
    // one separates them: 2 hits give no star but must still count as a success.
    SpecialtyHelper::Instance().spacialtyId = 1002;  // gives a reward for 2 hits, a star for 5
    SpecialtyHelper::Instance().hitNum = 2;
    UISpecializedTrainingResult::Open();
    Run(0.5);
    EXPECT_TRUE(Node<UISpecializedTrainingResult>("winObj").ActiveSelf());
}

// Smashes from the corners fly out most often.
TEST(DefeatTextsTest, AdvisesAgainstSmashesAfterShotsAsideOnlyIfTheHintDoes) {
    // This hint already advises against smashes, so it fits a player whose shots go aside and is
    // passed on. A hint that recommends smashes, or none at all, is replaced by advice to aim at
    // the middle.
    const char* const patient = "别扣，不快不慢往中间划";
    EXPECT_EQ(DefeatTextsFor(LostBy::Aside, "", patient).advice, patient);
    // Without the cast, the list would have two different types and wouldn't compile.
    for (const char* const hint : {"不快不慢，箭头朝下就扣", static_cast<const char*>(nullptr)})
        EXPECT_EQ(DefeatTextsFor(LostBy::Aside, "", hint).advice, "每一拍都打到对面中间");
}

TEST_F(ResultsTest, DrillWithoutARewardShowsWhyAndWhatHelps) {
    SpecialtyHelper& drills = SpecialtyHelper::Instance();
    // The box needs both a missed reward and a known reason. One hit is still too few for drill
    // 1001, while two give the reward and hide the box. For shots aside, the advice also depends
    // on the drill, as 1001 and 2001 show.
    const struct {
        int drill, hits;
        LostBy reason;
        const char *mistake, *advice;
    } cases[] = {{1001, 0, LostBy::Late, "差在“太晚了”", "光圈快合拢就划"},
                 {1001, 1, LostBy::Aside, "差在“没进亮区”", "顺着箭头往下划"},
                 {2001, 0, LostBy::Aside, "差在“没进亮区”", "对准亮区划"},
                 {1001, 2, LostBy::Late, nullptr, nullptr},
                 {1001, 0, LostBy::Nothing, nullptr, nullptr}};
    for (const auto& [drill, hits, reason, mistake, advice] : cases) {
        drills.spacialtyId = drill;
        drills.hitNum = hits;
        drills.missedMostBy = reason;
        UISpecializedTrainingResult::Open();
        Run(0.5);
        ASSERT_EQ(Node<UISpecializedTrainingResult>("reasonObj").ActiveSelf(), mistake != nullptr);
        // Cases without a box have null instead of texts, and a string must not be compared with
        // null.
        if (!mistake) continue;
        const auto& box = Node<UISpecializedTrainingResult>("reasonObj");
        EXPECT_EQ(Reason(box, "TxtReason"), mistake);
        EXPECT_EQ(Reason(box, "TxtAdvice"), advice);
    }
}

}  // namespace
