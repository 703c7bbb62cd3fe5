// What stands in content/: which file goes into which bundle, and which others it names.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace pack {

struct Reference {
    std::string path;  // as it is written
    int line = 0;
};

struct ContentFile {
    std::string path;        // below the content's folder
    std::string key;         // the same in small letters: what its address says
    bool isDrawing = false;  // an SVG, which is a PNG to the game
    std::string bundle;      // its key; none for texts and bytes, which stay files
    std::string bytes;
    std::vector<Reference> names;

    std::string Name() const { return key.substr(key.rfind('/') + 1); }
};

struct ContentBundle {
    std::vector<ContentFile*> files;
    std::string bytes;
    // Other bundles, each with the first place that names something in it, "path:line".
    std::map<std::string, std::string> needs;
    bool hasHeader = false;
};

struct Content {
    std::map<std::string, ContentFile> files;      // by key
    std::map<std::string, ContentBundle> bundles;  // by key
    std::vector<std::string> mistakes;             // "path:line: what is wrong"
    // Pictures and sounds that are named but not there yet: the game shows a box in their place.
    std::vector<std::string> missing;
};

// A path as addresses have it, in small letters.
std::string KeyOf(std::string_view path);

// Templates are read to check them; pictures and sounds too, unless their bundle is `known` with
// the same bytes. Pictures are drawn once and then kept beside the package.
Content ReadContent(const std::string& folder, const std::map<std::string, std::string>& known,
                    const std::string& package);

}  // namespace pack
