#include "engine/draw/picture.h"

#include <filesystem>
#include <fstream>

#include "engine/draw/font.h"
#include "engine/draw/utf8.h"
#include "support/engine_test.h"

using namespace engine;

struct PictureTest : EngineTest {
    PictureTest() { std::filesystem::create_directories(folder); }
    const std::string path = folder + "/picture.png";
};

TEST_F(PictureTest, ComeBackAsTheyWereSaved) {
    Texture texture(3, 2);
    texture.pixels = {0xFF0000FF, 0xFF00FF00, 0xFFFF0000, 0, 0x80800000, 0xFFFFFFFF};
    ASSERT_TRUE(SavePicture(texture, path));
    const AssetRef<Texture> loaded = LoadPicture(path);
    EXPECT_EQ(loaded->width, 3);
    EXPECT_EQ(loaded->pixels, texture.pixels);

    std::ifstream file(path, std::ios::binary);
    const std::vector<char> bytes(std::istreambuf_iterator<char>(file), {});
    const std::span memory(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    EXPECT_EQ(DecodePicture(memory, "memory")->pixels, texture.pixels);
    EXPECT_TRUE(complaints.empty());
    EXPECT_FALSE(DecodePicture(memory.first(20), "half")) << "cut off";
    EXPECT_EQ(complaints.size(), 1);
}

TEST_F(PictureTest, MissingOnesAreBoxesWithTheirName) {
    const auto ink = [](const Texture& texture) {
        return std::count_if(texture.pixels.begin(), texture.pixels.end(),
                             [](std::uint32_t pixel) { return (pixel & 255) < 0x70 && pixel; });
    };
    const AssetRef<Texture> box = LoadPicture("ui/common/panel.png");
    ASSERT_TRUE(box);
    ASSERT_EQ(complaints.size(), 1);
    EXPECT_NE(complaints[0].find("ui/common/panel.png"), std::string::npos) << complaints[0];
    EXPECT_GT(ink(*box), ink(*MissingPicture("")));
    MissingPicture("too small for a name", 1, 1);
    EXPECT_FALSE(SavePicture(*box, "no/such/folder/picture.png"));
}

TEST_F(PictureTest, LettersStandOnTheirLine) {
    Font& font = *Font::Default();
    for (const char32_t letter : {U'H', U'羽'}) {
        const Glyph& glyph = font.Get(letter, 40, false);
        ASSERT_TRUE(glyph.picture);
        EXPECT_NEAR(glyph.place.y, 0, 5);
        EXPECT_NEAR(glyph.place.Top(), 32, 5);
        EXPECT_GE(glyph.place.x, 0);
        EXPECT_LE(glyph.place.Right(), glyph.advance + 1);
        EXPECT_EQ(&glyph, &font.Get(letter, 40, false));
    }
    EXPECT_LT(font.Get(U'g', 40, false).place.y, -5) << "reaches below";
    EXPECT_FALSE(font.Get(U' ', 40, false).picture);
    EXPECT_GT(font.Get(U' ', 40, false).advance, 5);
    EXPECT_GE(font.LineHeight(40), 40);
    EXPECT_NEAR(AddText(nullptr, font, {}, "羽毛球", 20, {}), 60, 3);
    EXPECT_TRUE(complaints.empty());

    // A file that is not there costs the letters, not the game.
    const AssetRef<Font> none = Font::Load("no/such/font.ttf", "");
    EXPECT_GT(none->Get(U'a', 20, false).advance, 0);
    EXPECT_GT(none->LineHeight(20), 0);
    EXPECT_EQ(complaints.size(), 1);
}

TEST(Utf8, LettersComeOneByOne) {
    struct Case {
        std::string_view text;
        std::u32string letters;
    };
    const Case cases[] = {
        {"aé羽😀", U"aé羽😀"},
        {"\xE7\xBE", U"\xFFFD"},          // cut off
        {"\x80z", U"\xFFFDz"},            // begins in the middle
        {"\xC0\xAFz", U"\xFFFD\xFFFDz"},  // longer than need be
        {"\xED\xA0\x80", U"\xFFFD"},      // half of a pair
        {"\xF4\x90\x80\x80", U"\xFFFD"},  // beyond the last letter
        {"\xE7z", U"\xFFFDz"},            // the next letter is kept
    };
    for (Case test : cases) {
        std::u32string letters;
        while (!test.text.empty()) letters += TakeLetter(test.text);
        EXPECT_EQ(letters, test.letters);
    }
}
