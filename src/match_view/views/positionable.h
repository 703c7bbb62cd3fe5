// An object above which the HUD can show signs.
#pragma once

#include "engine/scene/math.h"

class IPositionable {
  public:
    virtual ~IPositionable() = default;
    virtual engine::Vector3 GetPosition() const = 0;
};
