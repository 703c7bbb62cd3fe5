// How a server can make life hard for a client.
#pragma once

#include <string>
#include <string_view>

namespace server {

struct Behaviour {
    bool refuse = false;   // no new links, and no dials on those that there are
    bool silent = false;   // takes requests and pings, answers none
    int delay = 0;         // milliseconds before each answer
    int repeat = 0;        // how many more times each answer and push is sent
    int code = 0;          // ends every request but the login with it
    std::string request;   // the only one that silent, delay and code concern; none: all
    int cut = -1;          // breaks a link after that many bytes
    std::string nonsense;  // sent in place of every message: see below
    int lies = 0;          // puts odd values into what it says; each number lies in its own way
};

// From words such as "delay 500 repeat 1 cut 37 silent" or "code 102 for BuyShopGoodReq". Behind
// "nonsense" stands what the server sends in place of messages: a frame without a length, a message
// that nobody knows, one with a broken body, or a text, as "length", "identity", "body" or "text".
// Returns what is wrong with the words.
std::string Parse(std::string_view words, Behaviour& behaviour);

}  // namespace server
