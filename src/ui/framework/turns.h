// Shows panels, hints and animations one after another, so that they do not cover each other. The
// list in turns.cpp contains those that wait for each other, in the order in which they appear.
//
// Listed panels wait by themselves: Open() shows the panel when it is its turn, and the turn ends
// when the panel closes. Other code has to wait for its turn:
//
//   const Turns::Turn turn = co_await Turns::Take(Turns::OpponentSpeech, WhileOpen());
#pragma once

#include <string_view>

#include "engine/tasks/task.h"

struct Turns {
    // While this object exists, other panels, hints and animations wait.
    using Turn = engine::Subscription;

    // Entries of the list that are no panels: the opponent's comment after a match, the animation
    // of a new chapter, the score after a point, the hint that shows how to serve, and the banners
    // of coaches who use a skill.
    static constexpr std::string_view OpponentSpeech = "OpponentSpeech";
    static constexpr std::string_view NewChapter = "NewChapter";
    static constexpr std::string_view ScoreBoard = "ScoreBoard";
    static constexpr std::string_view ServeHint = "ServeHint";
    static constexpr std::string_view CoachSkills = "CoachSkills";

    static engine::Task<Turn> Take(std::string_view entry, engine::Life life);
    // Makes other panels, hints and animations wait until the returned object is destroyed. Only
    // responses to the player's actions, such as rewards, can still appear (see Kind in turns.cpp).
    static Turn HoldNotices();
    // Returns whether no panel, hint or animation of the list is shown or waiting. If `before` is
    // set, only checks the entries that precede `before` in the list.
    static bool IsIdle(std::string_view before = {});

    static bool IsListed(std::string_view entry);
    static bool IsWaiting(std::string_view entry);
    // Returns whether the panel closes when the player touches the screen.
    static bool ClosesOnTouch(std::string_view entry);
};
