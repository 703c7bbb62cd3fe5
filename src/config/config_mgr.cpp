/*
 * Counts the tables that were requested and the tables that have arrived, and reports the end of
 * loading when both numbers agree. Init() sends its requests through loadText, whose callbacks may
 * run at once or later. A table that was read raises curCount and leads to CheckFinish(), while a
 * problem goes to Fail(). Callbacks carry the cycle of their request, so answers to an older
 * Init() are dropped. The swipe setting and the choice of robots don't depend on these counters.
 */
#include "config/config_mgr.h"

#include <algorithm>

#include "assets/assets_manager.h"
#include "config/tables/robot.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/tasks/log.h"

namespace {

constexpr const char* Sensitivity = "sensitivity";

// A startup value of 0 leaves a table out; the others are requested in ascending order. Tables
// with equal values have no fixed order, because std::sort is not stable.
std::vector<Configs::Table*> StartupTables() {
    std::vector<Configs::Table*> tables;
    for (Configs::Table* table : Configs::AllTables())
        if (table->info.startup) tables.push_back(table);
    std::sort(tables.begin(), tables.end(),
              [](auto* a, auto* b) { return a->info.startup < b->info.startup; });
    return tables;
}

}  // namespace

ConfigMgr& ConfigMgr::GetInstance() {
    return engine::Engine::Part<ConfigMgr>();
}

void ConfigMgr::FromContent(const std::string& path, TextDone done, Failed failed) {
    const engine::Result<std::string> file = engine::ReadFile("content/" + path);
    if (!file) return failed("the file cannot be read");
    done(*file);
}

void ConfigMgr::FromPackage(const std::string& path, TextDone done, Failed failed) {
    // Unload() allows the file to be unloaded once `done` has been called. The file is not needed
    // after that, because `done` copies its contents into the table.
    AssetsManager::Unload(AssetsManager::LoadAsync(path, std::move(done), std::move(failed)));
}

void ConfigMgr::Init() {
    ++cycle_;
    // While `checking` is false, a loader that answers at once can't finish the loading too early:
    // after the first table, the counters would already agree at 1 and 1.
    checking = configInited = false;
    totalCount = curCount = 0;
    error.clear();
    for (Configs::Table* table : StartupTables())
        RequestLoadCsv(table->info.file,
                       [table](std::string_view text) { return table->Load(text); });
    onInit.Call();
    checking = true;
    // Needed when all loaders answered before returning, because their own calls of CheckFinish()
    // had no effect.
    CheckFinish();
}

void ConfigMgr::RequestLoadCsv(const std::string& file, LoadMethod loadMethod) {
    ++totalCount;
    const auto current = [this, life = GetLife(), cycle = cycle_] {
        // Tests the life first, because cycle_ is read through `this`, which must still exist.
        return !life.Ended() && cycle == cycle_;
    };
    const auto done = [this, current, file, loadMethod](const std::string& text) {
        if (!current()) return;
        if (text.empty()) return Fail(file + ": the file is empty");
        // After a failure, curCount stays below totalCount, so this cycle can't reach onFinish.
        if (const std::string problem = loadMethod(text); !problem.empty()) return Fail(problem);
        ++curCount;
        CheckFinish();
    };
    const auto failed = [this, current, file](const std::string& what) {
        if (current()) Fail(file + ": " + what);
    };
    loadText("AssetRaw/DataTable/" + file, done, failed);
}

void ConfigMgr::Fail(const std::string& what) {
    engine::Log::Error("Config", "{}", what);
    // Later errors are only logged, so onFail is sent for the first one until Init() clears
    // `error`.
    if (!error.empty()) return;
    error = what;
    onFail.Call();
}

void ConfigMgr::CheckFinish() {
    if (!checking || curCount != totalCount || configInited) return;
    // If a listener throws, the exception is logged, and the game starts anyway.
    engine::CallAndLogErrors("Config", "onFinish", [this] { onFinish.Call(); });
    configInited = true;
}

float ConfigMgr::GetSwipSensitivity() {
    if (!swipSensitivityCache_)
        swipSensitivityCache_ = engine::Preferences::GetFloat(Sensitivity, defaultSwipSensitivity);
    return *swipSensitivityCache_;
}

void ConfigMgr::SetSwipSensitivity(float value) {
    swipSensitivityCache_ = value;
    engine::Preferences::SetFloat(Sensitivity, value);
}

std::vector<const Configs::Robot*> ConfigMgr::GenTargetRankRobotList(
    int rank, const std::vector<int>& killBossList) {
    std::vector<const Configs::Robot*> bosses, plain, legendary;
    RobotManager::ForEach([&](const Configs::Robot* robot) {
        // The upper limit is excluded: with ScoreMin 100 and ScoreMax 200, rank 100 fits and rank
        // 200 does not.
        const bool fits = robot->ScoreMin <= rank && rank < robot->ScoreMax;
        // Legendary robots are collected whatever their score range is, because they are the last
        // resort for any rank.
        if (robot->RobotType == Configs::RobotType::Legendary)
            legendary.push_back(robot);
        else if (robot->RobotType != Configs::RobotType::Common || !fits)
            return;
        else if (robot->BossId <= 0)
            plain.push_back(robot);
        else if (std::count(killBossList.begin(), killBossList.end(), robot->BossId) == 0)
            bosses.push_back(robot);
    });
    if (bosses.empty() && plain.empty()) return legendary;
    std::vector<const Configs::Robot*>& found = bosses.empty() ? plain : bosses;
    std::stable_sort(found.begin(), found.end(),
                     [](auto* a, auto* b) { return a->ScoreMin < b->ScoreMin; });
    // `found` is a reference, so without std::move the list would be copied.
    return std::move(found);
}
