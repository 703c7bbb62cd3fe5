/*
 * Turns a content folder into files, bundles and a list of errors. Reader first loads each file
 * and assigns it to the bundle of its folder, then has the SVGs drawn, packs the bundles and loads
 * their assets as a check. That loading also records which paths an asset refers to. From these
 * references it derives which bundles need each other and reports cycles. Problems are collected
 * rather than ending the run, so one run can report many of them. Lookups use lower-case keys,
 * while messages show the path as it was found.
 */
#include "pack/content.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <set>

#include "assets/fixed_string.h"
#include "assets/importers.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "engine/scene/template.h"
#include "engine/text/utf8.h"
#include "pack/drawings.h"
#include "pack/table_references.h"

namespace pack {
namespace {

constexpr std::string_view ServerFolder = "server/";  // files that only the local server reads
constexpr std::string_view OptionsFile = "package.txt";
constexpr std::string_view Drawing = ".svg";

// Cuts the ending off by its length, so "ui/Star.SVG" becomes "ui/Star.png" whatever its case. The
// caller must know that the path ends in .svg.
std::string AsPicture(const std::string& drawing) {
    return drawing.substr(0, drawing.size() - Drawing.size()) + ".png";
}

// Finds the templates that other templates contain.
class NestedTemplates : public engine::AssetSource {
  public:
    explicit NestedTemplates(const std::map<std::string, ContentFile>& files) : files_(files) {}

    engine::AssetRef<engine::Asset> Find(std::string_view path,
                                         const std::type_info& type) override {
        const auto file = files_.find(KeyOf(path));
        if (type != typeid(engine::ViewTemplate) || file == files_.end()) return nullptr;
        // If a template contains itself, it is still being read here. The result is then null.
        const auto [known, isNew] = read_.try_emplace(file->first);
        // Passes this object on as the source, so templates are read recursively, and what an
        // inner template refers to is not recorded for the outer one. The recursion may add
        // entries to read_, but iterators of a std::map stay valid, so known still points to the
        // right entry.
        if (isNew)
            known->second =
                *engine::ViewTemplate::Read(file->second.bytes, file->second.path, *this);
        return known->second;
    }
    // Returns whether the template with this path exists, but could not be read.
    bool IsBroken(std::string_view path) const {
        const auto known = read_.find(KeyOf(path));
        return known != read_.end() && !known->second;
    }

  private:
    const std::map<std::string, ContentFile>& files_;
    std::map<std::string, engine::AssetRef<engine::Asset>> read_;
};

// Used to check a template. Records which assets the template refers to. Loads only the templates
// that it contains, because the check does not need the other assets.
class ReferenceRecorder : public engine::AssetSource {
  public:
    ReferenceRecorder(ContentFile& file, NestedTemplates& templates)
        : file_(file), templates_(templates) {}
    void BeginLine(int line) override { line_ = line; }
    engine::AssetRef<engine::Asset> Find(std::string_view path,
                                         const std::type_info& type) override {
        // An empty path means that no asset was named. If it were recorded, FindDependencies()
        // would report it as a file that does not exist.
        if (!path.empty()) file_.references.push_back({std::string(path), line_});
        const auto found = templates_.Find(path, type);
        // This must come after Find(), because IsBroken() only knows templates that were already
        // tried.
        isLastBroken_ = templates_.IsBroken(path);
        return found;
    }
    // Returns whether the asset that was needed last is a template with an error. If it is a piece,
    // reading stops there.
    bool IsLastBroken() const { return isLastBroken_; }

  private:
    ContentFile& file_;
    NestedTemplates& templates_;
    int line_ = 1;  // the line of the template that is being read
    bool isLastBroken_ = false;
};

// Returns whether the file is an image or a sound. These files are slow to check. They may also be
// missing, because artists often add them after their first use.
bool IsMedia(std::string_view path) {
    // The endings are in lower case, so callers pass a key and not the original path.
    for (std::string_view ending : {".png", ".jpg", ".tga", ".wav", ".ogg", ".mp3"})
        if (path.ends_with(ending)) return true;
    return false;
}

std::string KnownExtensions() {
    std::string extensions;
    for (const AssetType& type : AllAssetTypes()) extensions.append(" ").append(type.extension);
    extensions.append(" ").append(Drawing);
    return extensions;
}

// Holds the state of a single run; Read() moves the result out, so it can only be called once.
// Bundles and drawings_ point to entries of content_.files. That works because a std::map does not
// move its entries when others are added.
class Reader {
  public:
    Reader(const std::string& folder, const std::map<std::string, std::string>& known)
        : folder_(folder), known_(known) {}

