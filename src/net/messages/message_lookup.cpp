/*
 * Searches the schema files that the services of both servers use. The files are collected at the
 * first call and kept. Only messages at the top level of a file are found, not those nested in
 * others.
 */
#include "net/messages/message_lookup.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <set>

#include "gameserver/services.h"
#include "rankserver/services.h"

using google::protobuf::FileDescriptor;
using google::protobuf::Message;

namespace {

void Add(const FileDescriptor* file, std::set<const FileDescriptor*>& files) {
    files.insert(file);
    for (int i = 0; i < file->dependency_count(); ++i) Add(file->dependency(i), files);
}

std::set<const FileDescriptor*> AllSchemas() {
    std::set<const FileDescriptor*> files;
    // The first response of a service leads to its file, so no service may be without rows. The
    // message is temporary, but its descriptor stays valid.
    for (const Protocol::Services services :
         {Protocol::Stubs::SERVICES, RankProtocol::Stubs::SERVICES})
        for (const Protocol::Service* service : services)
            Add(service->rows.front().newResponse()->Body().GetDescriptor()->file(), files);
    return files;
}

}  // namespace

std::vector<const Message*> FindMessages(std::string_view name) {
    static const auto schemas = AllSchemas();
    // The instances belong to protobuf, so callers must not delete them. Their order may differ
    // between runs, because the files are sorted by address.
    std::vector<const Message*> found;
    for (const FileDescriptor* schema : schemas) {
        for (int i = 0; i < schema->message_type_count(); ++i) {
            const auto* type = schema->message_type(i);
            if (name == type->name() || name == type->full_name())
                found.push_back(
                    google::protobuf::MessageFactory::generated_factory()->GetPrototype(type));
        }
    }
    return found;
}
