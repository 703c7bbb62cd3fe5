// The equipment page of the lobby: rackets, shoes, bottles and protein powders. The character tries
// on the selected item, and wears the player's own equipment again when the page closes.
#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "config/tables/skill.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/player_events.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/attribute_helper.h"
#include "data/growth/consumable_helper.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/shop_datas.h"
#include "data/ui_utils.h"
#include "data/unit_helper.h"
#include "data/user_datas.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/default_scene.h"
#include "ui/growth/equip/ui_equip_selectedtem.h"
#include "ui/growth/rising_number.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/free_places.h"
#include "ui/widgets/tabs.h"

namespace {

using Configs::EquipPart, Configs::FunctionMark;

constexpr const char* TabSound = "sfx_tab_btn";

struct UIEquipProperties : UIViewProperties {
    NODES(Tabs, parts, consumables);
    NODES(engine::Button, BtnRacket, BtnConsumable, BtnShoes, BtnBottle, BtnProteinPowder, BtnTip,
          ConsumableCostBtn, BtnExercise);
    NODES(engine::SceneObject, page, NodeConsumable, NodeEquip, NodeSkill, NodeConsumableAttr,
          NodeHowToGet);
    NODES(engine::Image, ImgAttr1, ImgAttr2, ImgConsumableCost);
    NODES(engine::Text, TxtAttrName1, TxtAttrInfo1, TxtAttrName2, TxtAttrInfo2, TxtSkill,
          TxtConsumableAttr, TxtConsumableCost, TxtHowToGet);
    NODES(UIGridLayout, EquipSV);
    NODES(FreePlaces, racketPlaces, shoePlaces);
    NODES(engine::Rectangle, firstEquip);  // guides for new players point at this node
    NODES(UIEquipItem, uiEquipItem);
    NODES(UIEquipSelectedtem, uIEquipSelectedtem);
    NODES(RedPointShowItem, RedPBtnRacket, RedPBtnShoes, RedPBtnConsumable, RedPBtnBottle,
          RedPBtnProteinPowder, exerciseRedPoint);
};

// The two part fields record which tabs are open, and SetTab() and SetConsumableTab() return at
// once if their part is already there. Code that needs a tab drawn again must therefore clear the
// field first. The card of the selected item is a single node that moves to the cell of
// selectedEquipId_, and that id also decides whether events refresh the card or the worn item's
// attributes.
class UIEquipPanel : public TabPage<Tab::Role, UIEquip, UIEquipProperties> {
  public:
    // Open a tab, unless it is already open. SetTab() opens the tab of the rackets, the shoes or
    // the consumables (Juice). The tab of the consumables has two tabs of its own, for bottles and
    // for protein powders: SetConsumableTab() switches between them.
    void SetTab(EquipPart part);
    void SetConsumableTab(EquipPart part);
    void Close() override;

  private:
    void Bind() override;
    void Internal_Initialize() override;
    void Leave() override {
        // Closes first, so that listeners of the event find the tabs cleared and the character
        // back in its own equipment.
        Close();
        Dispatch(EventsDef::ON_CLOSE_EQUIP_UI);
    }

    void ShowPart(EquipPart part);
    void ShowList(EquipPart part);
    engine::Rectangle* DrawCell(bool repaint, int index);
    void PlaceCard(const engine::Rectangle& cell, int index);

    void OnItemSelect(int id);
    void CancelSelect();
    void ShowAttributes(int id);
    void ShowConsumableAttribute(int id);
    void RefreshConsumableCost();
    void RefreshRedDot();
    void RefreshCells() { Nodes().EquipSV->Repaint(-1, false); }
    void RefreshCounts() {
        RefreshConsumableCost();
        RefreshCells();
        RefreshRedDot();
        // Refreshes the card directly instead of through OnItemSelect(), since a new item count
        // changes neither the attributes nor what the character wears.
        if (selectedEquipId_ != 0) Nodes().uIEquipSelectedtem->InitSelected(selectedEquipId_);
    }

    void OnEquipWear(EquipPart part);
    void OnEquipUpgrade(int id);
    void OnEquipDataUpdate(int id);

    // The exercise page opens in front of this page and shows the same character, so this page is
    // hidden.
    void OnExerciseOpened() { Nodes().page->SetActive(false); }
    void OnExerciseClosed();

