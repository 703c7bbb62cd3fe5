/*
 * Plays through the coach pages of the lobby against a simulated server: recruiting, placing,
 * levelling, raising the quality, training and drawing cards. The fixture brings a new player to a
 * known state. The tests then tap nodes by name or position, let time run so that responses and
 * animations arrive, and read texts, requests and sounds. Some tests write directly to the
 * client's or the server's data to reach a late stage quickly, and then send an event or reopen a
 * panel so that it shows the change. The last test needs no lobby and computes gains from two
 * table rows.
 */
#include "config/tables/item_conf.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "data/growth/coachs_data.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "engine/draw/screen.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "gameserver/coach.pb.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/framework/guide_view_binding.h"
#include "ui/growth/next_upgrade.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

// The messages use the name Coach as well, as in Coach::NotifyCoachs. That works because the
// lookup of a name in front of :: ignores variables.
constexpr int Coach = 1001, CoachCard = 70001, ThankYouCard = 71001, Towel = 71002, Notes = 20001;

class CoachTest : public LobbyTest {
  protected:
    // Selects the coach and closes the panel UICoachGet that appears as a result. The player then
    // owns the coach, who is in no slot yet.
    void GetFirstCoach() {
        coaches.SelectCoach(Coach, nullptr);
        Run(0.5);
        Tap<UICoachGet>("closeMaskBtn");
    }
    // Opens the coach page while the player's first coach is in no slot yet.
    void OpenPageWithNewCoach() {
        GetFirstCoach();
        UICoach::Open();
        Run(0.5);
    }
    // Recruits the first coach of a new player, places the coach in slot 1, and opens the coach
    // page.
    void RecruitFirstCoach() {
        GetFirstCoach();
        coaches.UseCoach(Coach, 1);
        Run(0.1);
        UICoach::Open();
        Run(0.5);
        // Drops the requests and panel calls of the preparation, so that a test sees just its own.
        TakeRequests();
        TakePanelCalls();
    }
    // Refers to the slot that RecruitFirstCoach fills. Tests also write through this reference to
    // change the client's data.
    CoachSlotData& Slot() const { return coaches.slotData[1]; }
    // Changing the data directly does not redraw an open panel, so tests send this event
    // afterwards.
    void Refresh() const { Dispatch(EventsDef::ON_COACH_SELECT_CHANGE); }
    template <class Panel>
    static bool Shows(std::string_view node) {
        // Takes the parents into account: a node inside a hidden node counts as not shown.
        return Node<Panel>(node).ActiveInHierarchy();
    }
    // Taps a button. `key` is the name by which guides find it.
    template <class Panel>
    static void TapGuided(const char* key) {
        const engine::SceneObject& root = Panels::Find(Panel::Info()).View()->Object();
        const auto* const entry = root.Get<GuideViewBinding>()->GetButtonEntry(key);
        // A failed assertion leaves just this function, not the test that called it. It also
        // protects the use of the entry below.
        ASSERT_TRUE(entry) << key;
        // Taps the screen at the button's position instead of calling its handler, so the tap
        // takes the same way as a player's.
        engine::Input::Tap(Middle(entry->button->Object()));
        Run(0.5);
    }
    static engine::Vector2 Middle(const engine::SceneObject& node) {
        return node.Get<engine::Rectangle>()->ScreenRect().Center();
    }
    // Returns the position of the button that adds a gift to the chosen gifts. 0 is the first gift.
    static engine::Vector2 Gift(int index) {
        // The first child is not one of the gifts, so gift 0 is child 1 and gift 1 is child 2.
        return Middle(*Node<UICoachLvUp>("CoachGiftParent").Child(index + 1).Find("addBtn"));
    }

    CoachsData& coaches = *player.coachData;
};

TEST_F(CoachTest, ShowsNoRecruitmentNumbersBeforeTheServerResponds) {
    SimulateFaults("silent for GetLotteryCoachDataReq");
    UICoachRecruit::Open();
    Run(0.5);
    EXPECT_FALSE(Shows<UICoachRecruit>("AbsoluteNumText"));
    ::Coach::GetLotteryCoachDataRsp response;
    // Creates the data field without setting any value in it. The numbers must appear because the
    // data is present, even if everything in it has its default value.
    response.mutable_data();
    server->Notify(response);
    Run(0.1);
    EXPECT_TRUE(Shows<UICoachRecruit>("AbsoluteNumText"));
}

