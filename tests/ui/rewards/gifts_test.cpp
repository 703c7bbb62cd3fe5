/*
 * Checks the sign-in page and the gift pack, which both decide from a number of days and a set of
 * claimed days whether to offer a reward, confirm it or ask for patience. In the set, the bit for
 * a day is its number minus one. Tests put a state into the client's data, the server's or both,
 * send the event or call that refreshes the panel, and then compare the names of the visible
 * nodes. The sign-in page also returns to its own choice of day when the description of a reward
 * closes.
 */
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "data/item_helper.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/shop_datas.h"
#include "engine/ui/input.h"
#include "gameserver/activity.pb.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

class GiftsTest : public LobbyTest {
  protected:
    // Joins the names of the visible nodes in the order given, with a space after each. One
    // comparison therefore covers the hidden nodes too: "ReceiveBtn " means that the other names
    // passed in are hidden.
    template <class Panel>
    static std::string Shown(std::initializer_list<const char*> nodes) {
        std::string shown;
        for (const char* node : nodes)
            if (Node<Panel>(node).ActiveInHierarchy()) shown += std::string(node) + " ";
        return shown;
    }
};

// The page on which players claim a reward for each of their first seven days.
class SignInTest : public GiftsTest {
  protected:
    // Taking the requests here removes those from opening the page, so a test sees just its own.
    SignInTest() {
        uisignin::Open();
        Run(0.5);
        TakeRequests();
    }
    static std::string Buttons() {
        return Shown<uisignin>({"ReceiveBtn", "ReceivedBtn", "ToReceiveObj", "AgainBtn"});
    }
    // Days count from 1 and the children from 0, so day 5 is child 4. The tap opens the
    // description of the reward, and closing that is what ends the selection.
    void TapDay(int day) {
        engine::Input::Tap(
            Node<uisignin>("items").Child(day - 1).Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.5);
    }
};

TEST_F(SignInTest, ClaimsTheRewardOfTodayOnce) {
    EXPECT_EQ(Buttons(), "ReceiveBtn ");
    Tap<uisignin>("ReceiveBtn");
    EXPECT_EQ(TakeRequests(), "SignReq ");
    EXPECT_EQ(Buttons(), "ReceivedBtn AgainBtn ");
}

TEST_F(SignInTest, SaysWhenALaterRewardCanBeClaimed) {
    Tap<uisignin>("ReceiveBtn");
    Tap<UIRewardList>("CloseBtn");
    Run(3);  // waits until the reward has moved to the player's counter
    TapDay(5);
    EXPECT_EQ(Buttons(), "ToReceiveObj ");
    // Today is day 1, so day 5 is four days away.
    EXPECT_EQ(Text<uisignin>("ToReceiveText"), "4天后可领取");
    Dispatch(EventsDef::ON_GENERAL_ITEM_POPUP_CLOSE);
    EXPECT_EQ(Buttons(), "ReceivedBtn AgainBtn ") << "back to today";
}

TEST_F(SignInTest, ClaimsMissedDaysInTheOrderOfTheServer) {
    // On the third day, the player has not claimed the rewards of the first two days.
    Share::SignData& missed = *server->Player().State<Activity::OpenSignRsp>().mutable_data();
    missed.set_total(3);
    // Bit 2 stands for day 3: today's reward is claimed, and bits 0 and 1 show that days 1 and 2
    // are not. The client gets the same values below.
    missed.set_receive(0b100);
    *player.activityData->data = {.total = 3, .receive = 0b100};
    Dispatch(EventsDef::ON_SIGN_IN_STATE_UPDATE);
    EXPECT_EQ(Buttons(), "ReceiveBtn AgainBtn ") << "the player need not find a missed day first";
    TapDay(1);
    const auto isSelected = [](int day) {
        return Node<uisignin>("items").Child(day - 1).Find("chosenObj")->ActiveSelf();
    };
    EXPECT_TRUE(isSelected(1)) << "while a card describes its reward";
    Dispatch(EventsDef::ON_GENERAL_ITEM_POPUP_CLOSE);
    EXPECT_TRUE(isSelected(2)) << "the server gives this reward first";
    TakeRequests();
    Tap<uisignin>("ReceiveBtn");
    EXPECT_EQ(TakeRequests(), "SignReq ");
    // The claim adds bit 1, for day 2, to the 0b100 from before. Day 1 is still open, which is why
    // the button stays.
    EXPECT_EQ(player.activityData->data->receive, 0b110);
    EXPECT_EQ(Buttons(), "ReceiveBtn AgainBtn ") << "for the other missed day";
}

