#include "engine/tasks/life.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

TEST(Life, EndsWithItsOwnerAndTellsOnce) {
    int ended = 0;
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
    Subscription late = life.OnEnd([&] { ++ended; });
    EXPECT_EQ(ended, 2);
}

TEST(Life, RefIsEmptyOnceItsObjectIsGone) {
    auto owner = std::make_unique<Owner>();
    Ref<Owner> ref = owner.get();
    EXPECT_TRUE(ref);
    owner.reset();
    EXPECT_FALSE(ref);
}

TEST(Signal, ReachesThoseWhoWereThereAndStillAre) {
    auto signal = std::make_unique<Signal<int>>();
    std::string heard;
    Owner owner;
    Subscription second, late;
    Subscription first = signal->Add([&](int value) {
        heard += "a" + std::to_string(value);
        second.End();
        owner.EndLife();
        if (late = signal->Add([&](int) { heard += "late"; }); value == 1) signal->Call(2);
    });
    second = signal->Add([&](int) { heard += "b"; });
    signal->Add(owner.GetLife(), [&](int) { heard += "c"; });
    Subscription last = signal->Add([&](int value) {
        heard += "d" + std::to_string(value);
        signal.reset();  // a listener may destroy the signal
    });
    signal->Call(1);
    EXPECT_EQ(heard, "a1a2d2d1");
}

}  // namespace
