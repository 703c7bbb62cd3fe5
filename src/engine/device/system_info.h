// What the program is called, and on what machine it runs.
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
    // The same in every run on this machine, and no other's: 32 hexadecimal digits.
    static std::string DeviceUniqueIdentifier();
    static std::string OperatingSystem();
    static std::string Platform();
    static std::string GraphicsVendor();
    static std::string ProcessorType();
    static int ProcessorCount();
    static int MemoryMegabytes();

    // As the user has set it: "zh-CN", "en".
    static std::string LanguageTag();
    static SystemLanguage Language();
    // Of the time zone, without daylight saving.
    static double ZoneOffsetHours();
};

}  // namespace engine
