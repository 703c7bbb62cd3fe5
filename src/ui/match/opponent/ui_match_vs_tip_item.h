// Compares an attribute of the player with the opponent's. Shows both values, each with a word for
// how good it is.
#pragma once

#include "config/tables/enums.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UIMatchVSTipItem : public engine::Component {
  public:
    engine::Ref<engine::Text> vsName, leftValueText, rightValueText, leftTitleText, rightTitleText;
    engine::Ref<engine::Image> leftImg;
    // The colours of leftImg: the first if the player's value is larger, otherwise the second.
    engine::Color biggerColor, smallerColor;

    void ShowData(Configs::Attribute attribute, int rightValue);

    BOOST_DESCRIBE_CLASS(UIMatchVSTipItem, (engine::Component),
                         (vsName, leftValueText, rightValueText, leftTitleText, rightTitleText,
                          leftImg, biggerColor, smallerColor),
                         (), ())
};
