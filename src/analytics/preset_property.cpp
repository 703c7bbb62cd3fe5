/*
 * Collects the device and environment values that describe the player's system, and turns part of
 * them into JSON. The constructor reads them once, so a later change, for example of the network,
 * shows up only if the public fields are written again. Changes of the window's focus take a
 * separate path: Listeners subscribes to the window's events in its constructor and passes them on
 * through two signals, which AppGlobalEventsListener hands out.
 */
#include "analytics/preset_property.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "analytics/tovik_db_sdk.h"
#include "engine/device/application.h"
#include "engine/draw/screen.h"
#include "engine/draw/window_event.h"
#include "engine/engine.h"
#include "engine/files/records.h"
#include "engine/tasks/clock.h"

using engine::SystemInfo;

namespace analytics {
namespace {

std::string Network() {
    switch (engine::Application::InternetReachability()) {
        case engine::Reachability::None:
            return "none";
        case engine::Reachability::Carrier:
            return "carrier";
        case engine::Reachability::LocalNetwork:
            return "wifi";
    }
    return "";
}

// The callback captures this, so its subscription is tied to life. As the last member, life is
// destroyed before the signals that the callback uses.
struct Listeners {
    Listeners() {
        engine::WindowEvents().Add(life.GetLife(), [this](const engine::WindowEvent& event) {
            if (event.kind == engine::WindowEvent::Kind::FocusGained) foreground.Call();
            if (event.kind == engine::WindowEvent::Kind::FocusLost) background.Call();
        });
    }

    engine::Signal<> foreground, background;
    engine::CancellationSource life;
};

}  // namespace

PresetProperty& PresetProperty::Current() {
    return engine::Engine::Part<PresetProperty>();
}

// The division drops the remainder: 6000 MB become 5 GB. Screen takes the height first, because
// ScreenProperty declares it first.
PresetProperty::PresetProperty()
    : Base{.SdkType = "Plumora",
           .SdkVersion = TovikDBSDK::Version,
           .Network = Network(),
           .SystemLanguage = SystemInfo::Language(),
           .ZoneOffset = SystemInfo::ZoneOffsetHours(),
           .OsPlatform = SystemInfo::Platform()},
      Device{.OsVersion = SystemInfo::OperatingSystem(),
             .DeviceModel = SystemInfo::DeviceModel(),
             .Manufacturer = SystemInfo::GraphicsVendor()},
      DeviceBase{.RamCapacity = SystemInfo::MemoryMegabytes() / 1024,
                 .CpuModel = SystemInfo::ProcessorType(),
                 .DeviceName = SystemInfo::DeviceName(),
                 .CpuCoreCount = SystemInfo::ProcessorCount()},
      Screen{engine::Screen::Height(), engine::Screen::Width()} {}

engine::Json PresetProperty::SysProperty() const {
    engine::Json all, device;
    engine::ToJson(all, Base);
    engine::ToJson(device, Device);
    all.update(device);
    // An ID without a value is null here and is removed, while empty strings stay. erase() returns
    // the next property, so the loop advances by itself only past properties that it keeps.
    for (auto property = all.begin(); property != all.end();)
        property = property->is_null() ? all.erase(property) : std::next(property);
    return all;
}

void PresetProperty::SetScreen(double width, double height) {
    // The arguments are swapped to match ScreenProperty: a width of 1079.2 and a height of 2340
    // are stored as {2340, 1080}.
    Screen = {static_cast<int>(std::ceil(height)), static_cast<int>(std::ceil(width))};
}

std::int64_t PresetProperty::CurrentTimeIntervalSince1970() {
    return engine::Clock::UtcMilliseconds();
}

engine::Signal<>& AppGlobalEventsListener::OnEnterForeground() {
    return engine::Engine::Part<Listeners>().foreground;
}
engine::Signal<>& AppGlobalEventsListener::OnEnterBackground() {
    return engine::Engine::Part<Listeners>().background;
}

}  // namespace analytics
