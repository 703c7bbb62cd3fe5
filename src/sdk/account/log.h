// The account room speaks under one tag. What a player types or is given never stands in a line: no
// number or address, no code, no password, no token.
#pragma once

#include "sdk/core/logger.h"

namespace sdk {

inline Logger& AccountLog() {
    return Logger::Of("[ TovikAccount ]");
}

}  // namespace sdk
