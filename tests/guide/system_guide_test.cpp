/*
 * Drives the lobby's panels with simulated taps and simulated time, and checks which of them are
 * open, to test guides, stories and offers that compete for the screen. A test prepares the
 * player's data, asks for a panel by an event, a call or a tap, and then lets time run, because a
 * panel may first have to wait for its turn. A turn from `Turns` stands for another panel or a
 * late response that holds the waiting ones back until `End` is called. The order of these steps
 * is usually the very thing under test, so moving a line can change which case is covered.
 */
#include "config/tables/guide.h"
#include "config/tables/item_conf.h"
#include "config/tables/plot_content.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/events/match_events.h"
#include "data/guide/plot_data.h"
#include "data/item_helper.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/shop_datas.h"
#include "gameserver/player.pb.h"
#include "guide/lobby/guide_trans_register.h"
#include "guide/masks/guide_controller.h"
#include "guide/masks/ui_guide_mask.h"
#include "support/lobby_test.h"
#include "ui/framework/behaviours/typewriter.h"
#include "ui/framework/turns.h"
#include "ui/panels/growth.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

class SystemGuideTest : public LobbyTest {
  protected:
    SystemGuideTest() {
        // Without these values, the lobby would open the first story and start the first match.
        player.plotData->UpdatePlotIds(std::vector<int>());
        player.battleLvData->data->bestLv = 2;
        // Guide 1 darkens the screen except for a shrinking hole around a button. Guide 2 shows a
        // hand icon that points at another button.
        EXPECT_EQ(
            GuideManager::Load(
                "id,save_point,trigger,triggerParam,nextTrigger,control,finishCond,noTrigger,"
                "noTriggerParam,hollow,effectType,npc,npcDir,boxPosition,animate,aniTime,"
                "maskAlpha,is_finish\n"
                "1,1,4,1735288057,2,BtnPve,0,false,0,1,1,,1,2,true,500,70,0\n"
                "2,1,4,1735288057,0,rightSide/TreasureBoxBtn,0,false,0,0,2,,1,2,false,0,0,1\n"),
            "");
        // The lobby opens only now because it must already find the changed story list and level.
        UIBottomMenu::Open();
        Run(0.5);
    }
    // Runs for just 0.1 seconds, so a test that taps right afterwards still meets the shrinking
    // hole of guide 1.
    static void Trigger(int guide) {
        Dispatch(EventsDef::ON_GUIDE_TRIGGER_NEXT, guide);
        Run(0.1);
    }
};

TEST_F(SystemGuideTest, AllowsOnlyTheButtonInTheHoleAndThenShowsTheNextGuide) {
    Trigger(1);
    ASSERT_TRUE(UISystemGuide::IsOpen());
    Tap<UIMain>("BtnPve");  // ignored while the hole is still shrinking
    EXPECT_FALSE(UISelectLv::IsOpen());
    EXPECT_TRUE(Node<UISystemGuide>("finger").ActiveSelf());
    // This tap lands outside the hole. The club button would react with a request, so an empty
    // result shows that the mask has stopped the tap.
    Tap<UIMain>("btnClub");
    EXPECT_EQ(TakeRequests(), "");
    Tap<UIMain>("BtnPve");
    EXPECT_TRUE(UISelectLv::IsOpen());
    // The permitted tap does two things: it reaches the button and it finishes guide 1. Its
    // `nextTrigger` is 2, so the panel stays open and now shows the hand of guide 2.
    EXPECT_TRUE(UISystemGuide::IsOpen());
    EXPECT_TRUE(Node<UISystemGuide>("fingerLeft").ActiveSelf());
}

TEST_F(SystemGuideTest, ClosesWhenItsButtonDisappears) {
    Trigger(2);
    EXPECT_TRUE(UISystemGuide::IsOpen());
    UIMain::Close();
    Run(0.1);
    EXPECT_FALSE(UISystemGuide::IsOpen());
    // The table ends with guide 2. A trigger with an unknown number must leave the panel closed.
    Trigger(3);
    EXPECT_FALSE(UISystemGuide::IsOpen());
}

