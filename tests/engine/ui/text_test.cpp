/*
 * Checks how text is split into lines, measured and drawn. The tests of `TextLines` use a font
 * with fixed widths, so their results can be counted by hand. The others put text on the canvas of
 * the fixture and compare measures, pixels or vertices. Those about releasing watch the version of
 * the default font or the memory of the process, and depend on how many frames were drawn before.
 */
#include "engine/ui/text.h"

#include <fstream>

#include "engine/text/utf8.h"
#include "engine/ui/image.h"
#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

// A font with fixed widths and without images.
class TestFont : public Font {
  public:
    // Characters below U+2000 are 10 wide and the others 20, so "羽毛球" takes 60 and "one two "
    // takes 80.
    const Glyph& Get(char32_t character, int, bool, int) override {
        return character < 0x2000 ? narrow_ : wide_;
    }
    float Ascent(int pixelSize) override { return static_cast<float>(pixelSize); }
    float LineHeight(int pixelSize) override { return static_cast<float>(pixelSize); }

  private:
    Glyph narrow_{nullptr, {}, {}, 10}, wide_{nullptr, {}, {}, 20};
};

// Returns how many KB of the font files are in memory. The kernel lists each mapping as a line that
// names its file, and lines with sizes.
long FontFilesInMemory() {
    // If this can't be opened, the loop doesn't run and the result is 0. The test that uses it
    // therefore first checks for more than 0.
    std::ifstream mappings("/proc/self/smaps");
    long size = 0;
    bool isFont = false;
    for (std::string line; std::getline(mappings, line);) {
        // A line without a size starts the next mapping and decides whether its sizes count. Some
        // lines at the end of a mapping have no size either, but they come after its "Rss:" line,
        // so resetting the flag there does no harm.
        if (line.find(" kB") == line.npos) isFont = line.ends_with(".otf");
        // `std::stol` skips the spaces before the number and stops at " kB".
        if (isFont && line.starts_with("Rss:")) size += std::stol(line.substr(4));
    }
    return size;
}

TEST(TextLines, BreaksLinesBetweenWordsAndChineseCharacters) {
    struct {
        std::string_view text;
        // A negative width sets no limit, so only `\n` ends a line.
        float width;
        // A `|` stands between two lines. The space at a break stays at the end of the upper line
        // and counts: "one two " fills its 80 exactly. A final `\n` opens one more line, which is
        // empty, as in "one|two|".
        std::string_view lines;
    } cases[] = {
        {"one two three", 80, "one two |three"},
        {"one two", -1, "one two"},
        {"one\ntwo\n", -1, "one|two|"},
        {"one\u00A0two three", 100, "one\u00A0two |three"},
        {"a b\u00A0c d", 40, "a |b\u00A0c |d"},
        {"abcdefgh", 40, "abcd|efgh"},
        {"羽毛球比赛", 60, "羽毛球|比赛"},
        {"羽毛球，比赛", 60, "羽毛|球，比|赛"},  // no comma at the start of a line
        {"羽毛《球》赛", 60, "羽毛|《球》|赛"},  // no opening bracket at the end of a line
        {"得分 21:19 胜利", 80, "得分 |21:19 胜|利"},
        // A single character is not left alone on the last line.
        {"赢了比赛，谢谢。", 120, "赢了比赛，|谢谢。"},
        {"赢了比赛，再来。\n好", 140, "赢了比赛，|再来。|好"},
        {"<b>a</b> <color=red>b</color>", -1, "a b"},
        {"a < b <c> </d>", -1, "a < b <c> </d>"},
        {"", 10, ""},
    };
    TestFont font;
    for (const auto& [text, width, expected] : cases) {
        TextLines lines;
        lines.Set(text, {&font, 1, 10, false, false, true, 1}, width);
        std::u32string broken;
        for (const TextLines::Line& line : lines.Lines()) {
            // The first line is recognized by its address, so `Lines()` has to return the same
            // container each time.
            if (&line != &lines.Lines().front()) broken += '|';
            for (int i = line.first; i < line.last; ++i) broken += lines.Characters()[i].code;
        }
        std::u32string wanted;
        // `TakeCharacter` also removes the character from `rest`, which ends the loop. Both sides
        // are then compared by code point, not by byte.
        for (std::string_view rest = expected; !rest.empty();) wanted += TakeCharacter(rest);
        EXPECT_TRUE(broken == wanted) << text;
    }
}

