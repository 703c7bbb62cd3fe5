/*
 * Builds the texts and icon paths by which panels show an attribute, using the attribute's number
 * as the key for both the image and the table row.
 */
#include "data/growth/attribute_helper.h"

#include <fmt/format.h>

#include "config/tables/attributes_1.h"
#include "core/utils/ui_const.h"

std::string AttributeHelper::GetAttributeIconPath(Configs::Attribute type) {
    return fmt::format("{}/ui_textures/attribute/ui_icon_att_{}.png", UIConst::TEXTURE_ROOT,
                       static_cast<int>(type));
}

std::string AttributeHelper::GetAttributeName(Configs::Attribute type) {
    const Configs::Attributes1* row = Attributes1Manager::Get(static_cast<int>(type));
    return row ? row->Des : "";
}

std::string AttributeHelper::GetAttributeValueStr(Configs::Attribute type, int value) {
    using enum Configs::Attribute;
    const Configs::Attributes1* row = Attributes1Manager::Get(static_cast<int>(type));
    // The move and reaction ratios are shown as plain numbers even if their row is marked as a
    // percentage, and so is an attribute without a row.
    const bool isPercent =
        row && row->IsPercent && type != AttributeMoveRatio && type != AttributeReactionRatio;
    return fmt::format("{}{}", value, isPercent ? "%" : "");
}
