#include "ui/framework/turns.h"

#include <algorithm>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/utils/input_utils.h"
#include "engine/engine.h"
#include "engine/tasks/wait.h"
#include "engine/ui/input.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/growth.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

// The kind of an entry in the list below. An entry is a panel, a hint or an animation. Its kind
// decides what may appear while the entry is shown, and how long the entry waits.
enum class Kind {
    Response,       // shows the result of the player's last action, such as a reward
    ShortResponse,  // like Response, but closes when the player touches the screen
    Window,         // when the player has touched it, responses can appear in front of it
    Notice,         // all others, such as stories and banners
    Hint            // while a hint is shown, entries above it in the list can appear
};

struct Entry {
    std::string_view name;
    Kind kind;
};

constexpr std::string_view LevelGuide = "LevelGuide";  // see Turns::HoldCoachBanners()

// Panels, hints and animations that wait for each other, in the order in which they appear.
const std::vector<Entry>& Entries() {
    using enum Kind;
    static const std::vector<Entry> entries = {
        // These entries appear before a match and after a point.
        {UiBossShow::Info().name, Notice},
        {UiBossCome::Info().name, Notice},
        {UIKill::Info().name, Notice},
        {Turns::ScoreBoard, Notice},
        {UIGameDrink::Info().name, Notice},
        // These entries show the result of what the player has just done.
        {UIUnLockChapterShow::Info().name, Response},
        {UIRewardAnimate::Info().name, ShortResponse},
        {UIEquipObtain::Info().name, Response},
        {UICoachStarUpSucceed::Info().name, Response},
        {UICoachGet::Info().name, Response},
        {UIRewardList::Info().name, Response},
        {UIRewardTitleList::Info().name, Response},
        {UIPowerChangeTip::Info().name, ShortResponse},
        {UIFuncUnlock::Info().name, Notice},
        // These entries appear in the lobby.
        // This entry is above UIStory, because a story can open this panel. It is also above the
        // opponent's comment: otherwise, it would cover the advice after a defeat.
        {UIFirstGiftPack::Info().name, Window},
        {Turns::OpponentSpeech, Window},
        {UIStory::Info().name, Notice},
        {Turns::NewChapter, Notice},
        {uisignin::Info().name, Window},
        {UIPresidentChallenge::Info().name, Window},
        // This entry appears before the player serves.
        {UIIngamePopupTips::Info().name, Notice},
        // These entries appear during a rally and do not pause the match. All entries above this
        // line pause it, except the score: players can serve while it is shown.
        {UIInGameTalk::Info().name, Response},
        {Turns::ServeHint, Hint},
        {LevelGuide, Hint},
        {Turns::CoachSkills, Notice},
    };
    return entries;
}

using EntryRef = std::vector<Entry>::const_iterator;

EntryRef Find(std::string_view entry) {
    return std::ranges::find(Entries(), entry, &Entry::name);
}

bool IsResponse(Kind kind) {
    return kind == Kind::Response || kind == Kind::ShortResponse;
}

// Returns whether this view was opened last. Messages and effects, which do not cover a page, are
// ignored.
bool IsInFront(int uid) {
    constexpr int FirstMessage = 190;  // the lowest order of these views, see Panel.prefab
    const auto& opens = UIMgr::Opens();
    for (auto view = opens.rbegin(); view != opens.rend(); ++view)
        if (*view && (*view)->m_Order < FirstMessage) return (*view)->m_Uid == uid;
    return false;
}

// An entry that waits for its turn.
struct Waiting {
    EntryRef entry;
    int page;  // the uid of the page to which the entry belongs; 0: it can appear anywhere

    // Returns whether the player is on this page or on the home page, and nothing is in front.
    bool IsHere() const { return page == 0 || IsInFront(page) || IsInFront(UIMain::Uid); }
    bool operator<(const Waiting& other) const { return entry < other.entry; }
};

struct TurnState : engine::Subscription::Source {
    void Remove(std::uint64_t turn) override { turns.erase(turn); }
    std::uint64_t Add(EntryRef entry, bool allowsResponses) {
        turns[++last] = {entry, allowsResponses, {}};
        return last;
    }
    bool IsFreeFor(EntryRef entry) const {
        return std::ranges::all_of(turns, [=](const auto& turn) {
            const ActiveTurn& activeTurn = turn.second;
            return (activeTurn.allowsResponses && IsResponse(entry->kind)) ||
                   (activeTurn.entry->kind == Kind::Hint && entry < activeTurn.entry);
        });
    }
    bool IsFirst(const Waiting& other) const {
        return &*std::ranges::find_if(waiting, &Waiting::IsHere) == &other;
    }

    struct ActiveTurn {
        EntryRef entry;
        // Responses to the player's actions can appear in front of this entry.
        bool allowsResponses;
        engine::Subscription touchListener;
    };
    std::map<std::uint64_t, ActiveTurn> turns;
    std::uint64_t last = 0;
    std::multiset<Waiting> waiting;
};

