// A message as the bytes that travel.
#pragma once

#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

std::string Encode(const google::protobuf::Message& message);
// Behind what the text holds already, such as the head of a frame.
void AppendTo(std::string& bytes, const google::protobuf::Message& message);

// Merges the bytes into the message, usually a new one. Whether they were well-formed; if not, the
// message keeps what came before the fault.
[[nodiscard]] bool Decode(std::string_view bytes, google::protobuf::Message& message);

// Whether both are of one class and hold the same, to the bit.
bool Equals(const google::protobuf::Message& a, const google::protobuf::Message& b);
