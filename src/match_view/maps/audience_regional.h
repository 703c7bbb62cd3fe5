// A part of a battle scene where the crowd sits.
#pragma once

#include "engine/scene/component.h"

class AudienceRegional : public engine::Component {
  public:
    int id = 1;  // 1 to 3, by which the crowd's size is looked up
    engine::Vector3 size;

    BOOST_DESCRIBE_CLASS(AudienceRegional, (engine::Component), (id, size), (), ())
};
