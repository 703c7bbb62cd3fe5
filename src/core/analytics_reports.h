// Lets all libraries report events to the analytics service. The class PlayerDatas sends them. In
// programs without PlayerDatas, the events are dropped.
//
//   AnalyticsReports::Current().ReportTovikEvent("match_score",
//                                                {{"score_source", std::int64_t{1}}});
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "core/pluggable.h"

using ReportValue = std::variant<bool, std::int64_t, float, std::string>;
using ReportProperties = std::vector<std::pair<std::string_view, ReportValue>>;

class AnalyticsReports : public Pluggable<AnalyticsReports> {
  public:
    virtual ~AnalyticsReports() = default;
    virtual void ReportTovikEvent(std::string_view /*event*/, const ReportProperties&) {}
};
