#include "engine/draw/font.h"

#include <SDL_ttf.h>

#include "engine/draw/pen.h"
#include "engine/draw/pixel.h"
#include "engine/draw/utf8.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

// Of the package fonts-wqy-microhei.
constexpr const char* DefaultFontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

// Many small pictures in a few large ones, filled row by row.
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

    static constexpr int Size = 1024;

  private:
    static constexpr int Gap = 1;  // so that a stretched letter does not show its neighbours

    std::vector<std::unique_ptr<Texture>> pages_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;
};

class OutlineFont final : public Font {
  public:
    explicit OutlineFont(std::string path) : path_(std::move(path)) { TTF_Init(); }
    ~OutlineFont() override {
        faces_.clear();
        TTF_Quit();
    }

    const Glyph& Get(char32_t letter, int pixelSize, bool bold) override {
        const std::uint64_t key = letter | static_cast<std::uint64_t>(pixelSize) << 32 |
                                  static_cast<std::uint64_t>(bold) << 63;
        const auto [found, isNew] = glyphs_.try_emplace(key);
        if (isNew) found->second = Make(letter, pixelSize, bold);
        return found->second;
    }
    float Ascent(int pixelSize) override {
        TTF_Font* face = Face(pixelSize);
        return static_cast<float>(face ? TTF_FontAscent(face) : pixelSize);
    }
    float LineHeight(int pixelSize) override {
        TTF_Font* face = Face(pixelSize);
        return static_cast<float>(face ? TTF_FontHeight(face) : pixelSize);
    }

  private:
    TTF_Font* Face(int pixelSize) {
        pixelSize = std::clamp(pixelSize, 1, MostPixels);
        const auto [found, isNew] = faces_.try_emplace(pixelSize, nullptr, TTF_CloseFont);
        auto& face = found->second;
        if (!isNew) return face.get();
        face.reset(TTF_OpenFont(path_.c_str(), pixelSize));
        if (face)
            TTF_SetFontHinting(face.get(), TTF_HINTING_LIGHT);
        else if (!std::exchange(complained_, true))
            Log::Error("Draw", "no letters without the font {}: {}", path_, TTF_GetError());
        return face.get();
    }

    Glyph Make(char32_t letter, int pixelSize, bool bold) {
        const float size = static_cast<float>(pixelSize);
        TTF_Font* face = Face(pixelSize);
        if (!face) return {nullptr, {}, {}, size / 2};
        int left = 0, advance = 0;
        TTF_GlyphMetrics32(face, letter, &left, nullptr, nullptr, nullptr, &advance);
        // Bold letters are drawn broader than they are, as far as small Chinese ones stay legible.
        const float broader = bold ? size / 24 : 0;
        Glyph glyph{nullptr, {}, {}, static_cast<float>(advance) + std::round(broader / 2)};
        const Ink ink = Render(face, letter, broader);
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
        // A letter that reaches back over the pen begins at the edge of its picture.
        glyph.place = {static_cast<float>(std::min(left, 0)),
                       static_cast<float>(TTF_FontAscent(face) - ink.top) - height, width, height};
        glyph.uv = {static_cast<float>(place.x) * PerPixel,
                    1 - (static_cast<float>(place.y) + height) * PerPixel, width * PerPixel,
                    height * PerPixel};
        return glyph;
    }

    // The rows of a letter that are not empty.
    struct Ink {
        int width = 0, height = 0, top = 0;
        std::vector<std::uint8_t> alpha;
    };

    static Ink Render(TTF_Font* face, char32_t letter, float broader) {
        const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
            TTF_RenderGlyph32_Blended(face, letter, {255, 255, 255, 255}), SDL_FreeSurface);
        if (!surface) return {};
        const int more = static_cast<int>(std::ceil(broader));
        Ink ink{surface->w + more, 0, 0, {}};
        int filled = 0;  // rows up to the last with ink
        for (int y = 0; y < surface->h; ++y) {
            const auto* row = reinterpret_cast<const std::uint32_t*>(
                static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch);
            const auto alpha = [&](int x) {
                return x >= 0 && x < surface->w ? static_cast<float>(Alpha(row[x])) : 0.0f;
            };
            bool empty = true;
            for (int x = 0; x < ink.width; ++x) {
                // Each point becomes a stroke to the right, whose last pixel is only partly full.
                float most = alpha(x);
                for (int back = 1; back <= more; ++back)
                    most =
                        std::max(most, alpha(x - back) *
                                           std::min(1.0f, broader - static_cast<float>(back - 1)));
                ink.alpha.push_back(static_cast<std::uint8_t>(most));
                empty = empty && most < 1;
            }
            if (!empty) filled = static_cast<int>(ink.alpha.size()) / ink.width;
            if (empty && filled == 0) {
                ink.alpha.clear();
                ++ink.top;
            }
        }
        ink.height = filled;
        return ink;
    }

    std::string path_;
    std::map<int, std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)>> faces_;  // by size
    std::unordered_map<std::uint64_t, Glyph> glyphs_;
    GlyphPages pages_;
    bool complained_ = false;
};

struct DefaultFont {
    AssetRef<Font> font = Font::Load(DefaultFontFile);
};

}  // namespace

AssetRef<Font> Font::Load(const std::string& path) {
    return std::make_shared<OutlineFont>(path);
}

const AssetRef<Font>& Font::Default() {
    return Engine::Part<DefaultFont>().font;
}

float AddText(Batch* batch, Font& font, Vector2 start, std::string_view text, int pixelSize,
              Color color, bool bold) {
    float x = start.x;
    while (!text.empty()) {
        const Glyph& glyph = font.Get(TakeLetter(text), pixelSize, bold);
        if (batch && glyph.picture) {
            const Rect place{x + glyph.place.x, start.y + glyph.place.y, glyph.place.width,
                             glyph.place.height};
            AddPicture(*batch, glyph.picture, place, glyph.uv, color);
        }
        x += glyph.advance;
    }
    return x - start.x;
}

}  // namespace engine
