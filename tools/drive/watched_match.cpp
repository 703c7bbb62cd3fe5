#include "drive/watched_match.h"

#include "assets/assets_manager.h"
#include "config/config_mgr.h"
#include "core/services.h"
#include "core/timers/timer_system.h"
#include "engine/tasks/background.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/random.h"
#include "engine/tasks/step.h"
#include "match/battle_manager.h"
#include "match/match_content.h"
#include "match/rally/game_logic.h"
#include "match_view/play/prepare_match.h"
#include "match_view/scene/rv_game_scene.h"

using engine::Clock;
using engine::SceneObject;

namespace {

// The services of the game that a match needs.
class MatchServices : public Services {
    std::span<const Service> Table() const override { return MatchTable; }

    static constexpr Service MatchTable[] = {
        {.name = "TimerSystem",
         .make = Make<&App::timerSystem>,
         .tick = Call<&App::timerSystem, &TimerSystem::Tick>},
        {.name = "BattleManager",
         .tick = [](App&) { BattleManager::GetInstance().OnFrame(Clock::DeltaTime()); },
         .step = [](App&) { BattleManager::GetInstance().OnPhysicsStep(Clock::FixedDeltaTime()); }},
        {.name = "AssetsManager", .tick = [](App&) { AssetsManager::Update(); }},
    };
};

void StartApp() {
    if (App::Instance) return;
    // Finishes background work within each frame, so that every run gives the same result.
    engine::FinishWorkEveryFrame(true);
    AssetsManager::InitApp();
    Services::Use(&engine::Engine::Part<MatchServices>());
    SceneObject::Create("App").AddComponent<App>().OnApplicationBasicInitComplete();
}

// Runs frames in which no game time passes, until the condition is true. Returns false if it is
// still false after 1000 frames.
bool WaitFor(const std::function<bool()>& condition) {
    for (int frame = 0; frame < 1000 && !condition(); ++frame) engine::Step(0);
    return condition();
}

}  // namespace

WatchedMatch::WatchedMatch() {
    StartApp();
    MatchRunner::Use(this);
}

WatchedMatch::~WatchedMatch() {
    MatchRunner::Use(nullptr);
}

std::string WatchedMatch::Start(int id, const std::string& map) {
    if (!ConfigMgr::GetInstance().configInited)
        if (std::string error = LoadContent(); !error.empty()) return error;
    if (!RVGameScene::GetInstance()) BuildMatchStage();
    autoPlayer_.emplace(seed, style);
    // Seeds the random numbers of the audience, so that each run looks the same.
    engine::Random::Seed(static_cast<std::uint64_t>(seed));
    engine::Task<std::string> prepared = PrepareMatch(*this, mode, id, map);
    if (!WaitFor([&] { return prepared.Done(); }))
        return "the scene or the characters of the match could not be loaded";
    if (std::string error = prepared.Result(); !error.empty()) return error;
    BattleManager& manager = BattleManager::GetInstance();
    // Uses the same seed as HeadlessMatch, so that the match takes the same course there.
    manager.Logic()->random = Fix64Random(std::int64_t{1000} * seed);
    manager.StartGame();
    return {};
}

bool WatchedMatch::IsOver() const {
    return !BattleManager::GetInstance().isInBattle;
}

void WatchedMatch::OnLogicFrame(const RVGameLogic& logic, int frame) {
    if (!isAutoPlayed || logic.IsInitState() || logic.IsPause()) return;
    if (const auto command = autoPlayer_->FinishSwipe(logic, frame))
        command->Apply(BattleManager::GetInstance());
}
