/*
 * Drives the equipment page, its card, the upgrade panel and the red dots of the menu through
 * events, taps and server messages, and then compares texts, visible nodes and sent requests. The
 * fixture stands in for the 3D stage, so calls to the character end up in callLog and clip_. The
 * log and the requests pile up until a test clears or takes them. The client's equipment and the
 * server's snapshot are separate, so tests in which the server puts on the better racket add it to
 * both. Most effects need a Run call before they can be checked.
 */
#include "assets/assets_manager.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/match/battle_lv_data.h"
#include "engine/draw/screen.h"
#include "engine/ui/image.h"
#include "gameserver/equip.pb.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/lists/ui_grid_layout.h"
#include "ui/growth/equip/ui_equip_attribute.h"
#include "ui/growth/equip/ui_equip_item.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/free_places.h"

namespace {

using Configs::EquipPart;

// The tests rely on First being the racket that a new player wears, and on Better ranking above
// it.
constexpr int First = 30001, Better = 30002, RacketMaterial = 20006, ShoeMaterial = 20007;

// Fixture for the equipment page. It replaces the 3D scene that shows the character, and records
// the calls.
class EquipTest : public LobbyTest, public CharacterStage {
  public:
    // Public because a derived test takes its address as &EquipTest::CountClosed. C++ does not
    // allow that for a protected member of the base.
    void CountClosed() { ++closed_; }

  protected:
    EquipTest() { CharacterStage::Use(this); }
    // The stage must be unset here. Otherwise a later call would reach a fixture that no longer
    // exists.
    ~EquipTest() override { CharacterStage::Use(nullptr); }
    // Each entry ends with a space, so one string comparison checks the calls, their number and
    // their order.
    void ChangEquipPart(int id) override { callLog += fmt::format("tries:{} ", id); }
    void InitWearEquip() override { callLog += "worn "; }
    void InitWearEquipWithBottle() override { callLog += "bottle "; }
    // Keeps just the latest clip, unlike the log.
    void Play(StageClip clip) override { clip_ = clip; }

