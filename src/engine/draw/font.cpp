#include "engine/draw/font.h"

#include <SDL_ttf.h>

#include "engine/draw/pen.h"
#include "engine/draw/pixel.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/files/mapped_file.h"
#include "engine/tasks/log.h"
#include "engine/text/utf8.h"

namespace engine {
namespace {

// The distance from the base line to the top of a line, and the height of a line, relative to the
// font size. They are the same for all fonts, so that text stays in its place when the font
// changes.
constexpr float LineAscent = 0.965f, LineHeight = 1.17f;

// Stores many characters in a few large textures, row by row.
class GlyphPages {
  public:
    struct Place {
        Texture* page;
        int x, y;
    };

    static bool Fits(int width, int height) {
        return width + 2 * Gap <= Size && height + 2 * Gap <= Size;
    }
    Place Reserve(int width, int height) {
        if (x_ + width + Gap > Size) {
            x_ = Gap;
            y_ += rowHeight_ + Gap;
            rowHeight_ = 0;
        }
        if (pages_.empty() || y_ + height + Gap > Size) {
            pages_.push_back(std::make_unique<Texture>(Size, Size));
            x_ = y_ = Gap;
            rowHeight_ = 0;
        }
        const Place place{pages_.back().get(), x_, y_};
        x_ += width + Gap;
        rowHeight_ = std::max(rowHeight_, height);
        return place;
    }

    std::size_t Count() const { return pages_.size(); }

    static constexpr int Size = 1024;

  private:
    // Pixels between two characters. Without a gap, scaled characters would show parts of their
    // neighbours.
    static constexpr int Gap = 1;

    std::vector<std::unique_ptr<Texture>> pages_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;
};

class OutlineFont final : public Font {
  public:
    OutlineFont(const std::string& path, const std::string& boldPath) {
        TTF_Init();
        files_[false].path = path;
        files_[true].path = boldPath;
    }
    ~OutlineFont() override {
        for (File& file : files_) file.face.reset();
        TTF_Quit();
    }

    const Glyph& Get(char32_t character, int pixelSize, bool bold, int outline) override {
        pixelSize = std::clamp(pixelSize, 1, MaxPixels);
        outline = std::clamp(outline, 0, MaxOutline);
        const std::uint64_t key = character | static_cast<std::uint64_t>(pixelSize) << 32 |
                                  static_cast<std::uint64_t>(outline) << 48 |
                                  static_cast<std::uint64_t>(bold) << 63;
        const auto [found, isNew] = glyphs_.try_emplace(key);
        if (isNew) found->second = Make(character, pixelSize, bold, outline);
        return found->second;
    }
    float Ascent(int pixelSize) override {
        return std::round(engine::LineAscent * static_cast<float>(pixelSize));
    }
    float LineHeight(int pixelSize) override {
        return std::round(engine::LineHeight * static_cast<float>(pixelSize));
    }
    void ReleaseMemory() override {
        for (const File& file : files_)
            if (file.bytes) file.bytes->ReleaseMemory();
        // The characters on the screen take fewer pixels than the screen itself. With a lower
        // limit, they would have to be drawn again in each frame.
        const std::size_t screen = Screen::Width() * Screen::Height();
        const std::size_t maxPages = 2 + 2 * screen / (GlyphPages::Size * GlyphPages::Size);
        if (pages_.Count() <= maxPages) return;
        glyphs_.clear();
        pages_ = {};
        ++version;
    }

  private:
    static constexpr int MaxOutline = 32;

    // One of the two font files. It is mapped into memory, because SDL_ttf reads thousands of small
    // parts. Most of the file is never needed.
    struct File {
        std::string path;
        std::unique_ptr<MappedFile> bytes;
        std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)> face{nullptr, TTF_CloseFont};
        int pixelSize = 0;  // 0: not opened yet
    };

    // Returns the font at this size, or null if its file can't be read. All sizes share one
    // TTF_Font, because opening another one takes some milliseconds and a megabyte.
    TTF_Font* Face(int pixelSize, bool bold) {
        File& file = files_[bold];
        if (file.pixelSize == 0)
            Open(file, pixelSize);
        else if (file.face && file.pixelSize != pixelSize)
            TTF_SetFontSize(file.face.get(), pixelSize);
        file.pixelSize = pixelSize;
        return file.face.get();
    }

    void Open(File& file, int pixelSize) {
        auto mapped = MappedFile::Open(file.path);
        if (mapped) {
            file.bytes = std::move(*mapped);
            const std::string_view bytes = file.bytes->Bytes();
            file.face.reset(TTF_OpenFontRW(
                SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, pixelSize));
        }
        if (file.face)
            TTF_SetFontHinting(file.face.get(), TTF_HINTING_LIGHT);
        else if (!std::exchange(hasLoggedError_, true))
            Log::Error("Draw", "cannot load the font {}, so its characters are blank: {}",
                       file.path, mapped ? TTF_GetError() : mapped.error);
    }

