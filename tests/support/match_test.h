// Fixture for tests of a match's rules. Two actors with fixed attributes play without the game's
// tables, BattleManager or a view.
#pragma once

#include <gmock/gmock.h>

#include "core/events/event_dispatcher.h"
#include "match/rally/game_logic.h"
#include "support/engine_test.h"

class MatchTest : public EngineTest, public engine::Owner {
  protected:
    MatchTest() {
        tuning->Load("content");
        home.attribute[Configs::Attribute::AttributeStamina] = 100;
        away = home;
        home.id = 100;
        away.id = 7;
        away.robotBehaviors.resize(3);
    }

    // Starts a match. The home player serves first.
    RVGameLogic& Start(int victoryScore = 5) {
        logic.emplace(
            dispatcher, [this] { ++finished; }, tuning);
        logic->EnterGame(home, away, victoryScore);
        logic->StartGame();
        return *logic;
    }
    Actor& Home() { return *logic->actorMgr.GetHomeFieldActor(); }
    Actor& Away() { return *logic->actorMgr.GetAwayFieldActor(); }
    RVBadmintonLogic& Shuttle() { return logic->badmintonLogic; }

    // Simulates one frame. If a player hits the shuttle in this frame, the hit takes effect at
    // once, as in BattleManager.
    void Frame() {
        logic->Tick();
        if (!logic->hitInfo.IsEmpty()) logic->SyncGameInfo(logic->GenGameInfo());
    }
    void Frames(int count) {
        while (count-- > 0) Frame();
    }

    // Puts the shuttle into flight, as if the actor had just hit it.
    void Fly(const Actor& hitter, ShotType type, Fix64_3 from, Fix64_3 velocity) {
        HitInfo info;
        info.hitActorID = hitter.id;
        info.shotType = type;
        info.hitPoint = from;
        info.velocity = velocity;
        Shuttle().OnHit(info);
        logic->SetState(GameState::SINGLE_NORMAL);
    }

    std::shared_ptr<MatchTuning> tuning = std::make_shared<MatchTuning>();
    std::shared_ptr<EventDispatcher> dispatcher = std::make_shared<EventDispatcher>();
    ActorInfo home, away;
    std::optional<RVGameLogic> logic;
    int finished = 0;
};
