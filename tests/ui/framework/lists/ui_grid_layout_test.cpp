/*
 * Checks the grid list: how it places cells of one size in lines, which of them it requests while
 * it scrolls, and how it moves to an item. The cells are 100 units wide and high with gaps of 10,
 * so lines start 110 units apart. Restart() lays out the list at once, while changes of the source
 * or the scroll position take effect in the next frame. The last test binds a GridCollection
 * instead of the recording cells, to see that cells are reused.
 */
#include "ui/framework/lists/ui_grid_layout.h"

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lists/list_fixture.h"

using namespace engine;

namespace {

class GridTest : public ListTest<UIGridLayout> {
  protected:
    GridTest() {
        list.m_Size = cells.size = {100, 100};
        list.m_CellSpacingX = list.m_CellSpacingY = 10;
    }
    void SetSize(Vector2 size) { Rectangle::Of(scroll.Object())->sizeDelta = size; }
    float ContentHeight() { return list.Content().Height(); }
};

TEST_F(GridTest, PlacesCellsInLinesAndAlignsThem) {
    // Four cells need 4 * 100 + 3 * 10 = 430 units, so a width of 429 leaves room for three. Three
    // cells take 320 of 500 units. The other 180 are in front of them if they are aligned right,
    // and half of that, 90, if they are centered.
    const struct {
        float width;
        int count;
        HorizontalAlignment alignment;
        bool vertical;
        std::string_view places;
    } cases[] = {
        {430, 5, HorizontalAlignment::Left, true, "0: 0,0 1: 110,0 2: 220,0 3: 330,0 4: 0,110 "},
        {429, 4, HorizontalAlignment::Left, true, "0: 0,0 1: 110,0 2: 220,0 3: 0,110 "},
        {500, 3, HorizontalAlignment::Center, true, "0: 90,0 1: 200,0 2: 310,0 "},
        {500, 3, HorizontalAlignment::Right, true, "0: 180,0 1: 290,0 2: 400,0 "},
        {50, 2, HorizontalAlignment::Left, true, "0: 0,0 1: 0,110 "},  // narrower than a cell
        {300, 5, HorizontalAlignment::Left, false, "0: 0,0 1: 0,110 2: 0,220 3: 110,0 4: 110,110 "},
    };
    for (const auto& [width, count, alignment, vertical, places] : cases) {
        // In the horizontal case, the height of 320 fits three cells, so each column has up to
        // three.
        SetSize({width, vertical ? 500.0f : 320.0f});
        cells.count = count;
        list.horizontalAlignment = alignment;
        scroll.vertical = vertical;
        scroll.horizontal = !vertical;
        list.Restart();
        EXPECT_EQ(Positions(), places) << width;
    }
}

TEST_F(GridTest, RequestsVisibleCellsAndOneMoreLineOnEachSide) {
    SetSize({100, 500});
    cells.count = 1000;
    list.Restart();
    EXPECT_EQ(cells.TakeCallLog(), "0 1 2 3 4 5 ");
    EXPECT_EQ(ContentHeight(), 109990);
    list.Content().anchoredPosition.y = 2200;
    Frame();
    EXPECT_EQ(First(), 19);
    EXPECT_EQ(Last(), 24);
    // Old cells are hidden before new ones are requested, so a source can reuse them at once.
    EXPECT_TRUE(cells.TakeCallLog().starts_with("-5 -4 -3 -2 -1 -0 19 20 "));
    Frame();  // cells that stay visible are updated one frame later
    EXPECT_TRUE(cells.TakeCallLog().starts_with("19r 20r "));

    cells.count = 22;  // the list must notice the new count without Restart()
    Frame();
    EXPECT_EQ(Last(), 21);
    cells.count = 0;
    list.Restart();
    EXPECT_EQ(ContentHeight(), 500);
    EXPECT_TRUE(cells.cells.empty());
}

TEST_F(GridTest, PlacesCellsWithAnyPivot) {
    cells.count = 1;
    list.Restart();
    // The list must take the new pivot into account in the next frame, or the cell would be
    // shifted by half its size.
    cells.cells[0]->pivot = {0.5f, 0.5f};
    Frame();
    EXPECT_EQ(Positions(), "0: 0,0 ");
}

TEST_F(GridTest, ScrollsToAnItemAndStaysThereUntilTheNextTouch) {
    SetSize({100, 500});
    cells.count = 100;
    list.Restart();
    const auto position = [&] { return std::round(list.Content().anchoredPosition.y); };
    list.Goto(20, 0.5f);
    Run(0.25);
    EXPECT_EQ(position(), 1100);
    Run(0.3);
    EXPECT_EQ(position(), 2200);
    list.Goto(99, 0);  // scrolls only to the end of the list
    Frame();
    // The content is 100 * 110 - 10 = 10990 units high, so a view of 500 can scroll to 10490 at
    // most, although item 99 starts at 10890.
    EXPECT_EQ(position(), 10490);
    // No touch has come since Goto(), so the list undoes this change.
    list.Content().anchoredPosition.y = 0;
    Frame();
    EXPECT_EQ(position(), 10490);
    list.Goto(3);  // without a duration, the previous one is used: 0
    Frame();
    EXPECT_EQ(position(), 330);

    // If a cell handles presses, the player can still scroll the list by dragging the cell.
    Add<HitTarget>(canvas, {0, 0, 750, 1334}).Object().SetParent(&scroll.Object());
    Input::Down({150, 400});
    Frame();
    for (float y : {420, 440, 460}) {
        Input::Move({150, y});
        Frame();
    }
    EXPECT_GT(position(), 340);
    Input::Up({150, 460});
    // After the touch, the list must not go back to 330.
    Frame();
    EXPECT_GT(position(), 340);
}

TEST_F(GridTest, LogsMissingCellsAndSources) {
    cells.count = 3;
    cells.missing = 2;
    Frame();
    EXPECT_TRUE(loggedProblems.back().ends_with("列表节点异常 <$2 >")) << loggedProblems.back();
    list.Bind(nullptr);
    list.Restart();
    EXPECT_EQ(loggedProblems.back(), "UI: m_call null");
}

TEST_F(GridTest, ReusesTheCellsOfACollection) {
    SetSize({100, 500});
    SceneObject& cell = SceneObject::Create("Template", &list.Content().Object());
    cell.AddComponent<Text>().Rectangle().sizeDelta = {100, 100};
    cell.SetActive(false);

    GridCollection<Text, std::string> names;
    names.Init(&list.Content(), std::vector<std::string>(1000, "name"),
               [&](bool repaint, int index) {
                   Text& text = names.Get(index, cell);
                   // A repaint gets no new text, so Get() must return the same cell for an index
                   // until the list hides it.
                   if (!repaint) text.text = names.sources[index] + std::to_string(index);
                   return &text.Rectangle();
               });
    list.Bind(&names);
    list.Restart();
    const auto order = [&] {
        std::string order;
        for (auto& child : list.Content().Object().Children())
            order += (child->ActiveSelf() ? child->Name() : "_") + " ";
        return order;
    };
    // The first cell is drawn last, so it is in front of the others.
    EXPECT_EQ(order(), "_ 5 4 3 2 1 0 ");
    for (int row = 1; row < 900; row += 2) {
        list.Content().anchoredPosition.y = static_cast<float>(row * 110);
        Frame();
    }
    // Six cells in use and the template make seven, so hidden cells must be reused and not pile up
    // over the 450 steps.
    EXPECT_LT(list.Content().Object().ChildCount(), 12);
    EXPECT_TRUE(order().starts_with("_ 903 902 ")) << order();
    EXPECT_EQ(names.Get(900, cell).text, "name900");
}

}  // namespace
