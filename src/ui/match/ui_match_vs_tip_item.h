// One attribute of the player beside that of his opponent, each with the name of its level.
#pragma once

#include "config/tables/enums.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UIMatchVSTipItem : public engine::Component {
  public:
    engine::Ref<engine::Text> vsName, leftValueText, rightValueText, leftTitleText, rightTitleText;
    engine::Ref<engine::Image> leftImg;
    engine::Color biggerColor, smallerColor;  // of that, when his own is larger, and else

    void ShowData(Configs::Attribute attribute, int rightValue);

    BOOST_DESCRIBE_CLASS(UIMatchVSTipItem, (engine::Component),
                         (vsName, leftValueText, rightValueText, leftTitleText, rightTitleText,
                          leftImg, biggerColor, smallerColor),
                         (), ())
};