TEST_F(SystemGuideTest, GiftStoryOpensTheGiftPanelUntilTheGiftIsClaimed) {
    // With a total of 0, the end of the story opens the gift panel. With a total of 1, the same
    // story must end without it.
    for (const int days : {0, 1}) {
        player.shopDatas->giftData->total = days;
        UIStory::Show(2004);
        Run(0.5);
        // The number of lines in a story is not fixed here, so the loop taps until the story
        // closes. The limit keeps a story that never closes from hanging the test.
        for (int taps = 0; UIStory::IsOpen() && taps < 10; ++taps) Tap<UIStory>("mask");
        Run(0.5);
        EXPECT_EQ(UIFirstGiftPack::IsOpen(), days == 0);
        UIFirstGiftPack::Close();
    }
}

TEST_F(SystemGuideTest, NextStoryWaitsUntilTheRewardOfTheLastOneIsClosed) {
    UIRewardList::Open();  // loads the panel, so that it later opens at once
    Run(0.5);
    UIRewardList::Close();
    constexpr int FirstBossStory = 119, HomeStory = 101;
    // The home story is listed while the boss story is still open, so it is already waiting when
    // the last tap ends the boss story. That is the moment at which it could wrongly get ahead of
    // the reward.
    const auto playStory = [&] {
        UIStory::Show(FirstBossStory);
        Run(0.5);
        player.plotData->UpdatePlotIds(std::vector{HomeStory});
        Dispatch(EventsDef::MAIN_OPEN_LOOP);
        for (int taps = 0; UIStory::IsOpen() && taps < 20; ++taps) Tap<UIStory>("mask");
    };
    playStory();
    ASSERT_TRUE(UIRewardList::IsOpen());
    EXPECT_FALSE(UIStory::IsOpen());
    Tap<UIRewardList>("CloseBtn");
    Run(3);
    EXPECT_TRUE(UIStory::IsOpen());

    // Now there is no reward panel that could hold the home story back, only a response that is
    // still missing. The story has to wait for that as well, even for 5 seconds.
    SimulateFaults("silent for PlotEndReq");  // delays the reward for the story
    playStory();
    Run(5);
    EXPECT_FALSE(UIStory::IsOpen());
}

TEST_F(SystemGuideTest, InterruptedStoryCanStartAgain) {
    player.plotData->UpdatePlotIds(std::vector{105});
    // Returns whether a story was started, which is not the same as being visible: a started story
    // can still be waiting for its turn.
    const auto trigger = [this] {
        const bool isStarted =
            player.plotData->TriggerPlot(Configs::ViceControl::ViceControlType6, 2);
        Run(0.5);
        return isStarted;
    };
    Turns::Turn other = Turns::HoldNotices();
    EXPECT_TRUE(trigger());
    EXPECT_FALSE(UIStory::IsOpen()) << "the story must wait while another panel is shown";
    // Closes the story before it has ever been visible. This must also take it out of the queue,
    // and must not count as having seen it.
    UIStory::Close();
    other.End();
    Run(0.1);
    // The first round starts the story after it was cancelled in the queue, the second after it
    // was closed while open. The `Close` at the end of each round is the interruption that the
    // next `trigger` has to cope with.
    for (const char* const moment : {"while it waited", "in the middle"}) {
        EXPECT_TRUE(trigger()) << moment;
        ASSERT_TRUE(UIStory::IsOpen()) << moment;
        UIStory::Close();
    }
    EXPECT_TRUE(trigger());
    // Only this time is the story told to its end, which is what makes the last `trigger` return
    // false.
    for (int taps = 0; UIStory::IsOpen() && taps < 20; ++taps) Tap<UIStory>("mask");
    Run(0.5);
    // The server may list the story once more, but the player has already seen it.
    player.plotData->UpdatePlotIds(std::vector{105});
    EXPECT_FALSE(trigger());
}

