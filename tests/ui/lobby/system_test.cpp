/*
 * Tests the lobby's system panels: settings, mail, announcements, offers for items, the item card,
 * feedback, the power display and touch effects. Most tests prepare the state of the server or
 * player, open a panel, run some time and compare what the nodes show. Data changed directly in
 * the player's lists or counts reaches an open panel only through an event, which the test then
 * dispatches itself. Several tests keep a reference to a node or text across a change, which works
 * only while the panel updates its rows in place.
 */
#include "config/config_mgr.h"
#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/texts/tr.h"
#include "core/utils/ui_const.h"
#include "data/email_data.h"
#include "data/jump_module.h"
#include "data/player_helper.h"
#include "engine/scene/template_words.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "gameserver/mail.pb.h"
#include "match/battle_manager.h"
#include "support/lobby_test.h"
#include "ui/framework/lists/ui_grid_layout.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

namespace {

struct SystemPanelsTest : LobbyTest {
    // Taps the button of the first way to get the item that UiMore shows.
    void TapFirstOffer() {
        // UiMore must be open and have built its rows, since the result of Find is used without a
        // check. If there are several rows, the path leads to the first.
        const engine::SceneObject* const button =
            Node<UiMore>("approachParent").Find("approachPrefab(Clone)/receiveBtn");
        engine::Input::Tap(engine::Rectangle::Of(*button)->ScreenRect().Center());
    }
};

TEST(TextWithImageTest, FindsTheFirstImageUrlInAText) {
    // Joined together, before, url and after give the original text in each case. A URL ends at
    // the first image extension that no letter follows: "a.jpg.png" ends after ".jpg", but
    // "a.pngs" is no image. Upper and lower case are equal. Spaces end a URL, including the
    // no-break space and the wide Chinese space, so the search goes on behind them. Without a
    // match, the whole text is in before.
    const struct {
        const char *text, *before, *url, *after;
    } cases[] = {
        {"a https://x.cn/a.png?v=2 b", "a ", "https://x.cn/a.png", "?v=2 b"},
        {"http://x.cn/a.jpg.png", "", "http://x.cn/a.jpg", ".png"},
        {"看 HTTP://x.cn/A.PNG，再看 http://x.cn/b.png", "看 ", "HTTP://x.cn/A.PNG",
         "，再看 http://x.cn/b.png"},
        {"http://x.cn/a.pngs http://x.cn/b.gif", "http://x.cn/a.pngs ", "http://x.cn/b.gif", ""},
        {"http://x.cn/a\u00A0http://x.cn/b.png", "http://x.cn/a\u00A0", "http://x.cn/b.png", ""},
        {"http://x.cn/a　http://x.cn/b.png", "http://x.cn/a　", "http://x.cn/b.png", ""},
        {"../../secret.png", "../../secret.png", "", ""},
        {"http://x.cn/ a.png", "http://x.cn/ a.png", "", ""},
        {"", "", "", ""}};
    for (const auto& [text, before, url, after] : cases) {
        const TextWithPicture found = PlayerHelper::TryGetPngHttpUrl(text);
        EXPECT_EQ(found.before, before) << text;
        EXPECT_EQ(found.url, url) << text;
        EXPECT_EQ(found.after, after) << text;
    }
}

TEST_F(SystemPanelsTest, TheSwipeSensitivityNeverFallsBelowItsMinimum) {
    // Starts above the minimum, so the 0.5 read below must come from moving the slider to 0.
    ConfigMgr::GetInstance().SetSwipSensitivity(1);
    UISetting::Open();
    Run(0.5);
    Node<UISetting>("SliderSensitivity").Get<engine::Slider>()->SetValue(0);
    EXPECT_EQ(ConfigMgr::GetInstance().GetSwipSensitivity(), 0.5f);
}

TEST_F(SystemPanelsTest, AMailCanBeDeletedAfterClaimingItsRewards) {
    TR::Add(UIConst::CONFIG_ROOT + "/xml/UI.xml", TR::CN);
    TR::SetCurrent(TR::CN);
    player.emailData->GetEmailList();
    Run(0.5);
    ASSERT_TRUE(UIEmail::IsOpen());
    EXPECT_FALSE(Node<UIEmail>("noEmail").ActiveSelf());
    // Remembered because the list must shrink by exactly one when the claimed mail is deleted.
    const auto count = player.emailData->listMail.size();
    // Takes the first mail with rewards. The result is used without a check, so the server's test
    // data must contain one.
    const auto withPresents =
        std::ranges::find_if(player.emailData->listMail, &Mail::MailPreview::is_award);
    player.emailData->ReadMail(withPresents->id());
    Run(0.5);
    EXPECT_TRUE(Node<UIEmailDetail>("scrollReward").ActiveSelf());
    EXPECT_EQ(Text<UIEmailDetail>("labconfirm"), "领取");
    const std::int64_t gold = player.itemDatas->GetGoldCount();
    // If the claim is refused, the window must stay open with its rewards, so that the player can
    // try again.
    SimulateFaults("code 102 for ReceiveMailReq");
    Tap<UIEmailDetail>("confirm");
    EXPECT_TRUE(UIEmailDetail::IsOpen());
    SimulateFaults("");
    Tap<UIEmailDetail>("confirm");
    EXPECT_FALSE(UIEmailDetail::IsOpen());
    EXPECT_GT(player.itemDatas->GetGoldCount(), gold);

    // Reading the same mail again shows that the claim was recorded: the button now deletes the
    // mail instead of claiming.
    player.emailData->ReadMail(player.emailData->curEmail);
    Run(0.5);
    EXPECT_EQ(Text<UIEmailDetail>("labconfirm"), "删除");
    Tap<UIEmailDetail>("confirm");
    EXPECT_EQ(player.emailData->listMail.size(), count - 1);
    Tap<UIEmail>("btnDelete");
    EXPECT_EQ(Text<UITips>("tip"), "已读邮件已清空");
    // A reference, so the later check sees the current color. The button has the main color while
    // a mail still has rewards to claim and turns off afterwards.
    const engine::Color& claimColor = Node<UIEmail>("btnGet").Get<engine::Image>()->color;
    EXPECT_EQ(claimColor, engine::FindColorWord("main"));
    Tap<UIEmail>("btnGet");
    UIRewardList::Close();
    EXPECT_EQ(claimColor, engine::FindColorWord("off"));
    // The amount is compared with the gold before the first claim, so the rewards of both claims
    // count.
    EXPECT_GT(player.itemDatas->GetGoldCount(), gold + 500);
    Tap<UIEmail>("btnGet");
    EXPECT_EQ(Text<UITips>("tip"), "暂无可领取奖励");
    player.emailData->listMail.clear();
    // Clearing the list does not tell the panel anything. The event makes it read the list again.
    Dispatch(EventsDef::ON_EMAIL_UPDATE, std::int64_t{-1});
    EXPECT_TRUE(Node<UIEmail>("noEmail").ActiveSelf());
    EXPECT_FALSE(Node<UIEmail>("btnGet").ActiveSelf());
}

TEST_F(SystemPanelsTest, AnOpenMailListStaysUpToDate) {
    player.emailData->GetEmailList();
    Run(0.5);
    const engine::Text* timeLeft = nullptr;
    // Finds a text that starts with the words for the remaining time. If several mails have one,
    // the last is kept.
    for (const engine::Text* text : Node<UIEmail>("ScrollView").GetAllInChildren<engine::Text>())
        if (text->text.starts_with("剩余")) timeLeft = text;
    ASSERT_TRUE(timeLeft);
    const std::string before = timeLeft->text;
    // More than a minute passes, so a time shown in minutes must change. The pointer still refers
    // to the same text, which the panel has to update without being opened again.
    Run(62);
    EXPECT_NE(timeLeft->text, before);

    const std::string title = "新的赛季奖励";
    server::SendMail(server->Player(), title, {10001}, {5});
    // A new day makes the open panel load the list again, which is how the new mail appears.
    BeginDay();
    EXPECT_THAT(Node<UIEmail>("ScrollView").GetAllInChildren<engine::Text>(),
                testing::Contains(testing::Pointee(testing::Field(&engine::Text::text, title))));

    // Twelve more mails make the list long enough to scroll.
    for (int i = 0; i < 12; ++i) server::SendMail(server->Player(), title, {10001}, {5});
    BeginDay();
    engine::Rectangle& list = Node<UIEmail>("ScrollView").Get<UIGridLayout>()->Content();
    // The list is moved before the next update. An update that rebuilt it from the top would reset
    // this value to 0.
    list.anchoredPosition.y = 300;
    BeginDay();
    EXPECT_EQ(list.anchoredPosition.y, 300) << "the player may be reading further down";
}

TEST_F(SystemPanelsTest, TheMailWindowGrowsAndShrinksWithItsList) {
    player.emailData->GetEmailList();
    Run(0.5);
    // Cuts the list or fills it up with empty mails, tells the panel and gives the layout a moment
    // before measuring.
    const auto height = [&](std::size_t mails) {
        player.emailData->listMail.resize(mails);
        Dispatch(EventsDef::ON_EMAIL_UPDATE, std::int64_t{-1});
        Run(0.1);
        return Node<UIEmail>("content").Get<engine::Rectangle>()->Height();
    };
    const float lowest = height(0);
    EXPECT_GT(height(20), lowest);
    engine::Rectangle& list = Node<UIEmail>("ScrollView").Get<UIGridLayout>()->Content();
    // With one mail left, an offset of 1000 would show only empty space, so the panel has to
    // scroll back. One mail fits into the lowest height, hence the same value as for none.
    list.anchoredPosition.y = 1000;
    EXPECT_EQ(height(1), lowest);
    EXPECT_EQ(list.anchoredPosition.y, 0) << "the only mail must be visible";
}

TEST_F(SystemPanelsTest, ShowsTagsInAnnouncementsAsPlainText) {
    UIAnnounceDetail::Open(
        [] { UIAnnounceDetail::UpdateContent("<b>t</b>", "<size=900>x</size> ../a.png"); });
    Run(0.5);
    // With rich text on, the size tag could blow up the text over the whole window.
    for (const char* name : {"title", "contentInfo1", "contentInfo2"})
        EXPECT_FALSE(Node<UIAnnounceDetail>(name).Get<engine::Text>()->richText) << name;
    EXPECT_EQ(Text<UIAnnounceDetail>("contentInfo1"), "<size=900>x</size> ../a.png");
    // The relative path is not an http URL, so it stays in the text and no picture is loaded.
    EXPECT_FALSE(Node<UIAnnounceDetail>("uiRawImage").ActiveSelf());
}

TEST_F(SystemPanelsTest, ClosingReturnsToThePreviouslyShownItem) {
    SetItemCount(ItemConfManager::coinID, 5);
    ASSERT_TRUE(JumpModule::ShowMore(ItemConfManager::coinID));
    Run(0.5);
    // The name tells the two items apart later, since the same panel shows both.
    const std::string gold = Text<UiMore>("ItemNameText");
    EXPECT_EQ(Text<UiMore>("ItemDescText"), "持有数：5");
    SetItemCount(ItemConfManager::coinID, 7);
    // The count must change in the open panel, without another call of ShowMore.
    Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_EQ(Text<UiMore>("ItemDescText"), "持有数：7");
    // The first row sells the item for diamonds. If the player has no diamonds, the button shows
    // how to get them instead.
    SetItemCount(ItemConfManager::diamondID, 0);
    // Drops the requests made so far, so that the check below sees only what the tap caused.
    TakeRequests();
    TapFirstOffer();
    Run(0.5);
    EXPECT_NE(Text<UiMore>("ItemNameText"), gold);
    EXPECT_EQ(TakeRequests().find("BuyShopGood"), std::string::npos);
    // The first tap goes back from the diamonds to the coins, the second one closes the panel
    // because no earlier item is left.
    Tap<UiMore>("BtnClose");
    EXPECT_EQ(Text<UiMore>("ItemNameText"), gold);
    Tap<UiMore>("BtnClose");
    EXPECT_FALSE(UiMore::IsOpen());
}

// Some goods cost more after each purchase. Without the response, the panel shows the first price.
TEST_F(SystemPanelsTest, SellsNothingBeforeTheServerHasSentEarlierPurchases) {
    // The player can afford the goods, so a missing purchase cannot be due to the price.
    GiveItem(ItemConfManager::diamondID, 1000);
    for (const auto& [fault, requests] :
         {std::pair("code 102", "GetGoodsDataReq "), {"silent", ""}}) {
        SCOPED_TRACE(fault);
        SimulateFaults(fmt::format("{} for GetGoodsDataReq", fault));
        ASSERT_TRUE(JumpModule::ShowMore(ItemConfManager::coinID));
        Run(0.5);
        // Forgets the request made when the panel opened. After a refusal, the tap sends a new
        // one. While the server is silent, the first request is still pending and must not be
        // doubled.
        TakeRequests();
        TapFirstOffer();
        Run(0.5);
        EXPECT_EQ(TakeRequests(), requests) << "after a refusal, the panel asks again";
        UiMore::Close();
    }
}

// The first way to get fragments of this racket is to buy them. The only way to get those of the
// other racket is a feature, which appears in the same row.
TEST_F(SystemPanelsTest, OnlyFragmentsHaveTheSignOfAFragment) {
    constexpr int SoldFragment = 34003, OtherFragment = 34001;
    for (const auto& [item, expected] : {std::pair(SoldFragment, 1), {OtherFragment, 0}}) {
        ASSERT_TRUE(JumpModule::ShowMore(item));
        Run(0.5);
        // The panel is not closed between the two items, so a sign left on in a reused row would
        // be counted for the second one.
        int signs = 0;
        Node<UiMore>("approachParent").Visit([&](engine::SceneObject& node) {
            signs += node.Name() == "fragment" && node.ActiveInHierarchy();
            return true;
        });
        EXPECT_EQ(signs, expected) << item;
    }
}

TEST_F(SystemPanelsTest, ShowsHowMuchThePlayerHasToPayWith) {
    constexpr int Racket = 30004, Fragment = 34003, Price = 150;
    GiveItem(Racket, 1);  // the shop sells fragments only to players who have the racket
    GiveItem(ItemConfManager::racketBuyCoin, 400);
    // Read from the server, because the player may own such coins before the gift of 400.
    const std::int64_t coins = server->Player().CountOf(ItemConfManager::racketBuyCoin);
    ASSERT_TRUE(JumpModule::ShowMore(Fragment));
    Run(0.5);
    const engine::SceneObject& row = Node<UiMore>("approachParent").Child(1);
    // A reference to the text of the row, so the last check sees whether the purchase updated it.
    // From 400 coins, for example, 250 would be left.
    const std::string& money = row.Find("moneyText")->Get<engine::Text>()->text;
    EXPECT_EQ(money, fmt::format("持有球拍币 {}", coins));
    engine::Input::Tap(engine::Rectangle::Of(*row.Find("receiveBtn"))->ScreenRect().Center());
    Run(0.5);
    EXPECT_EQ(Text<UISelectConfirm>("TextContent"), "购买赤焰碎片x10吗？价格：球拍币150");
    Tap<UISelectConfirm>("BtnConfirm");
    EXPECT_EQ(money, fmt::format("持有球拍币 {}", coins - Price));
}

TEST_F(SystemPanelsTest, APriceKeepsItsLookWhenThePlayerTapsIt) {
    ASSERT_TRUE(JumpModule::ShowMore(ItemConfManager::coinID));
    Run(0.5);
    const engine::SceneObject& button =
        *Node<UiMore>("approachParent").Find("approachPrefab(Clone)/receiveBtn");
    // Returns a copy, so the price before the tap can be compared with the price after it.
    const auto price = [&] { return button.Find("costText")->Get<engine::Text>()->text; };
    for (const int diamonds : {1000, 0}) {
        SetItemCount(ItemConfManager::diamondID, diamonds);
        Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
        const std::string before = price();
        // Only a price the player cannot pay is wrapped in a color tag.
        EXPECT_EQ(before.starts_with("<color"), diamonds == 0) << before;
        TapFirstOffer();
        // Checked before any time passes, because a tap must not change the color even for a
        // moment.
        EXPECT_EQ(price(), before);
        Run(0.5);
        // With diamonds, the tap asks whether to buy. Cancelling keeps the count and removes the
        // question before the next case.
        if (diamonds > 0) Tap<UISelectConfirm>("BtnCancel");
    }
}

TEST_F(SystemPanelsTest, SoldOutGoodsCanBeBoughtAgainOnANewDay) {
    constexpr int StaminaForDiamonds = 2007, TimesPerDay = 3;
    // All three purchases of the day are used up before the panel asks the server.
    server->Player().progress.purchases[StaminaForDiamonds] = TimesPerDay;
    ASSERT_TRUE(JumpModule::ShowMore(ItemConfManager::staminaID));
    Run(0.5);
    const auto soldOut = [] {
        int count = 0;
        Node<UiMore>("approachParent").Visit([&](engine::SceneObject& node) {
            count += node.Name() == "soldOutObj" && node.ActiveInHierarchy();
            return true;
        });
        return count;
    };
    EXPECT_EQ(soldOut(), 1);
    // The panel stays open, so it has to load the purchases again when the day changes.
    BeginDay();
    EXPECT_EQ(soldOut(), 0);
}

TEST_F(SystemPanelsTest, ARefusedPurchaseDoesNotCount) {
    constexpr int StaminaForDiamonds = 2007, TimesPerDay = 3;
    // Two of three purchases are used, so one is left. If a refusal were counted, the button would
    // vanish too early.
    server->Player().progress.purchases[StaminaForDiamonds] = TimesPerDay - 1;
    GiveItem(ItemConfManager::diamondID, 1000);
    ASSERT_TRUE(JumpModule::ShowMore(ItemConfManager::staminaID));
    Run(0.5);
    engine::SceneObject* buy = nullptr;
    Node<UiMore>("approachParent").Visit([&](engine::SceneObject& node) {
        // Keeps the active button itself, as a search for active buttons would no longer find it
        // once the goods are sold out.
        if (node.Name() == "receiveBtn" && node.ActiveInHierarchy()) buy = &node;
        return true;
    });
    ASSERT_TRUE(buy);
    const auto tap = [&] {
        engine::Input::Tap(buy->Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.5);
        Tap<UISelectConfirm>("BtnConfirm");
    };
    SimulateFaults("code 102 for BuyShopGoodWithGoodsIdReq");
    // Discards earlier failures, so that the next check can only see the refused purchase.
    TakeFailures();
    tap();
    EXPECT_NE(TakeFailures(), "");
    EXPECT_TRUE(buy->ActiveInHierarchy()) << "the goods are not sold out";
    SimulateFaults("code 17 for BuyShopGoodWithGoodsIdReq");  // a daily limit is reached
    tap();
    // This code has a message of its own, unlike the general failure above.
    EXPECT_EQ(Text<UITips>("tip"), "今日次数不足");
    SimulateFaults("");
    tap();
    // The last purchase succeeds and uses up the limit, so the button disappears.
    EXPECT_FALSE(buy->ActiveInHierarchy());
}

// The card must lie beside its icon and inside the screen. The cases move the icon to the middle,
// to the edges and to a corner. Beside a wide icon, there is no room to the left or right.
TEST_F(SystemPanelsTest, PlacesTheItemCardBesideItsIcon) {
    // Opened without an icon first, because the card must exist before it can be measured.
    UiGeneralItemTips::OpenTips(ItemConfManager::coinID, nullptr);
    Run(0.5);
    auto& card = *Node<UiGeneralItemTips>("detailTrans").Get<engine::Rectangle>();
    auto& parent = *card.Object().Parent();
    // The icon gets the same parent as the card, so the positions of both can be compared
    // directly.
    auto& target = engine::SceneObject::Create("target", &parent).AddComponent<engine::Rectangle>();
    const engine::Vector2 room = parent.Get<engine::Rectangle>()->Size(), size = card.Size();
    // For an icon 100 wide, 58 is half its width plus a gap of 8. If the card is 400 wide, across
    // is 258.
    const float up = size.y / 2 + 58, across = size.x / 2 + 58;
    // An icon 100 wide ends 5 units before the side edge.
    const engine::Vector2 corner{room.x / 2 - 55, room.y / 2 - 60};
    // The wide icon touches the edge. The card then keeps 24 units from it. In a room 1000 wide
    // with a card 400 wide, wideCorner is 340 and aside is 276, so the card ends at 476 of 500.
    const float wide = 320, wideCorner = (room.x - wide) / 2, aside = (room.x - size.x) / 2 - 24;
    // The card goes above the icon if there is room, below it at the top edge, and to the inner
    // side at the left and right edges. In a room 1000 wide with a card 400 wide, the icon at the
    // right edge is at 445 and the card at 187. The card ends at 387, 8 units before the icon.
    const struct {
        engine::Vector2 place, expected;
        float width = 100;
    } cases[] = {{{0, 0}, {0, up}},
                 {{0, corner.y}, {0, corner.y - up}},
                 {{corner.x, 0}, {corner.x - across, 50}},
                 {{-corner.x, 0}, {across - corner.x, 50}},
                 {{corner.x, corner.y}, {corner.x - across, corner.y - 50}},
                 {{wideCorner, 0}, {aside, up}, wide},
                 {{-wideCorner, 0}, {-aside, up}, wide},
                 {{wideCorner, corner.y}, {aside, corner.y - up}, wide}};
    for (const auto& [place, expected, width] : cases) {
        target.anchoredPosition = place;
        target.sizeDelta.x = width;
        UiGeneralItemTips::OpenTips(ItemConfManager::coinID, &target.Object());
        Run(0.1);
        EXPECT_NEAR(card.anchoredPosition.x, expected.x, 0.5f) << place.x << ", " << place.y;
        EXPECT_NEAR(card.anchoredPosition.y, expected.y, 0.5f) << place.x << ", " << place.y;
    }
    // If the window is resized, the card follows the icon.
    target.anchoredPosition = {0, 0};
    // OpenTips is not called again, so the card has to check the place of its icon while it is
    // open.
    Run(0.1);
    EXPECT_NEAR(card.anchoredPosition.y, up, 0.5f);
    engine::Input::Tap({5, 5});
    Run(0.1);
    EXPECT_FALSE(UiGeneralItemTips::IsOpen());
}

// A tap outside the item card closes the card. The tap also reaches the window below the card, but
// not what lies behind this window.
TEST_F(SystemPanelsTest, ATapThatClosesTheItemCardReachesTheWindowBelow) {
    std::string lines;  // makes the window higher than the card
    for (int i = 0; i < 30; ++i) lines += "...\n";
    UISomethingDesc::Open([&] { UISomethingDesc::Show("", lines); });
    Run(0.5);
    // The title does nothing when tapped, so only the card closes. The close button also closes
    // the window, which proves that the same tap reached it.
    for (const auto& [node, isOpen] : {std::pair("title", true), {"closeBtn", false}}) {
        UiGeneralItemTips::OpenTips(ItemConfManager::coinID, nullptr);
        Run(0.5);
        Tap<UISomethingDesc>(node);
        EXPECT_FALSE(UiGeneralItemTips::IsOpen());
        EXPECT_EQ(UISomethingDesc::IsOpen(), isOpen) << node;
    }
    UiGeneralItemTips::OpenTips(ItemConfManager::coinID, nullptr);
    Run(0.5);
    Tap<UiGeneralItemTips>("detailTrans");
    EXPECT_FALSE(UiGeneralItemTips::IsOpen()) << "a tap on the card itself closes it too";
}

TEST_F(SystemPanelsTest, AWindowThatOpensClosesTheItemCard) {
    UiGeneralItemTips::OpenTips(ItemConfManager::coinID, nullptr);
    Run(0.5);
    UITips::Show("...");
    Run(0.5);
    EXPECT_TRUE(UiGeneralItemTips::IsOpen()) << "a message does not hide what the card explains";
    // Unlike the message, this window covers what the card belongs to.
    UISomethingDesc::Open();
    Run(0.5);
    EXPECT_FALSE(UiGeneralItemTips::IsOpen());
}

TEST_F(SystemPanelsTest, RefusesEmptyAndTooLongFeedback) {
    UIFeedBack::Open();
    Run(0.5);
    std::string text;
    // One character more than the 500 that are allowed.
    for (int i = 0; i < 501; ++i) text += "好";
    for (const auto& [typed, why] : {std::pair<std::string, std::string>{"", "反馈内容不能为空"},
                                     {text, "反馈内容不能超过 500 字"}}) {
        Node<UIFeedBack>("InputField").Get<engine::InputField>()->SetText(typed);
        Tap<UIFeedBack>("submitBtn");
        EXPECT_EQ(Text<UITips>("tip"), why);
        // The panel stays open after a refusal, so the player can correct the text.
        EXPECT_TRUE(UIFeedBack::IsOpen());
    }
}

TEST_F(SystemPanelsTest, CountsToTheNewPowerAndCloses) {
    UIPowerChangeTip::Open([] { UIPowerChangeTip::ShowUp(1000, 250); });
    Run(0.3);
    // Closes the panel in the middle of counting from 1000 to 1250. The rest of this count must
    // not disturb the next one, which goes from 1250 back to 1000.
    UIPowerChangeTip::Close();
    UIPowerChangeTip::Open([] { UIPowerChangeTip::ShowDown(1250, -250); });
    // After 0.6 seconds the count has reached its end, but the panel stays a little longer and
    // closes within the next half second.
    Run(0.6);
    EXPECT_EQ(Text<UIPowerChangeTip>("changeAnim"), "1000");
    EXPECT_EQ(Text<UIPowerChangeTip>("changeText"), "-250");
    EXPECT_TRUE(UIPowerChangeTip::IsOpen());
    Run(0.5);
    EXPECT_FALSE(UIPowerChangeTip::IsOpen());
}

TEST_F(SystemPanelsTest, ShowsTouchEffectsOnlyOutsideMatches) {
    UIClickFx::Open();
    Run(0.1);
    auto& sparks = *Node<UIClickFx>("fxTrans").Get<engine::Rectangle>();
    engine::Input::Tap({100, 200});
    Run(0.1);
    // Remembered as the place of the last effect. During a match, a tap elsewhere must leave it
    // there.
    const engine::Vector2 place = sparks.ScreenRect().Center();
    EXPECT_NEAR(place.x, 100, 1);
    EXPECT_NEAR(place.y, 200, 1);
    BattleManager::GetInstance().isInBattle = true;
    engine::Input::Tap({300, 400});
    Run(0.1);
    EXPECT_EQ(sparks.ScreenRect().Center(), place);
    // The flag belongs to a shared instance, so it is set back for whatever runs next.
    BattleManager::GetInstance().isInBattle = false;
}

}  // namespace
