#include "data/item_helper.h"

#include "config/tables/item_conf.h"
#include "core/utils/time_util.h"
#include "data/growth/skin_data.h"
#include "engine/files/preferences.h"

// The preferences that store when the player hid the offer of the first gift pack and when they
// last saw it, in seconds since 1970. 0: not hidden, or never seen.
static const char *const MutedAt = "FirstGiftTodayToggle", *const SeenAt = "FirstGiftSeenAt";

// Returns whether the time that is stored under this key is of the current day.
static bool IsToday(const char* key) {
    return engine::Preferences::GetTime(key) / TimeUtil::OneDay ==
           TimeUtil::Stamp_NowDateTime() / TimeUtil::OneDay;
}

std::string ItemHelper::GetItemName(int itemId) {
    const Configs::ItemConf* const item = ItemConfManager::Get(itemId);
    if (!item) return "";
    return item->ItemType == Configs::SysItemType::Appearance ? SkinData::GetDressName(item->Value)
                                                              : item->Name;
}

bool ItemHelper::IsFirstGiftTodayToggle() {
    return IsToday(MutedAt);
}

void ItemHelper::SetFirstGiftTodayToggle(bool muted) {
    engine::Preferences::SetInt(MutedAt, muted ? TimeUtil::Stamp_NowDateTime() : 0);
}

void ItemHelper::OnFirstGiftSeen() {
    engine::Preferences::SetInt(SeenAt, TimeUtil::Stamp_NowDateTime());
}

bool ItemHelper::WasFirstGiftSeenToday() {
    return IsToday(SeenAt);
}
