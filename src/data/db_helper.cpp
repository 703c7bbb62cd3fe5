#include "data/db_helper.h"

#include <algorithm>

#include "analytics/tdb_event.h"
#include "analytics/tovik_db_sdk.h"
#include "core/app.h"
#include "engine/tasks/log.h"

void DBHelper::ReportTovikEvent(std::string_view event, const ReportProperties& properties) {
    const App& app = *App::Instance;
    engine::NamedValues all = {{"account", app.openID}, {"#server_id", std::int64_t{app.sid}}};
    for (const auto& [key, value] : properties)
        if (std::ranges::find(all, key, &engine::NamedValues::value_type::first) == all.end())
            all.emplace_back(
                key, std::visit([](const auto& v) { return engine::NamedValue(v); }, value));
    engine::Log::Info("DBReport", "{}, properties: {}", event, engine::ObjectText(all));
    analytics::TDBEvent::ReportEvent(std::string(event), all);
}
