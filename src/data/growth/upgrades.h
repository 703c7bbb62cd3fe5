// What all kinds of upgrades share: whether the player can pay, and what a panel shows if not.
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
    bool materialEnough = false;  // gold included
    bool levelEnough = false;     // his account level allows it

    operator bool() const { return possible; }
};

// In his bag. Of item 0 he never has enough.
bool Holds(int itemId, std::int64_t count);

// What his account level lacks: "需要角色等级达到12级" names the first that `allows` it. Empty when
// his own does.
std::string MissingLevelText(const std::function<bool(const Configs::RoleLv&)>& allows);

template <class Row>
bool CanPay(const Row& row) {
    return Holds(ItemConfManager::coinID, row.CoinNum) && Holds(row.MaterialId, row.MaterialNum);
}

// What panels ask of a module about a red dot: of the whole menu, or of one thing in it.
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
