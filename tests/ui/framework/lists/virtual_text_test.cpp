/*
 * Checks long texts that are split into lines and shown in a list with few row objects.
 * SplitIntoLines() measures characters with a function from the caller and repeats open tags on
 * each line, so a line can be shown alone. UIVirtualList has a handler fill its rows with the
 * content of an index. UIVirtualText combines both: it splits its text at the width of a row and
 * shows the lines through the list on the same object.
 */
#include "engine/ui/ui_fixture.h"
#include "ui/framework/lists/rich_text_lines.h"
#include "ui/framework/lists/ui_virtual_text.h"

using namespace engine;

namespace {

TEST(RichTextLinesTest, WrapsAtTheWidthAndCompletesTheTagsOfEachLine) {
    const struct {
        std::string_view text;
        float width;
        std::vector<std::string> lines;
    } cases[] = {
        // In this test, bold characters have 1.5 times the width.
        {"你好，世界！<color=#f00>再见 ok</color>",
         4,
         {"你好，世", "界！<color=#f00>再见</color>", "<color=#f00>ok</color>"}},
        {"", 5, {}},
        {"\r", 5, {""}},
        {"a\r\nb\n", 5, {"a", "b", ""}},
        {"aaa bbb", 5, {"aaa", "bbb"}},
        {"aaa    bbb\n  b", 5, {"aaa", "bbb", "  b"}},
        {"abcdefg", 3, {"abc", "def", "g"}},
        {"ab", 0.5f, {"a", "b", ""}},
        {"a, b.c", 3, {"a,", "b.c"}},
        {"😀😀😀", 2, {"😀😀", "😀"}},
        {"<b>\nx</b>", 0, {"<b></b>", "<b>x</b>"}},
        {"<b>x</B>\ny", 0, {"<b>x</B>", "y"}},
        {"<b>x<br/>\ny", 0, {"<b>x<br/></b>", "<b>y</b>"}},
        {"1<=2 <> <《》>\n</i>", 0, {"1<=2 <> <《》>", "</i>"}},
        {"ab cd", 0, {"ab cd"}},
        {"ab<b>cd</b>", 4, {"ab<b>c</b>", "<b>d</b>"}},
    };
    // A width limit of 0 turns wrapping off. In the last case, "ab" and a bold "c" take 2 + 1.5 =
    // 3.5 of 4 units, so "d" starts a new line and gets its own pair of tags.
    for (const auto& [text, width, lines] : cases)
        EXPECT_EQ(
            SplitIntoLines(text, width, [](char32_t, bool isBold) { return isBold ? 1.5f : 1; }),
            lines)
            << text;
}

class VirtualListTest : public UiTest {
  protected:
    VirtualListTest() {
        scroll.content = &Add<Rectangle>(scroll.Object(), {}, "Content");
        row.Rectangle().sizeDelta = {400, 50};
        list.itemPrefab = &row.Object();
        row.Object().SetActive(false);
    }
    // Returns the visible texts from top to bottom.
    std::string VisibleText() {
        // The keys are negative heights, because a map sorts in ascending order and the highest
        // row must come first.
        std::map<float, std::string> seen;
        for (const Text* text : list.Content().Object().GetAllInChildren<Text>())
            seen[-text->Rectangle().ScreenRect().Top()] = text->text;
        std::string texts;
        // The view reaches from 200 to 700 on the screen, and a row counts if its upper edge is in
        // that range.
        for (const auto& [top, text] : seen)
            if (top < -200 && top >= -700) texts += text + " ";
        return texts;
    }

    ScrollView& scroll = Add<ScrollView>(canvas, {100, 200, 400, 500}, "List");
    Text& row = Add<Text>(scroll.Object(), {0, 0, 400, 50}, "Row");
    UIVirtualList& list = scroll.Object().AddComponent<UIVirtualList>();
};

TEST_F(VirtualListTest, FillsOnlyVisibleRows) {
    int filled = 0;
    list.ItemProvideHandler = [&](SceneObject& item, int index) {
        item.Get<Text>()->text = std::to_string(index);
        ++filled;
    };
    list.SetItemCount(1000);
    EXPECT_EQ(VisibleText(), "0 1 2 3 4 5 6 7 8 9 ");
    const int once = filled;
    Frame();
    EXPECT_EQ(filled, once);
    list.Refresh();
    EXPECT_EQ(filled, 2 * once);

    list.RefillCells(500);
    EXPECT_TRUE(VisibleText().starts_with("500 501 "));
    list.RefillCellsFromEnd(500);
    EXPECT_TRUE(VisibleText().ends_with("499 500 ")) << VisibleText();
    list.RefillCells(999);
    // Item 999 can't be at the top without a gap below it, so the list stops with its last ten
    // rows in view.
    EXPECT_EQ(VisibleText(), "990 991 992 993 994 995 996 997 998 999 ");
    EXPECT_FALSE(list.IsScrolling());
    list.ScrollToItem(980, 1000);  // 1000 units per second, so this takes half a second
    Run(0.25);
    // Half of the 10 * 50 = 500 units are done, so the list is five rows above item 990.
    EXPECT_TRUE(list.IsScrolling());
    EXPECT_TRUE(VisibleText().starts_with("985 ")) << VisibleText();
    Run(0.3);
    EXPECT_TRUE(VisibleText().starts_with("980 ")) << VisibleText();
    EXPECT_FALSE(list.IsScrolling());
    EXPECT_LT(list.Content().Object().ChildCount(), 30);
}

TEST_F(VirtualListTest, ShowsOnlyTheVisibleLinesOfALongText) {
    UIVirtualText& text = scroll.Object().AddComponent<UIVirtualText>();
    row.fontSize = 30;
    std::string agreement;
    for (int i = 0; i < 500; ++i) agreement += "羽毛球比赛的规则与约定，每一行都很长很长很长。";
    text.SetText(agreement);
    // 500 copies of 23 characters are 11500. About 13 characters of size 30 fit into 400 units,
    // which gives some 880 lines.
    EXPECT_GT(text.LineCount(), 700);
    EXPECT_LT(list.Content().Object().ChildCount(), 40);
    const std::string first = VisibleText();
    EXPECT_TRUE(first.starts_with("羽毛球比赛")) << first;
    // Each line must fit into the width of 400, with no room for another character.
    for (Text* line : list.Content().Object().GetAllInChildren<Text>()) {
        EXPECT_LE(line->PreferredWidth(), 401);
        EXPECT_GT(line->PreferredWidth(), 400 - 31);
        EXPECT_LE(line->PreferredHeight(), line->Rectangle().Height() + 1);
    }
    list.RefillCells(600);
    EXPECT_NE(VisibleText(), first);
    text.ScrollToTop();
    EXPECT_EQ(VisibleText(), first);

    const int lines = text.LineCount();
    row.Rectangle().anchorMax.x = 1;  // the row now has the width of the list
    row.Rectangle().sizeDelta.x = 0;
    // Half the width must nearly double the number of lines. The text is not set again, so the
    // list's new width has to be noticed in the next frame.
    Rectangle::Of(scroll.Object())->sizeDelta.x = 200;
    Frame();
    EXPECT_GT(text.LineCount(), lines * 1.8);
}

}  // namespace
