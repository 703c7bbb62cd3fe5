/*
 * Generates the code of a single service: the numbers inside its message classes, the stub that
 * sends requests, and the hooks that receive responses and notifications. WriteNumbers adds to the
 * .pb.h that protoc generates, while WriteService creates a header and a source of its own. The
 * SetNames functions load the placeholders for the texts that follow. Values stay in the Output
 * until they are overwritten, and requests and notifications share $number$ and $argument$, so
 * each loop sets its names before it prints.
 */
#include "output.h"
#include "types.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::compiler::GeneratorContext;

namespace {

// Inserts the members into the body of the message class, at the point that protoc's C++ generator
// marks with the message's full name. That generator has to run together with this plug-in, or
// there is no file to insert into.
void WriteNumbers(const Service& service, const Descriptor* message, int number,
                  const char* response, GeneratorContext& context) {
    Output out(context, service.path + ".pb.h", "class_scope:" + message->full_name());
    out.Set("service", std::to_string(service.number));
    out.Set("message", std::to_string(number));
    // Service numbers its requests from 1 and its notifications from 128, so the number alone
    // tells them apart.
    out.Set("notification", number < 128 ? "false" : "true");
    // Only requests bring a text here; for responses and notifications it is empty.
    out.Print(response);
    // The service takes the high byte and the message the low one: service 3 and message 130 make
    // 3 * 256 + 130 = 898. Service numbers up to 127 fit, as 127 * 256 + 255 = 32767 is the
    // largest value of an int16_t.
    out.Print(R"(
static constexpr std::int16_t IDENTITY = $service$ * 256 + $message$;
static constexpr std::uint8_t ServiceID() { return $service$; }
static constexpr std::uint8_t MessageID() { return $message$; }
static constexpr std::int16_t Identity() { return IDENTITY; }
static constexpr bool IsNotify() { return $notification$; }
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

void SetNames(const Notification& notification, Output& out) {
    out.Set("notification", notification.name);
    out.Set("number", std::to_string(notification.number));
    out.Set("argument", LowerFirst(notification.name));
}

void SetNames(const Signature& signature, Output& out) {
    out.Set("parameters", signature.parameters);
    // A second placeholder, whose name itself contains the comma and the blank. It is for places
    // where further parameters follow: "int id" becomes "int id, ", while an empty list stays
    // empty and leaves no stray comma.
    out.Set("parameters, ", signature.parameters.empty() ? "" : signature.parameters + ", ");
    out.Set("request", signature.request);
}

void WriteStubClass(const Service& service, Output& out) {
    out.Print(R"(
class Proto$name$ : public ::Protocol::Stub {
  public:
    explicit Proto$name$(::Protocol::IProto& proto) : Stub(SERVICE, proto) {}
    static const ::Protocol::Service SERVICE;

)");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        // Each signature yields three functions: one that returns a Call, one that takes an owner
        // and a handler, and one that returns a task. WriteStub loops over the same signatures, so
        // the declarations here and the definitions there must be changed together.
        for (const Signature& signature : SignaturesOf(rpc)) {
            SetNames(signature, out);
            out.Print(R"(
    ::Protocol::Call<$rpc$Rsp> $rpc$($parameters$);
    bool $rpc$($parameters, $const engine::Life& owner, std::function<void(const $rpc$Rsp&)> handler);
    engine::Task<::Protocol::AsyncResult<$rpc$Rsp>> $rpc$Async($parameters$);
)");
        }
    }
    out.Print("};\n");
}

void WriteHooksClasses(const Service& service, Output& out) {
    // The two InvokeHook functions divide the work: responses come with the request that they
    // answer, notifications come alone.
    out.Print(R"(
class $name$DataBase : public ::Protocol::ServiceHooks {
  public:
    explicit $name$DataBase(::$server$::DataBase& data) : Data(data) {}

    void InvokeHook(std::uint8_t messageId, const IRequest& req, const IResponse& resp,
                    ::Protocol::ClassMismatch onMismatch) override;
    void InvokeHook(std::uint8_t messageId, const IResponse& resp,
                    ::Protocol::ClassMismatch onMismatch) override;

  protected:
)");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        out.Print(
            "    virtual void $rpc$Hook(const $rpc$Req& $argument$Req, "
            "const $rpc$Rsp& $argument$Rsp);\n");
    }
    for (const Notification& notification : service.notifications) {
        SetNames(notification, out);
        out.Print("    virtual void $notification$Hook(const $notification$& $argument$);\n");
    }
    // The DataModel inherits the constructor, so the generated services.cc can create it from the
    // server's DataBase just like its base class.
    out.Print(R"(

    ::$server$::DataBase& Data;
};

class $name$DataModel : public $name$DataBase {
  public:
    using $name$DataBase::$name$DataBase;
};
)");
}

void WriteHeader(const Service& service, GeneratorContext& context) {
    Output out(context, service.path + ".h");
    SetNames(service, out);
    out.Print(R"(
// Generated from schema/messages/$path$.proto.
#pragma once

#include <map>
#include <vector>

#include "net/messages/hooks.h"
#include "net/messages/stub.h"

namespace $server$ { class DataBase; }
)");
    for (const std::string& declaration : ForwardDeclarations(service))
        out.Print(declaration.c_str());

    out.Print("\n\nnamespace $scope$ {\n\n");
    // The messages are only declared, which suffices for references and for the return types of
    // declared functions. The .pb.h is included by the generated source instead.
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        out.Print("class $rpc$Req;\nclass $rpc$Rsp;\n");
    }
    for (const Notification& notification : service.notifications) {
        SetNames(notification, out);
        out.Print("class $notification$;\n");
    }