    Content Read(const std::string& package) {
        for (const std::string& path : engine::ListFiles(folder_))
            AddFile(path.substr(folder_.size() + 1));
        // This has to happen before the bundles are packed, because it replaces the bytes of each
        // SVG with those of its PNG.
        for (std::string& error : DrawPictures(drawings_, package + ".drawn"))
            AddError(std::move(error));
        ReadOptions();
        for (auto& [key, bundle] : content_.bundles) CheckBundle(key, bundle);
        // The references of bundled assets are only known after CheckBundle() has loaded them, and
        // FindCycles() in turn needs the dependencies of all bundles.
        for (const auto& [key, file] : content_.files) FindDependencies(file);
        for (const auto& [key, bundle] : content_.bundles) FindCycles(key);
        if (content_.errors.empty()) content_.errors = std::move(consequences_);
        // Moving a std::map keeps its entries in place, so the file pointers in the bundles stay
        // valid in the result.
        return std::move(content_);
    }

  private:
    void AddError(std::string what) { content_.errors.push_back(std::move(what)); }

    void AddFile(const std::string& path) {
        const std::string fileName = path.substr(path.rfind('/') + 1);
        if (path.starts_with(ServerFolder) || path == OptionsFile || fileName.starts_with('.'))
            return;
        std::string key = KeyOf(path);
        const bool isDrawing = key.ends_with(Drawing);
        // From here on the drawing counts as a PNG. Therefore "ui/star.svg" and "ui/star.png" get
        // the same key, and the second one is reported below.
        if (isDrawing) key = AsPicture(key);
        const AssetType* type = FindAssetType(key);
        if (!type && !key.ends_with(".sprite"))
            return AddError(path + ": unknown file type; the game loads" + KnownExtensions());
        const auto [entry, isNew] = content_.files.try_emplace(key);
        ContentFile& file = entry->second;
        if (!isNew)
            return AddError(path + ": has the same path as " + file.path +
                            ", apart from upper and lower case");
        file.path = path;
        file.key = key;
        auto bytes = engine::ReadFile(folder_ + "/" + path);
        // The entry stays in content_.files without a bundle. References to this file are thus
        // found and don't cause a second error.
        if (!bytes) return AddError(bytes.error);
        file.bytes = std::move(*bytes);
        const bool isText = !IsMedia(key) && !(type && type->isBinary);
        if (const int line = isText ? engine::FindLineWithInvalidUtf8(file.bytes) : 0)
            return AddError(fmt::format("{}:{}: is not UTF-8: save it as UTF-8", path, line));
        if (type && !type->importer) return CheckText(file);
        // Without a slash in the path, the next step would find no folder and would name the
        // bundle after the file itself.
        if (path == fileName)
            return AddError(path + ": must be in a folder, because each folder becomes a bundle");
        // Only the direct folder counts: "assetraw/ui/shop/a.png" goes to
        // "assetraw/ui/shop.bundle", not to the bundle of "assetraw/ui".
        file.bundle = key.substr(0, key.rfind('/')) + ".bundle";
        content_.bundles[file.bundle].files.push_back(&file);
        file.isDrawing = isDrawing;
        if (isDrawing) drawings_.push_back(&file);
    }

    void CheckText(ContentFile& file) {
        if (file.bytes.empty()) return AddError(file.path + ": is empty");
        if (file.key.ends_with(".json")) {
            const auto json = engine::ParseJson(file.bytes, file.path);
            if (!json) return AddError(json.error);
            // flatten() puts the values of all levels into one object, so nested paths are found
            // too. Parsed values have no position, so the line comes from a search in the text: a
            // path that occurs twice gets the line of its first occurrence both times.
            for (const engine::Json& value : json->flatten())
                if (const auto* const path = value.get_ptr<const std::string*>();
                    path && path->starts_with("AssetRaw/"))
                    file.references.push_back(
                        {*path, LineNumberAt(file.bytes, file.bytes.find(*path))});
        } else if (file.key.ends_with(".csv")) {
            file.references = FindTableReferences(file.key, file.bytes);
        } else if (file.key.ends_with(".xml")) {
            // Only the outcome of parsing matters here. The result keeps the status and the offset
            // itself, so the document can be temporary.
            const auto xml = pugi::xml_document().load_buffer(file.bytes.data(), file.bytes.size());
            const int line = LineNumberAt(file.bytes, static_cast<std::size_t>(xml.offset));
            if (!xml) AddError(fmt::format("{}:{}: {}", file.path, line, xml.description()));
        }
    }

    // Reads package.txt. A line such as "header AssetRaw/Audio" adds an encryption header to the
    // bundle of this folder.
    void ReadOptions() {
        // The error of ReadFile() is not looked at, so there is no message if the options can't be
        // read.
        const std::string options =
            engine::ReadFile(fmt::format("{}/{}", folder_, OptionsFile)).value;
        int line = 0;
        for (std::string_view rest = options; !rest.empty();) {
            const std::string_view text = rest.substr(0, rest.find('\n'));
            // The last line may lack a line break. Then text.size() + 1 is more than what is left,
            // and remove_prefix() must not go past the end.
            rest.remove_prefix(std::min(text.size() + 1, rest.size()));
            ++line;
            if (text.empty() || text.starts_with('#')) continue;
            // For "header AssetRaw/Audio", the text after the space gives the key
            // "assetraw/audio.bundle". Without a space, npos + 1 is 0 and the whole line is looked
            // up, but the test for "header " then fails.
            const auto bundle = content_.bundles.find(
                KeyOf(text.substr(std::min(text.find(' ') + 1, text.size()))) + ".bundle");
            if (text.starts_with("header ") && bundle != content_.bundles.end())
                bundle->second.hasHeader = true;
            else
                AddError(fmt::format("{}:{}: expected \"header\" and a folder with a bundle",
                                     OptionsFile, line));
        }
    }

