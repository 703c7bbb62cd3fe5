// Prepares everything that a match needs before it starts: the map, both players and their views.
#pragma once

#include <string>

#include "engine/tasks/task.h"
#include "match/modes/match_mode.h"

class MatchPresenter;
struct ActorInfo;

// Creates the cameras, and starts to load the RVGameScene: the shuttle, the effects and the other
// objects that all matches share. Called for the application's first scene.
void BuildMatchStage();
// Loads the RVGameScene, unless that is already done. Returns false if this fails.
engine::Task<bool> LoadMatchView();

// Prepares a match and waits until everything can be shown. Then call BattleManager::StartGame().
// The tables must be loaded before. Returns what went wrong, or an empty string. If `map` is not
// empty, it replaces the match's own map.
engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchPlan plan, ActorInfo rival,
                                       std::string map = {});
// Prepares the match with this mode and id, for example story level 5. The tables define the
// opponent.
engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchMode mode, int id,
                                       std::string map = {});
