// The home page of the lobby: the character, surrounded by buttons that lead to matches, rewards
// and other features.
#include <bit>

#include "config/tables/guide.h"
#include "config/tables/popup_conf.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "core/events/red_dot_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "data/email_data.h"
#include "data/match/rank_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/chest_util.h"
#include "data/rewards/shop_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/tasks/wait.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "login/login_helper.h"
#include "match_view/maps/map_loader.h"
#include "ui/framework/behaviours/ui_drag_rotate.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/controls/node_helpers.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/lobby/home/main_open_automation.h"
#include "ui/panels/growth.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/ui_jump_guide_btn.h"

namespace {

using Configs::FunctionMark;

// Runs the lobby's home page: clicks open other pages, and player data decides which buttons and
// red dots appear. The subscriptions made in the constructor outlast an opening, so handlers that
// touch nodes check first that the view exists. Bind connects the clicks, Internal_Initialize
// brings the page up to date, and FinishOpening announces a frame later that it is open. A jump
// from elsewhere leaves a table row id in pendingJump_, which FrameButton takes back when the
// target page reports that it has opened.
bool IsOpen(FunctionMark function) {
    return Datas().userData->IsOpenFunction(function);
}

struct UIMainProperties : UIViewProperties {
    NODES(engine::Button, BtnPve, BtnPvp, practiceBtn, trainBtn, TreasureBoxBtn, btnTask,
          giftPackage, SignInBtn, btnRank, bagBtn, btnCoachRecruit, btnClub, btnShare, btnFeedBack,
          BtnDouyinReward, BtnBlEntryReward, BtnBlDesktopReward);
    NODES(engine::SceneObject, chestRedPoint, giftRedPoint, SignInRedPoint, bagRedPoint, chestLock);
    NODES(engine::Text, chestCountText, SignInText);
    NODES(engine::Image, SignInIcon);
    NODES(RedPointShowItem, rpCoachShowItem, rpTaskShowItem, rpMailShowItem, rpLevelShowItem);
    NODES(UIDragRotate, rotatePanel);
};

class UIMainPanel : public TabPage<Tab::Game, UIMain, UIMainProperties> {
  public:
    UIMainPanel();
    void ShowFirstGiftBtn();
    void RefreshChestRedPoint();
    void RefreshRedPoint();

  private:
    void Bind() override;
    void Internal_Initialize() override;

    // Makes a button open a feature. While the feature is locked, a click shows how to unlock it.
    void BindFeature(const engine::Ref<engine::Button>& button, FunctionMark function,
                     std::function<void()> open, const char* sound = Sfx::General);
    void RefreshLocks();
    engine::Task<> FinishOpening();
    void LeaveMatchMode();

    void OnExpRefresh();
    void OnGuide(int guideId);

    static void OpenLevels();
    static void OpenMasters();
    void JumpToLevels(int approachId);
    void JumpToMasters(int approachId);
    void Jump(int approachId, void (*open)());
    void FrameButton(const PanelInfo& page);
    void OnLevelsOpened() { FrameButton(UISelectLv::Info()); }
    void OnMastersOpened() { FrameButton(UIRank::Info()); }