    // The tab is set in the callback, once the page is open. The log and the requests are emptied
    // at the end, so a test sees only what happens after opening.
    void OpenPage(EquipPart part = EquipPart::Racket) {
        UIEquip::Open([part] { UIEquip::SetTab(part); });
        Run(0.5);
        callLog.clear();
        TakeRequests();
    }
    // Changes the client's data only. Adding an id again with another level is how a test changes
    // the level of an item.
    void AddEquip(int id, int level = 1) {
        player.equipsData->RefreshEquipMap({.id = id, .lv = level});
    }
    // Returns the names of the items in the grid, from the first to the last cell.
    static std::string ListedNames() {
        // The cells are sorted by the number in their object name. The key is an int because as
        // text "10" would come before "2".
        std::map<int, std::string> names;
        // A cell counts only if its name is visible, so cells with a hidden name or a hidden
        // parent are left out.
        for (const auto* cell : Node<UIEquip>("EquipSV").GetAllInChildren<UIEquipItem>())
            if (const engine::SceneObject* name = cell->Object().Find("txtName");
                name && name->ActiveInHierarchy())
                names[std::stoi(cell->Object().Name())] = name->Get<engine::Text>()->text;
        std::string list;
        for (const auto& [place, name] : names) list += name + " ";
        return list;
    }
    int closed_ = 0;
    StageClip clip_{};
    // Sends the event of a click instead of tapping, so the cell of the item need not be visible
    // in the list.
    static void Choose(int id) {
        Dispatch(EventsDef::ON_EQUIP_ITEM_CLICK, id);
        Run(0.5);
    }
    static engine::SceneObject& Card(const std::string& node) {
        return *Node<UIEquip>("uIEquipSelectedtem").Find(node);
    }
    // Goes through the real input at the centre of the node on the screen, so the card must be
    // laid out before the tap.
    static void TapOnCard(const std::string& node) {
        engine::Input::Tap(Card(node).Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.5);
    }
};

TEST_F(EquipTest, OpeningAnotherPageResetsTheCharacter) {
    OpenPage();
    UIEquip::SetTab(EquipPart::Juice);
    // Without this check, the Idle clip expected below could simply be the one from the start.
    ASSERT_EQ(clip_, StageClip::Bottle);
    callLog.clear();
    UIExercise::Open();
    Run(0.5);
    EXPECT_EQ(clip_, StageClip::Idle);
    EXPECT_EQ(callLog, "worn ");

    UISkinCustom::Open();
    Run(0.5);
    UISkinCustom::Close();
    ASSERT_EQ(clip_, StageClip::Racket2Idle2Idle);
    UIMain::Open();
    Run(0.5);
    EXPECT_EQ(clip_, StageClip::Idle);
}

TEST_F(EquipTest, ListsMissingConsumablesButNotMissingRackets) {
    OpenPage();
    EXPECT_EQ(ListedNames(), "启程 ");
    Equip::NotifyEquips reward;
    Share::EquipData& racket = *reward.add_equips();
    racket.set_id(Better);
    racket.set_lv(1);
    server->Notify(reward);
    // Gives the client time to receive the notification.
    Run(0.1);
    EXPECT_EQ(ListedNames(), "启程 疾风 ");  // the item that the player wears comes first
    UIEquip::SetTab(EquipPart::Juice);
    Run(0.1);
    const std::string bottles = ListedNames();
    EXPECT_EQ(std::ranges::count(bottles, ' '), 3) << bottles;
    UIEquip::SetConsumableTab(EquipPart::ProteinPowder);
    Run(0.1);
    EXPECT_NE(ListedNames(), bottles);
    EXPECT_FALSE(Node<UIEquip>("NodeEquip").ActiveSelf());
}

TEST_F(EquipTest, ShowsEmptyPlacesUntilThePlayerOwnsAllRackets) {
    const auto places = [] {
        return Node<UIEquip>("racketPlaces").GetAllInChildren<FreePlace>().size();
    };
    OpenPage();
    const engine::SceneObject& hint = Node<UIEquip>("NodeHowToGet");
    const auto rackets = Equip1Manager::ManyByPart(EquipPart::Racket);
    // One place is expected for each racket in the table, including the one that the player
    // already wears. Once all are owned, the places disappear together.
    EXPECT_EQ(places(), rackets.size());
    EXPECT_TRUE(hint.ActiveSelf());
    const std::string sources = "获取更多：礼盒、签约页商店、球包";
    const engine::Text& text = *hint.Find("TxtHowToGet")->Get<engine::Text>();
    EXPECT_EQ(text.text, sources + "（打赢比赛后陆续开放）");
    // With this level the hint loses its part in brackets. The text is read again only after a
    // change of tab.
    player.battleLvData->data->bestLv = 10;
    UIEquip::SetTab(EquipPart::Shoes);
    EXPECT_EQ(text.text, sources);
    UIEquip::SetTab(EquipPart::Juice);
    EXPECT_FALSE(hint.ActiveSelf()) << "there is only enough room for the card of a bottle";
    for (const Configs::Equip1* row : rackets) AddEquip(row->Id);
    UIEquip::SetTab(EquipPart::Racket);
    EXPECT_EQ(places(), 0);
    EXPECT_FALSE(hint.ActiveSelf());
}

TEST_F(EquipTest, TriesOnSelectedEquipmentUntilThePageCloses) {
    AddEquip(Better);
    // Wearing Better makes First a different racket, so that choosing it has to be tried on.
    player.equipsData->WearEquip(Better);
    OpenPage();
    Choose(First);
    EXPECT_EQ(std::exchange(callLog, ""), "tries:30001 ");
    // The refused request must leave the label at 装备. Only the second tap, after the fault is
    // removed, may change it to 装备中.
    SimulateFaults("code 102 for WearEquipReq");
    TapOnCard("btnWear");
    EXPECT_EQ(Card("btnWear/txtWear").Get<engine::Text>()->text, "装备");
    SimulateFaults("");
    TapOnCard("btnWear");
    // Two requests are expected because the refused one has not been taken yet.
    EXPECT_EQ(TakeRequests(), "WearEquipReq WearEquipReq ");
    EXPECT_EQ(player.equipsData->GetCurEquipId(EquipPart::Racket), First);
    EXPECT_EQ(Card("btnWear/txtWear").Get<engine::Text>()->text, "装备中");
    TapOnCard("btnWear");
    EXPECT_EQ(TakeRequests(), "");
    EXPECT_EQ(Text<UITips>("tip"), "无需再装备！");

    callLog.clear();
    // The event names the tab that closes. The page must ignore Course and react to Role.
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Course);
    EXPECT_TRUE(UIEquip::IsOpen());
    Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Role);
    EXPECT_FALSE(UIEquip::IsOpen());
    // Closing puts the worn equipment back on the character, which ends the trying on.
    EXPECT_EQ(callLog, "worn ");
}

