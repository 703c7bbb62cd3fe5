#include "engine/draw/picture.h"

#include <SDL_image.h>
#include <png.h>

#include <ctime>
#include <thread>

#include "engine/draw/font.h"
#include "engine/draw/pen.h"
#include "engine/draw/pixel.h"
#include "engine/draw/raster.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

constexpr std::uint32_t Straight(std::uint32_t pixel) {
    const std::uint32_t alpha = Alpha(pixel);
    if (alpha == 0 || alpha == 255) return pixel;
    std::uint32_t straight = alpha << 24;
    for (int shift = 0; shift < 24; shift += 8)
        straight |= std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
    return straight;
}

// SDL finds out what the processor can do when it first needs to know. Several threads at once may
// get that wrong for good, and then it reads no sound any more.
[[maybe_unused]] const std::size_t KnownProcessor = SDL_SIMDGetAlignment();

// SDL remembers errors for each thread, and has to be told when one ends before the program does.
const std::thread::id MainThread = std::this_thread::get_id();
struct ThreadEnd {
    ~ThreadEnd() {
        if (std::this_thread::get_id() != MainThread) SDL_TLSCleanup();
    }
};

// A small file can hold a picture that takes all memory. How large it is stands elsewhere in each
// kind of file, but every decoder asks SDL for the room before it fills it.
constexpr std::size_t ANY = std::numeric_limits<std::size_t>::max();
thread_local std::size_t mostBytes = ANY;
void* Allocate(std::size_t bytes) {
    return bytes <= mostBytes ? std::malloc(bytes) : nullptr;
}
[[maybe_unused]] const int Allocates =
    SDL_SetMemoryFunctions(Allocate, std::calloc, std::realloc, std::free);

AssetRef<Texture> ToTexture(Surface surface, const std::string& name) {
    [[maybe_unused]] static thread_local const ThreadEnd end;
    // The same order of bytes on every machine: red first. Most pictures have it already.
    if (surface && surface->format->format != SDL_PIXELFORMAT_ABGR8888)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_ABGR8888, 0));
    if (!surface) {
        Log::Warning("Draw", "{} cannot be shown: {}", name, SDL_GetError());
        return nullptr;
    }
    auto texture = std::make_shared<Texture>(surface->w, surface->h);
    texture->name = name;
    for (int y = 0; y < surface->h; ++y) {
        std::uint32_t* row = texture->pixels.data() + y * surface->w;
        std::memcpy(row, static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch,
                    surface->w * sizeof *row);
        for (int x = 0; x < surface->w; ++x)
            row[x] = Scale(row[x] & 0xFFFFFF, Weight(Alpha(row[x]))) | (row[x] & 0xFF000000);
    }
    return texture;
}

AssetRef<Texture> Decode(SDL_RWops* file, const std::string& name) {
    // Some files show their kind nowhere else.
    const char* const ending = name.c_str() + name.rfind('.') + 1;
    return ToTexture({file ? IMG_LoadTyped_RW(file, 1, ending) : nullptr, SDL_FreeSurface}, name);
}

SDL_RWops* Open(std::span<const std::uint8_t> file) {
    return SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
}

// A small file can also keep its decoder busy for minutes, or have it hoard texts, in ways that
// differ with its kind. They all read on while they work, though: the file ends for who takes much
// longer than any ordinary picture does.
struct Reading {
    double end;  // in seconds of work, however busy the machine is
    std::size_t mostAtOnce;
    decltype(SDL_RWops::read) read;
    bool isCutOff = false;
};
thread_local Reading reading;

double WorkTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

std::size_t ReadInTime(SDL_RWops* file, void* bytes, std::size_t size, std::size_t count) {
    reading.isCutOff |= WorkTime() > reading.end;
    if (reading.isCutOff) return 0;
    return reading.read(file, bytes, size, std::min(count, reading.mostAtOnce));
}

