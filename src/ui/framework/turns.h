// Shows panels, hints and animations one after another, so that they do not cover each other. The
// list in turns.cpp contains those that wait for each other, in the order in which they appear.
//
// Stories, banners and other notices belong to the page of the lobby on which they were requested.
// If the player leaves this page before it is their turn, they wait until the player is back there
// or on the home page.
//
// Listed panels wait by themselves: Open() shows the panel when it is its turn, and the turn ends
// when the panel closes. Other code has to wait for its turn:
//
//   const Turns::Turn turn = co_await Turns::Take(Turns::OpponentSpeech, WhileOpen());
#pragma once

#include <functional>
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

    // Waits for the turn of an entry. It does not begin before `isReady` returns true, so that a
    // panel can load its view in the meantime.
    static engine::Task<Turn> Take(std::string_view entry, engine::Life life,
                                   std::function<bool()> isReady = nullptr);
    // Makes other panels, hints and animations wait until the returned object is destroyed. Only
    // responses to the player's actions, such as rewards, can still appear (see Kind in turns.cpp).
    static Turn HoldNotices();
    // Makes only the banners of coaches wait. The guide of a level uses it, because its hints
    // appear in the middle of a rally.
    static Turn HoldCoachBanners();
    // Call this when the player has requested something that may open a panel, such as a page that
    // has to load or a request to the server. Until the returned object is destroyed, notices of
    // the current page and guides wait. Otherwise they could open together with the panel. Does not
    // affect matches.
    static Turn ExpectPanel();
    // Returns whether no panel, hint or animation of the list is shown or waiting, and no panel is
    // expected. If `before` is set, only checks the entries that precede `before` in the list.
    // Entries that belong to another page don't count. The entry `ignored` counts only while it
    // waits, not while it is shown.
    static bool IsIdle(std::string_view before = {}, std::string_view ignored = {});
    // Returns whether the entry can appear now, because it does not have to wait for anything that
    // is shown or waiting.
    static bool IsFreeFor(std::string_view entry);

    // Returns whether a panel will probably open in the next frames: a panel that the player has
    // requested, or the response to their last action.
    static bool IsPanelComing();

    static bool IsListed(std::string_view entry);
    // Returns whether the entry is waiting for its turn on the current page.
    static bool IsWaiting(std::string_view entry);
    // Returns whether the entry is waiting for its turn and belongs to this page, even if something
    // is in front of the page.
    static bool IsWaitingFor(int page, std::string_view entry);
    // Returns whether the panel closes when the player touches the screen.
    static bool ClosesOnTouch(std::string_view entry);
};
