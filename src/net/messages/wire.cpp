/*
 * Turns messages into protobuf bytes and received bytes back into messages, with no shared state.
 * Encode() passes an empty string to AppendTo(), which leaves out fields that hold -0.0.
 * ReadResponse() lets the protocol create the message from two header bytes, fills its body with
 * Decode() and then runs ClampNumbers() on it. Decode() alone limits nothing.
 */
#include "net/messages/wire.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/message.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <vector>

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

// An int32 ends at 2'147'483'647, so 21 values at this limit can be added without an overflow, but
// not 22.
constexpr std::int32_t MaxInt = 100'000'000;
constexpr std::int64_t MaxLong = 1'000'000'000'000'000;

// Returns whether a field is -0.0. Protobuf would send it, but the servers expect that every 0 is
// left out. Nested messages need no check, because those that the client sends contain no floats.
bool IsNegativeZero(const Message& message, const FieldDescriptor* field) {
    if (field->cpp_type() != FieldDescriptor::CPPTYPE_FLOAT || field->is_repeated()) return false;
    const float value = message.GetReflection()->GetFloat(message, field);
    // -0.0 == 0 is true, so only the sign bit tells the two apart.
    return value == 0 && std::signbit(value);
}

}  // namespace

void AppendTo(std::string& bytes, const Message& message) {
    const auto* type = message.GetDescriptor();
    for (int i = 0; i < type->field_count(); ++i) {
        // Each call clears one field in a copy and starts again, so two such fields cost two
        // copies. The caller's message stays unchanged.
        if (!IsNegativeZero(message, type->field(i))) continue;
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
    // Merging keeps what the message already holds and appends to repeated fields. A zero tag also
    // stops the parser early, but then the last tag is 0 and the result is false.
    google::protobuf::io::CodedInputStream input(
        reinterpret_cast<const std::uint8_t*>(bytes.data()), static_cast<int>(bytes.size()));
    // An end-group tag (an old feature of Protocol Buffers) ends the message. The rest is ignored.
    return message.MergeFromCodedStream(&input) &&
           (input.ConsumedEntireMessage() || !input.LastTagWas(0));
}

std::shared_ptr<IResponse> ReadResponse(const IProtocol& protocol, std::string_view bytes) {
    // Exactly two bytes are valid: the body is then empty.
    if (bytes.size() < 2) throw std::runtime_error("a message is shorter than its header");
    const auto number = [&](int index) { return static_cast<std::uint8_t>(bytes[index]); };
    std::shared_ptr<IResponse> message = protocol.NewResponse(number(0), number(1));
    if (!Decode(bytes.substr(2), message->Body()))
        throw std::runtime_error("invalid bytes in " + message->Name());
    ClampNumbers(message->Body());
    return message;
}

void ClampNumbers(Message& message) {
    const google::protobuf::Reflection& fields = *message.GetReflection();
    std::vector<const FieldDescriptor*> set;
    // Lists only fields that are set, so the recursion below creates no empty nested messages.
    fields.ListFields(message, &set);
    for (const FieldDescriptor* field : set) {
        const auto clamp = [&](auto limit, auto get, auto set, auto getElement, auto setElement) {
            // NaN needs its own case, because std::clamp would return it unchanged.
            const auto clamped = [&](auto value) {
                return std::isnan(static_cast<double>(value)) ? 0
                                                              : std::clamp(value, -limit, limit);
            };
            if (!field->is_repeated())
                return (fields.*set)(&message, field, clamped((fields.*get)(message, field)));
            for (int i = 0; i < fields.FieldSize(message, field); ++i)
                (fields.*setElement)(&message, field, i,
                                     clamped((fields.*getElement)(message, field, i)));
        };
        using R = google::protobuf::Reflection;
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                clamp(MaxInt, &R::GetInt32, &R::SetInt32, &R::GetRepeatedInt32,
                      &R::SetRepeatedInt32);
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                // The exact name decides, at every depth. An int32 field called "id" is still
                // limited.
                if (field->name() != "id" && field->name() != "pid")
                    clamp(MaxLong, &R::GetInt64, &R::SetInt64, &R::GetRepeatedInt64,
                          &R::SetRepeatedInt64);
                break;
            case FieldDescriptor::CPPTYPE_FLOAT:
                // Infinity becomes 100'000'000 here.
                clamp(static_cast<float>(MaxInt), &R::GetFloat, &R::SetFloat, &R::GetRepeatedFloat,
                      &R::SetRepeatedFloat);
                break;
            case FieldDescriptor::CPPTYPE_MESSAGE:
                if (!field->is_repeated())
                    ClampNumbers(*fields.MutableMessage(&message, field));
                else
                    for (int i = 0; i < fields.FieldSize(message, field); ++i)
                        ClampNumbers(*fields.MutableRepeatedMessage(&message, field, i));
                break;
            default:
                break;
        }
    }
}

// Compares the classes first, because empty messages of different classes both give no bytes.
// Deterministic output sorts map entries, whose order could otherwise differ between equal
// messages.
bool Equals(const Message& a, const Message& b) {
    const auto ordered = [](const Message& message) {
        std::string bytes;
        google::protobuf::io::StringOutputStream stream(&bytes);
        google::protobuf::io::CodedOutputStream output(&stream);
        output.SetSerializationDeterministic(true);
        message.SerializeToCodedStream(&output);
        // The stream makes the string longer than what is written. Trim() cuts off the unused end,
        // so it has to run before the string is returned.
        output.Trim();
        return bytes;
    };
    return a.GetDescriptor() == b.GetDescriptor() && ordered(a) == ordered(b);
}
