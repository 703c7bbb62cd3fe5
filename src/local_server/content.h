// Finds the server's data files.
#pragma once

#include <string>

namespace server {

// Returns the path of a file in the content folder of the project or of the installed game.
std::string InContent(const std::string& path);

}  // namespace server
