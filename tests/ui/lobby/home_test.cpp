/*
 * Checks the home page with its menu: tabs, counters, red dots, stories, level-up panels and jumps
 * to other pages. The fixture opens the menu and connects LobbyJumps to the events, and the tests
 * then change the player's levels and tasks and send the events that the lobby reacts to.
 * MAIN_OPEN_LOOP makes the home page look for the next thing to show, such as a story or new
 * features. Where the order of events matters, the tests hold back the server's response, cover
 * the lobby with a page, or replace the panel for stories by a function that records them.
 */
#include "config/tables/exercise.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/popup_conf.h"
#include "config/tables/role_lv.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "data/email_data.h"
#include "data/growth/exercise_data.h"
#include "data/guide/plot_data.h"
#include "data/guide/plot_helper.h"
#include "data/item_helper.h"
#include "data/jump_module.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/match/stored_request.h"
#include "data/rewards/task_data.h"
#include "engine/draw/screen.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "gameserver/bag.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.pb.h"
#include "support/lobby_test.h"
#include "ui/lobby/home/lobby_jumps.h"
#include "ui/panels/growth.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

namespace {

class HomeTest : public LobbyTest {
  protected:
    HomeTest() {
        // At level 1, the lobby would start the first match at once.
        player.battleLvData->data->bestLv = 2;
        jumps.Listen(Events());
        UIBottomMenu::Open();
        Run(0.5);
        // Drops the calls made while the menu opened, so a test sees only the panels that its own
        // taps show.
        TakePanelCalls();
    }
    // Sets both levels in the client's data alone and then announces them. This can open the panel
    // for new features, which is closed again so that it does not take the taps of the test.
    void SetLevels(int accountLevel, int level) {
        player.userData->accountLevel = accountLevel;
        player.battleLvData->data->bestLv = level;
        Dispatch(EventsDef::ON_EXP_REFRESH);
        Run(0.2);
        UIFuncUnlock::Close();
    }