TEST_F(CoachTest, ShowsTheCardsOfAFreeRecruitmentAfterItsAnimation) {
    UICoachSelect::Open();
    Run(0.5);
    EXPECT_TRUE(Shows<UICoachSelect>("nobody"));
    UICoachSelect::Close();
    UICoachRecruit::Open();
    Run(0.5);
    EXPECT_TRUE(Shows<UICoachRecruit>("LotteryFreeBtn"));
    EXPECT_FALSE(Shows<UICoachRecruit>("LotteryOneBtn"));
    TakeRequests();
    TapGuided<UICoachRecruit>("LotteryFreeBtn");
    // The draw is followed by a request for the new recruitment data, which is what hides the free
    // button.
    EXPECT_EQ(TakeRequests(), "LotteryCoachReq GetLotteryCoachDataReq ");
    EXPECT_FALSE(Shows<UICoachRecruit>("LotteryFreeBtn"));
    EXPECT_TRUE(UICoachAnimation::IsOpen());
    // The animation is still running, so this tap must not close it. The same tap works a second
    // later.
    Tap<UICoachAnimation>("Bg");
    EXPECT_TRUE(UICoachAnimation::IsOpen());
    Run(1);
    Tap<UICoachAnimation>("Bg");
    EXPECT_FALSE(UICoachAnimation::IsOpen());
    Run(0.5);
    Tap<UICoachCardDraw>("CloseBtn");
    EXPECT_FALSE(UICoachCardDraw::IsOpen());
    EXPECT_TRUE(coaches.coachData.contains(Coach)) << "the first recruitment always brings them";
}

TEST_F(CoachTest, OffersTheFirstCoachWhenThePageOpens) {
    OpenPageWithNewCoach();
    EXPECT_TRUE(Shows<UICoach>("nobody"));
    EXPECT_FALSE(Shows<UICoachLvUp>("content"));
    ASSERT_TRUE(UICoachSelect::IsOpen());
    // Both panels have a node with this name. On the coach page it means an empty slot, here that
    // the player owns no coach to choose from.
    EXPECT_FALSE(Shows<UICoachSelect>("nobody"));
}

TEST_F(CoachTest, LeavesTheSlotEmptyIfTheServerRefusesTheCoach) {
    OpenPageWithNewCoach();
    TapGuided<UICoachSelect>("firstCoach");
    // Set after the page has opened, so that just the placing of the coach is refused.
    SimulateFaults("code 102 for UseCoachReq");
    Tap<UICoachDetail>("ActiveBtn");
    // The selection closes although the server refused, but the page must go on showing an empty
    // slot.
    EXPECT_FALSE(UICoachSelect::IsOpen());
    EXPECT_TRUE(Shows<UICoach>("nobody"));
}

TEST_F(CoachTest, ShowsWhatACoachInASlotBrings) {
    OpenPageWithNewCoach();
    // The page opened the selection by itself. Closing it lets the test take the other way, a tap
    // on the empty slot.
    UICoachSelect::Close();
    engine::Input::Tap(Middle(Node<UICoach>("slots").Child(0)));
    Run(0.5);
    TapGuided<UICoachSelect>("firstCoach");
    EXPECT_EQ(Text<UICoachDetail>("ActiveBtnText"), "上场");
    // This is the value of a coach at level 1 with one star.
    EXPECT_EQ(Text<UICoachDetail>("StrengthValText"), "4");
    // This value includes the coach's training.
    const std::string endurance = Text<UICoachDetail>("EnduranceValText");
    TapGuided<UICoachDetail>("ActiveBtn");
    EXPECT_EQ(Slot().coachId, Coach);
    EXPECT_EQ(coaches.uicache.selectedSlot, 1);
    EXPECT_FALSE(Shows<UICoach>("nobody"));
    EXPECT_EQ(Text<UICoachLvUp>("LvText"), "1");
    EXPECT_EQ(Text<UICoach>("PowerText"), "4");
    EXPECT_EQ(Text<UICoach>("EnduranceText"), endurance);
    // The gain of the next level: the power is 4 now and 5 at level 2, as
    // GiftsRaiseTheLevelUnlessTheServerRefuses shows.
    EXPECT_EQ(Text<UICoach>("AddPowerText"), "+1");
}

TEST_F(CoachTest, ALockedSlotSaysAtWhichLevelItOpens) {
    RecruitFirstCoach();
    // Child 0 is the slot of the first coach, so this taps the second one.
    engine::Input::Tap(Middle(Node<UICoach>("slots").Child(1)));
    Run(0.2);
    EXPECT_EQ(Text<UITips>("tip"), "达到6级解锁");
}

