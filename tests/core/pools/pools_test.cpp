/*
 * Checks that object pools hand back recycled objects, limit how many they keep and report the
 * stages of an object's life to handlers. One pool is registered as a singleton of the world, one
 * is used directly, and a typed one gets its own limits. The list test registers the singleton
 * before it creates a list, then shows that a released list comes back cleared.
 */
#include "core/pools/object_pool.h"

#include "support/engine_test.h"

namespace {

struct Item {
    int id = 0;
};

std::unique_ptr<Item> Make(int id) {
    return std::make_unique<Item>(Item{id});
}

using PoolsTest = EngineTest;

TEST_F(PoolsTest, RefusesASecondSingletonOfTheSameClass) {
    auto& pool = World::Instance().AddSingleton<RuntimeCore::ObjectPool>();
    try {
        World::Instance().AddSingleton<RuntimeCore::ObjectPool>();
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_STREQ(error.what(), "singleton register twice! ObjectPool");
    }
    EXPECT_EQ(RuntimeCore::ObjectPool::Instance(), &pool);
    World::Dispose();
    EXPECT_EQ(RuntimeCore::ObjectPool::Instance(), nullptr);
}

TEST_F(PoolsTest, ReusesUpTo1001ObjectsOfAType) {
    RuntimeCore::ObjectPool pool;
    pool.Recycle(Make(1));
    pool.Recycle(Make(2));
    // Item 1 comes back before item 2, yet item 3, recycled later, overtakes item 2. This fits one
    // preferred place with a queue behind it: 1 + 1000 objects make the limit of 1001.
    EXPECT_EQ(pool.Fetch<Item>()->id, 1);
    pool.Recycle(Make(3));
    EXPECT_EQ(pool.Fetch<Item>()->id, 3);
    EXPECT_EQ(pool.Fetch<Item>()->id, 2);
    EXPECT_EQ(pool.Fetch<Item>()->id, 0);
    for (int i = 0; i < 1002; ++i) pool.Recycle(Make(1));
    // A new item has the ID 0, which ends the loop once the pool is empty.
    int pooled = 0;
    while (pool.Fetch<Item>()->id) ++pooled;
    EXPECT_EQ(pooled, 1001);
}

TEST_F(PoolsTest, CallsTheHandlersForEachObject) {
    std::string calls;
    const auto record = [&](char letter) { return [&calls, letter](Item&) { calls += letter; }; };
    Core::ObjectPool::ObjectPool<Item> pool({.capacity = 3,
                                             .maximumRetained = 2,
                                             .onCreate = record('c'),
                                             .onRelease = record('r'),
                                             .onDispose = record('d')});
    std::vector<std::shared_ptr<Item>> taken;
    for (int i = 0; i < 4; ++i) taken.push_back(pool.Get(record('g')));
    // Three items are created in advance for the capacity of 3. The fourth Get() finds none left,
    // so it creates one first.
    EXPECT_EQ(calls, "cccgggcg");
    for (auto& item : taken) pool.Release(item);
    EXPECT_EQ(pool.Count(), 2);
    pool.OnDispose();
    // All four releases are reported, but only the two retained items are disposed of.
    EXPECT_EQ(calls, "cccgggcgrrrrdd");
}

TEST_F(PoolsTest, ListsAreEmptyWhenTheyAreReused) {
    World::Instance().AddSingleton<RuntimeCore::ObjectPool>();
    auto list = ListComponent<int>::Create();
    list->assign({1, 2, 3});
    const void* address = list.get();
    list.reset();
    list = ListComponent<int>::Create();
    EXPECT_EQ(list.get(), address);
    EXPECT_TRUE(list->empty());
}

}  // namespace
