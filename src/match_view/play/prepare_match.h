// Whatever a match needs before it begins: its place, both players, and their pictures.
#pragma once

#include <string>

#include "engine/tasks/task.h"
#include "match/modes/match_mode.h"

class MatchPresenter;
struct ActorInfo;

// What the first scene has for matches: the cameras, and the view that all of them share.
void BuildMatchStage();
// Whether that view is there; if it could not be loaded, it is tried again.
engine::Task<bool> LoadMatchView();

// Waits until everything is there to be seen; then BattleManager::StartGame begins. The tables are
// loaded by then. Yields what went wrong, or nothing. A map of another name replaces the match's
// own.
engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchPlan plan, ActorInfo rival,
                                       std::string map = {});
// The opponent that the tables have for it.
engine::Task<std::string> PrepareMatch(MatchPresenter& presenter, MatchMode mode, int id,
                                       std::string map = {});
