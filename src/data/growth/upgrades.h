// Functions for all kinds of upgrades: whether the player can pay, and what a panel shows if not.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "config/tables/item_conf.h"
#include "core/utils/ui_const.h"

namespace Configs {
struct RoleLv;
}

struct UpgradeCheck {
    bool possible = false;
    bool materialEnough = false;  // including gold
    bool levelEnough = false;     // the account level allows it

    operator bool() const { return possible; }
};

// Returns whether the player owns at least `count` of the item. Always false for item 0.
bool Holds(int itemId, std::int64_t count);

// Returns a text that names the first account level for which `allows` returns true, such as
// "需要角色等级达到12级", or says that there is none. Empty if the player's own level is enough.
std::string MissingLevelText(const std::function<bool(const Configs::RoleLv&)>& allows);

template <class Row>
bool CanPay(const Row& row) {
    return Holds(ItemConfManager::coinID, row.CoinNum) && Holds(row.MaterialId, row.MaterialNum);
}

// The red dots that a module can be asked for: that of the whole menu, or one of a single object.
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
