/*
 * Taps through the page for drills and its shop while a simulated server answers, and checks the
 * texts, the requests and the panels that follow. The fixture takes the place of the code that
 * starts matches, so a drill ends at the moment it would begin. Progress comes from `PlayDrill`,
 * which talks to the server directly. Tests call it before `OpenDrills` if the page should open
 * with that progress, or afterwards to see whether an open page updates itself.
 */
#include "config/tables/item_conf.h"
#include "data/match/battle_lv_data.h"
#include "data/match/match_starter.h"
#include "data/match/specialty_helper.h"
#include "data/user_datas.h"
#include "gameserver/battle.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/ui_store_common_item.h"

namespace {

// Fixture for the drills. No match is played: `callLog` records when one would start.
class TrainingTest : public LobbyTest, public MatchStarter {
  protected:
    TrainingTest() {
        MatchStarter::Use(this);
        // This level unlocks the first drills.
        server->Player().Snapshot().mutable_playerlv()->set_bestlv(9);
    }
    // The fixture is about to be destroyed, so the pointer to it must not stay registered.
    ~TrainingTest() override { MatchStarter::Use(nullptr); }
    void PreloadSpecializeTrainingGame(int drillId) override {
        callLog += fmt::format("prepared {} ", drillId);
    }
    void StartSpecializeTrainingGame() override { callLog += "started "; }

