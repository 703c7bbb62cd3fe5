// The store: one long page with a section for each shop that the server offers.
#include "core/events/fashion_events.h"
#include "core/events/lobby_events.h"
#include "core/events/reward_events.h"
#include "core/timers/time_mgr.h"
#include "data/ui_utils.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/store/store_sections.h"

namespace {

using Configs::FashionPart;

struct UIStoreProperties : UIViewProperties {
    NODES(engine::Rectangle, shopContentRect);
    NODES(engine::ScrollView, list);
    NODES(engine::Button, btnBack);
    NODE_LIST(StoreSection, sections);
};

class UIStorePanel : public TabPage<Tab::Shop, UIStore, UIStoreProperties> {
  public:
    void JumpToAPos(float height) { Nodes().shopContentRect->anchoredPosition = {0, height}; }
    // Returns the scroll position at which the section of a shop is at the top, for JumpToAPos().
    // Returns 0 for unknown shops.
    float ScrollPositionOf(int shopId) {
        engine::Rectangle& content = *Nodes().shopContentRect;
        RebuildLayout(content);
        for (int i = 0; i < Nodes().sections.Count(); ++i)
            if (const StoreSection& section = Nodes().sections[i]; section.shopID == shopId)
                return -engine::Rectangle::Of(section.Object())->OffsetMax().y;
        return 0;
    }
    void JumpToDress(FashionPart part);

  private:
    void Bind() override {
        BindingClick(Nodes().btnBack, Sfx::Back, [] { UIBottomMenu::OnClickGetCoachBtn(); });
        Nodes().list->onChanged.Add(GetLife(), [this](engine::Vector2) { ShowMoney(); });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_ALL_SHOP_REFRESH, &UIStorePanel::OnShopRefresh);
        // The player can also buy the store's goods from the pop-up UiMore.
        Listen(EventsDef::ON_GOODS_BUY_SUCCESS, &UIStorePanel::OnShopRefresh);
        Listen(EventsDef::ON_NEW_DAY, &UIStorePanel::UpdateGoods);
        // Prize draws can give clothes that the store also sells. They are then sold out.
        Listen(EventsDef::ON_SKIN_NEW, &UIStorePanel::UpdateGoods);
        UIUtils::ReportEnterEvent("1、商城");
        layoutSeconds_ = IsInit() ? 0.05f : 0.5f;
        JumpToAPos(0);
        OnShopRefresh();
        Datas().shopDatas->ReqAllShop();
    }
    void UpdateGoods() { Datas().shopDatas->ReqAllShopInBackground(); }
    void OnShopRefresh() {
        for (int i = 0; i < Nodes().sections.Count(); ++i) Nodes().sections[i].Refresh();
        RebuildLayout(*Nodes().shopContentRect);
        ShowMoney();
    }
    // Shows how much the player has of each currency with which the goods in the visible sections
    // are paid.
    void ShowMoney() {
        const engine::Rect view = engine::Rectangle::Of(Nodes().list->Object())->ScreenRect();
        std::set<int> money;
        for (int i = 0; i < Nodes().sections.Count(); ++i) {
            const StoreSection& section = Nodes().sections[i];
            const engine::Rect area = engine::Rectangle::Of(section.Object())->ScreenRect();
            const float seen = std::min(area.Top(), view.Top()) - std::max(area.y, view.y);
            if (section.Object().ActiveSelf() && seen > view.height / 8)
                section.AddCurrencies(money);
        }
        if (!money.empty()) UIBottomMenu::ShowMoney(money);
    }

    // How long JumpToDress() waits until the sections have their places. Longer if the page has
    // never been open before.
    float layoutSeconds_ = 0;
};
PANEL(UIStorePanel, JumpToAPos, ScrollPositionOf, JumpToDress);

void UIStorePanel::JumpToDress(FashionPart part) {
    static const std::map<FashionPart, int> Shops = {
        {FashionPart::Hair, ShopDatas::HairStoreConfigID},
        {FashionPart::Cloth, ShopDatas::CoatStoreConfigID},
        {FashionPart::Pants, ShopDatas::PantsStoreConfigID},
        {FashionPart::Shoes, ShopDatas::RacketStoreConfigID},  // this shop sells shoes too
        {FashionPart::Equip, ShopDatas::RacketStoreConfigID}};
    const auto shop = Shops.find(part);
    if (shop == Shops.end()) return;
    App::Instance->timeMgr->AddCountDownTimer(
        {.name = "jumpcdt", .owner = GetLife()}, layoutSeconds_,
        [this, id = shop->second] { JumpToAPos(ScrollPositionOf(id)); });
}

}  // namespace
