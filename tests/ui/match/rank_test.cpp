/*
 * Plays through the trophy road, the leaderboards, the rewards and the panels after a duel as a
 * player would, with taps on panels and a simulated server that can refuse a request or leave it
 * unanswered. Trophies come from duels won in the fixture, so a test that needs them wins duels
 * before it opens the rank page. After an action, Run lets time pass, and the result is then read
 * from scene nodes, from player data or from the list of requests sent. Shared state is the player
 * data, the server with its simulated faults, and the call log.
 */
#include <map>
#include <set>

#include "common/share.common.pb.h"
#include "config/tables/score_reward.h"
#include "core/events/rank_events.h"
#include "core/utils/input_utils.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/match_starter.h"
#include "data/match/rank_data.h"
#include "engine/tasks/clock.h"
#include "gameserver/rank.h"
#include "gameserver/rank.pb.h"
#include "support/lobby_test.h"
#include "ui/match/rank/rank_road.h"
#include "ui/match/rank/rank_rows.h"
#include "ui/match/rank/tier_name.h"
#include "ui/match/results/after_duel.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/widgets/ui_rank_title_item.h"

namespace {

using namespace CommonProtocol::Commonshare;

// The fixture is also the match starter, so starting a duel writes to the call log instead of
// loading a match.
class RankTest : public LobbyTest, public MatchStarter {
  protected:
    RankTest() {
        MatchStarter::Use(this);
        // Prevents panels for new features.
        UIFuncUnlock::ShowNewFeatures.Use([] { return false; });
    }
    // Unregisters the fixture, because the registered pointer would otherwise outlive the object.
    ~RankTest() override { MatchStarter::Use(nullptr); }
    void PreloadGame() override { callLog += "prepared "; }
    void StartGame() override { callLog += "started "; }

    // Lets the player win duels. Each victory gives 20 trophies.
    void WinDuels(int count) {
        for (; count > 0; --count) {
            // Sends the request directly, without the rank page, so these duels add nothing to the
            // call log. The server has to answer before the result is reported.
            const engine::Task<bool> start = player.userData->StartBattleReq(2);
            server->Answer();
            player.battleResultDatas->SendFinishInfo({.result = MatchResult::Win});
            Run(0.1);
        }
        // Closes what the duels opened, so that the next page is tested without a result panel
        // over it.
        UIResultScore::Close();
        UIFuncUnlock::Close();  // opens once for the level that the account already has
    }
    void OpenRank() {
        // The page opens from the callback, that is, once the data has arrived. The requests made
        // on the way are then discarded, so that a test sees just those that it causes itself.
        ranks.GetRankBeyond([] { UIRank::Open(); });
        Run(1);
        TakeRequests();
    }
    // Collects the parts below a list node of an open panel. Callers check activity or alpha
    // themselves where hidden rows would spoil the result. The word "template" is needed because
    // the type of Node depends on a template parameter.
    template <class Part, class Panel>
    static std::vector<Part*> Shown(const char* list) {
        return Node<Panel>(list).template GetAllInChildren<Part>();
    }
    // A missing node gives "?", which makes a comparison fail with a readable message instead of
    // dereferencing null.
    static std::string TextOf(engine::SceneObject& object, const char* name) {
        const auto* const node = object.Find(name);
        return node ? node->Get<engine::Text>()->text : "?";
    }