    // Returns the kind of equipment that the list shows.
    EquipPart ShownPart() const {
        // Juice stands for the whole consumables tab and is not a listed kind itself, so the inner
        // tab gives the answer there.
        return curEquipPart_ == EquipPart::Juice ? curConsumablePart_ : curEquipPart_;
    }
    // Any part other than Bottle gives the straw, even when no consumables tab is open.
    // RefreshConsumableCost() checks for that case before it calls this.
    int CostItem() const {
        return curConsumablePart_ == EquipPart::Bottle ? ItemConfManager::spoonID
                                                       : ItemConfManager::strawID;
    }

    EquipPart curEquipPart_{};  // the open tab: Racket, Shoes or Juice; 0: none
    // The open tab of the consumables: Bottle or ProteinPowder; 0: none.
    EquipPart curConsumablePart_{};
    int selectedEquipId_ = 0;  // the item whose card is open; 0: none
    // Set by OnItemSelect() for a newly chosen item and used up by the next PlaceCard(), so later
    // repaints do not pull the list back to the card while the player scrolls.
    bool isCardJustOpened_ = false;
    // One number for each of the two attribute rows that ShowAttributes() fills.
    std::array<RisingNumber, 2> bonuses_;
    // The sources are in display order, and a cell's index in the grid is its index there.
    GridCollection<UIEquipItem, const Configs::Equip1*> cells_;
};
PANEL(UIEquipPanel, SetTab, SetConsumableTab);

void UIEquipPanel::Bind() {
    const UIEquipProperties& nodes = Nodes();
    const auto tab = [this](const engine::Ref<engine::Button>& button,
                            void (UIEquipPanel::*show)(EquipPart), EquipPart part) {
        // Copies the method pointer and the part, because the handler runs long after Bind() and
        // its parameters are gone.
        BindingClick(button, TabSound, [=, this] { (this->*show)(part); });
    };
    tab(nodes.BtnRacket, &UIEquipPanel::SetTab, EquipPart::Racket);
    tab(nodes.BtnConsumable, &UIEquipPanel::SetTab, EquipPart::Juice);
    tab(nodes.BtnShoes, &UIEquipPanel::SetTab, EquipPart::Shoes);
    tab(nodes.BtnBottle, &UIEquipPanel::SetConsumableTab, EquipPart::Bottle);
    tab(nodes.BtnProteinPowder, &UIEquipPanel::SetConsumableTab, EquipPart::ProteinPowder);
    BindingClick(nodes.BtnTip, Sfx::General, [this] {
        const bool isConsumable = curEquipPart_ == EquipPart::Juice;
        UISomethingDesc::Open([isConsumable] {
            isConsumable ? UISomethingDesc::Show("消耗品说明", "consumables_explanation")
                         : UISomethingDesc::Show("功能说明", "equip_function_desc");
        });
    });
    BindingClick(nodes.BtnExercise, Sfx::General, [] { UIExercise::Open(); });
    BindingClick(nodes.ConsumableCostBtn, [this] { JumpModule::ShowMore(CostItem()); });
    cells_.Init(&nodes.EquipSV->Content(), {},
                [this](bool repaint, int index) { return DrawCell(repaint, index); });
    nodes.EquipSV->Bind(&cells_);
}

// Prepares the page but opens no tab; SetTab() has to follow before a list appears. Close() has
// cleared both part fields, so any tab counts as new then.
void UIEquipPanel::Internal_Initialize() {
    UIUtils::ReportEnterEvent("3、角色");
    Listen(EventsDef::ON_EQUIP_ITEM_CLICK, &UIEquipPanel::OnItemSelect);
    Listen(EventsDef::ON_EQUIP_WEAR, &UIEquipPanel::OnEquipWear);
    Listen(EventsDef::ON_CONSUME_WEAR, &UIEquipPanel::OnEquipWear);
    Listen(EventsDef::ON_EQUIP_UPGRADE, &UIEquipPanel::OnEquipUpgrade);
    Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UIEquipPanel::RefreshCounts);
    Listen(EventsDef::ON_EQUIP_RP_CHECK, &UIEquipPanel::RefreshRedDot);
    Listen(EventsDef::ON_EQUIP_RED_POINT_UPDATE, &UIEquipPanel::RefreshRedDot);
    Listen(EventsDef::ON_EQUIP_DATA_UPDATE, &UIEquipPanel::OnEquipDataUpdate);

