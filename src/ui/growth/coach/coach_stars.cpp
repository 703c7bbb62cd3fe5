/*
 * Compares a coach's current star with the next one and shows either a step between two badges or
 * a single badge for the last quality. The keepsake part follows, and does not depend on that
 * choice. NextStar supplies the pair of table rows that decides between the two layouts.
 */
#include "ui/growth/coach/coach_stars.h"

#include "config/tables/coach_collect.h"
#include "config/tables/item_conf.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(CoachStars);

// Pairs the rows of the current and the following star: for star 3, those of 3 and 4.
NextUpgrade<Configs::CoachAdvance> NextStar(const CoachData& coach) {
    return {CoachAdvanceManager::GetByCoachIdQuality(coach.id, coach.star),
            CoachAdvanceManager::GetByCoachIdQuality(coach.id, coach.star + 1)};
}

void CoachStars::Show(const CoachData& coach) {
    // The leading :: is needed, because inside the class NextStar means the badge node.
    const bool isMax = ::NextStar(coach).IsLast();
    AvalibleObj->SetActive(!isMax);
    MaxStar->Object().SetActive(isMax);
    if (isMax) {
        MaxStar->Show(coach.star);
    } else {
        PrevStar->Show(coach.star);
        NextStar->Show(coach.star + 1);
    }
    constexpr int QualityOfKeepsake = 12;
    ReceivedObj->SetActive(coach.star >= QualityOfKeepsake);
    RewardText->text = fmt::format("(升至<color={}>{}</color>获取)",
                                   CoachLooks::GetQualityNameColorStr(QualityOfKeepsake),
                                   CoachLooks::GetQualityName(QualityOfKeepsake));
    const Configs::CoachCollect* const keepsake = CoachCollectManager::GetByCoachId(coach.id);
    const Configs::ItemConf* const item =
        keepsake ? ItemsData::FindItem(Configs::SysItemType::CoachCollect, keepsake->Id) : nullptr;
    // Without a keepsake row or its item, the two pictures stay unchanged, while the text and the
    // received mark are already set.
    if (!item) return;
    UIMgr::SetSprite(*RewardRareBg, ItemsData::GetItemRareBgIcon(item->Quality));
    ItemsData::SetIconSprite(*RewardIconImg, *item);
}
