/*
 * Builds C++ source text from protobuf field descriptors. Type() turns a field into a parameter
 * type, SignaturesOf() joins these into parameter lists, and SetterOf() writes the statement that
 * copies one parameter into a request called req. Both of the latter take the parameter's name
 * from field->name(), so the generated pieces only fit together while they agree on it.
 * ForwardDeclarations() adds the message and enum types of fields that are not maps.
 */
#include "types.h"

#include <google/protobuf/compiler/cpp/names.h>

#include <set>

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
namespace cpp = google::protobuf::compiler::cpp;

namespace {

// Functions for requests with more parameters than this have a second signature; see
// SignaturesOf().
constexpr std::size_t MaxParameters = 6;

// Gives the type of a single value even if the field is repeated; Type() adds the container.
std::string ElementType(const FieldDescriptor* field) {
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return "std::int32_t";
        case FieldDescriptor::CPPTYPE_INT64:
            return "std::int64_t";
        case FieldDescriptor::CPPTYPE_UINT64:
            return "std::uint64_t";
        case FieldDescriptor::CPPTYPE_ENUM:
            return cpp::QualifiedClassName(field->enum_type());
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return cpp::QualifiedClassName(field->message_type());
        case FieldDescriptor::CPPTYPE_STRING:
            return "std::string";
        default:
            return field->cpp_type_name();
    }
}

std::string Type(const FieldDescriptor* field) {
    // Protobuf treats a map as a repeated field of generated entry messages. If this were tested
    // later, the parameter would become a vector of entries.
    if (field->is_map()) {
        const Descriptor* entry = field->message_type();
        return "const std::map<" + ElementType(entry->map_key()) + ", " +
               ElementType(entry->map_value()) + ">&";
    }
    const std::string type = ElementType(field);
    if (field->is_repeated()) return "const std::vector<" + type + ">&";
    const bool isObject = field->cpp_type() == FieldDescriptor::CPPTYPE_STRING ||
                          field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
    return isObject ? "const " + type + "&" : type;
}

}  // namespace

std::string LowerFirst(std::string name) {
    name[0] = static_cast<char>(std::tolower(name[0]));
    return name;
}

std::vector<Signature> SignaturesOf(const Rpc& rpc) {
    const auto arguments = rpc.Arguments();
    if (arguments.empty()) return {{"", rpc.request->name() + "()"}};
    std::string parameters, names;
    for (const FieldDescriptor* field : arguments) {
        const char* separator = names.empty() ? "" : ", ";
        parameters += separator + Type(field) + " " + field->name();
        names += separator + field->name();
    }
    std::vector<Signature> signatures{{parameters, "Make" + rpc.name + "(" + names + ")"}};
    if (arguments.size() > MaxParameters)
        signatures.push_back({rpc.request->name() + " req", "std::move(req)"});
    return signatures;
}

std::string SetterOf(const FieldDescriptor* field) {
    const std::string accessor = cpp::FieldName(field);
    // The order of these tests matters: a map also counts as repeated, and a repeated field can
    // also hold messages. A single message has no plain set_ function, so it is assigned through
    // mutable_.
    if (field->is_map())
        return "req.mutable_" + accessor + "()->insert(" + field->name() + ".begin(), " +
               field->name() + ".end());";
    if (field->is_repeated())
        return "req.mutable_" + accessor + "()->Add(" + field->name() + ".begin(), " +
               field->name() + ".end());";
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE)
        return "*req.mutable_" + accessor + "() = " + field->name() + ";";
    return "req.set_" + accessor + "(" + field->name() + ");";
}

std::vector<std::string> ForwardDeclarations(const Service& service) {
    // The set drops types that several requests share, and its sorting makes the output
    // independent of the order of the requests.
    std::set<std::string> lines;
    for (const Rpc& rpc : service.rpcs) {
        for (const FieldDescriptor* field : rpc.Arguments()) {
            const bool isEnum = field->cpp_type() == FieldDescriptor::CPPTYPE_ENUM;
            if (field->is_map() || (!isEnum && !field->message_type())) continue;
            const std::string type = isEnum ? cpp::QualifiedClassName(field->enum_type())
                                            : cpp::QualifiedClassName(field->message_type());
            // The qualified name starts with "::". For "::game::Item", name is 6, so substr(2, 4)
            // gives "game" and substr(8) gives "Item".
            const std::size_t name = type.rfind("::");
            // An enum like this can only be declared ahead with a fixed underlying type, hence ":
            // int".
            lines.insert("namespace " + type.substr(2, name - 2) + " { " +
                         (isEnum ? "enum " : "class ") + type.substr(name + 2) +
                         (isEnum ? " : int" : "") + "; }\n");
        }
    }
    return {lines.begin(), lines.end()};
}
