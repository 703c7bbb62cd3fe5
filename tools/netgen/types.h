// How the fields of a request become the parameters of a call.
#pragma once

#include <string>
#include <vector>

#include "service.h"

std::string LowerFirst(std::string name);

// "std::int32_t boxId, std::int32_t num". A request with many fields has a second form, in which it
// is filled by the caller, field by field: a list of numbers is too easily confused.
std::vector<std::string> ParameterForms(const Rpc& rpc);
// "boxId, num"
std::string ArgumentNames(const Rpc& rpc);
// "req.set_boxid(boxId);"
std::string Fill(const google::protobuf::FieldDescriptor* field);

// Declarations of the types of other schemas that the parameters name.
std::vector<std::string> ForeignTypes(const Service& service);
