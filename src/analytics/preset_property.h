// The properties that the analytics send with all events: the game's version, the device, its
// language and its network.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/device/system_info.h"
#include "engine/files/json.h"
#include "engine/files/record_names.h"
#include "engine/tasks/life.h"

namespace analytics {

struct PresetProperty {
    struct BaseProperty {
        std::string SdkType;
        std::string SdkVersion;
        std::string ClientVersion;
        bool Simulator = false;
        std::string Network;  // "wifi", "carrier", "none"
        std::string Carrier;
        engine::SystemLanguage SystemLanguage = engine::SystemLanguage::Unknown;
        double ZoneOffset = 0;  // hours from UTC
        std::string Channel;
        std::string OsPlatform;
        std::optional<std::string> UserID;
        std::optional<std::string> AccountID;
        std::optional<std::string> OpenID;
    };
    struct DeviceProperty {
        std::string DeviceID;
        std::string OsVersion;
        std::string DeviceModel;
        std::string Manufacturer;
    };
    struct DeviceBaseProperty {
        int RamCapacity = 0;  // gigabytes
        std::string CpuModel;
        int DiskCapacity = 0;
        std::string DeviceName;
        int CpuFrequency = 0;
        int CpuCoreCount = 0;
    };
    struct ScreenProperty {
        int ScreenHeight = 0;
        int ScreenWidth = 0;
    };

    // Returns the properties of this device. They are read at the first call.
    static PresetProperty& Current();
    PresetProperty();

    // Returns Base and Device as one JSON object. Omits IDs that are not set.
    engine::Json SysProperty() const;
    // Sets the screen's size in pixels, rounded up.
    void SetScreen(double width, double height);

    static std::int64_t CurrentTimeIntervalSince1970();  // in milliseconds

    BaseProperty Base;
    DeviceProperty Device;
    DeviceBaseProperty DeviceBase;
    ScreenProperty Screen;
    std::map<std::string, std::string> PresetData;  // additional properties that the game sets
    // What started the game, and whether this is its first start. Not reported on this platform.
    std::string StartReason;
    bool IsFirstInstall = false;
};
RECORD_NAMES(PresetProperty::BaseProperty, (SdkType, "#sdk_type"), (SdkVersion, "#sdk_version"),
             (ClientVersion, "#client_version"), (Simulator, "#simulator"), (Network, "#network"),
             (Carrier, "#carrier"), (SystemLanguage, "#system_language"),
             (ZoneOffset, "#zone_offset"), (Channel, "#channel"), (OsPlatform, "#os_platform"),
             (UserID, "#user_id"), (AccountID, "#account_id"), (OpenID, "#open_id"))
RECORD_NAMES(PresetProperty::DeviceProperty, (DeviceID, "#device_id"), (OsVersion, "#os_version"),
             (DeviceModel, "#device_model"), (Manufacturer, "#manufacturer"))
RECORD_NAMES(PresetProperty::DeviceBaseProperty, (RamCapacity, "#ram_capacity"),
             (CpuModel, "#cpu_model"), (DiskCapacity, "#disk_capacity"),
             (DeviceName, "#device_name"), (CpuFrequency, "#cpu_frequency"),
             (CpuCoreCount, "#cpu_core_count"))
RECORD_NAMES(PresetProperty::ScreenProperty, (ScreenHeight, "#screen_height"),
             (ScreenWidth, "#screen_width"))

// Signals that the game's window has gained or lost the focus.
struct AppGlobalEventsListener {
    static engine::Signal<>& OnEnterForeground();
    static engine::Signal<>& OnEnterBackground();
};

}  // namespace analytics
