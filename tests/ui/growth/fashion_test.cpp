/*
 * Checks the outfit page UISkinCustom, the page UISkin, and the red dot that the menu shows for
 * new clothes. The fixture takes the place of the stage that draws the character, so trying on an
 * item and returning to the worn outfit become entries in callLog. New clothes arrive either as a
 * push into the client's data alone or, where a save must succeed, in the server's account as
 * well. Tests that compare callLog or the requests first empty them, mostly through OpenPage.
 */
#include "config/tables/fashion.h"
#include "config/tables/shop_goods.h"
#include "core/events/dispatch.h"
#include "core/events/fashion_events.h"
#include "core/events/lobby_events.h"
#include "data/growth/skin_data.h"
#include "data/match/battle_lv_data.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/framework/character_stage.h"
#include "ui/growth/fashion/ui_skin_dress_item.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/tabs.h"

namespace {

// Both are listed on the tab that opens first. The character wears First at the start, and the
// player does not own Second.
constexpr int First = 1001, Second = 1002;

// Is itself the character stage that the pages call. Trying on item 1002 logs "tries:1002 ", and
// going back to the worn outfit logs "own ".
class FashionTest : public LobbyTest, public CharacterStage {
  protected:
    FashionTest() { CharacterStage::Use(this); }
    // Takes the fixture off the stage again. Otherwise a later test could call an object that no
    // longer exists.
    ~FashionTest() override { CharacterStage::Use(nullptr); }
    void ChangeSkinPart(int id) override { callLog += fmt::format("tries:{} ", id); }
    void InitWearSkin() override { callLog += "own "; }

    // Empties both logs after opening, so that a test sees only what its own steps cause.
    void OpenPage() {
        UISkinCustom::Open();
        Run(0.5);
        callLog.clear();
        TakeRequests();
    }
    static UISkinDressItem& Cell(int id) {
        for (auto* cell : Node<UISkinCustom>("dressParent").GetAllInChildren<UISkinDressItem>())
            if (cell->Id() == id) return *cell;
        throw std::runtime_error("no such cell");
    }
    static engine::SceneObject& Part(int id, const std::string& node) {
        return *Cell(id).FindNode(node);
    }
    static void TapOn(int id, const std::string& node) {
        Part(id, node).Get<engine::Button>()->Click();
        Run(0.3);
    }
    // Selects one of the four items in the first line of UISkin. 0 is the first item.
    static void ChooseSkin(int place) {
        // Computes the middle of a column from the width of the grid: place 0 lies at 14 %, place
        // 1 at 38 % and place 2 at 62 %. A real tap is sent there, so anything that covers the
        // grid would take it.
        const engine::Rect grid =
            Node<UISkin>("ItemContainer").Get<engine::Rectangle>()->ScreenRect();
        engine::Input::Tap(
            {grid.x + grid.width * (0.14f + 0.24f * static_cast<float>(place)), grid.Top() - 60});
        Run(0.3);
    }
};

TEST_F(FashionTest, RestoresTheWornOutfitWhenThePageCloses) {
    OpenPage();
    // The item that the character wears is selected first.
    EXPECT_TRUE(Part(First, "selectedGo").ActiveSelf());
    EXPECT_TRUE(Part(First, "wearingGo").ActiveSelf());
    TapOn(Second, "selectedBtn");
    // Reads the log and empties it in one step, so the check at the end finds only the return to
    // the worn outfit.
    EXPECT_EQ(std::exchange(callLog, ""), "tries:1002 ");
    EXPECT_TRUE(Part(Second, "selectedGo").ActiveSelf());
    EXPECT_FALSE(Part(First, "selectedGo").ActiveSelf());
    // The button is hidden, because the player does not own the item.
    EXPECT_FALSE(Part(Second, "wearBtn").ActiveSelf());
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Fashion);
    EXPECT_FALSE(UISkinCustom::IsOpen());
    EXPECT_EQ(callLog, "own ");
}

