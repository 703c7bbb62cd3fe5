#include "local_server/content.h"

#include "engine/files/files.h"

std::string server::InContent(const std::string& path) {
    return engine::BesideProgram("content/" + path);
}
