/*
 * Drives the BattleManager singleton in a plain loop and listens to it at the same time. Play()
 * prepares the match and advances the physics until the battle ends or the frame limit is reached.
 * Meanwhile OnLogicFrame() feeds in the commands of the script or the AutoPlayer, and OnFinish()
 * copies the results out.
 */
#include "match/headless/headless_match.h"

#include "core/app.h"
#include "engine/tasks/step.h"
#include "match/rally/game_logic.h"

HeadlessMatch::HeadlessMatch() {
    if (!App::Instance) engine::SceneObject::Create("App").AddComponent<App>();
    BattleManager::GetInstance().SetListener(this);
}

HeadlessMatch::~HeadlessMatch() {
    // The singleton outlives this object and must not keep a pointer to it.
    BattleManager::GetInstance().SetListener(nullptr);
}

bool HeadlessMatch::Play() {
    BattleManager& manager = BattleManager::GetInstance();
    manager.myInfo = player;
    manager.rivalInfo = robot;
    if (!manager.PreloadGame(victoryScore)) return false;
    // A new player for each match, so that repeated calls with one seed make the same swipes.
    autoPlayer_ = AutoPlayer(seed);
    nextCommand_ = 0;
    played.clear();
    hash = {};

    manager.StartGame();
    while (manager.isInBattle && manager.serverFrame < mostFrames) {
        manager.OnPhysicsStep(physicsStep);
    }
    engine::Step(0);  // lets go of the players
    return !manager.isInBattle;
}

void HeadlessMatch::OnLogicFrame(const RVGameLogic& logic, int frame) {
    // Hashes the state before the commands of this frame change it.
    if (withHash) AddState(logic);
    if (script) {
        const std::vector<MatchCommand>& commands = script->commands;
        // Several commands may share a frame, and those of earlier frames are caught up on. This
        // needs a script sorted by frame.
        while (nextCommand_ < commands.size() && commands[nextCommand_].frame <= frame)
            commands[nextCommand_++].Apply(BattleManager::GetInstance());
    } else if (const auto command = autoPlayer_.Think(logic, frame)) {
        played.push_back(*command);
        command->Apply(BattleManager::GetInstance());
    }
}

void HeadlessMatch::OnFinish(const RVGameLogic& logic) {
    if (withHash) AddState(logic);
    frames = logic.gameFrame;
    result = logic.statisticsMgr;
    isHomeWin = logic.statisticsMgr.isHomeWin;
    const Actor& me = *logic.actorMgr.GetHomeFieldActor();
    // The lower limit of 1 prevents a division by zero.
    leftHp = static_cast<float>(me.GetHP() / Fix64::Max(me.GetMaxHP(), 1));
}

void HeadlessMatch::AddState(const RVGameLogic& logic) {
    hash.Add(logic.GenGameInfo());
    hash.Add(logic.gameFrame);
    // With the seed included, one random draw more or less changes the hash even while the visible
    // state is still equal.
    hash.Add(logic.random.GetSeed());
    hash.Add(logic.badmintonLogic.lastHitInfo);
    hash.Add(logic.badmintonLogic.predictionPoints);
    for (const auto& actor : logic.actorMgr.actorMap) hash.Add(actor->hitMgr.waitToHit);
}
