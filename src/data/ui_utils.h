// Sends the analytics events that both panels and data modules need.
#pragma once

#include <string>

#include "core/analytics_reports.h"

struct UIUtils {
    // Reports that the player has opened a page. `function` is its number and its name, such as
    // "14、爬塔".
    static void ReportEnterEvent(const std::string& function) {
        AnalyticsReports::Current().ReportTovikEvent("function_open_time_new",
                                                     {{"open_function", function}});
    }
    // Reports that a line of a story was shown (`action` is 0) or that the player has read it (1).
    static void PlotEvent(int action, int line, int story) {
        AnalyticsReports::Current().ReportTovikEvent(
            "plot_report",
            {{"plot_trigger_type", action}, {"plot_report_id", line}, {"plot_group_id", story}});
    }
    // Reports that a step of a guide in the lobby was shown (`action` is 0) or that the player has
    // completed it (1).
    static void GuideEvent(int action, int step, int guide) {
        AnalyticsReports::Current().ReportTovikEvent("guide_report",
                                                     {{"guide_subordinate_type", 1},
                                                      {"guide_trigger_type", action},
                                                      {"guide_report_id", step},
                                                      {"guide_group_id", guide}});
    }
    // Reports that the player has chosen to watch an advertisement on this page.
    static void OpenAdsEvent(const std::string& page) {
        AnalyticsReports::Current().ReportTovikEvent("ads_click", {{"curr_page", page}});
    }
};
