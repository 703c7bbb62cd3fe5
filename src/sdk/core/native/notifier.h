// Sends notifications, usually with a JSON value, from native classes to the NotificationCenter.
#pragma once

#include <optional>
#include <string>

#include "engine/device/native.h"

namespace sdk {

struct NativeNotifier {
    static void Post(const std::string& identifier,
                     const std::optional<std::string>& value = std::nullopt);
    static void Listen(engine::NativeObject listener);
};

}  // namespace sdk