TEST_F(FashionTest, AnotherTabKeepsItsSelectionWhenAResponseIsLate) {
    OpenPage();
    Tap<UISkinCustom>("btn_coat");
    const int coat = player.skinData->GetEquippedSkinId(Configs::FashionPart::Cloth);
    ASSERT_TRUE(Part(coat, "selectedGo").ActiveSelf());
    // First belongs to the tab that was open before, so it must not take the selection from the
    // coat.
    Dispatch(EventsDef::ON_SKIN_SELECT, First);  // as the late response does
    EXPECT_TRUE(Part(coat, "selectedGo").ActiveSelf());
}

TEST_F(FashionTest, AsksBeforeBuyingClothes) {
    // Price and currency come from the shop's row for the item, so the test does not depend on the
    // amounts in the table.
    const Configs::ShopGoods& goods = *ShopGoodsManager::Get(FashionManager::Get(Second)->ShopId);
    SetItemCount(goods.ConsumeItemId, 0);
    OpenPage();
    TapOn(Second, "BuyBtn");
    EXPECT_FALSE(UISelectConfirm::IsOpen());
    // Without the money, the tap leads to the ways of getting this item and not to the question.
    EXPECT_EQ(player.itemDatas->uiCache.getMoreItemId, goods.ConsumeItemId);

    server->Answer();
    SetItemCount(goods.ConsumeItemId, goods.ConsumeItemCount);
    UiMore::Close();
    TakeRequests();
    TapOn(Second, "BuyBtn");
    ASSERT_TRUE(UISelectConfirm::IsOpen());
    EXPECT_THAT(Text<UISelectConfirm>("TextContent"), testing::HasSubstr("蓬松卷发"));
    Tap<UISelectConfirm>("BtnConfirm");
    // The log covers the tap on BuyBtn and the confirmation. One name in it means that the first
    // tap only asked and the second bought once.
    EXPECT_EQ(TakeRequests(), "BuyShopGoodWithGoodsIdReq ");
}

TEST_F(FashionTest, SelectsNewClothesAndOffersToWearThem) {
    OpenPage();
    Fashion::NotifyFashions push;
    push.add_fashions()->set_id(Second);
    // Reaches the client's data only. The page must react to it by selecting and trying on the new
    // item without a tap.
    player.skinData->RefreshFashionData(push);
    Run(0.1);
    EXPECT_TRUE(Part(Second, "newImg").ActiveSelf());
    EXPECT_EQ(callLog, "tries:1002 ");
    EXPECT_TRUE(Part(Second, "selectedGo").ActiveSelf());
    ASSERT_TRUE(Part(Second, "wearBtn").ActiveSelf());
    TapOn(Second, "selectedBtn");
    EXPECT_FALSE(Part(Second, "newImg").ActiveSelf());
    // The server refuses to put on the item, because only the client's data contain it.
    TapOn(Second, "wearBtn");
    EXPECT_EQ(TakeRequests(), "SetFashionReq ");
    EXPECT_TRUE(player.skinData->IsWearing(First));
    EXPECT_FALSE(Part(Second, "wearingGo").ActiveSelf());
}

TEST_F(FashionTest, NewClothesOfAnotherTabCountTowardsTheTotal) {
    OpenPage();
    // Refers to the label's own text, so the second comparison reads the new total without another
    // search.
    const std::string& total =
        Node<UISkinCustom>("TotalAttrPanel").GetInChildren<engine::Text>()->text;
    EXPECT_EQ(total, "体力+10");
    constexpr int Coat = 2002;
    Fashion::NotifyFashions push;
    push.add_fashions()->set_id(Coat);
    player.skinData->RefreshFashionData(push);
    // The coat adds its 10 to the 10 from before, although its tab is not shown and the player
    // does not wear it.
    EXPECT_EQ(total, "体力+20");
}

