/*
 * Lists samples of the home screen, its pop-ups and an advertisement, and defines the helpers with
 * which other samples open a tab or a new player's home. Most entries open a panel and fill it
 * from the callback of Open. Others, such as mail and announcements, only ask the data classes and
 * leave the opening to them. The changes to the shared player data stay in place after a sample.
 */
#include "config/tables/item_conf.h"
#include "core/app.h"
#include "data/email_data.h"
#include "data/guide/plot_data.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/user_datas.h"
#include "engine/device/application.h"
#include "engine/draw/screen.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "lobby.h"
#include "net/network_system.h"
#include "panel_samples.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

// The bottom menu opens first, then the main page, and `opened` runs last. It is captured by
// value, because the callback may run after this function has returned and its default argument is
// gone.
static void OpenHome(const std::function<void()>& opened = {}) {
    UIBottomMenu::Open([opened] { UIMain::Open(opened); });
}

// The tab is selected before open() runs, so that the panel opens on top of the right page.
void dev::OnTab(Tab tab, const std::function<void()>& open) {
    UIBottomMenu::Open([tab, open] {
        UIBottomMenu::SelectTab(tab);
        open();
    });
}

void dev::OpenNewPlayersHome(std::function<void()> opened) {
    // The reference is const, but its members point to data that can still be changed, as the next
    // lines do.
    const PlayerDatas& player = Datas();
    // Without seen plots and with a best level of 2, the account looks like a new one. Both are
    // set before the home opens, since it is built from them.
    player.plotData->UpdatePlotIds(std::vector<int>());
    player.battleLvData->data->bestLv = 2;
    OpenHome(opened);
}

const dev::PanelSamples Lobby = {
    {&UIMain::Info, [] { OpenHome(); }, dev::Behind::Nothing},
    {.panel = &UIBottomMenu::Info,
     .show = [] { dev::OpenNewPlayersHome(); },
     .behind = dev::Behind::NewPlayersHome},
    {&UIJumpGuide::Info,
     [] {
         // The jump opens the panel, as when a player follows a hint to the levels.
         constexpr int Levels = 1;
         JumpModule::JumpTo(Levels);
     },
     dev::Behind::Home, 1},
    {&UIClickFx::Info,
     [] {
         // The tap is sent once the panel is open, so that the panel can react to it. On a screen
         // of 540x1200 it lands at (162, 360).
         UIClickFx::Open(
             [] { engine::Input::Tap(engine::Screen::Size() * 0.3f, engine::Input::Mouse); });
     },
     dev::Behind::Nothing, 0.15},
    {&UIGradient::Info, [] { UIGradient::Show(2); }, dev::Behind::Home, 1},
    {&UIPlayerAvatarSetting::Info, [] { UIPlayerAvatarSetting::Show(); }},
    {&UIPlayerTitleSetting::Info, [] { UIPlayerTitleSetting::Show(); }},
    {&UiMore::Info, [] { JumpModule::ShowMore(ItemConfManager::coinID); }},
    {&UiGeneralItemTips::Info,
     [] { UiGeneralItemTips::OpenTips(ItemConfManager::diamondID, nullptr); }},
    {&UIFuncUnlock::Info,
     [] {
         constexpr int Trophies = 9;  // the level that unlocks matches for trophies
         // Level 3 is the starting point and level 9 the one reached, so the unlocking counts as
         // new. OpenUI comes last because it shows what the check found.
         UIFuncUnlock::FirstSetLv(3);
         UIFuncUnlock::CheckWillShowBattleLvUp(Trophies);
         UIFuncUnlock::OpenUI(true);
     }},
    {&UIEmail::Info, [] { Datas().emailData->GetEmailList(); }},
    {&UIAnnounceDetail::Info, [] { Datas().userData->LatestBulletin(); }},
    {&UIPowerChangeTip::Info,
     [] { UIPowerChangeTip::Open([] { UIPowerChangeTip::ShowUp(1248, 36); }); }, dev::Behind::Home,
     0.6},
    {&UITips::Info, [] { UITips::Show("材料不足"); }, dev::Behind::Home, 1},
    {&UIPopupTip::Info,
     [] {
         UIPopupTip::ShowTips("提示",
                              "对手战斗力(<color=red>1460</color>)大幅高于我方战斗力(<b>1248</b>)，"
                              "强行挑战有可能失败，是否继续？",
                              nullptr, nullptr, true, "强行挑战");
     }},
    {&UISelectConfirm::Info,
     [] {
         // The texts are set from the callback of Open, when the panel is there to take them.
         UISelectConfirm::Open([] {
             UISelectConfirm::ShowConfirmView("购买时装", "花费<b>300</b>时装币购买“蓝白比赛服”？",
                                              "时装购买后立即换上");
         });
     }},
    {&UISomethingDesc::Info,
     [] {
         UISomethingDesc::Open([] { UISomethingDesc::Show("功能说明", "equip_function_desc"); });
     }},
    {&UINetReqMask::Info,
     [] {
         // The mask's settings come before Open, so it appears with its circle from the start.
         App::Instance->networkSystem->needCircleMask = true;
         UINetReqMask::SetIsShow(true);
         UINetReqMask::Open();
     }},
    {&uiPrivacyAgreement::Info,
     [] { uiPrivacyAgreement::OpenContent(PrivacyAgreementType::ChildProtocol); }},
    {&UILoading::Info,
     [] {
         // Nothing is loading here: the text and the progress of 62 are set once and stay.
         UILoading::Open([] {
             UILoading::SetTipsText("正在加载球馆……");
             UILoading::Progress(62);
         });
     }},
};

const dev::PageSamples Advertisement = {
    {"RewardedVideo",
     [](dev::Lobby& lobby) {
         // Set before the ad is created, so that a check of the connection does not depend on the
         // network of this machine.
         engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
         AdData& ads = *Datas().adData;
         ads.CreateAd(AdType::Repeated);
         // The ad needs time to load between its creation and WatchAd. The longer run afterwards
         // lets the video get going.
         lobby.RunFast(0.2);
         ads.WatchAd(AdType::Repeated, nullptr);
         lobby.RunFast(2);
     }},
};
