// The outfit page of the lobby. The character tries on the selected clothes, and wears the player's
// own outfit again when the page closes.
#include "config/tables/attributes_1.h"
#include "config/tables/fashion.h"
#include "config/tables/item_conf.h"
#include "core/analytics_reports.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/fashion_events.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "core/utils/time_util.h"
#include "data/growth/attribute_helper.h"
#include "data/growth/skin_data.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/ui_utils.h"
#include "data/unit_helper.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "ui/framework/behaviours/ui_drag_rotate.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/default_scene.h"
#include "ui/growth/fashion/ui_skin_dress_item.h"
#include "ui/panels/growth.h"
#include "ui/widgets/tabs.h"

namespace {

using Configs::Attribute, Configs::FashionPart;

// One icon with a text. It serves both as the template for the attributes of the selected piece
// and as the panel with the total.
class SkinAttribute : public engine::BoundComponent {
  public:
    void Show(Attribute icon, const std::string& words) {
        UIMgr::SetSprite(*sign, AttributeHelper::GetAttributeIconPath(icon));
        text->text = words;
    }

  private:
    NODES(engine::Image, sign);
    NODES(engine::Text, text);
};
COMPONENT(SkinAttribute);

struct UISkinCustomProperties : UIViewProperties {
    NODES(UIDragRotate, rotatePanel);
    NODES(engine::Button, NodeCost, btn_hair, btn_coat, btn_pant);
    NODES(engine::Text, TxtCost);
    NODES(Tabs, tabs);
    NODES(RedPointShowItem, rp1, rp2, rp3);
    NODES(SkinAttribute, attribute, TotalAttrPanel);
    NODES(engine::SceneObject, attributes, dressPrefab, dressParent);
    NODES(engine::ScrollView, dresses);
    // Guides for new players point at these nodes.
    NODES(engine::Rectangle, SelectedBtn_0, SelectedBtn_1);
};

// Selection travels by event: a clicked cell or ShowDresses() dispatches ON_SKIN_SELECT, and
// OnSelect() passes the id to all cells and shows the attributes of the piece. `curFP_` decides
// which part's list is shown, and selections are judged against it.
class UISkinCustomPanel : public TabPage<Tab::Fashion, UISkinCustom, UISkinCustomProperties> {
  public:
    void Close() override;

  private:
    void Bind() override;
    void Internal_Initialize() override;
    void Leave() override {
        Dispatch(EventsDef::ON_SKIN_CUSTOM_UI_CLOSE);
        Close();
    }

    void ShowPart(FashionPart part);
    void ShowDresses(int chosen);
    void PlaceMarks();
    void ScrollIntoView(const UISkinDressItem& item);

    void OnSelect(int skinId);
    void OnClothesBought();
    void RefreshTotal();
    void RefreshRedDots();
    void RefreshCoins();
    void ReportStay(std::int64_t seconds, std::int64_t end) const;

    FashionPart curFP_{};
    std::int64_t curOpenTime_ = 0;  // when the page was opened, as Unix time in seconds
    // In the same order as the ids from GetShowList(), so an index in that list is also the index
    // of the cell.
    Copies<UISkinDressItem> dressItems_;
    Copies<SkinAttribute> attributes_;
};
PANEL(UISkinCustomPanel);

void UISkinCustomPanel::Bind() {
    const auto tab = [this](const engine::Ref<engine::Button>& button, FashionPart part) {
        BindingClick(button, [this, part] {
            // A click on the part already shown is ignored. Otherwise the list would be rebuilt,
            // scrolled back to its start and set to the worn piece.
            if (part != curFP_) ShowPart(part);
        });
    };
    tab(Nodes().btn_hair, FashionPart::Hair);
    tab(Nodes().btn_coat, FashionPart::Cloth);
    tab(Nodes().btn_pant, FashionPart::Pants);
    BindingClick(Nodes().NodeCost, [] { JumpModule::ShowMore(ItemConfManager::dressBuyCoin); });
}

void UISkinCustomPanel::Internal_Initialize() {
    // Must be set before ReportStay(), which sends it as the time of entry.
    curOpenTime_ = TimeUtil::Stamp_NowDateTime();
    ReportStay(0, 0);
    UIUtils::ReportEnterEvent("4、装扮");
    Listen(EventsDef::ON_SKIN_CLICK_NEW, &UISkinCustomPanel::RefreshRedDots);
    // The listeners must be in place before ShowPart() below, because its ShowDresses() dispatches
    // ON_SKIN_SELECT to select the worn piece.
    Listen(EventsDef::ON_SKIN_SELECT, &UISkinCustomPanel::OnSelect);
    Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UISkinCustomPanel::RefreshCoins);
    Listen(EventsDef::ON_SKIN_NEW, &UISkinCustomPanel::OnClothesBought);
    Listen(EventsDef::ON_SHOP_BUY, &UISkinCustomPanel::RefreshTotal);
    CharacterStage::Current().Play(StageClip::Racket2Idle2Idle);
    RefreshTotal();
    ShowPart(FashionPart::Hair);
    RefreshRedDots();
    Nodes().rotatePanel->ResetRotation();
    Dispatch(EventsDef::ON_SKIN_CUSTOM_UI_OPEN);
    RefreshCoins();
}

