/*
 * Each call logs a warning and runs `fail`, if set, before returning.
 */
#include "data/ad_data.h"

#include "engine/tasks/log.h"

void AdData::WatchAd(AdType, std::function<void(const std::string&)>, std::function<void()> fail) {
    engine::Log::Warning("Data", "there is no advertisement to watch");
    if (fail) fail();
}