    Listen(EventsDef::ON_OPEN_EXERCISE_UI, &UIEquipPanel::OnExerciseOpened);
    Listen(EventsDef::ON_CLOSE_EXERCISE_UI, &UIEquipPanel::OnExerciseClosed);

    // OnExerciseOpened() hides this inner node. If the page was closed while it was hidden, it
    // would otherwise open empty.
    Nodes().page->SetActive(true);
    const UserDatas& user = *Datas().userData;
    const bool hasBottles = user.IsOpenFunction(FunctionMark::Bottle);
    const bool hasPowders = user.IsOpenFunction(FunctionMark::ProteinPowder);
    // The outer tab is useful as soon as one of its two inner tabs is unlocked.
    Nodes().BtnConsumable->Object().SetActive(hasBottles || hasPowders);
    Nodes().BtnBottle->Object().SetActive(hasBottles);
    Nodes().BtnProteinPowder->Object().SetActive(hasPowders);
    RefreshRedDot();
    Dispatch(EventsDef::ON_OPEN_EQUIP);
    Datas().shopDatas->RefreshConsumeEquipGrid([this, life = WhileOpen()] {
        // The shop's reply may come after the page has closed, and is then ignored.
        if (!life.Ended()) RefreshCells();
    });
    Datas().adData->CreateAd(AdType::Repeated);
}

void UIEquipPanel::Close() {
    UIViewBehaviour::Close();
    CharacterStage::Current().Play(StageClip::Idle);
    // Must come before CancelSelect(), which looks at the open tab to decide whether the character
    // holds a bottle. With the tab cleared, the character gets its normal outfit without one.
    curEquipPart_ = curConsumablePart_ = {};
    CancelSelect();
    ShowDefaultScene();
}

void UIEquipPanel::SetTab(EquipPart part) {
    if (part == curEquipPart_) return;
    // Set before any drawing below, since CancelSelect() and ShowAttributes() choose their branch
    // by this field.
    curEquipPart_ = part;
    const bool isConsumable = part != EquipPart::Racket && part != EquipPart::Shoes;
    // The tab order is rackets 0, consumables 1, shoes 2.
    Nodes().parts->Choose(part == EquipPart::Racket ? 0 : isConsumable ? 1 : 2);
    Nodes().NodeConsumable->SetActive(isConsumable);
    Nodes().NodeConsumableAttr->SetActive(isConsumable);
    Nodes().NodeEquip->SetActive(!isConsumable);

    CharacterStage& stage = CharacterStage::Current();
    if (isConsumable) {
        stage.ShowCamera(ShowCameraLookatType::Bottle);
        stage.SetBottleRotationY();
        stage.Play(StageClip::Bottle);
        // The inner tab does the rest for consumables: it closes the card, shows the cost and
        // fills the list. Entering this tab starts at the bottles.
        return SetConsumableTab(EquipPart::Bottle);
    }
    const bool isShoes = part == EquipPart::Shoes;
    UIUtils::ReportEnterEvent(isShoes ? "3.2、球鞋" : "3.1、球拍");
    CancelSelect();
    // The next bonuses belong to another kind of equipment, so the numbers must not carry on from
    // the old ones.
    for (RisingNumber& bonus : bonuses_) bonus.Reset();
    stage.ShowCamera(isShoes ? ShowCameraLookatType::Shoe : ShowCameraLookatType::Racket);
    stage.Play(isShoes ? StageClip::Shoes : StageClip::Idle2Racket2Racket);
    stage.ResetRotation();
    if (EquipHelper::HasRedDotTodayUnReadByPart(part))
        EquipHelper::SetRedDotTodayReadDataByPart(part);
    // Without this, a return to the consumables could find Bottle still recorded, and
    // SetConsumableTab() would leave before replacing the list of rackets or shoes.
    curConsumablePart_ = {};
    ShowPart(part);
}

