// Where the server finds what it tells and knows.
#pragma once

#include <string>

namespace server {

// Below content/ of the project that the program was built in, or, when it stands elsewhere, of the
// current folder.
std::string InContent(const std::string& path);

}  // namespace server