void UISkinCustomPanel::Close() {
    // Read before the base class closes the view, as the state may differ afterwards. A page that
    // wasn't open skips the report and leaves the stage alone.
    const bool wasOpen = State() == UIState::Open;
    UIViewBehaviour::Close();
    if (!wasOpen) return;
    CharacterStage::Current().InitWearSkin();
    const std::int64_t now = TimeUtil::Stamp_NowDateTime();
    // A page opened at 1000 and closed at 1090 reports a stay of 90 and a departure at 1090.
    ReportStay(now - curOpenTime_, now);
    CharacterStage::Current().Play(StageClip::Racket2Idle2Idle);
    ShowDefaultScene();
}

// Sent twice for a visit: on opening with zeros for the stay and the departure, and on closing
// with the real values. Both carry the same time of entry.
void UISkinCustomPanel::ReportStay(std::int64_t seconds, std::int64_t end) const {
    AnalyticsReports::Current().ReportTovikEvent(
        "personalized_statistics",
        {{"dwell_time", seconds}, {"enter_time", curOpenTime_}, {"departure_time", end}});
}

void UISkinCustomPanel::ShowPart(FashionPart part) {
    App::Instance->audioManager->PlaySfx("sfx_tab_btn");
    // Must be set before ShowDresses(), which uses it to get the list. OnSelect() also compares
    // the selected piece with it.
    curFP_ = part;
    ShowDresses(Datas().skinData->GetEquippedSkinId(part));
    const bool isHair = part == FashionPart::Hair, isCoat = part == FashionPart::Cloth;
    Nodes().tabs->Choose(isHair ? 0 : isCoat ? 1 : 2);
    UIUtils::ReportEnterEvent(isHair ? "4.1、头发" : isCoat ? "4.2、上装" : "4.3、下装");
    CharacterStage::Current().ShowCamera(ShowCameraLookatType::Fashion);
}

// Rebuilds the list for the current part and selects `chosen`. If that id isn't in the list, for
// example because nothing is worn there, no selection is dispatched and the list stays at its
// start.
void UISkinCustomPanel::ShowDresses(int chosen) {
    const std::vector<int> ids = Datas().skinData->GetShowList(curFP_);
    dressItems_.Show(
        *Nodes().dressPrefab, *Nodes().dressParent, ids.size(),
        [&](UISkinDressItem& item, int i) { item.Show(ids[static_cast<std::size_t>(i)]); });
    Nodes().dresses->StopMovement();
    Nodes().dresses->content->anchoredPosition.x = 0;
    // Must follow the return to the start, so that the marks lie where the first cells are before
    // any scrolling. It also rebuilds the layout, which ScrollIntoView() needs to measure the new
    // cells.
    PlaceMarks();
    const auto found = std::ranges::find(ids, chosen);
    if (found == ids.end()) return;
    Dispatch(EventsDef::ON_SKIN_SELECT, chosen);
    ScrollIntoView(dressItems_[static_cast<int>(found - ids.begin())]);
}

// Called when the player has bought a piece of clothing: the character tries it on.
void UISkinCustomPanel::OnClothesBought() {
    RefreshRedDots();
    RefreshTotal();
    // The event brings no id, so the last entry of `newList` is taken as the bought piece. The
    // list must not be empty here.
    const int skinId = Datas().skinData->newList.back();
    const Configs::Fashion* const row = FashionManager::Get(skinId);
    // A piece for another part changes only the red dots and the total; the list on the screen
    // stays.
    if (!row || row->Part != curFP_) return;
    Datas().skinData->EquipOne(curFP_, skinId);
    ShowDresses(skinId);
}

