/*
 * Distorts protobuf messages through reflection, so no message type needs code of its own. Fuzz()
 * walks an existing message and overwrites about one field in five, while CreateNotification()
 * fills an empty one. Both reach SetRandomValue(), which calls FuzzField() again for nested
 * messages. All choices draw from random_, so adding or reordering a draw changes what a seed
 * produces.
 */
#include "local_server/message_fuzzer.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <limits>

#include "gameserver/services.h"

namespace server {
namespace {

// Ends the recursion for types that contain themselves. Top-level fields have depth 0. A
// submessage set at depth 3 still gets its fields filled, at depth 4, but one set at depth 4 is
// left as it is.
constexpr int MaxDepth = 4;

}  // namespace

template <class Number>
Number MessageFuzzer::UnusualNumber(Number original) {
    using Limits = std::numeric_limits<Number>;
    // Built from left to right on each call, so a call takes three draws whichever entry is
    // picked. The neighbour of the original can't overflow: 7 becomes 8, but the largest int
    // becomes one less. Integers have no NaN and get their maximum twice.
    const Number numbers[] = {
        0,
        1,
        static_cast<Number>(-1),
        Limits::lowest(),
        Limits::max(),
        static_cast<Number>(Limits::max() / 2),
        static_cast<Number>(original + (original < Limits::max() / 2 ? 1 : -1)),
        static_cast<Number>(Draw(20)),
        static_cast<Number>(Draw(100'000)),
        Limits::has_quiet_NaN ? Limits::quiet_NaN() : Limits::max()};
    return numbers[Draw(std::size(numbers))];
}

std::string MessageFuzzer::UnusualText() {
    switch (Draw(7)) {
        case 0:
            return "";
        case 1:
            return "\xff\xfe\xe7\xbe";  // invalid UTF-8
        case 2:
            return std::string(5000, 'W');
        case 3:
            return "<color=#ff0000><b>{0}%s\n\n\t</size>";
        case 4:
            return std::string("a\0b", 3);
        case 5:
            return "5Lq6=5Lq6";  // invalid Base64, in which names are encoded
        default:
            return "open_box";
    }
}

void MessageFuzzer::SetRandomValue(Message& message, const Field& field, int depth) {
    const google::protobuf::Reflection& fields = *message.GetReflection();
    const bool isList = field.is_repeated();
    // Takes both member functions, but calls only the one that suits the field, because protobuf
    // forbids Set on a list and Add on a single field.
    const auto put = [&](auto add, auto set, auto value) {
        isList ? (fields.*add)(&message, &field, value) : (fields.*set)(&message, &field, value);
    };
    using R = google::protobuf::Reflection;
    switch (field.cpp_type()) {
        case Field::CPPTYPE_INT32:
            // Passes the current value, so that an id can turn into its neighbour. The getter must
            // not be called on a list.
            return put(&R::AddInt32, &R::SetInt32,
                       UnusualNumber(isList ? 0 : fields.GetInt32(message, &field)));
        case Field::CPPTYPE_INT64:
            return put(&R::AddInt64, &R::SetInt64,
                       UnusualNumber(isList ? 0 : fields.GetInt64(message, &field)));
        case Field::CPPTYPE_UINT32:
            return put(&R::AddUInt32, &R::SetUInt32, UnusualNumber<std::uint32_t>(0));
        case Field::CPPTYPE_UINT64:
            return put(&R::AddUInt64, &R::SetUInt64, UnusualNumber<std::uint64_t>(0));
        case Field::CPPTYPE_FLOAT:
            return put(&R::AddFloat, &R::SetFloat, UnusualNumber<float>(0));
        case Field::CPPTYPE_DOUBLE:
            return put(&R::AddDouble, &R::SetDouble, UnusualNumber<double>(0));
        case Field::CPPTYPE_BOOL:
            return put(&R::AddBool, &R::SetBool, OneIn(2));
        case Field::CPPTYPE_ENUM:
            // The setter takes a plain int, so numbers that the enum does not define are tried
            // too.
            return put(&R::AddEnumValue, &R::SetEnumValue, UnusualNumber(0));
        case Field::CPPTYPE_STRING: {
            // A string field with invalid UTF-8 would make the client reject the whole message.
            // Fields of the type bytes can contain anything.
            std::string text = field.type() == Field::TYPE_STRING ? "?" : UnusualText();
            return isList ? fields.AddString(&message, &field, std::move(text))
                          : fields.SetString(&message, &field, std::move(text));
        }
        case Field::CPPTYPE_MESSAGE: {
            Message& inner = isList ? *fields.AddMessage(&message, &field)
                                    : *fields.MutableMessage(&message, &field);
            for (int i = 0; i < inner.GetDescriptor()->field_count(); ++i)
                if (depth < MaxDepth) FuzzField(inner, *inner.GetDescriptor()->field(i), depth + 1);
        }
    }
}

// Old elements are dropped together or kept unchanged. Usually 0 to 3 are appended, so about 6% of
// the lists end up empty: 1/4 * 19/20 * 1/4.
void MessageFuzzer::FuzzList(Message& message, const Field& field, int depth) {
    constexpr int Many = 300;
    if (OneIn(4)) message.GetReflection()->ClearField(&message, &field);
    for (int more = OneIn(20) ? Many : Draw(4); more > 0; --more)
        SetRandomValue(message, field, depth);
}

void MessageFuzzer::FuzzField(Message& message, const Field& field, int depth) {
    field.is_repeated() ? FuzzList(message, field, depth) : SetRandomValue(message, field, depth);
}

// Needs no depth limit, because it only enters submessages that already exist, and does not walk a
// field again that FuzzField() has just filled.
void MessageFuzzer::FuzzMessage(Message& message, int depth) {
    const google::protobuf::Reflection& fields = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const Field& field = *message.GetDescriptor()->field(i);
        // Error codes are rarer, because the client ignores the rest of a response that has one.
        if (OneIn(field.name() == "code" ? 30 : 5)) {
            FuzzField(message, field, depth);
        } else if (field.cpp_type() == Field::CPPTYPE_MESSAGE && field.is_repeated()) {
            for (int j = 0; j < fields.FieldSize(message, &field); ++j)
                FuzzMessage(*fields.MutableRepeatedMessage(&message, &field, j), depth + 1);
        } else if (field.cpp_type() == Field::CPPTYPE_MESSAGE && fields.HasField(message, &field)) {
            // Without the HasField() check, MutableMessage() would create submessages that the
            // original did not have.
            FuzzMessage(*fields.MutableMessage(&message, &field), depth + 1);
        }
    }
}

void MessageFuzzer::Fuzz(Message& message) {
    FuzzMessage(message, 0);
}

// Draws a service, then one of its rows. Neither list may be empty, because Draw(0) would divide
// by zero.
std::unique_ptr<IResponse> MessageFuzzer::CreateNotification() {
    const auto& services = Protocol::Stubs::SERVICES;
    const Protocol::Service& service = *services[Draw(static_cast<int>(services.size()))];
    const Protocol::Service::Row& row = service.rows[Draw(static_cast<int>(service.rows.size()))];
    std::unique_ptr<IResponse> notification = row.newResponse();
    if (!notification->IsNotify()) return nullptr;
    // Sets every other field directly, because FuzzMessage() would leave about four in five at
    // their defaults.
    for (int i = 0; i < notification->Body().GetDescriptor()->field_count(); ++i)
        if (const Field& field = *notification->Body().GetDescriptor()->field(i);
            field.name() != "code")
            FuzzField(notification->Body(), field, 0);
    return notification;
}

}  // namespace server
