// The frame of the lobby: five tabs at the bottom, the player's name, level and money at the top.
// Opens the page of each tab and moves the camera for it.
#include "core/audio/audio_manager.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/fashion_events.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "core/events/red_dot_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "core/timers/timer_system.h"
#include "core/utils/ui_const.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/skin_data.h"
#include "data/guide/guide_helper.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/rewards/activity_data.h"
#include "data/user_datas.h"
#include "engine/tasks/wait.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/resizable_view.h"
#include "ui/framework/studio/scene_environment_system.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/ui_player_top_info.h"
#include "ui/widgets/ui_rank_title_item.h"

namespace {

using Configs::EquipPart, Configs::FashionPart, Configs::FunctionMark;

bool IsOpenOrShowHint(FunctionMark function) {
    return Datas().userData->IsOpenOrShowHint(function);
}

// Returns whether the equipment tab needs a red dot. There are two reasons: the player can upgrade
// an item that is at least as good as the worn one, or has a better item and has not looked at it
// yet.
bool NeedsEquipDot() {
    constexpr EquipPart Parts[] = {EquipPart::Racket, EquipPart::Shoes, EquipPart::Bottle,
                                   EquipPart::ProteinPowder};
    return std::ranges::any_of(Parts, [](EquipPart part) {
        return EquipHelper::HasAtLeastCurrentQualityEquipCanUpgradeByPart(part) ||
               (!EquipHelper::HasQualityRedDotReadByPart(part) &&
                EquipHelper::HasBetterQualityEquipByPart(part));
    });
}

class UIBottomMenuItem : public engine::BoundComponent {
  public:
    void SetLockState(bool isUnlocked) { NodeLock->SetActive(!isUnlocked); }
    void SetSelected(bool isSelected) {
        chosen->SetActive(isSelected);
        other->SetActive(!isSelected);
    }
    void SetIconSprite(const std::string& iconPath, const std::string& unSelectIconPath) {
        UIMgr::SetSprite(*icon, iconPath);
        UIMgr::SetSprite(*unSelectIcon, unSelectIconPath);
    }
    void SetBtnClickHandler(std::function<void()> action) {
        BtnClick->onClick.RemoveAll();
        BtnClick->onClick.Add(GetLife(), [action = std::move(action)] {
            App::Instance->audioManager->PlaySfx("sfx_tab_btn");
            action();
        });
    }

  private:
    NODES(engine::SceneObject, NodeLock, chosen, other);
    NODES(engine::Button, BtnClick);
    NODES(engine::Image, icon, unSelectIcon);
};
COMPONENT(UIBottomMenuItem);

struct UIBottomMenuProperties : ResizableViewProperties {
    NODES(UIBottomMenuItem, tagShop, tagCourse, tagMain, tagRole, tagStadium);
    NODES(UIPlayerTopInfo, PlayerTopInfo);
    NODES(UIRankTitleItem, titleItem);
    NODES(engine::CanvasGroup, canvasGroup);
    NODES(engine::SceneObject, playBtnPos);
    NODES(RedPointShowItem, rpEquipShowItem, rpShopShowItem, rpSkinShowItem, rpCoachShowItem,
          rpMainShowItem);
};

class UIBottomMenuPanel : public UIViewBehaviour<UIBottomMenu, UIBottomMenuProperties> {
  public:
    UIBottomMenuPanel();

    void OnClickGameTab();
    void OnClickGetCoachBtn();
    void OnClickShopTab() { OpenShop({}); }
    void OnClickCourse();
    void OnClickPrepareTab(EquipPart part, int selected);
    void OnClickStadium();
    void OnClickShopTabAndJumpToDress(FashionPart part) {
        OpenShop([part] { UIStore::JumpToDress(part); });
    }

    void SelectTab(Tab tab);
    void CloseSelfAndCurTab() {
        Dispatch(EventsDef::ON_TAB_CLOSE, curTab_);
        Close();
    }
    // Closes the coach page and everything that was opened over it.
    void CloseJumpBeforeCanvas() { Dispatch(EventsDef::ON_TAB_CLOSE, Tab::Course); }
    void SetTopInfoActive(bool active);
    void SetVisible(bool visible) {
        if (View()) Nodes().canvasGroup->alpha = visible ? 1.0f : 0.0f;
    }
    bool AreTabsHidden() const { return State() != UIState::Open || IsCovered(); }
    bool IsTopInfoHidden() const {
        return AreTabsHidden() || !Nodes().PlayerTopInfo->Object().ActiveSelf();
    }
    void RefreshPlayerTopInfo(const std::string& nickname, const std::string& avatar) {
        if (View()) Nodes().PlayerTopInfo->Refresh(nickname, avatar);
    }
    void ShowMoney(const std::set<int>& items) {
        if (View()) Nodes().PlayerTopInfo->ShowMoney(items);
    }
    void Close() override;

