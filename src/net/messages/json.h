// Converts messages to and from JSON, with the field names of the schema.
#pragma once

#include <string>
#include <string_view>

#include "net/messages/message.h"

// Converts a message to one line of JSON. Leaves out empty fields, and masks tokens and device IDs.
std::string ToJson(const google::protobuf::Message& message);

// Replaces the content of a message with the fields in the JSON string. Returns an error message,
// or an empty string. Fields that the schema does not contain are errors, unless `skipUnknown`.
[[nodiscard]] std::string FromJson(std::string_view json, google::protobuf::Message& message,
                                   bool skipUnknown = false);

// Returns the name of a response code, such as "ItemNotEnough", or its number if it has no name.
std::string ToString(Code code);
