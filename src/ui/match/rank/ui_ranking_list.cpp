// The leaderboards of the nation and of the player's province and city.
#include "config/tables/enums.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/rank_events.h"
#include "core/events/reward_events.h"
#include "core/timers/timer_system.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "gameserver/player.pb.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/rank/rank_rows.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/widgets/tabs.h"

namespace {

using CommonProtocol::Commonshare::RANK_CUPS;
using CommonProtocol::Commonshare::RANK_WIN_WEEK;
using RankType = RankData::RankType;

struct UIRankingListProperties : UIViewProperties {
    NODES(UIRankTopItem, first, second, third);
    NODES(Tabs, listTabs, CountryType);
    NODES(engine::Text, countryTime, weekTime);
    NODES(engine::SceneObject, provinceTab, cityTab, WaitMakeTip, EmptyListTip);
    NODES(engine::Rectangle, CommonPos, CityPos);
    NODES(UIGridLayout, RankListSV);
    NODES(UIRankListItem, RankingListItem, RankingListMe);
    NODES(engine::Button, BackBtn, RecieveAllBtn);
};

// A tab leads to an event, and its handler stores the new listType_ or location_.
// RefreshRankList() then derives rankType_ from both and shows that leaderboard from the top.
// Totals that arrive later go straight to ShowTotal(), which keeps the scroll position.
class UIRankingListPanel : public UIViewBehaviour<UIRankingList, UIRankingListProperties> {
  public:
    // Makes the next RefreshListType() run in full, because no real type equals None. It is
    // registered with the panel below, so that other panels can call it before they select a type.
    void ClearRankingType() {
        listType_ = RankListType::None;
        location_ = RankListLocationType::None;
        rankType_ = RANK_CUPS;
    }
    void Close() override;

  private:
    void Bind() override;
    void Internal_Initialize() override;
    void AskForTime(RankType type);
    void OnNewDay();

    void OnTab(int tab);
    void RefreshListType(RankListType type);
    void RefreshListLocationType(RankListLocationType location);
    void RefreshRankList();
    void ShowRanks();
    void OnTotalCount(Configs::RankType type, int total);
    void ShowTotal(int total);
    void ShowTimes();
    engine::Task<> CountDown();
    void CheckRegion();

