// Faults that the server simulates, to test how the client copes with them.
#pragma once

#include <string>
#include <string_view>

namespace server {

struct SimulatedFaults {
    bool refuse = false;      // rejects new connections, and requests to the SDK's services
    bool silent = false;      // accepts requests and pings, but answers none
    int delay = 0;            // milliseconds before each message, also of the login service
    int repeat = 0;           // how often each message is sent again
    int code = 0;             // error code for all requests except the login; 0: none
    std::string request;      // the request that silent, delay, code and fuzz affect; empty: all
    int cut = -1;             // closes each WebSocket after this many bytes; -1: never
    std::string invalidPart;  // what is invalid in all messages: see ParseFaults()
    int fuzz = 0;             // seed for random wrong values in all messages; 0: none
};

// Reads faults from a string such as "delay 500 repeat 1 cut 37 silent" or "code 102 for
// BuyShopGoodReq". "invalid" is followed by what is invalid in all messages of the server: "length"
// (frames have a wrong length), "identity" (an unknown message), "body" (a broken message body) or
// "text" (text frames instead of binary ones). Returns an error message, empty on success.
std::string ParseFaults(std::string_view text, SimulatedFaults& faults);

}  // namespace server
