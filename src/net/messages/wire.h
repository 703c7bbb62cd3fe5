// Converts messages to the bytes that are sent, and back.
#pragma once

#include <string>
#include <string_view>

#include "net/messages/message.h"

std::string Encode(const google::protobuf::Message& message);
// Appends the encoded message to a string, which may already contain a header.
void AppendTo(std::string& bytes, const google::protobuf::Message& message);

// Reads the bytes into a message, which is usually empty. Returns false if they are invalid. Then
// the message contains the fields before the error.
[[nodiscard]] bool Decode(std::string_view bytes, google::protobuf::Message& message);

// Reads a response or a notification, which begins with the numbers of its service and its message.
// Limits its values with ClampNumbers(). Throws if a number is unknown or the bytes are invalid.
std::shared_ptr<IResponse> ReadResponse(const IProtocol& protocol, std::string_view bytes);

// Limits all numbers in a message, so that the game can calculate with them without an overflow.
// The limits are far above the values that real servers send. The IDs of players and mails are not
// changed.
void ClampNumbers(google::protobuf::Message& message);

// Returns whether two messages have the same class and the same content.
bool Equals(const google::protobuf::Message& a, const google::protobuf::Message& b);