void UISkinCustomPanel::ScrollIntoView(const UISkinDressItem& item) {
    constexpr float Margin = 26;
    const engine::Rectangle& cell = *engine::Rectangle::Of(item.Object());
    const engine::Rectangle& view = *engine::Rectangle::Of(Nodes().dresses->Object());
    // Only the right edge is checked: ShowDresses() has just scrolled to the start, so a cell can
    // be cut off only on that side. The result is in screen pixels, while the content moves in
    // units. With a cell ending at 1160, a view ending at 1000 and 2 pixels per unit, the content
    // moves left by 160 / 2 + 26 = 106.
    const float hidden = cell.ScreenRect().Right() - view.ScreenRect().Right();
    if (hidden > 0)
        Nodes().dresses->content->anchoredPosition.x -= hidden / view.PixelsPerUnit() + Margin;
}

// Guides for new players need fixed nodes to point at, but the list changes. So two invisible nodes
// are moved over the first two pieces of clothing. If the list has only two, the second node is not
// moved.
void UISkinCustomPanel::PlaceMarks() {
    // New cells may not have their final positions yet, and these are read right below.
    engine::RebuildLayout(*Nodes().dresses->content);
    int index = 0;
    for (const auto* mark : {&Nodes().SelectedBtn_0, &Nodes().SelectedBtn_1}) {
        // With three cells, 1 and 2 are both below 3, so both marks move. With a single cell,
        // neither does.
        if (index + 1 >= dressItems_.Count()) return;
        engine::Vector3 position = (*mark)->Transform().Position();
        // Only x is taken from the cell; the mark keeps its own height and depth.
        position.x = dressItems_[index++].Transform().Position().x;
        (*mark)->Transform().SetPosition(position);
    }
}

void UISkinCustomPanel::OnSelect(int skinId) {
    const Configs::Fashion* row = FashionManager::Get(skinId);
    if (!row) return;
    if (row->Part != curFP_) {
        // The player has put on a piece of clothing and opened another tab before the server's
        // response. The character wears the player's own outfit again.
        skinId = Datas().skinData->GetEquippedSkinId(curFP_);
        // Can be null when nothing is worn on this part.
        row = FashionManager::Get(skinId);
    }
    // Done before the check of `row`, so that the cells are updated even when there is no piece to
    // show attributes for.
    for (int i = 0; i < dressItems_.Count(); ++i) dressItems_[i].DressSelect(skinId);
    if (!row) return;
    constexpr std::size_t MaxShown = 3;
    // The two lists of the row are read in pairs, so the shorter one sets the limit: 4 types with
    // 2 numbers give 2 lines.
    attributes_.Show(Nodes().attribute->Object(), *Nodes().attributes,
                     std::min({row->AttrType.size(), row->AttrNum.size(), MaxShown}),
                     [&](SkinAttribute& shown, int i) {
                         const int type = row->AttrType[static_cast<std::size_t>(i)];
                         const Configs::Attributes1* const attribute =
                             Attributes1Manager::Get(type);
                         // An attribute in percent has the same icon as the plain attribute, whose
                         // id is lower by 20.
                         constexpr int Percent = 20;
                         // Type 25 takes the icon of 5, while 20 itself stays 20. The description
                         // still comes from the row of the original type, 25.
                         shown.Show(static_cast<Attribute>(type > Percent ? type - Percent : type),
                                    fmt::format("{} +{}", attribute ? attribute->Des : "",
                                                row->AttrNum[static_cast<std::size_t>(i)]));
                     });
    RefreshTotal();
}

// The total comes from the player's data, not from the selected piece, so it is also refreshed
// after purchases.
void UISkinCustomPanel::RefreshTotal() {
    constexpr Attribute Stamina = Attribute::AttributeStamina;
    Nodes().TotalAttrPanel->Show(
        Stamina,
        fmt::format("体力+{}", Datas().skinData->GetSkinTotalProperty(static_cast<int>(Stamina))));
}

void UISkinCustomPanel::RefreshRedDots() {
    // The dots follow the order of the buttons: hair, coat, pants.
    Nodes().rp1->Show(Datas().skinData->IsPartHasNew(FashionPart::Hair));
    Nodes().rp2->Show(Datas().skinData->IsPartHasNew(FashionPart::Cloth));
    Nodes().rp3->Show(Datas().skinData->IsPartHasNew(FashionPart::Pants));
}

void UISkinCustomPanel::RefreshCoins() {
    Nodes().TxtCost->text = UnitHelper::ShortCount(Datas().itemDatas->GetDressBuyCoinCount());
}

}  // namespace
