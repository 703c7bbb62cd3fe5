#include "sdk/core/service_hosts.h"

#include "engine/engine.h"
#include "engine/files/package_record.h"

namespace sdk {
namespace {

struct Known {
    ServiceHosts hosts = engine::PackageRecord<ServiceHosts>("sdk_hosts.json");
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
