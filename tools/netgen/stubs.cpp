#include "output.h"
#include "types.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::compiler::GeneratorContext;

namespace {

void WriteNumbers(const Service& service, const Descriptor* message, int number,
                  const char* response, GeneratorContext& context) {
    Output out(context, service.path + ".pb.h", "class_scope:" + message->full_name());
    out.Set("service", std::to_string(service.number));
    out.Set("message", std::to_string(number));
    out.Set("push", number < 128 ? "false" : "true");
    out.Print(response);
    out.Print(R"(
static constexpr std::int16_t IDENTITY = $service$ * 256 + $message$;
static constexpr std::uint8_t ServiceID() { return $service$; }
static constexpr std::uint8_t MessageID() { return $message$; }
static constexpr std::int16_t Identity() { return IDENTITY; }
static constexpr bool IsNotify() { return $push$; }
)");
}

void SetNames(const Service& service, Output& out) {
    out.Set("service", std::to_string(service.number));
    out.Set("path", service.path);
    out.Set("scope", service.scope);
    out.Set("name", service.name);
    out.Set("server", service.server);
}

void SetNames(const Rpc& rpc, Output& out) {
    out.Set("rpc", rpc.name);
    out.Set("number", std::to_string(rpc.number));
    out.Set("argument", LowerFirst(rpc.name));
}

void SetNames(const Push& push, Output& out) {
    out.Set("push", push.name);
    out.Set("number", std::to_string(push.number));
    out.Set("argument", LowerFirst(push.name));
}

void SetNames(const Form& form, Output& out) {
    out.Set("parameters", form.parameters);
    out.Set("parameters, ", form.parameters.empty() ? "" : form.parameters + ", ");
    out.Set("request", form.request);
}

void WriteHeader(const Service& service, GeneratorContext& context) {
    Output out(context, service.path + ".h");
    SetNames(service, out);
    out.Print(R"(
// Written from $path$.proto.
#pragma once

#include <map>
#include <vector>

#include "net/messages/hooks.h"
#include "net/messages/stub.h"

namespace $server$ { class DataBase; }
)");
    for (const std::string& declaration : ForeignTypes(service)) out.Print(declaration.c_str());

    out.Print("\n\nnamespace $scope$ {\n\n");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        out.Print("class $rpc$Req;\nclass $rpc$Rsp;\n");
    }
    for (const Push& push : service.pushes) {
        SetNames(push, out);
        out.Print("class $push$;\n");
    }

    out.Print(R"(

class Proto$name$ : public ::Protocol::Stub {
  public:
    explicit Proto$name$(::Protocol::IProto& proto) : Stub(SERVICE, proto) {}
    static const ::Protocol::Service SERVICE;

)");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        for (const Form& form : FormsOf(rpc)) {
            SetNames(form, out);
            out.Print(R"(
    ::Protocol::Call<$rpc$Rsp> $rpc$($parameters$);
    bool $rpc$($parameters, $const engine::Life& owner, std::function<void(const $rpc$Rsp&)> handler);
    engine::Task<::Protocol::AsyncResult<$rpc$Rsp>> $rpc$Async($parameters$);
)");
        }
    }

    out.Print(R"(
};

class $name$DataBase : public ::Protocol::ServiceHooks {
  public:
    explicit $name$DataBase(::$server$::DataBase& data) : Data(data) {}

    void InvokeHook(std::uint8_t messageId, const IRequest& req, const IResponse& resp,
                    ::Protocol::OtherClass other) override;
    void InvokeHook(std::uint8_t messageId, const IResponse& resp,
                    ::Protocol::OtherClass other) override;

  protected:
)");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        out.Print(
            "    virtual void $rpc$Hook(const $rpc$Req& $argument$Req, "
            "const $rpc$Rsp& $argument$Rsp);\n");
    }
    for (const Push& push : service.pushes) {
        SetNames(push, out);
        out.Print("    virtual void $push$Hook(const $push$& $argument$);\n");
    }
    out.Print(R"(

    ::$server$::DataBase& Data;
};