// SDL's own way does not notice the end of a file, and may read the last chunk for ever.
SDL_Surface* LoadPng(SDL_RWops* file) {
    SDL_Surface* volatile surface = nullptr;
    png_structp png = png_create_read_struct(
        PNG_LIBPNG_VER_STRING, nullptr,
        [](png_structp png, png_const_charp why) {
            SDL_SetError("%s", why);
            png_longjmp(png, 1);
        },
        [](png_structp, png_const_charp) {});  // a file can hold very many small mistakes
    png_infop info = png_create_info_struct(png);
    png_set_read_fn(png, file, [](png_structp png, png_bytep bytes, std::size_t size) {
        auto* const file = static_cast<SDL_RWops*>(png_get_io_ptr(png));
        if (size > 0 && SDL_RWread(file, bytes, size, 1) == 0)
            png_error(png, "the file ends too early");
    });
    if (setjmp(png_jmpbuf(png)) == 0) {  // errors come back here
        png_read_info(png, info);
        png_set_expand(png);
        png_set_strip_16(png);
        png_set_gray_to_rgb(png);
        png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
        surface = SDL_CreateRGBSurfaceWithFormat(
            0, static_cast<int>(png_get_image_width(png, info)),
            static_cast<int>(png_get_image_height(png, info)), 32, SDL_PIXELFORMAT_ABGR8888);
        for (int pass = surface ? png_set_interlace_handling(png) : 0; pass > 0; --pass)
            for (int y = 0; y < surface->h; ++y)
                png_read_row(png, static_cast<png_bytep>(surface->pixels) + y * surface->pitch,
                             nullptr);
    } else {
        SDL_FreeSurface(surface);
        surface = nullptr;
    }
    png_destroy_read_struct(&png, &info, nullptr);
    return surface;
}

// What the web uses. A file may look like several kinds at once: whoever knows it reads it, so that
// no drawing (SVG) comes in as something else, which can take minutes.
struct WebKind {
    int (*isOne)(SDL_RWops*);
    SDL_Surface* (*load)(SDL_RWops*);
    std::size_t mostAtOnce = ANY;
};
constexpr WebKind WebKinds[] = {{IMG_isPNG, LoadPng},
                                {IMG_isJPG, IMG_LoadJPG_RW, 64},  // it would take much in advance
                                {IMG_isGIF, IMG_LoadGIF_RW},
                                {IMG_isWEBP, IMG_LoadWEBP_RW},
                                {IMG_isBMP, IMG_LoadBMP_RW}};

}  // namespace

AssetRef<Texture> DecodePicture(std::span<const std::uint8_t> file, const std::string& name) {
    return Decode(Open(file), name);
}

AssetRef<Texture> DecodeWebPicture(std::span<const std::uint8_t> file, const std::string& name) {
    constexpr std::size_t MOST = 2048 * 2048 * sizeof(std::uint32_t) + 1024;  // for SDL itself
    constexpr double LONGEST = 0.2;
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(Open(file), SDL_RWclose);
    for (const WebKind& kind : WebKinds) {
        if (!kind.isOne(source.get())) continue;
        reading = {WorkTime() + LONGEST, kind.mostAtOnce, std::exchange(source->read, ReadInTime)};
        mostBytes = MOST;
        Surface surface(kind.load(source.get()), SDL_FreeSurface);
        if (reading.isCutOff) {
            surface.reset();
            SDL_SetError("it takes too long");
        }
        auto texture = ToTexture(std::move(surface), name);
        mostBytes = ANY;
        return texture;
    }
    Log::Warning("Draw", "{} is no picture of a kind that the web uses", name);
    return nullptr;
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

void AddMissingPicture(Batch& batch, const Rect& place, std::string_view name, Color color) {
    const float edge = std::min({place.width, place.height, 64.0f}) / 16;
    const Rect inside{place.x + edge / 2, place.y + edge / 2, place.width - edge,
                      place.height - edge};
    FillRoundedRect(batch, place, 2 * edge, color * Color{0.55f, 0.62f, 0.68f, 1});
    FillRoundedRect(batch, inside, 1.5f * edge, color * Color{0.87f, 0.90f, 0.92f, 1});

    // The file's own name, as large as it fits.
    std::string_view label = name;
    label.remove_prefix(label.find_last_of('/') + 1);
    label = label.substr(0, label.find_last_of('.'));
    Font& font = *Font::Default();
    const float room = place.width - 4 * edge, atTen = AddText(nullptr, font, {}, label, 10, {});
    const int size = std::min({static_cast<int>(10 * room / std::max(atTen, 1.0f)),
                               static_cast<int>(place.height) / 3, 28});
    if (size < 6) return;
    const float measured = AddText(nullptr, font, {}, label, size, {});
    const Vector2 center = place.Center();
    const Vector2 start{std::round(center.x - measured / 2),
                        std::round(center.y - 0.35f * static_cast<float>(size))};
    AddText(&batch, font, start, label, size, color * Color{0.30f, 0.36f, 0.42f, 1});
}

bool SavePicture(const Texture& texture, const std::string& path) {
    std::vector<std::uint32_t> pixels = texture.pixels;
    for (std::uint32_t& pixel : pixels) pixel = Straight(pixel);
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), texture.width, texture.height, 32,
                                           texture.width * 4, SDL_PIXELFORMAT_ABGR8888),
        SDL_FreeSurface);
    if (surface && IMG_SavePNG(surface.get(), path.c_str()) == 0) return true;
    Log::Warning("Draw", "cannot save the picture {}: {}", path, SDL_GetError());
    return false;
}

}  // namespace engine