    out.Print("\n\n");
    WriteStubClass(service, out);
    out.Print("\n\n");
    WriteHooksClasses(service, out);
    out.Print("\n\n}  // namespace $scope$\n");
}

void WriteStub(const Service& service, Output& out) {
    // Each name is put behind a comma and a blank, and substr(2) cuts off the first pair: ", AReq,
    // NotifyB" becomes "AReq, NotifyB". Requests go before notifications, each in the order of
    // their numbers. There must be at least one message, since substr(2) throws on an empty text.
    std::string messages;
    for (const Rpc& rpc : service.rpcs) messages += ", " + rpc.request->name();
    for (const Notification& notification : service.notifications)
        messages += ", " + notification.name;
    out.Set("messages", messages.substr(2));
    out.Print(R"(
constinit const ::Protocol::Service Proto$name$::SERVICE =
    ::Protocol::Service::Of<$messages$>($service$, "$name$");
)");

    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        const auto signatures = SignaturesOf(rpc);
        // A request with fields gets a helper that fills it. The setters cover all of Arguments(),
        // so the first signature has to supply what they use.
        if (!signatures.front().parameters.empty()) {
            // Needed before printing, because $parameters$ still holds the last signature of the
            // previous request.
            SetNames(signatures.front(), out);
            out.Print("\n\nstatic $rpc$Req Make$rpc$($parameters$) {\n    $rpc$Req req;\n");
            for (const FieldDescriptor* field : rpc.Arguments())
                out.Print(("    " + SetterOf(field) + "\n").c_str());
            out.Print("    return req;\n}\n");
        }
        for (const Signature& signature : signatures) {
            SetNames(signature, out);
            // The three functions differ only in the method of `proto` that they hand the request
            // to. $request$ is the expression that the signature gives for building it.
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

// Writes the two dispatchers and then the empty default hooks. A number without a case in its own
// switch ends in ThrowUnknown, so a notification's number is not accepted where a response is
// expected.
void WriteHooks(const Service& service, Output& out) {
    out.Print(R"(

void $name$DataBase::InvokeHook(std::uint8_t messageId, const IRequest& req, const IResponse& resp,
                                ::Protocol::ClassMismatch onMismatch) {
    switch (messageId) {
)");
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        // The pointer names the hook of the base class, but as the hook is virtual, a call through
        // it reaches the override in the DataModel.
        out.Print(
            "        case $number$: return Call(*this, &$name$DataBase::$rpc$Hook, req, resp, "
            "onMismatch);\n");
    }
    // A service without notifications gets a switch with no cases, and then nothing uses
    // onMismatch; the attribute keeps the compiler from warning about it.
    out.Print(R"(
        default: ThrowUnknown(resp);
    }
}

void $name$DataBase::InvokeHook(std::uint8_t messageId, const IResponse& resp,
                                [[maybe_unused]] ::Protocol::ClassMismatch onMismatch) {
    switch (messageId) {
)");
    for (const Notification& notification : service.notifications) {
        SetNames(notification, out);
        out.Print(
            "        case $number$: return Call(*this, &$name$DataBase::$notification$Hook, resp, "
            "onMismatch);\n");
    }
    out.Print(R"(
        default: ThrowUnknown(resp);
    }
}

)");
    // Empty bodies instead of pure virtual functions, so that a DataModel needs to override only
    // the hooks it cares about.
    for (const Rpc& rpc : service.rpcs) {
        SetNames(rpc, out);
        out.Print("void $name$DataBase::$rpc$Hook(const $rpc$Req&, const $rpc$Rsp&) {}\n");
    }
    for (const Notification& notification : service.notifications) {
        SetNames(notification, out);
        out.Print("void $name$DataBase::$notification$Hook(const $notification$&) {}\n");
    }
}

}  // namespace

void WriteNumbers(const Service& service, GeneratorContext& context) {
    for (const Rpc& rpc : service.rpcs) {
        // Gives the request class an alias for its response, so that code which knows just the
        // request type can name the other. The short name will do, as both messages come from the
        // same schema file. The response must not be null here, which main.cpp ensures by checking
        // the service's `error` first.
        const std::string response = "using Response = " + rpc.response->name() + ";\n";
        WriteNumbers(service, rpc.request, rpc.number, response.c_str(), context);
        // The same number as the request, so both have the same IDENTITY.
        WriteNumbers(service, rpc.response, rpc.number, "", context);
    }
    for (const Notification& notification : service.notifications)
        WriteNumbers(service, notification.message, notification.number, "", context);
}

void WriteService(const Service& service, GeneratorContext& context) {
    WriteHeader(service, context);
    Output out(context, service.path + ".cc");
    SetNames(service, out);
    out.Print("#include \"$path$.h\"\n\n#include \"$path$.pb.h\"\n\nnamespace $scope$ {\n\n");
    // The stub goes first, and both parts land in the namespace opened above, where the messages
    // can be named without a prefix.
    WriteStub(service, out);
    WriteHooks(service, out);
    out.Print("\n\n}  // namespace $scope$\n");
}