TEST_F(CoachTest, ClosesWithItsTab) {
    RecruitFirstCoach();
    // The level panel belongs to the page and has to close with it.
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Course);
    EXPECT_FALSE(UICoach::IsOpen());
    EXPECT_FALSE(UICoachLvUp::IsOpen());
}

TEST_F(CoachTest, LimitsTheRecruitmentsOfADay) {
    constexpr int DailyLimit = 60, Ticket = 20005;
    // Refers to the server's own state, so a change takes effect when the panel next asks for its
    // data.
    Share::LotteryCoachData& day =
        *server->Player().State<Coach::GetLotteryCoachDataRsp>().mutable_data();
    // The free recruitment is used up first, because otherwise its button would take the place of
    // the paid one.
    day.set_freecount(1);
    SetItemCount(Ticket, 10);
    const auto open = [&](int draws) {
        day.set_daycount(draws);
        UICoachRecruit::Open();
        Run(0.5);
        return Shows<UICoachRecruit>("LotteryTenBtn")
                   ? "ten"
                   : "one" + DisabledReason<UICoachRecruit>("disabledReasonOne");
    };
    // With 50 of 60 draws made, exactly ten are left, so ten at once are still possible. With 51
    // made just single draws remain, and with 60 the single button gives a reason why it is
    // disabled.
    EXPECT_EQ(open(DailyLimit - 10), "ten");
    EXPECT_EQ(open(DailyLimit - 9), "one");
    EXPECT_EQ(open(DailyLimit), "one今日次数已用完");
    // A new day must bring back the free recruitment while the panel is open, without opening it
    // again.
    BeginDay();
    EXPECT_TRUE(Shows<UICoachRecruit>("LotteryFreeBtn"));
}

TEST_F(CoachTest, ChosenGiftsPreviewTheProgress) {
    RecruitFirstCoach();
    Tap<UICoachLvUp>("PresentBtn");
    EXPECT_EQ(Text<UITips>("tip"), "未添加任何道具，无法赠送！");
    EXPECT_EQ(DisabledReason<UICoachLvUp>(), "先添加礼物");
    TakeSounds();
    engine::Input::Tap(Gift(0));
    Run(0.1);
    EXPECT_EQ(DisabledReason<UICoachLvUp>(), "");
    // One gift of this kind is worth 10 of the 20 points that level 1 needs. The second one fills
    // the bar, so the third is refused.
    EXPECT_EQ(Text<UICoachLvUp>("ExpText"), "10(<color=#b8fc2b>+10</color>)/20");
    engine::Input::Tap(Gift(0));
    Run(0.1);
    engine::Input::Tap(Gift(0));
    Run(0.2);
    EXPECT_EQ(Text<UITips>("tip"), "进度已满无法继续添加！");
    const std::string click = "sfx_general_btn ";
    // The refused third tap makes the sound of a click too, and the message adds its own.
    EXPECT_EQ(TakeSounds(), click + click + click + "sfx_toast ");
    Tap<UICoachLvUp>("ClearBtn");
    EXPECT_EQ(Text<UICoachLvUp>("ExpText"), "0/20");
    Tap<UICoachLvUp>("AutoAddBtn");
    // Adding gifts automatically stops at the 20 points that the level needs.
    EXPECT_EQ(Text<UICoachLvUp>("ExpText"), "20(<color=#b8fc2b>+20</color>)/20");
}

TEST_F(CoachTest, GiftsRaiseTheLevelUnlessTheServerRefuses) {
    RecruitFirstCoach();
    Tap<UICoachLvUp>("AutoAddBtn");
    SimulateFaults("code 102 for UpgradeCoachLevelReq");
    Tap<UICoachLvUp>("PresentBtn");
    // After the refusal the gifts are still chosen, so the player can try again with the same tap.
    EXPECT_EQ(Text<UICoachLvUp>("ExpText"), "20(<color=#b8fc2b>+20</color>)/20");
    // An empty text ends the simulated faults.
    SimulateFaults("");
    TakeSounds();
    Tap<UICoachLvUp>("PresentBtn");
    EXPECT_EQ(Text<UICoachLvUp>("LvText"), "2");
    EXPECT_EQ(TakeSounds(), "sfx_general_btn sfx_level_up ")
        << "the new power must not be heard as well";
    // The 20 points are used up by the first level, and the next one needs 40.
    EXPECT_EQ(Text<UICoachLvUp>("ExpText"), "0/40");
    Run(0.5);
    EXPECT_EQ(Text<UICoach>("PowerText"), "5");
}

