// Messages as people read and write them: JSON with the schema's names.
#pragma once

#include <string>
#include <string_view>

#include "net/messages/message.h"

// On one line, without fields that hold nothing. Tokens and device ids are masked.
std::string ToJson(const google::protobuf::Message& message);

// Replaces the message's content. Returns what is wrong with the text, or nothing.
[[nodiscard]] std::string FromJson(std::string_view json, google::protobuf::Message& message);

// "ItemNotEnough", or the number when it has no name.
std::string ToString(Code code);
