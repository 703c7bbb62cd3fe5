#include "sdk/core/service_hosts.h"

#include "engine/engine.h"
#include "engine/files/package_record.h"

namespace sdk {
namespace {

struct CurrentHosts {
    ServiceHosts hosts = engine::ReadPackageRecord<ServiceHosts>("sdk_hosts.json");
};

}  // namespace

ServiceHosts& ServiceHosts::Current() {
    return engine::Engine::Part<CurrentHosts>().hosts;
}

void ServiceHosts::UseServer(const std::string& address, const std::string& pages) {
    boost::mp11::mp_for_each<
        boost::describe::describe_members<ServiceHosts, boost::describe::mod_public>>(
        [&](auto host) {
            auto& target = Current().*host.pointer;
            const std::string_view name = host.name;
            const bool isPage = name.starts_with("help") || name.starts_with("userCenter");
            if constexpr (std::is_assignable_v<decltype(target), std::string>)
                target = isPage ? pages : address;
            else
                target = {};  // the built-in server's key
        });
}

}  // namespace sdk
