#include "engine/draw/picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <map>
#include <thread>

#include "engine/draw/font.h"
#include "engine/draw/pen.h"
#include "engine/draw/pixel.h"
#include "engine/draw/raster.h"
#include "engine/draw/surface.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

constexpr std::uint32_t Straight(std::uint32_t pixel) {
    const std::uint32_t alpha = Alpha(pixel);
    if (alpha == 0 || alpha == 255) return pixel;
    std::uint32_t straight = alpha << 24;
    for (int shift = 0; shift < 24; shift += 8)
        straight |= std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
    return straight;
}

// SDL detects the features of the processor when they are first needed. If this happens on several
// threads at once, the result can be wrong, and sounds fail to load. So it is done here, before
// other threads start.
[[maybe_unused]] const std::size_t KnownProcessor = SDL_SIMDGetAlignment();

// SDL stores error messages for each thread. All threads except the main one have to free theirs.
const std::thread::id MainThread = std::this_thread::get_id();
struct ThreadEnd {
    ~ThreadEnd() {
        if (std::this_thread::get_id() != MainThread) SDL_TLSCleanup();
    }
};

// Returns a surface with one byte per pixel, whose PNG file is about half as large. Returns null if
// the image has more than 256 colours or transparent parts.
Surface ToPalette(const Texture& texture) {
    std::map<std::uint32_t, std::uint8_t> colors;
    for (const std::uint32_t pixel : texture.pixels) {
        colors.try_emplace(pixel, static_cast<std::uint8_t>(colors.size()));
        if (colors.size() > 256 || Alpha(pixel) != 255) return {nullptr, SDL_FreeSurface};
    }
    Surface surface(
        SDL_CreateRGBSurfaceWithFormat(0, texture.width, texture.height, 8, SDL_PIXELFORMAT_INDEX8),
        SDL_FreeSurface);
    if (!surface) return surface;
    // The file will contain the whole palette, so the palette has only the colours in use.
    const std::unique_ptr<SDL_Palette, decltype(&SDL_FreePalette)> palette(
        SDL_AllocPalette(static_cast<int>(colors.size())), SDL_FreePalette);
    for (const auto& [pixel, index] : colors) {
        const SDL_Color color{static_cast<std::uint8_t>(pixel),
                              static_cast<std::uint8_t>(pixel >> 8),
                              static_cast<std::uint8_t>(pixel >> 16), 255};
        SDL_SetPaletteColors(palette.get(), &color, index, 1);
    }
    SDL_SetSurfacePalette(surface.get(), palette.get());
    for (int y = 0; y < texture.height; ++y) {
        auto* const row = static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch;
        std::transform(&texture.pixels[y * texture.width],
                       &texture.pixels[y * texture.width] + texture.width, row,
                       [&](std::uint32_t pixel) { return colors[pixel]; });
    }
    return surface;
}

AssetRef<Texture> Decode(SDL_RWops* file, const std::string& name) {
    // Some formats can only be recognized by the extension.
    const char* const ending = name.c_str() + name.rfind('.') + 1;
    return ToTexture({file ? IMG_LoadTyped_RW(file, 1, ending) : nullptr, SDL_FreeSurface}, name);
}

}  // namespace

AssetRef<Texture> ToTexture(Surface surface, const std::string& name) {
    [[maybe_unused]] static thread_local const ThreadEnd end;
    // Converts to 0xAABBGGRR, the format of textures. Most images already have it.
    if (surface && surface->format->format != SDL_PIXELFORMAT_ABGR8888)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_ABGR8888, 0));
    if (!surface) {
        Log::Warning("Draw", "cannot decode the image {}: {}", name, SDL_GetError());
        return nullptr;
    }
    auto texture = std::make_shared<Texture>(surface->w, surface->h);
    texture->name = name;
    const auto premultiplied = [](auto pixel, auto) {
        return Scale(pixel & 0xFFFFFF, Weight(Alpha(pixel))) | (pixel & 0xFF000000);
    };
    for (int y = 0; y < surface->h; ++y) {
        const auto* row = static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch;
        Blend(texture->pixels.data() + y * surface->w, reinterpret_cast<const std::uint32_t*>(row),
              surface->w, premultiplied);
    }
    return texture;
}

