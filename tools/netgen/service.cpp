/*
 * Turns a parsed schema into the names, numbers and message lists that the writers work from.
 * Everything follows from the package name, the names of the messages and their order in the
 * schema. Moving a message can therefore change numbers that both ends of the connection must
 * agree on. Problems end up in `error`, which main.cpp checks before it generates anything.
 */
#include "service.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;

std::vector<const FieldDescriptor*> Rpc::Arguments() const {
    std::vector<const FieldDescriptor*> arguments;
    for (int i = 0; i < request->field_count(); ++i) {
        const FieldDescriptor* field = request->field(i);
        if (field->name() != "reqId" && field->name() != "code") arguments.push_back(field);
    }
    return arguments;
}

Service::Service(const google::protobuf::FileDescriptor& schema, int number)
    : number(number), path(schema.name().substr(0, schema.name().find('.'))) {
    const std::string& package = schema.package();
    const std::size_t dot = package.rfind('.');
    // Without a dot, npos + 1 is 0 and the whole package is the name. "RankProtocol.Account" gives
    // the scope RankProtocol::Account; "Shop" gives Shop, with the server Protocol.
    name = package.substr(dot + 1);
    server = dot == std::string::npos ? "Protocol" : package.substr(0, dot);
    scope = dot == std::string::npos ? name : server + "::" + name;

    const auto require = [this](const Descriptor& message, const char* field) {
        // A later problem overwrites an earlier one, so the last is reported.
        if (!message.FindFieldByName(field))
            error = message.full_name() + " needs a field " + field;
    };
    for (int i = 0; i < schema.message_type_count(); ++i) {
        const Descriptor* message = schema.message_type(i);
        const std::string& type = message->name();
        if (type.starts_with("Notify")) {
            require(*message, "code");
            // Notifications count from 128 and requests from 1, which keeps the two ranges apart.
            notifications.push_back({type, 128 + static_cast<int>(notifications.size()), message});
        }
        if (!type.ends_with("Req")) continue;
        const std::string rpc = type.substr(0, type.size() - 3);
        const Descriptor* response = schema.FindMessageTypeByName(rpc + "Rsp");
        require(*message, "reqId");
        if (response)
            require(*response, "code");
        else
            error = message->full_name() + " has no message for its response";
        // Added even when the response is null; `error` is set then, and the list must not be
        // used.
        rpcs.push_back({rpc, 1 + static_cast<int>(rpcs.size()), message, response});
    }
}