// The player taps 装备, opens another tab and comes back before the server responds.
TEST_F(EquipTest, ShowsTheAttributesOfTheRacketThatTheServerHasPutOnLate) {
    // The server answers from its own snapshot, so it needs the racket as well as the client.
    server->Player().Snapshot().add_equips()->set_id(Better);
    AddEquip(Better);
    OpenPage();
    Choose(Better);
    // Both texts are recorded first, as references for the checks before and after the responses.
    const std::string better = Text<UIEquip>("TxtAttrInfo1");
    UIEquip::SetTab(EquipPart::Shoes);
    const std::string shoes = Text<UIEquip>("TxtAttrInfo1");
    player.equipsData->WearEquipReq(Better);
    UIEquip::SetTab(EquipPart::Racket);
    // No time has passed since the request, so the page still shows the racket worn before. This
    // proves that the response really comes later, in the Run call below.
    ASSERT_NE(Text<UIEquip>("TxtAttrInfo1"), better);
    Run(1);
    EXPECT_EQ(Text<UIEquip>("TxtAttrInfo1"), better);
    // On another tab, the response changes nothing.
    UIEquip::SetTab(EquipPart::Shoes);
    player.equipsData->WearEquipReq(First);
    Run(1);
    EXPECT_EQ(Text<UIEquip>("TxtAttrInfo1"), shoes);
}

TEST_F(EquipTest, ANewRacketDoesNotScrollTheList) {
    constexpr int Missing = 30008;  // the hint below the list stays
    // If Better were the last missing racket, its arrival would remove the hint and could move the
    // list for that reason.
    for (const Configs::Equip1* row : Equip1Manager::ManyByPart(EquipPart::Racket))
        if (row->Id != Better && row->Id != Missing) AddEquip(row->Id);
    // A small screen makes the list longer than its view, so that it can scroll.
    engine::Screen::SetSize(540, 700);
    OpenPage();
    auto& list = *Node<UIEquip>("EquipSV").Get<UIGridLayout>();
    list.Goto(7, 0);
    Run(0.1);
    const float scrolled = list.Content().anchoredPosition.y;
    // A list that stayed at 0 would pass the final check without proving anything.
    ASSERT_GT(scrolled, 0);
    Equip::NotifyEquips reward;
    reward.add_equips()->set_id(Better);
    server->Notify(reward);
    Run(0.1);
    EXPECT_EQ(list.Content().anchoredPosition.y, scrolled);
}

