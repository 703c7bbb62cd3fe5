#include "panel_pictures.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>

#include "engine/draw/picture.h"
#include "picture_sheet.h"

using dev::PanelPicture;
using engine::AssetRef;
using engine::Texture;

namespace {

const std::filesystem::path PictureFolder = "tests/tools/panels";
constexpr const char* ReportFile = "build/changed_panels.png";

// In stored pictures, pixels of these colours are as in another picture: the previous one of the
// same walk, or the one of the page behind the panel.
constexpr std::array<std::uint32_t, 2> Unchanged = {0xFF808080, 0xFF908080};
// The previous picture of the walk, and the page. Null: there is none.
using KnownPictures = std::array<AssetRef<Texture>, 2>;

struct Change {
    std::string name;
    AssetRef<Texture> stored;   // null: the panel is new
    AssetRef<Texture> current;  // null: the panel no longer exists
    AssetRef<Texture> image;    // at half the screen's size
    KnownPictures known = {};
};

std::string FileOf(const std::string& panel) {
    return (PictureFolder / (panel + ".png")).string();
}

// Returns the picture to compare: at a quarter of the screen's size.
AssetRef<Texture> Reduce(const Texture& image) {
    const Texture& half = image.Half();
    auto picture = std::make_shared<Texture>(half.width, half.height);
    picture->pixels = half.pixels;
    return picture;
}

// Similar colours, and how different they are.
struct ColorGroup {
    std::vector<std::uint32_t> colors;
    int range = 0;  // the largest difference in the channel in which they differ most
    int shift = 0;  // of this channel

