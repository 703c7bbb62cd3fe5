// Reads the content folder and finds out which other files each file uses. Assets are packed in
// bundles: each folder becomes one file with all of its assets.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace pack {

struct Reference {
    std::string path;  // as written in the file
    int line = 0;
};

struct ContentFile {
    std::string path;        // relative to the content folder
    std::string key;         // the path in lower case, as in the asset's address
    bool isDrawing = false;  // an SVG, which is packed as a PNG
    std::string bundle;      // the key of its bundle; empty for files without one, such as JSON
    std::string bytes;
    std::vector<Reference> references;

    std::string Name() const { return key.substr(key.rfind('/') + 1); }
};

struct ContentBundle {
    std::vector<ContentFile*> files;
    std::string bytes;
    // The keys of the other bundles that this bundle needs. The values name the place of the first
    // reference, as "path:line".
    std::map<std::string, std::string> dependencies;
    bool hasHeader = false;
};

struct Content {
    std::map<std::string, ContentFile> files;      // by key
    std::map<std::string, ContentBundle> bundles;  // by key
    std::vector<std::string> errors;               // each as "path:line: message"
    // Images and sounds that are used but do not exist yet. The game shows a box instead.
    std::vector<std::string> missing;
};

// Returns the path in lower case, as in asset addresses.
std::string KeyOf(std::string_view path);
int LineNumberAt(std::string_view text, std::size_t position);

// Reads all files and checks them. `known` contains the bytes of the previous package. Images and
// sounds in bundles that have not changed since then are not checked again. Images that were drawn
// from SVGs are stored beside the package, to be reused.
Content ReadContent(const std::string& folder, const std::map<std::string, std::string>& known,
                    const std::string& package);

}  // namespace pack
