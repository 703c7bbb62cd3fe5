// Sends analytics events to the analytics service.
#pragma once

#include <string_view>

#include "core/analytics_reports.h"

struct DBHelper {
    // Starts the analytics. Called when the player has accepted the privacy policy. Events that
    // were reported earlier are not sent. Repeated calls do nothing.
    static void InitTovikDB();
    // Sends an event. Adds the player's account and the server's ID. If a key occurs twice, the
    // first value is used.
    static void ReportTovikEvent(std::string_view event, const ReportProperties& properties);
};
