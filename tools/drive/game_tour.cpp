/*
 * Leads a player through the game as a list of stops, each with a name, the buttons that lead
 * there, a condition that tells whether it is reached, and a flag for optional ones. The functions
 * at the top build these lists. GameTour::Update then hands the buttons of the current stop to the
 * navigator until the condition holds, waits a moment and goes on to the next stop. IsStuck reads
 * the idle time and the match counts that Update keeps, so it is only meaningful while Update is
 * called regularly.
 */
#include "drive/game_tour.h"

#include "data/growth/coachs_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "login/login_helper.h"
#include "match/battle_manager.h"
#include "ui/panels/growth.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

namespace {

bool IsVisible(const char* node) {
    return engine::SceneObject::FindActive(node);
}

// Returns the stop of the tour at which the player wins a level. This may take several matches.
TourStop Level(int level) {
    // The best level must have moved past this one: for level 3, BestLv() has to be at least 4, so
    // a lost match doesn't count. The result page must also be open with no UIFuncUnlock in front.
    // NewPlayerTour recognizes these stops by the "level" at the start of the name.
    return {
        fmt::format("level {} is won", level), {"UISelectLv/startBtn", "UIMain/BtnPve"}, [level] {
            return Datas().battleLvData->BestLv() > level && UIResultScoreLv::IsOpen() &&
                   !UIFuncUnlock::IsOpen();
        }};
}

bool CanUpgrade(Configs::EquipPart part) {
    return EquipHelper::CanUpgrade(Datas().equipsData->GetCurEquipId(part)).possible;
}

}  // namespace

// Each list begins with the button deepest in the pages and ends with the tab of the bottom menu
// where the path starts. The conditions ask whether nothing more can be done, so a stop is reached
// at once if the player can't afford an upgrade. The last value makes the stop optional:
// GameTour::Update then passes it without a pause and without reporting it.
std::vector<TourStop> UpgradeStops() {
    return {{"the racket is upgraded as far as possible",
             {"UIEquipUpgradeInfo/BtnUpgrade", "UIEquip/btnLvUp", "UIEquip/BtnRacket",
              "UIEquip/firstEquip", "UIBottomMenu/tagRole"},
             [] { return !CanUpgrade(Configs::EquipPart::Racket); },
             true},
            {"the shoes are upgraded as far as possible",
             {"UIEquipUpgradeInfo/BtnUpgrade", "UIEquip/btnLvUp", "UIEquip/BtnShoes",
              "UIEquip/firstEquip", "UIBottomMenu/tagRole"},
             [] { return !CanUpgrade(Configs::EquipPart::Shoes); },
             true},
            {"the player has exercised as much as possible",
             {"UIExercise/exerciseBtn", "UIEquip/BtnExercise", "UIBottomMenu/tagRole"},
             [] { return !Datas().exericeData->GetRedPoint(); },
             true},
            {"the coach has got all useful gifts",
             {"UICoachLvUp/PresentBtn", "UICoachLvUp/AutoAddBtn", "UIBottomMenu/tagCourse"},
             [] { return !Datas().coachData->CanSlotLvUp(1); },
             true}};
}

std::vector<TourStop> NewPlayerTour() {
    std::vector<TourStop> stops = {
        {"the game shows the agreement", {}, [] { return IsVisible("agreeButton"); }},
        {"the news page is open", {"agreeButton"}, [] { return UIAnnounceDetail::IsOpen(); }},
        {"the login page is open",
         {"UIAppEntry/startBtn", "UIAnnounceDetail/cancle"},
         [] { return IsVisible("wechatLoginButton"); }},
        {"the player chooses a character",
         {"agreeAlertOkButton", "wechatLoginButton", "UIAppEntry/startBtn"},
         [] { return UISelectSex::IsOpen(); }},
        {"the first story is shown",
         {"UISelectConfirm/BtnConfirm", "UISelectSex/BtnConfirm"},
         [] { return UIStory::IsOpen(); }},
        Level(1),
        {"the racket is upgraded",
         {"UIEquipUpgradeInfo/BtnUpgrade", "UIEquip/btnLvUp", "UIEquip/firstEquip",
          "UIBottomMenu/tagRole"},
         [] {
             // Equipment starts at level 1 here, so any higher level proves that the upgrade went
             // through.
             const EquipsData& equips = *Datas().equipsData;
             return equips.GetEquipLevel(equips.GetCurEquipId(Configs::EquipPart::Racket)) > 1;
         }},
        Level(2),
        {"a chest is opened",
         {"UIChest/openChestBtn", "UIMain/TreasureBoxBtn", "UIBottomMenu/tagMain"},
         [] { return UIUnboxing::IsOpen(); }},
        Level(3),
        {"a coach is recruited",
         {"UICoachRecruit/LotteryFreeBtn", "UIBottomMenu/tagShop"},
         [] { return UICoachCardDraw::IsOpen(); }},
        {"the coach is in a slot",
         {"UICoachDetail/ActiveBtn", "UICoachSelect/btn", "UICoach/slot1",
          "UIBottomMenu/tagCourse"},
         [] { return Datas().coachData->OccupiedSlot(1) && UICoach::IsOpen(); }},
        Level(4),
        {"the reward of a task is claimed",
         {"UITask/receiveBtn", "UIMain/btnTask"},
         [] { return UIRewardList::IsOpen(); }},
        Level(5),
        {"the items of a mail are claimed",
         {"UIEmailDetail/confirm", "UIEmail/btn", "UIMain/btnClub"},
         [] { return UIRewardList::IsOpen(); }},
        {"an article is bought",
         {"UICommonBuy/buyBtn", "UIStore/itemBuyButton", "UITask/gotoBtn 商店", "UIMain/btnTask"},
         [] { return UIStore::IsOpen() && UIRewardList::IsOpen(); }},
        Level(6),
        {"a ball bag is opened",
         {"Ui_BallBag/btnOnce", "UIMain/bagBtn"},
         [] { return Ui_BallBag::IsOpen() && UIRewardList::IsOpen(); }},
        Level(7),
        {"the player has logged out",
         {"UIPlayerInfo/BtnLogout", "UIBottomMenu/btnHead"},
         [] { return IsVisible("UIAppEntry(Clone)"); }},
        {"the player has logged in again",
         {"agreeAlertOkButton", "wechatLoginButton", "UIAppEntry/startBtn",
          "UIAnnounceDetail/cancle"},
         [] { return UIMain::IsOpen() && !UILoading::IsOpen(); }},
    };
    // From the fourth level on, matches are too hard without upgrades. So the player upgrades
    // before each of these levels.
    for (std::size_t i = 0, levels = 0; i < stops.size(); ++i) {
        // The counter grows only for stops whose name starts with "level", because of the short
        // circuit. No other stop may begin with this word, or the upgrades would be inserted at
        // the wrong places.
        if (!stops[i].name.starts_with("level") || ++levels < 4) continue;
        const std::vector<TourStop> upgrades = UpgradeStops();
        stops.insert(stops.begin() + static_cast<std::ptrdiff_t>(i), upgrades.begin(),
                     upgrades.end());
        // Moves `i` back onto the level's own stop, which the insertion has shifted by four
        // places. Without this, the loop would meet the same stop again, count it as another level
        // and insert upgrades before it without end.
        i += upgrades.size();
    }
    return stops;
}

