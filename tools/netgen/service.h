// Reads the definition of a service from its .proto file, and generates its code.
#pragma once

#include <google/protobuf/descriptor.h>

#include <string>
#include <vector>

namespace google::protobuf::compiler {
class GeneratorContext;
}

struct Rpc {
    std::string name;
    int number;
    const google::protobuf::Descriptor* request;
    const google::protobuf::Descriptor* response;

    // Returns the fields that callers set: all except the request id and the response code.
    std::vector<const google::protobuf::FieldDescriptor*> Arguments() const;
};

struct Notification {
    std::string name;
    int number;
    const google::protobuf::Descriptor* message;
};

struct Service {
    Service(const google::protobuf::FileDescriptor& schema, int number);

    int number;
    std::string path;    // such as "gameserver/shop"
    std::string scope;   // such as "Shop" or "RankProtocol::Account"
    std::string name;    // such as "Shop"
    std::string server;  // the namespace for the code that all services of the server share
    std::vector<Rpc> rpcs;
    std::vector<Notification> notifications;
    std::string error;
};

// Adds functions to each message class that return the numbers of its service and of the message.
void WriteNumbers(const Service& service, google::protobuf::compiler::GeneratorContext& context);
// Writes SERVER/SERVICE.h and .cc. They contain the stub, which sends the requests of the service,
// and the hooks, which are called for its responses and notifications.
void WriteService(const Service& service, google::protobuf::compiler::GeneratorContext& context);
// Writes SERVER/services.h and .cc, with the stubs and hooks of all services of a server.
void WriteServer(const std::string& folder, const std::vector<Service>& services,
                 google::protobuf::compiler::GeneratorContext& context);
