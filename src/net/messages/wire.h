// Converts messages to and from the bytes that are sent.
#pragma once

#include <string>
#include <string_view>

#include "net/messages/message.h"

std::string Encode(const google::protobuf::Message& message);
// Appends the encoded message to a string, which may already contain a header.
void AppendTo(std::string& bytes, const google::protobuf::Message& message);

// Merges the bytes into the message, usually a new one. Returns whether they were valid; if not,
// the message keeps the fields before the error.
[[nodiscard]] bool Decode(std::string_view bytes, google::protobuf::Message& message);

// Decodes a response or a notification, which starts with its service number and its message
// number, and brings its values into range. Throws if a number is unknown or the bytes are invalid.
std::shared_ptr<IResponse> ReadResponse(const IProtocol& protocol, std::string_view bytes);

// Limits numbers that no honest server sends, so that the game can calculate with them: ten times a
// value does not overflow, nor does a time in milliseconds. Keeps the IDs of players and mails.
void ClampNumbers(google::protobuf::Message& message);

// Returns whether both have the same class and exactly the same content.
bool Equals(const google::protobuf::Message& a, const google::protobuf::Message& b);
