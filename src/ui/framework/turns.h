// Shows panels, hints and animations one at a time. The list in turns.cpp names those that wait for
// each other, in the order in which they appear. Panels need no code for it: Open() waits for the
// panel's turn, which lasts until the panel closes. Everything else has to ask for a turn:
//
//   const Turns::Turn turn = co_await Turns::Take(Turns::LastWords, WhileOpen());
#pragma once

#include <string_view>

#include "engine/tasks/task.h"

struct Turns {
    // The turn lasts until this is destroyed.
    using Turn = engine::Subscription;

    static constexpr std::string_view LastWords = "LastWords";    // of a beaten opponent
    static constexpr std::string_view NewChapter = "NewChapter";  // in the chapter list
    static constexpr std::string_view ScoreBoard = "ScoreBoard";  // after a point
    static constexpr std::string_view ServeHint = "ServeHint";    // until the player has served
    static constexpr std::string_view Coaches = "Coaches";  // coaches who use a skill in a match

    static engine::Task<Turn> Take(std::string_view who, engine::Life life);
    // Returns a turn that starts at once. Until it ends, only answers to the player appear (see
    // Manner in turns.cpp).
    static Turn Linger();
    // Returns whether nothing is shown or waiting. With a name, only entries before it in the list
    // count.
    static bool IsQuiet(std::string_view before = {});

    static bool IsListed(std::string_view who);
    // Returns whether the panel closes at the next press on the screen.
    static bool PassesBy(std::string_view who);
};
