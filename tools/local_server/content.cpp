/*
 * Finds the content folder on the first call and keeps it for later ones.
 */
#include "local_server/content.h"

#include <filesystem>

std::string server::InContent(const std::string& path) {
    static const std::string folder = [] {
        std::error_code error;
        const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
        const auto built = program.parent_path() / "../../../content";  // from build/PRESET/bin
        // The folder only counts if it contains "server".
        return exists(built / "server", error) ? built.string() : "content";
    }();
    return folder + "/" + path;
}
