// Sends the events that the game reports to the analytics service.
#pragma once

#include <string_view>

#include "core/analytics_reports.h"

struct DBHelper {
    // Starts the analytics. Called once the player has accepted the privacy policy. Later calls do
    // nothing, and events before the first call are dropped.
    static void InitTovikDB();
    // Sends an event together with the account and the server ID. If a key occurs twice, the first
    // value is used.
    static void ReportTovikEvent(std::string_view event, const ReportProperties& properties);
};
