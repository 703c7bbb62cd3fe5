// Finds messages by name, for tools and tests.
#pragma once

#include <string_view>
#include <vector>

namespace google::protobuf {
class Message;
}

// Returns an empty instance of each message with this name, such as "OpenBoxReq". Use it to create
// others with New(). If several services have such a message, add the package: "Coach.UseCoachReq".
std::vector<const google::protobuf::Message*> FindMessages(std::string_view name);
