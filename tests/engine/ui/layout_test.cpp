/*
 * Checks where rows, columns and grids place their children, and how a node takes the size of its
 * content. Apart from the content test, each test adds elements to a layout, runs a frame and
 * compares the children's places as one string. The fixture keeps the rectangle of the current
 * layout, which both the element helper and the string helper use, so tests with nested layouts
 * have to switch it themselves.
 */
#include "engine/ui/layout.h"

#include "engine/ui/image.h"
#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

class LayoutTest : public UiTest {
  protected:
    template <class T>
    T& AddLayout(Vector2 size) {
        T& layout = Add<T>(canvas, {0, 0, size.x, size.y});
        parent = Rectangle::Of(layout.Object());
        return layout;
    }
    // The node itself is 10 x 10, unlike the preferred sizes that most tests pass, so the result
    // shows whether the layout controls the size. With a flexible size of -1, an element gets a
    // share of the remaining space only if the layout expands its children.
    LayoutElement& AddElement(float preferred, float flexible = -1) {
        LayoutElement& element = Add<LayoutElement>(parent->Object(), {0, 0, 10, 10});
        element.preferredWidth = element.preferredHeight = preferred;
        element.flexibleWidth = element.flexibleHeight = flexible;
        return element;
    }
    // Returns "x,y,w,h " for each child, measured from the parent's upper left corner.
    std::string Places() {
        std::string places;
        const Rect outer = parent->ScreenRect();
        for (auto& child : parent->Object().Children()) {
            const Rect rect = Rectangle::Of(*child)->ScreenRect();
            // Screen coordinates grow upwards, so the distance from the top is the outer top minus
            // the child's top.
            places += fmt::format("{:g},{:g},{:g},{:g} ", rect.x - outer.x,
                                  outer.Top() - rect.Top(), rect.width, rect.height);
        }
        return places;
    }

    Rectangle* parent = nullptr;
};

TEST_F(LayoutTest, RowDistributesTheRemainingWidth) {
    HorizontalLayout& row = AddLayout<HorizontalLayout>({200, 50});
    row.padding = {5, 5, 10, 0};
    row.spacing = 10;
    AddElement(20);
    AddElement(30, 1);
    Frame();
    EXPECT_EQ(Places(), "5,10,10,10 25,10,10,10 ");  // both elements keep their own width
    row.controlWidth = true;
    Frame();
    // 200 - 10 padding - 10 spacing leaves 180. The preferred widths take 50, and the remaining
    // 130 go to the flexible element: 30 + 130 = 160.
    EXPECT_EQ(Places(), "5,10,20,10 35,10,160,10 ");
    row.expandWidth = true;
    Frame();
    // Now both elements share the 130 equally: 20 + 65 and 30 + 65.
    EXPECT_EQ(Places(), "5,10,85,10 100,10,95,10 ");
    row.expandWidth = false;
    row.controlHeight = row.expandHeight = true;
    Frame();
    EXPECT_EQ(Places(), "5,10,20,40 35,10,160,40 ");
}

TEST_F(LayoutTest, ColumnAlignsItsChildren) {
    VerticalLayout& column = AddLayout<VerticalLayout>({100, 100});
    column.controlWidth = column.controlHeight = true;
    column.childAlignment = TextAlignment::MiddleRight;
    AddElement(20);
    AddElement(40).ignoreLayout = true;
    AddElement(30);
    Frame();
    // The two elements in the layout are 50 high together, so they start at (100 - 50) / 2 = 25.
    // The ignored one stays at the lower left, 90 below the top.
    EXPECT_EQ(Places(), "80,25,20,20 0,90,10,10 70,45,30,30 ");
}

