// The masters page: the trophy road with its rewards, the nation's best players, and the button
// that starts a duel.
#include <fmt/chrono.h>

#include "common/share.common.pb.h"
#include "config/tables/enums.h"
#include "config/tables/score_reward.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/rank_events.h"
#include "core/events/reward_events.h"
#include "data/db_helper.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "match/match_guide.h"
#include "ui/framework/lobby_page.h"
#include "ui/match/rank/rank_road.h"
#include "ui/match/rank/rank_rows.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

namespace {

using CommonProtocol::Commonshare::RANK_CUPS;
using Configs::ScoreReward;

struct UIRankProperties : UIViewProperties {
    NODES(engine::Text, curScore);
    NODES(UIGridLayout, ScrollView, RankListSV);
    NODES(UIRankRoadItem, awardItem);
    NODES(UIRankListItem, RankingListItem);
    NODES(UIRankTopItem, first, second, third);
    NODES(UIPlayerRankItem, rankInfoItem);
    NODES(engine::Button, cliamAllBtn, backBtn, btnRankrewardlist, BtnRankList, startBtn);
    NODES(engine::SceneObject, iconRankUp, iconRankDown, rankList);
};

// The refresh methods read the player's data from Datas() each time they run, so an event only has
// to call the right ones again. RefreshView() is the full refresh and moves the road; the others
// leave the scroll position alone.
class UIRankPanel : public LobbyPage<UIRank, UIRankProperties> {
  public:
    void Close() override;

  private:
    void Bind() override;
    void Internal_Initialize() override;

    void RefreshView();
    void RefreshRoad();
    void RefreshPlayers();
    void RefreshClaimAll();
    // A claimed reward changes only its row and perhaps the button for all rewards. RefreshView()
    // would also scroll the road away from the place where the player has just tapped.
    void OnRewardClaimed(int) {
        RefreshRoad();
        RefreshClaimAll();
    }
    // Static, because the rows of the road receive it as a plain function and pass it the reward.
    static void Claim(const ScoreReward& reward);

    void ToggleRankList();
    void ShowRankList(bool isShown);
    void OnPlayersLoaded(Configs::RankType, int);
    void OnNewDay();

    engine::Task<> StartDuel();