    void CheckBundle(const std::string& key, ContentBundle& bundle) {
        std::vector<AssetBundle::File> files;
        for (const ContentFile* file : bundle.files) {
            const std::string path = file->isDrawing ? AsPicture(file->path) : file->path;
            files.push_back({path, file->bytes});
        }
        bundle.bytes = AssetBundle::Write(files);
        const auto known = known_.find(key);
        // Compares only the end, so a previous bundle still matches if something such as a header
        // stands before its content.
        const bool isKnown = known != known_.end() && known->second.ends_with(bundle.bytes);

        const auto opened = AssetBundle::Read(bundle.bytes);
        for (ContentFile* file : bundle.files) {
            const AssetType* type = FindAssetType(file->key);
            // Drawings were already checked by DrawPictures(), and files without a type have no
            // importer. Other assets are loaded even if the bundle is unchanged, because loading
            // them is what records their references.
            if (!type || file->isDrawing || (isKnown && IsMedia(file->key))) continue;
            ReferenceRecorder recorder(*file, templates_);
            // Loads from the packed bytes rather than from file->bytes, so that the check includes
            // the packing.
            const auto asset = (*opened)->LoadAsset(file->Name(), type->importer, recorder);
            if (asset) continue;
            file->references.clear();  // some are unknown until the error is mended
            (recorder.IsLastBroken() ? consequences_ : content_.errors).push_back(asset.error);
        }
    }

    void FindDependencies(const ContentFile& file) {
        // Files without a bundle, such as JSON, take part as well: their references must exist,
        // but they lead to no dependency.
        for (const Reference& reference : file.references) {
            const std::string location = fmt::format("{}:{}", file.path, reference.line);
            const auto target = content_.files.find(KeyOf(reference.path));
            if (target == content_.files.end()) {
                (IsMedia(KeyOf(reference.path)) ? content_.missing : content_.errors)
                    .push_back(location + ": there is no " + reference.path);
            } else if (const std::string& dependency = target->second.bundle;
                       !file.bundle.empty() && !dependency.empty() && dependency != file.bundle) {
                content_.bundles[file.bundle].dependencies.try_emplace(dependency, location);
            }
        }
    }

    // Reports bundles that need each other, because the game could not load them.
    void FindCycles(const std::string& key) {
        // path_ is the chain of bundles from the starting point to here. If it is a, b, c and c
        // needs b, the cycle starts at b and the message lists "b needs c" and "c needs b". This
        // test must precede the one of checked_, which already contains everything in path_.
        const auto start = std::find(path_.begin(), path_.end(), key);
        if (start != path_.end()) {
            std::string cycle;
            for (auto bundle = start; bundle != path_.end(); ++bundle) {
                const std::string& next = bundle + 1 == path_.end() ? key : *(bundle + 1);
                cycle += fmt::format("{}{}: {} needs {}", cycle.empty() ? "" : "\n    ",
                                     content_.bundles[*bundle].dependencies[next], *bundle, next);
            }
            return AddError(
                cycle +
                "\n    Bundles can't need each other: move one of the files to another folder");
        }
        // The dependencies of a bundle are followed only once. This keeps the search short and
        // avoids reporting a cycle again from another starting point.
        if (!checked_.insert(key).second) return;
        path_.push_back(key);
        for (const auto& [dependency, location] : content_.bundles[key].dependencies)
            FindCycles(dependency);
        path_.pop_back();
    }

    const std::string folder_;
    const std::map<std::string, std::string>& known_;
    Content content_;
    std::vector<ContentFile*> drawings_;
    // Must be declared after content_, because it keeps a reference to its files. It also sees
    // files that are added later.
    NestedTemplates templates_{content_.files};
    // The errors of templates that use a piece with an error. They are only reported if there are
    // no others, as when two pieces use each other.
    std::vector<std::string> consequences_;
    std::vector<std::string> path_;
    std::set<std::string> checked_;
};

}  // namespace

std::string KeyOf(std::string_view path) {
    return std::string(FixedStringUtil::ToLower(FixedString4096(path)).View());
}

int LineNumberAt(std::string_view text, std::size_t position) {
    const std::string_view before = text.substr(0, position);
    return 1 + static_cast<int>(std::count(before.begin(), before.end(), '\n'));
}

Content ReadContent(const std::string& folder, const std::map<std::string, std::string>& known,
                    const std::string& package) {
    return Reader(folder, known).Read(package);
}

}  // namespace pack
