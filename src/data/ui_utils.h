// What panels and data modules report in the same words.
#pragma once

#include <string>

#include "core/analytics_reports.h"

struct UIUtils {
    // On that page the player chose to watch an advertisement.
    static void OpenAdsEvent(const std::string& page) {
        AnalyticsReports::Current().ReportTovikEvent("ads_click", {{"curr_page", page}});
    }
};
