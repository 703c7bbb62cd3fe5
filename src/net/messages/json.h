// Converts messages to and from JSON, with the field names of the schema.
#pragma once

#include <string>
#include <string_view>

#include "net/messages/message.h"

// Returns one line without empty fields. Tokens and device IDs are masked.
std::string ToJson(const google::protobuf::Message& message);

// Replaces the message's content. Returns the error, or an empty string.
[[nodiscard]] std::string FromJson(std::string_view json, google::protobuf::Message& message);

// Returns a name such as "ItemNotEnough", or the number if the code has no name.
std::string ToString(Code code);
