#include "output.h"
#include "types.h"

using google::protobuf::compiler::GeneratorContext;

namespace {

// One accessor for each service, which makes what it gives on first use.
void WriteAccessors(const std::vector<Service>& services, Output& out, const std::string& prefix,
                    const std::string& suffix) {
    for (const Service& service : services)
        out.Print("    ::$scope$::$prefix$$name$$suffix$& $name$();\n", "scope", service.scope,
                  "prefix", prefix, "name", service.name, "suffix", suffix);
}

void WriteMembers(const std::vector<Service>& services, Output& out, const std::string& prefix,
                  const std::string& suffix) {
    for (const Service& service : services)
        out.Print("    std::shared_ptr<::$scope$::$prefix$$name$$suffix$> $member$_;\n", "scope",
                  service.scope, "prefix", prefix, "name", service.name, "suffix", suffix, "member",
                  LowerFirst(service.name));
}

void WriteDefinitions(const std::vector<Service>& services, Output& out, const std::string& owner,
                      const std::string& prefix, const std::string& suffix) {
    for (const Service& service : services)
        out.Print(
            "::$scope$::$prefix$$name$$suffix$& $owner$::$name$() {\n"
            "    if (!$member$_) $member$_ = "
            "std::make_shared<::$scope$::$prefix$$name$$suffix$>(*this);\n"
            "    return *$member$_;\n}\n",
            "scope", service.scope, "prefix", prefix, "name", service.name, "suffix", suffix,
            "owner", owner, "member", LowerFirst(service.name));
}

void WriteHeader(const std::string& folder, const std::vector<Service>& services,
                 GeneratorContext& context) {
    Output out(context, folder + "/services.h");
    out.Print("// Written from the services' schemas.\n#pragma once\n\n");
    out.Print("#include \"net/messages/hooks.h\"\n#include \"net/messages/stub.h\"\n\n");
    for (const Service& service : services)
        out.Print("namespace $scope$ { class Proto$name$; class $name$DataModel; }\n", "scope",
                  service.scope, "name", service.name);
    out.Print(
        "\nnamespace $server$ {\n\n"
        "// The stubs: the part of the RPC root that is known from the schemas.\n"
        "class Stubs : public ::Protocol::IProto {\n  public:\n"
        "    static const ::Protocol::Services SERVICES;\n\n",
        "server", services.front().server);
    WriteAccessors(services, out, "Proto", "");
    out.Print(
        "\n  protected:\n"
        "    ::Protocol::Services AllServices() const override { return SERVICES; }\n\n"
        "  private:\n");
    WriteMembers(services, out, "Proto", "");
    out.Print("};\n\nclass DataBase : public ::Protocol::HookTable {\n  public:\n");
    WriteAccessors(services, out, "", "DataModel");
    out.Print(
        "\n  protected:\n"
        "    ::Protocol::ServiceHooks* HooksOf(std::uint8_t serviceId) override;\n\n"
        "  private:\n");
    WriteMembers(services, out, "", "DataModel");
    out.Print("};\n\n}  // namespace $server$\n", "server", services.front().server);
}

void WriteSource(const std::string& folder, const std::vector<Service>& services,
                 GeneratorContext& context) {
    Output out(context, folder + "/services.cc");
    out.Print("#include \"$folder$/services.h\"\n\n", "folder", folder);
    for (const Service& service : services)
        out.Print("#include \"$path$.h\"\n", "path", service.path);
    out.Print(
        "\nnamespace $server$ {\n\nstatic constexpr const ::Protocol::Service* services[] = {\n",
        "server", services.front().server);
    for (const Service& service : services)
        out.Print("    &::$scope$::Proto$name$::SERVICE,\n", "scope", service.scope, "name",
                  service.name);
    out.Print("};\nconstinit const ::Protocol::Services Stubs::SERVICES = services;\n\n");
    WriteDefinitions(services, out, "Stubs", "Proto", "");
    WriteDefinitions(services, out, "DataBase", "", "DataModel");
    out.Print(
        "::Protocol::ServiceHooks* DataBase::HooksOf(std::uint8_t serviceId) {\n"
        "    switch (serviceId) {\n");
    for (const Service& service : services)
        out.Print("        case $number$: return &$name$();\n", "number",
                  std::to_string(service.number), "name", service.name);
    out.Print("        default: return nullptr;\n    }\n}\n\n}  // namespace $server$\n", "server",
              services.front().server);
}

}  // namespace

void WriteServer(const std::string& folder, const std::vector<Service>& services,
                 GeneratorContext& context) {
    WriteHeader(folder, services, context);
    WriteSource(folder, services, context);
}
