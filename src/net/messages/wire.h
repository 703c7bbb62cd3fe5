// A message as the bytes that travel.
#pragma once

#include <string>
#include <string_view>

#include "net/messages/message.h"

std::string Encode(const google::protobuf::Message& message);
// Behind what the text holds already, such as the head of a frame.
void AppendTo(std::string& bytes, const google::protobuf::Message& message);

// Merges the bytes into the message, usually a new one. Whether they were well-formed; if not, the
// message keeps what came before the fault.
[[nodiscard]] bool Decode(std::string_view bytes, google::protobuf::Message& message);

// An answer or a push behind its two numbers, with all that it holds in range. Throws when it is
// none that the game knows.
std::shared_ptr<IResponse> ReadResponse(const IProtocol& protocol, std::string_view bytes);

// Brings numbers that no honest server sends to where the game can go on reckoning with them: ten
// times a value does not overflow, nor does a time in milliseconds. Ids of players and mails stay
// whole.
void BringIntoRange(google::protobuf::Message& message);

// Whether both are of one class and hold the same, to the bit.
bool Equals(const google::protobuf::Message& a, const google::protobuf::Message& b);
