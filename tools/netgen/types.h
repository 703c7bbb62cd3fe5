// Converts the fields of a request to the parameters of a function.
#pragma once

#include <string>
#include <vector>

#include "service.h"

std::string LowerFirst(std::string name);

// One signature of the function that sends a request.
struct Signature {
    std::string parameters;  // "std::int32_t boxId, std::int32_t num"
    std::string request;     // "MakeOpenBox(boxId, num)"
};
// Returns the signatures for a request. If it has many fields, there is a second one, with which
// the caller sets them one by one: in a long list of numbers, arguments are easily confused.
std::vector<Signature> SignaturesOf(const Rpc& rpc);
// Returns the code that sets a field: "req.set_boxid(boxId);"
std::string SetterOf(const google::protobuf::FieldDescriptor* field);

// Returns declarations of the parameters' types that belong to other schemas.
std::vector<std::string> ForwardDeclarations(const Service& service);
