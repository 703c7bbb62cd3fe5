#include "pack/drawings.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <future>
#include <map>
#include <pugixml.hpp>
#include <regex>
#include <set>
#include <thread>

#include "assets/xx_hash.h"
#include "engine/draw/picture.h"
#include "engine/files/files.h"

namespace pack {
namespace {

using Words = std::set<std::string_view>;

// The elements that the decoder can draw, each with the attributes that only it has. The decoder
// silently ignores all others.
const std::map<std::string_view, Words> Elements = {
    {"svg", {"x", "y", "width", "height", "viewBox", "preserveAspectRatio", "version", "xmlns"}},
    {"g", {}},
    {"defs", {}},
    {"path", {"d"}},
    {"rect", {"x", "y", "width", "height", "rx", "ry"}},
    {"circle", {"cx", "cy", "r"}},
    {"ellipse", {"cx", "cy", "rx", "ry"}},
    {"line", {"x1", "y1", "x2", "y2"}},
    {"polyline", {"points"}},
    {"polygon", {"points"}},
    {"linearGradient",
     {"x1", "y1", "x2", "y2", "gradientUnits", "gradientTransform", "spreadMethod"}},
    {"radialGradient",
     {"cx", "cy", "r", "fx", "fy", "gradientUnits", "gradientTransform", "spreadMethod"}},
    {"stop", {"offset", "stop-color", "stop-opacity"}},
};
const Words CommonAttributes = {
    // all
    "id", "class", "style", "transform", "display", "opacity",
    // surfaces
    "fill", "fill-opacity", "fill-rule", "clip-rule",
    // lines
    "stroke", "stroke-width", "stroke-opacity", "stroke-linecap", "stroke-linejoin",
    "stroke-miterlimit", "stroke-dasharray", "stroke-dashoffset"};
const Words ColorAttributes = {"fill", "stroke", "stop-color"};
const Words ColorNames = {"none",    "black", "white", "gray",  "grey",  "red",
                          "magenta", "blue",  "cyan",  "green", "yellow"};

// Drawing programs add these elements. They are never visible.
bool IsNote(std::string_view element) {
    static const Words notes = {"title", "desc", "metadata"};
    return notes.contains(element) || element.starts_with("sodipodi:") ||
           element.starts_with("inkscape:");
}

// Drawing programs often leave these elements behind in <defs>. There they are only visible if an
// attribute refers to them, which is an error.
bool IsUnused(const pugi::xml_node& node) {
    static const Words effects = {"clipPath", "filter", "marker", "mask", "pattern"};
    return effects.contains(node.name()) && node.parent().name() == std::string_view("defs");
}

// Finds out whether the decoder draws everything in a drawing.
class DrawingCheck {
  public:
    explicit DrawingCheck(const ContentFile& drawing) : drawing_(drawing) {}

    // Returns the first error in the node and everything in it, or an empty string.
    std::string FindError(const pugi::xml_node& node) {
        const std::string_view name = node.name();
        if (node.type() != pugi::node_element || IsNote(name) || IsUnused(node)) return "";
        std::string error = FindErrorInTag(node);
        if (!error.empty()) {
            const auto position = static_cast<std::size_t>(node.offset_debug());
            return fmt::format("{}:{}: {}", drawing_.path, LineNumberAt(drawing_.bytes, position),
                               error);
        }
        if (name.ends_with("Gradient")) gradients_.insert(node.attribute("id").value());
        for (const pugi::xml_node& child : node)
            if (error = FindError(child); !error.empty()) break;
        return error;
    }

  private:
    std::string FindErrorInTag(const pugi::xml_node& tag) const {
        const auto element = Elements.find(tag.name());
        if (element == Elements.end())
            return fmt::format("<{}> cannot be drawn: use shapes and paths", tag.name());
        for (const pugi::xml_attribute& attribute : tag.attributes()) {
            const std::string_view name = attribute.name(), value = attribute.value();
            const bool isOfProgram = name.find(':') != name.npos;  // such as inkscape:label
            if (!isOfProgram && !element->second.contains(name) && !CommonAttributes.contains(name))
                return fmt::format("the attribute {} of <{}> has no effect", name, tag.name());
            std::string error =
                name == "style" ? FindErrorInStyle(value) : FindErrorInValue(name, value);
            if (!error.empty()) return error;
        }
        return "";
    }

