// Information about the program and the device.
#pragma once

#include <boost/describe/enum.hpp>
#include <string>

namespace engine {

enum class SystemLanguage {
    English,
    Chinese,
    ChineseSimplified,
    ChineseTraditional,
    Russian,
    Unknown,
};
BOOST_DESCRIBE_ENUM(SystemLanguage, English, Chinese, ChineseSimplified, ChineseTraditional,
                    Russian, Unknown)

class SystemInfo {
  public:
    static std::string AppName();
    static std::string AppVersion();
    static std::string AppIdentifier();

    static std::string DeviceModel();
    static std::string DeviceName();
    // Returns 32 hexadecimal digits that are the same in every run, but differ between devices.
    // They stay the same if the player's files are copied to another device.
    static std::string DeviceUniqueIdentifier();
    static std::string OperatingSystem();
    static std::string Platform();
    static std::string GraphicsVendor();
    // Returns whether the system has a graphics card that can draw, or at least a driver for one.
    // `devices` is the folder with the system's devices.
    static bool HasGraphicsCard(const std::string& devices = "/dev");
    static std::string ProcessorType();
    static int ProcessorCount();
    static int MemoryMegabytes();

    // Returns the language that the user has set, such as "zh-CN" or "en".
    static std::string LanguageTag();
    static SystemLanguage Language();
    // Returns the time zone's offset from UTC, without daylight saving time.
    static double ZoneOffsetHours();
};

}  // namespace engine
