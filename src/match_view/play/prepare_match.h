// Prepares everything that a match needs before it starts: the map, both players and their views.
#pragma once

#include <string>

#include "engine/tasks/task.h"
#include "match/modes/match_mode.h"

class MatchPresenter;
struct ActorInfo;

// Creates the cameras, and the view that all matches share. Called for the first scene.
void BuildMatchStage();
// Loads that view if it does not exist yet. Returns whether it exists.
engine::Task<bool> LoadMatchView();

// Prepares a match and waits until everything can be shown. Then call BattleManager::StartGame().
// The tables must be loaded before. Returns what went wrong, or an empty string. If `map` is not
// empty, it replaces the match's own map.
engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchPlan plan, ActorInfo rival,
                                       std::string map = {});
// The same, with the opponent from the tables.
engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchMode mode, int id,
                                       std::string map = {});
