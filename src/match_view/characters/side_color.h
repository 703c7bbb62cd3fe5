// Gives the shape on its node another colour on the opponent's side, so that players with the same
// clothes can be told apart.
#pragma once

#include "engine/draw/gradient.h"
#include "engine/scene/component.h"

class SideColor : public engine::Component {
  public:
    engine::Color away;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(SideColor, (engine::Component), (away), (), ())
};
