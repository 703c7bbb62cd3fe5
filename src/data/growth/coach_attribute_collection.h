// Adds up the attributes that coaches give to the player, from their level, stars and training.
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
    // Adds all that a coach gives.
    void AddCoach(int coachId, int level, int star, int trainingLevel);
    void AddVals(const std::vector<int>& attributes, const std::vector<int>& values) {
        for (std::size_t i = 0; i < attributes.size() && i < values.size(); ++i)
            col[attributes[i]] += values[i];
    }
    int GetVal(int attribute) const {
        const auto found = col.find(attribute);
        return found == col.end() ? 0 : found->second;
    }
};