TEST_F(CoachTest, ShowsWhereToGetCoinsIfTheyAreMissingForALevel) {
    RecruitFirstCoach();
    SetItemCount(ItemConfManager::coinID, 0);
    SetItemCount(Towel, 1);
    // The counts were changed directly, so the panel has to be told before the gift can be tapped.
    Refresh();
    engine::Input::Tap(Gift(1));
    Run(0.1);
    Tap<UICoachLvUp>("PresentBtn");
    // Instead of a request to raise the level, the tap asks for the goods of the shop.
    EXPECT_EQ(TakeRequests(), "GetGoodsDataReq ");
}

TEST_F(CoachTest, OneGiftCanRaiseTheLevelSeveralTimes) {
    constexpr int SignedShuttle = 71003;  // worth 200 points
    RecruitFirstCoach();
    // Enough coins, so that just the points limit the levels in this test.
    GiveItem(ItemConfManager::coinID, 1000);
    GiveItem(SignedShuttle, 1);
    engine::Input::Tap(Gift(2));
    Run(0.1);
    EXPECT_EQ(Text<UICoachLvUp>("PresentObj"), "赠送");
    // The gift brings 200 points. Level 1 takes 20, which leaves 180 of 40, and level 2 takes 40,
    // which leaves 140 of 60. The first tap gives the gift, and the second merely uses points that
    // are left over.
    for (const char* const progress : {"180/40", "140/60"}) {
        EXPECT_EQ(DisabledReason<UICoachLvUp>(), "");
        Tap<UICoachLvUp>("PresentBtn");
        EXPECT_EQ(Text<UICoachLvUp>("ExpText"), progress);
        EXPECT_EQ(Text<UICoachLvUp>("PresentObj"), "升级") << "there are no gifts to give";
    }
}

// The player chooses a gift for a coach and then buys more gifts. The purchase must not reset the
// choice.
TEST_F(CoachTest, KeepsChosenGiftsWhenItemsChange) {
    RecruitFirstCoach();
    engine::Input::Tap(Gift(0));
    Run(0.1);
    SetItemCount(Towel, 7);
    Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    // The same item that Gift(1) taps. Its count must change while the progress of the chosen gift
    // stays as it was.
    const engine::SceneObject& towels = Node<UICoachLvUp>("CoachGiftParent").Child(2);
    EXPECT_EQ(towels.Find("countText")->Get<engine::Text>()->text, "7");
    EXPECT_EQ(Text<UICoachLvUp>("ExpText"), "10(<color=#b8fc2b>+10</color>)/20");
}

TEST_F(CoachTest, RequiresABreakthroughAtFullProgress) {
    RecruitFirstCoach();
    // Changes the slot on the server and on the client alike. If just one side changed, the panel
    // would show a level for which the server does not accept the next step.
    const auto setLevel = [&](int level, int exp) {
        for (auto& slot : *server->Player().Snapshot().mutable_slots())
            if (slot.id() == 1) {
                slot.set_coachlv(level);
                slot.set_coachlvexp(exp);
                Slot().coachLv = level;
                Slot().coachLvExp = exp;
            }
        Refresh();
    };
    // At level 5 the limit is 100 points, so 90 leave room for one more gift. The account level is
    // still too low, and the button names it as the reason.
    setLevel(5, 90);
    EXPECT_EQ(DisabledReason<UICoachLvUp>(), "需要角色等级达到4级");
    Tap<UICoachLvUp>("PresentBtn");
    EXPECT_EQ(Text<UITips>("tip"), "需要角色等级达到4级！");
    // The account level is raised on the client, and the server receives the experience, so that
    // both sides let the coach go on.
    player.userData->accountLevel = 10;
    server->Player().Give({ItemConfManager::expID}, {20000});
    GiveItem(Towel, 1);
    GiveItem(ItemConfManager::coinID, 10000);
    engine::Input::Tap(Gift(1));
    Run(0.1);
    // The towel is worth 50 points: 90 + 50 = 140, which is above the limit of 100.
    EXPECT_EQ(Text<UICoachLvUp>("ExpText"), "140(<color=#b8fc2b>+50</color>)/100");
    // The first tap gives the gift and turns the button into the one for the breakthrough. The
    // second tap comes so soon that the player still meant the gift.
    TapTwice<UICoachLvUp>("PresentBtn");
    EXPECT_EQ(Slot().coachLv, 5) << "the second tap must not start the breakthrough";
    EXPECT_TRUE(Shows<UICoachLvUp>("BreakthroughObj"));
    EXPECT_EQ(Text<UICoachLvUp>("BreakthroughCountText"), "10/10");
    // Full progress accepts no further gifts until the breakthrough is made.
    Tap<UICoachLvUp>("AutoAddBtn");
    EXPECT_EQ(Text<UITips>("tip"), "进度已满无法继续添加！");
    Tap<UICoachLvUp>("PresentBtn");
    EXPECT_EQ(Slot().coachLv, 6);
    // The breakthrough has used all ten notes that the count above showed.
    EXPECT_EQ(player.itemDatas->GetItemCount(Notes), 0);

    // Level 40 is the last one, so the progress, the button and the gain disappear. Another button
    // leads to the quality instead.
    setLevel(40, 0);
    EXPECT_EQ(Text<UICoachLvUp>("LvText"), "max");
    EXPECT_TRUE(Shows<UICoachLvUp>("MaxLvBtn"));
    EXPECT_FALSE(Shows<UICoachLvUp>("PresentBtn"));
    EXPECT_FALSE(Shows<UICoachLvUp>("ExpText"));
    EXPECT_FALSE(Shows<UICoach>("AddPowerText"));
    Tap<UICoachLvUp>("StarUpVirtualBtn");
    EXPECT_TRUE(UICoachStarUp::IsOpen());
}

