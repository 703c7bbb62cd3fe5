// The 40 attributes of an actor, which are 0 at the start. Attributes 1 to 20 are base values, such
// as power. Attributes 21 to 40 are their ratios: ratio 21 raises base value 1, and so on, in per
// mille.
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
    static constexpr int BaseCount = static_cast<int>(Configs::Attribute::AttributeSpeed);

    std::array<int, 2 * BaseCount + 1> props_{};  // indexed by the ID of the attribute
};