    Glyph Make(char32_t character, int pixelSize, bool bold, int outline) {
        TTF_Font* face = Face(pixelSize, bold);
        if (!face) return {nullptr, {}, {}, static_cast<float>(pixelSize) / 2};
        int left = 0, advance = 0;
        TTF_GlyphMetrics32(face, character, &left, nullptr, nullptr, nullptr, &advance);
        Glyph glyph{nullptr, {}, {}, static_cast<float>(advance)};
        const Ink ink = Render(face, character, outline);
        if (ink.height == 0 || !GlyphPages::Fits(ink.width, ink.height)) return glyph;

        const GlyphPages::Place place = pages_.Reserve(ink.width, ink.height);
        for (int y = 0; y < ink.height; ++y)
            for (int x = 0; x < ink.width; ++x)
                place.page->pixels[(place.y + y) * GlyphPages::Size + place.x + x] =
                    ink.alpha[y * ink.width + x] * 0x01010101u;
        ++place.page->version;

        constexpr float PerPixel = 1.0f / GlyphPages::Size;
        const float width = static_cast<float>(ink.width), height = static_cast<float>(ink.height);
        glyph.picture = place.page;
        // The image starts where the character starts on the line, or further left if the character
        // extends beyond this point.
        glyph.rect = {static_cast<float>(std::min(left, 0) - outline),
                      static_cast<float>(TTF_FontAscent(face) - ink.top) - height, width, height};
        glyph.uv = {static_cast<float>(place.x) * PerPixel,
                    1 - (static_cast<float>(place.y) + height) * PerPixel, width * PerPixel,
                    height * PerPixel};
        return glyph;
    }

    // The rows of a character that are not empty. `top` is the position of the first one in the
    // image from SDL_ttf.
    struct Ink {
        int width = 0, height = 0, top = 0;
        std::vector<std::uint8_t> alpha;
    };

    static Ink Render(TTF_Font* face, char32_t character, int outline) {
        const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
            TTF_RenderGlyph32_Blended(face, character, {255, 255, 255, 255}), SDL_FreeSurface);
        if (!surface) return {};
        Ink ink{surface->w + 2 * outline, surface->h + 2 * outline, -outline, {}};
        ink.alpha.resize(ink.width * ink.height);
        const std::vector<std::uint32_t> brush = RoundBrush(outline);
        const auto alphaAt = [&](int x, int y) -> std::uint32_t {
            if (x < 0 || x >= surface->w || y < 0 || y >= surface->h) return 0;
            return Alpha(reinterpret_cast<const std::uint32_t*>(
                static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch)[x]);
        };
        for (int y = 0; y < surface->h; ++y)
            for (int x = 0; x < surface->w; ++x) {
                const std::uint32_t alpha = alphaAt(x, y);
                // Inside the character, the brush covers nothing that it does not also cover from
                // the edge. Drawing it there anyway would take up to 0.2 seconds for a large text.
                const bool isInside = std::min({alpha, alphaAt(x - 1, y), alphaAt(x + 1, y),
                                                alphaAt(x, y - 1), alphaAt(x, y + 1)}) == 255;
                if (isInside)
                    ink.alpha[(y + outline) * ink.width + x + outline] = 255;
                else if (alpha > 0)
                    Stamp(ink, x, y, alpha, brush, outline);
            }
        const auto isEmpty = [&](int row) {
            const auto first = ink.alpha.begin() + row * ink.width;
            return std::all_of(first, first + ink.width, [](std::uint8_t a) { return a == 0; });
        };
        while (ink.height > 0 && isEmpty(ink.height - 1)) --ink.height;
        int above = 0;
        while (above < ink.height && isEmpty(above)) ++above;
        ink.alpha.erase(ink.alpha.begin(), ink.alpha.begin() + above * ink.width);
        ink.height -= above;
        ink.top += above;
        return ink;
    }

    // Returns the round shape that each pixel becomes in an outline. Values range from 0 to 256.
    static std::vector<std::uint32_t> RoundBrush(int radius) {
        std::vector<std::uint32_t> brush;
        for (int y = -radius; y <= radius; ++y)
            for (int x = -radius; x <= radius; ++x) {
                const float away = Length(Vector2{static_cast<float>(x), static_cast<float>(y)});
                const float cover = Clamp01(static_cast<float>(radius) + 0.5f - away);
                brush.push_back(static_cast<std::uint32_t>(cover * 256));
            }
        if (radius == 0) brush = {256};
        return brush;
    }
    static void Stamp(Ink& ink, int x, int y, std::uint32_t alpha,
                      const std::vector<std::uint32_t>& brush, int radius) {
        const int size = 2 * radius + 1;
        for (int i = 0; i < size * size; ++i) {
            std::uint8_t& pixel = ink.alpha[(y + i / size) * ink.width + x + i % size];
            pixel = std::max(pixel, static_cast<std::uint8_t>(alpha * brush[i] >> 8));
        }
    }

    std::array<File, 2> files_;  // [0]: regular, [1]: bold
    std::unordered_map<std::uint64_t, Glyph> glyphs_;
    GlyphPages pages_;
    bool hasLoggedError_ = false;
};

// The font of texts that have no font of their own. cmake/fonts.cmake creates its files.
struct DefaultFont {
    AssetRef<Font> font =
        Font::Load(BesideProgram("fonts/regular.otf"), BesideProgram("fonts/bold.otf"));
};

}  // namespace

AssetRef<Font> Font::Load(const std::string& path, const std::string& boldPath) {
    return std::make_shared<OutlineFont>(path, boldPath);
}

const AssetRef<Font>& Font::Default() {
    return Engine::Part<DefaultFont>().font;
}

float AddText(Batch* batch, Font& font, Vector2 start, std::string_view text, int pixelSize,
              Color color, bool bold) {
    float x = start.x;
    while (!text.empty()) {
        const Glyph& glyph = font.Get(TakeCharacter(text), pixelSize, bold);
        if (batch && glyph.picture) {
            const Rect rect{x + glyph.rect.x, start.y + glyph.rect.y, glyph.rect.width,
                            glyph.rect.height};
            AddPicture(*batch, glyph.picture, rect, glyph.uv, color);
        }
        x += glyph.advance;
    }
    return x - start.x;
}

}  // namespace engine