class EquipUpgradeTest : public EquipTest {
  protected:
    // Opens the panel that upgrades the first racket, without coins and material.
    EquipUpgradeTest() {
        // The counts are set before the page opens, so that the card starts with 详情 on its button
        // and no cost.
        SetItemCount(ItemConfManager::coinID, 0);
        SetItemCount(RacketMaterial, 0);
        SetItemCount(ShoeMaterial, 0);
        UIBottomMenu::Open();
        OpenPage();
        Choose(First);
        EXPECT_EQ(Card("btnLvUp/txtUpgrade").Get<engine::Text>()->text, "详情");
        EXPECT_FALSE(Card("nodeCost").ActiveSelf());
        TapOnCard("btnLvUp");
        EXPECT_TRUE(UIEquipUpgradeInfo::IsOpen());
    }
    // Gives exactly the material for one upgrade. The counts alone are not enough: the event tells
    // the open panels to read them again. Requests caused by this are dropped, so that a test sees
    // only its own.
    void GetMaterial() {
        player.battleLvData->data->bestLv = 10;  // this level unlocks the red dots in the menu
        SetItemCount(RacketMaterial, upgrade.MaterialNum);
        SetItemCount(ItemConfManager::coinID, 1500);
        Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
        TakeRequests();
    }

    const Configs::EquipUpgrade1& upgrade = *EquipUpgrade1Manager::GetByEidLv(First, 1);
    // Must stay below upgrade, because members are initialised in the order of their declaration.
    const std::string price = "/" + std::to_string(upgrade.CoinNum);
};

TEST_F(EquipUpgradeTest, ShowsWhatAnUpgradeRaisesAndWhereToGetItsMaterial) {
    // Only the owned amount is coloured, here red for too few. The price follows outside the tag.
    EXPECT_EQ(Text<UIEquipUpgradeInfo>("TxtCostNum"), "<color=#ff2a14>0</color>" + price);
    std::string arrows;  // ">" for each attribute that the upgrade raises, "=" for the others
    const engine::SceneObject& effects = Node<UIEquipUpgradeInfo>("UIEquipAttr");
    for (const auto* row : effects.GetAllInChildren<UIEquipAttributeItem>())
        arrows += row->Object().Find("arrow")->ActiveSelf() ? '>' : '=';
    // From level 1 to 2 the first attribute rises from 3 to 4 and the second stays at 2, which
    // gives ">=".
    EXPECT_EQ(arrows, ">=");

    // Material and coins are missing. The button first shows where to get the material.
    Tap<UIEquipUpgradeInfo>("BtnUpgrade");
    EXPECT_EQ(player.itemDatas->uiCache.getMoreItemId, RacketMaterial);
}

TEST_F(EquipUpgradeTest, ShowsWhenTheMaterialIsEnough) {
    GetMaterial();
    // 1500 coins are shortened to 1.5千, where 千 means thousand. The colour is now green.
    EXPECT_EQ(Text<UIEquipUpgradeInfo>("TxtCostNum"), "<color=#55c900>1.5千</color>" + price);
    // The card under the panel changes too, although nobody has tapped it since 详情 was checked.
    EXPECT_EQ(Card("btnLvUp/txtUpgrade").Get<engine::Text>()->text, "升级");
    EXPECT_TRUE(Node<UIBottomMenu>("rpEquipShowItem").ActiveSelf());
}

TEST_F(EquipUpgradeTest, ShowsTheNewLevelUnlessTheServerRefuses) {
    GetMaterial();
    SimulateFaults("code 102 for UpgradeEquipLevelReq");
    Tap<UIEquipUpgradeInfo>("BtnUpgrade");
    EXPECT_EQ(TakeRequests(), "UpgradeEquipLevelReq ");
    EXPECT_FALSE(UIEquipObtain::IsOpen());
    // The refusal left the racket at level 1, so the second tap raises it from 1 to 2.
    SimulateFaults("");
    Tap<UIEquipUpgradeInfo>("BtnUpgrade");
    ASSERT_TRUE(UIEquipObtain::IsOpen());
    // The two labels are joined without a space, hence "1级2级".
    EXPECT_EQ(Text<UIEquipObtain>("TxtCurLv") + Text<UIEquipObtain>("TxtNextLv"), "1级2级");
    // A new account can't raise the item any further.
    EXPECT_EQ(Text<UIEquipUpgradeInfo>("TxtCurLv"), "Max");
    EXPECT_EQ(Text<UIEquipUpgradeInfo>("capText"), "角色2级后能继续升级");
    EXPECT_FALSE(Node<UIEquipUpgradeInfo>("BtnUpgrade").ActiveSelf());
    EXPECT_FALSE(Node<UIBottomMenu>("rpEquipShowItem").ActiveSelf());
}

