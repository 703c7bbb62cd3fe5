#include "match/actors/actor_info_prop.h"

int ActorInfoProp::GetFinalValue(Configs::Attribute base) const {
    const int id = static_cast<int>(base);
    const int value = props_[id];
    // Attributes with IDs above BaseCount are ratios. They have no ratio of their own.
    if (id > BaseCount) return value;
    // The calculation is unsigned, because the product may overflow and must then wrap around.
    const auto scaled = static_cast<int>(static_cast<unsigned>(value) *
                                         static_cast<unsigned>(props_[id + BaseCount]));
    return static_cast<int>(static_cast<unsigned>(value) + static_cast<unsigned>(scaled / 1000));
}
