// The 40 attributes of an actor, all 0 at first. The first 20 are base values. The id of a base
// value plus 20 is its ratio, in per mille.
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

    // Returns a base value with its ratio applied, as used in a match.
    int GetFinalValue(Configs::Attribute base) const;

  private:
    static constexpr int Bases = static_cast<int>(Configs::Attribute::AttributeSpeed);

    std::array<int, 2 * Bases + 1> props_{};  // indexed by id
};
