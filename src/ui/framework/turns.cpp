#include "ui/framework/turns.h"

#include <algorithm>
#include <map>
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
    Answer,    // to what the player has just done
    PassesBy,  // the same, and it goes with the next touch
    Window,    // he may have opened it himself, and gets answers in it
    News       // leaves the others a moment to come first: the server may tell of them a bit later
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
        {UiBossShow::Info().name, News},
        {UiBossCome::Info().name, News},
        {UIKill::Info().name, News},
        {Turns::ScoreBoard, News},
        {UIGameDrink::Info().name, News},
        // What the player gets for what he has just done.
        {UIRewardAnimate::Info().name, PassesBy},
        {UIEquipObtain::Info().name, Answer},
        {UICoachGet::Info().name, Answer},
        {UIRewardList::Info().name, Answer},
        {UIRewardTitleList::Info().name, Answer},
        {UIPowerChangeTip::Info().name, PassesBy},
        {UIFuncUnlock::Info().name, News},
        // What there is to tell him.
        {Turns::LastWords, News},
        {Turns::NewChapter, News},
        {UIUnLockChapterShow::Info().name, Answer},
        {UIFirstGiftPack::Info().name, Window},  // a story may have led to it
        {UIStory::Info().name, News},
        {uisignin::Info().name, Window},
        // Before he serves.
        {UIIngamePopupTips::Info().name, News},
        {Turns::Coaches, News},
    };
    return guests;
}

std::vector<Guest>::const_iterator Find(std::string_view who) {
    return std::ranges::find(Guests(), who, &Guest::name);
}

bool IsAnswer(Manner manner) {
    return manner == Manner::Answer || manner == Manner::PassesBy;
}

struct State : engine::Subscription::Source {
    void Remove(std::uint64_t turn) override { turns.erase(turn); }
    std::uint64_t Add(bool isAnswered) {
        turns[++last] = isAnswered;
        return last;
    }
    bool IsFreeFor(Manner manner) const {
        return std::ranges::all_of(
            turns, [=](const auto& turn) { return turn.second && IsAnswer(manner); });
    }

    std::map<std::uint64_t, bool> turns;  // whether answers may come meanwhile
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
    const Manner manner = (*place.mine)->manner;
    const auto isNext = [&] {
        return state->IsFreeFor(manner) && place.mine == state->waiting.begin();
    };
    do {
        co_await engine::WaitUntil(isNext, life);
        if (manner == Manner::News)
            co_await engine::Delay(Moment, engine::TimeKind::Unscaled, life);
        else
            co_await engine::NextFrame(life);
    } while (!isNext());
    co_return Turn(state, state->Add(manner == Manner::Window));
}

Turns::Turn Turns::Linger() {
    return {Now(), Now()->Add(true)};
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