    // Reports a match of the first smash drill to the server. The player has hit the target `hits`
    // times.
    void PlayDrill(int hits) {
        // The order matters: the message at the end doesn't name the drill, so the server has to
        // know it from the start. Each request is answered before the next one is sent.
        Protocol::Proto& proto = *ServerProvider::Current().Server();
        proto.Guide().StartTutorialLevel(1001, Share::CONSUMPTION_FREE).Send({}, nullptr);
        server->Answer();
        proto.Guide().EndTutorialLevel({hits}, 60, 1, Battle::Win).Send({}, nullptr);
        server->Answer();
    }
    // Opening the page causes requests and panel calls of its own. They are dropped here, so that
    // tests see only what their taps cause.
    void OpenDrills() {
        SpecialtyHelper::Instance().OpenUISpecialty();
        Run(0.5);
        TakeRequests();
        TakePanelCalls();
    }
    // Returns a node in the card for smash drills, by its path.
    static engine::SceneObject& Part(const std::string& path) {
        return *Node<UISpecialty>("levelList").Children().at(1)->Find(path);
    }
    static std::string PartText(const std::string& path) {
        return Part(path).Get<engine::Text>()->text;
    }
    static void TapPart(const std::string& path) {
        // Taps a position on the screen instead of calling the button's handler, and then gives
        // the page time to react.
        engine::Input::Tap(engine::Rectangle::Of(Part(path))->ScreenRect().Center());
        Run(0.5);
    }
};

TEST_F(TrainingTest, StartsADrillOnlyIfTheServerAccepts) {
    OpenDrills();
    EXPECT_EQ(PartText("card/head/nameText"), "扣杀入门 · 难度1");
    // The server refuses the start with an error. The page must stay open, and nothing may be
    // prepared.
    SimulateFaults("code 102 for StartTutorialLevelReq");
    TapPart("card/start/challengeBtn");
    EXPECT_TRUE(UISpecialty::IsOpen());
    EXPECT_EQ(callLog, "");
    SimulateFaults("");
    TapPart("card/start/challengeBtn");
    EXPECT_FALSE(UISpecialty::IsOpen());
    EXPECT_EQ(callLog, "prepared 1001 ");
    Run(0.5);
    EXPECT_EQ(Text<UiSpecialtyGame>("titleText"), "扣杀训练");
    // The match is prepared as soon as the server accepts, but it starts only after the panel with
    // the title has been shown for some seconds.
    Run(3.5);
    EXPECT_EQ(callLog, "prepared 1001 started ");
    EXPECT_FALSE(UiSpecialtyGame::IsOpen());
}

TEST_F(TrainingTest, ShowsEachRewardThatEnoughHitsGive) {
    OpenDrills();
    const std::pair<const char*, int> rewards[] = {{"first", ItemConfManager::coinID},
                                                   {"second", ItemConfManager::voucherID}};
    std::map<int, std::int64_t> counts;
    // Remembers what the player owned before the drill. The number on the page must equal the
    // increase at the server, so this test needs no fixed amounts.
    for (const auto& [node, item] : rewards) counts[item] = server->Player().CountOf(item);
    PlayDrill(2);
    for (const auto& [node, item] : rewards)
        EXPECT_EQ(
            PartText(fmt::format("card/stars/rewards/baseRewards/{}/countPlate/itemCount", node)),
            std::to_string(server->Player().CountOf(item) - counts[item]));
}

TEST_F(TrainingTest, ShowsHarderDrillsAsLocked) {
    OpenDrills();
    EXPECT_FALSE(Part("card/lockObj").ActiveSelf());
    // There is no easier drill than the first, so this only shows a tip.
    TapPart("leftButton");
    EXPECT_EQ(TakePanelCalls(), "UITips::Show ");
    TapPart("rightButton");
    EXPECT_EQ(PartText("card/head/nameText"), "扣杀进阶 · 难度2");
    EXPECT_TRUE(Part("card/lockObj").ActiveSelf());
    TapPart("card/lockObj/lockButton");
    // `nextLevel` is the first level not passed yet, so 10 means that level 10 is still missing,
    // and 11 that it is done. The hint leaves out what the player has already reached. The three
    // stars remain in all four, because no drill has been played.
    const struct {
        int accountLevel, nextLevel;
        const char* hint;
    } cases[] = {{3, 10, "三星通过上一难度，达到4级并通过第10关后解锁"},
                 {3, 11, "三星通过上一难度后，在达到4级后解锁"},
                 {4, 10, "三星通过上一难度，通过第10关后解锁"},
                 {4, 11, "三星通过上一难度后解锁"}};
    for (const auto& [accountLevel, nextLevel, hint] : cases) {
        player.userData->accountLevel = accountLevel;
        player.battleLvData->data->bestLv = nextLevel;
        TapPart("card/lockObj/lockButton");
        EXPECT_EQ(Text<UITips>("tip"), hint);
    }
    // The start button of a locked drill must not send anything to the server.
    TapPart("card/start/challengeBtn");
    EXPECT_EQ(TakeRequests(), "");
}

TEST_F(TrainingTest, NamesOnlyTheConditionThatADrillStillLacks) {
    // Ten hits are more than the six needed for three stars. Level 10 is passed as well, so only
    // the account level is left for the hint.
    PlayDrill(10);
    OpenDrills();
    player.userData->accountLevel = 3;
    player.battleLvData->data->bestLv = 11;
    TapPart("rightButton");
    ASSERT_TRUE(Part("card/lockObj").ActiveSelf());
    TapPart("card/lockObj/lockButton");
    EXPECT_EQ(Text<UITips>("tip"), "达到4级后解锁");
}

TEST_F(TrainingTest, CompletesAThreeStarDrillSeveralTimesAtOnce) {
    PlayDrill(10);
    OpenDrills();
    TapPart("card/start/quickNode/quickAddNumBtn");
    EXPECT_EQ(PartText("card/start/quickNode/quickBtn/quickBtnText"), "快速训练x2");
    // The tap is refused, because the player can only train two more times today.
    TapPart("card/start/quickNode/quickAddNumBtn");
    EXPECT_EQ(TakePanelCalls(), "UITips::Show ");
    TapPart("card/start/quickNode/quickBtn");
    EXPECT_EQ(TakeRequests(), "SweepTutorialLevelReq ");
    // One drill played and two done at once use up the three free attempts of the day. From now on
    // the page shows the price instead.
    EXPECT_FALSE(Part("card/start/numText").ActiveSelf());
    EXPECT_TRUE(Part("card/start/currencyNode").ActiveSelf());
    // The rewards of the quick training lie over the page and have to be closed before the next
    // tap.
    UIRewardList::Close();
    Run(0.5);
    SetItemCount(ItemConfManager::trainingID, 0);
    TapPart("card/start/quickNode/quickBtn");
    EXPECT_EQ(TakeRequests(), "GetGoodsDataReq ") << "requests only the goods that can be bought";
    EXPECT_EQ(player.itemDatas->uiCache.getMoreItemId, ItemConfManager::trainingID);
}

TEST_F(TrainingTest, RestoresFreeAttemptsOnANewDay) {
    // A single hit gives no star, but the attempt is used nevertheless. The new day begins while
    // the page is open, so the page has to update itself.
    PlayDrill(1);
    OpenDrills();
    EXPECT_EQ(PartText("card/start/numText"), "剩余次数:2");
    BeginDay();
    EXPECT_EQ(PartText("card/start/numText"), "剩余次数:3");
}

TEST_F(TrainingTest, ShopShowsTheDiscountOfTheNextPurchase) {
    // The first two purchases of a day cost half the price.
    constexpr int Material = 1711;
    // Both cheaper purchases of today are already made, so at first there is no discount to show.
    server->Player().progress.purchases[Material] = 2;
    SetItemCount(ItemConfManager::voucherID, 100);
    SpecialtyHelper::Instance().OpenShopView();
    Run(0.5);
    EXPECT_EQ(Text<UISpecialtyShop>("currencyNum"), "100");
    // Gives one entry for each of the goods, its discount or a dash. Seven dashes mean no discount
    // at all, and on the new day the first of the goods has one again.
    const auto labels = [] {
        std::string texts;
        for (UIStoreCommonItem* goods :
             Node<UISpecialtyShop>("shopList").GetAllInChildren<UIStoreCommonItem>())
            texts += goods->FindNode("discountGo")->ActiveSelf()
                         ? goods->FindNode("discountText")->Get<engine::Text>()->text
                         : "-";
        return texts;
    };
    EXPECT_EQ(labels(), "-------");
    BeginDay();
    EXPECT_EQ(labels(), "50%超值------");
}

}  // namespace
