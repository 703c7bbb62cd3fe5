#include "engine/device/system_info.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <random>
#include <thread>

#include "engine/engine.h"
#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"

namespace engine {
namespace {

std::string FirstLine(const std::string& path) {
    const Result<std::string> text = ReadFile(path);
    return text->substr(0, text->find('\n'));
}

// Returns the value of a name from a file with lines like "name=value" or "name : value".
std::string Entry(const std::string& path, std::string_view name) {
    const std::string text = "\n" + *ReadFile(path);
    std::size_t at = text.find("\n" + std::string(name));
    if (at == text.npos) return "";
    at = text.find_first_not_of(" \t:=\"", at + 1 + name.size());
    return at == text.npos ? "" : text.substr(at, text.find_first_of("\"\n", at) - at);
}

utsname SystemName() {
    utsname name{};
    uname(&name);
    return name;
}

std::string OrFallback(std::string text, std::string_view fallback) {
    return text.empty() ? std::string(fallback) : text;
}

// The identifier is saved with the player's files: if they are copied to another device, a login
// with WeChat or QQ must still find the same account.
std::string MakeIdentifier() {
    constexpr const char* SavedKey = "device_hash";
    std::string identifier = Preferences::GetText(SavedKey);
    if (!identifier.empty()) return identifier;
    std::string machine = FirstLine("/etc/machine-id");
    // Earlier versions saved a random ID under this name if the device had none.
    if (machine.empty()) machine = Preferences::GetText("device_identifier");
    std::random_device random;  // Random would repeat the ID after Random::Seed()
    while (machine.size() < 32) machine += "0123456789abcdef"[random() % 16];
    // A hash, because other programs should not learn the ID of the machine. It contains the
    // program's own identifier, so that each program gets another result.
    identifier = ToHex(Sha256(machine + SystemInfo::AppIdentifier())).substr(0, 32);
    Preferences::SetText(SavedKey, identifier);
    return identifier;
}

}  // namespace

std::string SystemInfo::AppName() {
    return "Plumora";
}
std::string SystemInfo::AppVersion() {
    return "1.0";
}
std::string SystemInfo::AppIdentifier() {
    return "com.quendar.plumora";
}

std::string SystemInfo::DeviceModel() {
    return OrFallback(FirstLine("/sys/class/dmi/id/product_name"), SystemName().machine);
}
std::string SystemInfo::DeviceName() {
    return SystemName().nodename;
}
std::string SystemInfo::DeviceUniqueIdentifier() {
    struct Identifier {
        std::string text = MakeIdentifier();
    };
    return Engine::Part<Identifier>().text;
}
std::string SystemInfo::OperatingSystem() {
    return OrFallback(Entry("/etc/os-release", "PRETTY_NAME"), SystemName().sysname);
}
std::string SystemInfo::Platform() {
    return SystemName().sysname;
}
std::string SystemInfo::GraphicsVendor() {
    return FirstLine("/sys/class/drm/card0/device/vendor");
}
bool SystemInfo::HasGraphicsCard(const std::string& devices) {
    // NVIDIA's own driver and the Windows Subsystem for Linux can do without a render node.
    std::error_code ignored;
    for (const char* device : {"nvidiactl", "dxg"})
        if (std::filesystem::exists(devices + "/" + device, ignored)) return true;
    // The numbers of render nodes begin at 128. A card that was removed leaves a gap.
    for (std::filesystem::directory_iterator node(devices + "/dri", ignored), end;
         !ignored && node != end; node.increment(ignored))
        if (node->path().filename().string().starts_with("renderD")) return true;
    return false;
}
std::string SystemInfo::ProcessorType() {
    return OrFallback(Entry("/proc/cpuinfo", "model name"), SystemName().machine);
}
int SystemInfo::ProcessorCount() {
    return static_cast<int>(std::thread::hardware_concurrency());
}
int SystemInfo::MemoryMegabytes() {
    return static_cast<int>((sysconf(_SC_PHYS_PAGES) >> 10) * (sysconf(_SC_PAGESIZE) >> 10));
}

std::string SystemInfo::LanguageTag() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value) continue;
        std::string tag(value, std::strcspn(value, ".@"));
        std::ranges::replace(tag, '_', '-');
        if (tag != "C" && tag != "POSIX") return tag;
    }
    return "zh-CN";  // the game's main language
}

SystemLanguage SystemInfo::Language() {
    const std::string tag = LanguageTag();
    if (tag == "zh-HK" || tag == "zh-TW") return SystemLanguage::ChineseTraditional;
    const std::string language = tag.substr(0, tag.find('-'));
    return language == "zh"   ? SystemLanguage::Chinese
           : language == "en" ? SystemLanguage::English
           : language == "ru" ? SystemLanguage::Russian
                              : SystemLanguage::Unknown;
}

double SystemInfo::ZoneOffsetHours() {
    tzset();
    return -timezone / 3600.0;
}

}  // namespace engine
