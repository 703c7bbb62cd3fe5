// The screen as "--size 540x1200" says; a tall one has a notch and a home line. False when that is
// no size.
#pragma once

#include <string>

namespace dev {

bool SetScreen(const std::string& size);

}  // namespace dev