TEST_F(EquipUpgradeTest, TheNewLevelCanNotBeClosedByAccident) {
    GetMaterial();
    Tap<UIEquipUpgradeInfo>("BtnUpgrade");
    // This tap comes right after the panel has opened and must be ignored. The same tap works half
    // a second later.
    Tap<UIEquipObtain>("BtnClose");
    EXPECT_TRUE(UIEquipObtain::IsOpen());
    Run(0.5);
    Events().Register(EventsDef::ON_CLOSE_EQUIP_EVOLVE, this, &EquipTest::CountClosed);
    Tap<UIEquipObtain>("BtnClose");
    EXPECT_FALSE(UIEquipObtain::IsOpen());
    // Closing a closed panel must not raise the event again, so the count stays at 1.
    UIEquipObtain::Close();
    EXPECT_EQ(closed_, 1);
}

TEST_F(EquipTest, TheMenusRedDotEndsWhenThePlayerWearsTheBetterItem) {
    player.battleLvData->data->bestLv = 10;
    // Without coins no upgrade can be paid, so the dot depends only on the better racket.
    SetItemCount(ItemConfManager::coinID, 0);
    server->Player().Snapshot().add_equips()->set_id(Better);
    AddEquip(Better);
    UIBottomMenu::Open();
    Run(0.5);
    EXPECT_TRUE(Node<UIBottomMenu>("rpEquipShowItem").ActiveSelf());
    player.equipsData->WearEquipReq(Better);
    Run(0.1);
    EXPECT_FALSE(Node<UIBottomMenu>("rpEquipShowItem").ActiveSelf());
}

TEST_F(EquipTest, RecommendsABetterRacketOnlyIfItDoesNotMakeThePlayerWeaker) {
    player.battleLvData->data->bestLv = 10;
    SetItemCount(ItemConfManager::coinID, 0);
    AddEquip(Better);
    std::vector<engine::Color> buttons;
    // Better has level 1 in both cases. Against First at level 2 it is recommended, against First
    // at level 20 it is not.
    for (const auto& [firstLevel, isRecommended] : {std::pair(2, true), {20, false}}) {
        SCOPED_TRACE(firstLevel);
        // First is the worn racket. The second pass replaces its level 2 with 20.
        AddEquip(First, firstLevel);
        UIBottomMenu::Open();
        Run(0.5);
        // The menu, the tab of the page and the card must agree on the recommendation.
        EXPECT_EQ(Node<UIBottomMenu>("rpEquipShowItem").ActiveSelf(), isRecommended);
        OpenPage();
        EXPECT_EQ(Node<UIEquip>("RedPBtnRacket").ActiveSelf(), isRecommended);
        Choose(Better);
        EXPECT_EQ(Card("uiEquipItem/redPointShow").ActiveSelf(), isRecommended);
        buttons.push_back(Card("btnWear").Get<engine::Image>()->color);
        // The next pass has to open the page anew to show the other level.
        UIEquip::Close();
    }
    EXPECT_NE(buttons[0], buttons[1]) << "the button for the weaker racket does not stand out";
}

TEST_F(EquipTest, MarksABetterBottleOnlyIfThePlayerOwnsIt) {
    constexpr int FirstBottle = 32001, BetterBottle = 32002;
    player.battleLvData->data->bestLv = 10;
    SetItemCount(ItemConfManager::coinID, 0);
    AddEquip(FirstBottle);
    player.equipsData->WearEquip(FirstBottle);
    // The case without the bottle must come first, because the test never takes it away again.
    for (const bool isOwned : {false, true}) {
        if (isOwned) AddEquip(BetterBottle);
        OpenPage(EquipPart::Juice);
        Choose(BetterBottle);
        EXPECT_EQ(Card("uiEquipItem/redPointShow").ActiveSelf(), isOwned);
        UIEquip::Close();
    }
}

