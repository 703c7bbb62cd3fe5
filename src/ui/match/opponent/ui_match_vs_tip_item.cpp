/*
 * Fills one row of the comparison: it fetches the player's own value, takes the opponent's from
 * the caller, and turns both into a number and a word for their level.
 */
#include "ui/match/opponent/ui_match_vs_tip_item.h"

#include "config/tables/attribute_level.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/equips_data.h"
#include "data/match/actor_data.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "engine/scene/component_type.h"

using Configs::Attribute;

COMPONENT(UIMatchVSTipItem);

namespace {

// Splits the attributes in two: those below 20 are plain values, those from 20 on are ratios. The
// split decides both the text and where ShowData() reads the player's value.
constexpr auto FirstRatio = static_cast<Attribute>(20);

// Returns the text for a value. Ratios are stored as the difference from 100: 5 means 105%.
std::string ValueText(Attribute attribute, int value) {
    if (attribute < FirstRatio) return std::to_string(value);
    // These two ratios are shown as bare numbers: 5 becomes "105", while another ratio becomes
    // "105%" and -10 becomes "90%".
    const bool hasNoPercent = attribute == Attribute::AttributeMoveRatio ||
                              attribute == Attribute::AttributeReactionRatio;
    return fmt::format("{}{}", value + 100, hasNoPercent ? "" : "%");
}

std::string LevelName(Attribute attribute, int value) {
    const Configs::AttributeLevel* const level = PlayerHelper::GetAttributeLevel(attribute, value);
    // A value without a matching level gets an empty word.
    return level ? LanguageClientManager::GetInstance().GetText(level->LevelName) : "";
}

}  // namespace

void UIMatchVSTipItem::ShowData(Attribute attribute, int rightValue) {
    const ActorData& player = *Datas().actorData;
    const int leftValue =
        attribute < FirstRatio ? player.GetActorProp(attribute) : player.attribute[attribute];
    vsName->text = EquipsData::GetPropText(attribute);
    leftTitleText->text = LevelName(attribute, leftValue);
    rightTitleText->text = LevelName(attribute, rightValue);
    leftValueText->text = ValueText(attribute, leftValue);
    rightValueText->text = ValueText(attribute, rightValue);
    // Equal values count as not larger, so a tie gets smallerColor.
    leftImg->color = leftValue > rightValue ? biggerColor : smallerColor;
}
