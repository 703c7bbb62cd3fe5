// A plug-in for protoc, the compiler of Protocol Buffers. protoc generates the message classes;
// this plug-in generates the code with which the game sends and receives them. The build runs it
// (see src/net/messages/generate.cmake).
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>

#include <algorithm>
#include <map>

#include "service.h"

using google::protobuf::FileDescriptor;
using google::protobuf::compiler::GeneratorContext;

namespace {

class Generator : public google::protobuf::compiler::CodeGenerator {
    // Called by protoc. `parameter` lists all services with their numbers, from services.txt:
    // gameserver/account=0,gameserver/system=1,...
    bool GenerateAll(const std::vector<const FileDescriptor*>& files, const std::string& parameter,
                     GeneratorContext* context, std::string* error) const override {
        std::vector<std::pair<std::string, std::string>> numbers;
        google::protobuf::compiler::ParseGeneratorParameter(parameter, &numbers);

        std::map<std::string, std::vector<Service>> servers;
        for (const auto& [path, number] : numbers) {
            const auto file = std::ranges::find(files, path + ".proto", &FileDescriptor::name);
            if (file == files.end()) {
                *error = path + ".proto is missing, but services.txt lists it";
                return false;
            }
            const Service service(**file, std::stoi(number));
            if (!service.error.empty()) {
                *error = service.error;
                return false;
            }
            WriteNumbers(service, *context);
            WriteService(service, *context);
            servers[path.substr(0, path.find('/'))].push_back(service);
        }
        for (const auto& [folder, services] : servers) WriteServer(folder, services, *context);
        return true;
    }

    bool Generate(const FileDescriptor*, const std::string&, GeneratorContext*,
                  std::string*) const override {
        return false;
    }
};

}  // namespace

int main(int count, char** values) {
    const Generator generator;
    return google::protobuf::compiler::PluginMain(count, values, &generator);
}
