#include "core/events/event_dispatcher.h"
#include "core/events/app_events.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"

#include <gtest/gtest.h>

namespace {

std::string heard;

class Listener : public engine::Owner {
  public:
    explicit Listener(std::string name) : name(std::move(name)) {}

    void OnPlain() {
        heard += name;
        if (const auto call = std::exchange(then, {})) call();
    }
    void OnInt(int value) { heard += name + std::to_string(value); }
    void OnText(std::string text) {
        heard += name + text;
        text += "changed";
    }
    void OnCount(int id, std::int64_t count) { heard += fmt::format("{}{}x{}", name, id, count); }

    std::string name;
    std::function<void()> then;
};

class EventDispatcherTest : public testing::Test {
  protected:
    std::string Heard() { return std::exchange(heard, {}); }

    EventDispatcher dispatcher;
    Listener a{"a"}, b{"b"}, c{"c"};
};

TEST_F(EventDispatcherTest, ReachesThoseOfTheSameShapeTheLatestFirst) {
    for (Listener* listener : {&a, &b, &c, &a})
        dispatcher.Register(EventsDef::ON_SYNC_ITEM_COUNT, listener, &Listener::OnPlain);
    dispatcher.Register(EventsDef::ON_SYNC_ITEM_COUNT, &a, &Listener::OnCount);
    dispatcher.Register(EventsDef::ON_SYNC_ITEM_COUNT, &a, &Listener::OnCount);  // called twice
    dispatcher.Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_EQ(Heard(), "cba");
    dispatcher.Dispatch(EventsDef::ON_SYNC_ITEM_COUNT, 7, std::int64_t{8});
    EXPECT_EQ(Heard(), "a7x8a7x8");
    dispatcher.Unregister(EventsDef::ON_SYNC_ITEM_COUNT, &a, &Listener::OnCount);
    dispatcher.Dispatch(EventsDef::ON_SYNC_ITEM_COUNT, 7, std::int64_t{8});
    EXPECT_EQ(Heard(), "a7x8");
}

TEST_F(EventDispatcherTest, EachListenerGetsItsOwnText) {
    dispatcher.Register(EventsDef::ON_NET_ERROR, &a, &Listener::OnText);
    dispatcher.Register(EventsDef::ON_NET_ERROR, &b, &Listener::OnText);
    dispatcher.Dispatch(EventsDef::ON_NET_ERROR, "lost");  // a literal is passed as a string
    EXPECT_EQ(Heard(), "blostalost");
}

TEST_F(EventDispatcherTest, ListenersMayComeAndGoWhileItWalks) {
    Listener late("late");
    auto gone = std::make_unique<Listener>("gone");
    for (Listener* listener : {&a, gone.get(), &b, &c})
        dispatcher.Register(EventsDef::ON_GAME_START, listener, &Listener::OnPlain);
    c.then = [&] {
        gone.reset();
        dispatcher.Unregister(EventsDef::ON_GAME_START, &b, &Listener::OnPlain);
        dispatcher.Unregister(EventsDef::ON_GAME_START, &c, &Listener::OnPlain);
        for (int i = 0; i < 100; ++i)  // so many that the list has to move in memory
            dispatcher.Register(EventsDef::ON_GAME_START, &late, &Listener::OnPlain);
        dispatcher.Dispatch(EventsDef::ON_GAME_START);
    };
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    EXPECT_EQ(Heard(), "clateaa");
}

TEST_F(EventDispatcherTest, ANewListenerMayStandWhereAnEndedOneStood) {
    std::optional<Listener> panel("old");
    dispatcher.Register(EventsDef::ON_GAME_START, &*panel, &Listener::OnPlain);
    dispatcher.Register(EventsDef::ON_GAME_START, &a, &Listener::OnPlain);
    a.then = [&] {
        panel.emplace("new");
        dispatcher.Register(EventsDef::ON_GAME_START, &*panel, &Listener::OnPlain);
    };
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    EXPECT_EQ(Heard(), "anewa");
}

TEST_F(EventDispatcherTest, AFailureReachesTheSenderAndLeavesTheBusWhole) {
    dispatcher.Register(EventsDef::ON_GAME_START, &a, &Listener::OnPlain);
    dispatcher.Register(EventsDef::ON_GAME_START, &b, &Listener::OnPlain);
    b.then = [] { throw std::runtime_error("broken"); };
    EXPECT_THROW(dispatcher.Dispatch(EventsDef::ON_GAME_START), std::runtime_error);
    EXPECT_EQ(Heard(), "b");
    dispatcher.Unregister(EventsDef::ON_GAME_START, &b, &Listener::OnPlain);
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    EXPECT_EQ(Heard(), "a");
}

TEST_F(EventDispatcherTest, EventsNamedByDataReachPlainListeners) {
    dispatcher.RegisterPlain(EventId{17}, &a, &Listener::OnPlain);
    dispatcher.Dispatch(EventsDef::ON_GAME_START);
    dispatcher.UnregisterPlain(EventsDef::ON_GAME_START, &a, &Listener::OnPlain);
    EXPECT_FALSE(dispatcher.HasListeners(EventsDef::ON_GAME_START));
    EXPECT_EQ(Heard(), "a");
}

// Calls that must not compile, checked with the dispatcher's own condition.
template <class... Args, class... Shapes>
constexpr bool Carries(Event<Shapes...>) {
    return Event<Shapes...>::template Carries<Args...>;
}
static_assert(Carries<std::string>(EventsDef::ON_NET_ERROR));
static_assert(!Carries<const char*>(EventsDef::ON_NET_ERROR));
static_assert(!Carries<int>(EventsDef::ON_EMAIL_UPDATE));
static_assert(!Carries<>(EventsDef::ON_STORY_FINISH));
static_assert(!Carries<int>(EventsDef::ON_GAME_START));

}  // namespace