TEST_F(SignInTest, TheOpenWindowOffersTheRewardOfANewDay) {
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(10);  // opens the sign-in
    Share::SignData& signedIn = *server->Player().State<Activity::OpenSignRsp>().mutable_data();
    // Day 1 is followed by day 2, and day 7 by day 1 of a new round.
    for (const auto& [today, tomorrow] : {std::pair(1, 2), {7, 1}}) {
        signedIn.set_total(today);
        // Sets the bits of every day up to today: 1 for day 1, and 127 for day 7. Nothing is left
        // to claim until the new day begins.
        signedIn.set_receive((1 << today) - 1);
        player.activityData->OpenSign({});
        Run(0.1);
        EXPECT_EQ(Buttons(), "ReceivedBtn AgainBtn ");
        BeginDay();
        EXPECT_EQ(player.activityData->data->total, tomorrow);
        EXPECT_EQ(Buttons(), "ReceiveBtn ");
    }
}

TEST_F(SignInTest, DoesNotOpenAgainAfterThePlayerHasClosedIt) {
    // Stands for a request to open the page that is still pending. Closing the page has to clear
    // it.
    player.activityData->toOpenSign = true;
    uisignin::Close();
    EXPECT_FALSE(player.activityData->toOpenSign);
}

TEST_F(SignInTest, AcceptsAnyNumberOfDays) {
    *player.activityData->data = {};
    Dispatch(EventsDef::ON_GENERAL_ITEM_POPUP_CLOSE);
    EXPECT_EQ(Buttons(), "ToReceiveObj ") << "before the first day there is nothing to take";
    // Far more than the seven days that have a card, so the page must not use the number as an
    // index without a limit.
    player.activityData->data->total = 1000;
    Dispatch(EventsDef::ON_GENERAL_ITEM_POPUP_CLOSE);
    EXPECT_EQ(Buttons(), "ReceiveBtn ") << "an invalid number of days does no harm";
}

TEST_F(GiftsTest, GiftPackShowsWhetherToBuyClaimOrWait) {
    // The fields follow the same scheme as in the sign-in: {2, 1} has two gifts due with the
    // second unclaimed, while in {3, 7} the three bits for three gifts are set.
    struct Case {
        int total, receive;
        const char* shown;
    };
    UIFirstGiftPack::Open();
    Run(0.5);
    for (const Case& state :
         {Case{0, 0, "buyBtn "}, Case{1, 0, "receiveBtn "}, Case{1, 1, "waitBtn "},
          Case{2, 1, "receiveBtn "}, Case{3, 7, "waitBtn "}}) {
        UIFirstGiftPack::RefreshUI(GiftData{.total = state.total, .receive = state.receive});
        EXPECT_EQ(Shown<UIFirstGiftPack>({"buyBtn", "receiveBtn", "waitBtn"}), state.shown)
            << state.total << " " << state.receive;
    }
    EXPECT_EQ(Text<UIFirstGiftPack>("later"), "礼物已全部领取");
    player.shopDatas->giftData = GiftData{.total = 1};
    // Because the server refuses the request, the reopened panel can rely just on the data set
    // above, in which one gift is due and none is claimed.
    SimulateFaults("code 102 for OpenGiftReq");
    UIFirstGiftPack::Close();
    UIFirstGiftPack::Open();
    Run(0.5);
    EXPECT_EQ(Shown<UIFirstGiftPack>({"buyBtn", "receiveBtn", "waitBtn"}), "receiveBtn ")
        << "after a refusal, the panel shows what is known";
    EXPECT_FALSE(ItemHelper::IsFirstGiftTodayToggle());
    Tap<UIFirstGiftPack>("btnTodayPop");
    EXPECT_TRUE(ItemHelper::IsFirstGiftTodayToggle());
    EXPECT_EQ(Shown<UIFirstGiftPack>({"nodeTodayPop"}), "nodeTodayPop ");
}

}  // namespace
