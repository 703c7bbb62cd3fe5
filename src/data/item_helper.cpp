#include "data/item_helper.h"

#include "core/utils/time_util.h"
#include "engine/files/preferences.h"

// When he said so, in seconds since 1970; 0: he did not.
static const char* const MutedAt = "FirstGiftTodayToggle";

bool ItemHelper::IsFirstGiftTodayToggle() {
    const std::int64_t mutedAt = engine::Preferences::GetTime(MutedAt);
    return mutedAt / TimeUtil::OneDay == TimeUtil::Stamp_NowDateTime() / TimeUtil::OneDay;
}

void ItemHelper::SetFirstGiftTodayToggle(bool muted) {
    engine::Preferences::SetInt(MutedAt, muted ? TimeUtil::Stamp_NowDateTime() : 0);
}
