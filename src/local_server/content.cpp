#include "local_server/content.h"

#include <filesystem>

#include "engine/files/files.h"

std::string server::InContent(const std::string& path) {
    // A program in build/PRESET/bin uses the project's folder, an installed one its own copy.
    static const std::string folder = [] {
        std::error_code error;
        const std::string project = engine::BesideProgram("../../content/");
        return std::filesystem::exists(project + "server", error)
                   ? project
                   : engine::BesideProgram("content/");
    }();
    return folder + path;
}
