// Decodes images from the internet, with limits for memory and time.
#include <SDL_image.h>
#include <gif_lib.h>
#include <png.h>

#include <array>
#include <ctime>

#include "engine/draw/picture.h"
#include "engine/draw/surface.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

// A small file can contain an image that needs all memory. Each format stores the size in another
// way, but all decoders allocate the pixels through SDL, so the limit is applied there.
constexpr std::size_t Unlimited = std::numeric_limits<std::size_t>::max();
thread_local std::size_t maxAllocation = Unlimited;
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

// Replaces SDL_image's PNG decoder, which does not notice the end of an incomplete file and may try
// to read its last chunk forever. This function fails instead.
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

// Goes to the first frame of a GIF file. Returns false if there is none, or if it is empty. Sets
// transparent to the index of the transparent colour, if the frame has one.
bool FindFrame(GifFileType* gif, int& transparent) {
    GifRecordType record = UNDEFINED_RECORD_TYPE;
    while (DGifGetRecordType(gif, &record) == GIF_OK && record == EXTENSION_RECORD_TYPE) {
        int kind = 0;
        GifByteType* block = nullptr;  // its first byte is the length of the rest
        int state = DGifGetExtension(gif, &kind, &block);
        while (state == GIF_OK && block) {
            GraphicsControlBlock control{};
            if (kind == GRAPHICS_EXT_FUNC_CODE &&
                DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK)
                transparent = control.TransparentColor;
            state = DGifGetExtensionNext(gif, &block);
        }
    }
    return record == IMAGE_DESC_RECORD_TYPE && DGifGetImageDesc(gif) == GIF_OK &&
           gif->Image.Width > 0 && gif->Image.Height > 0;
}

// Returns the colours of the current frame. Those that the file doesn't define are transparent.
std::array<std::uint32_t, 256> Colors(const GifFileType& gif, int transparent) {
    std::array<std::uint32_t, 256> colors{};
    const ColorMapObject* const map = gif.Image.ColorMap ? gif.Image.ColorMap : gif.SColorMap;
    for (int i = 0; map && i < map->ColorCount; ++i) {
        const GifColorType& color = map->Colors[i];
        if (i != transparent)
            colors[i] = 0xFF000000u | color.Blue << 16 | color.Green << 8 | color.Red;
    }
    return colors;
}

// SDL_image's GIF decoder writes to wrong addresses if the file is damaged. This function decodes
// the first frame with giflib.
SDL_Surface* LoadGif(SDL_RWops* file) {
    // Reads a missing byte as 0, which ends the pixels. The last bytes of some files are missing.
    const auto read = [](GifFileType* gif, GifByteType* bytes, int size) {
        *bytes = 0;
        const std::size_t count =
            SDL_RWread(static_cast<SDL_RWops*>(gif->UserData), bytes, 1, size);
        return size == 1 ? 1 : static_cast<int>(count);
    };
    const auto close = [](GifFileType* gif) { DGifCloseFile(gif, nullptr); };
    const std::unique_ptr<GifFileType, decltype(close)> gif(DGifOpen(file, read, nullptr), close);
    int transparent = NO_TRANSPARENT_COLOR;
    if (!gif || !FindFrame(gif.get(), transparent)) {
        SDL_SetError("the file has no frame");
        return nullptr;
    }
    const GifImageDesc& frame = gif->Image;
    Surface surface(
        SDL_CreateRGBSurfaceWithFormat(0, frame.Width, frame.Height, 32, SDL_PIXELFORMAT_ABGR8888),
        SDL_FreeSurface);
    if (!surface) return nullptr;

    const auto colors = Colors(*gif, transparent);
    // An interlaced frame stores each eighth row first, then the rows between them.
    struct Pass {
        int first, step;
    };
    std::vector<Pass> passes{{0, 1}};
    if (frame.Interlace) passes = {{0, 8}, {4, 8}, {2, 4}, {1, 2}};
    std::vector<GifPixelType> row(frame.Width);
    for (const Pass& pass : passes)
        for (int y = pass.first; y < frame.Height; y += pass.step) {
            if (DGifGetLine(gif.get(), row.data(), frame.Width) != GIF_OK) {
                SDL_SetError("%s", GifErrorString(gif->Error));
                return nullptr;
            }
            auto* const pixels = reinterpret_cast<std::uint32_t*>(
                static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch);
            std::transform(row.begin(), row.end(), pixels,
                           [&](GifPixelType index) { return colors[index]; });
        }
    return surface.release();
}

// The accepted formats, each with its own decoder. If SDL_image chose the decoder, it might take
// the file for an SVG, which can take minutes.
struct WebFormat {
    int (*hasFormat)(SDL_RWops*);
    SDL_Surface* (*load)(SDL_RWops*);
    std::size_t maxBytesPerRead = Unlimited;
};
constexpr WebFormat WebFormats[] = {
    {IMG_isPNG, LoadPng},
    {IMG_isJPG, IMG_LoadJPG_RW, 64},  // reads 64 bytes at once, to check the time often
    {IMG_isGIF, LoadGif},
    {IMG_isWEBP, IMG_LoadWEBP_RW},
    {IMG_isBMP, IMG_LoadBMP_RW}};

}  // namespace

AssetRef<Texture> DecodeWebPicture(std::span<const std::uint8_t> file, const std::string& name) {
    // The memory for the pixels of the largest image, and 1024 bytes for SDL's own data.
    constexpr std::size_t MaxBytes = 2048 * 2048 * sizeof(std::uint32_t) + 1024;
    constexpr double MaxSeconds = 0.2;
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
        SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_RWclose);
    for (const WebFormat& format : WebFormats) {
        if (!format.hasFormat(source.get())) continue;
        reading = {WorkTime() + MaxSeconds, format.maxBytesPerRead,
                   std::exchange(source->read, ReadInTime)};
        maxAllocation = MaxBytes;
        Surface surface(format.load(source.get()), SDL_FreeSurface);
        if (reading.hasTimedOut) {
            surface.reset();
            SDL_SetError("decoding takes too long");
        }
        auto texture = ToTexture(std::move(surface), name);
        maxAllocation = Unlimited;
        return texture;
    }
    Log::Warning("Draw", "{} is not a PNG, JPEG, GIF, WebP or BMP image", name);
    return nullptr;
}

}  // namespace engine