    explicit ColorGroup(std::vector<std::uint32_t> all) : colors(std::move(all)) {
        for (const int channel : {0, 8, 16})
            if (const auto [min, max] = Range(channel); max - min > range)
                range = max - min, shift = channel;
    }
    std::pair<int, int> Range(int channel) const {
        const auto value = [=](std::uint32_t color) { return int(color >> channel & 255); };
        const auto [min, max] = std::ranges::minmax_element(colors, {}, value);
        return {value(*min), value(*max)};
    }
    std::uint32_t Middle() const {
        std::uint32_t middle = 0xFF000000;
        for (const int channel : {0, 8, 16}) {
            const auto [min, max] = Range(channel);
            middle |= std::uint32_t(min + max) / 2 << channel;
        }
        return middle;
    }
};

// Returns this colour, or a similar one if it is one of those in Unchanged.
std::uint32_t OtherThanUnchanged(std::uint32_t color) {
    return std::ranges::find(Unchanged, color) == Unchanged.end() ? color : color + 1;
}

// Saves a picture with at most 256 colours, which halves the size of the file.
bool SaveReduced(const Texture& picture, const std::string& file) {
    constexpr std::size_t MaxColors = 254;  // and Unchanged
    constexpr int MaxRange = 24;            // colours with a smaller difference become the same
    std::set<std::uint32_t> all(picture.pixels.begin(), picture.pixels.end());
    for (const std::uint32_t color : Unchanged) all.erase(color);
    if (all.empty()) all.insert(0xFF000000);
    std::vector<ColorGroup> groups{ColorGroup({all.begin(), all.end()})};
    while (groups.size() < MaxColors) {
        ColorGroup& widest = *std::ranges::max_element(groups, {}, &ColorGroup::range);
        if (widest.range <= MaxRange) break;
        const auto [min, max] = widest.Range(widest.shift);
        const auto isLower = [shift = widest.shift, middle = (min + max) / 2](std::uint32_t color) {
            return int(color >> shift & 255) <= middle;
        };
        const auto upper = std::ranges::partition(widest.colors, isLower);
        ColorGroup other({upper.begin(), upper.end()});
        widest = ColorGroup({widest.colors.begin(), upper.begin()});
        groups.push_back(std::move(other));
    }
    std::map<std::uint32_t, std::uint32_t> replacements;
    for (const std::uint32_t color : Unchanged) replacements[color] = color;
    for (const ColorGroup& group : groups)
        for (const std::uint32_t color : group.colors)
            replacements[color] = OtherThanUnchanged(group.Middle());
    Texture reduced(picture.width, picture.height);
    std::ranges::transform(picture.pixels, reduced.pixels.begin(),
                           [&](std::uint32_t color) { return replacements[color]; });
    return engine::SavePicture(reduced, file);
}

// Returns whether no colour channel differs by more than the tolerance. Channels have values up to
// 255.
bool AreSimilar(std::uint32_t one, std::uint32_t other, int tolerance = 32) {
    for (int shift = 0; shift < 24; shift += 8)
        if (std::abs(int(one >> shift & 255) - int(other >> shift & 255)) > tolerance) return false;
    return true;
}

// Returns the picture to store, in which pixels that are as in a known picture have a colour of
// Unchanged. Short rows of such pixels stay, because they would make the file larger.
AssetRef<Texture> LeaveOutUnchanged(const Texture& picture, const KnownPictures& known) {
    constexpr int Tolerance = 16, MinCount = 4;
    auto difference = std::make_shared<Texture>(picture.width, picture.height);
    std::ranges::transform(picture.pixels, difference->pixels.begin(), OtherThanUnchanged);
    for (std::size_t i = known.size(); i-- > 0;) {  // the previous picture is preferred
        if (!known[i]) continue;
        int same = 0;  // number of similar pixels before this one
        for (std::size_t at = 0; at < picture.pixels.size(); ++at) {
            same = AreSimilar(picture.pixels[at], known[i]->pixels[at], Tolerance) ? same + 1 : 0;
            if (same >= MinCount)
                std::fill_n(&difference->pixels[at + 1 - MinCount], MinCount, Unchanged[i]);
        }
    }
    return difference;
}

// Returns whether the page is visible behind a panel. If the pictures of other panels referred to
// it because they share some colours with it, they would seem to change whenever it does.
bool ShowsPage(const Texture& picture, const Texture& page) {
    int same = 0;
    for (std::size_t i = 0; i < picture.pixels.size(); ++i)
        same += AreSimilar(picture.pixels[i], page.pixels[i]);
    return 2 * same > std::ssize(picture.pixels);
}

// Returns the stored picture, with the pixels that its file leaves out because they are as in a
// known picture.
AssetRef<Texture> LoadStored(const std::string& file, const KnownPictures& known) {
    const AssetRef<Texture> stored = engine::LoadPicture(file);
    auto complete = std::make_shared<Texture>(stored->width, stored->height);
    complete->pixels = stored->pixels;
    for (std::size_t i = 0; i < known.size(); ++i) {
        if (!known[i] || known[i]->pixels.size() != stored->pixels.size()) continue;
        for (std::size_t at = 0; at < stored->pixels.size(); ++at)
            if (stored->pixels[at] == Unchanged[i]) complete->pixels[at] = known[i]->pixels[at];
    }
    return complete;
}

// Other compilers and processors round differently, which can change a few pixels a little. Stored
// pictures have slightly different colours, so a small difference only counts in many pixels.
bool AreSimilar(const Texture& one, const Texture& other) {
    constexpr int MaxDifferent = 3;  // pixels; the smallest icons have about 20
    constexpr int SmallDifference = 17, MaxSlightlyDifferent = 40;
    int different = 0, slightlyDifferent = 0;
    for (std::size_t i = 0; i < one.pixels.size(); ++i) {
        different += !AreSimilar(one.pixels[i], other.pixels[i]);
        slightlyDifferent += !AreSimilar(one.pixels[i], other.pixels[i], SmallDifference);
    }
    return different <= MaxDifferent && slightlyDifferent <= MaxSlightlyDifferent;
}

// Returns the names of the stored pictures.
std::set<std::string> StoredPictures() {
    std::set<std::string> names;
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(PictureFolder, ignored))
        if (file.path().extension() == ".png") names.insert(file.path().stem().string());
    return names;
}

