/*
 * Fills the card for one title: the nested title item shows the icon, and the table row supplies
 * the line of bonuses.
 */
#include "ui/widgets/title_card.h"

#include "config/tables/title_conf.h"
#include "data/growth/equips_data.h"
#include "engine/scene/component_type.h"

COMPONENT(TitleCard);

void TitleCard::InitById(int titleId) {
    title->InitById(titleId);
    std::string gains;
    const Configs::TitleConf* const row = TitleConfManager::Get(titleId);
    // Types and numbers are parallel lists, read up to the end of the shorter one. Without a row
    // the loop doesn't run, and the text of the previous title is cleared.
    for (std::size_t i = 0; row && i < std::min(row->AttrType.size(), row->AttrNum.size()); ++i)
        gains +=
            fmt::format("{}{} +{}", i > 0 ? "  " : "",
                        EquipsData::GetPropText(static_cast<Configs::Attribute>(row->AttrType[i])),
                        row->AttrNum[i]);
    bonus->text = gains;
}
