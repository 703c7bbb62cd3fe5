// Limits the numbers of a saved account. Players can edit the file, and the rules add to its
// numbers without checking for overflows.
#pragma once

#include <google/protobuf/message.h>

#include <algorithm>

#include "engine/files/json.h"

namespace server {

void LimitNumbers(google::protobuf::Message& message);
// Limits an integer, or all integers in a list or an object. They can't be negative.
void LimitNumbers(engine::Json& value);
// Limits the state of a reward that players claim on several days: `total` is the number of days up
// to today, and `receive` has a bit for each of them that is set once it is claimed.
template <class Data>
void LimitDays(Data& data, int days) {
    data.set_total(std::clamp(data.total(), 0, days));
    data.set_receive(data.receive() & ((1 << data.total()) - 1));
}

}  // namespace server
