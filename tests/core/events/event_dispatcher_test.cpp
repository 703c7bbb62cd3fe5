/*
 * Checks the dispatcher that passes events to methods of registered objects, also when listeners
 * come and go in the middle of a dispatch. Each listener appends its name and arguments to one
 * shared string, so the order and number of calls can be compared as text. TakeCalls() empties
 * that string, which keeps one check from seeing the calls of another. Compile-time checks at the
 * end cover the argument types.
 */
#include "core/events/event_dispatcher.h"
#include "core/events/app_events.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"

#include <gtest/gtest.h>

namespace {

std::string calls;

class Listener : public engine::Owner {
  public:
    explicit Listener(std::string name) : name(std::move(name)) {}

    void OnEvent() {
        calls += name;
        // Takes the function out before running it, so a nested dispatch that reaches this
        // listener again does not repeat it.
        if (const auto call = std::exchange(onNextCall, {})) call();
    }
    void OnInt(int value) { calls += name + std::to_string(value); }
    void OnText(std::string text) {
        calls += name + text;
        // Changes its own parameter, which must not show in what the next listener receives.
        text += "changed";
    }
    void OnCount(int id, std::int64_t count) { calls += fmt::format("{}{}x{}", name, id, count); }

    std::string name;
    std::function<void()> onNextCall;
};

class EventDispatcherTest : public testing::Test {
  protected:
    std::string TakeCalls() { return std::exchange(calls, {}); }

