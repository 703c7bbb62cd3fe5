// Limits the numbers of a saved account. Players can edit the file, and the rules add to its numbers
// without checking for overflows.
#pragma once

#include <google/protobuf/message.h>

#include "engine/files/json.h"

namespace server {

void LimitNumbers(google::protobuf::Message& message);
// Limits an integer, or all integers in a list or an object. They can't be negative.
void LimitNumbers(engine::Json& value);

}  // namespace server
