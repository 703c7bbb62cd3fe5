#include "local_server/content.h"

#include <filesystem>

#include "engine/files/files.h"

std::string server::InContent(const std::string& path) {
    static const std::string folder = [] {
        std::error_code error;
        // The program is in build/PRESET/bin, so this path starts in build/PRESET.
        const std::string built = engine::BesideProgram("../../content");
        return std::filesystem::exists(built + "/server", error) ? built : "content";
    }();
    return folder + "/" + path;
}
