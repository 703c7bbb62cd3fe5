/*
 * Generates services.h and services.cc for one server: a class that owns the stubs of its services
 * and one that owns their hooks. WriteServer opens both files and sets the names shared by the
 * whole server, then WriteHeader and WriteSource fill them. Both print their fixed parts directly
 * and use ForEach for the parts repeated per service. Names set in an Output stay until they are
 * replaced, so $folder$ and $server$ remain valid while ForEach changes the others.
 */
#include "output.h"
#include "types.h"

using google::protobuf::compiler::GeneratorContext;

namespace {

// Prints the text once for each service, in the order of the list. The underscore keeps the
// member's name apart from the accessor $name$() in the same class.
void ForEach(const std::vector<Service>& services, Output& out, const char* text) {
    for (const Service& service : services) {
        out.Set("scope", service.scope);
        out.Set("name", service.name);
        out.Set("member", LowerFirst(service.name) + "_");
        out.Set("path", service.path);
        out.Set("number", std::to_string(service.number));
        out.Print(text);
    }
}

void WriteHeader(const std::vector<Service>& services, Output& out) {
    out.Print(R"(
// Generated from schema/messages/$folder$.
#pragma once

#include "net/messages/hooks.h"
#include "net/messages/stub.h"

)");
    // Declarations are enough here, since a shared_ptr may hold a type that is still incomplete.
    // Users of this header are spared the headers of all services.
    ForEach(services, out, "namespace $scope$ { class Proto$name$; class $name$DataModel; }\n");
    out.Print(R"(

namespace $server$ {

// The stubs of all services of this server. Each is created when it is first used.
class Stubs : public ::Protocol::IProto {
  public:
    static const ::Protocol::Services SERVICES;

)");
    ForEach(services, out, "    ::$scope$::Proto$name$& $name$();\n");
    out.Print(R"(

  protected:
    ::Protocol::Services AllServices() const override { return SERVICES; }

  private:
)");
    ForEach(services, out, "    std::shared_ptr<::$scope$::Proto$name$> $member$;\n");
    out.Print(R"(
};

// The hooks of all services of this server. Each object is created when it is first used.
class DataBase : public ::Protocol::HookTable {
  public:
)");
    ForEach(services, out, "    ::$scope$::$name$DataModel& $name$();\n");
    out.Print(R"(

  protected:
    ::Protocol::ServiceHooks* HooksOf(std::uint8_t serviceId) override;

  private:
)");
    ForEach(services, out, "    std::shared_ptr<::$scope$::$name$DataModel> $member$;\n");
    out.Print("};\n\n}  // namespace $server$\n");
}

void WriteSource(const std::vector<Service>& services, Output& out) {
    out.Print("#include \"$folder$/services.h\"\n\n");
    // Here the full classes are needed, because make_shared constructs them.
    ForEach(services, out, "#include \"$path$.h\"\n");
    out.Print(
        "\n\nnamespace $server$ {\n\nstatic constexpr const ::Protocol::Service* services[] = {\n");
    ForEach(services, out, "    &::$scope$::Proto$name$::SERVICE,\n");
    // With constinit, the generated code compiles only if the list is a constant, so it is ready
    // before any dynamic initialization runs.
    out.Print("};\nconstinit const ::Protocol::Services Stubs::SERVICES = services;\n");
    ForEach(services, out, R"(

::$scope$::Proto$name$& Stubs::$name$() {
    if (!$member$) $member$ = std::make_shared<::$scope$::Proto$name$>(*this);
    return *$member$;
}
::$scope$::$name$DataModel& DataBase::$name$() {
    if (!$member$) $member$ = std::make_shared<::$scope$::$name$DataModel>(*this);
    return *$member$;
}
)");
    out.Print(R"(

::Protocol::ServiceHooks* DataBase::HooksOf(std::uint8_t serviceId) {
    switch (serviceId) {
)");
    // Goes through the accessor, so the first message for a service also creates its hooks. An
    // unknown number gives null.
    ForEach(services, out, "        case $number$: return &$name$();\n");
    out.Print(R"(
        default: return nullptr;
    }
}

}  // namespace $server$
)");
}

}  // namespace

void WriteServer(const std::string& folder, const std::vector<Service>& services,
                 GeneratorContext& context) {
    Output header(context, folder + "/services.h");
    Output source(context, folder + "/services.cc");
    for (Output* out : {&header, &source}) {
        out->Set("folder", folder);
        // The list must not be empty; main.cpp creates a folder's list by adding a service to it.
        // The first service speaks for all, so the packages in one folder need the same prefix:
        // the code of each service refers to the DataBase in its own $server$ namespace.
        out->Set("server", services.front().server);
    }
    WriteHeader(services, header);
    WriteSource(services, source);
}