void UIEquipPanel::SetConsumableTab(EquipPart part) {
    if (part == curConsumablePart_) return;
    if (EquipHelper::HasAtLeastCurrentQualityEquipCanUpgradeByPart(part))
        EquipHelper::SetRedDotTodayReadDataByPart(part);
    CancelSelect();
    // CostItem() depends on this field, so it must be set before the cost is refreshed.
    curConsumablePart_ = part;
    const bool isBottle = part == EquipPart::Bottle;
    Nodes().consumables->Choose(isBottle ? 0 : 1);
    RefreshConsumableCost();
    UIUtils::ReportEnterEvent(isBottle ? "3.3、水瓶" : "3.4、蛋白粉");
    ShowPart(part);
}

// Shows the attributes of the worn item, not of a selected one, so callers close the card first.
void UIEquipPanel::ShowPart(EquipPart part) {
    EquipHelper::SetQualityRedDotReadDataByPart(part);
    ShowAttributes(Datas().equipsData->GetCurEquipId(part));
    ShowList(part);
}

// Lists the equipment of one tab. Rackets and shoes that the player does not own only have an empty
// place. A text below the list says how to get the next one.
void UIEquipPanel::ShowList(EquipPart part) {
    const auto rows = Equip1Manager::ManyByPart(part);
    cells_.sources.assign(rows.begin(), rows.end());
    std::string howToGet;
    // Consumables skip this step, so their list also contains those that the player does not own.
    if (!EquipHelper::IsConsumable(part)) {
        // Puts the owned rows first and keeps the table order within both groups. If rows 1 and 3
        // of four are owned, the order becomes 1, 3, 2, 4 and the text describes row 2, the first
        // missing one.
        const auto missing = std::ranges::stable_partition(
            cells_.sources,
            [](const Configs::Equip1* row) { return Datas().equipsData->HasEquip(row->Id); });
        if (!missing.empty()) {
            howToGet = "获取更多：" + LanguageClientManager::GetInstance().GetText(
                                          missing.front()->GetDescription);
            // Of the sources in this text, the racket bags unlock last.
            if (!Datas().userData->IsOpenFunction(Configs::FunctionMark::FunctionMarkRacketBag))
                howToGet += "（打赢比赛后陆续开放）";
        }
        // The range missing points into the sources, so it can only be erased once the text has
        // been taken from it.
        cells_.sources.erase(missing.begin(), missing.end());
    }
    Nodes().NodeHowToGet->SetActive(!howToGet.empty());
    Nodes().TxtHowToGet->text = howToGet;
    // Counted after the erase. With 5 of 12 rackets owned, the racket places get 5 and 12, while
    // the shoe places get a total of 0 because another kind is open.
    const int owned = cells_.OnSourceCount(), all = static_cast<int>(rows.size());
    Nodes().racketPlaces->Show(owned, part == EquipPart::Racket ? all : 0);
    Nodes().shoePlaces->Show(owned, part == EquipPart::Shoes ? all : 0);
    // Sorts last, because the choice of the next item above needs the table order, but before
    // Restart(), so that the grid draws the sorted list.
    EquipHelper::EquipSort(cells_.sources);
    Nodes().EquipSV->Restart();
}

// The grid calls this for a cell that it draws or repaints. A repaint leaves the cell's content
// alone and is the moment when the card is placed, if the cell holds the selected item.
engine::Rectangle* UIEquipPanel::DrawCell(bool repaint, int index) {
    const Configs::Equip1& row = *cells_.sources[static_cast<std::size_t>(index)];
    UIEquipItem& cell = cells_.Get(index, *Nodes().uiEquipItem);
    if (!repaint) cell.Init(row);
    engine::Rectangle* const rectangle = engine::Rectangle::Of(cell.Object());
    if (repaint && row.Id == selectedEquipId_) PlaceCard(*rectangle, index);
    return rectangle;
}

// Places the card a little above its cell. Scrolls if a newly opened card is not fully visible.
void UIEquipPanel::PlaceCard(const engine::Rectangle& cell, int index) {
    constexpr float Above = 10, Seconds = 0.2f;
    engine::Rectangle& card = *engine::Rectangle::Of(Nodes().uIEquipSelectedtem->Object());
    card.anchoredPosition = {cell.anchoredPosition.x, cell.OffsetMax().y + Above};
    UIGridLayout& grid = *Nodes().EquipSV;
    // Positions in the list go down from 0, so the sign is turned to compare with the scroll
    // distance. For a list scrolled by 100 in a view 600 high, a card 200 high at y -300 spans 300
    // to 500 and fits into 100 to 700. At y -600 it would end at 800, and the list scrolls.
    const float top = -card.anchoredPosition.y, scrolled = grid.Content().anchoredPosition.y;
    // The flag is tested first so that it is cleared even if the card is already fully visible.
    if (std::exchange(isCardJustOpened_, false) &&
        (top < scrolled || top + card.Height() > scrolled + grid.Viewport().Height()))
        grid.Goto(index, Seconds);
}

