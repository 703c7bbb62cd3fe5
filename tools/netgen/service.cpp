#include "service.h"

#include "output.h"
#include "types.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::FileDescriptor;
using google::protobuf::compiler::GeneratorContext;

std::vector<const FieldDescriptor*> Rpc::Arguments() const {
    std::vector<const FieldDescriptor*> arguments;
    for (int i = 0; i < request->field_count(); ++i) {
        const FieldDescriptor* field = request->field(i);
        if (field->name() != "reqId" && field->name() != "code") arguments.push_back(field);
    }
    return arguments;
}

Service::Service(const FileDescriptor& file, int number)
    : file(&file), number(number), path(file.name().substr(0, file.name().find('.'))) {
    const std::string& package = file.package();
    const std::size_t dot = package.rfind('.');
    name = package.substr(dot + 1);
    server = dot == std::string::npos ? "Protocol" : package.substr(0, dot);
    scope = dot == std::string::npos ? name : server + "::" + name;

    for (int i = 0; i < file.message_type_count(); ++i) {
        const Descriptor* message = file.message_type(i);
        if (message->name().starts_with("Notify")) pushes.push_back(message);
        if (!message->name().ends_with("Req")) continue;
        const std::string rpc = message->name().substr(0, message->name().size() - 3);
        const Descriptor* response = file.FindMessageTypeByName(rpc + "Rsp");
        if (response)
            rpcs.push_back({rpc, message, response});
        else
            error = message->full_name() + " has no answer";
    }
}