TEST_F(CoachTest, RaisingTheQualityCostsCardsAndShowsTheGain) {
    RecruitFirstCoach();
    Tap<UICoach>("rpStarUp");
    ASSERT_TRUE(UICoachStarUp::IsOpen());
    EXPECT_FALSE(UICoachLvUp::IsOpen());
    EXPECT_EQ(Text<UICoachStarUp>("StarUpBtnText"), "进阶至初级");
    Tap<UICoachStarUp>("StarUpBtn");
    // The player has no cards for this coach, so the tap must not reach the server.
    EXPECT_EQ(TakeRequests(), "");
    UiMore::Close();

    GiveItem(CoachCard, 2);
    // Read before the quality rises, because the panel of the result shows the old value next to
    // the gain.
    const std::string endurance = Text<UICoach>("EnduranceText");
    Tap<UICoachStarUp>("StarUpBtn");
    EXPECT_EQ(TakeRequests(), "UpgradeCoachStarReq ");
    EXPECT_EQ(coaches.coachData[Coach].star, 2);
    ASSERT_TRUE(UICoachStarUpSucceed::IsOpen());
    EXPECT_FALSE(UIPowerChangeTip::IsOpen()) << "before the player has closed the panel";
    // The power before the change, with the gain in the next text.
    EXPECT_EQ(Text<UICoachStarUpSucceed>("AttrPowerText"), "4");
    EXPECT_EQ(Text<UICoachStarUpSucceed>("AddPowerText"), "+1");
    EXPECT_EQ(Text<UICoachStarUpSucceed>("AttrEnduranceText"), endurance) << "includes training";
    Tap<UICoachStarUpSucceed>("MaskBtn");  // the first tap only ends the opening animation
    EXPECT_TRUE(UICoachStarUpSucceed::IsOpen());
    Tap<UICoachStarUpSucceed>("MaskBtn");
    EXPECT_FALSE(UICoachStarUpSucceed::IsOpen());

    // The mark on the reward, which must appear at star 12 and not earlier.
    const engine::SceneObject& received =
        *Node<UICoachStarUp>("stars").Find("reward/RewardRareBg/ReceivedObj");
    for (const int star : {11, 12}) {
        coaches.coachData[Coach].star = star;
        Refresh();
        EXPECT_EQ(received.ActiveInHierarchy(), star == 12) << "the keepsake for " << star;
    }
    // Star 13 is the highest, so the button gives way to a note.
    coaches.coachData[Coach].star = 13;
    Refresh();
    EXPECT_FALSE(Shows<UICoachStarUp>("StarUpBtn"));
    EXPECT_TRUE(Shows<UICoachStarUp>("StarUpMaxObj"));
}

