/*
 * Checks three coach widgets outside their pages. Each test builds one prefab piece on a bare
 * canvas, fills the player's coach data, and reads the result from the widget's nodes or from the
 * requests sent. The data has to be in place before the Show or Dispatch call that is meant to
 * display it.
 */
#include "assets/content_folder.h"
#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "data/growth/coachs_data.h"
#include "engine/ui/canvas.h"
#include "gameserver/share.pb.h"
#include "support/lobby_test.h"
#include "ui/growth/coach/ui_coach_buy_item.h"
#include "ui/growth/coach/ui_coach_pop_list_panel.h"
#include "ui/growth/coach/ui_coach_skill_item_list_panel.h"

namespace {

class CoachWidgetsTest : public LobbyTest {
  protected:
    template <class T>
    static T& Make(const std::string& piece) {
        ContentFolder content;
        const auto view = content.Read("content/AssetRaw/Prefabs/ui/pieces/" + piece + ".prefab");
        EXPECT_TRUE(view) << view.error;
        auto& canvas = engine::SceneObject::Create("Canvas");
        canvas.AddComponent<engine::Canvas>();
        T& made = *(*view)->Instantiate(&canvas).template Get<T>();
        made.OnRegister();
        return made;
    }
    // Writes straight into the player's map, without a server response. An id that is already
    // there is replaced.
    void OwnCoaches(std::initializer_list<int> ids) const {
        for (const int id : ids) coaches.allMap[id] = {.id = id, .star = 1};
    }
    CoachsData& coaches = *player.coachData;
};

TEST_F(CoachWidgetsTest, ShopCellSellsACoachUntilSoldOut) {
    const Configs::ShopGoods* sold = nullptr;
    ShopGoodsManager::ForEach([&](const Configs::ShopGoods* row) {
        // The limit must be above 0. With a limit of 0, "bought up to the limit" and "never
        // bought" would both be 0 purchases, and the checks below could not differ.
        if (row->ConsumeItemId == ItemConfManager::coinID && row->BuyTimesLimit > 0) sold = row;
    });
    ASSERT_TRUE(sold);
    auto& cell = Make<UICoachBuyItem>("CoachShopCell");
    const auto isSoldOut = [&] {
        cell.Show();
        return cell.FindNode("buyTip")->ActiveSelf();
    };
    // Until the goods of the shop are loaded, the coach must not be shown as sold out.
    EXPECT_FALSE(isSoldOut());
    coaches.coachShop = std::make_unique<Share::ShopData>();
    // A reference into the shop data, so each later set_buytimes changes what the next Show reads.
    Share::GoodsGrid& good = *coaches.coachShop->add_goods();
    good.set_grid(1);
    good.set_goodsid(sold->Id);
    good.set_buytimes(sold->BuyTimesLimit);
    EXPECT_TRUE(isSoldOut());
    good.set_buytimes(0);
    EXPECT_FALSE(isSoldOut());
    SetItemCount(sold->ConsumeItemId, sold->ConsumeItemCount - 1);
    cell.FindNode("buyBtn")->Get<engine::Button>()->Click();
    Run(0.1);
    // The purchase is not sent. A panel shows which goods give the missing coins.
    EXPECT_EQ(TakeRequests(), "GetGoodsDataReq ");
    SetItemCount(sold->ConsumeItemId, sold->ConsumeItemCount);
    cell.FindNode("buyBtn")->Get<engine::Button>()->Click();
    Run(0.1);
    EXPECT_EQ(TakeRequests(), "BuyShopGoodReq ");
}

TEST_F(CoachWidgetsTest, ListOfCoachesClosesWhenThePositionChanges) {
    OwnCoaches({1001, 1003});
    auto& list = Make<UICoachPopListPanel>("CoachPopList");
    coaches.PosReqFlag = 1;
    list.Show(1, true);
    std::vector<int> shown;
    // The vector keeps the order in which the cards are found, so the check covers the sorting
    // too.
    for (const UICoachItem* card : list.Object().GetAllInChildren<UICoachItem>())
        shown.push_back(card->curID);
    EXPECT_EQ(shown, (std::vector{1003, 1001}));  // coach 1003 is better than coach 1001
    Dispatch(EventsDef::ON_COACH_POS_CHANGE);
    EXPECT_FALSE(list.Object().ActiveSelf());
}

TEST_F(CoachWidgetsTest, ListsTheLevelsOfASkill) {
    OwnCoaches({1001});
    coaches.curCoachDescID = 1001;
    auto& list = Make<UICoachSkillItemListPanel>("CoachSkillList");
    // The event carries no coach id, so curCoachDescID has to be set before it.
    Dispatch(EventsDef::ON_COACH_SKILL_DESC_CLICK, 1, engine::Vector3());
    const auto lines = list.Object().GetAllInChildren<UICoachSkillItemDescItem>();
    // With a single line, front and back would be the same node and the two checks below would
    // contradict each other.
    ASSERT_GT(lines.size(), 1u);
    EXPECT_FALSE(lines.front()->FindNode("skillLocked")->ActiveSelf());
    EXPECT_TRUE(lines.back()->FindNode("skillLocked")->ActiveSelf());
}

}  // namespace
