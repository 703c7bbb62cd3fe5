// The views of the players in a match, one for each actor of the simulation.
#pragma once

#include <map>
#include <memory>

#include "engine/tasks/life.h"

class ActorView;
class RVGameView;
struct FinishState;

class ActorViewMgr {
  public:
    explicit ActorViewMgr(RVGameView& gameView);
    ~ActorViewMgr();

    void UpdateTime(float deltaTime);
    void FinishRuns(float deltaTime);  // called after the last point instead of UpdateTime()
    void OnSingleFinish(const FinishState& finishState);
    void OnAllFinish(bool isInRally);

    // Returns the view of the actor with this id, or null if the match has no such actor.
    ActorView* TryGetView(std::int64_t actorId) const;
    ActorView* GetHomeView() const { return GetOpponentView(false); }
    ActorView* GetAwayView() const { return GetOpponentView(true); }
    ActorView* GetOpponentView(bool isHomeCourt) const;

  private:
    RVGameView& gameView_;
    std::map<std::int64_t, std::unique_ptr<ActorView>> actorViewMap_;
};
