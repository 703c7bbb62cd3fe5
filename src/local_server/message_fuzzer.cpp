#include "local_server/message_fuzzer.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <limits>

#include "gameserver/services.h"

namespace server {
namespace {

constexpr int Deepest = 4;

}  // namespace

template <class Number>
Number MessageFuzzer::Odd(Number honest) {
    using Limits = std::numeric_limits<Number>;
    const Number odd[] = {0,
                          1,
                          static_cast<Number>(-1),
                          Limits::lowest(),
                          Limits::max(),
                          static_cast<Number>(Limits::max() / 2),
                          static_cast<Number>(honest + (honest < Limits::max() / 2 ? 1 : -1)),
                          static_cast<Number>(Draw(20)),
                          static_cast<Number>(Draw(100'000)),
                          Limits::has_quiet_NaN ? Limits::quiet_NaN() : Limits::max()};
    return odd[Draw(std::size(odd))];
}

std::string MessageFuzzer::OddText() {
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
            return "5Lq6=5Lq6";  // invalid Base64, which names are encoded in
        default:
            return "open_box";
    }
}

void MessageFuzzer::Put(Message& message, const Field& field, int depth) {
    const google::protobuf::Reflection& fields = *message.GetReflection();
    const bool isList = field.is_repeated();
    const auto put = [&](auto add, auto set, auto value) {
        isList ? (fields.*add)(&message, &field, value) : (fields.*set)(&message, &field, value);
    };
    using R = google::protobuf::Reflection;
    switch (field.cpp_type()) {
        case Field::CPPTYPE_INT32:
            return put(&R::AddInt32, &R::SetInt32,
                       Odd(isList ? 0 : fields.GetInt32(message, &field)));
        case Field::CPPTYPE_INT64:
            return put(&R::AddInt64, &R::SetInt64,
                       Odd(isList ? 0 : fields.GetInt64(message, &field)));
        case Field::CPPTYPE_UINT32:
            return put(&R::AddUInt32, &R::SetUInt32, Odd<std::uint32_t>(0));
        case Field::CPPTYPE_UINT64:
            return put(&R::AddUInt64, &R::SetUInt64, Odd<std::uint64_t>(0));
        case Field::CPPTYPE_FLOAT:
            return put(&R::AddFloat, &R::SetFloat, Odd<float>(0));
        case Field::CPPTYPE_DOUBLE:
            return put(&R::AddDouble, &R::SetDouble, Odd<double>(0));
        case Field::CPPTYPE_BOOL:
            return put(&R::AddBool, &R::SetBool, Once(2));
        case Field::CPPTYPE_ENUM:
            return put(&R::AddEnumValue, &R::SetEnumValue, Odd(0));
        case Field::CPPTYPE_STRING: {
            // A string field with invalid UTF-8 would make the client reject the whole message.
            // Fields of the type bytes can contain anything.
            std::string text = field.type() == Field::TYPE_STRING ? "?" : OddText();
            return isList ? fields.AddString(&message, &field, std::move(text))
                          : fields.SetString(&message, &field, std::move(text));
        }
        case Field::CPPTYPE_MESSAGE: {
            Message& inner = isList ? *fields.AddMessage(&message, &field)
                                    : *fields.MutableMessage(&message, &field);
            for (int i = 0; i < inner.GetDescriptor()->field_count(); ++i)
                if (depth < Deepest) Falsify(inner, *inner.GetDescriptor()->field(i), depth + 1);
        }
    }
}

void MessageFuzzer::FalsifyList(Message& message, const Field& field, int depth) {
    constexpr int Many = 300;
    if (Once(4)) message.GetReflection()->ClearField(&message, &field);
    for (int more = Once(20) ? Many : Draw(4); more > 0; --more) Put(message, field, depth);
}

void MessageFuzzer::Falsify(Message& message, const Field& field, int depth) {
    field.is_repeated() ? FalsifyList(message, field, depth) : Put(message, field, depth);
}

void MessageFuzzer::Falsify(Message& message, int depth) {
    const google::protobuf::Reflection& fields = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const Field& field = *message.GetDescriptor()->field(i);
        // Error codes are rarer, because the client ignores the rest of a response that has one.
        if (Once(field.name() == "code" ? 30 : 5)) {
            Falsify(message, field, depth);
        } else if (field.cpp_type() == Field::CPPTYPE_MESSAGE && field.is_repeated()) {
            for (int j = 0; j < fields.FieldSize(message, &field); ++j)
                Falsify(*fields.MutableRepeatedMessage(&message, &field, j), depth + 1);
        } else if (field.cpp_type() == Field::CPPTYPE_MESSAGE && fields.HasField(message, &field)) {
            Falsify(*fields.MutableMessage(&message, &field), depth + 1);
        }
    }
}

void MessageFuzzer::Falsify(Message& message) {
    Falsify(message, 0);
}

std::unique_ptr<IResponse> MessageFuzzer::MakePush() {
    const auto& services = Protocol::Stubs::SERVICES;
    const Protocol::Service& service = *services[Draw(static_cast<int>(services.size()))];
    const Protocol::Service::Row& row = service.rows[Draw(static_cast<int>(service.rows.size()))];
    std::unique_ptr<IResponse> push = row.newResponse();
    if (!push->IsNotify()) return nullptr;
    for (int i = 0; i < push->Body().GetDescriptor()->field_count(); ++i)
        if (const Field& field = *push->Body().GetDescriptor()->field(i); field.name() != "code")
            Falsify(push->Body(), field, 0);
    return push;
}

}  // namespace server
