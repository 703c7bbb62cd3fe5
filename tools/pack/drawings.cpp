#include "pack/drawings.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <set>
#include <thread>

#include "assets/xx_hash.h"
#include "engine/draw/picture.h"
#include "engine/files/files.h"

namespace pack {
namespace {

// Empty when it is no drawing.
std::string Draw(const ContentFile& drawing, const std::string& finished,
                 const std::string& unfinished) {
    const std::string known = engine::ReadFile(finished).value;
    if (!known.empty()) return known;
    const auto texture = engine::DecodePicture(
        {reinterpret_cast<const std::uint8_t*>(drawing.bytes.data()), drawing.bytes.size()},
        drawing.path);
    if (!texture) return {};
    if (!engine::SavePicture(*texture, unfinished)) return {};
    std::string picture = engine::ReadFile(unfinished).value;
    std::error_code ignored;  // another build may have been faster
    std::filesystem::rename(unfinished, finished, ignored);
    return picture;
}

}  // namespace

std::vector<std::string> DrawPictures(const std::vector<ContentFile*>& drawings,
                                      const std::string& finishedFolder) {
    if (drawings.empty()) return {};
    std::filesystem::create_directories(finishedFolder);
    std::vector<std::string> finished;
    for (const ContentFile* drawing : drawings)
        finished.push_back(
            fmt::format("{}/{:016x}.png", finishedFolder, XXHash::Hash64(drawing->bytes)));

    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < drawings.size();)
            drawings[i]->bytes =
                Draw(*drawings[i], finished[i], fmt::format("{}.{}-{}", finished[i], getpid(), i));
    };
    {
        std::vector<std::jthread> others(std::max(1u, std::thread::hardware_concurrency()) - 1);
        for (std::jthread& other : others) other = std::jthread(work);
        work();
    }

    std::vector<std::string> mistakes;
    for (const ContentFile* drawing : drawings)
        if (drawing->bytes.empty()) mistakes.push_back(drawing->path + ": is no drawing");
    const std::set<std::string> inUse(finished.begin(), finished.end());
    for (const std::string& path : engine::ListFiles(finishedFolder))
        if (std::error_code ignored; path.ends_with(".png") && !inUse.contains(path))
            std::filesystem::remove(path, ignored);
    return mistakes;
}

}  // namespace pack
