// The way from one row of a table to the next: what it takes, as the present row says, and what it
// brings. Every page of growth tells both before it is paid.
//
//   const NextStep step{CoachAdvanceManager::GetByCoachIdQuality(id, star),
//                       CoachAdvanceManager::GetByCoachIdQuality(id, star + 1)};
//   if (step.IsLast()) ...
//   cost->Show(step);                       // step_cost.h
//   text = fmt::format("+{}", step.Gain(Power));
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "config/tables/item_conf.h"
#include "data/items_data.h"
#include "data/player_datas.h"

// "12/10"; when it is not enough, what he has is coloured: "<color=red>8</color>/10".
template <class Held, class Needed>
std::string CostText(const Held& held, const Needed& needed, bool isEnough,
                     std::string_view lackColor = "red") {
    return isEnough ? fmt::format("{}/{}", held, needed)
                    : fmt::format("<color={}>{}</color>/{}", lackColor, held, needed);
}
// The same of a thing in his bag.
inline std::string ItemCostText(int itemId, std::int64_t needed,
                                std::string_view lackColor = "red") {
    const std::int64_t held = Datas().itemDatas->GetItemCount(itemId);
    return CostText(held, needed, held >= needed, lackColor);
}

// Of a row that gives attributes. Null when that is not among them.
template <class Row>
const int* FindAttribute(const Row& row, int attribute) {
    const auto found = std::ranges::find(row.AttributeType, attribute);
    const auto place = static_cast<std::size_t>(found - row.AttributeType.begin());
    return place < row.AttributeNum.size() ? &row.AttributeNum[place] : nullptr;
}

template <class Row>
struct NextStep {
    const Row* now;
    const Row* next;

    bool IsLast() const { return !now || !next; }
    bool HasCoins() const { return Has(ItemConfManager::coinID, now->CoinNum); }
    bool HasMaterial() const { return Has(now->MaterialId, now->MaterialNum); }
    // 0 when one of the two does not give it, and behind the last.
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
NextStep(const Row*, const Row*) -> NextStep<Row>;