TEST_F(SystemGuideTest, OpensTheSignInWhenThePlayerReturnsToTheHomePage) {
    Turns::Turn other = Turns::HoldNotices();
    player.activityData->toOpenSign = true;
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
    // The player leaves the home page while the sign-in is still waiting. When the other turn
    // ends, the sign-in must not open over a different page, but it must not be forgotten either.
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Game);
    other.End();
    Run(0.5);
    EXPECT_FALSE(uisignin::IsOpen());
    UIMain::Open();
    Run(0.5);
    EXPECT_TRUE(uisignin::IsOpen());
}

// The story about the gift opens the panel, too, so the player could see the panel twice. The map
// is still loading when the player leaves the first result page.
TEST_F(SystemGuideTest, OffersTheFirstGiftOnceAfterALostLevel) {
    // Plays one lost level and returns the pages on which the gift was offered, one word for each
    // time. Two offers on the map would give "map map ", so comparing the whole string also finds
    // repeated offers.
    const auto findOffers = [this](const std::vector<int>& stories) {
        player.plotData->UpdatePlotIds(stories);
        player.battleLvData->resultInfo = {};
        UIResultScoreLv::Open();
        Run(1);
        Dispatch(EventsDef::MAIN_OPEN_LOOP);
        Tap<UIResultScoreLv>("confirmBtn");
        std::string pages;
        for (const char* const page : {"map ", "home "}) {
            // Watches each page for 10 * 0.5 = 5 seconds. A story gets one tap per step, so that
            // it can end and open the gift within that time.
            for (int i = 0; i < 10; ++i) {
                Run(0.5);
                if (UIStory::IsOpen()) Tap<UIStory>("mask");
                if (!UIFirstGiftPack::IsOpen()) continue;
                pages += page;
                // Closing the panel keeps the next step from counting the same offer again.
                Tap<UIFirstGiftPack>("closeBtn");
            }
            // After the first round, this leads from the map to the home page. After the second,
            // the player is at home already, where the next call expects to start.
            Tap<UIBottomMenu>("tagMain");
        }
        return pages;
    };
    EXPECT_EQ(findOffers({}), "map ");
    EXPECT_EQ(findOffers({PlotData::FirstGiftStory}), "home ") << "the story announces the gift";
    // The toggle stays on for both calls below, so they must come after those that expect an
    // offer. It silences the offer on the map as well as the one after the story.
    ItemHelper::SetFirstGiftTodayToggle(true);
    EXPECT_EQ(findOffers({}), "");
    EXPECT_EQ(findOffers({PlotData::FirstGiftStory}), "");
}

// If the story came late, it would cover the start button when the player already reaches for it.
TEST_F(SystemGuideTest, AStoryOfTheMapFollowsSoonAfterAVictory) {
    constexpr int Won = 4, ItsStory = 113;
    BattleLvData& levels = *player.battleLvData;
    // After a victory in level 4, the player's current level is 5, and the map shows that the
    // level just played is behind the player.
    levels.data->bestLv = levels.data->curLv = Won + 1;
    levels.curLvId = Won;
    levels.resultInfo = {};
    levels.resultInfo.isHomeWin = true;
    player.plotData->UpdatePlotIds(std::vector{ItsStory});
    UIResultScoreLv::Open();
    Run(1);
    Tap<UIResultScoreLv>("confirmBtn");
    ASSERT_TRUE(UISelectLv::IsOpen());
    const auto isCommentShown = [] {
        const auto texts = Node<UISelectLv>("lvParent").GetAllInChildren<engine::Text>();
        return std::ranges::any_of(texts, [](const engine::Text* text) {
            return text->text.find("看准了呀") != std::string::npos;
        });
    };
    EXPECT_TRUE(isCommentShown()) << "the story continues the opponent's comment";
    // This short wait is the actual requirement: with a longer one, the test would also accept a
    // story that comes too late.
    Run(0.5);
    EXPECT_TRUE(UIStory::IsOpen() && isCommentShown());
}

