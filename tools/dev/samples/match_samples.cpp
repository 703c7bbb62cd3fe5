/*
 * Defines samples of the panels before, during and after a match, the training panels, and a set
 * of named events for a running match. The panels mostly take no arguments but read the shared
 * player data, so the helpers write an opponent, a result or a rank there before they open a
 * screen. The events act on the current HUD, banners and actors instead, and so need a match that
 * is already on the screen. Data that one sample writes stays for the next, which is why each one
 * sets what it needs.
 */
#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include "config/tables/tower_conf.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/rank_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "local_server/opponents.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/tip_view.h"
#include "match_view/match_hud.h"
#include "panel_samples.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/guide.h"
#include "ui/panels/match.h"

// Returns an opponent as the server sends it.
static Share::RobotData FindOpponent(int robotId) {
    // The built-in server fills the message itself, so the samples show the same opponents as its
    // matches.
    Share::RobotData robot;
    server::FillRobot(robotId, robot);
    return robot;
}

// Shows the opponent of the third level, in a duel with a rank.
template <class Screen>
static void ShowOpponent(bool isDuel) {
    // Both variants set the flag, so that a duel shown earlier does not affect a level shown
    // later. Only a duel's opponent gets cups.
    Datas().battleLvData->isPVE = !isDuel;
    Share::RobotData robot = FindOpponent(1003);
    if (isDuel) robot.set_cups(120);
    Datas().actorData->GenRobotInfo(robot);
    // Screen can be any panel with Open and StartFakeMatch. The opponent is already in the actor
    // data by now.
    Screen::Open([] { Screen::StartFakeMatch(nullptr, nullptr); });
}
static void ShowTowerOpponent() {
    using Screen = UIMatchGameLevel_TowerChallenge;
    // The player needs a current floor in the tower, since it is dereferenced. The id is read
    // before the panel opens and captured by value.
    const int robotId = Datas().challengeData->CurFloorBean()->RobotId;
    Screen::Open([=] { Screen::ShowInfo(FindOpponent(robotId), nullptr, nullptr); });
}

// Sets the result of a duel that led to the next tier and gave a chest.
static void SetDuelResult() {
    ResultInfo& duel = Datas().battleResultDatas->resultInfo;
    duel.isHomeWin = true;
    // The score went from 190 to 210, so the tier's limit must lie between them. Other numbers
    // could leave out the step to the next tier.
    duel.rankScore = 210;
    duel.rankScoreChange = 20;
    // The assignment replaces the list, so repeated samples still show one chest.
    duel.rewardList = {{.rewardId = 60001, .rewardCount = 1, .type = 3}};
}
static void ShowRanks() {
    RankData& ranks = *Datas().rankData;
    // The own score is set first. The panel then opens from the callback, once the ranks have been
    // fetched.
    ranks.SyncRankScore(345);
    ranks.GetRankBeyond([] { UIRank::Open(); });
}

const dev::PanelSamples Training = {
    {&UISpecialty::Info, [] { SpecialtyHelper::Instance().OpenUISpecialty(); }},
    {&UISpecialtyShop::Info, [] { SpecialtyHelper::Instance().OpenShopView(); }},
};

// Lets the player challenge the club president, a special opponent, for an hour.
static void InvitePresident() {
    const PlayerDatas& player = Datas();
    Share::Chairperson challenge;
    challenge.set_id(1);
    // Counts from the server's time, not this machine's clock, so the challenge is still running
    // even if the two differ.
    challenge.set_end_at(player.GetServerTime() + 3600);
    player.chairpersonData->UpdataChairpersonData(challenge);
    UIPresidentChallenge::Open();
}

// Shows all signs that appear above the players and the shuttle.
static void ShowSigns() {
    constexpr float Left = -250, Top = 300, Width = 180, Height = 70;
    constexpr int Columns = 3;
    // Takes the view that was opened last, which must contain a TipView. With another panel on top
    // of the match, there would be no layer to find.
    TipView& layer = *UIMgr::Opens().back()->Object().GetInChildren<TipView>();
    int shown = 0;
    // Goes through all enumerators that are described to Boost, so a new sign shows up here
    // without a change, as long as the enum's description includes it.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<ShowImgType>>([&](auto type) {
        auto& sign = layer.tipItem->Instantiate(&layer.Object());
        sign.Get<TipsItem>()->SetImg(type.value);
        // Fills rows of three from the top left. Sign 4 is in column 1 and row 1, so it is placed
        // at (-70, 230). The row comes from an integer division, which is why it is converted only
        // afterwards.
        sign.Get<engine::Rectangle>()->anchoredPosition = {Left + Width * float(shown % Columns),
                                                           Top - Height * float(shown / Columns)};
        ++shown;
    });
}