    // Belongs to the fixture, so it handles jumps for the whole length of a test.
    LobbyJumps jumps;
};

TEST_F(HomeTest, OpensTheHomePageAndShowsAHintForLockedTabs) {
    EXPECT_TRUE(UIMain::IsOpen());
    EXPECT_FALSE(Node<UIMain>("BtnPvp").ActiveSelf());
    Tap<UIBottomMenu>("tagStadium");
    EXPECT_TRUE(UIMain::IsOpen());
    // The locked tab shows a hint and nothing else, since the log has to match exactly.
    EXPECT_EQ(TakePanelCalls(), "UITips::Show ");

    // 36 is one above the last level, so all 35 levels are won.
    SetLevels(30, 36);
    EXPECT_TRUE(Node<UIMain>("BtnPvp").ActiveSelf());
    Tap<UIBottomMenu>("tagRole");
    EXPECT_FALSE(UIMain::IsOpen());
    Tap<UIBottomMenu>("tagMain");
    EXPECT_TRUE(UIMain::IsOpen());
}

TEST_F(HomeTest, ATapOnMoneyShowsHowToGetMore) {
    SetLevels(30, 36);
    const engine::SceneObject& bar = Node<UIBottomMenu>("PlayerTopInfo");
    // The shop has counters of its own, apart from those of the other tabs. The first pair is
    // written with its type so that the second can be a plain list.
    for (const auto& [tab, counter] :
         {std::pair("tagShop", "shopGO/shopDiamond"), {"tagMain", "mainGO/diamond"}}) {
        Tap<UIBottomMenu>(tab);
        engine::Input::Tap(engine::Rectangle::Of(*bar.Find(counter))->ScreenRect().Center());
        Run(0.5);
        EXPECT_EQ(Text<UiMore>("ItemNameText"), "钻石") << tab;
        UiMore::Close();
    }
}

TEST_F(HomeTest, CoinsFlyToTheirCounterOnEachTabAndAfterAResize) {
    SetLevels(30, 36);
    const engine::SceneObject& bar = Node<UIBottomMenu>("PlayerTopInfo");
    for (const auto& [tab, counter] :
         {std::pair("tagShop", "shopGO/shopCoin"), {"tagMain", "mainGO/coin"}}) {
        Tap<UIBottomMenu>(tab);
        // goldPos is the target of the flying coins. It has to follow when the visible counter
        // changes with the tab.
        EXPECT_EQ(player.userData->goldPos, bar.Find(counter)->Transform().Position());
    }
    engine::Screen::SetSize(720, 960);
    Run(0.1);
    EXPECT_EQ(player.userData->goldPos, bar.Find("mainGO/coin")->Transform().Position());

    // Hidden counters cannot report their new place during the resize, so the position has to be
    // brought up to date when they are shown again.
    UIBottomMenu::SetTopInfoActive(false);
    engine::Screen::SetSize(540, 960);
    Run(0.1);
    UIBottomMenu::SetTopInfoActive(true);
    Run(0.1);
    EXPECT_EQ(player.userData->goldPos, bar.Find("mainGO/coin")->Transform().Position())
        << "after a resize while the counters were hidden";
}

TEST_F(HomeTest, TheHomeTabShowsTheRedDotOfTheProfile) {
    const auto& dot = Node<UIBottomMenu>("rpMainShowItem").Get<RedPointShowItem>()->imageAssetDB;
    EXPECT_FALSE(dot->ActiveSelf());
    // The dot on the home tab has several sources. This lights it for the profile, and the event
    // of the sign-in follows as a second source with nothing to show.
    RedPointModule::redPointSetInvoke(RedPointConst::playerInfoAvatar, 1);
    // The sign-in has no reward yet. Its update must not clear the red dot of the profile.
    Dispatch(EventsDef::ON_SIGN_IN_STATE_UPDATE);
    EXPECT_TRUE(dot->ActiveSelf());
}

TEST_F(HomeTest, TappingTheHomeTabClosesThePagesOverIt) {
    Tap<UIMain>("BtnPve");
    EXPECT_TRUE(UISelectLv::IsOpen());
    // The home tab is already the current one. Tapping it must still close the page that lies over
    // it.
    Tap<UIBottomMenu>("tagMain");
    EXPECT_FALSE(UISelectLv::IsOpen());
    EXPECT_TRUE(UIMain::IsOpen());
}

// Rewards fly to the tabs and to the counters of the player's money, unless a page covers them.
TEST_F(HomeTest, NothingFliesToTabsThatAPageCovers) {
    UISelectLv::Open();
    Run(0.5);
    // Neither may be hidden here, hence the "or" inside EXPECT_FALSE. The page opened next must
    // hide both, hence the "and" below.
    EXPECT_FALSE(UIBottomMenu::AreTabsHidden() || UIBottomMenu::IsTopInfoHidden());
    UIChapterSelection::Open();
    Run(0.5);
    EXPECT_TRUE(UIBottomMenu::AreTabsHidden() && UIBottomMenu::IsTopInfoHidden());
}

TEST_F(HomeTest, ALateResponseOpensItsPageOnlyIfThePlayerIsStillThere) {
    SetLevels(30, 36);
    // Pairs the request that opening a page sends with the response that finally shows the page.
    // The bindings in the loop rely on the order of these fields.
    const struct {
        const char* request;
        const PanelInfo& page;
        std::function<void()> open, respond;
    } cases[] = {
        {"GetRankRewardRecordReq", UIRank::Info(), [] { Tap<UIMain>("BtnPvp"); },
         [this] { server->Notify(Rank::GetRankRewardRecordRsp()); }},
        {"OpenTutorialLevelViewReq", UISpecialty::Info(), [] { Tap<UIMain>("trainBtn"); },
         [this] { server->Notify(Guide::OpenTutorialLevelViewRsp()); }},
        {"MailListReq", UIEmail::Info(), [] { Tap<UIMain>("btnClub"); },
         [this] { server->Notify(Mail::MailListRsp()); }},
        {"GetAvatarsReq", UIPlayerAvatarSetting::Info(), [] { UIPlayerAvatarSetting::Show(); },
         [this] { server->Notify(Bag::GetAvatarsRsp()); }}};
    for (const auto& [request, page, open, respond] : cases) {
        // Keeps the server from answering this request by itself, so that respond can deliver the
        // answer after the player has moved on.
        SimulateFaults(fmt::format("silent for {}", request));
        for (const char* const tab : {"tagRole", "tagStadium", ""}) {
            SCOPED_TRACE(fmt::format("{} {}", page.name, tab));
            open();
            if (*tab) Tap<UIBottomMenu>(tab);
            respond();
            Run(0.5);
            // The page may open only in the round that taps no tab, because only then is the
            // player still waiting for it.
            EXPECT_EQ(Panels::IsOpen(page), !*tab);
            Panels::Close(page);
            // Returns to the home page, from which the next round has to start.
            Tap<UIBottomMenu>("tagMain");
        }
    }
}

TEST_F(HomeTest, ATapClaimsOnlyACompleteLeadMission) {
    const engine::SceneObject& mission =
        *Panels::Find(UIMain::Info()).View()->Object().Find("leadTask/leadTaskPanel");
    // Sets the progress of the mission, taps it and returns its text, so each call below is one
    // complete attempt.
    const auto setWinsAndTap = [&](int wins) {
        player.taskData->leadMission = {.id = 1, .do_ = wins};  // mission 1: win two matches
        Dispatch(EventsDef::ON_RECEIVE_LEAD_MISSION);
        Run(0.1);
        TakeRequests();
        engine::Input::Tap(engine::Rectangle::Of(mission)->ScreenRect().Center());
        return mission.Find("nameText")->Get<engine::Text>()->text;
    };
    EXPECT_EQ(setWinsAndTap(1), "赢得2场比赛<color=#ff616f>(1/2)</color>");
    EXPECT_TRUE(mission.ActiveInHierarchy());
    // Five wins are shown as 2/2, because the text does not count beyond the goal. The claimed
    // mission then disappears.
    EXPECT_EQ(setWinsAndTap(5), "赢得2场比赛(2/2)");
    EXPECT_FALSE(mission.ActiveInHierarchy());
}

TEST_F(HomeTest, ShowsNewFeaturesOnceAndOneLevelAfterAnother) {
    // The account reaches another level while the panel still shows the previous one. The panel
    // must then show both levels, one after the other.
    for (const int levels : {3, 4}) {
        UIFuncUnlock::UpdateCurLv(player.userData->accountLevel + levels);
        Run(0.5);
    }
    // Kept to tell the two uses of the panel apart: the one at the end of the test must have
    // another caption.
    const std::string levelUp = Text<UIFuncUnlock>("caption");
    for (const int levels : {3, 4}) {
        EXPECT_TRUE(UIFuncUnlock::IsOpen());
        EXPECT_EQ(Text<UIFuncUnlock>("level"),
                  std::to_string(player.userData->accountLevel + levels));
        Tap<UIFuncUnlock>("bgClose");
        Run(0.5);
    }
    EXPECT_FALSE(UIFuncUnlock::IsOpen());
    // A level that has been shown must not be announced again.
    EXPECT_FALSE(UIFuncUnlock::CheckWillShowLvUp(player.userData->accountLevel + 4));

    // The game was closed before it could show what the first level unlocks. It must show this at
    // the next start, if no story has to be shown first.
    player.plotData->UpdatePlotIds(std::vector<int>());
    Battle::StartLevelChallengeReq first;
    first.set_levelid(1);
    // Leaves the stored start of level 1 behind, as a closed game would.
    StoredRequest("levelStart").Store(first);
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
    Run(0.5);
    EXPECT_TRUE(UIFuncUnlock::IsOpen());
    EXPECT_NE(Text<UIFuncUnlock>("caption"), levelUp);
    Tap<UIFuncUnlock>("bgClose");
    Run(0.5);
    EXPECT_FALSE(UIFuncUnlock::IsOpen());
}

TEST_F(HomeTest, ALevelUpOffersExerciseOnlyIfThePlayerCanContinueIt) {
    constexpr int Gold = ItemConfManager::coinID;
    // Each row sets the level of exercise, the new account level and the gold missing from the
    // price. In the third, a single coin is missing. In the fourth, exercise 5 has already reached
    // account level 5 and may not pass it. The account levels must rise from row to row, because
    // experience is only ever added.
    const struct {
        int exercise, account, missingGold;
        bool isOffered;
    } cases[] = {{1, 2, 0, false},  // the player does not know exercise yet
                 {2, 3, 0, true},
                 {3, 4, 1, false},
                 {5, 5, 0, false},
                 {2, 6, 0, true}};
    for (const auto& [exercise, account, missingGold, isOffered] : cases) {
        SCOPED_TRACE(account);
        // Server and client must agree, because the upgrade at the end is decided by the server.
        server->Player().Snapshot().mutable_playerexercise()->set_lv(exercise);
        player.exericeData->data->lv = exercise;
        // Takes away all gold first, so that the gift below leaves exactly the price less
        // missingGold and nothing from the row before.
        server->Player().Pay({{Gold, server->Player().CountOf(Gold)}});
        GiveItem(Gold, ExerciseManager::Get(exercise)->CoinNum - missingGold);
        const std::int64_t known = server->Player().CountOf(ItemConfManager::expID);
        // The table gives the total experience for a level, so only the difference from what the
        // account already has is added.
        GiveItem(ItemConfManager::expID,
                 static_cast<int>(RoleLvManager::Get(account)->Exp - known));
        player.userData->accountLevel = account;
        Dispatch(EventsDef::ON_EXP_REFRESH);
        Run(0.5);
        ASSERT_TRUE(UIFuncUnlock::IsOpen());
        EXPECT_EQ(Text<UIFuncUnlock>("level"), std::to_string(account));
        EXPECT_EQ(Node<UIFuncUnlock>("exerciseTip").ActiveSelf(), isOffered);
        Tap<UIFuncUnlock>("bgClose");
        if (!isOffered) continue;
        // Where the panel makes the offer, the upgrade is really carried out. The level rises only
        // if the server accepts it with this gold and this account level.
        player.exericeData->UpgradeLv({});
        Run(3);  // until the change of the player's power has been shown
        EXPECT_EQ(player.exericeData->data->lv, exercise + 1) << "the server must allow it, too";
    }
}

TEST_F(HomeTest, ShowsTheStoryOfAWonLevelOnce) {
    constexpr int LastLevelStory = 505;
    std::vector<int> shownStories;
    // Records the story and shows no panel, so the test can count how often each one was
    // requested.
    UIStory::Show.Use([&](int story) { shownStories.push_back(story); });
    player.plotData->UpdatePlotIds(std::vector{LastLevelStory});
    // Runs the loop before the last level is won, right after it, and once more. The count goes
    // from 0 to 1 and then stays at 1.
    for (const int won : {34, 35, 35}) {
        player.battleLvData->data->bestLv = won + 1;
        Dispatch(EventsDef::MAIN_OPEN_LOOP);
        Run(0.5);
        EXPECT_EQ(shownStories.size(), won < 35 ? 0u : 1u);
    }
}

TEST_F(HomeTest, DoesNotRepeatAStoryThatIsRequestedWhileItIsShown) {
    constexpr int FirstGiftStory = 2004, WelcomeStory = 101;
    std::vector<int> shownStories;
    UIStory::Show.Use([&](int story) { shownStories.push_back(story); });
    player.plotData->UpdatePlotIds(std::vector{FirstGiftStory});
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
    Run(0.1);
    UIFeedBack::Open();  // covers the lobby, so the panel for the gift has to wait
    Run(0.5);
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
    // The replaced panel never reports the end of a story, so the test has to do it.
    PlotHelper::PlotEnd(FirstGiftStory);
    UIFeedBack::Close();
    Run(0.5);
    // The gift's story appears once, although the loop ran again before its end. The extra
    // parentheses keep the comma in the list from splitting the macro's arguments.
    EXPECT_EQ(shownStories, (std::vector{FirstGiftStory, WelcomeStory}));
}

TEST_F(HomeTest, NoStoryRemindsOfTheFirstGiftOnADayWithoutReminders) {
    constexpr int LastStory = 506;  // also belongs to the home page
    std::vector<int> shownStories;
    UIStory::Show.Use([&](int story) { shownStories.push_back(story); });
    ItemHelper::SetFirstGiftTodayToggle(true);
    // The first round has only the gift's story, which must stay hidden. The second adds another
    // one, which must appear although the hidden story is still waiting before it.
    for (const std::vector<int>& due :
         {std::vector{PlotData::FirstGiftStory}, {PlotData::FirstGiftStory, LastStory}}) {
        player.plotData->UpdatePlotIds(due);
        Dispatch(EventsDef::MAIN_OPEN_LOOP);
        Run(0.5);
    }
    EXPECT_EQ(shownStories, std::vector{LastStory});
    // Once reminders are allowed again, the gift's story must still be due. Holding it back must
    // not mark it as shown.
    ItemHelper::SetFirstGiftTodayToggle(false);
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
    Run(0.5);
    EXPECT_EQ(shownStories, (std::vector{LastStory, PlotData::FirstGiftStory}));
}

TEST_F(HomeTest, AJumpClosesTheWindowsOverItsPage) {
    SetLevels(30, 20);
    UIPlayerInfo::Open();
    uichangename::Open();
    Run(0.5);
    // Makes sure that there is a window to close. Otherwise the last check would pass without the
    // jump having done anything.
    ASSERT_TRUE(uichangename::IsOpen());
    const int jumpToLevels = 1;
    JumpModule::JumpTo(jumpToLevels);
    Run(0.5);
    EXPECT_TRUE(UISelectLv::IsOpen());
    EXPECT_FALSE(uichangename::IsOpen() || UIPlayerInfo::IsOpen());
}

// A match may start some time after the player's tap. By then, the player may have opened other
// windows.
TEST_F(HomeTest, StartingAMatchClosesAllLobbyWindows) {
    UIFeedBack::Open();
    // The mail page opens when the response to this request arrives, so it needs the Run below.
    player.emailData->GetEmailList();
    Run(0.5);
    UIAnnounceDetail::Open();
    JumpModule::ShowMore(ItemConfManager::coinID);
    // This opens a second panel, which covers the first one.
    JumpModule::ShowMore(ItemConfManager::diamondID);
    Run(0.5);
    UiGeneralItemTips::OpenTips(ItemConfManager::coinID, nullptr);
    Run(0.5);
    // Collects the five states in one list, so a failure shows which of the windows is wrong.
    const auto open = [] {
        return std::vector{UIFeedBack::IsOpen(), UIEmail::IsOpen(), UIAnnounceDetail::IsOpen(),
                           UiGeneralItemTips::IsOpen(), UiMore::IsOpen()};
    };
    EXPECT_EQ(open(), std::vector(5, true));
    BattleHelper::StartAutoEnterBattle();
    Run(0.5);
    EXPECT_EQ(open(), std::vector(5, false));
}

// The table PopupConf lists the places to which a button can lead. This tests all rows that lead to
// the levels.
TEST_F(HomeTest, AJumpToTheLevelsHighlightsItsButton) {
    // With best level 20 there are still levels to win. The next test covers the case that none
    // are left.
    SetLevels(30, 20);
    // This call must be ignored, because the panel UIJumpGuide is not open yet.
    UIJumpGuide::ShowGuide(1, &Node<UIMain>("leadTask"));
    Run(0.1);
    int framed = 0;
    PopupConfManager::ForEach([&](const Configs::PopupConf* jump) {
        // Jumps for every row, including those that lead elsewhere, so the jumps to the levels
        // also start from different pages.
        JumpModule::JumpTo(jump->Id);
        Run(0.5);
        if (jump->JumpInterface != Configs::JumpInterface::MainLevel) return;
        EXPECT_TRUE(UISelectLv::IsOpen());
        if (jump->Button == Configs::GuideButton::None) return;
        ++framed;
        EXPECT_TRUE(Node<UIJumpGuide>("guideTarget").ActiveSelf());
        // This tap also presses the button that the panel highlights.
        Tap<UIJumpGuide>("CloseButton");
        EXPECT_FALSE(UIJumpGuide::IsOpen());
    });
    // Without this, the test would pass even if no row of the table asked for a highlighted
    // button.
    EXPECT_GT(framed, 0);
}

TEST_F(HomeTest, AJumpToTheLevelsHighlightsTheQuickMatchesOnceAllLevelsAreWon) {
    constexpr int GetCoins = 1;  // a row in the table PopupConf
    // One above the number of levels in the table means that all of them are won. The start button
    // is then hidden, so the frame has to go around the button for quick matches.
    SetLevels(30, LevelConfManager::GetLength() + 1);
    JumpModule::JumpTo(GetCoins);
    Run(0.5);
    EXPECT_FALSE(Node<UISelectLv>("startBtn").ActiveSelf());
    const auto& outline = *engine::Rectangle::Of(Node<UIJumpGuide>("guideTarget"));
    const auto& button = *engine::Rectangle::Of(Node<UISelectLv>("quickBattleBtn"));
    EXPECT_EQ(outline.sizeDelta, button.Size());
    // The higher screen moves the button. The frame has to move with it while the panel stays
    // open, and half a pixel is allowed for rounding.
    engine::Screen::SetSize(540, 1200);
    Run(0.1);
    EXPECT_NEAR(outline.ScreenRect().Center().y, button.ScreenRect().Center().y, 0.5f);
}

}  // namespace
