/*
 * Checks lists whose items can have different heights, from the sums of the sizes up to the places
 * of the cells on the screen. ItemSizes is compared with a plain array that is added up item by
 * item. The flexible list is laid out from its start. The chat list is laid out from its end once
 * its items fill the view, and there a scroll position of 0 shows the newest item.
 */
#include "engine/tasks/random.h"
#include "ui/framework/lists/list_fixture.h"
#include "ui/framework/lists/ui_chat_layout.h"
#include "ui/framework/lists/ui_flexible_layout.h"

using namespace engine;

namespace {

TEST(ItemSizesTest, FindsTheSamePositionsAsAddingAllSizes) {
    ItemSizes sizes;
    std::vector<float> plain(1000, 10);
    sizes.Grow(700, 10);
    sizes.Grow(1000, 10);
    for (int i = 0; i < 1000; i += 3) sizes.Set(i, plain[i] = static_cast<float>(i % 17));
    double sum = 0;
    for (int i = 0; i < 1000; ++i) {
        ASSERT_EQ(sizes.Sum(i), sum);
        // The count goes on until the sum has grown by half a unit. Item 51 has the size 51 % 17 =
        // 0, so the sums before and after it are equal, and the result is 52 instead of 51.
        ASSERT_EQ(sizes.CountWhile([&](int, double before) { return before < sum + 0.5; }),
                  std::max(i, plain[i] == 0 ? i + 1 : i));
        sum += plain[i];
    }
}

class FlexibleListTest : public ListTest<UIFlexibleLayout> {};

TEST_F(FlexibleListTest, PlacesItemsOneAfterAnother) {
    cells.count = 3;
    Frame();
    EXPECT_EQ(Positions(), "0: 0,0 1: 0,55 2: 0,110 ");
    EXPECT_EQ(cells.TakeCallLog(), "0r 1r 2r ");
    cells.heights = {100, 20, 50};
    Frame();
    EXPECT_EQ(cells.TakeCallLog(), "0 1 2 ");
    EXPECT_EQ(Positions(), "0: 0,0 1: 0,105 2: 0,130 ");

    scroll.horizontal = true;
    scroll.vertical = false;
    list.m_Spacing = {10, 0};
    Frame();
    // A horizontal list uses the same sizes as widths: 100 + 10 = 110, and 110 + 20 + 10 = 140.
    EXPECT_EQ(Positions(), "0: 0,0 1: 110,0 2: 140,0 ");
}

TEST_F(FlexibleListTest, CreatesCellsOnlyForVisibleItems) {
    cells.heights = {80, 120, 30, 60};  // repeated for all items; the gaps are 5 units high
    cells.count = 10000;
    for (int page = 0; page < 1000; ++page) {
        list.Content().anchoredPosition.y += 400;
        Frame();
        EXPECT_LT(cells.cells.size(), 20u);
    }
    // Four items with their gaps take 310 units, so 1000 steps of 400 units pass about 5160 items.
    EXPECT_GT(First(), 4000);
    // If the list becomes shorter than its scroll position, it must show its new end.
    cells.count = 4000;
    Frame();
    EXPECT_EQ(Last(), 3999);
    EXPECT_LT(cells.cells.size(), 20u);
}

class ChatListTest : public ListTest<UIChatLayout> {};

TEST_F(ChatListTest, StartsAtTheTopWithFewItemsAndAtTheBottomWithMany) {
    cells.count = 3;
    Frame();
    EXPECT_EQ(Positions(), "0: 0,0 1: 0,50 2: 0,100 ");
    EXPECT_EQ(cells.TakeCallLog(), "2r 1r 0r ");
    cells.count = 1000;
    cells.heights = {40, 60};
    Frame();
    Frame();
    EXPECT_EQ(Last(), 999);
    // Rows are stacked from the bottom edge at 500. Item 999 takes 60 units, so item 998 ends at
    // 440. The cells themselves are 50 high, which puts their tops at 450 and 390.
    EXPECT_TRUE(Positions().ends_with("998: 0,390 999: 0,450 ")) << Positions();

    list.Content().anchoredPosition.y = -5000;
    Frame();
    EXPECT_LT(Last(), 950);
    EXPECT_LT(cells.cells.size(), 20u);
    list.GotoEnd();
    Run(0.3);
    EXPECT_EQ(Last(), 999);
    EXPECT_EQ(list.Content().anchoredPosition.y, 0);
}

TEST_F(ChatListTest, NewItemsMoveAllOthersUp) {
    cells.count = 30;
    cells.heights = {120};
    Frame();
    Frame();
    ++cells.count;
    Frame();
    // Item 29 was at 450 before and has moved up by the 120 units of the new item.
    EXPECT_EQ(Positions(), "25: 0,-150 26: 0,-30 27: 0,90 28: 0,210 29: 0,330 30: 0,450 ");
}

}  // namespace