TEST_F(CoachTest, HidesTheInterfaceDuringTraining) {
    RecruitFirstCoach();
    UICoachLvUp::Close();
    UICoachExercise::Open();
    Run(0.3);
    EXPECT_EQ(Node<UICoachExercise>("exerciseItems").ChildCount(), 6);
    const auto alpha = [] {
        return Node<UICoach>("canvasGroup").Get<engine::CanvasGroup>()->alpha;
    };
    Tap<UICoachExercise>("SkillUpBtn");
    EXPECT_EQ(Slot().trainingLv, 2);
    // The page is hidden at once and must be visible again three seconds later, when the training
    // animation has ended.
    EXPECT_EQ(alpha(), 0);
    Run(3);
    EXPECT_EQ(alpha(), 1);
    EXPECT_EQ(DisabledReason<UICoachExercise>(), "需教练达到3级");
    // Gives the player plenty of this item, so that the coach's level is the one reason left for
    // the refusal.
    GiveItem(20004, 20);
    Tap<UICoachExercise>("SkillUpBtn");
    EXPECT_EQ(Text<UITips>("tip"), "需教练达到3级！");
    EXPECT_EQ(Slot().trainingLv, 2);
}

TEST_F(CoachTest, CoachesChangePlacesButLeaveNoneEmpty) {
    constexpr int Other = 1002;
    RecruitFirstCoach();
    // Opens the detail panel as if the player had come from the given slot. The panel takes the
    // coach and the slot from the cache, so both are set before it opens. Returns the reason why
    // its button is disabled, or an empty text.
    const auto chooseFor = [&](int slot) {
        coaches.uicache.showDetailCoachId = Coach;
        coaches.uicache.changeSlot = slot;
        UICoachDetail::Open();
        Run(0.5);
        return DisabledReason<UICoachDetail>();
    };
    EXPECT_EQ(chooseFor(1), "已上场");
    EXPECT_EQ(chooseFor(2), "已上场") << "the first slot would become empty";
    Tap<UICoachDetail>("ActiveBtn");
    EXPECT_EQ(TakeRequests(), "");
    coaches.coachData[Other] = {.id = Other, .star = 1};
    // With a coach in slot 2 as well, the two can change places and no slot becomes empty, so the
    // button is enabled.
    coaches.slotData[2].coachId = Other;
    EXPECT_EQ(chooseFor(2), "");
}

// Only tall windows have room for both.
TEST_F(CoachTest, HidesTheStarsWhileTheUnfoldedSkillsWouldCoverThem) {
    RecruitFirstCoach();
    Tap<UICoach>("rpStarUp");
    Tap<UICoachStarUp>("FoldOpenBtn");
    // The low height comes twice, so that the stars must also disappear again when a tall window
    // shrinks.
    for (const int height : {960, 1200, 960}) {
        engine::Screen::SetSize(540, height);
        Run(0.1);
        EXPECT_EQ(Shows<UICoachStarUp>("stars"), height == 1200) << height;
    }
    Tap<UICoachStarUp>("FoldCloseBtn");
    EXPECT_TRUE(Shows<UICoachStarUp>("stars"));
}

// Wide screens have room for more coaches in a row.
TEST_F(CoachTest, PlacesOfMissingCoachesFollowTheOwnedOnes) {
    // Four coaches are owned, and there are eight places, so four places remain without a card.
    for (int id = 1001; id <= 1004; ++id) coaches.coachData[id] = {.id = id, .star = 1};
    for (const int width : {540, 720}) {
        engine::Screen::SetSize(width, 960);
        UICoachSelect::Open();
        Run(0.8);
        // Collects the centres of the visible children whose names begin with the given text.
        // Hidden children are skipped, because they take up no place.
        const auto shown = [](const engine::SceneObject& list, std::string_view name) {
            std::vector<engine::Vector2> places;
            for (const auto& child : list.Children())
                if (child->ActiveSelf() && child->Name().starts_with(name))
                    places.push_back(engine::Rectangle::Of(*child)->ScreenRect().Center());
            return places;
        };
        const auto cards = shown(Node<UICoachSelect>("CoachParent"), "CoachSelectItem");
        const auto places = shown(Node<UICoachSelect>("places"), "place");
        ASSERT_EQ(cards.size(), 4u);
        ASSERT_EQ(places.size(), 8u);
        // The first four places must lie exactly under the cards at both widths. Otherwise the
        // empty places would not continue the rows of the cards.
        for (std::size_t i = 0; i < cards.size(); ++i)
            EXPECT_LT(engine::Length(cards[i] - places[i]), 1) << width << ": " << i;
        UICoachSelect::Close();
    }
}

