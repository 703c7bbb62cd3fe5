// Names of players travel as Base64 of their UTF-8 text.
#pragma once

#include <string>

// Empty when it is no Base64.
std::string FromBase64(std::string text);