TEST_F(EquipTest, TheOpenCardShowsThatThePlayerNowWearsAnotherRacket) {
    server->Player().Snapshot().add_equips()->set_id(Better);
    AddEquip(Better);
    OpenPage();
    Choose(First);
    // The same label is read before and after the response, without choosing the racket again, so
    // the open card itself has to follow.
    const auto& label = *Card("btnWear").GetInChildren<engine::Text>();
    EXPECT_EQ(label.text, "装备中");
    player.equipsData->WearEquipReq(Better);
    Run(0.1);
    EXPECT_EQ(label.text, "装备");
}

TEST_F(EquipTest, DoesNotUpdateAClosedUpgradePanel) {
    UIEquipUpgradeInfo::Open([] { UIEquipUpgradeInfo::RefreshView(*Equip1Manager::Get(First)); });
    Run(0.5);
    UIEquipUpgradeInfo::Close();
    // Read after closing, so that the closing itself can't cause a difference.
    const std::string before = Text<UIEquipUpgradeInfo>("TxtCostNum");
    // A panel that still listened would now show 7 as the owned coins.
    SetItemCount(ItemConfManager::coinID, 7);
    Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_EQ(Text<UIEquipUpgradeInfo>("TxtCostNum"), before);
}

TEST_F(EquipTest, FragmentHasTheIconOfItsEquipmentWithASign) {
    // A new account is stopped at item level 2, and the panel then offers no further upgrade.
    player.userData->accountLevel = 30;
    // From level 5 on, upgrades cost fragments of the item.
    AddEquip(Better, 5);
    UIEquipUpgradeInfo::Open([] { UIEquipUpgradeInfo::RefreshView(*Equip1Manager::Get(Better)); });
    engine::AssetRef<engine::Sprite> racket;
    // The sprite arrives through the callback, so racket is checked only after the Run call below.
    AssetsManager::Load(App::Instance, EquipHelper::GetEquipIcon(Better),
                        [&](const engine::AssetRef<engine::Sprite>& sprite) { racket = sprite; });
    Run(0.5);
    // Two empty references could also be equal, so the sprite must have been loaded.
    ASSERT_TRUE(racket);
    auto& icon = *Node<UIEquipUpgradeInfo>("ImgMaterial").Get<engine::Image>();
    EXPECT_EQ(icon.sprite, racket);
    EXPECT_TRUE(icon.Object().Find("fragment")->ActiveSelf());
    // The same image now gets an ordinary material, and the sign of the fragment must go away
    // again.
    ItemsData::SetIconSprite(icon, *ItemConfManager::Get(RacketMaterial));
    EXPECT_FALSE(icon.Object().Find("fragment")->ActiveSelf());
}

TEST_F(EquipTest, DescribesTheEffectsAtTwoLevels) {
    // Writes each effect as its name, the value now, ">" and the value at the next level. The
    // colon in the results comes from the texts of the effect.
    const auto lines = [](int id, int level) {
        std::string text;
        for (const EquipEffect& effect : EffectsOf(id, level, level + 1))
            text += effect.name + effect.now + ">" + effect.next + " ";
        return text;
    };
    EXPECT_EQ(lines(First, 1), "力量:3>4 击退:2>2 ");
    // For a bottle the label is part of both values, so it appears on each side of ">". Only the
    // restored stamina rises here, from 50 to 60.
    EXPECT_EQ(
        lines(32001, 1),
        "每局可用次数2次>每局可用次数2次 使用间隔2球>使用间隔2球 使用恢复50体力>使用恢复60体力 ");
    EXPECT_EQ(lines(33001, 1), "比赛中力量提高2点。>比赛中力量提高3点。 ");
    // There is no level 21, so the values stay the same.
    EXPECT_EQ(lines(First, 20), "力量:22>22 击退:11>11 ");
    // An id without effects gives an empty list, so the loop adds nothing.
    EXPECT_EQ(lines(1, 1), "");
}

}  // namespace
