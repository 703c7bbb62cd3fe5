// Finds messages by name, for tools and tests.
#pragma once

#include <string_view>
#include <vector>

namespace google::protobuf {
class Message;
}

// Returns an empty instance of each message class with this name, such as "OpenBoxReq". Call its
// function New() to create messages. If several services have a class of this name, all are
// returned. To find only one, add the service: "Coach.UseCoachReq".
std::vector<const google::protobuf::Message*> FindMessages(std::string_view name);
