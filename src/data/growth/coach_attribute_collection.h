// Adds up the attributes that a coach gives to the player, from the coach's level and stars.
#pragma once

#include <map>
#include <vector>

#include "config/tables/coach_advance.h"
#include "config/tables/coach_upgrade1.h"

struct CoachAttributeCollection {
    std::map<int, int> col;  // the sum of each attribute, by attribute ID

    void Clear() { col.clear(); }
    void AddLvConf(const Configs::CoachUpgrade1& row) {
        AddVals(row.AttributeType, row.AttributeNum);
    }
    void AddStarConf(const Configs::CoachAdvance& row) {
        AddVals(row.AttributeType, row.AttributeNum);
    }
    void AddVals(const std::vector<int>& attributes, const std::vector<int>& values) {
        for (std::size_t i = 0; i < attributes.size() && i < values.size(); ++i)
            col[attributes[i]] += values[i];
    }
    int GetVal(int attribute) const {
        const auto found = col.find(attribute);
        return found == col.end() ? 0 : found->second;
    }
};
