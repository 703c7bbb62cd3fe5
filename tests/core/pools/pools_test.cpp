#include "core/pools/object_pool.h"

#include "support/engine_test.h"

namespace {

struct Thing {
    int id = 0;
};

std::unique_ptr<Thing> Make(int id) {
    return std::make_unique<Thing>(Thing{id});
}

using PoolsTest = EngineTest;

TEST_F(PoolsTest, OneOfEachKindIsRegistered) {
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

TEST_F(PoolsTest, TheLatestObjectComesBackFirst) {
    RuntimeCore::ObjectPool pool;
    pool.Recycle(Make(1));
    pool.Recycle(Make(2));
    EXPECT_EQ(pool.Fetch<Thing>()->id, 1);
    pool.Recycle(Make(3));
    EXPECT_EQ(pool.Fetch<Thing>()->id, 3);
    EXPECT_EQ(pool.Fetch<Thing>()->id, 2);
    EXPECT_EQ(pool.Fetch<Thing>()->id, 0);
    for (int i = 0; i < 1002; ++i) pool.Recycle(Make(1));
    int pooled = 0;
    while (pool.Fetch<Thing>()->id) ++pooled;
    EXPECT_EQ(pooled, 1001);
}

TEST_F(PoolsTest, AQueueTellsWhatHappensToItsObjects) {
    std::string heard;
    const auto say = [&](char word) { return [&heard, word](Thing&) { heard += word; }; };
    Core::ObjectPool::ObjectPool<Thing> pool({.capacity = 3,
                                              .maximumRetained = 2,
                                              .onCreate = say('c'),
                                              .onRelease = say('r'),
                                              .onDispose = say('d')});
    std::vector<std::shared_ptr<Thing>> taken;
    for (int i = 0; i < 4; ++i) taken.push_back(pool.Get(say('g')));
    EXPECT_EQ(heard, "cccgggcg");
    for (auto& thing : taken) pool.Release(thing);
    EXPECT_EQ(pool.Count(), 2);
    pool.OnDispose();
    EXPECT_EQ(heard, "cccgggcgrrrrdd");
}

TEST_F(PoolsTest, ListsComeBackEmpty) {
    World::Instance().AddSingleton<RuntimeCore::ObjectPool>();
    auto list = ListComponent<int>::Create();
    list->assign({1, 2, 3});
    const void* place = list.get();
    list.reset();
    list = ListComponent<int>::Create();
    EXPECT_EQ(list.get(), place);
    EXPECT_TRUE(list->empty());
}

}  // namespace
