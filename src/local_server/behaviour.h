// Faults that the server can simulate, to test how the client copes with them.
#pragma once

#include <string>
#include <string_view>

namespace server {

struct Behaviour {
    bool refuse = false;   // rejects new WebSockets and new connections
    bool silent = false;   // accepts requests and pings, answers none
    int delay = 0;         // milliseconds before each message
    int repeat = 0;        // how often each message is sent again
    int code = 0;          // error code for all requests except the login; 0: none
    std::string request;   // the request that silent, delay, code and lies affect; empty: all
    int cut = -1;          // closes each WebSocket after so many bytes; -1: never
    std::string nonsense;  // replaces every message: see Parse()
    int lies = 0;          // seed for random wrong values in all messages; 0: none
};

// Reads a behaviour from a string such as "delay 500 repeat 1 cut 37 silent" or "code 102 for
// BuyShopGoodReq". "nonsense" is followed by the kind of invalid message that the server sends:
// "length" (a frame with a wrong length), "identity" (an unknown message), "body" (a broken message
// body) or "text" (a text frame instead of a binary one). Returns an error message, empty on
// success.
std::string Parse(std::string_view words, Behaviour& behaviour);

}  // namespace server