TEST(TextLines, AppliesColorAndSizeTags) {
    TestFont font;
    TextLines lines;
    // Closing a color tag returns to the color around it, so c is blue and d is red again. Sizes
    // are multiplied by the scale of 2: 30 becomes 60 for e, and the basic 10 becomes 20 for f.
    // The line is as high as its largest character.
    lines.Set("a<color=#FF0000>b<color=blue>c</color>d</color><size=30>e</size>f",
              {&font, 2, 10, false, false, true, 1}, -1);
    const auto& characters = lines.Characters();
    ASSERT_EQ(characters.size(), 6u);
    EXPECT_FALSE(characters[0].hasColor);
    EXPECT_EQ(characters[1].color, Color(1, 0, 0));
    EXPECT_EQ(characters[2].color, Color(0, 0, 1));
    EXPECT_EQ(characters[3].color, Color(1, 0, 0));
    EXPECT_EQ(characters[4].pixelSize, 60);
    EXPECT_EQ(characters[5].pixelSize, 20);
    EXPECT_EQ(lines.Height(), 60);
}

TEST_F(UiTest, TextMeasuresItsPreferredSize) {
    Text& text = Add<Text>(canvas, {0, 0, 200, 100});
    text.text = "羽毛球";
    const float line = text.PreferredHeight();
    EXPECT_NEAR(text.PreferredWidth(), 3 * 28, 2);
    text.text = "羽毛球羽毛球羽毛球";
    // The preferred width ignores the rectangle: nine characters need about 252 units although the
    // text is only 200 wide.
    EXPECT_NEAR(text.PreferredWidth(), 9 * 28, 4);
    // Without an argument, the height is that for the text's own width. 252 units don't fit into
    // 200, so there are two lines, but in a width of 1000 there is one.
    EXPECT_EQ(text.PreferredHeight(), 2 * line);
    EXPECT_EQ(text.PreferredHeight(1000), line);
    text.wrap = false;
    EXPECT_EQ(text.PreferredHeight(), line);
}

// Each size of the window needs its own images of the characters. Neither a text nor the name of a
// missing picture may use an image that was released while the node or its canvas was hidden.
TEST_F(UiTest, TextIsDrawnAgainAfterItsCharactersWereReleased) {
    SceneObject& other = SceneObject::Create("Other");
    Canvas& otherCanvas = other.AddComponent<Canvas>();
    Text& visible = Add<Text>(canvas, {0, 700, 750, 600}, "Visible");
    Text& inactive = Add<Text>(canvas, {0, 0, 750, 300}, "Inactive");
    Text& onOther = Add<Text>(other, {0, 300, 750, 300}, "OnOther");
    for (Text* text : {&visible, &inactive, &onOther}) {
        text->text = "天地玄黄宇宙洪荒日月";
        text->fontSize = 200;
    }
    Image& missing = Add<Image>(canvas, {300, 300, 300, 300});
    missing.sprite = Sprite::Of(std::make_shared<Texture>(1, 1));
    missing.sprite->texture->Unload();
    missing.sprite->name = "missing.png";
    // This copy is what the last drawing has to match, pixel by pixel.
    const std::vector<std::uint32_t> frame = Screen::Draw().pixels;

    inactive.Object().SetActive(false);
    missing.color.a = 0;
    otherCanvas.SetEnabled(false);
    const std::uint32_t version = Font::Default()->version;
    // Each new width asks for the characters of `visible` in another size, until a change of the
    // version shows that images were released. The three hidden nodes aren't drawn meanwhile. The
    // limit of 1000 keeps the loop from running forever if the version stays the same.
    for (int width = 750; Font::Default()->version == version; width += 4) {
        ASSERT_LT(width, 1000);
        Screen::SetSize(width, 2 * width);
        Screen::Draw();
    }
    // The window needs its first size again, or the pixels could not be equal.
    Screen::SetSize(750, 1334);
    inactive.Object().SetActive(true);
    missing.color.a = 1;
    otherCanvas.SetEnabled(true);
    EXPECT_EQ(Screen::Draw().pixels, frame);
}

TEST_F(UiTest, CharactersOfEarlierTextsAreReleasedButNotThoseOnTheScreen) {
    Text& text = Add<Text>(canvas, {0, 0, 750, 1300});
    text.text = "天地玄黄宇宙洪荒日月";
    const std::uint32_t version = Font::Default()->version;
    // Each font size needs its own images, so those of the earlier sizes pile up until the version
    // changes.
    for (text.fontSize = 100; Font::Default()->version == version; ++text.fontSize) {
        ASSERT_LT(text.fontSize, 200);
        Screen::Draw();
    }
    // The loop has raised the size once more after its last drawing, so the first of these frames
    // draws a new size and the others repeat it. None of them may cause another release.
    for (int frame = 0; frame < 5; ++frame) Screen::Draw();
    EXPECT_EQ(Font::Default()->version, version + 1);
}