class $name$DataModel : public $name$DataBase {
  public:
    using $name$DataBase::$name$DataBase;
};

}  // namespace $scope$
)");
}

void WriteStub(const Service& service, Output& out) {
    std::string messages;
    for (const Rpc& rpc : service.rpcs) messages += ", " + rpc.request->name();
    for (const Push& push : service.pushes) messages += ", " + push.name;
    out.Set("messages", messages.substr(2));
    out.Print(R"(
constinit const ::Protocol::Service Proto$name$::SERVICE =
    ::Protocol::Service::Of<$messages$>($service$, "$name$");
)");

    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        const auto forms = FormsOf(rpc);
        if (!forms.front().parameters.empty()) {
            SetNames(forms.front(), out);
            out.Print("\n\nstatic $rpc$Req Make$rpc$($parameters$) {\n    $rpc$Req req;\n");
            for (const FieldDescriptor* field : rpc.Arguments())
                out.Print(("    " + Fill(field) + "\n").c_str());
            out.Print("    return req;\n}\n");
        }
        for (const Form& form : forms) {
            SetNames(form, out);
            out.Print(R"(

::Protocol::Call<$rpc$Rsp> Proto$name$::$rpc$($parameters$) {
    return proto.Prepare($request$);
}
bool Proto$name$::$rpc$($parameters, $const engine::Life& owner, std::function<void(const $rpc$Rsp&)> handler) {
    return proto.Send($request$, owner, std::move(handler));
}
engine::Task<::Protocol::AsyncResult<$rpc$Rsp>> Proto$name$::$rpc$Async($parameters$) {
    return proto.SendAsync($request$);
}
)");
        }
    }
}

void WriteHooks(const Service& service, Output& out) {
    out.Print(R"(

void $name$DataBase::InvokeHook(std::uint8_t messageId, const IRequest& req, const IResponse& resp,
                                ::Protocol::OtherClass other) {
    switch (messageId) {
)");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        out.Print(
            "        case $number$: return Call(*this, &$name$DataBase::$rpc$Hook, req, resp, "
            "other);\n");
    }
    out.Print(R"(
        default: ThrowUnknown(resp);
    }
}

void $name$DataBase::InvokeHook(std::uint8_t messageId, const IResponse& resp,
                                [[maybe_unused]] ::Protocol::OtherClass other) {
    switch (messageId) {
)");
    for (const Push& push : service.pushes) {
        SetNames(push, out);
        out.Print(
            "        case $number$: return Call(*this, &$name$DataBase::$push$Hook, resp, "
            "other);\n");
    }
    out.Print(R"(
        default: ThrowUnknown(resp);
    }
}

)");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        out.Print("void $name$DataBase::$rpc$Hook(const $rpc$Req&, const $rpc$Rsp&) {}\n");
    }
    for (const Push& push : service.pushes) {
        SetNames(push, out);
        out.Print("void $name$DataBase::$push$Hook(const $push$&) {}\n");
    }
}

}  // namespace

void WriteNumbers(const Service& service, GeneratorContext& context) {
    for (const Rpc& rpc : service.rpcs) {
        const std::string response = "using Response = " + rpc.response->name() + ";\n";
        WriteNumbers(service, rpc.request, rpc.number, response.c_str(), context);
        WriteNumbers(service, rpc.response, rpc.number, "", context);
    }
    for (const Push& push : service.pushes)
        WriteNumbers(service, push.message, push.number, "", context);
}

void WriteService(const Service& service, GeneratorContext& context) {
    WriteHeader(service, context);
    Output out(context, service.path + ".cc");
    SetNames(service, out);
    out.Print("#include \"$path$.h\"\n\n#include \"$path$.pb.h\"\n\nnamespace $scope$ {\n\n");
    WriteStub(service, out);
    WriteHooks(service, out);
    out.Print("\n\n}  // namespace $scope$\n");
}