    // The same object as player.rankData, which some tests use directly.
    RankData& ranks = *player.rankData;
};

// The refusal comes first: the request is sent, but the rank page stays and no match panel opens.
// The same tap then succeeds once the fault is removed.
TEST_F(RankTest, StartsADuelOnlyIfTheServerAccepts) {
    WinDuels(1);
    OpenRank();
    SimulateFaults("code 102 for StartBattleReq");
    Tap<UIRank>("startBtn");
    EXPECT_EQ(TakeRequests(), "StartBattleReq ");
    EXPECT_TRUE(UIRank::IsOpen());
    EXPECT_FALSE(UIMatchGame::IsOpen());
    SimulateFaults("");
    Tap<UIRank>("startBtn");
    EXPECT_TRUE(UIMatchGame::IsOpen());
    EXPECT_FALSE(UIRank::IsOpen());
    Run(12);
    // The exact text shows that preparation comes before the start and that each happens once.
    EXPECT_EQ(callLog, "prepared started ");
}

TEST_F(RankTest, TrophyRoadMarksThePlayerAndClaimsRewards) {
    WinDuels(6);  // 120 trophies; there are rewards at 20, 50, 100, 150, 200 and so on
    OpenRank();
    EXPECT_EQ(Text<UIRank>("curScore"), "120");
    int markers = 0;
    // The marker belongs to the row of the next milestone. With 120 trophies that is 150, and the
    // bar covers the way from 100 to 150, so it is filled to (120 - 100) / (150 - 100) = 0.4.
    for (auto* row : Shown<UIRankRoadItem, UIRank>("ScrollView")) {
        const auto* const marker = row->Object().Find("scoreProgress/fill/bei");
        if (!marker || !marker->ActiveInHierarchy()) continue;
        ++markers;
        EXPECT_EQ(TextOf(row->Object(), "milestone/score"), "150");
        EXPECT_NEAR(row->Object().Find("scoreProgress")->Get<engine::Slider>()->NormalizedValue(),
                    0.4f, 0.001f);
    }
    // Rows without an active marker were skipped, so this is what fails if the marker is missing
    // or appears twice.
    EXPECT_EQ(markers, 1);

    Tap<UIRank>("cliamAllBtn");
    EXPECT_EQ(TakeRequests(), "ClaimAllRankRewardReq ");
    // The third reward, at 100 trophies, is within reach of 120. The fourth, at 150, is not and
    // must stay unclaimed.
    EXPECT_TRUE(ranks.IsRankIdReceived(3));
    EXPECT_FALSE(ranks.IsRankIdReceived(4));
    EXPECT_FALSE(Node<UIRank>("cliamAllBtn").ActiveSelf());

    // Taps each confirm button that is still visible, at its place on the screen. None of these
    // taps may send a request, and the count makes sure that something was tapped at all.
    int claimed = 0;
    for (auto* button : Shown<engine::Button, UIRank>("ScrollView")) {
        if (button->Object().Name() != "confirmBtn" || !button->Object().ActiveInHierarchy())
            continue;
        ++claimed;
        engine::Input::Tap(engine::Rectangle::Of(button->Object())->ScreenRect().Center());
        Run(0.1);
    }
    EXPECT_GT(claimed, 0);
    EXPECT_EQ(TakeRequests(), "") << "the rewards are already claimed";
}

TEST_F(RankTest, TitleForTheBestPlayerOfTheNationHasNoText) {
    UIRankRewardList::Open();
    Run(1);
    std::vector<std::string> texts;
    for (auto* title : Shown<UIRankTitleItem, UIRankRewardList>("SVCountry")) {
        // Skips inactive titles, which would otherwise add entries to the list. An active title
        // whose text node is switched off is recorded as an empty string.
        if (!title->Object().ActiveInHierarchy()) continue;
        const engine::SceneObject& text = *title->FindNode("titleText");
        texts.push_back(text.ActiveSelf() ? text.Get<engine::Text>()->text : "");
    }
    EXPECT_EQ(texts, (std::vector<std::string>{"", "全国第2-3"}));
}

TEST_F(RankTest, FindsTheNextMilestone) {
    RankRoad road;
    std::vector<Configs::ScoreReward> rows(4);
    for (int i = 0; i < 4; ++i) {
        // The rows run from the highest score to the lowest: 400, 300, 200, 100. The vector has
        // its full size beforehand, so the pointers to its elements stay valid.
        rows[i].Score = 400 - 100 * i;
        road.rewardCfgList.push_back(&rows[i]);
    }
    // The target is the lowest milestone above the score. A score equal to a milestone has passed
    // it: 99 aims at 100 (index 3), but 100 aims at 200 (index 2). From 400 on nothing is higher,
    // and the result stays at index 0.
    const std::pair<int, int> cases[] = {{0, 3}, {99, 3}, {100, 2}, {250, 1}, {400, 0}, {999, 0}};
    for (const auto& [score, target] : cases) EXPECT_EQ(road.TargetIndex(score), target) << score;
}

TEST_F(RankTest, ShowsEveryPlaceOfALongLeaderboardOnce) {
    UIRankingList::Open();
    Run(1);
    UIGridLayout& list = *Node<UIRankingList>("RankListSV").Get<UIGridLayout>();
    std::set<int> seen;
    const int total = ranks.GetRankTypeData(RANK_CUPS).total;
    EXPECT_GE(total, 1000);
    // Moves by three rows at a time, so neighbouring views overlap as long as more than three rows
    // fit. That is why duplicates are checked within one view and the places of all views are
    // merged in another set.
    for (int first = 0; first < total; first += 3) {
        list.Goto(first, 0);
        Run(0.1);
        std::set<int> now;
        for (auto* row : Shown<UIRankListItem, UIRankingList>("RankListSV")) {
            // Rows with alpha 0 show no place yet, so their text must not be read.
            if (row->Object().Find("canvasGroup")->Get<engine::CanvasGroup>()->alpha == 0) continue;
            const int place = std::stoi(TextOf(row->Object(), "canvasGroup/rankIndexText"));
            EXPECT_TRUE(now.insert(place).second) << place;
        }
        seen.insert(now.begin(), now.end());
    }
    // Together with the lowest and highest place, the count proves that there is no gap: with a
    // total of 1000, the places 4 to 1000 are 997 different numbers.
    EXPECT_EQ(std::ssize(seen), total - 3);  // the first three players are shown above the list
    EXPECT_EQ(*seen.begin(), 4);
    EXPECT_EQ(*seen.rbegin(), total);
}

TEST_F(RankTest, LoadsRowsOnTheBorderOfTwoPages) {
    OpenRank();
    // The same button switches the page to the leaderboard and, at the end of the test, back. The
    // start button is visible just in the first state.
    Tap<UIRank>("BtnRankList");
    EXPECT_FALSE(Node<UIRank>("startBtn").ActiveSelf());
    // Scrolls to rows that the server sends in two separate pages.
    Node<UIRank>("RankListSV").Get<UIGridLayout>()->Goto(504, 0);
    Run(0.2);
    const auto rows = Shown<UIRankListItem, UIRank>("RankListSV");
    // Keeps the loop below from passing on an empty or nearly empty list.
    EXPECT_GE(rows.size(), 6u);
    for (auto* row : rows)
        EXPECT_EQ(row->Object().Find("canvasGroup")->Get<engine::CanvasGroup>()->alpha, 1);
    Tap<UIRank>("BtnRankList");
    EXPECT_TRUE(Node<UIRank>("startBtn").ActiveSelf());
}

TEST_F(RankTest, LeaderboardReplacesTheLobbyUntilClosed) {
    player.battleLvData->data->bestLv = 20;
    player.battleLvData->data->curLv = 20;
    // The bottom menu has to be open beforehand, as the test checks that it disappears with the
    // lobby and comes back with it.
    UIBottomMenu::Open();
    Run(1);
    Tap<UIMain>("btnRank");
    EXPECT_TRUE(UIRankingList::IsOpen());
    EXPECT_FALSE(UIMain::IsOpen() || UIBottomMenu::IsOpen());
    Tap<UIRankingList>("BackBtn");
    EXPECT_TRUE(UIMain::IsOpen() && UIBottomMenu::IsOpen());
    EXPECT_FALSE(UIRankingList::IsOpen());
}

// Each day, the other players have more trophies.
TEST_F(RankTest, ReloadsTheLeaderboardOnANewDayWithoutScrolling) {
    UIRankingList::Open();
    Run(1);
    const std::string left = Text<UIRankingList>("weekTime");
    // Overwrites the time left, so that the check after the new day can tell a refreshed text from
    // one that was never touched.
    Node<UIRankingList>("weekTime").Get<engine::Text>()->text = "0天0小时";
    Node<UIRankingList>("RankListSV").Get<UIGridLayout>()->Goto(500, 0);
    Run(1.5);
    // Maps each visible place to its score. The first place is not a row of the list, so it is
    // read from its own item. Rows that are not fully visible are left out.
    const auto scores = [] {
        auto* const best = Node<UIRankingList>("first").Get<UIRankTopItem>();
        std::map<std::string, int> scores = {
            {"1", std::stoi(best->FindNode("scoreText")->Get<engine::Text>()->text)}};
        for (auto* row : Shown<UIRankListItem, UIRankingList>("RankListSV"))
            if (row->Object().Find("canvasGroup")->Get<engine::CanvasGroup>()->alpha == 1)
                scores[row->FindNode("rankIndexText")->Get<engine::Text>()->text] =
                    std::stoi(row->FindNode("scoreText")->Get<engine::Text>()->text);
        return scores;
    };
    const auto yesterday = scores();
    EXPECT_GT(yesterday.size(), 5u);
    // No scrolling follows, so the same places must still be visible, each with a higher score
    // than before.
    BeginDay();
    Run(1.5);
    const auto today = scores();
    EXPECT_EQ(today.size(), yesterday.size());
    for (const auto& [place, score] : yesterday) {
        ASSERT_TRUE(today.contains(place)) << place;
        EXPECT_GT(today.at(place), score) << place;
    }
    EXPECT_EQ(Text<UIRankingList>("weekTime"), left);

    const std::string season = Text<UIRankingList>("countryTime");
    // From here on the list is switched to the province, and the season text is the one that is
    // watched.
    Dispatch(EventsDef::ON_RANK_LIST_LOCATION_TYPE_SELECT, RankListLocationType::Province);
    Run(0.5);
    BeginDay(0.2);
    EXPECT_EQ(Text<UIRankingList>("countryTime"), season) << "it stays until the new one arrives";
    // Emptying the text shows that the answer really writes it again, since the new value equals
    // the old one.
    Node<UIRankingList>("countryTime").Get<engine::Text>()->text = "";
    Run(0.5);
    EXPECT_EQ(Text<UIRankingList>("countryTime"), season);
}

TEST_F(RankTest, TheTimeLeftOfALeaderboardGoesOnWhileThePageIsOpen) {
    UIRankingList::Open();
    Run(1);
    // The reset time is in seconds, the clock in milliseconds. It is set to two hours ahead while
    // the page is already open; 1.5 seconds later slightly less than two hours remain, which is
    // shown as 0 days and 1 hour.
    player.rankData->allRankData.CountryRankData.resetTime =
        engine::Clock::UtcMilliseconds() / 1000 + 2 * 3600;
    Run(1.5);
    EXPECT_TRUE(Text<UIRankingList>("countryTime").ends_with("：0天1小时"));
}

TEST_F(RankTest, RankPageComparesThePlayerWithTodaysScores) {
    WinDuels(6);
    OpenRank();
    Tap<UIRank>("BtnRankList");
    // Reads the first milestone and the first leaderboard row. Both depend on the scores of other
    // players, so both must change when the day does, without another tap.
    const auto shown = [] {
        auto* const milestone = Shown<UIRankRoadItem, UIRank>("ScrollView").front();
        auto* const row = Shown<UIRankListItem, UIRank>("RankListSV").front();
        return std::pair(milestone->FindNode("content")->Get<engine::Text>()->text,
                         row->FindNode("scoreText")->Get<engine::Text>()->text);
    };
    const auto [beyond, score] = shown();
    BeginDay();
    EXPECT_NE(shown().first, beyond);
    EXPECT_NE(shown().second, score);
}

TEST_F(RankTest, ShowsRankChangesOnlyForThePlayer) {
    UIRankingList::Open();
    Run(1);
    UIRankListItem& row = *Node<UIRankingList>("RankingListMe").Get<UIRankListItem>();
    RankItem item;
    item.set_name("6Zi/5p2w");
    // Fills the row with one rank and returns the place, followed by the change if that is
    // visible. Going from 5 to 8 is a fall by 3, and from 8 to 5 a rise by 3.
    const auto showRank = [&](std::int64_t pid, int rank, int before) {
        item.set_pid(pid);
        item.set_rank(rank);
        item.set_oldrank(before);
        row.ShowData(item, RANK_CUPS);
        const auto* const change = row.Object().Find("canvasGroup/who/compareText");
        return TextOf(row.Object(), "canvasGroup/rankIndexText") +
               (change->ActiveSelf() ? change->Get<engine::Text>()->text : "");
    };
    const std::int64_t self = player.userData->pid;
    EXPECT_EQ(showRank(self, 8, 5), "8较昨天下降3名");
    EXPECT_EQ(showRank(self, 5, 8), "5较昨天上升3名");
    EXPECT_EQ(showRank(self, 5, 5), "5");
    // Rank 0 means no place on the list, so "999+" appears without a change, although an old rank
    // is given.
    EXPECT_EQ(showRank(self, 0, 5), "999+");
    // The rank changes here too, but the item belongs to another player, so the change stays
    // hidden.
    EXPECT_EQ(showRank(self + 1, 5, 8), "5");
    EXPECT_EQ(TextOf(row.Object(), "canvasGroup/who/playerName"), "阿杰");
    item.set_name("%%");  // the name of another player may contain invalid characters
    showRank(self + 1, 5, 8);
    EXPECT_EQ(TextOf(row.Object(), "canvasGroup/who/playerName"), "");
}

TEST_F(RankTest, AsksOnceWhetherToChangeRegion) {
    // The stored region differs from the one that the server reports, which is what makes the
    // question appear.
    player.userData->regionData->set_province("上海市");
    player.userData->regionData->set_city("上海市");
    UIRankingList::Open();
    Run(1);
    ASSERT_TRUE(uichangetips::IsOpen());
    EXPECT_EQ(Text<uichangetips>("Tips"),
              "检测到您的地区变更至【浙江省】【杭州市】是否变更至此地区？");
    TakeRequests();
    // If the server refuses the change, the question stays open and the player can still decline.
    SimulateFaults("code 102 for ChangeRegionReq");
    Tap<uichangetips>("submitBtn");
    EXPECT_TRUE(uichangetips::IsOpen());
    SimulateFaults("");
    Tap<uichangetips>("ContinueBtn");
    EXPECT_FALSE(uichangetips::IsOpen());
    EXPECT_EQ(player.userData->regionData->city(), "上海市");
    // Scrolling far down loads more of the list. That must not bring the question back after it
    // was declined.
    Node<UIRankingList>("RankListSV").Get<UIGridLayout>()->Goto(500, 0);
    Run(1);
    EXPECT_FALSE(uichangetips::IsOpen());
}

TEST_F(RankTest, HasRoomForTheLongestRegionNames) {
    player.userData->regionData->set_province("新疆维吾尔自治区");
    player.userData->regionData->set_city("克孜勒苏柯尔克孜自治州");
    UIRankingList::Open();
    UIRankRewardList::Open();
    Run(1);
    // Gathers texts from both panels, so both have to be open at this point.
    auto texts = Shown<engine::Text, UIRankingList>("CountryType");
    for (const char* list : {"SVProvince", "SVCity"})
        std::ranges::copy(Shown<engine::Text, UIRankRewardList>(list), std::back_inserter(texts));
    int regions = 0;
    for (engine::Text* const text : texts) {
        EXPECT_TRUE(text->Fits()) << text->text;
        // Adds 1 for each text that begins with the city. The count shows that the long name
        // really arrived in the texts whose fit was checked.
        regions += text->text.starts_with("克孜勒苏");
    }
    EXPECT_EQ(regions, 4)
        << "a tab, a heading, and the titles for the first and for the next places";
}

TEST_F(RankTest, OpensTheRankPageDespiteARunningRequest) {
    WinDuels(1);
    // Leaves the first request unanswered, so it is still running when the way back from the duel
    // needs the same data. The page may open only after the late answer.
    SimulateFaults("silent for GetRankRewardRecordReq");
    player.rankData->OnlyGetRankBeyond();
    ContinueAfterDuel();
    Run(1);
    EXPECT_FALSE(UIRank::IsOpen());
    // The fault is removed before the late answer is delivered, so that requests which follow from
    // it are answered normally.
    SimulateFaults("");
    server->Notify(Rank::GetRankRewardRecordRsp());
    Run(1);
    EXPECT_TRUE(UIRank::IsOpen());
}

TEST_F(RankTest, OpensTheLeaderboardDespiteARunningRequest) {
    OpenRank();
    SimulateFaults("silent for GetRankListReq");
    // Starts a request for the list that gets no answer. The tap on the button then has to wait
    // for it instead of being lost: the list appears once the answer arrives.
    ranks.GetRankItem(RANK_CUPS, 50);
    Tap<UIRank>("BtnRankList");
    EXPECT_FALSE(Node<UIRank>("rankList").ActiveSelf());
    SimulateFaults("");
    server->Notify(Rank::GetRankListRsp());
    Run(0.5);
    EXPECT_TRUE(Node<UIRank>("rankList").ActiveSelf());
}

TEST_F(RankTest, ShowsChestsAndTheNewTierAfterADuel) {
    // One victory gives 20 trophies and no new tier, so the rank page opens directly, without a
    // chest or a tier panel.
    WinDuels(1);
    ContinueAfterDuel();
    Run(1);
    EXPECT_TRUE(UIRank::IsOpen());
    UIRank::Close();

    WinDuels(4);  // 100 trophies are enough for the second tier, which gives a chest
    ContinueAfterDuel();
    Run(0.5);
    EXPECT_TRUE(UIResultBox::IsOpen());
    // Closing the chest leads on to the tier panels. They need no tap: the close button is hidden,
    // and both panels are gone after about three seconds.
    Tap<UIResultBox>("maskCloseBtn");
    Run(0.5);
    EXPECT_TRUE(UIRankShow::IsOpen());
    EXPECT_FALSE(Node<UIRankShow>("closeBtn").ActiveSelf());
    Run(1.2);
    ASSERT_TRUE(UIResultRankUpShow::IsOpen());
    EXPECT_EQ(
        Text<UIResultRankUpShow>("RankName21") + "|" + Text<UIResultRankUpShow>("RankNameNUmber"),
        "青铜|2");
    Run(2);
    EXPECT_FALSE(UIResultRankUpShow::IsOpen() || UIRankShow::IsOpen());
    EXPECT_TRUE(UIBottomMenu::IsOpen() && UIRank::IsOpen());
    // Input is blocked by a count or flag that must be back at zero, or the player could not tap
    // anything after the show.
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

TEST_F(RankTest, ListedPointsAddUpToTheRating) {
    // Does not use WinDuels, because that closes the result panel whose rating button is needed
    // here. The match also needs values for the single actions.
    const engine::Task<bool> start = player.userData->StartBattleReq(2);
    server->Answer();
    player.battleResultDatas->SendFinishInfo({.result = MatchResult::Win,
                                              .selfMatchScore = 5,
                                              .smash = 7,
                                              .keepReturn = 9,
                                              .skyKill = 2});
    Run(2);
    UIFuncUnlock::Close();  // opens once for the level that the account already has
    Tap<UIResultScore>("ratingBtn");
    Run(0.5);
    float sum = 0;
    int rows = 0;
    for (const auto* text : Shown<engine::Text, UIResultScoreDesc>("parent")) {
        if (text->Object().Name() != "dataText" || !text->Object().ActiveInHierarchy()) continue;
        // Drops the first character of the text and adds the number after it. The sum may differ
        // from the rating by up to 1.
        sum += std::stof(text->text.substr(1));
        ++rows;
    }
    EXPECT_EQ(rows, 7) << "this match has points for each action";
    EXPECT_NEAR(sum, player.battleResultDatas->resultInfo.ratingScore, 1);
}

TEST(TierNameTest, SplitsNameAndNumber) {
    // The step is a single character and need not be a digit: "大师" gives "大" and "师". A lone
    // character stays whole as the name, with an empty step. A space before the step remains part
    // of the name, and "Star12" yields just "1" as its step.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"黄金2", "黄金", "2"}, {"大师", "大", "师"}, {"传奇 3", "传奇 ", "3"},
        {"7", "7", ""},         {"王", "王", ""},     {"Star12", "Star", "1"}};
    for (const auto& [whole, name, step] : cases) {
        EXPECT_EQ(SplitTierName(whole).first, name);
        EXPECT_EQ(SplitTierName(whole).second, step);
    }
}

}  // namespace
