// Creates and updates the two actors of a match. Methods that call both actors call the home actor
// first.
#pragma once

#include <memory>
#include <vector>

#include "match/actors/actor.h"

class ActorMgr {
  public:
    explicit ActorMgr(RVGameLogic& gameLogic) : gameLogic_(gameLogic) {}

    // Holds the home actor before the away actor, the order in which OnStartGame() adds them.
    // After OnAllFinish() it is empty, and GetActor() returns null.
    std::vector<std::shared_ptr<Actor>> actorMap;

    // Removes the actors of the previous match first, so the caller need not call OnAllFinish()
    // between two matches.
    void OnStartGame(const ActorInfo& home, const ActorInfo& away);
    void OnAllFinish();

    void UpdateFrame();
    void OnReady();
    void OnSingleGameStart();
    void OnServed() { OnSingleGameStart(); }
    void OnSingleFinish();
    void OnFinish();
    void ClearActorsWaitHit();

    Actor* GetActor(std::int64_t id) const;
    Actor* GetActor(bool isHomeCourt) const;
    Actor* GetHomeFieldActor() const { return GetActor(true); }
    Actor* GetAwayFieldActor() const { return GetActor(false); }
    // Also returns false if no actor has this ID.
    bool IsHomeField(std::int64_t id) const;

  private:
    template <class... Args>
    void Each(void (Actor::*method)(Args...), Args... args);
    Actor& AddActor(bool isHomeCourt, std::int64_t id, const ActorInfo& info);

    RVGameLogic& gameLogic_;
};
