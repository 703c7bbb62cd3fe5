// The logger of the account module. Never log phone numbers, email addresses, codes, passwords or
// tokens.
#pragma once

#include "sdk/core/logger.h"

namespace sdk {

inline Logger& AccountLog() {
    return Logger::Of("[ TovikAccount ]");
}

}  // namespace sdk
