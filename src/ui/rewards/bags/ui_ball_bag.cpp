// Bags that contain rackets or shoes, three kinds of each on two tabs. The selected bag is shown in
// a 3D scene, where the player opens it with a swipe.
#include <array>

#include "assets/assets_manager.h"
#include "config/tables/item_conf.h"
#include "core/events/player_events.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/input_utils.h"
#include "data/data_module.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/files/preferences.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "gameserver/box.h"
#include "gameserver/box.pb.h"
#include "gameserver/player.pb.h"
#include "match/actors/actor_part.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/bags/ball_bag_ani_panel.h"
#include "ui/rewards/owned_item.h"
#include "ui/widgets/button_look.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/ui_common_award_item.h"

namespace {

using Configs::EquipPart;
using Configs::SysItemType;

// Lets the player choose a kind of bag on a tab, select one of its bags and open one or ten of
// them. A tab choice goes through OnTabChange, which sets kind_ and the selected bag, and
// OnEquipItemClick then derives the buttons, texts and 3D scene from the item count. ReqOpenBox
// raises isOpening_, and the response, the animation and the reward screens follow one another
// until EndShow lowers it. Independently of this, item notifications set a preference for each
// player and bag, from which the red points are worked out until the tab is visited.
constexpr struct {
    EquipPart part;
    // The position of an id is also the position of its cell in bagList. The front id is the
    // preferred selection when a tab is chosen.
    std::array<int, 3> bags;
    const char* page;
} Kinds[] = {{EquipPart::Racket, {60008, 60007, 60006}, "17.1、球拍包"},
             {EquipPart::Shoes, {60011, 60010, 60009}, "17.1、球鞋包"}};

// Returns the key of the preference that is 1 while the player has new bags of this kind.
std::string GetPlayerPreKey(int bag) {
    // The player's id is part of the key, so that accounts on the same device don't share their
    // red points. For pid 7 and bag 60008 the key is BallBag_7_60008.
    return fmt::format("BallBag_{}_{}", Datas().userData->pid, bag);
}
bool IsOwned(int bag) {
    return Datas().itemDatas->GetItemCount(bag) > 0;
}
bool HasNew(std::size_t kind) {
    return std::ranges::any_of(Kinds[kind].bags, [](int bag) {
        return engine::Preferences::GetInt(GetPlayerPreKey(bag)) == 1;
    });
}

class UIBallBagListItem : public engine::BoundComponent {
  public:
    void Init(int bag, std::function<void()> onClick) {
        // Init runs again whenever the counts are refreshed. Without removing the earlier
        // listeners, one click would run the action several times.
        const auto bind = [this](const engine::Ref<engine::Button>& button, auto action) {
            button->onClick.RemoveAll();
            button->onClick.Add(GetLife(), action);
        };
        bind(clickBtn, std::move(onClick));
        bind(addBtn, [bag] { JumpModule::ShowMore(bag); });
        itemInfo->Show(bag, static_cast<int>(Datas().itemDatas->GetItemCount(bag)));
    }
    void Select(bool selected) { selectedImage->Object().SetActive(selected); }

  private:
    NODES(engine::Button, clickBtn, addBtn);
    NODES(UICommonAwardItem, itemInfo);
    NODES(engine::Image, selectedImage);
};
COMPONENT(UIBallBagListItem);

struct Ui_BallBagProperties : UIViewProperties {
    NODES(engine::SceneObject, content, notHaveTips, racketRedPoint, shoesRedPoint, swipeTip,
          swipeWords);
    NODES(engine::Button, btnClose, descBtn, btnOnce, btnTen);
    NODE_LIST(UIBallBagListItem, bagList);
    NODES(Tabs, tabList);
    NODES(engine::RawImage, targetRaw);
    NODES(engine::Text, onceBtnText, tenBtnText, bagName);
};

class Ui_BallBagPanel : public LobbyPage<Ui_BallBag, Ui_BallBagProperties> {
  public:
    Ui_BallBagPanel() {
        // The event can arrive while the page isn't open, so RefreshItemCount checks the state
        // before it touches the view.
        ListenAlways(EventsDef::ON_SYNC_ITEM_COUNT, &Ui_BallBagPanel::OnItemCountChange);
    }
    void Close() override;

