/*
 * Fills the entries of a leaderboard. LeaderboardRows::Show() lists only places, not players; when
 * the list asks for a row, the row looks up its player in RankData. If that player isn't there
 * yet, the row stays transparent and UIRankListItem::OnFrame() asks again every second. The
 * podium, the rows and the short row all show the player through RankPlayer::ShowPlayer().
 */
#include "ui/match/rank/rank_rows.h"

#include "common/share.common.pb.h"
#include "core/automatic_action.h"
#include "core/texts/language_client_manager.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/files/digest.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "match/actors/actor_info.h"

COMPONENT(UIRankTopItem);
COMPONENT(UIRankListItem);
COMPONENT(UIPlayerRankItem);

using CommonProtocol::Commonshare::RANK_WIN_WEEK;
using RankItem = RankData::RankItem;
using RankType = RankData::RankType;

bool RankPlayer::IsSelf(const RankItem& player) {
    return player.pid() == Datas().userData->pid;
}

// The player's own name, avatar and title come from local data and not from the entry. Names of
// others arrive in Base64 and have to be decoded.
void RankPlayer::ShowPlayer(const RankItem& player) {
    const bool isSelf = IsSelf(player);
    playerName->text = isSelf ? Datas().userData->nickName : engine::FromBase64(player.name());
    if (isSelf)
        head->InitSelf();
    else
        head->Init({player.avatar().avatar(), player.avatar().avatarid()});
    titleItem->InitById(isSelf ? PlayerHelper::GetSelfTitleId() : player.title().title());
    scoreText->text = std::to_string(player.score());
}

void UIRankTopItem::ShowLoading() {
    // An empty entry also resets the avatar and the title. The texts are cleared afterwards,
    // because the missing score would otherwise read 0.
    ShowPlayer({});
    playerName->text = scoreText->text = "";
}

void UIRankListItem::ShowData(const RankUIItemData& data) {
    // Stored first, because the first request and each later retry read the place from here.
    data_ = data;
    ShowWhenLoaded();
}

void UIRankListItem::ShowData(const RankItem& player, RankType rankType) {
    // Undoes the loading state, which also stops the retries in OnFrame().
    isLoading_ = false;
    canvasGroup->alpha = 1;
    winGO->SetActive(rankType == RANK_WIN_WEEK);
    scoreGO->SetActive(rankType != RANK_WIN_WEEK);
    ShowPlayer(player);
    // An entry without a positive rank is shown as beyond the counted ranks.
    rankIndexText->text = player.rank() > 0 ? std::to_string(player.rank()) : "999+";
    const bool isSelf = IsSelf(player);
    BGImg->color = isSelf ? BGSelfColor : BGColor;
    HeadImg->color = isSelf ? HeadSelfColor : HeadColor;
    ShowChange(player);
}

void UIRankListItem::ShowWhenLoaded() {
    constexpr float RetrySeconds = 1;
    // Restarted on every attempt, so retries stay at least a second apart.
    retryIn_ = RetrySeconds;
    const RankItem* const player = Datas().rankData->GetRankItem(data_.rankType, data_.index);
    if (player) return ShowData(*player, data_.rankType);
    isLoading_ = true;
    // Hidden by transparency and not by deactivation, because the row needs its frames to go on
    // retrying.
    canvasGroup->alpha = 0;
}

void UIRankListItem::OnFrame() {
    // The countdown runs only while loading, because the first condition ends the test early.
    if (!isLoading_ || (retryIn_ -= engine::Clock::DeltaTime()) > 0) return;
    // Has to be a named object: it lives until ShowWhenLoaded() has returned, so the request is
    // made within its scope.
    const AutomaticAction retry;
    ShowWhenLoaded();
}

void UIRankListItem::ShowChange(const RankItem& player) {
    // A smaller number is a better rank: from 12 to 8 gives 4, a rise; from 8 to 12 gives -4,
    // shown as a fall by 4. Without a rank on both days there is nothing to compare.
    const int rise = player.oldrank() - player.rank();
    const bool isShown = IsSelf(player) && player.oldrank() > 0 && player.rank() > 0 && rise != 0;
    compareText->Object().SetActive(isShown);
    compareText->color = rise > 0 ? UpColor : DownColor;
    compareText->text =
        rise > 0 ? fmt::format("较昨天上升{}名", rise) : fmt::format("较昨天下降{}名", -rise);
}

void UIPlayerRankItem::ShowData(const RankItem& player) {
    ShowPlayer(player);
    const int rank = player.rank();
    rankIndex->text = rank > 0 ? std::to_string(rank)
                               : LanguageClientManager::GetInstance().GetText("no_in_rank");
    // With three colours, ranks 1 to 3 use elements 0 to 2, even for the player's own entry. Rank
    // 4 falls through to color_self or color_common, and the check for a positive rank keeps 0
    // from becoming index -1.
    rankBg->color = rank > 0 && rank <= std::ssize(color_ranks)
                        ? color_ranks[static_cast<std::size_t>(rank) - 1]
                    : IsSelf(player) ? color_self
                                     : color_common;
}

void LeaderboardRows::Bind(UIGridLayout& list, UIRankListItem& row) {
    list_ = &list;
    row.Object().SetActive(false);
    rows_.Init(&list.Content(), {}, [this, original = engine::Ref(&row)](bool repaint, int index) {
        UIRankListItem& cell = rows_.Get(index, *original);
        // Fills the row only when the flag is not set; otherwise its content stays and just the
        // rectangle is returned.
        if (!repaint) cell.ShowData(rows_.sources[static_cast<std::size_t>(index)]);
        return engine::Rectangle::Of(cell.Object());
    });
    list.Bind(&rows_);
}

void LeaderboardRows::Show(RankType rankType, int total) {
    constexpr int Podium = 3;
    rows_.sources.clear();
    // Indices start at 0, so 3 is the fourth place. A total of 5 gives the indices 3 and 4; a
    // total of 3 or less leaves the list empty.
    for (int i = Podium; i < total; ++i) rows_.sources.push_back({i, rankType});
    // Removes the rows that the new list no longer has. Repaint() must not request them.
    list_->OnLateFrame();
    list_->Repaint(-1, false);
}
