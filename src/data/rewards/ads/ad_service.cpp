/*
 * Stands between the advertisement code and the server, the analytics and the provider, which it
 * initializes on construction, before anything can be loaded through it.
 */
#include "data/rewards/ads/ad_service.h"

#include "core/analytics_reports.h"
#include "data/data_module.h"
#include "gameserver/external.h"
#include "gameserver/external.pb.h"

AdService::AdService(std::shared_ptr<IAdPlatform> platform) : adPlatform_(std::move(platform)) {
    adPlatform_->InitAdIds();
}

engine::Task<std::optional<std::string>> AdService::GetAdToken() {
    Protocol::Proto* const server = ServerProvider::Current().Server();
    if (!server) co_return std::nullopt;
    const auto response = co_await server->External().GetAdTokenAsync();
    if (!response.IsSuccess) co_return std::nullopt;
    // Code{} is the zero value and means success; any other code becomes an empty token.
    co_return response.Result.code() == Code{} ? response.Result.token() : "";
}

void AdService::ReportAdClickEvent(const std::string& description, Status status,
                                   std::int64_t watchTime) {
    ReportProperties properties{{"ads_status", std::int64_t{status}}, {"curr_page", description}};
    // Events without a duration, such as Requested with its default of 0, omit this property.
    if (watchTime >= 1) properties.emplace_back("ad_play_time", watchTime);
    AnalyticsReports::Current().ReportTovikEvent("ads_click", properties);
}