// Later, the gift would cover the advice while the player is reading it.
TEST_F(SystemGuideTest, OffersTheFirstGiftBeforeTheMapShowsAdvice) {
    // The lost level has to be the player's current one, and the result needs a reason for the
    // defeat, which selects the advice that is searched for below.
    player.battleLvData->curLvId = player.battleLvData->data->curLv = 2;
    player.battleLvData->resultInfo = {};
    player.battleLvData->resultInfo.lostMostBy = LostBy::Late;
    UIResultScoreLv::Open();
    Run(1);
    Tap<UIResultScoreLv>("confirmBtn");
    const auto isAdvised = [] {
        const auto texts = Node<UISelectLv>("lvParent").GetAllInChildren<engine::Text>();
        return std::ranges::any_of(texts, [](const engine::Text* text) {
            return text->text.find("上次输在“太晚了”") != std::string::npos;
        });
    };
    // During these 5 seconds, the open gift panel must hold the advice back. Only after it is
    // closed does the advice get its time.
    Run(5);
    EXPECT_TRUE(UIFirstGiftPack::IsOpen());
    EXPECT_FALSE(isAdvised());
    Tap<UIFirstGiftPack>("closeBtn");
    Run(10);
    EXPECT_FALSE(UIFirstGiftPack::IsOpen());
    EXPECT_TRUE(isAdvised());
}

TEST_F(SystemGuideTest, DoesNotOfferTheFirstGiftToPlayersWhoFollowTheAdviceAtOnce) {
    player.battleLvData->resultInfo = {};
    UIResultScoreLv::Open();
    Run(1);
    // Keeps the offer waiting, so that the player can leave the map before it opens.
    Turns::Turn response = Turns::ExpectPanel();  // the server is late
    Tap<UIResultScoreLv>("confirmBtn");
    ASSERT_TRUE(UISelectLv::IsOpen());
    // The offer belongs to the visit to the map. It must appear neither on the other tab, where
    // the turn ends, nor later on the home page.
    for (const char* const tab : {"tagRole", "tagMain"}) {
        Tap<UIBottomMenu>(tab);
        response.End();
        Run(5);
        EXPECT_FALSE(UIFirstGiftPack::IsOpen()) << tab;
    }
}

// The next opponent is introduced in front of the map before the map closes.
TEST_F(SystemGuideTest, DoesNotOfferTheFirstGiftToPlayersWhoTryAgainAtOnce) {
    player.battleLvData->resultInfo = {};
    UIResultScoreLv::Open();
    Run(1);
    Turns::Turn response = Turns::ExpectPanel();  // the server is late
    Tap<UIResultScoreLv>("confirmBtn");
    ASSERT_TRUE(UISelectLv::IsOpen());
    UIMatchGameLevel::Open();
    Run(0.1);
    // The turn ends while the opponent is in front of the map, which is the first chance for the
    // waiting offer. Opening the map again below is the second one.
    response.End();
    UIBottomMenu::CloseSelfAndCurTab();
    UIMatchGameLevel::Close();
    UIBottomMenu::Open();
    UISelectLv::Open();
    Run(5);
    // Shows that the offer is missing although the map is there, and not just because no page is
    // open.
    EXPECT_TRUE(UISelectLv::IsOpen());
    EXPECT_FALSE(UIFirstGiftPack::IsOpen());
}

TEST_F(SystemGuideTest, TheGiftOfTheHomePageWaitsWhileThePlayerVisitsTheMap) {
    Turns::Turn response = Turns::ExpectPanel();  // the server is late
    UIFirstGiftPack::Open();
    UISelectLv::Open();
    Run(0.5);
    UISelectLv::Close();
    // Ends the turn only after the player has returned. In contrast to an offer of the map, a gift
    // requested at home must survive the visit.
    response.End();
    Run(0.5);
    EXPECT_TRUE(UIFirstGiftPack::IsOpen());
}