// The outfit page lists no faces, so the player could not end their red dot. Only other servers
// than the built-in one may still give faces. Nor can the player open the page before level 11.
TEST_F(FashionTest, TheMenusRedDotIsOnlyForClothesOfTheOutfitPage) {
    constexpr int Face = 5002;
    UIBottomMenu::Open();
    Run(0.5);
    const engine::SceneObject& dot = Node<UIBottomMenu>("rpSkinShowItem");
    // Creates the level data and binds a reference to its bestLv, so the later assignments to
    // level change the player's data directly.
    int& level = player.battleLvData->data.emplace().bestLv = 11;
    // The face has to come first. After Second the dot is lit anyway, and a face that wrongly
    // lights it would go unnoticed.
    for (const int id : {Face, Second}) {
        Fashion::NotifyFashions push;
        push.add_fashions()->set_id(id);
        player.skinData->RefreshFashionData(push);
        EXPECT_EQ(dot.ActiveSelf(), id == Second);
    }
    level = 10;
    Dispatch(EventsDef::ON_SKIN_NEW);
    EXPECT_FALSE(dot.ActiveSelf()) << "the page is locked";
    level = 11;
    // Assigning to level tells nobody, so the menu learns of the change only through this event.
    Dispatch(EventsDef::ON_SKIN_NEW);
    EXPECT_TRUE(dot.ActiveSelf());
    player.skinData->ClickNew(Second);
    EXPECT_FALSE(dot.ActiveSelf());
}

TEST_F(FashionTest, AsksWhetherToSaveAChangedOutfit) {
    // Makes the item at place 1 an owned one, while place 2 stays locked. The test needs both
    // kinds.
    player.skinData->haveList.push_back(Second);
    UISkin::Open();
    Run(0.5);
    TakeRequests();
    int left = 0;
    const auto leave = [&left] { ++left; };
    // Calls leave at once when nothing has changed. Otherwise it holds it back until the player
    // has answered the question.
    UISkin::DoCheckSave(leave);
    EXPECT_EQ(left, 1);  // called at once, because there are no changes to save

    ChooseSkin(1);
    UISkin::DoCheckSave(leave);
    EXPECT_EQ(left, 1);
    Run(0.5);
    EXPECT_EQ(Text<UIPopupTip>("contentInfo"), "是否保存当前皮肤？");
    Tap<UIPopupTip>("confirm");
    EXPECT_EQ(TakeRequests(), "SetFashionReq ");
    EXPECT_EQ(left, 2);

    ChooseSkin(2);
    UISkin::DoCheckSave(leave);
    Run(0.5);
    EXPECT_EQ(Text<UIPopupTip>("contentInfo"), "装扮未解锁，无法保存");
    Tap<UIPopupTip>("confirm");
    // Drops the panel calls of the question, so a UITips::Show found below must come from SaveBtn.
    TakePanelCalls();
    Tap<UISkin>("SaveBtn");
    EXPECT_EQ(TakeRequests(), "") << "only owned clothes can be saved";
    EXPECT_NE(TakePanelCalls().find("UITips::Show"), std::string::npos);
}

// The question before the player leaves does not check accessories.
TEST_F(FashionTest, KeepsTheWornAccessoryInThePlaceOfALockedOne) {
    constexpr int Worn = 6001;
    for (const int id : {Second, Worn}) {
        // The server has to own the items too, since it refuses to put on clothes that only the
        // client knows.
        server->Player().Snapshot().add_fashions()->set_id(id);
        player.skinData->haveList.push_back(id);
    }
    player.skinData->SendPlayerFashion(Worn);
    Run(0.1);
    UISkin::Open();
    Run(0.5);
    ChooseSkin(1);
    constexpr int Accessories = 4;
    Node<UISkin>("tabs").Get<Tabs>()->Press(Accessories);
    Run(0.1);
    // Tries on a locked accessory on top of the owned hair chosen before. The save must keep the
    // hair and replace only the accessory by the worn one.
    ChooseSkin(1);
    UISkin::DoCheckSave([] {});
    Run(0.5);
    Tap<UIPopupTip>("confirm");
    Run(0.1);
    const Share::PlayerFashion& saved = server->Player().Snapshot().playerfashion();
    EXPECT_EQ(saved.hair(), Second);
    EXPECT_EQ(saved.accessory(), Worn);
}

}  // namespace
