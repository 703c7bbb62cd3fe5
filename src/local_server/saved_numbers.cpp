#include "local_server/saved_numbers.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/reflection.h>

#include <algorithm>
#include <cstdint>
#include <limits>
#include <nlohmann/json.hpp>

#include "gameserver/share.pb.h"

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace server {
namespace {

// 64-bit numbers are also multiplied: the client converts times from seconds to milliseconds.
template <class Number>
constexpr Number Highest = std::numeric_limits<Number>::max() /
                           (sizeof(Number) > sizeof(int) ? 10'000 : 2);

int LowestIn(const FieldDescriptor& field) {
    // -1 means that the player wears no clothes of this kind.
    if (field.containing_type() == Share::PlayerFashion::descriptor()) return -1;
    // These numbers begin with 1. Players could never get from 0 to 1.
    for (const char* const level : {"lv", "tower", "coachLv", "skillLv", "trainingLv"})
        if (field.name() == level) return 1;
    for (const char* const number : {"Share.CoachData.star", "Share.Chairperson.id"})
        if (field.full_name() == number) return 1;
    return 0;  // the rules use many numbers as indexes
}

template <class Number>
void Limit(Message& message, const FieldDescriptor* field,
           Number (Reflection::*get)(const Message&, const FieldDescriptor*) const,
           void (Reflection::*set)(Message*, const FieldDescriptor*, Number) const) {
    const Number lowest = LowestIn(*field);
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
    // Includes the fields that are missing in the file, whose numbers are 0.
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* const field = message.GetDescriptor()->field(i);
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                Limit(message, field, &Reflection::GetInt32, &Reflection::SetInt32);
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                Limit(message, field, &Reflection::GetInt64, &Reflection::SetInt64);
                break;
            case FieldDescriptor::CPPTYPE_MESSAGE:
                if (field->is_repeated())
                    for (int j = 0; j < fields.FieldSize(message, field); ++j)
                        LimitNumbers(*fields.MutableRepeatedMessage(&message, field, j));
                else if (fields.HasField(message, field))
                    LimitNumbers(*fields.MutableMessage(&message, field));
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
