#include "ui/match/opponent/versus.h"

#include "config/tables/rank_score.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "match/actors/actor_info.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIPlayerMatchItem);
COMPONENT(Versus);

void UIPlayerMatchItem::ShowRank(const std::string& name, int score) {
    nameText->text = name;
    const Configs::RankScore* const rank = RankData::GetRankScoreConf(score);
    rankPlate->SetActive(rank != nullptr);  // opponents of story levels have no rank
    if (!rank) return;
    rankName->text = rank->Name;
    UIMgr::SetSprite(*rankIcon, RankData::GetRankIconPath(*rank));
}

void UIPlayerMatchItem::ShowSelf() {
    const PlayerDatas& datas = Datas();
    ShowRank(datas.userData->nickName, datas.rankData->rankScore);
    headItem->InitSelf();
}

void UIPlayerMatchItem::ShowRobotData(const std::string& name, const std::string& avatarUrl,
                                      int score) {
    ShowRank(name, score);
    headItem->InitByUrl(avatarUrl);
}

engine::Task<> RevealOneByOne(std::size_t count, std::function<void(std::size_t shown)> show,
                              engine::Life life) {
    constexpr int FirstPause = 250, NextPause = 100;  // milliseconds
    show(0);
    co_await engine::Delay(FirstPause, engine::TimeKind::Unscaled, life);
    for (std::size_t shown = 1; shown <= count; ++shown) {
        show(shown);
        co_await engine::Delay(NextPause, engine::TimeKind::Unscaled, life);
    }
}

void Versus::Show(const ActorInfo& rival, const engine::Life& life) {
    MyMatchInfo->ShowSelf();
    OtherMatchInfo->ShowRobotData(rival.nickName, rival.headUrl, rival.score);
    myTitleItem->InitSelf();
    otherTitleItem->InitById(rival.titleId);

    std::vector<int> values;
    for (const Configs::Attribute attribute : Attributes)
        values.push_back(rival.attribute.GetFinalValue(attribute));
    const auto show = [this, values](std::size_t count) {
        rows_.Show(*matchvstip, *MatchGroupParent, count,
                   [&](UIMatchVSTipItem& row, int i) { row.ShowData(Attributes[i], values[i]); });
    };
    engine::Detach(RevealOneByOne(values.size(), show, life), "Versus", life);
}