// Also serves to refresh the open card: other handlers pass selectedEquipId_ again. With no card
// open that is 0, and the call relies on the table having no such row to do nothing.
void UIEquipPanel::OnItemSelect(int id) {
    const Configs::Equip1* const row = Equip1Manager::Get(id);
    if (!row) return;
    // True only if the id differs from the previous one, so refreshing the same card does not
    // scroll the list.
    isCardJustOpened_ = std::exchange(selectedEquipId_, id) != id;
    UIEquipSelectedtem& card = *Nodes().uIEquipSelectedtem;
    card.Object().SetActive(true);
    card.InitSelected(id);
    // Moves the card behind its siblings in the order, so that the neighbouring cells do not cover
    // it.
    card.Object().SetAsLastSibling();
    ShowAttributes(id);
    if (row->Part != EquipPart::ProteinPowder) CharacterStage::Current().ChangEquipPart(id);
}

void UIEquipPanel::CancelSelect() {
    selectedEquipId_ = 0;
    // Close() calls this after the view has closed, when there may be no nodes left to change.
    if (View()) Nodes().uIEquipSelectedtem->Object().SetActive(false);
    CharacterStage& stage = CharacterStage::Current();
    // Undoes the try-on. The consumables tab keeps the bottle in the character's hand, so
    // curEquipPart_ must already hold the new tab when this runs.
    curEquipPart_ == EquipPart::Juice ? stage.InitWearEquipWithBottle() : stage.InitWearEquip();
}

void UIEquipPanel::ShowAttributes(int id) {
    if (curEquipPart_ == EquipPart::Juice) return ShowConsumableAttribute(id);
    const UIEquipProperties& nodes = Nodes();
    // The values belong to the item at its current level. There is no row if nothing of this kind
    // is worn, and the node is then hidden.
    const auto* const row =
        EquipUpgrade1Manager::GetByEidLv(id, Datas().equipsData->GetEquipLevel(id));
    nodes.NodeEquip->SetActive(row);
    const Configs::Skill* const skill = row ? EquipHelper::TryGetSkill(*row) : nullptr;
    nodes.NodeSkill->SetActive(skill);
    if (skill) nodes.TxtSkill->text = skill->Desc;
    if (!row) return;  // the player wears no equipment of this kind
    const auto show = [&](std::size_t i, engine::Image& icon, engine::Text& name,
                          engine::Text& value) {
        const auto type = static_cast<Configs::Attribute>(row->AttributeType[i]);
        UIMgr::SetSprite(icon, AttributeHelper::GetAttributeIconPath(type));
        name.text = AttributeHelper::GetAttributeName(type) + "：";
        const int bonus = row->GetAttributeValue(type);
        const std::string valueText = AttributeHelper::GetAttributeValueStr(type, bonus);
        // Splits the unit from the number so that the number alone can rise: a bonus of 15 with
        // the text "15%" leaves "%". The text must begin with the plain number, and substr()
        // throws if it is shorter than that number.
        bonuses_[i].Show(value, bonus, "+", valueText.substr(std::to_string(bonus).size()));
    };
    show(0, *nodes.ImgAttr1, *nodes.TxtAttrName1, *nodes.TxtAttrInfo1);
    show(1, *nodes.ImgAttr2, *nodes.TxtAttrName2, *nodes.TxtAttrInfo2);
}

void UIEquipPanel::ShowConsumableAttribute(int id) {
    const int level = Datas().equipsData->GetEquipLevel(id);
    std::string text;
    // The id does not tell the kind, so both tables are tried. If neither has a row, the text
    // stays empty and its node is hidden.
    if (const auto* bottle = BottleUpgradeConfManager::GetByEquipIdGrade(id, level))
        text = bottle->Des;
    else if (const auto* powder = ProteinPowderUpgradeConfManager::GetByEquipIdGrade(id, level))
        text = ConsumableHelper::GetDesc(*powder, 0);
    Nodes().NodeSkill->SetActive(false);
    Nodes().NodeConsumableAttr->SetActive(!text.empty());
    Nodes().TxtConsumableAttr->text = text;
}