    EventDispatcher dispatcher;
    // Declared after the dispatcher, so the listeners are destroyed before it.
    Listener a{"a"}, b{"b"}, c{"c"};
};

TEST_F(EventDispatcherTest, CallsListenersWithTheSameSignatureLatestFirst) {
    // a is registered twice with OnEvent but called once, in its first place: cba, not acba.
    // OnCount below is not merged in this way.
    for (Listener* listener : {&a, &b, &c, &a})
        dispatcher.Register(EventsDef::ON_SYNC_ITEM_COUNT, listener, &Listener::OnEvent);
    dispatcher.Register(EventsDef::ON_SYNC_ITEM_COUNT, &a, &Listener::OnCount);
    // Registers the same method a second time. Each event then calls it twice.
    dispatcher.Register(EventsDef::ON_SYNC_ITEM_COUNT, &a, &Listener::OnCount);
    dispatcher.Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_EQ(TakeCalls(), "cba");
    // The arguments select the listeners by their parameters: OnCount is called here and OnEvent
    // is not. That is why 8 is passed as a std::int64_t.
    dispatcher.Dispatch(EventsDef::ON_SYNC_ITEM_COUNT, 7, std::int64_t{8});
    EXPECT_EQ(TakeCalls(), "a7x8a7x8");
    // Removes one of the two registrations, so one call remains.
    dispatcher.Unregister(EventsDef::ON_SYNC_ITEM_COUNT, &a, &Listener::OnCount);
    dispatcher.Dispatch(EventsDef::ON_SYNC_ITEM_COUNT, 7, std::int64_t{8});
    EXPECT_EQ(TakeCalls(), "a7x8");
}

TEST_F(EventDispatcherTest, EachListenerGetsItsOwnCopyOfTheArguments) {
    dispatcher.Register(EventsDef::ON_NET_ERROR, &a, &Listener::OnText);
    dispatcher.Register(EventsDef::ON_NET_ERROR, &b, &Listener::OnText);
    dispatcher.Dispatch(EventsDef::ON_NET_ERROR, "lost");  // the listeners receive a std::string
    EXPECT_EQ(TakeCalls(), "blostalost");
}

TEST_F(EventDispatcherTest, ListenersCanRegisterAndUnregisterDuringADispatch) {
    Listener late("late");
    auto gone = std::make_unique<Listener>("gone");
    for (Listener* listener : {&a, gone.get(), &b, &c})
        dispatcher.Register(EventsDef::ON_GAME_START, listener, &Listener::OnEvent);
    // c was registered last and so runs first, while b, gone and a are still due.
    c.onNextCall = [&] {
        gone.reset();
        dispatcher.Unregister(EventsDef::ON_GAME_START, &b, &Listener::OnEvent);
        dispatcher.Unregister(EventsDef::ON_GAME_START, &c, &Listener::OnEvent);
        for (int i = 0; i < 100; ++i)  // enough to reallocate the dispatcher's list
            dispatcher.Register(EventsDef::ON_GAME_START, &late, &Listener::OnEvent);
        dispatcher.Dispatch(EventsDef::ON_GAME_START);
    };
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    // After c, the nested dispatch calls late and a. The outer one then goes on to a. It passes
    // over gone and b, which have left, and late, which joined after it began.
    EXPECT_EQ(TakeCalls(), "clateaa");
}

TEST_F(EventDispatcherTest, ANewListenerCanHaveTheAddressOfAnEndedOne) {
    std::optional<Listener> panel("old");
    dispatcher.Register(EventsDef::ON_GAME_START, &*panel, &Listener::OnEvent);
    dispatcher.Register(EventsDef::ON_GAME_START, &a, &Listener::OnEvent);
    a.onNextCall = [&] {
        // The optional reuses its storage, so the new listener has the address of the old one,
        // whose turn in this dispatch is still to come.
        panel.emplace("new");
        dispatcher.Register(EventsDef::ON_GAME_START, &*panel, &Listener::OnEvent);
    };
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    // The first dispatch calls a and nothing for the old registration, although a listener lives
    // at its address again. The second calls new, as the latest, and then a.
    EXPECT_EQ(TakeCalls(), "anewa");
}

TEST_F(EventDispatcherTest, AnExceptionReachesTheSenderAndTheDispatcherStaysUsable) {
    dispatcher.Register(EventsDef::ON_GAME_START, &a, &Listener::OnEvent);
    dispatcher.Register(EventsDef::ON_GAME_START, &b, &Listener::OnEvent);
    b.onNextCall = [] { throw std::runtime_error("broken"); };
    EXPECT_THROW(dispatcher.Dispatch(EventsDef::ON_GAME_START), std::runtime_error);
    // b noted its name before it threw, and a was not reached.
    EXPECT_EQ(TakeCalls(), "b");
    dispatcher.Unregister(EventsDef::ON_GAME_START, &b, &Listener::OnEvent);
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    EXPECT_EQ(TakeCalls(), "a");
}

TEST_F(EventDispatcherTest, ListenersWithoutArgumentsRegisterByEventId) {
    // 17 is the id of ON_GAME_START, so the typed Unregister() below finds and removes this
    // registration.
    dispatcher.RegisterWithoutArguments(EventId{17}, &a, &Listener::OnEvent);
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    dispatcher.Unregister(EventsDef::ON_GAME_START, &a, &Listener::OnEvent);
    EXPECT_FALSE(dispatcher.HasListeners(EventsDef::ON_GAME_START));
    EXPECT_EQ(TakeCalls(), "a");
}

// Returns whether an event can be sent with these argument types. Dispatch() only compiles if so.
template <class... Args, class... Signatures>
constexpr bool Accepts(Event<Signatures...>) {
    return Event<Signatures...>::template Accepts<Args...>;
}
// The types have to match exactly: const char* is refused although a std::string could be made
// from it. The number of arguments counts too, as the last two lines show. A mismatch breaks the
// build, not a test run.
static_assert(Accepts<std::string>(EventsDef::ON_NET_ERROR));
static_assert(!Accepts<const char*>(EventsDef::ON_NET_ERROR));
static_assert(!Accepts<int>(EventsDef::ON_EMAIL_UPDATE));
static_assert(!Accepts<>(EventsDef::ON_STORY_FINISH));
static_assert(!Accepts<int>(EventsDef::ON_GAME_START));

}  // namespace
