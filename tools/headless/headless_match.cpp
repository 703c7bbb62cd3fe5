/*
 * Drives the shared BattleManager through one match and takes the place of the screen and the
 * server. SetMatch() fills in the plan and both players and must succeed before Play(), which
 * seeds the random numbers and steps the physics until the match ends or maxFrames is reached.
 * During these steps the match calls back: OnLogicFrame() hands in the player's commands,
 * OnFinish() and ReportResult() keep the outcome. The view and the runner are global, so use one
 * HeadlessMatch at a time.
 */
#include "headless/headless_match.h"

#include "core/app.h"
#include "engine/tasks/random.h"
#include "engine/tasks/step.h"
#include "match/match_content.h"
#include "match/rally/game_logic.h"

HeadlessMatch::HeadlessMatch() {
    if (!App::Instance) engine::SceneObject::Create("App").AddComponent<App>();
    BattleManager::GetInstance().ReleaseMatches();
    MatchView::Use(this);
    MatchRunner::Use(this);
}

HeadlessMatch::~HeadlessMatch() {
    BattleManager::GetInstance().ReleaseMatches();
    // Both hold a pointer to this object, which must not outlive it.
    MatchView::Use(nullptr);
    MatchRunner::Use(nullptr);
}

bool HeadlessMatch::SetMatch(MatchMode mode, int id, int playerId) {
    const std::optional<MatchPlan> found = PlanMatch(mode, id);
    if (!found) return false;
    plan = *found;
    robot = MakeOpponent(plan);
    player = MakePlayer(playerId);
    return true;
}

// The script stays set, so later calls of Play() replay it too until the caller resets it.
bool HeadlessMatch::SetMatch(const MatchScript& recording) {
    script = recording;
    seed = recording.seed;
    withHash = true;
    return SetMatch(recording.mode, recording.id, recording.player);
}

bool HeadlessMatch::Play() {
    BattleManager& manager = BattleManager::GetInstance();
    manager.myInfo = player;
    manager.rivalInfo = robot;
    if (!manager.PreloadGame(plan)) return false;
    // Style and habits are copied here, so changes during a match only count for the next one.
    autoPlayer_ = AutoPlayer(seed, style, habits);
    // The match and autoPlayer_ need different seeds. Otherwise, both would draw the same numbers.
    manager.Logic()->random = Fix64Random(std::int64_t{1000} * seed);
    engine::Random::Seed(static_cast<std::uint64_t>(seed));
    nextCommand_ = 0;
    played.clear();
    hash = {};

    manager.StartGame();
    while (manager.isInBattle && manager.serverFrame < maxFrames)
        manager.OnPhysicsStep(physicsStep);
    engine::Step(0);  // ends the frame, which destroys the actors of the match
    return !manager.isInBattle;
}

std::string HeadlessMatch::Failure() const {
    return fmt::format("{} {} against robot {} with seed {} does not start or does not end",
                       NameOf(plan.mode), plan.id, plan.robotId, seed);
}

std::string HeadlessMatch::CheckHash() const {
    if (!script || script->hash == 0 || script->hash == hash.Value()) return "";
    return fmt::format("the match ended in the hash {:016x}, but {:016x} was recorded",
                       hash.Value(), script->hash);
}

void HeadlessMatch::OnLogicFrame(const RVGameLogic& logic, int frame) {
    if (logic.IsInitState()) return;  // the match ended earlier in this physics step
    // The state is hashed before this frame's commands are applied. Recorded hashes depend on that
    // order.
    if (withHash) AddState(logic);
    const auto play = [this](const MatchCommand& command) {
        played.push_back(command);
        command.Apply(BattleManager::GetInstance());
    };
    if (!script) {
        if (const auto command = autoPlayer_.FinishSwipe(logic, frame)) play(*command);
        return;
    }
    const std::vector<MatchCommand>& commands = script->commands;
    // Plays what is due or overdue. With commands at 60, 60 and 200, frame 60 plays two of them
    // and nextCommand_ then stays at 2 until frame 200.
    while (nextCommand_ < commands.size() && commands[nextCommand_].frame <= frame)
        play(commands[nextCommand_++]);
}

void HeadlessMatch::OnFinish(const RVGameLogic& logic) {
    if (withHash) AddState(logic);
    frames = logic.gameFrame;
    result = logic.statisticsMgr;
    isHomeWin = logic.statisticsMgr.isHomeWin;
}

void HeadlessMatch::ReportResult(const MatchReport& result, std::function<void()> answered) {
    report = result;
    // Nobody has to be waited for, so the match gets its answer at once.
    answered();
}

// The order counts: adding, removing or moving a value here makes the hashes in existing
// recordings differ.
void HeadlessMatch::AddState(const RVGameLogic& logic) {
    hash.Add(logic.GenGameInfo());
    hash.Add(logic.gameFrame);
    hash.Add(logic.random.GetSeed());
    hash.Add(logic.badmintonLogic.lastHitInfo);
    hash.Add(logic.badmintonLogic.predictionPoints);
    for (const auto& actor : logic.actorMgr.actorMap) hash.Add(actor->hitMgr.waitToHit);
}
