// Messages by their names, for tools, tests and texts that name them.
#pragma once

#include <string_view>
#include <vector>

namespace google::protobuf {
class Message;
}

// Every message of that name, such as "OpenBoxReq": an empty one each, to copy or to ask for New().
// Where services share a name, the schema's package tells them apart: "Coach.UseCoachReq".
std::vector<const google::protobuf::Message*> MessagesCalled(std::string_view name);
