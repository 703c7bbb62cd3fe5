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
    const google::protobuf::Descriptor* request;
    const google::protobuf::Descriptor* response;

    // What a caller fills in: neither the request's number nor a result.
    std::vector<const google::protobuf::FieldDescriptor*> Arguments() const;
};

struct Service {
    Service(const google::protobuf::FileDescriptor& file, int number);

    const google::protobuf::FileDescriptor* file;
    int number;
    std::string path;    // gameserver/shop
    std::string scope;   // Shop, or RankProtocol::Account
    std::string name;    // Shop
    std::string server;  // the namespace of all its server's services: Protocol, or RankProtocol
    std::vector<Rpc> rpcs;
    std::vector<const google::protobuf::Descriptor*> pushes;
    std::string error;
};

void WriteNumbers(const Service& service, google::protobuf::compiler::GeneratorContext& context);
void WriteService(const Service& service, google::protobuf::compiler::GeneratorContext& context);
void WriteServer(const std::string& folder, const std::vector<Service>& services,
                 google::protobuf::compiler::GeneratorContext& context);
