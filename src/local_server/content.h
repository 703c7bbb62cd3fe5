// Finds the server's data files.
#pragma once

#include <string>

namespace server {

// Returns the path of a file in the folder "content" next to the program's folder. In the build
// folder, that is a link to the project's folder.
std::string InContent(const std::string& path);

}  // namespace server