Surface ToSurface(const Texture& texture) {
    Surface surface(SDL_CreateRGBSurfaceWithFormat(0, texture.width, texture.height, 32,
                                                   SDL_PIXELFORMAT_ABGR8888),
                    SDL_FreeSurface);
    if (surface)
        std::ranges::transform(texture.pixels, static_cast<std::uint32_t*>(surface->pixels),
                               Straight);
    return surface;
}

AssetRef<Texture> DecodePicture(std::span<const std::uint8_t> file, const std::string& name) {
    return Decode(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), name);
}

AssetRef<Texture> LoadPicture(const std::string& path) {
    AssetRef<Texture> texture = Decode(SDL_RWFromFile(path.c_str(), "rb"), path);
    return texture ? texture : MissingPicture(path);
}

AssetRef<Texture> MissingPicture(const std::string& name, int width, int height) {
    auto texture = std::make_shared<Texture>(width, height);
    texture->name = name;
    Batch batch;
    AddMissingPicture(batch, {1, 1, static_cast<float>(width) - 2, static_cast<float>(height) - 2},
                      name);
    Raster(*texture).Draw(batch);
    return texture;
}

void AddMissingPicture(Batch& batch, const Rect& rect, std::string_view name, Color color) {
    const float edge = std::min({rect.width, rect.height, 64.0f}) / 16;
    const Rect inside{rect.x + edge / 2, rect.y + edge / 2, rect.width - edge, rect.height - edge};
    FillRoundedRect(batch, rect, 2 * edge, color * Color{0.55f, 0.62f, 0.68f, 1});
    FillRoundedRect(batch, inside, 1.5f * edge, color * Color{0.87f, 0.90f, 0.92f, 1});

    // The label is the file name without folder and extension, as large as it fits.
    std::string_view label = name;
    label.remove_prefix(label.find_last_of('/') + 1);
    label = label.substr(0, label.find_last_of('.'));
    Font& font = *Font::Default();
    const float room = rect.width - 4 * edge, atTen = AddText(nullptr, font, {}, label, 10, {});
    const int size = std::min({static_cast<int>(10 * room / std::max(atTen, 1.0f)),
                               static_cast<int>(rect.height) / 3, 28});
    if (size < 6) return;
    const float measured = AddText(nullptr, font, {}, label, size, {});
    const Vector2 center = rect.Center();
    const Vector2 start{std::round(center.x - measured / 2),
                        std::round(center.y - 0.35f * static_cast<float>(size))};
    AddText(&batch, font, start, label, size, color * Color{0.30f, 0.36f, 0.42f, 1});
}

std::string WritePicture(const Texture& texture, const std::string& path) {
    Surface surface = ToPalette(texture);
    if (!surface) surface = ToSurface(texture);
    errno = 0;
    // IMG_SavePNG_RW() does not notice a full disk. Only closing the file reports it. Newer
    // versions of SDL_RWFromFile() refuse devices, such as /dev/full in tests.
    std::FILE* const opened = surface ? std::fopen(path.c_str(), "wb") : nullptr;
    SDL_RWops* const file = opened ? SDL_RWFromFP(opened, SDL_TRUE) : nullptr;
    const bool isEncoded = file && IMG_SavePNG_RW(surface.get(), file, 0) == 0;
    if (file && SDL_RWclose(file) == 0 && isEncoded) return "";
    // SDL's own messages do not say that the disk is full.
    return fmt::format("cannot write {}: {}", path, errno ? std::strerror(errno) : SDL_GetError());
}

bool SavePicture(const Texture& texture, const std::string& path) {
    const std::string error = WritePicture(texture, path);
    if (!error.empty()) Log::Warning("Draw", "{}", error);
    return error.empty();
}

}  // namespace engine