    LeaderboardRows leaderboard_;
    RankListType listType_{};
    RankListLocationType location_{};
    // Follows from listType_ and location_. Except for the reset in ClearRankingType(), only
    // RefreshRankList() sets it, so a change to either of them has to be followed by that call.
    RankType rankType_{};
    // Limits the question about the region to once per initialization, because CheckRegion() runs
    // each time the RANK_CUPS leaderboard is shown.
    bool isRegionAsked_ = false;
};
PANEL(UIRankingListPanel, ClearRankingType);

// The index is the number of the tab, so the order must match the tabs in listTabs. It is read in
// both directions: from tab to type, and through find() from type to tab.
constexpr RankListType TypesOfTabs[] = {RankListType::Nation, RankListType::Friend,
                                        RankListType::Week};

void UIRankingListPanel::Bind() {
    UIRankingListProperties& nodes = Nodes();
    CloseOnClick(nodes.BackBtn);
    BindingClick(nodes.RecieveAllBtn, Sfx::General, [] { UIRankRewardList::Open(); });
    nodes.listTabs->onChosen.Add(GetLife(), [this](int tab) { OnTab(tab); });
    // The values of the enum for these tabs begin at 1, so tab 0 sends 1.
    // RefreshListLocationType() subtracts it again to choose the tab.
    nodes.CountryType->onChosen.Add(GetLife(), [](int tab) {
        App::Instance->audioManager->PlaySfx("sfx_tab_btn");
        Dispatch(EventsDef::ON_RANK_LIST_LOCATION_TYPE_SELECT,
                 static_cast<RankListLocationType>(tab + 1));
    });
    leaderboard_.Bind(*nodes.RankListSV, *nodes.RankingListItem);
}

void UIRankingListPanel::Internal_Initialize() {
    Datas().rankData->ClearRankItem();
    // The time of the week is displayed whichever leaderboard is open, so it has its own request.
    AskForTime(RANK_WIN_WEEK);
    UIUtils::ReportEnterEvent("11、排行榜");
    Listen(EventsDef::ON_RANK_LIST_TYPE_SELECT, &UIRankingListPanel::RefreshListType);
    Listen(EventsDef::ON_RANK_LIST_LOCATION_TYPE_SELECT,
           &UIRankingListPanel::RefreshListLocationType);
    Listen(EventsDef::ON_RANK_NOTIFY_TOTAL_COUNT, &UIRankingListPanel::OnTotalCount);
    Listen(EventsDef::ON_NEW_DAY, &UIRankingListPanel::OnNewDay);
    isRegionAsked_ = false;
    // Must come before RefreshListType(). If the type were still Nation from an earlier use, that
    // call would return at once and show nothing.
    ClearRankingType();
    RefreshListType(RankListType::Nation);
    engine::Detach(CountDown(), "UIRankingList", WhileOpen());
}

// Requests only the time at which this leaderboard ends.
void UIRankingListPanel::AskForTime(RankType type) {
    constexpr float DelaySeconds = 0.3f;
    // Two things can outlast the page here, the delay and the response. The timer is bound to the
    // open page, and the response checks its own life.
    App::Instance->timerSystem->GetTimer(
        WhileOpen(),
        [this, type] {
            Datas().rankData->GetRankListResetTime(type, [this, life = WhileOpen()] {
                if (!life.Ended()) ShowTimes();
            });
        },
        DelaySeconds);
}

// The other players have new scores, and a new week may have begun. Keeps the scroll position.
void UIRankingListPanel::OnNewDay() {
    // Reloads the leaderboard that is open now. The times are requested only after its response.
    Datas().rankData->ReGetRankList(rankType_, 1, RankData::onceReqRankCount,
                                    [this, life = WhileOpen()] {
                                        if (life.Ended()) return;
                                        ShowRanks();
                                        AskForTime(RANK_WIN_WEEK);
                                        // Both times are visible on each tab. When another
                                        // leaderboard has been reloaded, the time of RANK_CUPS
                                        // needs its own request.
                                        if (rankType_ != RANK_CUPS) AskForTime(RANK_CUPS);
                                    });
}

void UIRankingListPanel::Close() {
    // Read before the base class closes the page, because that changes the state. A page that
    // wasn't open must not bring up the menu.
    const bool wasOpen = State() == UIState::Open;
    UIViewBehaviour::Close();
    if (wasOpen) UIBottomMenu::Open();
}

// Expects a tab from 0 to 2, the indices of TypesOfTabs.
void UIRankingListPanel::OnTab(int tab) {
    App::Instance->audioManager->PlaySfx("sfx_tab_btn");
    const RankListType type = TypesOfTabs[tab];
    if (type == RankListType::Nation) return Dispatch(EventsDef::ON_RANK_LIST_TYPE_SELECT, type);
    // The tab that was tapped can't be opened yet, so the selection goes back to the type that is
    // still shown. For Nation, find() gives index 0.
    Nodes().listTabs->Choose(
        static_cast<int>(std::ranges::find(TypesOfTabs, listType_) - std::begin(TypesOfTabs)));
    UITips::Show("功能制作中，敬请期待");
}

void UIRankingListPanel::RefreshListType(RankListType type) {
    // Selecting the same type again does nothing, which also keeps the scroll position. To force a
    // refresh, call ClearRankingType() first.
    if (type == listType_) return;
    listType_ = type;
    UIRankingListProperties& nodes = Nodes();
    const bool isNation = type == RankListType::Nation, isFriend = type == RankListType::Friend;
    nodes.listTabs->Choose(
        static_cast<int>(std::ranges::find(TypesOfTabs, type) - std::begin(TypesOfTabs)));
    nodes.RankListSV->Object().SetActive(!isFriend);
    nodes.WaitMakeTip->SetActive(isFriend);
    nodes.CountryType->Object().SetActive(isNation);
    // The list takes its place from one of two marker nodes. CityPos is used while the tabs for
    // the regions are visible, CommonPos when they are hidden.
    const engine::Rectangle& area = isNation ? *nodes.CityPos : *nodes.CommonPos;
    engine::Rectangle::Of(nodes.RankListSV->Object())
        ->SetOffsets(area.OffsetMin(), area.OffsetMax());
    // Each change of type starts again at the whole nation, which is tab 0 of CountryType. Other
    // types have no location. This has to be set before RefreshRankList() reads it.
    location_ = isNation ? RankListLocationType::Nation : RankListLocationType::None;
    nodes.CountryType->Choose(0);
    RefreshRankList();
}

void UIRankingListPanel::RefreshListLocationType(RankListLocationType location) {
    if (location == location_) return;
    location_ = location;
    // The reverse of the + 1 in Bind(): location 2 chooses tab 1.
    Nodes().CountryType->Choose(static_cast<int>(location) - 1);
    RefreshRankList();
}

void UIRankingListPanel::RefreshRankList() {
    // Comes first, because ShowRanks() and everything below it read rankType_.
    rankType_ = RankData::GetRankType(listType_, location_);
    ShowRanks();
    // Only a change of leaderboard scrolls to the top. OnNewDay() and OnTotalCount() leave this
    // out on purpose.
    leaderboard_.Restart();
}

void UIRankingListPanel::ShowRanks() {
    // The number of players that is assumed until the server has sent it: three above the list, and
    // one row in the list. When this row becomes visible, it requests the players and their number.
    constexpr int UnknownTotal = 4;
    const int total = Datas().rankData->GetRankTypeData(rankType_).total;
    // A negative total means that the server hasn't sent it. It becomes 4, which is more than the
    // podium holds, so the tip for an empty list stays hidden while loading. A real total of 0 is
    // passed on and shows the tip.
    ShowTotal(total < 0 ? UnknownTotal : total);
}

// Ignores responses for a leaderboard that the player has already left.
void UIRankingListPanel::OnTotalCount(Configs::RankType type, int total) {
    // The two types are different enums for the same numbers, so they are compared as integers.
    if (static_cast<int>(type) == static_cast<int>(rankType_)) ShowTotal(total);
}

void UIRankingListPanel::ShowTotal(int total) {
    constexpr int Podium = 3;
    UIRankingListProperties& nodes = Nodes();
    // The top three stand on the podium and not in the list. With 3 players the list is empty
    // although the podium is full; with 4 it has one row. Friends have WaitMakeTip instead.
    nodes.EmptyListTip->SetActive(total <= Podium && listType_ != RankListType::Friend);
    leaderboard_.Show(rankType_, total);
    const engine::Node<UIRankTopItem>* const podium[] = {&nodes.first, &nodes.second, &nodes.third};
    // Asks the data again, because the total passed in may be the assumed 4, which looks like a
    // real one.
    const bool isLoading = Datas().rankData->GetRankTypeData(rankType_).total < 0;
    for (int i = 0; i < Podium; ++i)
        isLoading ? (*podium[i])->ShowLoading()
                  : (*podium[i])->ShowData(Datas().rankData->GetRankList3(rankType_, i));
    ShowTimes();
    const auto& self = Datas().rankData->GetRankTypeData(rankType_).myRankItem;
    // The player's own row is hidden until there is an entry for this leaderboard.
    nodes.RankingListMe->Object().SetActive(self != nullptr);
    if (self) nodes.RankingListMe->ShowData(*self, rankType_);
    if (rankType_ == RANK_CUPS) CheckRegion();
}

// While a time is unknown, the previous text stays.
void UIRankingListPanel::ShowTimes() {
    // The season can be unknown while its end is known. The text then shows season 0.
    const auto& season = Datas().userData->seasonData;
    if (const auto end = Datas().rankData->GetRankTypeData(RANK_CUPS).resetTime)
        Nodes().countryTime->text = fmt::format(
            "s{}赛季剩余：{}", season ? season->playerseason() : 0, RankData::GetResetTime(end));
    if (const auto end = Datas().rankData->GetRankTypeData(RANK_WIN_WEEK).resetTime)
        Nodes().weekTime->text = RankData::GetResetTime(end);
}

// Updates the times at once and then every second. The loop has no exit of its own and ends with
// the life of the open page. Unscaled time keeps it running at the normal rate when the game's
// time is slowed or stopped.
engine::Task<> UIRankingListPanel::CountDown() {
    constexpr int Second = 1000;
    const engine::Life life = WhileOpen();
    for (;; co_await engine::Delay(Second, engine::TimeKind::Unscaled, life)) ShowTimes();
}

// Shows tabs for the player's region. If the server has detected another region, asks whether to
// change it.
void UIRankingListPanel::CheckRegion() {
    const auto& own = Datas().userData->regionData;
    const auto& found = Datas().rankData->GetRankTypeData(RANK_CUPS).regionData;
    // Both names are needed, because the question shows them to the player.
    const bool isFound = found && !found->province().empty() && !found->city().empty();
    const bool hasOwn = own && !own->province().empty();
    // If the province and the city have the same name, as with 上海市, one tab is enough and the
    // city's tab is hidden.
    const bool isCityOnly = hasOwn && own->province() == own->city();
    Nodes().provinceTab->SetActive(hasOwn);
    Nodes().cityTab->SetActive(hasOwn && !isCityOnly);
    if (hasOwn) {
        Nodes().provinceTab->GetInChildren<engine::Text>(true)->text = own->province();
        Nodes().cityTab->GetInChildren<engine::Text>(true)->text = own->city();
    }
    if (!isFound) return;
    engine::Log::Info("Rank", "[地区] 玩家的地区：{} 排行榜的地区：{}",
                      hasOwn ? own->ShortDebugString() : "", found->ShortDebugString());
    // A player without a region is asked as well, since there is nothing to compare.
    const bool isElsewhere =
        !hasOwn || own->city() != found->city() || own->province() != found->province();
    // exchange() runs only if the regions differ, so a matching region doesn't use up the one
    // question.
    if (isElsewhere && !std::exchange(isRegionAsked_, true)) uichangetips::Open();
}

}  // namespace