    // After a jump to another page, an outline shows which button to press there. This is the id of
    // the row in the table PopupConf that names the button. 0: none.
    int pendingJump_ = 0;
    // Registered once in the constructor; FinishOpening then tells it of each opening.
    MainOpenAutomation openAutomation_;
};
PANEL(UIMainPanel, ShowFirstGiftBtn, RefreshChestRedPoint, RefreshRedPoint);

// Uses ListenAlways(), because these events must be handled even if the page is closed.
UIMainPanel::UIMainPanel() {
    ListenAlways(EventsDef::ON_GUIDE_TRIGGER_NEXT, &UIMainPanel::OnGuide);
    ListenAlways(EventsDef::ON_EXP_REFRESH, &UIMainPanel::OnExpRefresh);
    ListenAlways(EventsDef::ON_SYNC_ITEM_COUNT, &UIMainPanel::RefreshRedPoint);
    ListenAlways(EventsDef::ON_SIGN_IN_STATE_UPDATE, &UIMainPanel::RefreshLocks);
    // The jump events and the opened events work in pairs: the first stores the row id and opens a
    // page, the second lets FrameButton use that id.
    ListenAlways(EventsDef::ON_JUMP_MAINLEVEL, &UIMainPanel::JumpToLevels);
    ListenAlways(EventsDef::ON_JUMP_MASTERS, &UIMainPanel::JumpToMasters);
    ListenAlways(EventsDef::On_OPEN_SELECTLV, &UIMainPanel::OnLevelsOpened);
    ListenAlways(EventsDef::On_OPEN_MASTERS, &UIMainPanel::OnMastersOpened);
    openAutomation_.OnRegister();
}

void UIMainPanel::BindFeature(const engine::Ref<engine::Button>& button, FunctionMark function,
                              std::function<void()> open, const char* sound) {
    // The lock is checked at each click and not while binding, so a feature unlocked in the
    // meantime opens without binding again.
    BindingClick(button, sound, [function, open = std::move(open)] {
        if (Datas().userData->IsOpenOrShowHint(function)) open();
    });
}

void UIMainPanel::Bind() {
    UIMainProperties& nodes = Nodes();
    const auto bind = [this](const engine::Ref<engine::Button>& button, auto open) {
        BindingClick(button, Sfx::General, open);
    };
    // Has no FunctionMark, and RefreshLocks leaves this button alone too, so it stays available
    // whatever else is locked.
    bind(nodes.BtnPve, OpenLevels);
    BindFeature(nodes.BtnPvp, FunctionMark::Masters, OpenMasters);
    // This click and the next have no lock check. RefreshLocks hides both buttons while Tower or
    // SpecializedTraining is locked.
    bind(nodes.practiceBtn, [] { UIInfinite::Open(); });
    bind(nodes.trainBtn, [] { SpecialtyHelper::Instance().OpenUISpecialty(); });
    // RefreshLocks does not hide this button while its feature is locked but shows chestLock, so a
    // click can still explain how to unlock it.
    BindFeature(
        nodes.TreasureBoxBtn, FunctionMark::TreasureChest, [] { UIChest::Open(); }, Sfx::None);
    BindFeature(nodes.btnTask, FunctionMark::DailyQuests, [] {
        Dispatch(EventsDef::ON_CLICK_TASK_BTN);
        UITask::Open();
    });
    BindFeature(nodes.btnRank, FunctionMark::FunctionMarkRankings, [] {
        // Takes down the bottom menu and the current tab before the list opens. The second
        // argument of UIRankingList::Open brings the menu back, so keep both halves together.
        UIBottomMenu::CloseSelfAndCurTab();
        UIRankingList::Open({}, [] { UIBottomMenu::Open(); });
    });
    bind(nodes.giftPackage, [] { UIFirstGiftPack::Open(); });
    bind(nodes.SignInBtn, [] {
        uisignin::Open();
        UIUtils::ReportEnterEvent("15、七日签到");
    });
    bind(nodes.bagBtn, [] { Ui_BallBag::Open(); });
    bind(nodes.btnCoachRecruit, [] { UICoachRecruit::Open(); });
    // Opens no page itself; it asks emailData for the mail list and leaves the rest to it.
    bind(nodes.btnClub, [] { Datas().emailData->GetEmailList(); });
    bind(nodes.btnShare, LoginHelper::OpenAnnouncement);
    BindingClick(nodes.btnFeedBack, [] { UIFeedBack::Open(); });
    bind(nodes.BtnDouyinReward, [] { uiDouyinAwarded::Open(); });
    bind(nodes.BtnBlEntryReward, [] { uiBilibiliAwarded::Open(); });
    bind(nodes.BtnBlDesktopReward, [] { uiBilibiliAddDesktop::Open(); });

    // These four dots are tied to states of the red dot module. The chest and bag dots are set by
    // RefreshRedPoint, the sign-in and gift dots by RefreshLocks.
    nodes.rpCoachShowItem->ShowStateOf(RedPointConst::coachRecruit);
    nodes.rpTaskShowItem->ShowStateOf(RedPointConst::task);
    nodes.rpMailShowItem->ShowStateOf(RedPointConst::mail);
    nodes.rpLevelShowItem->ShowStateOf(RedPointConst::tutorial);
    AnalyticsReports::Current().ReportTovikEvent("intro_main",
                                                 {{"intro_time", Datas().GetServerTimeMs()}});
    // The second argument is true until LeaveMatchMode calls again with false, which waits for the
    // player's choice if no sex is selected yet.
    CharacterStage::Current().EnterGame(false, true);
}

void UIMainPanel::Internal_Initialize() {
    MapLoader::mainUiOpend = true;
    // Hides the buttons of rewards that exist only on other platforms.
    for (const auto* button :
         {&Nodes().BtnDouyinReward, &Nodes().BtnBlEntryReward, &Nodes().BtnBlDesktopReward})
        (*button)->Object().SetActive(false);
    // The callback captures nothing and writes only to the bottom menu, so it does not depend on
    // this page still being open when the data arrives.
    Datas().userData->GetUserInfo([](const PlayerInfo& player) {
        UIBottomMenu::RefreshPlayerTopInfo(player.nickName, player.avatarUrl);
    });
    Nodes().rotatePanel->ResetRotation();
    CharacterStage::Current().Play(StageClip::Idle);
    if (PlayerHelper::IsPlayerSelectedSex())
        LeaveMatchMode();
    else
        Listen(EventsDef::PLAYER_SEX_UPDATE, &UIMainPanel::LeaveMatchMode);
    // Comes before FirstSetLv, which receives accountLevel as its starting point. Later changes go
    // through UpdateCurLv in OnExpRefresh.
    Datas().userData->SetAccountLevel();
    UIFuncUnlock::FirstSetLv(Datas().userData->accountLevel);
    // Events that arrived while there was no view changed nothing on the page, so locks and dots
    // are caught up here.
    RefreshLocks();
    RefreshRedPoint();
    Dispatch(EventsDef::UIMAIN_OPEN);
    // Runs in the next frame, because the panel is not open until this function has returned.
    engine::Detach(FinishOpening(), "UIMain", WhileOpen());
}

engine::Task<> UIMainPanel::FinishOpening() {
    // Tied to the time the page is open: if it closes within this frame, the automation and
    // ON_OPEN_MAIN are skipped.
    co_await engine::NextFrame(WhileOpen());
    openAutomation_.OnOpen();
    // UIMAIN_OPEN is sent during initialization, this event only after the automation has run.
    // Listeners that need the finished page belong here.
    Dispatch(EventsDef::ON_OPEN_MAIN);
}

// Runs during initialization if a sex is already selected, otherwise when PLAYER_SEX_UPDATE
// arrives; willEnterView keeps its value until then.
void UIMainPanel::LeaveMatchMode() {
    CharacterStage::Current().EnterGame(false, false);
    UserDatas::willEnterView = false;
}

void UIMainPanel::OnExpRefresh() {
    // A level gained while the page is closed is not passed on here; the next opening hands it to
    // FirstSetLv instead.
    if (IsInit() && State() == UIState::Open)
        UIFuncUnlock::UpdateCurLv(Datas().userData->accountLevel);
    RefreshLocks();
}

void UIMainPanel::RefreshLocks() {
    if (!View()) return;
    const UIMainProperties& nodes = Nodes();
    nodes.chestLock->SetActive(!IsOpen(FunctionMark::TreasureChest));
    // These buttons vanish while locked. The list is not linked to Bind, so a new lockable button
    // needs the same FunctionMark in both places.
    const std::pair<const engine::Node<engine::Button>*, FunctionMark> entries[] = {
        {&nodes.btnTask, FunctionMark::DailyQuests},
        {&nodes.BtnPvp, FunctionMark::Masters},
        {&nodes.trainBtn, FunctionMark::SpecializedTraining},
        {&nodes.practiceBtn, FunctionMark::Tower},
        {&nodes.btnRank, FunctionMark::FunctionMarkRankings},
        {&nodes.bagBtn, FunctionMark::FunctionMarkRacketBag}};
    for (const auto& [button, function] : entries) (*button)->Object().SetActive(IsOpen(function));

    // The sign-in button follows the activity data and not a FunctionMark: visibility, label, icon
    // and dot come from there.
    const ActivityData& activity = *Datas().activityData;
    nodes.SignInBtn->Object().SetActive(activity.IsBtnActive());
    nodes.SignInText->text = activity.GetBtnName();
    UIMgr::SetSprite(*nodes.SignInIcon, activity.GetBtnSpritePath());
    nodes.SignInRedPoint->SetActive(activity.GetRedPoint());
    ShowFirstGiftBtn();
}

// Shows a red dot at the button if a reward of the first gift pack can be claimed.
void UIMainPanel::ShowFirstGiftBtn() {
    if (!View()) return;
    const auto& gift = Datas().shopDatas->giftData;
    // Without gift data there is no pack to offer, so the button disappears and the dot is left
    // untouched.
    Nodes().giftPackage->Object().SetActive(gift.has_value());
    // The low three bits of receive count as claimed rewards. With a total of 3, a receive of 5
    // (binary 101) gives 2, so the dot shows; a receive of 7 gives 3, so it goes out. Higher bits
    // are masked off.
    if (gift)
        Nodes().giftRedPoint->SetActive(gift->total !=
                                        std::popcount(static_cast<unsigned>(gift->receive) & 7u));
}

void UIMainPanel::RefreshChestRedPoint() {
    if (!View()) return;
    const std::int64_t count = ChestUtil::UnopenedChests();
    const bool isOpen = IsOpen(FunctionMark::TreasureChest);
    // The lock outranks both reasons: with 3 unopened chests and the feature locked, the dot stays
    // off. The score chest is asked about only when the count is not positive.
    Nodes().chestRedPoint->SetActive(isOpen && (count > 0 || ChestUtil::CanReceiveScoreChest()));
    // If the player has no chests, but enough points for one, shows a red dot without a number.
    Nodes().chestCountText->Object().SetActive(count > 0);
    Nodes().chestCountText->text = std::to_string(count);
}

void UIMainPanel::RefreshRedPoint() {
    RefreshChestRedPoint();
    // Ui_BallBag decides whether the bag dot shows; this page only lends it the node.
    if (View())
        Ui_BallBag::RefreshPointActive(Nodes().bagRedPoint.Get(), Configs::EquipPart::Bottle);
}

void UIMainPanel::OnGuide(int guideId) {
    const Configs::Guide* const guide = GuideManager::Get(guideId);
    constexpr int OnHomePage = 4;
    // The order matters: guide must be known to exist before its fields are read, and the panel
    // must be initialized before View() is used below. Guides for another page fail the Uid
    // comparison.
    if (!IsInit() || !guide || guide->Trigger != OnHomePage || guide->TriggerParam != Uid()) return;
    engine::SceneObject* const control = View()->Object().Find(guide->Control);
    if (!control) return;
    // GetOrAdd reuses the component if an earlier guide pointed at the same control, and the new
    // id replaces the old one.
    control->GetOrAdd<UIExtraData>().guideId = guideId;
    UISystemGuide::ShowGuide(guideId, control);
}

void UIMainPanel::OpenLevels() {
    // Jumps come through here too, so they send the same event as a click on the start button.
    Dispatch(EventsDef::ON_CLICK_MAIN_MENU_START_BTN);
    UISelectLv::Open();
}

void UIMainPanel::OpenMasters() {
    // The page opens only in the callback, so after a jump the opened event can come later.
    // pendingJump_ bridges that time.
    Datas().rankData->GetRankBeyond([] { UIRank::Open(); });
}

void UIMainPanel::JumpToLevels(int approachId) {
    Jump(approachId, OpenLevels);
}
void UIMainPanel::JumpToMasters(int approachId) {
    Jump(approachId, OpenMasters);
}

// Opens the page that belongs to a row of the table PopupConf. If the row names a button,
// UIJumpGuide draws an outline around this button once the page is open.
void UIMainPanel::Jump(int approachId, void (*open)()) {
    const Configs::PopupConf* const row = PopupConfManager::Get(approachId);
    // An unknown id opens nothing at all, whereas a known row without a button still opens its
    // page, just without an outline.
    if (!row) return;
    if (row->Button == Configs::GuideButton::None) return open();
    // Must be set before the page opens, because its opened event makes FrameButton read the id
    // and a 0 would mean no outline.
    pendingJump_ = approachId;
    UIJumpGuide::Open(open, open);
}

void UIMainPanel::FrameButton(const PanelInfo& page) {
    // Reads and clears the id in one step, so the next ordinary opening shows no outline. The id
    // is used up even if no matching button is found.
    const Configs::PopupConf* const row = PopupConfManager::Get(std::exchange(pendingJump_, 0));
    // A missing row also makes the view null, so the one check below covers both and the loop may
    // use row.
    const UIView* const view = row ? Panels::Find(page).View() : nullptr;
    if (!view) return;
    // The first button that has the wanted type and is itself active gets the outline. Without a
    // match the page simply stays as it is.
    for (auto* button : view->Object().GetAllInChildren<UIJumpGuideBtn>(true))
        if (button->ButtonType == row->Button && button->Object().ActiveSelf())
            return UIJumpGuide::ShowGuide(row->Id, &button->Object());
}

}  // namespace
