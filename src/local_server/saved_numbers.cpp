#include "local_server/saved_numbers.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/reflection.h>

#include <algorithm>
#include <cstdint>
#include <limits>
#include <nlohmann/json.hpp>
#include <vector>

#include "gameserver/share.pb.h"

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace server {
namespace {

// 64-bit numbers are also multiplied: the client converts times from seconds to milliseconds.
template <class Number>
constexpr Number Highest =
    std::numeric_limits<Number>::max() / (sizeof(Number) > sizeof(int) ? 10'000 : 2);

template <class Number>
void Limit(Message& message, const FieldDescriptor* field,
           Number (Reflection::*get)(const Message&, const FieldDescriptor*) const,
           void (Reflection::*set)(Message*, const FieldDescriptor*, Number) const) {
    // Only clothes can be -1: the player then wears none. The rules use other numbers as indexes.
    const Number lowest = message.GetDescriptor() == Share::PlayerFashion::descriptor() ? -1 : 0;
    const auto limited = [lowest](Number number) {
        return std::clamp(number, lowest, Highest<Number>);
    };
    const Reflection& fields = *message.GetReflection();
    if (!field->is_repeated())
        return (fields.*set)(&message, field, limited((fields.*get)(message, field)));
    const auto numbers = fields.GetMutableRepeatedFieldRef<Number>(&message, field);
    for (int i = 0; i < numbers.size(); ++i) numbers.Set(i, limited(numbers.Get(i)));
}

}  // namespace

void LimitNumbers(Message& message) {
    const Reflection& fields = *message.GetReflection();
    std::vector<const FieldDescriptor*> used;
    fields.ListFields(message, &used);
    for (const FieldDescriptor* field : used) {
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                Limit(message, field, &Reflection::GetInt32, &Reflection::SetInt32);
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                Limit(message, field, &Reflection::GetInt64, &Reflection::SetInt64);
                break;
            case FieldDescriptor::CPPTYPE_MESSAGE:
                if (!field->is_repeated())
                    LimitNumbers(*fields.MutableMessage(&message, field));
                else
                    for (int i = 0; i < fields.FieldSize(message, field); ++i)
                        LimitNumbers(*fields.MutableRepeatedMessage(&message, field, i));
                break;
            default:  // unsigned numbers are sets of bits
                break;
        }
    }
}

void LimitNumbers(engine::Json& value) {
    if (value.is_structured())
        for (engine::Json& part : value) LimitNumbers(part);
    else if (value.is_number_unsigned())
        value = std::min<std::uint64_t>(value.get<std::uint64_t>(), Highest<int>);
    else if (value.is_number_integer())
        value = 0;  // instead of a negative number
}

}  // namespace server
