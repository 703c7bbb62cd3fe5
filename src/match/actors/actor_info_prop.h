// The forty attributes of an actor, all 0 at first. The first twenty are base values; each has a
// ratio in per mille twenty ids above it.
#pragma once

#include <array>

#include "config/tables/enums.h"

class ActorInfoProp {
  public:
    int& operator[](Configs::Attribute attribute) { return props_[static_cast<int>(attribute)]; }
    int operator[](Configs::Attribute attribute) const {
        return props_[static_cast<int>(attribute)];
    }
    void Add(Configs::Attribute attribute, int value) { (*this)[attribute] += value; }

    // What counts in a match: a base value and its ratio together.
    int GetFinalValue(Configs::Attribute base) const;

  private:
    static constexpr int Bases = static_cast<int>(Configs::Attribute::AttributeSpeed);

    std::array<int, 2 * Bases + 1> props_{};  // by id
};
