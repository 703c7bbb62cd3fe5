#include <benchmark/benchmark.h>

#include "drive/watched_match.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "engine/tasks/step.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/maps/map_loader.h"
#include "match_view/rings/shot_preview.h"
#include "match_view/scene/rv_game_scene.h"

// Measures one frame of a match. It must take less than 16.7 ms, so that the game reaches 60 frames
// per second. The benchmark ClearPixels is the baseline for drawing.
static void MatchFrame(benchmark::State& state, const char* map, bool isDrawn) {
    engine::Engine engine;
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    engine::Screen::SetSize(540, 960);
    WatchedMatch match;
    if (const std::string error = match.Start(1, map); !error.empty())
        return state.SkipWithError(error.c_str());
    for (auto _ : state) {
        engine::Step(1 / 60.0);
        if (isDrawn) benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
        if (match.IsOver()) {
            state.PauseTiming();
            if (!match.Start(1, map).empty()) state.SkipWithError("no second match");
            state.ResumeTiming();
        }
    }
}
BENCHMARK_CAPTURE(MatchFrame, not_drawn, "community_gym", false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MatchFrame, community_gym, "community_gym", true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MatchFrame, school_gym, "school_gym", true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MatchFrame, city_arena, "city_arena", true)->Unit(benchmark::kMillisecond);

// Measures one frame of a hall before the first serve: without spectators, or with the largest
// crowd, half of which cheers.
static void AudienceFrame(benchmark::State& state, bool isFull) {
    constexpr int LargestDistribution = 3;
    engine::Engine engine;
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    engine::Screen::SetSize(540, 960);
    WatchedMatch match;
    match.isAutoPlayed = false;
    if (const std::string error = match.Start(1, "city_arena"); !error.empty())
        return state.SkipWithError(error.c_str());
    const RVGameScene& scene = *RVGameScene::GetInstance();
    AudienceRegionalManager& crowd = *scene.audienceRegionalManager;
    crowd.ClearRegional();
    engine::Random::Seed(1);  // so that all runs have the same crowd
    if (isFull)
        crowd.InitRegional(*scene.GetMapLoader()->Cache().CurScene()->Roots().front(),
                           LargestDistribution, 1);
    for (int frame = 0; frame < 60; ++frame) engine::Step(1 / 60.0);
    for (const auto& region : crowd.Regionals())
        region->PlayAnimation(0.5f, "cheer01", {1000, 1.017f});
    for (auto _ : state) {
        engine::Step(1 / 60.0);
        benchmark::DoNotOptimize(engine::Screen::Draw().pixels.data());
    }
}
BENCHMARK_CAPTURE(AudienceFrame, empty, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AudienceFrame, full, true)->Unit(benchmark::kMillisecond);

// Measures how long it takes to predict where a shot will land. A match does this for each hit of
// the player, to show a ring at that place.
static void ShotPreview(benchmark::State& state, ShotType type, int speed, int angle) {
    engine::Engine engine;
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    WatchedMatch match;
    if (const std::string error = match.Start(1); !error.empty())
        return state.SkipWithError(error.c_str());
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    HitInfo hit;
    hit.shotType = type;
    hit.swipeTimeType = SwipeTimeType::Middle;
    hit.hitPoint = {0.0f, 1.5f, -5.0f};
    hit.speed = speed;
    hit.heightAngle = angle;
    hit.launchDirection = 90;
    hit.GenBaseVelocity();
    for (auto _ : state)
        benchmark::DoNotOptimize(
            PreviewShot(logic.gameData.baseConfig, hit, *logic.actorMgr.GetHomeFieldActor()));
}
BENCHMARK_CAPTURE(ShotPreview, clear, ShotType::Drop_Far, 20, 50)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShotPreview, smash, ShotType::Stand_Smash, 60, -8)->Unit(benchmark::kMillisecond);

static void ClearPixels(benchmark::State& state) {
    std::vector<std::uint32_t> pixels(540 * 960);
    for (auto _ : state) {
        std::fill(pixels.begin(), pixels.end(), 0xFF808080u);
        benchmark::DoNotOptimize(pixels.data());
    }
}
BENCHMARK(ClearPixels)->Unit(benchmark::kMillisecond);
