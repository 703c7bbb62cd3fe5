// What the game server is told when a match is over: each mode has a request of its own.
#pragma once

#include <memory>

#include "match/modes/match_mode.h"

namespace google::protobuf {
class Message;
}

std::unique_ptr<google::protobuf::Message> MakeEndRequest(const MatchReport& report);