TEST_F(SystemGuideTest, WaitingPanelsOpenWhenThePlayerReturnsHome) {
    // Lists all open panels, so "level gift " would reveal that two of them are open at once. Each
    // comparison below therefore also checks that the others still wait.
    const auto open = [] {
        return std::string(UIFuncUnlock::IsOpen() ? "level " : "") +
               (UIFirstGiftPack::IsOpen() ? "gift " : "") + (UIStory::IsOpen() ? "story " : "") +
               (uisignin::IsOpen() ? "sign-in " : "");
    };
    // Removes all stories, because they would come first.
    player.plotData->UpdatePlotIds(std::vector<int>());
    // The fixture has raised the level only in the client's data. The server has its own copy,
    // which is changed here before the client enters level 2.
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(2);
    // While this turn is held, the four panels below can only queue up.
    Turns::Turn opponentSpeech = Turns::HoldNotices();
    UIFuncUnlock::OpenUI(true);
    UIFirstGiftPack::Open();
    UIStory::Show(101);
    uisignin::Open();
    Run(0.5);
    const engine::Task<bool> entered = BattleHelper::EnterLevel(2);
    opponentSpeech.End();
    Run(5);
    ASSERT_TRUE(UIMatchGameLevel::IsOpen());
    EXPECT_EQ(open(), "") << "while the opponent is being shown";
    // These two events stand for the start of the match, whose scene is not played here. They make
    // the introduction of the opponent close.
    Dispatch(EventsDef::ON_GAME_START);
    Dispatch(EventsDef::ON_MAP_LOAD_FINISH);
    Run(2);
    ASSERT_FALSE(UIMatchGameLevel::IsOpen());
    EXPECT_EQ(open(), "") << "in the match";

    // Back in the lobby, the panels come one at a time, and each appears only after the one before
    // it has been closed.
    UIBottomMenu::Open();
    Run(1);
    EXPECT_EQ(open(), "level ");
    Tap<UIFuncUnlock>("bgClose");
    EXPECT_EQ(open(), "gift ");
    Tap<UIFirstGiftPack>("closeBtn");
    EXPECT_EQ(open(), "story ");
    for (int taps = 0; UIStory::IsOpen() && taps < 20; ++taps) Tap<UIStory>("mask");
    Run(1);
    EXPECT_EQ(open(), "sign-in ");
    Tap<uisignin>("CloseBtn");
    Run(1);
    EXPECT_EQ(open(), "");
}

// Most stories are started only once, so they must not be lost when the player leaves the page.
TEST_F(SystemGuideTest, AWaitingStoryIsToldWhenThePlayerIsBack) {
    Turns::Turn opponentSpeech = Turns::HoldNotices();
    UIStory::Show(101);
    Run(0.1);
    // The page is left before the turn ends, so the story gets its chance at a moment when it must
    // not use it.
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Game);
    opponentSpeech.End();
    Run(0.5);
    EXPECT_FALSE(UIStory::IsOpen());
    UIMain::Open();
    Run(0.5);
    EXPECT_TRUE(UIStory::IsOpen());
}

// On the way from the map to another tab, the home page is on top for one frame.
TEST_F(SystemGuideTest, AStoryOfTheHomePageDoesNotFollowThePlayerToAnotherTab) {
    UISelectLv::Open();
    Run(0.5);
    player.plotData->UpdatePlotIds(std::vector{PlotData::FirstGiftStory});
    // Requests the story while the map still covers the home page, so it is waiting when the tap
    // on the tab closes the map.
    Dispatch(EventsDef::MAIN_OPEN_LOOP);
    Tap<UIBottomMenu>("tagRole");
    Run(1);
    EXPECT_TRUE(UIEquip::IsOpen());
    EXPECT_FALSE(UIStory::IsOpen());
    Tap<UIBottomMenu>("tagMain");
    Run(1);
    EXPECT_TRUE(UIStory::IsOpen());
}

