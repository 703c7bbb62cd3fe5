#include "sdk/core/service_hosts.h"

#include <filesystem>

#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "engine/tasks/log.h"

namespace sdk {
namespace {

struct Known {
    Known() {
        const std::string path = engine::GetFolders().package + "/sdk_hosts.json";
        if (!std::filesystem::exists(path)) return;
        const engine::Result<std::string> text = engine::ReadFile(path);
        auto read = engine::ReadRecord<ServiceHosts>(*text, path);
        if (!read) engine::Log::Error("SDK", "{}", text ? read.error : text.error);
        hosts = std::move(*read);
    }

    ServiceHosts hosts;
};

}  // namespace

ServiceHosts& ServiceHosts::Current() {
    return engine::Engine::Part<Known>().hosts;
}

void ServiceHosts::UseOne(const std::string& address) {
    boost::mp11::mp_for_each<
        boost::describe::describe_members<ServiceHosts, boost::describe::mod_public>>(
        [&](auto host) {
            auto& known = Current().*host.pointer;
            if constexpr (std::is_assignable_v<decltype(known), std::string>) known = address;
        });
}

}  // namespace sdk
