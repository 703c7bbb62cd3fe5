// The road to the analytics of every event that the game reports.
#pragma once

#include <string_view>

#include "core/analytics_reports.h"

struct DBHelper {
    // Tells also which account on which server. Of a key that comes twice, the first holds. Nothing
    // is reported before the player has agreed to it and the analytics have begun.
    static void ReportTovikEvent(std::string_view event, const ReportProperties& properties);
};