namespace {

void WriteNumbers(const Service& service, const Descriptor* message, int number, const Rpc* rpc,
                  GeneratorContext& context) {
    Output out(context, service.path + ".pb.h", "class_scope:" + message->full_name());
    if (rpc && message == rpc->request)
        out.Print("using Response = $response$;\n", "response", rpc->response->name());
    out.Print(
        "static constexpr std::int16_t IDENTITY = $service$ * 256 + $message$;\n"
        "static constexpr std::uint8_t ServiceID() { return $service$; }\n"
        "static constexpr std::uint8_t MessageID() { return $message$; }\n"
        "static constexpr std::int16_t Identity() { return IDENTITY; }\n"
        "static constexpr bool IsNotify() { return $push$; }\n",
        "service", std::to_string(service.number), "message", std::to_string(number), "push",
        rpc ? "false" : "true");
}

void WriteHeader(const Service& service, GeneratorContext& context) {
    Output out(context, service.path + ".h");
    out.Print("// Written from $schema$.\n#pragma once\n\n", "schema", service.file->name());
    out.Print("#include <map>\n#include <vector>\n\n");
    out.Print("#include \"net/messages/hooks.h\"\n#include \"net/messages/stub.h\"\n\n");
    for (const std::string& line : ForeignTypes(service)) out.Print("$line$\n", "line", line);
    out.Print("namespace $server$ {\nclass DataBase;\n}\n\n", "server", service.server);

    out.Print("namespace $scope$ {\n\n", "scope", service.scope);
    for (const Rpc& rpc : service.rpcs)
        out.Print("class $rpc$Req;\nclass $rpc$Rsp;\n", "rpc", rpc.name);
    for (const Descriptor* push : service.pushes)
        out.Print("class $push$;\n", "push", push->name());

    out.Print(
        "\nclass Proto$name$ : public ::Protocol::Stub {\n"
        "  public:\n"
        "    explicit Proto$name$(::Protocol::IProto& proto);\n"
        "    static const ::Protocol::Service SERVICE;\n\n",
        "name", service.name);
    for (const Rpc& rpc : service.rpcs) {
        for (const std::string& parameters : ParameterForms(rpc)) {
            out.Print(
                "    void $rpc$($parameters$const engine::Life& owner,\n"
                "        std::function<void(const $rpc$Rsp&)> handler);\n",
                "rpc", rpc.name, "parameters", parameters.empty() ? "" : parameters + ", ");
            out.Print(
                "    engine::Task<::Protocol::AsyncResult<$rpc$Rsp>> $rpc$Async($parameters$);\n",
                "rpc", rpc.name, "parameters", parameters);
        }
    }

    out.Print(
        "};\n\nclass $name$DataBase : public ::Protocol::ServiceHooks {\n"
        "  public:\n"
        "    explicit $name$DataBase(::$server$::DataBase& data) : Data(data) {}\n\n"
        "    void InvokeHook(std::uint8_t messageId, const IRequest& req, const IResponse& resp,\n"
        "                    ::Protocol::OtherClass other) override;\n"
        "    void InvokeHook(std::uint8_t messageId, const IResponse& resp,\n"
        "                    ::Protocol::OtherClass other) override;\n\n"
        "  protected:\n",
        "name", service.name, "server", service.server);
    for (const Rpc& rpc : service.rpcs)
        out.Print(
            "    virtual void $rpc$Hook(const $rpc$Req& $arg$Req, const $rpc$Rsp& $arg$Rsp);\n",
            "rpc", rpc.name, "arg", LowerFirst(rpc.name));
    for (const Descriptor* push : service.pushes)
        out.Print("    virtual void $push$Hook(const $push$& $arg$);\n", "push", push->name(),
                  "arg", LowerFirst(push->name()));
    out.Print(
        "\n    ::$server$::DataBase& Data;\n};\n\n"
        "class $name$DataModel : public $name$DataBase {\n"
        "  public:\n"
        "    using $name$DataBase::$name$DataBase;\n};\n\n"
        "}  // namespace $scope$\n",
        "server", service.server, "name", service.name, "scope", service.scope);
}

void WriteStub(const Service& service, Output& out) {
    std::string messages;
    for (const Rpc& rpc : service.rpcs) messages += rpc.request->name() + ", ";
    for (const Descriptor* push : service.pushes) messages += push->name() + ", ";
    messages.resize(messages.size() - 2);
    out.Print(
        "constinit const ::Protocol::Service Proto$name$::SERVICE =\n"
        "    ::Protocol::Service::Of<$messages$>($number$, \"$name$\");\n\n"
        "Proto$name$::Proto$name$(::Protocol::IProto& proto) : Stub(SERVICE, proto) {}\n",
        "name", service.name, "messages", messages, "number", std::to_string(service.number));

    for (const Rpc& rpc : service.rpcs) {
        // The request is put together once for both forms.
        const std::vector<std::string> forms = ParameterForms(rpc);
        out.Print("\nstatic $rpc$Req Make$rpc$($parameters$) {\n    $rpc$Req req;\n", "rpc",
                  rpc.name, "parameters", forms.front());
        for (const FieldDescriptor* field : rpc.Arguments())
            out.Print("    $line$\n", "line", Fill(field));
        out.Print("    return req;\n}\n");

        for (const std::string& parameters : forms) {
            const std::string request = &parameters == &forms.front()
                                            ? "Make" + rpc.name + "(" + ArgumentNames(rpc) + ")"
                                            : "std::move(req)";
            out.Print(
                "void Proto$name$::$rpc$($parameters$const engine::Life& owner,\n"
                "    std::function<void(const $rpc$Rsp&)> handler) {\n"
                "    proto.Send($request$, owner, std::move(handler));\n}\n",
                "name", service.name, "rpc", rpc.name, "parameters",
                parameters.empty() ? "" : parameters + ", ", "request", request);
            out.Print(
                "engine::Task<::Protocol::AsyncResult<$rpc$Rsp>> "
                "Proto$name$::$rpc$Async($parameters$) {\n"
                "    return proto.SendAsync($request$);\n}\n",
                "name", service.name, "rpc", rpc.name, "parameters", parameters, "request",
                request);
        }
    }
}

void WriteHooks(const Service& service, Output& out) {
    const auto hook = [&](const std::string& name, int number, const char* messages) {
        out.Print(
            "        case $number$: return Call(*this, &$name$DataBase::$hook$Hook, $messages$, "
            "other);\n",
            "number", std::to_string(number), "name", service.name, "hook", name, "messages",
            messages);
    };
    out.Print(
        "\nvoid $name$DataBase::InvokeHook(std::uint8_t messageId, [[maybe_unused]] const "
        "IRequest& req,\n"
        "    const IResponse& resp, [[maybe_unused]] ::Protocol::OtherClass other) {\n"
        "    switch (messageId) {\n",
        "name", service.name);
    for (std::size_t i = 0; i < service.rpcs.size(); ++i)
        hook(service.rpcs[i].name, static_cast<int>(i) + 1, "req, resp");
    out.Print(
        "        default: ThrowUnknown(resp);\n    }\n}\n\n"
        "void $name$DataBase::InvokeHook(std::uint8_t messageId, const IResponse& resp,\n"
        "    [[maybe_unused]] ::Protocol::OtherClass other) {\n"
        "    switch (messageId) {\n",
        "name", service.name);
    for (std::size_t i = 0; i < service.pushes.size(); ++i)
        hook(service.pushes[i]->name(), static_cast<int>(i) + 128, "resp");
    out.Print("        default: ThrowUnknown(resp);\n    }\n}\n\n");

    for (const Rpc& rpc : service.rpcs)
        out.Print("void $name$DataBase::$rpc$Hook(const $rpc$Req&, const $rpc$Rsp&) {}\n", "name",
                  service.name, "rpc", rpc.name);
    for (const Descriptor* push : service.pushes)
        out.Print("void $name$DataBase::$push$Hook(const $push$&) {}\n", "name", service.name,
                  "push", push->name());
}

}  // namespace

void WriteNumbers(const Service& service, GeneratorContext& context) {
    int number = 0;
    for (const Rpc& rpc : service.rpcs) {
        ++number;
        WriteNumbers(service, rpc.request, number, &rpc, context);
        WriteNumbers(service, rpc.response, number, &rpc, context);
    }
    number = 128;
    for (const Descriptor* push : service.pushes)
        WriteNumbers(service, push, number++, nullptr, context);
}

void WriteService(const Service& service, GeneratorContext& context) {
    WriteHeader(service, context);
    Output out(context, service.path + ".cc");
    out.Print("#include \"$path$.h\"\n\n#include \"$path$.pb.h\"\n\nnamespace $scope$ {\n\n",
              "path", service.path, "scope", service.scope);
    WriteStub(service, out);
    WriteHooks(service, out);
    out.Print("\n}  // namespace $scope$\n", "scope", service.scope);
}
