// Functions for all kinds of upgrades: whether the player can pay for an upgrade, and what a panel
// shows if not.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "config/power_of.h"
#include "config/tables/item_conf.h"
#include "core/utils/ui_const.h"

namespace Configs {
struct RoleLv;
}

struct UpgradeCheck {
    bool possible = false;
    bool materialEnough = false;  // the player has enough materials and gold
    bool levelEnough = false;     // the account level is high enough

    operator bool() const { return possible; }
};

// What the player gets for all levels of one kind that they can pay for now.
struct AffordableGain {
    int levels = 0;
    float power = 0;    // how much power the levels add together
    float stamina = 0;  // how much of it is endurance or stamina

    // Adds levels that raise the player's attributes from the first to the second ones.
    template <class Map>
    void Add(int count, const Map& from, const Map& to) {
        levels += count;
        power += Configs::PowerOf(to) - Configs::PowerOf(from);
        stamina += Configs::StaminaPowerOf(to) - Configs::StaminaPowerOf(from);
    }
};

// Returns whether the player owns at least `count` of this item. Always false for item 0, which
// does not exist.
bool PlayerHas(int itemId, std::int64_t count);

// Returns a text that tells the player which account level is required, such as
// "需要角色等级达到12级". This is the next level for which `allows` returns true. If there is none,
// the text says that the maximum is reached. Returns an empty string if the player's level is high
// enough. `pattern` is the text, with {} for the level.
std::string MissingLevelText(const std::function<bool(const Configs::RoleLv&)>& allows,
                             std::string_view pattern = "需要角色等级达到{}级");

template <class Row>
bool CanPay(const Row& row) {
    return PlayerHas(ItemConfManager::coinID, row.CoinNum) &&
           PlayerHas(row.MaterialId, row.MaterialNum);
}

// The kinds of red dots that a module can show: one for its whole menu, or one for a single object,
// such as a coach.
enum class RPLevel : int {
    Menu,
    UpID,
    NewID,
    UpGradeID,
    UpStarID,
    UpgradeStrongerID,
    Custom1,
    Custom2
};
