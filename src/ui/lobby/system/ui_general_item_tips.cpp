// Describes an item on a card beside the icon that was tapped. The next tap closes the card. If it
// is outside the card, it also reaches the node below. A panel that covers the icon closes the card
// too.
#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/reward_events.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "engine/tasks/wait.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/click_through.h"

namespace {

struct UiGeneralItemTipsProperties : UIViewProperties {
    NODES(ClickThrough, closeBtn);
    NODES(engine::Rectangle, detailTrans);
    NODES(engine::Image, qualityImg, iconImg);
    NODES(engine::Text, nameText, useText, descText);
};

// Returns the centre of a card beside the target. Tries some positions around the target and takes
// the first one at which the whole card is inside the rectangle `room`. The last two are above and
// below the target too, but moved away from the left and right edge of `room`: next to a wide
// target, the others don't fit. If none fits, the card is placed above the target.
engine::Vector2 PlaceBeside(const engine::Rect& room, engine::Vector2 card,
                            const engine::Rect& target) {
    constexpr float Gap = 8, Margin = 24;
    const float across = (card.x + target.width) / 2 + Gap, up = (card.y + target.height) / 2 + Gap,
                edge = target.height / 2;
    const float reach = std::max((room.width - card.x) / 2 - Margin, 0.0f),
                aside = std::clamp(target.Center().x, room.Center().x - reach,
                                   room.Center().x + reach) -
                        target.Center().x;
    const engine::Vector2 sides[] = {{0, up},         {0, -up},        {across, edge},
                                     {across, -edge}, {-across, edge}, {-across, -edge},
                                     {aside, up},     {aside, -up}};
    for (const engine::Vector2 side : sides) {
        const engine::Vector2 middle = target.Center() + side;
        if (middle.x - card.x / 2 >= room.x && middle.x + card.x / 2 <= room.Right() &&
            middle.y - card.y / 2 >= room.y && middle.y + card.y / 2 <= room.Top())
            return middle;
    }
    return target.Center() + engine::Vector2{aside, up};
}

class UiGeneralItemTipsPanel : public LobbyWindow<UiGeneralItemTips, UiGeneralItemTipsProperties> {
  public:
    void OpenTips(int itemId, engine::SceneObject* target) {
        Open([this, itemId, target = engine::Ref(target)] { ShowItem(itemId, target.Get()); });
    }
    void Close() override {
        LobbyWindow::Close();
        Dispatch(EventsDef::ON_GENERAL_ITEM_POPUP_CLOSE);
    }

  private:
    void Bind() override {
        Nodes().closeBtn->onClick.Add(GetLife(), [this] { Close(); });
        Nodes().detailTrans->Object().Get<engine::Button>()->onClick.Add(GetLife(),
                                                                         [this] { Close(); });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_VIEW_CHANGE, &UiGeneralItemTipsPanel::OnViewChange);
    }
    // Messages have a higher order than the card, so they leave it open.
    void OnViewChange(const std::string&) {
        const engine::Ref<UIView>& latest = UIMgr::Opens().back();
        if (latest && latest.Get() != View() && latest->m_Order < View()->m_Order) Close();
    }
    void ShowItem(int itemId, const engine::SceneObject* target) {
        const Configs::ItemConf* const item = ItemConfManager::Get(itemId);
        if (!item) return Close();
        const UiGeneralItemTipsProperties& nodes = Nodes();
        UIMgr::SetSprite(*nodes.qualityImg, ItemsData::GetItemRareBgIcon(item->Quality));
        ItemsData::SetIconSprite(*nodes.iconImg, *item);
        nodes.nameText->text = ItemHelper::GetItemName(itemId);
        nodes.useText->text = fmt::format("持有数：{}", Datas().itemDatas->GetItemCount(itemId));
        nodes.descText->text = ItemHelper::GetItemDesc(*item);
        engine::RebuildLayout(*nodes.detailTrans);
        if (auto* const rectangle = target ? engine::Rectangle::Of(*target) : nullptr)
            engine::Detach(Follow(rectangle), "UiGeneralItemTips", WhileOpen());
    }
    // Keeps the card beside the icon, which moves if the window is resized.
    engine::Task<> Follow(engine::Ref<engine::Rectangle> target) {
        const engine::Life life = WhileOpen();
        for (; target; co_await engine::NextFrame(life)) SetDetailTrans(*target);
    }
    void SetDetailTrans(const engine::Rectangle& target) {
        engine::Rectangle& card = *Nodes().detailTrans;
        const engine::Rectangle& parent = *engine::Rectangle::Of(*card.Object().Parent());
        const engine::Rect screen = target.ScreenRect();
        const engine::Vector2 low = parent.ScreenToLocal({screen.x, screen.y}),
                              high = parent.ScreenToLocal({screen.Right(), screen.Top()});
        card.anchoredPosition = PlaceBeside(parent.Rect(), card.Size(),
                                            {low.x, low.y, high.x - low.x, high.y - low.y}) -
                                parent.Rect().Center();
    }
};
PANEL(UiGeneralItemTipsPanel, OpenTips);

}  // namespace
