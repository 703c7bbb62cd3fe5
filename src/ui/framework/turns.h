// What presents itself to the player does so one at a time. Whoever is in the list in turns.cpp
// waits until nobody else is there; of several who wait, the list says who comes first. Panels of
// the list need do nothing for it: wherever they are opened, the view manager sees to it that they
// come in their turn, which lasts until they close. What is no panel asks for it:
//
//   const Turns::Turn turn = co_await Turns::Take(Turns::LastWords, WhileOpen());
#pragma once

#include <string_view>

#include "engine/tasks/task.h"

struct Turns {
    // Lasts as long as this is kept.
    using Turn = engine::Subscription;

    static constexpr std::string_view LastWords = "LastWords";    // of an opponent, on the map
    static constexpr std::string_view NewChapter = "NewChapter";  // is unlocked in the list
    static constexpr std::string_view ScoreBoard = "ScoreBoard";  // after a point
    static constexpr std::string_view ServeHint = "ServeHint";    // until the player has served
    static constexpr std::string_view Coaches = "Coaches";        // who act in a match

    static engine::Task<Turn> Take(std::string_view who, engine::Life life);
    // The present turn is not over yet, whoever has it: only what it brings the player may come.
    static Turn Linger();
    // Nobody is there, and nobody waits: for hints, which can come at any other time as well. With
    // the name of a guest only those count who come before him.
    static bool IsQuiet(std::string_view before = {});

    static bool IsListed(std::string_view who);
    // Goes with the next touch: what the player opens himself waits for nothing.
    static bool PassesBy(std::string_view who);
};