    RankRoad road_;
    LeaderboardRows leaderboard_;
    // Whether the leaderboard covers the road. Only ShowRankList() changes it, together with the
    // nodes that depend on it.
    bool isShowRankList_ = false;
};
PANEL(UIRankPanel);

void UIRankPanel::Bind() {
    UIRankProperties& nodes = Nodes();
    CloseOnClick(nodes.backBtn);
    const auto bind = [this](const engine::Ref<engine::Button>& button, auto action) {
        BindingClick(button, Sfx::General, action);
    };
    bind(nodes.cliamAllBtn, [] { Datas().rankData->ClaimAllRankRewardReq(); });
    bind(nodes.btnRankrewardlist, [] { UIRankRewardList::Open(); });
    bind(nodes.BtnRankList, [this] { ToggleRankList(); });
    bind(nodes.startBtn, [this] { engine::Detach(StartDuel(), "UIRank", GetLife()); });
    road_.Bind(*nodes.ScrollView, *nodes.awardItem,
               [](UIRankRoadItem& row) { row.ShowReward(&UIRankPanel::Claim); });
    leaderboard_.Bind(*nodes.RankListSV, *nodes.RankingListItem);
}

void UIRankPanel::Internal_Initialize() {
    Listen(EventsDef::ON_SYNC_RANK_REWARD_RECORD, &UIRankPanel::RefreshView);
    Listen(EventsDef::ON_RANK_ITEM_REWARD_RECORD, &UIRankPanel::OnRewardClaimed);
    Listen(EventsDef::ON_RANK_NOTIFY_TOTAL_COUNT, &UIRankPanel::OnPlayersLoaded);
    Listen(EventsDef::ON_NEW_DAY, &UIRankPanel::OnNewDay);
    // Stored in the shared user data, where code outside this page can find the position of the
    // score.
    Datas().userData->trophyPos = Nodes().curScore->Transform().Position();
    // Sets the flag, both arrows and the button for a duel to one known state, so the page begins
    // with the road even if the leaderboard was shown before.
    ShowRankList(false);
    RefreshView();
    UIUtils::ReportEnterEvent("10、大师赛");
    // Close() turns this on again. Any new way to leave the page has to go through Close(), or the
    // top info stays hidden.
    UIBottomMenu::SetTopInfoActive(false);
    Dispatch(EventsDef::On_OPEN_MASTERS);
}

void UIRankPanel::Close() {
    LobbyPage::Close();
    UIBottomMenu::SetTopInfoActive(true);
}

// Scrolls to the first reward that can be claimed, or to the next one to reach.
void UIRankPanel::RefreshView() {
    RefreshRoad();
    road_.Restart();
    const int next =
        road_.IndexOfReward(Datas().rankData->GetCurScoreConfig(Datas().rankData->GetUnReceived()));
    // Goes to the row before the target, so index 5 scrolls to row 4. max() keeps index 0, and a
    // negative index, at row 0.
    Nodes().ScrollView->Goto(std::max(next - 1, 0));
    RefreshClaimAll();
    RefreshPlayers();
}

void UIRankPanel::RefreshRoad() {
    const int score = Datas().rankData->rankScore;
    const auto& marks = road_.rewardCfgList;
    // The last entry of the list is treated as the lowest mark. A score up to this mark aims at it
    // directly: with ten marks, the last at 100, a score of 80 gives index 9. Higher scores, and
    // an empty list, are left to TargetIndex().
    const bool isFirst = !marks.empty() && score <= marks.back()->Score;
    road_.Show(score, isFirst ? static_cast<int>(marks.size()) - 1 : road_.TargetIndex(score));
    Nodes().curScore->text = std::to_string(score);
}

void UIRankPanel::RefreshClaimAll() {
    // The button is visible while at least one reward can be claimed. An empty list hides it,
    // because any_of() is then false.
    Nodes().cliamAllBtn->Object().SetActive(
        std::ranges::any_of(road_.rewardCfgList, [](const ScoreReward* reward) {
            // Compares hisRankScore, as Claim() does, and not the rankScore shown on the road.
            // With a rankScore of 900 and a hisRankScore of 1200, a reward at 1000 counts. Entries
            // without a RewardId have nothing to claim and must not keep the button visible.
            return Datas().rankData->hisRankScore >= reward->Score && reward->RewardId > 0 &&
                   !Datas().rankData->IsRankIdReceived(reward->Id);
        }));
}

void UIRankPanel::RefreshPlayers() {
    // Pointers, so that the nodes aren't copied. The index is also the place that is passed to
    // GetRankList3(), counted from 0.
    const engine::Node<UIRankTopItem>* const podium[] = {&Nodes().first, &Nodes().second,
                                                         &Nodes().third};
    for (int i = 0; i < std::ssize(podium); ++i)
        (*podium[i])->ShowData(Datas().rankData->GetRankList3(RANK_CUPS, i));
    // Used while myRankItem is null. It holds only the player's id and current score; the other
    // fields keep their defaults.
    RankData::RankItem self;
    self.set_pid(Datas().userData->pid);
    self.set_score(Datas().rankData->rankScore);
    const auto& known = Datas().rankData->GetRankTypeData(RANK_CUPS).myRankItem;
    Nodes().rankInfoItem->ShowData(known ? *known : self);
}

// Sends the request but refreshes nothing itself. The page changes when one of the events from
// Internal_Initialize() arrives.
void UIRankPanel::Claim(const ScoreReward& reward) {
    // Played before the check, so that a tap on a reward that is still out of reach is heard too.
    App::Instance->audioManager->PlaySfx(Sfx::General);
    if (Datas().rankData->hisRankScore < reward.Score)
        return UITips::Show("奖杯不足，暂时无法领取哦~");
    Datas().rankData->ClaimRankRewardReq(reward.Id);
}

// Hiding the leaderboard is immediate, but showing it waits for the players. Until the response
// arrives the flag stays false and the road remains visible.
void UIRankPanel::ToggleRankList() {
    Dispatch(EventsDef::ON_VIEW_CHANGE, Root().Name());
    if (isShowRankList_) return ShowRankList(false);
    // The life is taken when the request is sent. A response that arrives after the page has
    // closed must not show the list.
    Datas().rankData->ReGetRankList(RANK_CUPS, 1, RankData::onceReqRankCount,
                                    [this, life = WhileOpen()] {
                                        if (!life.Ended()) ShowRankList(true);
                                    });
}

// The leaderboard covers the road and hides the button for a duel.
void UIRankPanel::ShowRankList(bool isShown) {
    isShowRankList_ = isShown;
    Nodes().rankList->SetActive(isShown);
    Nodes().startBtn->Object().SetActive(!isShown);
    Nodes().iconRankUp->SetActive(isShown);
    Nodes().iconRankDown->SetActive(!isShown);
    // Hiding needs no data. The rows are filled again the next time the leaderboard is shown.
    if (!isShown) return;
    leaderboard_.Show(RANK_CUPS, Datas().rankData->GetRankTypeData(RANK_CUPS).total);
    leaderboard_.Restart();
    // The response that leads here may have brought new top players and the player's own entry,
    // which are shown outside the rows of the list.
    RefreshPlayers();
}

// Called when more players have been loaded.
void UIRankPanel::OnPlayersLoaded(Configs::RankType, int) {
    // A hidden leaderboard can skip this, because ShowRankList() reads the total again. There is
    // no Restart() here, so a player who is scrolling down keeps the position while more players
    // arrive.
    if (isShowRankList_)
        leaderboard_.Show(RANK_CUPS, Datas().rankData->GetRankTypeData(RANK_CUPS).total);
}

// The other players have new scores.
void UIRankPanel::OnNewDay() {
    // Waits for the response before it refreshes, because until then the data still has the old
    // scores.
    Datas().rankData->GetRankBeyond([this, life = WhileOpen()] {
        if (life.Ended()) return;
        RefreshRoad();
        RefreshPlayers();
        // The response calls OnPlayersLoaded(), which also refreshes the rows further down.
        if (isShowRankList_) Datas().rankData->RequestRankList(RANK_CUPS, 0);
    });
}

// Runs across the wait for the server. The page stays open until the battle has been accepted, so
// a failed request leaves the player where they were.
engine::Task<> UIRankPanel::StartDuel() {
    // The kinds of battle for StartBattleReq(): a score of 0 sends 2, any score above 0 sends 3.
    constexpr int FirstDuel = 2, RankedDuel = 3;
    const MatchRequestPtr request = MatchRequest::Begin();
    // Without a request nothing is reported or sent. Otherwise it is held during the wait below
    // and then handed to CommonBattle().
    if (!request) co_return;
    // The time comes from the server and is formatted as UTC, so neither the clock nor the time
    // zone of the device affects it. The event is sent before the outcome is known, so it also
    // counts starts that fail.
    DBHelper::ReportTovikEvent(
        "match_start",
        {{"match_start_time",
          fmt::format("{:%Y-%m-%d %H:%M:%S}", fmt::gmtime(Datas().GetServerTime()))},
         {"match_player_id", Datas().userData->pid},
         {"match_start_origin", std::int64_t{MatchGuide::Current().IsInGuide() ? 1 : 2}}});
    // This is shared data and not part of the request. It stays false even if the request fails.
    Datas().battleLvData->isPVE = false;
    const engine::Task<bool> start =
        Datas().userData->StartBattleReq(Datas().rankData->rankScore > 0 ? RankedDuel : FirstDuel);
    const bool isStarted = co_await start;
    if (!isStarted) co_return;  // the request has failed; the player can try again
    // Comes before Close(), so the page goes away only after the battle has been set up.
    BattleHelper::CommonBattle(false, request);
    Close();
}

}  // namespace