TEST_F(SystemGuideTest, CharactersKeepTheirPlacesWhileAStoryIsTyped) {
    UIStory::Show(101);
    Run(0.5);
    auto& text = *Node<UIStory>("storyLeftItem").Find("imgBg/textContent")->Get<engine::Text>();
    // Writes down position and width of each line of text. If a word moved to the next line during
    // typing, the widths would change and the strings would differ.
    const auto places = [&text] {
        std::string all;
        for (const engine::Rect& line : text.RectsOf(0, 1000))
            all += fmt::format("{} {} {}, ", line.x, line.y, line.width);
        return all;
    };
    PlotContentManager::ForEach([&](const Configs::PlotContent* line) {
        const engine::Tween typing = Typewrite(text, line->TalkContent, 1000);
        // Taken before the first frame of typing. The places must be final from the start, so they
        // are compared again after one frame and at the end.
        const std::string first = places();
        Run(1 / 60.0);
        EXPECT_EQ(places(), first);
        typing.Complete();
        EXPECT_EQ(places(), first) << line->TalkContent;
        // Whatever hides the characters that are not typed yet must be gone from the text at the
        // end.
        EXPECT_EQ(text.text, line->TalkContent);
    });
}

TEST_F(SystemGuideTest, ShowsUnlockedFunctionsAfterTheRewards) {
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(2);
    server->Player().Give({ItemConfManager::expID}, {99});
    player.battleLvData->SweepLv(1, 1, nullptr);
    Run(0.5);
    EXPECT_TRUE(UIRewardList::IsOpen());
    // Both panels are due after the sweep, but the rewards go first.
    EXPECT_FALSE(UIFuncUnlock::IsOpen());
    Tap<UIRewardList>("CloseBtn");
    Run(3);
    EXPECT_TRUE(UIFuncUnlock::IsOpen());
}

TEST_F(SystemGuideTest, MaskLetsPressesThroughItsHole) {
    auto& view = engine::SceneObject::Create("view");
    // The high sorting order puts the mask in front of the lobby, and its size covers the whole
    // screen, so a tap can reach a button only through the hole.
    view.AddComponent<engine::Canvas>().sortingOrder = 100;
    auto& screen = engine::SceneObject::Create("mask", &view);
    screen.AddComponent<engine::Image>();
    screen.Get<engine::Rectangle>()->sizeDelta = {4000, 4000};
    auto& mask = screen.AddComponent<UIGuideMask>();
    Run(0.1);
    Tap<UIMain>("BtnPve");
    // A mask that was never given a target has no hole and stops every tap.
    EXPECT_FALSE(UISelectLv::IsOpen());
    mask.UpdateMask(*Node<UIMain>("BtnPve").Get<engine::Rectangle>());
    Tap<UIMain>("btnClub");
    EXPECT_EQ(TakeRequests(), "");
    Tap<UIMain>("BtnPve");
    EXPECT_TRUE(UISelectLv::IsOpen());
}

TEST_F(SystemGuideTest, GuidesPointAtTheNodeThatWasRegisteredLast) {
    auto& first = engine::SceneObject::Create("a").AddComponent<engine::Rectangle>();
    auto& second = engine::SceneObject::Create("b").AddComponent<engine::Rectangle>();
    GuideTransCollection::Register(7, first);
    GuideTransCollection::Register(7, second);
    EXPECT_EQ(GuideTransCollection::GetTrans(7), &second);
    // The first node still exists, but the collection does not fall back to it: a later
    // registration replaces the earlier one for good.
    second.Object().Destroy();
    Run(0.1);
    EXPECT_EQ(GuideTransCollection::GetTrans(7), nullptr);
    EXPECT_EQ(GuideTransCollection::GetTrans(8), nullptr);
}

}  // namespace
