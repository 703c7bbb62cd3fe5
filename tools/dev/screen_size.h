// Sets the screen's size from a string such as "540x1200". A tall screen has a notch and a home
// indicator. Returns false if the string is invalid.
#pragma once

#include <string>

namespace dev {

bool SetScreen(const std::string& size);

}  // namespace dev
