/*
 * Compares the player's items and account level with what upgrades require.
 */
#include "data/growth/upgrades.h"

#include <fmt/format.h>

#include "config/tables/role_lv.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

bool PlayerHas(int itemId, std::int64_t count) {
    return Datas().itemDatas->GetItemCount(itemId) >= count;
}

std::string MissingLevelText(const std::function<bool(const Configs::RoleLv&)>& allows,
                             std::string_view pattern) {
    int level = Datas().userData->accountLevel;
    const Configs::RoleLv* row = RoleLvManager::Get(level);
    if (row && allows(*row)) return "";
    // Starts above the player's level and ends where the table does. At level 10, if 12 is the
    // first allowed level, the text names 12.
    while ((row = RoleLvManager::Get(++level)))
        if (allows(*row)) return fmt::format(fmt::runtime(pattern), level);
    return "已达到当前最高等级";
}
