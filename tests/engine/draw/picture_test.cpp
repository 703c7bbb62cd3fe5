/*
 * Checks how pictures are saved, loaded and decoded, how glyphs are placed and how UTF-8 is split
 * into characters. Most picture tests build a file, either with SavePicture() or byte by byte with
 * the small functions below, decode it and compare the pixels exactly. Failures must give an empty
 * result or a replacement and leave a message in loggedProblems, whose count grows through a test.
 * A new decode before such a count therefore changes the expected number.
 */
#include "engine/draw/picture.h"

#include <filesystem>
#include <fstream>

#include "engine/draw/font.h"
#include "engine/text/utf8.h"
#include "support/engine_test.h"

using namespace engine;
using namespace std::string_literals;

struct PictureTest : EngineTest {
    PictureTest() { std::filesystem::create_directories(folder); }
    const std::string path = folder + "/picture.png";
};

TEST_F(PictureTest, LoadsTheSavedPixels) {
    Texture texture(3, 2);
    // The lowest byte is red and the highest is opacity. Colours are already multiplied by the
    // opacity, so no colour byte may exceed it: 0x80800000 is full blue at half opacity.
    texture.pixels = {0xFF0000FF, 0xFF00FF00, 0xFFFF0000, 0, 0x80800000, 0xFFFFFFFF};
    ASSERT_TRUE(SavePicture(texture, path));
    const AssetRef<Texture> loaded = LoadPicture(path);
    EXPECT_EQ(loaded->width, 3);
    EXPECT_EQ(loaded->pixels, texture.pixels);

    std::ifstream file(path, std::ios::binary);
    const std::vector<char> bytes(std::istreambuf_iterator<char>(file), {});
    const std::span memory(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    EXPECT_EQ(DecodePicture(memory, "memory")->pixels, texture.pixels);
    EXPECT_TRUE(loggedProblems.empty());
    // 20 bytes end inside the PNG header: 8 for the signature, 8 for the chunk's length and type,
    // and 4 for the width.
    EXPECT_FALSE(DecodePicture(memory.first(20), "half")) << "cut off";
    EXPECT_EQ(loggedProblems.size(), 1);
}

// Files of opaque images with at most 256 colours contain a palette.
TEST_F(PictureTest, LoadsTheSavedPixelsOfImagesWithManyColors) {
    for (const int colors : {256, 257}) {
        Texture texture(colors, 2);
        // The second row repeats the first, so the image has exactly as many colours as columns.
        // The largest value, 256 * 0x1011 = 0x101100, leaves the opacity byte alone.
        for (int i = 0; i < 2 * colors; ++i) texture.pixels[i] = 0xFF000000 | i % colors * 0x1011;
        ASSERT_TRUE(SavePicture(texture, path));
        EXPECT_EQ(LoadPicture(path)->pixels, texture.pixels) << colors << " colours";
    }
}

// Writes the lowest byte first: Number(62, 4) gives 3E 00 00 00.
std::string Number(int value, int bytes) {
    std::string text;
    for (; bytes > 0; --bytes, value >>= 8) text += static_cast<char>(value);
    return text;
}
std::string BigEndian(int value) {
    return Number(value >> 8, 1) + Number(value, 1);
}

// Jpeg(), Gif() and WebP() return small files that contain large images.
std::string Jpeg(int width, int height) {
    // A Huffman table with a single code, which stands for 0.
    const std::string code = "\1" + std::string(16, 0);
    // The s suffix keeps the zero bytes, which would otherwise end the text. The height precedes
    // the width. The data byte 0x3F starts with two 0 bits, one code from each table, which make a
    // single even block of middle grey; the remaining 1 bits are padding.
    return "\xFF\xD8\xFF\xDB\0\x43\0"s + std::string(64, 1) + "\xFF\xC0\0\x0B\x08"s +
           BigEndian(height) + BigEndian(width) + "\1\1\x11\0"s + "\xFF\xC4\0\x14\0"s + code +
           "\xFF\xC4\0\x14\x10"s + code + "\xFF\xDA\0\x08\1\1\0\0\x3F\0"s + "\x3F\xFF\xD9";
}
std::string Gif(int width, int height) {
    // The data holds the codes 4 (clear), 0, 6, 7 and 5 (end). Codes 0, 6 and 7 stand for one, two
    // and three pixels of colour 0, which fill 3 x 2 pixels.
    const auto frame = [&](const char* color) {
        return "," + Number(0, 4) + Number(width, 2) + Number(height, 2) + "\x80"s + color +
               "\0\0\0\2\2\x84\x5F\0"s;
    };
    // The screen is 1 x 1, but the frames have the requested size. The second frame is blue, so a
    // decoder that returns the last frame instead of the first is noticed.
    return "GIF89a\1\0\1\0\0\0\0"s + frame("\xFF\1\1") + frame("\1\1\xFF") + ";";
}
std::string WebP(int width, int height) {
    // Width and height are stored minus one, in 14 bits each: 3 x 2 gives 2 | 1 << 14 = 0x4002.
    return "RIFF\x16\0\0\0WEBPVP8L\x0A\0\0\0\x2F"s + Number((width - 1) | (height - 1) << 14, 4) +
           "\x88\xFE\x47\xFF\x03";
}
std::string Bmp(int width, int height) {
    // Pixels start at byte 62, after headers of 14 and 40 bytes and two colours of 4 bytes. Each
    // pixel is one bit, and rows are padded to 4 bytes: 3 x 2 pixels take 8 bytes.
    return "BM" + Number(0, 8) + Number(62, 4) + Number(40, 4) + Number(width, 4) +
           Number(height, 4) + "\1\0\1\0"s + Number(0, 24) + "\1\1\xFF\0"s + Number(0, 4) +
           std::string((width + 31) / 32 * 4 * height, 0);
}

TEST_F(PictureTest, LimitsTheSizeAndTimeOfWebImages) {
    const auto png = [&](int width, int height) {
        SavePicture(Texture(width, height), path);
        return *ReadFile(path);
    };
    struct Kind {
        const char* name;
        std::function<std::string(int, int)> make;
        std::uint32_t color;
    };
    const Kind kinds[] = {{"png", png, 0},
                          {"jpeg", Jpeg, 0xFF808080},
                          {"gif", Gif, 0xFF0101FF},
                          {"webp", WebP, 0xFF0000FF},
                          {"bmp", Bmp, 0xFF0101FF}};
    // None of the files is a TGA file, so the format must be found from the content, not from the
    // name.
    const auto decode = [](const std::string& file) {
        return DecodeWebPicture({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()},
                                "face.tga");
    };
    for (const Kind& kind : kinds) {
        const AssetRef<Texture> picture = decode(kind.make(3, 2));
        ASSERT_TRUE(picture) << kind.name;
        EXPECT_EQ(picture->width, 3) << kind.name;
        EXPECT_EQ(picture->pixels, std::vector(6, kind.color)) << kind.name;
        EXPECT_FALSE(decode(kind.make(2049, 2048))) << kind.name;
        EXPECT_FALSE(decode(kind.make(3, 2).substr(0, 12))) << kind.name << ", cut off";
    }
    // Two refused files for each of the five kinds, with one message each. The four texts below
    // raise the count to 14.
    EXPECT_EQ(loggedProblems.size(), 10u);
    EXPECT_TRUE(decode(WebP(2048, 2048)));
    for (const char* other : {"", "P1 1 1 1", "<html>404</html>",
                              R"(RIFF....WEBPVP8 <svg width="8" height="8"></svg>)"})
        EXPECT_FALSE(decode(other)) << other;
    EXPECT_EQ(loggedProblems.size(), 14u);

    // A PNG file may contain an empty text chunk.
    EXPECT_TRUE(decode(png(3, 2).insert(33, "\0\0\0\0tEXt\0\0\0\0"s)));
    // This PNG file ends after a text chunk, without an image.
    EXPECT_FALSE(decode(png(3, 2).substr(0, 33) + "\0\0\0\2tEXta\0"s + Number(0, 4)));
    // This GIF file contains codes that it doesn't define.
    std::string damaged = Gif(3, 2);
    // The first byte is the length of the data block. It grows from 2 to 4 with the data, so that
    // just the codes are wrong and not the structure of the file.
    damaged.replace(damaged.find("\2\x84\x5F"), 3, "\4\x37\x6E\xFF\x7B");
    EXPECT_FALSE(decode(damaged));
    EXPECT_FALSE(decode(Gif(0, 2)));
    // This BMP file draws the same few pixels again and again. Decoding must stop after some time.
    EXPECT_FALSE(decode("BM" + Number(0, 8) + Number(58, 4) + Number(40, 4) + Number(8, 4) +
                        Number(8, 4) + "\1\0\x8\0\1\0\0\0"s + Number(0, 12) + Number(1, 4) +
                        Number(0, 8) + std::string(16 << 20, '\xFF')));
    // The picture has only 8 x 8 pixels, so the size limit can't stop it. The work comes from the
    // 16 MiB of drawing commands.
    EXPECT_TRUE(loggedProblems.back().ends_with("decoding takes too long"))
        << loggedProblems.back();
}

TEST_F(PictureTest, DecodesAnInterlacedGifWithATransparentColor) {
    // 0xC0 marks a frame with its own colours and interlaced rows, stored in the order 0, 2, 1.
    // The stored colours 1, 0, 1 thus become 1, 1, 0 from top to bottom, and colour 0 is
    // transparent. Without reordering, the gap would be in the middle.
    const std::string file =
        "GIF89a\1\0\1\0\0\0\0!\xF9\4\1\0\0\0\0,\0\0\0\0\1\0\3\0\xC0"
        "\xFF\1\1\1\1\xFF\2\2\x0C\x52\0;"s;
    for (const std::size_t missing : {0, 2}) {  // the last two bytes only mark the end
        const AssetRef<Texture> picture = DecodeWebPicture(
            {reinterpret_cast<const std::uint8_t*>(file.data()), file.size() - missing},
            "face.gif");
        ASSERT_TRUE(picture) << missing;
        EXPECT_EQ(picture->pixels, (std::vector<std::uint32_t>{0xFFFF0101, 0xFFFF0101, 0}));
    }
}

TEST_F(PictureTest, ReplacesAMissingFileByABoxWithItsName) {
    // Counts dark pixels that aren't fully transparent. A box with a name must have more of them
    // than one without.
    const auto ink = [](const Texture& texture) {
        return std::count_if(texture.pixels.begin(), texture.pixels.end(),
                             [](std::uint32_t pixel) { return (pixel & 255) < 0x70 && pixel; });
    };
    const AssetRef<Texture> box = LoadPicture("ui/common/panel.png");
    ASSERT_TRUE(box);
    ASSERT_EQ(loggedProblems.size(), 1);
    EXPECT_NE(loggedProblems[0].find("ui/common/panel.png"), std::string::npos)
        << loggedProblems[0];
    EXPECT_GT(ink(*box), ink(*MissingPicture("")));
    MissingPicture("too small for a name", 1, 1);
    EXPECT_FALSE(SavePicture(*box, "no/such/folder/picture.png"));
    // On Linux, this device can be opened, but writing to it fails as on a full disk. This covers
    // errors that appear after opening.
    EXPECT_EQ(WritePicture(*box, "/dev/full"), "cannot write /dev/full: No space left on device");
}

TEST_F(PictureTest, PlacesGlyphsOnTheBaseLine) {
    Font& font = *Font::Default();
    for (const char32_t letter : {U'H', U'羽'}) {
        const Glyph& glyph = font.Get(letter, 40, false);
        ASSERT_TRUE(glyph.picture);
        EXPECT_NEAR(glyph.rect.y, 0, 5);
        EXPECT_NEAR(glyph.rect.Top(), 32, 5);
        EXPECT_GE(glyph.rect.x, 0);
        EXPECT_LE(glyph.rect.Right(), glyph.advance + 1);
        // The same address shows that the glyph is kept and not made again.
        EXPECT_EQ(&glyph, &font.Get(letter, 40, false));
    }
    EXPECT_LT(font.Get(U'g', 40, false).rect.y, -5) << "reaches below";
    EXPECT_FALSE(font.Get(U' ', 40, false).picture);
    EXPECT_GT(font.Get(U' ', 40, false).advance, 5);
    EXPECT_GE(font.LineHeight(40), 40);
    // Three square characters of size 20 are about 60 wide.
    EXPECT_NEAR(AddText(nullptr, font, {}, "羽毛球", 20, {}), 60, 3);
    EXPECT_TRUE(loggedProblems.empty());

    // Without its file, a font has only empty characters. The game continues.
    const AssetRef<Font> none = Font::Load("no/such/font.ttf", "");
    EXPECT_GT(none->Get(U'a', 20, false).advance, 0);
    EXPECT_GT(none->LineHeight(20), 0);
    EXPECT_EQ(loggedProblems.size(), 1);
}

TEST(Utf8, ReplacesInvalidBytes) {
    struct Case {
        std::string_view text;
        std::u32string letters;
    };
    const Case cases[] = {
        {"aé羽😀", U"aé羽😀"},
        {"\xE7\xBE", U"\xFFFD"},          // the last byte is missing
        {"\x80z", U"\xFFFDz"},            // the first byte of the character is missing
        {"\xC0\xAFz", U"\xFFFD\xFFFDz"},  // a slash, encoded with two bytes instead of one
        {"\xED\xA0\x80", U"\xFFFD"},      // half of a surrogate pair
        {"\xF4\x90\x80\x80", U"\xFFFD"},  // beyond U+10FFFF, the last code point
        {"\xE7z", U"\xFFFDz"},            // the z after an incomplete character is kept
    };
    // The copy is needed because TakeCharacter() removes what it reads from the text. It must take
    // at least one byte each time, even from invalid input, or the loop below never ends.
    for (Case test : cases) {
        std::u32string letters;
        while (!test.text.empty()) letters += TakeCharacter(test.text);
        EXPECT_EQ(letters, test.letters);
    }
}
