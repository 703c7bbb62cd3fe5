// Generates C++ code from the fields of a request: parameters, assignments and declarations.
#pragma once

#include <string>
#include <vector>

#include "service.h"

std::string LowerFirst(std::string name);

// One signature of the function that sends a request.
struct Signature {
    std::string parameters;  // such as "std::int32_t boxId, std::int32_t num"
    std::string request;     // such as "MakeOpenBox(boxId, num)"
};
// Returns the signatures of the function that sends a request. If the request has many fields,
// there is a second signature with the request itself as its parameter. The caller can then set
// each field by name, because the arguments of a long list are easily confused.
std::vector<Signature> SignaturesOf(const Rpc& rpc);
// Returns the code that sets a field, such as "req.set_boxid(boxId);".
std::string SetterOf(const google::protobuf::FieldDescriptor* field);

// Returns forward declarations of the types in other .proto files that the parameters use.
std::vector<std::string> ForwardDeclarations(const Service& service);
