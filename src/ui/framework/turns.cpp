#include "ui/framework/turns.h"

#include <algorithm>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/tasks/wait.h"
#include "engine/ui/input.h"
#include "ui/panels/growth.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

enum class Manner {
    Answer,    // rewards and the like, for what the player has just done
    PassesBy,  // an answer that closes at the next press on the screen
    Window,    // lets answers appear after the first touch
    News,
    Hint  // lets entries before it in the list appear while it is shown
};

struct Guest {
    std::string_view name;
    Manner manner;
};

// The order in which waiting entries appear.
const std::vector<Guest>& Guests() {
    using enum Manner;
    static const std::vector<Guest> guests = {
        // Before a match and after a point.
        {UiBossShow::Info().name, News},
        {UiBossCome::Info().name, News},
        {UIKill::Info().name, News},
        {Turns::ScoreBoard, News},
        {UIGameDrink::Info().name, News},
        // Rewards for what the player has just done.
        {UIUnLockChapterShow::Info().name, Answer},  // the lock of the chapter has just opened
        {UIRewardAnimate::Info().name, PassesBy},
        {UIEquipObtain::Info().name, Answer},
        {UICoachGet::Info().name, Answer},
        {UIRewardList::Info().name, Answer},
        {UIRewardTitleList::Info().name, Answer},
        {UIPowerChangeTip::Info().name, PassesBy},
        {UIFuncUnlock::Info().name, News},
        // News in the lobby.
        {Turns::LastWords, Window},
        {UIFirstGiftPack::Info().name, Window},  // can be opened by a story
        {UIStory::Info().name, News},
        {Turns::NewChapter, News},
        {uisignin::Info().name, Window},
        // Before the player serves.
        {UIIngamePopupTips::Info().name, News},
        // During a rally. The match is paused during all entries above, but not from here on.
        {UIInGameTalk::Info().name, Answer},
        {Turns::ServeHint, Hint},
        {Turns::Coaches, News},
    };
    return guests;
}

using Rank = std::vector<Guest>::const_iterator;

Rank Find(std::string_view who) {
    return std::ranges::find(Guests(), who, &Guest::name);
}

bool IsAnswer(Manner manner) {
    return manner == Manner::Answer || manner == Manner::PassesBy;
}

struct State : engine::Subscription::Source {
    void Remove(std::uint64_t turn) override { turns.erase(turn); }
    std::uint64_t Add(Rank who, bool isAnswered) {
        turns[++last] = {who, isAnswered, {}};
        return last;
    }
    bool IsFreeFor(Rank guest) const {
        return std::ranges::all_of(turns, [=](const auto& turn) {
            const Held& held = turn.second;
            return (held.isAnswered && IsAnswer(guest->manner)) ||
                   (held.who->manner == Manner::Hint && guest < held.who);
        });
    }

    struct Held {
        Rank who;
        bool isAnswered;  // answers may appear during this turn
        engine::Subscription touch;
    };
    std::map<std::uint64_t, Held> turns;
    std::uint64_t last = 0;
    std::multiset<Rank> waiting;
};

std::shared_ptr<State> Now() {
    struct Part {
        std::shared_ptr<State> state = std::make_shared<State>();
    };
    return engine::Engine::Part<Part>().state;
}

// Removes the entry from the waiting ones when the wait ends or is cancelled.
struct Place {
    explicit Place(std::string_view who) : mine(state->waiting.insert(Find(who))) {}
    Place(const Place&) = delete;
    ~Place() { state->waiting.erase(mine); }

    const std::shared_ptr<State> state = Now();
    const std::multiset<Rank>::iterator mine;
};

}  // namespace

engine::Task<Turns::Turn> Turns::Take(std::string_view who, engine::Life life) {
    constexpr int Moment = 100;
    if (!IsListed(who))
        throw std::logic_error(std::string(who) + " has no turn: add it to turns.cpp");
    const Place place(who);
    const std::shared_ptr<State> state = place.state;
    const Manner manner = (*place.mine)->manner;
    const auto isNext = [&] {
        return state->IsFreeFor(*place.mine) && place.mine == state->waiting.begin();
    };
    do {
        co_await engine::WaitUntil(isNext, life);
        if (IsAnswer(manner))
            co_await engine::NextFrame(life);
        else
            co_await engine::Delay(Moment, engine::TimeKind::Unscaled, life);
    } while (!isNext());
    const std::uint64_t turn = state->Add(*place.mine, false);
    if (manner == Manner::Window)
        state->turns[turn].touch = engine::Input::Events().Add(
            [&isAnswered = state->turns[turn].isAnswered](const engine::WindowEvent& event) {
                isAnswered = isAnswered || event.kind == engine::WindowEvent::Kind::Up;
            });
    co_return Turn(state, turn);
}

Turns::Turn Turns::Linger() {
    return {Now(), Now()->Add(Guests().begin(), true)};
}

bool Turns::IsQuiet(std::string_view before) {
    const auto isLater = [end = Find(before)](Rank who) { return who >= end; };
    const auto isLaterTurn = [=](const auto& turn) { return isLater(turn.second.who); };
    return std::ranges::all_of(Now()->turns, isLaterTurn) &&
           std::ranges::all_of(Now()->waiting, isLater);
}

bool Turns::IsListed(std::string_view who) {
    return Find(who) != Guests().end();
}

bool Turns::PassesBy(std::string_view who) {
    return IsListed(who) && Find(who)->manner == Manner::PassesBy;
}
