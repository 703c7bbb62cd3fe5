#include "data/item_helper.h"

#include "config/tables/item_conf.h"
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

bool ItemHelper::IsFirstGiftTodayToggle() {
    const std::int64_t mutedAt = engine::Preferences::GetTime(MutedAt);
    return mutedAt / TimeUtil::OneDay == TimeUtil::Stamp_NowDateTime() / TimeUtil::OneDay;
}

void ItemHelper::SetFirstGiftTodayToggle(bool muted) {
    engine::Preferences::SetInt(MutedAt, muted ? TimeUtil::Stamp_NowDateTime() : 0);
}
