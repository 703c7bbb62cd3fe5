#include "ui/match/opponent/versus.h"

#include "config/tables/rank_score.h"
#include "data/player_datas.h"
#include "data/rank_data.h"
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
    rankIcon->Object().SetActive(rank != nullptr);
    rankName->text = rank ? rank->Name : "";
    if (rank) UIMgr::SetSprite(*rankIcon, RankData::GetRankIconPath(*rank));
}

void UIPlayerMatchItem::ShowSelf() {
    const PlayerDatas& datas = PlayerDatas::GetInstance();
    ShowRank(datas.userData->nickName, datas.rankData->rankScore);
    headItem->InitSelf();
}

void UIPlayerMatchItem::ShowRobotData(const std::string& name, const std::string& avatarUrl,
                                      int score) {
    ShowRank(name, score);
    headItem->InitByUrl(avatarUrl);
}

void Versus::Show(const ActorInfo& rival, const engine::Life& life) {
    using enum Configs::Attribute;
    MyMatchInfo->ShowSelf();
    OtherMatchInfo->ShowRobotData(rival.nickName, rival.headUrl, rival.score);
    myTitleItem->InitSelf();
    otherTitleItem->InitById(rival.titleId);

    std::vector<std::pair<Configs::Attribute, int>> shown;
    for (const Configs::Attribute attribute : {AttributeStamina, AttributePower, AttributeEndurance,
                                               AttributeMoveRatio, AttributeReactionRatio})
        shown.emplace_back(attribute, rival.attribute.GetFinalValue(attribute));
    rows_.Show(*matchvstip, *MatchGroupParent, 0, [](auto&, int) {});
    engine::Forget(ShowAttributes(std::move(shown), life), "Versus", life);
}

engine::Task<> Versus::ShowAttributes(std::vector<std::pair<Configs::Attribute, int>> attributes,
                                      engine::Life life) {
    constexpr int First = 250, Next = 100;  // milliseconds
    co_await engine::Delay(First, engine::TimeKind::Unscaled, life);
    for (std::size_t count = 1; count <= attributes.size(); ++count) {
        rows_.Show(*matchvstip, *MatchGroupParent, count, [&](UIMatchVSTipItem& row, int i) {
            row.ShowData(attributes[i].first, attributes[i].second);
        });
        co_await engine::Delay(Next, engine::TimeKind::Unscaled, life);
    }
}
