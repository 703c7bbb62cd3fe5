// How the classes of the device's own side tell the SDK something that it did not ask for. It
// arrives at the NotificationCenter under that name; the value is usually JSON.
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
