// A service as its schema declares it.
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

    // What a caller fills in: neither the request's number nor a result.
    std::vector<const google::protobuf::FieldDescriptor*> Arguments() const;
};

struct Push {
    std::string name;
    int number;
    const google::protobuf::Descriptor* message;
};

struct Service {
    Service(const google::protobuf::FileDescriptor& schema, int number);

    int number;
    std::string path;    // gameserver/shop
    std::string scope;   // Shop, or RankProtocol::Account
    std::string name;    // Shop
    std::string server;  // the namespace of what all its server's services share
    std::vector<Rpc> rpcs;
    std::vector<Push> pushes;
    std::string error;
};

// Into each message class: its numbers.
void WriteNumbers(const Service& service, google::protobuf::compiler::GeneratorContext& context);
// SERVER/SERVICE.h and .cc: the stub and the hooks.
void WriteService(const Service& service, google::protobuf::compiler::GeneratorContext& context);
// SERVER/services.h and .cc: all stubs and all hooks of a server.
void WriteServer(const std::string& folder, const std::vector<Service>& services,
                 google::protobuf::compiler::GeneratorContext& context);
