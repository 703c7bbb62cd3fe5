// The road to the analytics of every event that the game reports.
#pragma once

#include <string_view>

#include "core/analytics_reports.h"

struct DBHelper {
    // Once the player has agreed; only the first call counts. Events before it are dropped.
    static void InitTovikDB();
    // Tells also which account on which server. Of a key that comes twice, the first holds.
    static void ReportTovikEvent(std::string_view event, const ReportProperties& properties);
};