void UIEquipPanel::RefreshConsumableCost() {
    // Outside the consumables there is no cost to show, and CostItem() would wrongly pick the
    // straw. This lets the event handlers call the method on any tab.
    if (curConsumablePart_ == EquipPart{}) return;
    UIMgr::SetSprite(*Nodes().ImgConsumableCost, ItemsData::GetPropIconPath(CostItem()));
    Nodes().TxtConsumableCost->text =
        UnitHelper::ShortCount(Datas().itemDatas->GetItemCount(CostItem()));
}

void UIEquipPanel::RefreshRedDot() {
    // Updates one dot and also returns its state, which the shared dot of the consumables needs.
    const auto show = [](RedPointShowItem& dot, EquipPart part) {
        const bool isShown = EquipHelper::HasBetterQualityEquipByPart(part) ||
                             EquipHelper::HasAtLeastCurrentQualityEquipCanUpgradeByPart(part);
        dot.Show(isShown);
        return isShown;
    };
    const UIEquipProperties& nodes = Nodes();
    show(*nodes.RedPBtnShoes, EquipPart::Shoes);
    show(*nodes.RedPBtnRacket, EquipPart::Racket);
    // Both results are stored before they are combined. Written directly inside the || below, the
    // powder's dot would not be updated whenever the bottle's is shown.
    const bool bottle = show(*nodes.RedPBtnBottle, EquipPart::Bottle);
    const bool powder = show(*nodes.RedPBtnProteinPowder, EquipPart::ProteinPowder);
    nodes.RedPBtnConsumable->Show(bottle || powder);
    nodes.exerciseRedPoint->Show(Datas().exericeData->GetRedPoint());
}

void UIEquipPanel::OnExerciseClosed() {
    Nodes().page->SetActive(true);
    RefreshRedDot();
    // Cleared so that SetConsumableTab() does not return early. The consumables therefore come
    // back on the bottles, even if the powders were open before.
    curConsumablePart_ = {};
    // Empties the field and passes on its old value, so SetTab() sees a change and draws the same
    // tab again, with its camera and animation. If no tab was open, both values are 0 and nothing
    // happens.
    SetTab(std::exchange(curEquipPart_, {}));
}

void UIEquipPanel::OnEquipWear(EquipPart part) {
    RefreshConsumableCost();
    // Used if no card is open; otherwise the attributes shown are those of the selected item,
    // which OnItemSelect() refreshes.
    const int worn = Datas().equipsData->GetCurEquipId(part);
    // The card's buttons compare the selected item with the worn one.
    OnItemSelect(selectedEquipId_);
    // The card closes if the player opens another tab before the server responds.
    if (selectedEquipId_ == 0 && part == ShownPart()) ShowAttributes(worn);
    RefreshCells();
    RefreshRedDot();
}

void UIEquipPanel::OnEquipUpgrade(int) {
    RefreshConsumableCost();
    // Passes the selected item instead of the event's id, so the card shows its new level. If the
    // card has closed meanwhile, the id is 0 and the cells and red dots are still refreshed.
    OnEquipDataUpdate(selectedEquipId_);
}

void UIEquipPanel::OnEquipDataUpdate(int id) {
    // Rewards can appear above the open page, and bring a racket that is not listed yet.
    const Configs::Equip1* const row = Equip1Manager::Get(id);
    // Applies to rackets and shoes, whose lists leave out what is not owned. On the consumables
    // tab curEquipPart_ is Juice, which matches neither bottles nor powders, and their lists are
    // complete anyway.
    if (row && row->Part == curEquipPart_ && std::ranges::count(cells_.sources, row) == 0) {
        // ShowList() restarts the grid, so the scroll position is kept and put back for the list
        // not to jump under the player's finger.
        const engine::Vector2 scrolled = Nodes().EquipSV->Content().anchoredPosition;
        ShowList(curEquipPart_);
        Nodes().EquipSV->Content().anchoredPosition = scrolled;
    }
    OnItemSelect(selectedEquipId_);
    RefreshCells();
    RefreshRedDot();
}

}  // namespace
