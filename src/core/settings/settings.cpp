/*
 * Formats the version text and keeps one shared copy of the build settings, read from the package
 * and later changed in place by UseServer().
 */
#include "core/settings/build_settings.h"
#include "core/settings/game_setting.h"
#include "engine/engine.h"
#include "engine/files/package_record.h"

std::string GameSetting::VersionText() const {
    return fmt::format("{}_{}.{}.{}", versionName, buildNum, runtimeNum, resNum);
}

BuildSettings& BuildSettings::Current() {
    struct Loaded {
        BuildSettings settings = engine::ReadPackageRecord<BuildSettings>("build_settings.json");
    };
    return engine::Engine::Part<Loaded>().settings;
}

void BuildSettings::UseServer(const std::string& address, const std::string& pages) {
    BuildSettings& settings = Current();
    settings.analytics = address;
    settings.agreements = pages;
    // Assigning {} gives both keys the defaults declared in AccessKey, not empty strings.
    settings.analyticsKey = settings.analyticsTestKey = {};
    settings.crashReports = "";
}
