#include "net/messages/wire.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/message.h>

#include <cmath>

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

// The library writes a fraction of -0, which the servers expect to be left out like any other 0.
// Only the reports of a match carry fractions to a server, none of them in a record.
bool HoldsNegativeZero(const Message& message, const FieldDescriptor* field) {
    if (field->cpp_type() != FieldDescriptor::CPPTYPE_FLOAT || field->is_repeated()) return false;
    const float value = message.GetReflection()->GetFloat(message, field);
    return value == 0 && std::signbit(value);
}

}  // namespace

void AppendTo(std::string& bytes, const Message& message) {
    const auto* type = message.GetDescriptor();
    for (int i = 0; i < type->field_count(); ++i) {
        if (!HoldsNegativeZero(message, type->field(i))) continue;
        const std::unique_ptr<Message> copy(message.New());
        copy->CopyFrom(message);
        copy->GetReflection()->ClearField(copy.get(), type->field(i));
        return AppendTo(bytes, *copy);
    }
    message.AppendToString(&bytes);
}

std::string Encode(const Message& message) {
    std::string bytes;
    AppendTo(bytes, message);
    return bytes;
}

bool Decode(std::string_view bytes, Message& message) {
    google::protobuf::io::CodedInputStream input(
        reinterpret_cast<const std::uint8_t*>(bytes.data()), static_cast<int>(bytes.size()));
    // A stray end-group tag ends the message; what follows is ignored.
    return message.MergeFromCodedStream(&input) &&
           (input.ConsumedEntireMessage() || !input.LastTagWas(0));
}

bool Equals(const Message& a, const Message& b) {
    const auto ordered = [](const Message& message) {
        std::string bytes;
        google::protobuf::io::StringOutputStream stream(&bytes);
        google::protobuf::io::CodedOutputStream output(&stream);
        output.SetSerializationDeterministic(true);
        message.SerializeToCodedStream(&output);
        output.Trim();
        return bytes;
    };
    return a.GetDescriptor() == b.GetDescriptor() && ordered(a) == ordered(b);
}