    // Finds errors in a list such as "fill:#102030; opacity:0.5".
    std::string FindErrorInStyle(std::string_view style) const {
        static const std::regex entry(R"(([\w-]+)\s*:\s*([^;]*[^;\s]))");
        for (std::cregex_iterator found(style.begin(), style.end(), entry), end; found != end;
             ++found)
            if (std::string error = FindErrorInValue((*found)[1].str(), (*found)[2].str());
                !error.empty())
                return error;
        return "";
    }

    // Finds errors in a colour and in a reference to a gradient.
    std::string FindErrorInValue(std::string_view name, std::string_view value) const {
        if (const std::size_t url = value.find("url("); url != value.npos) {
            const std::string_view target = value.substr(url, value.find(')', url) - url);
            if (!target.starts_with("url(#") || !gradients_.contains(target.substr(5)))
                return fmt::format("{}=\"{}\": there is no such gradient above this line", name,
                                   value);
        } else if (ColorAttributes.contains(name) && !ColorNames.contains(value) &&
                   !value.starts_with('#') && !value.starts_with("rgb(")) {
            return fmt::format("{}=\"{}\": write the colour as #RRGGBB", name, value);
        }
        return "";
    }

    const ContentFile& drawing_;
    std::set<std::string, std::less<>> gradients_;  // the ids of those above the current element
};

// Returns the first error in a drawing, or an empty string. Without this check, the decoder would
// silently leave out the missing end of a damaged file and whatever it does not support.
std::string FindErrorIn(const ContentFile& drawing) {
    pugi::xml_document xml;
    const auto parsed = xml.load_buffer(drawing.bytes.data(), drawing.bytes.size());
    if (!parsed)
        return fmt::format("{}: is damaged or cut off: {}", drawing.path, parsed.description());
    return DrawingCheck(drawing).FindError(xml.document_element());
}

// Returns the PNG of a drawing, or an error. If the file `finished` exists, returns its content.
// Otherwise writes the PNG to the file `unfinished` and then renames it to `finished`, because
// other builds may read the same folder at any time. Throws if the PNG can't be written, for
// example because the disk is full.
engine::Result<std::string> Draw(const ContentFile& drawing, const std::string& finished,
                                 const std::string& unfinished) {
    if (auto known = engine::ReadFile(finished); known && !known->empty()) return known;
    const auto texture = engine::DecodePicture(
        {reinterpret_cast<const std::uint8_t*>(drawing.bytes.data()), drawing.bytes.size()},
        drawing.path);
    if (!texture) return {{}, "is not a valid SVG"};
    std::error_code ignored;  // another build may have written it already
    if (const std::string error = engine::WritePicture(*texture, unfinished); !error.empty()) {
        std::filesystem::remove(unfinished, ignored);
        throw std::runtime_error(error);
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

    std::vector<std::string> errors(drawings.size());
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < drawings.size();) {
            errors[i] = FindErrorIn(*drawings[i]);
            auto picture =
                Draw(*drawings[i], finished[i], fmt::format("{}.{}-{}", finished[i], getpid(), i));
            if (!picture) errors[i] = drawings[i]->path + ": " + picture.error;
            drawings[i]->bytes = std::move(picture.value);
        }
    };
    {
        std::vector<std::future<void>> threads(std::max(1u, std::thread::hardware_concurrency()));
        for (auto& thread : threads) thread = std::async(std::launch::async, work);
        for (auto& thread : threads) thread.get();
    }

    std::erase(errors, "");
    const std::set<std::string> inUse(finished.begin(), finished.end());
    for (const std::string& path : engine::ListFiles(finishedFolder))
        if (std::error_code ignored; path.ends_with(".png") && !inUse.contains(path))
            std::filesystem::remove(path, ignored);
    return errors;
}

}  // namespace pack
