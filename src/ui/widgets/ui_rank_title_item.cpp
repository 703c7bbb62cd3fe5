/*
 * Shows the icon of a leaderboard title, whose file is named after the title's id.
 * ShowRewardData() displays a given title with a text, while ShowSelfData() takes the player's own
 * from the user data and leaves the text as it is. Both set the text size by rank type.
 */
#include "ui/widgets/ui_rank_title_item.h"

#include "config/tables/title.h"
#include "core/utils/ui_const.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIRankTitleItem);

void UIRankTitleItem::ShowIcon(int titleId) {
    UIMgr::SetSprite(*titleIcon, fmt::format("{}/title/{}.png", UIConst::TEXTURE_ROOT, titleId));
}

void UIRankTitleItem::ShowRewardData(const Configs::Title& title, const std::string& text,
                                     int rankType) {
    titleText->Object().SetActive(!text.empty());
    titleText->text = text;
    ShowIcon(title.Id);
    SetTextSize(rankType, true);
}

void UIRankTitleItem::ShowSelfData() {
    const Configs::Title* const title = Datas().userData->rankTitle;
    Object().SetActive(title != nullptr);
    if (!title) return;
    ShowIcon(title->Id);
    SetTextSize(title->TitleType, false);
}

// Rarer titles have larger text.
void UIRankTitleItem::SetTextSize(int rankType, bool isRewardShow) {
    // The rank type is the index. Type 1 gives 46, or 41 among rewards. Types outside the list
    // keep the current size.
    constexpr int Sizes[] = {50, 46, 40};  // for national, provincial and city titles
    if (rankType >= 0 && rankType < std::ssize(Sizes))
        titleText->fontSize = Sizes[rankType] - (isRewardShow ? 5 : 0);
}