// Counts the panels that the player has requested and that are not open yet.
struct ExpectedPanels : engine::Subscription::Source {
    void Remove(std::uint64_t) override { --count; }
    int count = 0;
};

template <class Source>
std::shared_ptr<Source> Shared() {
    struct Part {
        std::shared_ptr<Source> source = std::make_shared<Source>();
    };
    return engine::Engine::Part<Part>().source;
}
std::shared_ptr<TurnState> State() {
    return Shared<TurnState>();
}

// Adds an entry to the list of waiting entries. The destructor removes it, also if the wait is
// cancelled.
struct WaitingEntry {
    explicit WaitingEntry(EntryRef entry)
        : position(
              state->waiting.insert({entry, IsResponse(entry->kind) ? 0 : UIMgr::CurrentPage()})) {}
    WaitingEntry(const WaitingEntry&) = delete;
    ~WaitingEntry() { state->waiting.erase(position); }

    const std::shared_ptr<TurnState> state = State();
    const std::multiset<Waiting>::iterator position;
};

}  // namespace

engine::Task<Turns::Turn> Turns::Take(std::string_view entry, engine::Life life,
                                      std::function<bool()> isReady) {
    constexpr int Pause = 100;  // in milliseconds, before the next entry appears
    if (!IsListed(entry))
        throw std::logic_error(std::string(entry) +
                               " is not in the list of turns.cpp: add it there");
    const WaitingEntry waitingEntry(Find(entry));
    const Waiting& self = *waitingEntry.position;
    const std::shared_ptr<TurnState> state = waitingEntry.state;
    const Kind kind = self.entry->kind;
    const auto isNext = [&] {
        return state->IsFreeFor(self.entry) && self.IsHere() && state->IsFirst(self) &&
               (self.page == 0 || Shared<ExpectedPanels>()->count == 0);
    };
    do {
        co_await engine::WaitUntil(isNext, life);
        // The player must not press another button of the page until the response is visible.
        // Short responses don't cover the buttons, and the touch that closes one also presses the
        // button below it.
        const engine::Subscription block = kind == Kind::Response && UIMgr::CurrentPage() != 0
                                               ? InputUtils::Block()
                                               : engine::Subscription();
        if (IsResponse(kind))
            co_await engine::NextFrame(life);
        else
            co_await engine::Delay(Pause, engine::TimeKind::Unscaled, life);
        if (isReady) co_await engine::WaitUntil(isReady, life);
    } while (!isNext());
    const std::uint64_t turn = state->Add(self.entry, false);
    if (kind == Kind::Window)
        state->turns[turn].touchListener =
            engine::Input::Events().Add([&allowsResponses = state->turns[turn].allowsResponses](
                                            const engine::WindowEvent& event) {
                allowsResponses = allowsResponses || event.kind == engine::WindowEvent::Kind::Up;
            });
    co_return Turn(state, turn);
}

Turns::Turn Turns::HoldNotices() {
    return {State(), State()->Add(Entries().begin(), true)};
}

Turns::Turn Turns::HoldCoachBanners() {
    return {State(), State()->Add(Find(LevelGuide), false)};
}

Turns::Turn Turns::ExpectPanel() {
    const auto expected = Shared<ExpectedPanels>();
    ++expected->count;
    return {expected, 0};
}

bool Turns::IsIdle(std::string_view before, std::string_view ignored) {
    const auto isLater = [end = Find(before)](EntryRef entry) { return entry >= end; };
    const auto isLaterTurn = [=](const auto& turn) {
        return isLater(turn.second.entry) || turn.second.entry->name == ignored;
    };
    const auto isLaterOrElsewhere = [=](const Waiting& other) {
        return isLater(other.entry) || !other.IsHere();
    };
    return std::ranges::all_of(State()->turns, isLaterTurn) &&
           std::ranges::all_of(State()->waiting, isLaterOrElsewhere) &&
           (!before.empty() || Shared<ExpectedPanels>()->count == 0);
}

bool Turns::IsFreeFor(std::string_view entry) {
    return State()->IsFreeFor(Find(entry)) && IsIdle(entry);
}

bool Turns::IsPanelComing() {
    const TurnState& state = *State();
    const auto isNext = [&](const Waiting& other) {
        return IsResponse(other.entry->kind) && state.IsFreeFor(other.entry);
    };
    return Shared<ExpectedPanels>()->count > 0 || std::ranges::any_of(state.waiting, isNext);
}

bool Turns::IsListed(std::string_view entry) {
    return Find(entry) != Entries().end();
}

bool Turns::IsWaiting(std::string_view entry) {
    return std::ranges::any_of(State()->waiting, [entry](const Waiting& other) {
        return other.entry->name == entry && other.IsHere();
    });
}

bool Turns::IsWaitingFor(int page, std::string_view entry) {
    return std::ranges::any_of(State()->waiting, [=](const Waiting& other) {
        return other.entry->name == entry && other.page == page;
    });
}

bool Turns::ClosesOnTouch(std::string_view entry) {
    return IsListed(entry) && Find(entry)->kind == Kind::ShortResponse;
}
