/*
 * Creates single pieces of the UI from their prefabs, calls them as a panel would, and reads the
 * result from their nodes. The fixture fills the item table with a few rows, and a test that needs
 * other tables loads them before it creates its piece. Make puts each piece on a canvas of its
 * own, and Text reads a label by its path below the piece. Most checks follow a call directly;
 * where loading, events or animations matter, the test itself dispatches the events and advances
 * the frames.
 */
#include "assets/assets_manager.h"
#include "assets/content_folder.h"
#include "config/tables/badminton_consumption.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "data/player_test.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "ui/framework/ui_mgr.h"
#include "ui/widgets/ui_common_award_item.h"
#include "ui/widgets/ui_equip_material_cost_item.h"
#include "ui/widgets/ui_player_top_info.h"
#include "ui/widgets/ui_star.h"

namespace {

// Fixture for the templates in content/AssetRaw/Prefabs/ui/pieces, which panels use for their
// parts. The player owns some items.
class CellsTest : public PlayerTest {
  protected:
    CellsTest() {
        AssetsManager::Init();
        // Only the items 10001, 10006 and 20 are known. The tests use other ids, such as 99, as
        // unknown items.
        LoadRows<ItemConfManager>(
            "10001,gold,,1,,9,0,2\n10006,money,,1,,9,0,1\n20,head,,1,,9,0,4\n");
    }
    template <class T>
    static T& Make(const std::string& piece) {
        // T must be a component of the prefab's root object, because Get is called on the new
        // instance itself.
        ContentFolder content;
        const auto view = content.Read("content/AssetRaw/Prefabs/ui/pieces/" + piece + ".prefab");
        EXPECT_TRUE(view) << view.error;
        auto& canvas = engine::SceneObject::Create("Canvas");
        canvas.AddComponent<engine::Canvas>();
        return *(*view)->Instantiate(&canvas).template Get<T>();
    }
    static std::string Text(const engine::Component& cell, const char* node) {
        return cell.Object().Find(node)->Get<engine::Text>()->text;
    }
};

TEST_F(CellsTest, AnItemCellIgnoresUnknownItems) {
    auto& cell = Make<UICommonAwardItem>("Cell");
    cell.Show({20, 7}, true);
    EXPECT_EQ(Text(cell, "countPlate/itemCount"), "7");
    EXPECT_TRUE(cell.Object().Find("maskGO")->ActiveSelf());
    // Item 99 isn't in the table, so the cell keeps item 20 instead of becoming empty.
    cell.Show(99, 3);
    EXPECT_EQ(cell.id, 20);
    // Without the second argument the mask must go away again, as the same cell shows one item
    // after another.
    cell.Show(10001, 3);
    EXPECT_FALSE(cell.Object().Find("maskGO")->ActiveSelf());

    int clicked = 0;
    // The sum tells which callbacks ran: 100 for the first, 5 for the second and 105 for both. The
    // second call must replace the callback and the id.
    cell.SetClickCallback(1, [&](UICommonAwardItem&) { clicked += 100; });
    cell.SetClickCallback(5, [&](UICommonAwardItem& which) { clicked += which.id; });
    cell.Object().Get<engine::Button>()->Click();
    EXPECT_EQ(clicked, 5);
}

TEST_F(CellsTest, HidesThePreviousAvatarWhileAnotherLoads) {
    auto& head = Make<PlayerHeadItem>("Avatar");
    auto& picture = *head.Object().Find("UIRawImage")->Get<engine::RawImage>();
    const auto last = picture.texture = std::make_shared<engine::Texture>(1, 1);
    // No frame runs in this test, so the checks see what InitByUrl does at once, before any
    // answer.
    head.InitByUrl("http://localhost:1/b.png");
    EXPECT_EQ(picture.texture, nullptr);
    // Puts the picture back by hand. If the next call started over, it would clear the picture as
    // the first call did.
    picture.texture = last;
    // The same address again must not start another download.
    head.InitByUrl("http://localhost:1/b.png");
    EXPECT_EQ(picture.texture, last);
}

TEST_F(CellsTest, ShowsTheNeutralAvatarIfTheImageCannotBeLoaded) {
    engine::SetFolders({.package = engine::BesideProgram("package")});
    engine::FinishWorkEveryFrame(true);
    AssetsManager::InitApp();
    auto& head = Make<PlayerHeadItem>("Avatar");
    // A reference to the image's own member, so that each call of seen reads the sprite that is
    // set by then.
    const auto& face = head.Object().Find("ImgHead")->Get<engine::Image>()->sprite;
    const auto seen = [&] {
        // Loading takes effect over several frames, so the engine and the assets manager both
        // advance ten times before the name is read.
        for (int frames = 0; frames < 10; ++frames) {
            engine::Step(1 / 60.0);
            AssetsManager::Update();
        }
        return face ? face->name : "";
    };
    const std::string folder = "AssetRaw/Texture/ui_textures/ui_avatar/";
    head.InitByUrl(folder + "avatar_03.png");
    EXPECT_THAT(seen(), testing::HasSubstr("avatar_03"));
    head.InitByUrl(folder + "gone.png");
    EXPECT_THAT(seen(), testing::HasSubstr("nobody"));
    // No frame runs between these two calls. The failure of the first one may come late, and must
    // not replace the avatar that was requested after it.
    head.InitByUrl(folder + "gone.png");
    head.InitByUrl(folder + "avatar_03.png");
    EXPECT_THAT(seen(), testing::HasSubstr("avatar_03"));
    head.InitByUrl("http://localhost:1/gone.gif");
    EXPECT_THAT(seen(), testing::HasSubstr("nobody"));
    // The picture for downloads must be transparent, or it could cover the neutral avatar in
    // ImgHead.
    EXPECT_EQ(head.Object().Find("UIRawImage")->Get<engine::RawImage>()->color.a, 0);

    // For any other missing image, the game shows a box with the name of the file.
    UIMgr::SetSprite(*head.Object().Find("ImgHead")->Get<engine::Image>(), folder + "gone.png");
    EXPECT_THAT(seen(), testing::HasSubstr("gone"));
}

TEST_F(CellsTest, ShowsPricesAndWhetherThePlayerCanPay) {
    SetItemCount(10001, 5);
    auto& cost = Make<UIEquipMaterialCostItem>("PriceButton");
    const auto& text = cost.Object().Find("costText")->Get<engine::Text>()->text;
    // Owning exactly the price is enough: 5 of 5.
    EXPECT_TRUE(cost.ShowCostData(10001, 5, "x"));
    EXPECT_EQ(text, "x5");
    // There is no item 0. The call counts as payable and leaves the old text, so "x5" stays and
    // "x9" doesn't appear.
    EXPECT_TRUE(cost.ShowCostData(0, 9, "x"));
    EXPECT_EQ(text, "x5");
    EXPECT_FALSE(cost.ShowCostData(10001, 6, "x"));
    EXPECT_EQ(text, "x6");
    EXPECT_FALSE(cost.ShowCostDataCol(10001, 6, "x"));
    EXPECT_EQ(text, "<color=#ff2a14>x6</color>");
    EXPECT_FALSE(cost.ShowCostAndHaveData(10001, 6));
    // Owned and needed amount, 5 of 6. Only the owned part turns red.
    EXPECT_EQ(text, "<color=#ff2a14>5</color>/6");
    // Item 10006 is paid with money, so it counts as payable though this test gives the player
    // none. The sign ￥ replaces the prefix and the icon.
    EXPECT_TRUE(cost.ShowCostData(10006, 6, "x"));
    EXPECT_EQ(text, "￥6");
    EXPECT_FALSE(cost.Object().Find("itemIcon")->ActiveSelf());
}

TEST_F(CellsTest, HidesMissingStarsOnRequest) {
    auto& stars = Make<UIStar>("Stars");
    const auto seen = [&] {
        std::string seen;
        for (const auto& star : stars.Object().Children())
            seen += star->Get<engine::Image>()->color.a > 0 ? '*' : '-';
        return seen;
    };
    stars.Show(2, true);
    EXPECT_EQ(seen(), "**---");
    // There are five star nodes, so 7 fills them all and the rest is ignored.
    stars.Show(7, true);
    EXPECT_EQ(seen(), "*****");
    // Without the second argument, missing stars stay visible, so even 0 stars leave five visible
    // nodes.
    stars.Show(0);
    EXPECT_EQ(seen(), "*****");
}

TEST_F(CellsTest, TopInfoShowsItemsAndLevelProgress) {
    // The second column is the total experience at which a level begins: 0, 100 and 300.
    LoadRows<RoleLvManager>("1,0,1,1,1\n2,100,2,2,2\n3,300,3,3,3\n");
    LoadRows<BadmintonConsumptionManager>("1,300,120,\n");
    player.userData->accountexp = 40;
    auto& top = Make<UIPlayerTopInfo>("PlayerTopInfo");
    top.Register();
    EXPECT_EQ(Text(top, "plate/levelProcessText"), "40/100");
    SetItemCount(10001, 12800);
    app.globalDispatcher->Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_EQ(Text(top, "mainGO/coin/coinCount"), "12800");

    // The player reaches level 2. The old level stays visible until the progress bar is full.
    player.userData->accountexp = 150;
    player.userData->accountLevel = 2;
    app.globalDispatcher->Dispatch(EventsDef::ON_EXPFLY_REACH);
    Run(0.1);
    EXPECT_EQ(Text(top, "plate/levelText"), "1级");
    Run(0.6);
    EXPECT_EQ(Text(top, "plate/levelText"), "2级");
    // Progress counts from the start of the level: 150 - 100 = 50, out of 300 - 100 = 200.
    EXPECT_EQ(Text(top, "plate/levelProcessText"), "50/200");
    // The player gets exactly the experience that level 3 needs, so the new bar is empty.
    player.userData->accountexp = 300;
    player.userData->accountLevel = 3;
    app.globalDispatcher->Dispatch(EventsDef::ON_EXPFLY_REACH);
    Run(0.6);
    // 300 - 300 = 0. Level 3 is the last row, so no next level gives a limit and 999999 stands in
    // its place.
    EXPECT_EQ(Text(top, "plate/levelProcessText"), "0/999999");

    app.globalDispatcher->Dispatch(EventsDef::ON_TAB_OPEN, Tab{0});
    EXPECT_FALSE(top.Object().Find("mainGO")->ActiveSelf());
    EXPECT_TRUE(top.Object().Find("shopGO")->ActiveSelf());
    // The list decides which amounts are visible: shopCoin for 10001 and dress for 10017.
    // shopDiamond has no id in it and hides.
    top.ShowMoney({10001, 10017});
    EXPECT_EQ(Text(top, "shopGO/shopCoin/shopCoinCount"), "12800");
    EXPECT_FALSE(top.Object().Find("shopGO/shopDiamond")->ActiveSelf());
    EXPECT_TRUE(top.Object().Find("shopGO/dress")->ActiveSelf());
}

}  // namespace
