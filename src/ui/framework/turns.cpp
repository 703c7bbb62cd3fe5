#include "ui/framework/turns.h"

#include <algorithm>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/tasks/wait.h"
#include "ui/panels/growth.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

enum class Manner {
    AtOnce,    // the player may have opened it himself
    PassesBy,  // the same, and it goes with the next touch
    Waits      // a moment, for what comes first: the server may tell of that a little later
};

struct Guest {
    std::string_view name;
    Manner manner;
};

// The order in which those who wait together are seen.
const std::vector<Guest>& Guests() {
    using enum Manner;
    static const std::vector<Guest> guests = {
        // Before a match, and after a point.
        {UiBossShow::Info().name, Waits},
        {UiBossCome::Info().name, Waits},
        {UIKill::Info().name, Waits},
        {Turns::ScoreBoard, Waits},
        {UIGameDrink::Info().name, Waits},
        // What the player gets for what he has just done.
        {UIRewardAnimate::Info().name, PassesBy},
        {UIEquipObtain::Info().name, AtOnce},
        {UICoachGet::Info().name, AtOnce},
        {UIRewardList::Info().name, AtOnce},
        {UIRewardTitleList::Info().name, AtOnce},
        {UIPowerChangeTip::Info().name, PassesBy},
        {UIFuncUnlock::Info().name, Waits},
        // What there is to tell him.
        {Turns::LastWords, Waits},
        {UIStory::Info().name, Waits},
        {UIUnLockChapterShow::Info().name, AtOnce},
        {uisignin::Info().name, AtOnce},
        {UIFirstGiftPack::Info().name, AtOnce},
        // Before he serves.
        {UIIngamePopupTips::Info().name, Waits},
        {Turns::Coaches, Waits},
    };
    return guests;
}

std::vector<Guest>::const_iterator Find(std::string_view who) {
    return std::ranges::find(Guests(), who, &Guest::name);
}

struct State : engine::Subscription::Source {
    void Remove(std::uint64_t turn) override { turns.erase(turn); }
    std::uint64_t Add() { return *turns.insert(++last).first; }

    std::set<std::uint64_t> turns;  // more than one only while somebody lingers
    std::uint64_t last = 0;
    std::multiset<std::vector<Guest>::const_iterator> waiting;
};

std::shared_ptr<State> Now() {
    struct Part {
        std::shared_ptr<State> state = std::make_shared<State>();
    };
    return engine::Engine::Part<Part>().state;
}

// Leaves, however the wait ends.
struct Place {
    explicit Place(std::string_view who) : mine(state->waiting.insert(Find(who))) {}
    Place(const Place&) = delete;
    ~Place() { state->waiting.erase(mine); }

    const std::shared_ptr<State> state = Now();
    const std::multiset<std::vector<Guest>::const_iterator>::iterator mine;
};

}  // namespace

engine::Task<Turns::Turn> Turns::Take(std::string_view who, engine::Life life) {
    constexpr int Moment = 100;
    if (!IsListed(who))
        throw std::logic_error(std::string(who) + " has no turn: add it to turns.cpp");
    const Place place(who);
    const std::shared_ptr<State> state = place.state;
    const auto isNext = [&] {
        return state->turns.empty() && place.mine == state->waiting.begin();
    };
    do {
        co_await engine::WaitUntil(isNext, life);
        if ((*place.mine)->manner == Manner::Waits)
            co_await engine::Delay(Moment, engine::TimeKind::Unscaled, life);
        else
            co_await engine::NextFrame(life);
    } while (!isNext());
    co_return Turn(state, state->Add());
}

Turns::Turn Turns::Linger() {
    return {Now(), Now()->Add()};
}

bool Turns::IsQuiet() {
    return Now()->turns.empty() && Now()->waiting.empty();
}

bool Turns::IsListed(std::string_view who) {
    return Find(who) != Guests().end();
}

bool Turns::PassesBy(std::string_view who) {
    return IsListed(who) && Find(who)->manner == Manner::PassesBy;
}
