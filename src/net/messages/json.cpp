/*
 * Converts messages by way of their binary encoding. ToJson() masks a copy, encodes it and lets
 * protobuf translate the bytes to JSON; FromJson() goes the opposite way. Both translate with the
 * types in ReadableTypes instead of the generated ones. This works because `bytes` and `string`
 * fields have the same binary form.
 */
#include "net/messages/json.h"

#include <fmt/format.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/type_resolver_util.h>

#include <memory>

#include "common/errors.common.pb.h"
#include "net/messages/wire.h"

using google::protobuf::Descriptor;
using google::protobuf::DescriptorPool;
using google::protobuf::FieldDescriptor;
using google::protobuf::FieldDescriptorProto;
using google::protobuf::FileDescriptor;
using google::protobuf::FileDescriptorProto;
using google::protobuf::Message;

namespace {

// Copies of the message types in which all fields of type `bytes` are strings. Otherwise, JSON
// would show them as Base64.
class ReadableTypes {
  public:
    ReadableTypes()
        : resolver(google::protobuf::util::NewTypeResolverForDescriptorPool("", &pool_)) {}

    std::string UrlOf(const Descriptor& type) {
        // The resolver finds only types that are in the pool, so the file of the type must be
        // added before its URL is used.
        Add(*type.file());
        return "/" + type.full_name();
    }

  private:
    void Add(const FileDescriptor& file) {
        if (pool_.FindFileByName(file.name())) return;
        // BuildFile() needs the imported files in the pool, so they come first. A file that
        // several others import is added once.
        for (int i = 0; i < file.dependency_count(); ++i) Add(*file.dependency(i));
        FileDescriptorProto readable;
        file.CopyTo(&readable);
        for (auto& message : *readable.mutable_message_type())
            for (auto& field : *message.mutable_field())
                if (field.type() == FieldDescriptorProto::TYPE_BYTES)
                    field.set_type(FieldDescriptorProto::TYPE_STRING);
        pool_.BuildFile(readable);
    }

    // The resolver keeps a pointer to the pool. The pool is declared first, so it is created
    // before the resolver and destroyed after it.
    DescriptorPool pool_;

  public:
    const std::unique_ptr<google::protobuf::util::TypeResolver> resolver;
};

ReadableTypes& Types() {
    // Each thread has its own types, because Add() changes the pool without a lock.
    thread_local ReadableTypes types;  // the types are added when they are first needed
    return types;
}

void MaskSecrets(Message& message) {
    for (const char* name : {"token", "adToken", "deviceID"}) {
        const FieldDescriptor* field = message.GetDescriptor()->FindFieldByName(name);
        // An empty field stays empty, so the log still shows that the secret was missing. Fields
        // with these names must be single strings, as GetString() accepts nothing else.
        if (field && !message.GetReflection()->GetString(message, field).empty())
            message.GetReflection()->SetString(&message, field, "***");
    }
}

}  // namespace

std::string ToJson(const Message& message) {
    const std::unique_ptr<Message> shown(message.New());
    shown->CopyFrom(message);
    MaskSecrets(*shown);
    std::string json;
    const auto status = google::protobuf::util::BinaryToJsonString(
        Types().resolver.get(), Types().UrlOf(*message.GetDescriptor()), Encode(*shown), &json);
    return status.ok() ? json : status.ToString();
}

std::string FromJson(std::string_view json, Message& message, bool skipUnknown) {
    std::string bytes;
    google::protobuf::util::JsonParseOptions options;
    options.ignore_unknown_fields = skipUnknown;
    const auto status = google::protobuf::util::JsonToBinaryString(
        Types().resolver.get(), Types().UrlOf(*message.GetDescriptor()), std::string(json), &bytes,
        options);
    if (!status.ok()) return std::string(status.message());
    // Clears the message only after the JSON has been parsed, so that a syntax error or an unknown
    // field leaves it unchanged.
    message.Clear();
    return Decode(bytes, message) ? "" : "a string is not valid UTF-8";
}

std::string ToString(Code code) {
    const std::string& schemaName = CommonProtocol::Commonerror::Code_Name(code);
    if (schemaName.empty()) return fmt::to_string(static_cast<int>(code));
    std::string name;
    bool first = true;
    // ITEM_NOT_ENOUGH becomes ItemNotEnough: underscores are dropped, and the letter after each
    // one stays a capital.
    for (const char character : schemaName) {
        if (character != '_') name += first ? character : static_cast<char>(character - 'A' + 'a');
        first = character == '_';
    }
    return name;
}

std::string IMessage::Name() const {
    return Body().GetDescriptor()->name();
}

std::string IMessage::ToString() const {
    return ToJson(Body());
}
