// Decodes images from the internet, with limits for memory and time.
#include <SDL_image.h>
#include <png.h>

#include <ctime>

#include "engine/draw/picture.h"
#include "engine/draw/surface.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

// A small file can contain an image that needs all memory. Each format stores the size in another
// way, but all decoders allocate the pixels through SDL, so the limit is applied there.
constexpr std::size_t UNLIMITED = std::numeric_limits<std::size_t>::max();
thread_local std::size_t maxAllocation = UNLIMITED;
void* Allocate(std::size_t bytes) {
    return bytes <= maxAllocation ? std::malloc(bytes) : nullptr;
}
[[maybe_unused]] const int Allocates =
    SDL_SetMemoryFunctions(Allocate, std::calloc, std::realloc, std::free);

// A small file can also keep its decoder busy for minutes or make it store huge texts. All decoders
// read the file while they work, so reading fails when the time is over.
struct Reading {
    // When this thread has used this much CPU time, in seconds, reading fails.
    double end;
    std::size_t maxBytesPerRead;
    decltype(SDL_RWops::read) read;
    bool hasTimedOut = false;
};
thread_local Reading reading;

double WorkTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

std::size_t ReadInTime(SDL_RWops* file, void* bytes, std::size_t size, std::size_t count) {
    reading.hasTimedOut |= WorkTime() > reading.end;
    if (reading.hasTimedOut) return 0;
    return reading.read(file, bytes, size, std::min(count, reading.maxBytesPerRead));
}

// SDL_image's PNG decoder ignores the end of the file and may read the last chunk forever. This
// function stops there.
SDL_Surface* LoadPng(SDL_RWops* file) {
    SDL_Surface* volatile surface = nullptr;
    png_structp png = png_create_read_struct(
        PNG_LIBPNG_VER_STRING, nullptr,
        [](png_structp png, png_const_charp reason) {
            SDL_SetError("%s", reason);
            png_longjmp(png, 1);
        },
        [](png_structp, png_const_charp) {});  // ignores warnings: there can be very many
    png_infop info = png_create_info_struct(png);
    png_set_read_fn(png, file, [](png_structp png, png_bytep bytes, std::size_t size) {
        auto* const file = static_cast<SDL_RWops*>(png_get_io_ptr(png));
        if (size > 0 && SDL_RWread(file, bytes, size, 1) == 0)
            png_error(png, "the file ends too early");
    });
    if (setjmp(png_jmpbuf(png)) == 0) {  // after an error, libpng jumps back to this line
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

// The accepted formats, each with its own decoder. If SDL_image chose the decoder, it might take
// the file for an SVG, which can take minutes.
struct WebFormat {
    int (*hasFormat)(SDL_RWops*);
    SDL_Surface* (*load)(SDL_RWops*);
    std::size_t maxBytesPerRead = UNLIMITED;
};
constexpr WebFormat WebFormats[] = {
    {IMG_isPNG, LoadPng},
    {IMG_isJPG, IMG_LoadJPG_RW, 64},  // reads 64 bytes at once, to check the time often
    {IMG_isGIF, IMG_LoadGIF_RW},
    {IMG_isWEBP, IMG_LoadWEBP_RW},
    {IMG_isBMP, IMG_LoadBMP_RW}};

}  // namespace

AssetRef<Texture> DecodeWebPicture(std::span<const std::uint8_t> file, const std::string& name) {
    // The memory for the pixels of the largest image, and 1024 bytes for SDL's own data.
    constexpr std::size_t MAX_BYTES = 2048 * 2048 * sizeof(std::uint32_t) + 1024;
    constexpr double MAX_SECONDS = 0.2;
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
        SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_RWclose);
    for (const WebFormat& format : WebFormats) {
        if (!format.hasFormat(source.get())) continue;
        reading = {WorkTime() + MAX_SECONDS, format.maxBytesPerRead,
                   std::exchange(source->read, ReadInTime)};
        maxAllocation = MAX_BYTES;
        Surface surface(format.load(source.get()), SDL_FreeSurface);
        if (reading.hasTimedOut) {
            surface.reset();
            SDL_SetError("decoding takes too long");
        }
        auto texture = ToTexture(std::move(surface), name);
        maxAllocation = UNLIMITED;
        return texture;
    }
    Log::Warning("Draw", "{} is not a PNG, JPEG, GIF, WebP or BMP image", name);
    return nullptr;
}

}  // namespace engine
