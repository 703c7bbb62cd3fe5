/*
 * Checks how the end of an Owner reaches its Life, its Ref and the listeners of a Signal. The
 * tests end subscriptions, owners and signals at awkward moments, such as inside a callback, and
 * record the calls in a string or counter to show which listeners still ran.
 */
#include "engine/tasks/life.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

TEST(Life, EndsWithItsOwnerAndCallsListenersOnce) {
    int ended = 0;
    // Declared outside the block so that both outlive the owner. The destructor must not repeat
    // the call that EndLife() made.
    Life life;
    Subscription subscription;
    {
        Owner owner;
        life = owner.GetLife();
        subscription = life.OnEnd([&] { ++ended; });
        owner.EndLife();
        EXPECT_EQ(ended, 1);
    }
    EXPECT_TRUE(life.Ended());
    EXPECT_EQ(ended, 1);
    // A listener added after the end is called at once, since no later moment would call it.
    Subscription late = life.OnEnd([&] { ++ended; });
    EXPECT_EQ(ended, 2);
}

TEST(Life, CallbackMayOwnAnotherSubscriptionOfTheSameLife) {
    Owner owner;
    std::string calls;
    auto inner = std::make_shared<Subscription>(owner.GetLife().OnEnd([&] { calls += "inner"; }));
    Subscription outer = owner.GetLife().OnEnd([inner] {});
    Subscription last = owner.GetLife().OnEnd([&] { calls += "last"; });
    // The callback of outer now holds the last pointer to inner. Ending outer destroys that
    // callback and so ends inner while outer is still being removed.
    inner.reset();
    outer.End();
    owner.EndLife();
    EXPECT_EQ(calls, "last");
}

TEST(Life, RefIsEmptyAfterItsObjectEnds) {
    auto owner = std::make_unique<Owner>();
    Ref<Owner> ref = owner.get();
    EXPECT_TRUE(ref);
    owner.reset();
    EXPECT_FALSE(ref);
}

TEST(Signal, CallsListenersThatExistBeforeAndDuringTheCall) {
    auto signal = std::make_unique<Signal<int>>();
    std::string calls;
    Owner owner;
    Subscription second, late;
    Subscription first = signal->Add([&](int value) {
        calls += "a" + std::to_string(value);
        second.End();
        owner.EndLife();
        if (late = signal->Add([&](int) { calls += "late"; }); value == 1) signal->Call(2);
    });
    second = signal->Add([&](int) { calls += "b"; });
    signal->Add(owner.GetLife(), [&](int) { calls += "c"; });
    Subscription last = signal->Add([&](int value) {
        calls += "d" + std::to_string(value);
        signal.reset();  // a listener may destroy the signal that calls it
    });
    // The call with 1 runs a, which ends b and c and then calls with 2. That inner call runs a and
    // d, and d destroys the signal. The outer call still reaches d with 1. Listeners added as late
    // are not called, because they joined during a call.
    signal->Call(1);
    EXPECT_EQ(calls, "a1a2d2d1");
}

TEST(Signal, ListenerMayOwnAnotherSubscriptionOfTheSameSignal) {
    Signal<> signal;
    std::string calls;
    auto inner = std::make_shared<Subscription>(signal.Add([&] { calls += "inner"; }));
    Subscription outer = signal.Add([inner] {});
    Subscription last = signal.Add([&] { calls += "last"; });
    inner.reset();
    outer.End();
    signal.Call();
    EXPECT_EQ(calls, "last");
}

}  // namespace
