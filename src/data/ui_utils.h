// What panels and data modules report in the same words.
#pragma once

#include <string>

#include "core/analytics_reports.h"

struct UIUtils {
    // A page was opened, by its number and name: "14、爬塔".
    static void ReportEnterEvent(const std::string& function) {
        AnalyticsReports::Current().ReportTovikEvent("function_open_time_new",
                                                     {{"open_function", function}});
    }
    // A line of a story was shown (0) or read (1).
    static void PlotEvent(int what, int line, int story) {
        AnalyticsReports::Current().ReportTovikEvent(
            "plot_report",
            {{"plot_trigger_type", what}, {"plot_report_id", line}, {"plot_group_id", story}});
    }
    // A step of a guide in the lobby was seen (0) or done (1).
    static void GuideEvent(int what, int step, int guide) {
        AnalyticsReports::Current().ReportTovikEvent("guide_report", {{"guide_subordinate_type", 1},
                                                                      {"guide_trigger_type", what},
                                                                      {"guide_report_id", step},
                                                                      {"guide_group_id", guide}});
    }
    // On that page the player chose to watch an advertisement.
    static void OpenAdsEvent(const std::string& page) {
        AnalyticsReports::Current().ReportTovikEvent("ads_click", {{"curr_page", page}});
    }
};