TEST_F(CoachTest, EndsAStoryWhenTheSelectionOfACoachCloses) {
    player.plotData->RegisterGuide7Event(101);
    // The panel is not open, so this call must not end the story.
    UICoachSelect::Close();
    UICoachSelect::Open();
    Run(0.5);
    EXPECT_THAT(TakeRequests(), testing::Not(testing::HasSubstr("PlotEndReq")));
    // Closing the open panel with its button is what ends the story on the server.
    Tap<UICoachSelect>("CloseBtn");
    Run(0.1);
    EXPECT_THAT(TakeRequests(), testing::HasSubstr("PlotEndReq"));
}

TEST_F(CoachTest, LobbyTabOpensAndClosesTheCoachPage) {
    // The levels are raised first, so that the missing coach is what keeps the tab closed.
    player.userData->accountLevel = 30;
    player.battleLvData->data->bestLv = 20;
    UIBottomMenu::Open();
    Run(0.5);
    Tap<UIBottomMenu>("tagCourse");
    EXPECT_FALSE(UICoach::IsOpen());
    EXPECT_EQ(Text<UITips>("tip"), "请去签约获取教练！");
    // The player owns all coaches, each at the highest quality.
    for (int id = 1001; id <= 1008; ++id) coaches.coachData[id] = {.id = id, .star = 13};
    for (int slot = 1; slot <= 3; ++slot)
        coaches.slotData[slot] = {
            .id = slot, .coachId = 1000 + slot, .coachLv = 40, .skillLv = 5, .trainingLv = 10};
    Tap<UIBottomMenu>("tagCourse");
    ASSERT_TRUE(UICoach::IsOpen());
    for (const char* tab : {"rpStarUp", "rpTrain", "rpLvUp"}) {
        Tap<UICoach>(tab);
        EXPECT_FALSE(Shows<UICoach>("AddPowerText")) << tab;
        EXPECT_FALSE(Node<UICoach>(tab).Get<RedPointShowItem>()->imageAssetDB->ActiveSelf());
    }
    UICoachSelect::Open();
    Run(0.5);
    Tap<UIBottomMenu>("tagCourse");  // a tap on the tab returns to the coach page
    EXPECT_FALSE(UICoachSelect::IsOpen());
    EXPECT_TRUE(UICoach::IsOpen());
    Tap<UICoach>("AttributeBtn");
    EXPECT_FALSE(Shows<UICoachAttribute>("noSkills"));
    std::string sums;
    for (const auto* text :
         Panels::Find(UICoachAttribute::Info()).View()->Object().GetAllInChildren<engine::Text>())
        sums += text->text + " ";
    // The strength of the three coaches in the slots is added up in one line.
    EXPECT_NE(sums.find("力量 131 "), sums.npos) << "includes the coaches' training: " << sums;
    Tap<UICoachAttribute>("CloseBtn");
    Tap<UIBottomMenu>("tagMain");
    EXPECT_FALSE(UICoach::IsOpen());
    EXPECT_FALSE(UICoachLvUp::IsOpen());
}

// The player draws three cards, and the second one is a new coach. A page introduces this coach
// even if the player skips the cards.
TEST_F(CoachTest, PausesTheCardsWhileACoachIsIntroduced) {
    CoachUICache& cache = coaches.uicache;
    for (const int card : {70001, 70002, 70003})
        cache.lotteryReward.push_back({.rewardId = card, .isNew = card == 70002});
    // When the player skips the animations, just the new coach is introduced, which makes one
    // page. Otherwise all three cards have one.
    for (const auto& [isSkipping, introduced] : {std::pair(true, 1), {false, 3}}) {
        cache.skipGetCoachAnim = isSkipping;
        TakeSounds();
        UICoachCardDraw::Open();
        Run(0.1);
        EXPECT_EQ(TakeSounds(), isSkipping ? "sfx_card_turn " : "sfx_general_get ");
        int pages = 0;
        // The limit of five ends the loop even if a page does not close, and the count below then
        // fails.
        for (; pages < 5; ++pages) {
            // A tap during the opening animation has no effect, so the page gets time to finish
            // it.
            Run(2);
            if (!UICoachAnimation::IsOpen()) break;
            Tap<UICoachAnimation>("Bg");
        }
        EXPECT_EQ(pages, introduced);
        Tap<UICoachCardDraw>("CloseBtn");
        EXPECT_FALSE(UICoachCardDraw::IsOpen());
    }
}