  private:
    void Bind() override;
    void Internal_Initialize() override;

    bool IsCovered() const;
    void SelectShopTab();
    void OpenShop(std::function<void()> opened);
    void ApplyEnvironment() const;
    void RefreshTab();
    void RefreshRedDots();
    void RefreshSkinDot();
    void UpdatePositions();
    engine::Task<> StorePositions();

    void PlaceTitle();

    Tab curTab_ = Tab::None;
};
PANEL(UIBottomMenuPanel, OnClickGameTab, OnClickGetCoachBtn, OnClickShopTab, OnClickCourse,
      OnClickPrepareTab, OnClickStadium, OnClickShopTabAndJumpToDress, SelectTab,
      CloseSelfAndCurTab, CloseJumpBeforeCanvas, SetTopInfoActive, SetVisible, AreTabsHidden,
      IsTopInfoHidden, RefreshPlayerTopInfo, ShowMoney);

// Uses ListenAlways(), because these events must be handled even if the menu is closed.
UIBottomMenuPanel::UIBottomMenuPanel() {
    using Panel = UIBottomMenuPanel;
    ListenAlways(EventsDef::ON_SYNC_ITEM_COUNT, &Panel::RefreshRedDots);
    ListenAlways(EventsDef::ON_CONSUME_RP_CHECK, &Panel::RefreshRedDots);
    ListenAlways(EventsDef::ON_EQUIP_RP_CHECK, &Panel::RefreshRedDots);
    ListenAlways(EventsDef::ON_EQUIP_RED_POINT_UPDATE, &Panel::RefreshRedDots);
    ListenAlways(EventsDef::ON_SIGN_IN_STATE_UPDATE, &Panel::RefreshRedDots);
    ListenAlways(EventsDef::ON_COACH_RP_CHECK, &Panel::RefreshRedDots);
    ListenAlways(EventsDef::ON_COACH_POS_CHANGE, &Panel::RefreshRedDots);
    ListenAlways(EventsDef::TITLE_UPDATE, &Panel::PlaceTitle);
    ListenAlways(EventsDef::ON_EXP_REFRESH, &Panel::RefreshTab);
    ListenAlways(EventsDef::ON_SKIN_NEW, &Panel::RefreshSkinDot);
    ListenAlways(EventsDef::ON_SKIN_CLICK_NEW, &Panel::RefreshSkinDot);
}

void UIBottomMenuPanel::Bind() {
    UIBottomMenuProperties& nodes = Nodes();
    nodes.tagShop->SetBtnClickHandler([this] { OnClickGetCoachBtn(); });
    nodes.tagCourse->SetBtnClickHandler([this] { OnClickCourse(); });
    nodes.tagMain->SetBtnClickHandler([this] { OnClickGameTab(); });
    nodes.tagRole->SetBtnClickHandler([this] { OnClickPrepareTab(EquipPart::Racket, 0); });
    nodes.tagStadium->SetBtnClickHandler([this] { OnClickStadium(); });

    const std::string folder = UIConst::TEXTURE_ROOT + "/ui_textures/uimain_tex/main";
    const int figure = PlayerHelper::IsPlayerFemaleSex() ? 2 : 1;
    nodes.tagRole->SetIconSprite(fmt::format("{}/ui_main_btn_role_0{}.png", folder, figure),
                                 fmt::format("{}/ui_main_btn_role_0{}_def.png", folder, figure));
    nodes.onResized.Add(GetLife(), [this] { UpdatePositions(); });
    nodes.PlayerTopInfo->Register();
    nodes.rpShopShowItem->ShowStateOf(RedPointConst::coachRecruit);
    nodes.rpMainShowItem->ShowStateOf(RedPointConst::mainView);
    GuideModule::Current().AddPublicViewProperties(nodes);

    constexpr float Minute = 60;
    App::Instance->timerSystem->GetTimer(
        nodes.Object().GetLife(), [this] { PlaceTitle(); }, Minute, Minute);
}

void UIBottomMenuPanel::Internal_Initialize() {
    OnClickGameTab();
    RefreshRedDots();
    RefreshSkinDot();
    UpdatePositions();
}

void UIBottomMenuPanel::Close() {
    UIViewBehaviour::Close();
    curTab_ = Tab::None;
}

// Called when the menu opens and when the window is resized.
void UIBottomMenuPanel::UpdatePositions() {
    engine::Detach(StorePositions(), "UIBottomMenu", WhileOpen());
    // The title has to stay above the character's head. The camera moves for some seconds, so the
    // title is placed several times.
    App::Instance->timerSystem->GetTimer(
        WhileOpen(), [this] { PlaceTitle(); }, 0.5f, 1, 3.5f);
}

// Returns whether a page of the lobby is in front of the menu.
bool UIBottomMenuPanel::IsCovered() const {
    const int page = UIMgr::CurrentPage();
    return std::ranges::any_of(UIMgr::Opens(), [&](const engine::Ref<UIView>& view) {
        return view && view->m_Uid == page && view->m_Order > View()->m_Order;
    });
}

void UIBottomMenuPanel::SetTopInfoActive(bool active) {
    if (!View()) return;
    Nodes().PlayerTopInfo->Object().SetActive(active);
    // If the window was resized while the player's money was hidden, the stored positions are
    // wrong.
    if (active) engine::Detach(StorePositions(), "UIBottomMenu", WhileOpen());
}

// New rewards fly to the place on the screen where the player's money, level or equipment is shown.
// This function stores these positions. It is called again when the tab changes, because the shop
// shows the money at another place.
engine::Task<> UIBottomMenuPanel::StorePositions() {
    co_await engine::NextFrame(WhileOpen());  // the positions are only known after the layout
    const auto position = [](const engine::Component& node) { return node.Transform().Position(); };
    const UIBottomMenuProperties& nodes = Nodes();
    UserDatas& user = *Datas().userData;
    user.playBtnPos = nodes.playBtnPos->Transform().Position();
    user.trophyPos = user.expPos = nodes.PlayerTopInfo->LevelPosition();
    user.goldPos = nodes.PlayerTopInfo->CoinPosition();
    user.diamondPos = nodes.PlayerTopInfo->DiamondPosition();
    user.equipPos = position(*nodes.tagRole);
    user.skinPos = position(*nodes.tagStadium);
}

void UIBottomMenuPanel::SelectTab(Tab tab) {
    using enum ShowCameraLookatType;
    if (tab != curTab_) {
        Dispatch(EventsDef::ON_TAB_CLOSE, curTab_);
        curTab_ = tab;
        Dispatch(EventsDef::ON_TAB_OPEN, tab);
        PlaceTitle();
        if (View()) engine::Detach(StorePositions(), "UIBottomMenu", WhileOpen());
    }
    const std::map<Tab, ShowCameraLookatType> views = {{Tab::Shop, Main},
                                                       {Tab::Course, Coach},
                                                       {Tab::Game, Main},
                                                       {Tab::Role, Equip},
                                                       {Tab::Fashion, Fashion}};
    const auto view = views.find(tab);
    CharacterStage::Current().ShowCamera(view == views.end() ? None : view->second);
    RefreshTab();
}

void UIBottomMenuPanel::RefreshTab() {
    if (!View()) return;
    const auto show = [&](UIBottomMenuItem& item, Tab tab, FunctionMark function) {
        item.SetSelected(curTab_ == tab);
        item.SetLockState(tab == Tab::Game || Datas().userData->IsOpenFunction(function));
    };
    show(*Nodes().tagShop, Tab::Shop, FunctionMark::Coach);
    show(*Nodes().tagCourse, Tab::Course, FunctionMark::Coach);
    show(*Nodes().tagMain, Tab::Game, FunctionMark::FunctionMarkHome);
    show(*Nodes().tagRole, Tab::Role, FunctionMark::Equipment);
    show(*Nodes().tagStadium, Tab::Fashion, FunctionMark::Fashion);
}

void UIBottomMenuPanel::RefreshRedDots() {
    if (!View()) return;
    Nodes().rpEquipShowItem->Show(NeedsEquipDot());
    Nodes().rpCoachShowItem->Show(Datas().userData->IsOpenFunction(FunctionMark::Coach) &&
                                  Datas().coachData->GetRedDot());
    Dispatch(EventsDef::ON_REDPOINT_SET, RedPointConst::signIn,
             Datas().activityData->GetRedPoint());
}

void UIBottomMenuPanel::RefreshSkinDot() {
    // Ignores new faces and accessories: the outfit page does not list them, so the player could
    // not end their red dot. The game's tables give none, but another server may.
    if (View())
        Nodes().rpSkinShowItem->Show(Datas().userData->IsOpenFunction(FunctionMark::Fashion) &&
                                     Datas().skinData->IsPartHasNew());
}

// Places the player's leaderboard title over the character's head. Hides it on other tabs and when
// it has expired.
void UIBottomMenuPanel::PlaceTitle() {
    if (!View()) return;
    const bool isShown = curTab_ == Tab::Game && !Datas().userData->CheckTitleOld();
    Nodes().titleItem->Object().SetActive(isShown);
    const engine::SceneObject* const actor = CharacterStage::Current().RotationActor();
    const engine::Camera* const camera = engine::Camera::Main();
    if (!isShown || !actor || !camera) return;
    constexpr float HeadHeight = 1.9f;
    const engine::Vector3 point =
        camera->WorldToScreen(actor->Transform().Position() + engine::Vector3(0, HeadHeight, 0));
    engine::Rectangle& badge = *engine::Rectangle::Of(Nodes().titleItem->Object());
    if (point.z > 0) badge.Transform().SetPosition({point.x, point.y, 0});
    Nodes().titleItem->ShowSelfData();
}

// Shows the 3D scene that belongs to the current tab, behind the panels.
void UIBottomMenuPanel::ApplyEnvironment() const {
    const auto& environment = App::Instance->sceneEnvironmentSystem;
    if (environment && curTab_ != Tab::None)
        environment->ApplyEnvironmentForPage(curTab_ == Tab::Game ? SceneEnvironmentType::Main
                                                                  : SceneEnvironmentType::Other);
}

void UIBottomMenuPanel::OnClickGameTab() {
    if (curTab_ == Tab::Game) return Dispatch(EventsDef::ON_TRY_SELECT_TAB);
    Dispatch(EventsDef::ON_CLICK_BOTTOM_MENU_GAME_TAB);
    SelectTab(Tab::Game);
    UIMain::Open([this] { ApplyEnvironment(); });
}

// The coach recruitment and the shop are on the same tab: opening one closes the other.
void UIBottomMenuPanel::SelectShopTab() {
    if (curTab_ == Tab::Shop) Dispatch(EventsDef::ON_TAB_CLOSE, std::exchange(curTab_, Tab::None));
    SelectTab(Tab::Shop);
}

void UIBottomMenuPanel::OnClickGetCoachBtn() {
    if ((curTab_ == Tab::Shop && !UIStore::IsOpen()) || !IsOpenOrShowHint(FunctionMark::Coach))
        return;
    SelectShopTab();
    UICoachRecruit::Open();
}

void UIBottomMenuPanel::OpenShop(std::function<void()> opened) {
    if ((curTab_ == Tab::Shop && !UICoachRecruit::IsOpen()) ||
        !IsOpenOrShowHint(FunctionMark::FunctionMarkShop))
        return;
    SelectShopTab();
    UIStore::Open([this, opened = std::move(opened)] {
        ApplyEnvironment();
        if (opened) opened();
    });
}

void UIBottomMenuPanel::OnClickCourse() {
    if (curTab_ == Tab::Course) return Dispatch(EventsDef::ON_TRY_SELECT_TAB);
    if (!IsOpenOrShowHint(FunctionMark::Coach)) return;
    if (Datas().coachData->coachData.empty()) return UITips::Show("请去签约获取教练！");
    Dispatch(EventsDef::ON_CLICK_COACH_BTN);
    UICoach::Open();
    SelectTab(Tab::Course);
}

void UIBottomMenuPanel::OnClickPrepareTab(EquipPart part, int selected) {
    if (curTab_ == Tab::Role) return Dispatch(EventsDef::ON_TRY_SELECT_TAB);
    if (!IsOpenOrShowHint(FunctionMark::Equipment)) return;
    Dispatch(EventsDef::ON_CLICK_ROLE_BTN);
    SelectTab(Tab::Role);
    UIEquip::Open([=, this] {
        ApplyEnvironment();
        UIEquip::SetTab(part);
        if (selected != 0) Dispatch(EventsDef::ON_EQUIP_ITEM_CLICK, selected);
    });
}

void UIBottomMenuPanel::OnClickStadium() {
    if (curTab_ == Tab::Fashion || !IsOpenOrShowHint(FunctionMark::Fashion)) return;
    Dispatch(EventsDef::ON_CLICK_STADIUM_BTN);
    UISkinCustom::Open();
    SelectTab(Tab::Fashion);
}

}  // namespace
