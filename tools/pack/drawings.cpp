#include "pack/drawings.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <pugixml.hpp>
#include <set>
#include <thread>

#include "assets/xx_hash.h"
#include "engine/draw/picture.h"
#include "engine/files/files.h"

namespace pack {
namespace {

// Returns what is wrong with a drawing, or an empty string. Without this check, the decoder would
// silently leave out the missing end of a damaged file and the elements that it does not support.
std::string FindUnsupportedContent(const std::string& drawing) {
    pugi::xml_document xml;
    const auto parsed = xml.load_buffer(drawing.data(), drawing.size());
    if (!parsed) return fmt::format("is damaged or cut off: {}", parsed.description());
    static constexpr std::string_view NotSupported[] = {"text", "image", "use", "style"};
    // These elements only have an effect if another element refers to them. Unused ones are
    // accepted, because drawing programs often leave them behind.
    static constexpr std::string_view OnlyWhenReferenced[] = {"filter", "mask", "marker",
                                                              "clipPath", "pattern"};
    const pugi::xml_node unsupported = xml.find_node([&](const pugi::xml_node& node) {
        if (std::ranges::find(OnlyWhenReferenced, node.name()) != std::end(OnlyWhenReferenced))
            return drawing.find(fmt::format("#{})", node.attribute("id").value())) != drawing.npos;
        return std::ranges::find(NotSupported, node.name()) != std::end(NotSupported);
    });
    return unsupported
               ? fmt::format("<{}> cannot be drawn: use shapes and paths", unsupported.name())
               : "";
}

// Returns the PNG of a drawing, or an error. If the file `finished` exists, returns its content.
// Otherwise writes the PNG to the file `unfinished` and then renames it to `finished`, because
// other builds may read the same folder at any time.
engine::Result<std::string> Draw(const ContentFile& drawing, const std::string& finished,
                                 const std::string& unfinished) {
    if (auto known = engine::ReadFile(finished); known && !known->empty()) return known;
    const auto texture = engine::DecodePicture(
        {reinterpret_cast<const std::uint8_t*>(drawing.bytes.data()), drawing.bytes.size()},
        drawing.path);
    if (!texture) return {{}, "is not a valid SVG"};
    std::error_code ignored;  // another build may have written it already
    if (!engine::SavePicture(*texture, unfinished)) {
        std::filesystem::remove(unfinished, ignored);
        return {{}, "its image cannot be written to " + unfinished};
    }
    auto picture = engine::ReadFile(unfinished);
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

    std::vector<std::string> problems(drawings.size());
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < drawings.size();) {
            problems[i] = FindUnsupportedContent(drawings[i]->bytes);
            auto picture =
                Draw(*drawings[i], finished[i], fmt::format("{}.{}-{}", finished[i], getpid(), i));
            if (!picture) problems[i] = picture.error;
            drawings[i]->bytes = std::move(picture.value);
        }
    };
    {
        std::vector<std::jthread> threads(std::max(1u, std::thread::hardware_concurrency()) - 1);
        for (std::jthread& thread : threads) thread = std::jthread(work);
        work();
    }

    std::vector<std::string> errors;
    for (std::size_t i = 0; i < drawings.size(); ++i)
        if (!problems[i].empty()) errors.push_back(drawings[i]->path + ": " + problems[i]);
    const std::set<std::string> inUse(finished.begin(), finished.end());
    for (const std::string& path : engine::ListFiles(finishedFolder))
        if (std::error_code ignored; path.ends_with(".png") && !inUse.contains(path))
            std::filesystem::remove(path, ignored);
    return errors;
}

}  // namespace pack