// Two drawn cards show the same new coach. The second card must show the coach's progress, although
// the server sends the coach's data later.
TEST_F(CoachTest, ShowsProgressForASecondCardOfANewCoach) {
    constexpr int Card = 70002, Drawn = 1002;
    for (const bool isNew : {true, false})
        coaches.uicache.lotteryReward.push_back({.rewardId = Card, .isNew = isNew});
    // The client must not know the coach when the cards open. The data comes with the push below.
    coaches.coachData.erase(Drawn);
    UICoachCardDraw::Open();
    Run(0.5);
    Coach::NotifyCoachs push;
    push.add_coachs()->set_id(Drawn);
    push.mutable_coachs(0)->set_star(2);
    server->Notify(push);
    Run(0.1);
    std::vector<bool> counts;
    for (const auto* card :
         Node<UICoachCardDraw>("ElmParent").GetAllInChildren<engine::CanvasGroup>())
        counts.push_back(card->Object()
                             .Find("coachObj/coachConvertObj/parts/coachProgressText")
                             ->ActiveInHierarchy());
    // The first card introduces the coach and shows no progress. The second one is a duplicate and
    // shows it as soon as the push has arrived.
    EXPECT_EQ(counts, (std::vector{false, true}));
}

TEST_F(CoachTest, FastSwipeTurnsThePage) {
    RecruitFirstCoach();
    coaches.uicache.showDetailCoachId = Coach;
    UICoachDetail::Open();
    Run(0.5);
    const engine::ScrollView& pages = *Panels::Find(UICoachDetail::Info())
                                           .View()
                                           ->Object()
                                           .GetAllInChildren<engine::ScrollView>()[0];
    const engine::Vector2 middle = Middle(pages.Object());
    // Moves the finger by the given step in each of the frames, lets go and waits until the page
    // has come to rest. Returns the position of the pages, from 0 for the first to 1 for the last.
    const auto swipe = [&](float step, int frames) {
        engine::Input::Down(middle);
        for (int i = 1; i <= frames; ++i) {
            engine::Input::Move(middle + engine::Vector2(step * static_cast<float>(i), 0));
            Run(1 / 60.0);
        }
        engine::Input::Up(middle + engine::Vector2(step * static_cast<float>(frames), 0));
        Run(0.5);
        return pages.HorizontalPosition();
    };
    // The finger moves 6 times by 20, so 120 in a tenth of a second. The slow swipe covers 20 in a
    // third of a second. There are three pages, so the middle one is at 0.5.
    EXPECT_NEAR(swipe(-20, 6), 0.5f, 0.01f);  // a short, fast swipe turns the page
    EXPECT_NEAR(swipe(-1, 20), 0.5f, 0.01f);  // a short, slow swipe does not turn the page
    EXPECT_NEAR(swipe(-20, 6), 1, 0.01f);
    EXPECT_NEAR(swipe(-20, 6), 1, 0.01f);  // there is no further page
}

// A table row made by hand with the fields that NextUpgrade reads. The two vectors belong
// together: the number at an index is the value of the type at the same index.
struct Row {
    int CoinNum, MaterialId, MaterialNum;
    std::vector<int> AttributeType, AttributeNum;
};

TEST(NextStepTest, ComputesTheGainOfTheNextLevel) {
    // The types are in a different order in the two rows, so they must be matched by type and not
    // by index: type 1 rises from 5 to 9, type 7 from 2 to 4.
    const Row now{0, 0, 0, {1, 7}, {5, 2}}, next{0, 0, 0, {7, 1, 6}, {4, 9, 1}};
    const NextUpgrade upgrade{&now, &next};
    EXPECT_EQ(upgrade.Gain(1), 4);
    EXPECT_EQ(upgrade.Gain(7), 2);
    // Type 6 is missing from the current row, which gives no gain although the next row has it.
    EXPECT_EQ(upgrade.Gain(6), 0);
    // The template argument is written out because it cannot be deduced from a null pointer. A
    // missing next row marks the last level, and its gains are 0.
    const NextUpgrade<Row> last{&now, nullptr};
    EXPECT_TRUE(last.IsLast());
    EXPECT_EQ(last.Gain(1), 0);
    // Just the amount that the player has turns red, because 8 is less than the 10 needed.
    EXPECT_EQ(CostText(8, 10, false), "<color=red>8</color>/10");
}

}  // namespace
