// How the fields of a request become the parameters of a call.
#pragma once

#include <string>
#include <vector>

#include "service.h"

std::string LowerFirst(std::string name);

// One way to call for a request.
struct Form {
    std::string parameters;  // "std::int32_t boxId, std::int32_t num"
    std::string request;     // "MakeOpenBox(boxId, num)"
};
// A request with many fields has a second form, in which the caller fills it field by field: a long
// list of numbers is too easily confused.
std::vector<Form> FormsOf(const Rpc& rpc);
// "req.set_boxid(boxId);"
std::string Fill(const google::protobuf::FieldDescriptor* field);

// Declarations of the types of other schemas that the parameters name.
std::vector<std::string> ForeignTypes(const Service& service);