    void RefreshRedPoint(const Player::NotifyItems& push);
    void CheckSelfRedPoint();
    void RefreshPointActive(engine::SceneObject* redPoint, EquipPart part);

  private:
    using Rewards = google::protobuf::RepeatedPtrField<CommonProtocol::Commonshare::Item>;

    void Bind() override;
    void Internal_Initialize() override;

    void CreatTimeLine();
    void OnTabChange(std::size_t kind);
    void ShowItems();
    void OnEquipItemClick(int bag);
    void OnItemCountChange(int item, std::int64_t) {
        // Bags of the other kind need no refresh, because their counts are read when their tab is
        // chosen.
        const auto& bags = Kinds[kind_].bags;
        if (std::ranges::find(bags, item) != bags.end()) RefreshItemCount();
    }
    void RefreshItemCount();

    void ReqOpenBox(int count);
    void OpenBoxRes(const Rewards& rewards);
    void ShowReward(const Rewards& rewards);
    void EndShow();
    void ShowSwipeTip(bool isShown);

    // Index into Kinds, equal to the index of the tab.
    std::size_t kind_ = 0;
    // The selected bag's item id, which is -1 until a tab has been chosen for the first time.
    int curEquipId_ = -1;
    // Null until the scene has loaded and again after Close, so the page has to work without it.
    engine::Ref<BallBagAniPanel> aniPanel_;
    // True from a sent request until EndShow. Meanwhile further requests are refused and count
    // refreshes are put off, and a response that finds it false is dropped.
    bool isOpening_ = false;
    engine::Subscription block_;
};
PANEL(Ui_BallBagPanel, RefreshRedPoint, CheckSelfRedPoint, RefreshPointActive);

void Ui_BallBagPanel::Bind() {
    BindingClick(Nodes().btnClose, [this] { Close(); });
    BindingClick(Nodes().btnOnce, [this] { ReqOpenBox(1); });
    BindingClick(Nodes().btnTen, [this] { ReqOpenBox(10); });
    BindingClick(Nodes().descBtn, [] {
        UISomethingDesc::Open([] {
            UISomethingDesc::Show(
                LanguageClientManager::GetInstance().GetText("bag_explanation_title"),
                "bag_explanation");
        });
    });
    Nodes().tabList->onChosen.Add(GetLife(),
                                  [this](int tab) { OnTabChange(static_cast<std::size_t>(tab)); });
}

// The scene may finish loading before or after the tab is chosen. Either order works:
// OnEquipItemClick passes the bag to a scene that exists, and a scene that loads later picks up
// curEquipId_ itself.
void Ui_BallBagPanel::Internal_Initialize() {
    UIBottomMenu::SetTopInfoActive(false);
    EndShow();
    CreatTimeLine();
    std::size_t first = 0;
    // Rackets come first unless the player has only shoe bags. With no racket bag and one 60009
    // the page opens on tab 1, and with no bags at all on tab 0.
    if (std::ranges::none_of(Kinds[0].bags, IsOwned) && std::ranges::any_of(Kinds[1].bags, IsOwned))
        first = 1;
    Nodes().tabList->Choose(static_cast<int>(first));
    OnTabChange(first);
}

void Ui_BallBagPanel::CreatTimeLine() {
    if (aniPanel_) return;
    const auto show = [this,
                       open = WhileOpen()](const engine::AssetRef<engine::ViewTemplate>& studio) {
        // The page may have been closed while the scene was loading, or another load may have
        // finished first. A second instance must not replace the one in use.
        if (open.Ended() || aniPanel_) return;
        aniPanel_ = studio->Instantiate().Get<BallBagAniPanel>();
        aniPanel_->Init(*Nodes().targetRaw);
        // Reads the selection now rather than when the load began, since the player may have
        // chosen another bag in between.
        aniPanel_->SetCurItem(curEquipId_, IsOwned(curEquipId_));
    };
    AssetsManager::Load(this, BallBagAniPanel::path, show);
}

void Ui_BallBagPanel::Close() {
    if (aniPanel_) aniPanel_->Close();
    aniPanel_ = nullptr;
    // If the player leaves during an opening, this brings back the bottom menu and releases the
    // input. The response can't do it, because it returns early once isOpening_ is false.
    if (isOpening_) EndShow();
    LobbyPage::Close();
    UIBottomMenu::SetTopInfoActive(true);
}

void Ui_BallBagPanel::OnTabChange(std::size_t kind) {
    kind_ = kind;
    UIUtils::ReportEnterEvent(Kinds[kind].page);
    // Visiting a tab marks its whole kind as seen. This has to come before the two red point
    // refreshes below, which read these preferences.
    for (const int bag : Kinds[kind].bags) engine::Preferences::SetInt(GetPlayerPreKey(bag), 0);
    curEquipId_ = OwnedItem(Kinds[kind].bags, Kinds[kind].bags.front());
    ShowItems();
    OnEquipItemClick(curEquipId_);
    UIMain::RefreshRedPoint();
    CheckSelfRedPoint();
}

void Ui_BallBagPanel::ShowItems() {
    for (int i = 0; i < Nodes().bagList.Count(); ++i) {
        // at() throws if the view has more cells than a kind has bags.
        const int bag = Kinds[kind_].bags.at(static_cast<std::size_t>(i));
        Nodes().bagList[i].Init(bag, [this, bag] {
            if (bag != curEquipId_) OnEquipItemClick(bag);
        });
    }
}

// Also serves as a refresh when it is called with the bag that is already selected, so it sets all
// parts that depend on the count again.
void Ui_BallBagPanel::OnEquipItemClick(int bag) {
    curEquipId_ = bag;
    const std::int64_t count = Datas().itemDatas->GetItemCount(bag);
    for (int i = 0; i < Nodes().bagList.Count(); ++i)
        Nodes().bagList[i].Select(Kinds[kind_].bags.at(static_cast<std::size_t>(i)) == bag);
    const Configs::ItemConf* const item = ItemConfManager::Get(bag);
    Nodes().bagName->text = item ? item->Name : "";
    Nodes().notHaveTips->SetActive(count < 1);
    Nodes().targetRaw->Object().SetActive(count > 0);
    if (aniPanel_) aniPanel_->SetCurItem(bag, count > 0);
    // Exactly one of the two buttons is visible: with 10 bags the one for ten, with 9 the one for
    // a single bag. With none, the single button stays visible but quiet, and a click on it leads
    // to ShowMore through ReqOpenBox.
    Nodes().btnTen->Object().SetActive(count >= 10);
    Nodes().btnOnce->Object().SetActive(count < 10);
    Nodes().onceBtnText->text = count < 1 ? "开启<color=#ff6000>1</color>个" : "开启1个";
    SetButtonLook(*Nodes().btnOnce, count < 1 ? "quiet" : "main");
    Nodes().tenBtnText->text = "开启10个";
}

// While bags are being opened, the counts are only refreshed at the end.
void Ui_BallBagPanel::RefreshItemCount() {
    if (State() != UIState::Open || isOpening_) return;
    ShowItems();
    OnEquipItemClick(curEquipId_);
}

void Ui_BallBagPanel::ReqOpenBox(int count) {
    if (isOpening_) return;
    // Too few bags are noticed here without asking the server, and the player is shown where to
    // get more.
    if (Datas().itemDatas->GetItemCount(curEquipId_) < count) {
        JumpModule::ShowMore(curEquipId_);
        return;
    }
    const auto opened = [this](const Box::OpenBoxRsp& response) {
        if (!isOpening_) return;  // the player has left the page
        // A value-initialised code stands for success, and any other one is reported to the
        // player.
        if (response.code() == Code{}) return OpenBoxRes(response.reward());
        EndShow();
        Refusal{response.code()}.InformPlayer();
    };
    auto* const server = ServerProvider::Current().Server();
    // Stays false if there is no server or the request can't be sent. The input is then not
    // blocked either, as no response would come to release it.
    isOpening_ = server && server->Box().OpenBox(curEquipId_, count).Send(GetLife(), opened);
    if (isOpening_) block_ = InputUtils::Block();
}

void Ui_BallBagPanel::OpenBoxRes(const Rewards& rewards) {
    // The rewards have already been granted, so if the scene hasn't loaded they are shown without
    // the animation.
    if (!aniPanel_) return ShowReward(rewards);
    // The animation gets the highest quality among equipment and fragments, but at least 2.
    // Qualities 1, 4 and 3 give 4, and rewards without equipment give 2.
    int best = 2;
    for (const auto& reward : rewards) {
        const Configs::ItemConf* const item = ItemConfManager::Get(reward.id());
        if (item &&
            (item->ItemType == SysItemType::EquipFragment || item->ItemType == SysItemType::Equip))
            best = std::max(best, item->Quality);
    }
    Nodes().content->SetActive(false);
    UIBottomMenu::SetVisible(false);
    // The first callback turns the swipe hint on and off, and the second continues with the
    // rewards. These are captured by value, because the response they come from may be gone by
    // then.
    aniPanel_->ShowReward(
        best, [this](bool isWaiting) { ShowSwipeTip(isWaiting); },
        [this, rewards] { ShowReward(rewards); });
}

// Shows the best items one by one, then a list of all items.
void Ui_BallBagPanel::ShowReward(const Rewards& rewards) {
    Rewards merged;
    for (const auto& reward : rewards) {
        // Adds up repeated items in the order of their first appearance: 3 and 2 of the same id
        // become one entry of 5.
        const auto known =
            std::ranges::find(merged, reward.id(), [](auto& item) { return item.id(); });
        if (known == merged.end())
            *merged.Add() = reward;
        else
            known->set_num(known->num() + reward.num());
    }
    block_ = {};
    const std::vector<RewardItem> items = ItemsData::ConvertToReawrd(merged);
    const auto end = [this, items, life = GetLife()] {
        if (life.Ended()) return;
        if (aniPanel_) aniPanel_->Object().SetActive(true);
        // Has to precede RefreshItemCount, which does nothing while isOpening_ is true.
        EndShow();
        // After the last bag of a kind, the player can go on with the others.
        curEquipId_ = OwnedItem(Kinds[kind_].bags, curEquipId_);
        if (State() == UIState::Open) RefreshItemCount();
        UIRewardList::ShowPrizeList(items, "恭喜获得");
    };
    UiBagUnboxing::Open(
        [this, items, end, life = GetLife()] {
            // Hides the 3D scene behind the unboxing screen. The end callback shows it again.
            if (!life.Ended() && aniPanel_) aniPanel_->Object().SetActive(false);
            UiBagUnboxing::ShowReward(items, end);
        },
        end);
}

void Ui_BallBagPanel::EndShow() {
    // Internal_Initialize calls this too without an opening, and the menu is left alone then. The
    // flag must be tested before it is reset.
    if (isOpening_) UIBottomMenu::SetVisible(true);
    isOpening_ = false;
    block_ = {};
    // The state above is reset even if there is no view, and only the nodes are skipped.
    if (!View()) return;
    Nodes().content->SetActive(true);
    ShowSwipeTip(false);
}

void Ui_BallBagPanel::ShowSwipeTip(bool isShown) {
    Nodes().swipeTip->SetActive(isShown);
    Nodes().swipeWords->SetActive(isShown);
}

// Compares the announced total with the stored count, so it has to run before the new counts are
// stored. With 2 bags stored, an announced 3 sets the mark and an announced 1 clears it.
void Ui_BallBagPanel::RefreshRedPoint(const Player::NotifyItems& push) {
    for (const auto& item : push.items())
        for (const auto& kind : Kinds)
            if (std::ranges::count(kind.bags, item.id()) > 0)
                engine::Preferences::SetInt(
                    GetPlayerPreKey(item.id()),
                    Datas().itemDatas->GetItemCount(item.id()) < item.num() ? 1 : 0);
}

void Ui_BallBagPanel::CheckSelfRedPoint() {
    if (!View()) return;
    Nodes().racketRedPoint->SetActive(HasNew(0));
    Nodes().shoesRedPoint->SetActive(HasNew(1));
}

// For rackets and shoes the point reflects that kind alone. Any other part stands for both
// together, so the point is shown if either kind has something new.
void Ui_BallBagPanel::RefreshPointActive(engine::SceneObject* redPoint, EquipPart part) {
    if (!redPoint) return;
    bool isShown =
        part != EquipPart::Racket && part != EquipPart::Shoes && (HasNew(0) || HasNew(1));
    for (std::size_t kind = 0; kind < std::size(Kinds); ++kind)
        if (Kinds[kind].part == part) isShown = HasNew(kind);
    redPoint->SetActive(isShown);
}

}  // namespace