// Each event is a name and a function without arguments.
const dev::Events DuringMatch = {
    {"signs", ShowSigns},
    {"score", [] { MatchHud::Current().BoardCastScore(3, 2); }},
    {"start", [] { MatchBanners::Current().GameStart(); }},
    {"tie", [] { MatchBanners::Current().ShowPlayOff(); }},
    {"tired",
     [] {
         Actor& player = *BattleManager::GetInstance().Logic()->actorMgr.GetHomeFieldActor();
         // Takes 95% of the stamina that is left, not of the maximum: 100 falls to 5, and a second
         // call takes it to 0.25.
         player.ReduceHP(player.GetHP() * Fix64(0.95));
     }},
    {"hand",
     [] {
         // The kind of swipe is chosen before the hint fades in, so the hand does not start with
         // the previous one.
         MatchHud::Current().ChangeSlideType(SlideType::SmashL, true);
         MatchHud::Current().FadeInServeTips(true);
     }},
    {"out", [] { MatchHud::Current().OnSingleEnd({.endReason = EndReasonType::OutOfBounds}); }},
    {"net", [] { MatchHud::Current().OnSingleEnd({.endReason = EndReasonType::SelfNet}); }},
    {"tip on stamina",
     [] {
         UIGuideTips::Show("对手体力已耗尽", GuidTipsPosType::Up,
                           GuideTipsMaskParameter{true, GuideTipsMaskType::RightTop});
     }},
    {"tip on faults",
     [] {
         // This mask is cut out around the opponent's rectangle, which is taken at the moment of
         // the call. The tip on stamina uses a fixed corner instead.
         UIGuideTips::Show("失误时头顶会出现感叹号，针对失误球可以进行扣杀",
                           GuidTipsPosType::MiddleBall,
                           GuideTipsMaskParameter{true, GuideTipsMaskType::Custom,
                                                  UIGuideTips::GetOpponentCavansRect()},
                           false, true);
     }},
};

const dev::PanelSamples Match = {
    {&UIPresidentChallenge::Info, InvitePresident},
    {&UIQuickBattle::Info,
     [] {
         // The best level is set before the level selection opens. The quick battle then opens on
         // top of that selection.
         Datas().battleLvData->data->bestLv = 4;
         UISelectLv::Open([] { UIQuickBattle::Open(); });
     }},
    {&UIRank::Info, ShowRanks},
    {&uichangetips::Info,
     [] {
         // A reference to the owning pointer, so the new region goes into the rank data itself and
         // the old one is freed. Pointers to the old region must not be kept.
         auto& region = Datas().rankData->allRankData.CountryRankData.regionData;
         region = std::make_unique<Share::RegionData>();
         region->set_province("浙江省");
         region->set_city("杭州市");
         uichangetips::Open();
     }},
    {&UIResultBox::Info,
     [] {
         // This and the next two samples each set the duel's result again, so they can be shown
         // alone and in any order.
         SetDuelResult();
         UIResultBox::Open();
     },
     dev::Behind::Nothing},
    {&UIRankShow::Info,
     [] {
         SetDuelResult();
         UIRankShow::Open();
     },
     dev::Behind::Nothing},
    {&UIResultRankUpShow::Info,
     [] {
         SetDuelResult();
         UIResultRankUpShow::Open();
     },
     dev::Behind::Nothing, 1},
    {&UIMatchGame::Info, [] { ShowOpponent<UIMatchGame>(true); }, dev::Behind::Nothing},
    {&UIMatchGameLevel::Info, [] { ShowOpponent<UIMatchGameLevel>(false); }, dev::Behind::Nothing},
    {&UIMatchGameLevel_TowerChallenge::Info, ShowTowerOpponent},
    {&UIGameTips::Info, [] {}, dev::Behind::Match},
    {&UIGameDrink::Info,
     [] {
         Actor* const player = BattleManager::GetInstance().Logic()->actorMgr.GetHomeFieldActor();
         // The panel is not opened here. The event for the drink comes first, then the one that
         // ends the pause after a rally, and the panel follows from them.
         Dispatch(EventsDef::ON_DRINK_TRIGGER_SKILL, player, 50101, 2);
         Dispatch(EventsDef::ON_READY_FROM_SINGLE_FINISH);
     },
     dev::Behind::Match, 1},
    {&UIGuideAssistView::Info,
     [] {
         MatchHud::Current().OnGuideShow();
         // The numbers and the texts are separate, so they have to be kept in step: 5 with "0/5"
         // here, and 2 with "2/5" below.
         LessonBoard::Current().ShowLesson(5, "吊球练习 0/5");
         UIGuideAssistView::Open([] { LessonBoard::Current().ShowProgress(2, "吊球练习 2/5"); });
     },
     dev::Behind::Match},
    {&UiBossShow::Info,
     [] {
         // The panel takes no arguments, so its data must be in the battle manager before it
         // opens.
         BattleManager::GetInstance().gameStartShowData = {1007, Configs::EnemyType::Boss, 158, 0};
         UiBossShow::Open();
     },
     dev::Behind::Match},
    {&UiBossCome::Info, [] { UiBossCome::Open(); }, dev::Behind::Match, 1},
    {&UIKill::Info, [] { KillBanner::Current().ShowKill(90, 20); }, dev::Behind::Match, 1},
    {&UIIngamePopupTips::Info, [] { MatchBanners::Current().ShowMatchPoint(true); },
     dev::Behind::Match, 1},
    {&UIUnLockChapterShow::Info, [] { UIUnLockChapterShow::Open(); }, dev::Behind::Home, 1},
};
