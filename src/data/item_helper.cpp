/*
 * Looks up the texts of items in the tables and remembers in the preferences when the player hid
 * the first gift offer. Clothes take a detour: the Value of their item row leads to the outfit,
 * which supplies the name and the price data.
 */
#include "data/item_helper.h"

#include <fmt/format.h>

#include "config/goods_price.h"
#include "config/tables/fashion.h"
#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "core/utils/time_util.h"
#include "data/growth/skin_data.h"
#include "engine/files/preferences.h"

// The preference that stores when the player hid the offer of the first gift pack, in seconds since
// 1970. 0: not hidden.
static const char* const MutedAt = "FirstGiftTodayToggle";

std::string ItemHelper::GetItemName(int itemId) {
    const Configs::ItemConf* const item = ItemConfManager::Get(itemId);
    if (!item) return "";
    return item->ItemType == Configs::SysItemType::Appearance ? SkinData::GetDressName(item->Value)
                                                              : item->Name;
}

std::string ItemHelper::GetItemDesc(const Configs::ItemConf& item) {
    const Configs::Fashion* const outfit = item.ItemType == Configs::SysItemType::Appearance
                                               ? FashionManager::Get(item.Value)
                                               : nullptr;
    const Configs::ShopGoods* const goods =
        outfit ? ShopGoodsManager::Get(outfit->ShopId) : nullptr;
    // Null for items that aren't clothes, and also if the outfit or its goods have no row. The
    // plain description is then enough.
    if (!goods) return item.ItemDesc;
    return fmt::format("{}若已拥有，则获得{}时装币。", item.ItemDesc,
                       Configs::CoinsForOwned(*goods));
}

bool ItemHelper::IsFirstGiftTodayToggle() {
    const std::int64_t mutedAt = engine::Preferences::GetTime(MutedAt);
    // Whole division turns both times into day numbers. An offer hidden at 23:50 UTC is back ten
    // minutes later. The stored 0 means day 0, which is never today, so it counts as not hidden.
    return mutedAt / TimeUtil::OneDay == TimeUtil::Stamp_NowDateTime() / TimeUtil::OneDay;
}

void ItemHelper::SetFirstGiftTodayToggle(bool muted) {
    engine::Preferences::SetInt(MutedAt, muted ? TimeUtil::Stamp_NowDateTime() : 0);
}