std::vector<Change> FindChanges(const std::vector<PanelPicture>& panels) {
    std::vector<Change> changes;
    std::map<std::string, AssetRef<Texture>> reduced;
    for (const PanelPicture& panel : panels)
        if (panel.image) reduced[panel.name] = Reduce(*panel.image);
    std::set<std::string> unused = StoredPictures();
    for (const PanelPicture& panel : panels) {
        const bool isStored = unused.erase(panel.name) > 0;
        if (!panel.image) continue;
        Change change{panel.name, nullptr, reduced[panel.name], panel.image};
        if (panel.previous) change.known[0] = Reduce(*panel.previous);
        if (panel.page != panel.name) change.known[1] = reduced[panel.page];
        if (isStored) change.stored = LoadStored(FileOf(panel.name), change.known);
        // A damaged file, for example after a merge conflict, is loaded as an image of another
        // size.
        if (isStored && change.stored->pixels.size() != change.current->pixels.size())
            change.stored = nullptr;
        if (!change.stored || !AreSimilar(*change.stored, *change.current))
            changes.push_back(change);
    }
    for (const std::string& name : unused)
        changes.push_back({name, engine::LoadPicture(FileOf(name)), nullptr, nullptr});
    return changes;
}

bool AreAllDrawn(const std::vector<PanelPicture>& panels) {
    return std::ranges::all_of(panels, [](const auto& panel) { return panel.image != nullptr; });
}

// Returns the screenshot with a red frame around the pixels that have changed.
AssetRef<Texture> MarkChange(const Change& change) {
    auto marked = std::make_shared<Texture>(change.image->width, change.image->height);
    marked->pixels = change.image->pixels;
    const int width = change.current->width;
    int left = width, top = change.current->height, right = 0, bottom = 0;
    for (std::size_t i = 0; i < change.current->pixels.size(); ++i) {
        if (!change.stored || AreSimilar(change.stored->pixels[i], change.current->pixels[i]))
            continue;
        const int x = static_cast<int>(i) % width, y = static_cast<int>(i) / width;
        left = std::min(left, x);
        right = std::max(right, x);
        top = std::min(top, y);
        bottom = std::max(bottom, y);
    }
    const auto paint = [&](int x, int y) { marked->pixels[y * marked->width + x] = 0xFF0000FF; };
    for (int x = 2 * left; x <= 2 * right + 1; ++x) paint(x, 2 * top), paint(x, 2 * bottom + 1);
    for (int y = 2 * top; y <= 2 * bottom + 1; ++y) paint(2 * left, y), paint(2 * right + 1, y);
    return marked;
}

// Saves an image that shows each panel before and after the change, side by side.
bool SaveReport(const std::vector<Change>& changes) {
    constexpr int Columns = 8;
    dev::PictureSheet sheet(Columns);
    for (const Change& change : changes) {
        const Texture& picture = change.stored ? *change.stored : *change.current;
        const int width = 2 * picture.width, height = 2 * picture.height;
        const Texture missing(width, height);
        const engine::Texture::Stretch whole{
            {}, {float(picture.width), float(picture.height)}, width, height};
        sheet.Add(change.stored ? *change.stored->Stretched(whole) : missing);
        sheet.Add(change.image ? *MarkChange(change) : missing);
    }
    return sheet.Save(ReportFile);
}

}  // namespace

bool dev::CheckPanelPictures(const std::vector<PanelPicture>& panels) {
    const std::vector<Change> changes = FindChanges(panels);
    if (changes.empty()) return AreAllDrawn(panels);
    for (const Change& change : changes)
        fmt::print(stderr, "{} {}\n", change.name,
                   !change.stored    ? "is new"
                   : !change.current ? "no longer exists"
                                     : "looks different");
    if (SaveReport(changes))
        fmt::print(stderr, "{} shows each of these panels before and after the change.\n",
                   ReportFile);
    fmt::print(stderr, "If all is as it should be, run ./dev panel --accept\n");
    return false;
}

bool dev::AcceptPanelPictures(const std::vector<PanelPicture>& panels) {
    bool haveAllSucceeded = AreAllDrawn(panels);
    std::filesystem::create_directories(PictureFolder);
    for (Change& change : FindChanges(panels)) {
        const std::string file = FileOf(change.name);
        AssetRef<Texture>& page = change.known[1];
        if (change.current && page && !ShowsPage(*change.current, *page)) page = nullptr;
        haveAllSucceeded &=
            change.current ? SaveReduced(*LeaveOutUnchanged(*change.current, change.known), file)
                           : std::filesystem::remove(file);
        fmt::print("{} {}\n", change.current ? "saved" : "removed", file);
    }
    return haveAllSucceeded;
}
