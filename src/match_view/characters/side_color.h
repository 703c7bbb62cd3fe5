// Gives the shape on its object another colour on the opponent's side of the court, so that two
// players who wear the same are told apart.
#pragma once

#include "engine/draw/gradient.h"
#include "engine/scene/component.h"

class SideColor : public engine::Component {
  public:
    engine::Color away;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(SideColor, (engine::Component), (away), (), ())
};
