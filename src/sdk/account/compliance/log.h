// The logger of the compliance module.
#pragma once

#include "sdk/core/logger.h"

namespace sdk {

inline Logger& ComplianceLog() {
    return Logger::Of("[ TovikCompliance ]");
}

}  // namespace sdk
