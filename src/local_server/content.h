// Finds the server's data files.
#pragma once

#include <string>

namespace server {

// Returns the path of a file in the project's content folder. If the program is not in the
// project's build folder, the path is relative to the current folder.
std::string InContent(const std::string& path);

}  // namespace server