// Begins with a player who is logged in, logs out and enters with the other login button, so that
// a second account is created. The matches count as played when their result page opens, whether
// won or lost.
std::vector<TourStop> AdvancedPlayerTour() {
    return {
        {"the first player has logged out",
         {"UIAppEntry/btnLogout", "UIPlayerInfo/BtnLogout", "UIBottomMenu/btnHead"},
         [] { return IsVisible("UIAppEntry(Clone)") && !LoginHelper::IsLoginState(); }},
        {"another player has logged in",
         {"agreeAlertOkButton", "qqLoginButton", "UIAppEntry/startBtn", "UIAnnounceDetail/cancle"},
         [] { return UISelectSex::IsOpen(); }},
        {"the other player is on the main page",
         {"UISelectConfirm/BtnConfirm", "UISelectSex/BtnConfirm"},
         [] { return UIMain::IsOpen() && !UILoading::IsOpen() && !UIStory::IsOpen(); }},
        {"a floor of the tower is played",
         {"UIInfinite/enterBtn", "UIMain/practiceBtn"},
         [] { return UIResultScoreTower::IsOpen(); }},
        {"a drill is played",
         {"UISpecialty/challengeBtn", "UIMain/trainBtn"},
         [] { return UISpecializedTrainingResult::IsOpen(); }},
        {"a duel is played",
         {"UIRank/startBtn", "UIMain/BtnPvp"},
         [] { return UIResultScore::IsOpen(); }},
        {"the leaderboard is open", {"UIMain/btnRank"}, [] { return UIRankingList::IsOpen(); }},
    };
}

std::string DescribePlayer() {
    const PlayerDatas& player = Datas();
    const ItemsData& items = *player.itemDatas;
    return fmt::format(
        "account level {}, story level {}, power {}, {} coins, {} diamonds, {} stamina",
        player.userData->accountLevel, player.battleLvData->BestLv(), player.userData->powerCount,
        items.GetGoldCount(), items.GetDiamondCount(), items.GetStaminaCount());
}

// Returns true only in the call that completes a stop that isn't optional. Optional stops are
// passed as well, but with false.
bool GameTour::Update(double seconds) {
    time_ += seconds;
    // Time in a battle doesn't count as idle, and a battle sets the count back to 0, so long
    // matches don't look stuck.
    idle_ = BattleManager::GetInstance().isInBattle ? 0 : idle_ + seconds;
    if (!Next().isReached()) {
        // The condition has to hold without a break: if it fails during the wait, the wait begins
        // anew.
        reachedAt_ = -1;
        navigator_.buttons = Next().buttons;
        navigator_.Update(seconds);
        return false;
    }
    // The pause lets a page stay open for 1.5 seconds before the next stop's buttons are tapped.
    // With 0, an optional stop is passed in the same call in which it is reached.
    const double settleTime = Next().isOptional ? 0 : 1.5;
    if (reachedAt_ < 0) reachedAt_ = time_;
    if (time_ - reachedAt_ < settleTime) return false;
    reachedAt_ = -1;
    idle_ = 0;
    // Stores the number of matches since the last completed stop and starts the next count: with 7
    // matches now and 5 before, `tries_` becomes 2 and `matchesBefore_` 7.
    tries_ = navigator_.Matches() - std::exchange(matchesBefore_, navigator_.Matches());
    // The index moves on after the access, so the result is about the stop just completed, not the
    // next one.
    return !stops_[next_++].isOptional;
}

// Both limits apply to a single stop, because Update resets the idle time and the match count when
// one is completed. A stop may take ten matches; the eleventh counts as stuck, as does more than
// 90 seconds outside of battles.
bool GameTour::IsStuck() const {
    constexpr double MaxIdleTime = 90;
    constexpr int MaxMatches = 10;
    return idle_ > MaxIdleTime || navigator_.Matches() - matchesBefore_ > MaxMatches;
}
