// An improvement that the player can pay for, such as the next level of a coach: its cost, and how
// much it raises the attributes. Both are in a table with one row for each level. The row of the
// current level contains the cost of the next one.
//
//   const NextUpgrade upgrade{CoachAdvanceManager::GetByCoachIdQuality(id, star),
//                             CoachAdvanceManager::GetByCoachIdQuality(id, star + 1)};
//   if (upgrade.IsLast()) ...
//   cost->Show(upgrade);                // upgrade_cost.h
//   text = fmt::format("+{}", upgrade.Gain(Power));
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>

#include "config/tables/item_conf.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/unit_helper.h"

// Returns two amounts as a text such as "12/10". If `isEnough` is false, the first amount is
// coloured: "<color=red>8</color>/10".
template <class Held, class Needed>
std::string CostText(const Held& held, const Needed& needed, bool isEnough,
                     std::string_view lackColor = "red") {
    return isEnough ? fmt::format("{}/{}", held, needed)
                    : fmt::format("<color={}>{}</color>/{}", lackColor, held, needed);
}
// Returns a text such as "12/10": how many of an item the player has, and how many are needed.
inline std::string ItemCostText(int itemId, std::int64_t needed,
                                std::string_view lackColor = "red") {
    const std::int64_t held = Datas().itemDatas->GetItemCount(itemId);
    return CostText(UnitHelper::ShortCount(held), needed, held >= needed, lackColor);
}

// Returns the value of an attribute in a table row, or null if the row doesn't contain the
// attribute.
template <class Row>
const int* FindAttribute(const Row& row, int attribute) {
    const auto found = std::ranges::find(row.AttributeType, attribute);
    const auto index = static_cast<std::size_t>(found - row.AttributeType.begin());
    return index < row.AttributeNum.size() ? &row.AttributeNum[index] : nullptr;
}

template <class Row>
struct NextUpgrade {
    const Row* now;
    const Row* next;

    bool IsLast() const { return !now || !next; }
    bool HasCoins() const { return Has(ItemConfManager::coinID, now->CoinNum); }
    bool HasMaterial() const { return Has(now->MaterialId, now->MaterialNum); }
    // Returns how much the upgrade raises an attribute. Returns 0 if there is no next row, or if
    // one of the two rows doesn't contain the attribute.
    int Gain(int attribute) const {
        const int* const before = now ? FindAttribute(*now, attribute) : nullptr;
        const int* const after = next ? FindAttribute(*next, attribute) : nullptr;
        return before && after ? *after - *before : 0;
    }

  private:
    static bool Has(int itemId, std::int64_t count) {
        return Datas().itemDatas->GetItemCount(itemId) >= count;
    }
};
template <class Row>
NextUpgrade(const Row*, const Row*) -> NextUpgrade<Row>;