TEST_F(UiTest, FontFilesAreReleasedAfterTheyWereRead) {
    Text& text = Add<Text>(canvas, {0, 0, 750, 1300});
    text.text = "天地玄黄<b>宇宙洪荒</b>";
    Screen::Draw();
    EXPECT_GT(FontFilesInMemory(), 0);
    Screen::Draw();
    // The sum covers each mapped .otf file, so a single one left in memory fails the test.
    EXPECT_EQ(FontFilesInMemory(), 0);
}

TEST_F(UiTest, TextDrawsOutlinesAndBold) {
    Text& text = Add<Text>(canvas, {10, 10, 200, 60});
    text.text = "羽毛球";
    text.color = {1, 0, 0};
    text.outlineColor = {0, 0, 1};
    // Counts the pixels in which one color channel is brighter than half. Shift 0 selects red, the
    // color of the text, and shift 16 selects blue, the color of the outline.
    const auto ink = [](int shift) {
        const Texture& frame = Screen::Draw();
        return std::ranges::count_if(
            frame.pixels, [shift](std::uint32_t pixel) { return (pixel >> shift & 255) > 127; });
    };
    const auto regular = ink(0);
    EXPECT_GT(regular, 100);
    EXPECT_EQ(ink(16), 0);
    text.outline = 3;
    // The outline lies around the characters and must not cover them, so the red area stays nearly
    // the same.
    EXPECT_NEAR(static_cast<double>(ink(0)), static_cast<double>(regular), 10);
    EXPECT_GT(ink(16), regular);
    text.fontStyle = FontStyle::Bold;
    EXPECT_GT(ink(0), 1.2 * static_cast<double>(regular));
}

TEST_F(UiTest, DarkTextDarkensBrightWords) {
    Text& text = Add<Text>(canvas, {10, 10, 200, 60});
    text.text = "<color=#FFA200>羽</color>";
    // Reads the color from the first vertex of the mesh, so nothing has to be rendered.
    const auto drawWith = [&](Color color) {
        text.color = color;
        Batch mesh;
        text.Draw(mesh);
        return mesh.Vertices().front().color;
    };
    EXPECT_EQ(drawWith({1, 1, 1}).r, 0xFF);
    const Color32 word = drawWith({0, 0, 0});
    EXPECT_LT(word.r, 0xA0);
    // The hue is kept if g / r stays 0xA2 / 0xFF. Multiplied out, this needs no division, and the
    // tolerance of 0xFF allows g to be off by one through rounding.
    EXPECT_NEAR(word.g * 0xFF, word.r * 0xA2, 0xFF) << "another hue";
}

TEST_F(UiTest, EnlargedTextIsAsSharpAsLargeText) {
    Text& text = Add<Text>(canvas, {10, 10, 200, 60});
    text.text = "羽毛球";
    text.color = {1, 0, 0};
    // Counts the pixels that are neither clearly red nor clearly black, which are those at the
    // edges. Size 30 at scale 2 covers the same area as size 60 at scale 1, so an enlarged image
    // of small characters would show up as wider edges.
    const auto blurredPixels = [&](int fontSize, float scale) {
        text.fontSize = fontSize;
        text.Transform().SetLocalScale({scale, scale, 1});
        Frame();
        return std::ranges::count_if(Screen::Draw().pixels, [](std::uint32_t pixel) {
            return (pixel & 255) > 50 && (pixel & 255) < 200;
        });
    };
    const auto large = blurredPixels(60, 1), enlarged = blurredPixels(30, 2);
    EXPECT_GT(large, 0);
    EXPECT_LT(static_cast<double>(enlarged), 1.2 * static_cast<double>(large));
}

TEST_F(UiTest, TextMarksNothingOnAnEmptyLine) {
    Text& text = Add<Text>(canvas, {0, 0, 200, 200});
    text.text = "\n羽毛\n\n球";
    // The characters 0 to 5 are `\n`, 羽, 毛, `\n`, `\n` and 球. They form four lines, of which the
    // first and the third are empty, so two rectangles remain.
    EXPECT_EQ(text.RectsOf(0, 6).size(), 2u);
    // Caret 5 stands before 球 and caret 0 on the empty first line. Both are at the start of a
    // line.
    EXPECT_EQ(text.CaretRect(5).x, text.CaretRect(0).x);
}

TEST_F(UiTest, TextLimitsTheFontSize) {
    Text& text = Add<Text>(canvas, {0, 0, 700, 700});
    // The second size still fits into an `int` of 32 bits, but twice its value would not. Each of
    // the two characters may become at most `MaxPixels` wide.
    text.text = "<size=3000>羽</size><size=2000000000>A</size>";
    Frame();
    Screen::Draw();
    EXPECT_LE(text.PreferredWidth(), 2 * Font::MaxPixels);
}

}  // namespace
}  // namespace engine