TEST_F(LayoutTest, GridFillsRowByRow) {
    GridLayout& grid = AddLayout<GridLayout>({100, 100});
    grid.cellSize = {40, 20};
    grid.spacing = {10, 5};
    for (int i = 0; i < 3; ++i) AddElement(1);
    Frame();
    // Two cells need 40 + 10 + 40 = 90 of the 100. A third would not fit, so it starts a new row.
    EXPECT_EQ(Places(), "0,0,40,20 50,0,40,20 0,25,40,20 ");
    grid.columns = 3;
    Frame();
    EXPECT_EQ(Places(), "0,0,40,20 50,0,40,20 100,0,40,20 ");
    AddElement(1);
    grid.hasEvenRows = true;  // two rows of two cells, not three and one
    Frame();
    EXPECT_EQ(Places(), "0,0,40,20 50,0,40,20 0,25,40,20 50,25,40,20 ");
    AddElement(1);
    grid.childAlignment = TextAlignment::UpperCenter;  // also centres the two cells of the last row
    Frame();
    // Three cells are 140 wide, so the first row starts at (100 - 140) / 2 = -20. The last row is
    // 90 wide and starts at 5.
    EXPECT_EQ(Places(), "-20,0,40,20 30,0,40,20 80,0,40,20 5,25,40,20 55,25,40,20 ");
}

TEST_F(LayoutTest, ContentFitResizesTheNodeToItsContent) {
    VerticalLayout& column = AddLayout<VerticalLayout>({200, 10});
    column.controlWidth = column.controlHeight = true;
    ContentFit& fit = column.Object().AddComponent<ContentFit>();
    fit.vertical = Fit::Preferred;
    Text& text = Add<Text>(column.Object(), {});
    text.text = "羽毛球";
    Frame();
    const float line = parent->Size().y;
    EXPECT_EQ(line, text.PreferredHeight());
    text.text = "羽毛球羽毛球羽毛球";
    Frame();
    EXPECT_EQ(parent->Size().y, 2 * line);
    text.text = "";
    AddElement(100);
    RebuildLayout(*parent);  // updates the size without waiting for the next frame
    // The empty text still takes up the height of one line.
    EXPECT_EQ(parent->Size().y, line + 100);
    AddElement(20).minHeight = 50;
    Frame();
    // The minimum of 50 wins over the preferred 20, which makes 100 + 50.
    EXPECT_EQ(parent->Size().y, line + 150);
}

TEST_F(LayoutTest, NestedLayoutsUpdateInOneFrame) {
    VerticalLayout& column = AddLayout<VerticalLayout>({300, 300});
    column.controlWidth = column.controlHeight = true;
    HorizontalLayout& row = Add<HorizontalLayout>(column.Object(), {});
    row.controlWidth = row.controlHeight = true;
    AddElement(10);
    // From here on, elements go into the row. The column's rectangle is kept for the last check.
    Rectangle* const outer = std::exchange(parent, Rectangle::Of(row.Object()));
    AddElement(20);
    LayoutElement& last = AddElement(30);
    Frame();
    EXPECT_EQ(Places(), "0,0,20,20 20,0,30,30 ");
    last.preferredHeight = 70;
    Frame();
    parent = outer;
    // The new height has to pass from the element through the row to the column within one frame:
    // the row becomes 70 high, and its sibling moves down to 70.
    EXPECT_EQ(Places(), "0,0,50,70 0,70,10,10 ");
}

TEST_F(LayoutTest, IgnoredNodesUpdateTheirOwnLayout) {
    VerticalLayout& column = AddLayout<VerticalLayout>({300, 300});
    Rectangle* const outer = parent;
    AddElement(10);
    HorizontalLayout& row = Add<HorizontalLayout>(column.Object(), {0, 0, 100, 50});
    LayoutElement& ignored = row.Object().AddComponent<LayoutElement>();
    ignored.ignoreLayout = true;
    parent = Rectangle::Of(row.Object());
    AddElement(10);
    AddElement(10);
    Frame();
    // The column skips the row, but the row still arranges its own children.
    EXPECT_EQ(Places(), "0,0,10,10 10,0,10,10 ");
    row.spacing = 5;
    Frame();
    EXPECT_EQ(Places(), "0,0,10,10 15,0,10,10 ");

    parent = outer;
    ignored.ignoreLayout = false;
    AddElement(20);
    Frame();
    // The row takes part again with its own height of 50, so the third child starts at 10 + 50 =
    // 60.
    EXPECT_EQ(Places(), "0,0,10,10 0,10,100,50 0,60,10,10 ");
    ignored.ignoreLayout = true;
    Frame();
    // The third child moves up to 10, while the ignored row stays where the column last put it.
    EXPECT_EQ(Places(), "0,0,10,10 0,10,100,50 0,10,10,10 ");
}

}  // namespace
}  // namespace engine
