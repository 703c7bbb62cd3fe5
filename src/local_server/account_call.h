// Declarations for the two source files of AccountService: account_service.cpp, which receives the
// requests, and account_endpoints.cpp, which answers them.
#pragma once

#include "local_server/account_service.h"

namespace server {

// The SDK's numbers for ways to log in. Providers in account_service.cpp contains the numbers of
// providers such as WeChat.
constexpr int Guest = 5, Email = 6, Phone = 9;
constexpr std::int64_t TokenLifetime = 2 * 60 * 60;  // seconds

// Thrown by the endpoints. Serve() turns it into an error response.
struct AccountError {
    int status;  // the HTTP status
    int code;    // the SDK's error code
    const char* message;
};

// A company whose accounts players can use to log in, such as WeChat.
struct AccountProvider {
    std::string_view name;  // name in the path of a request, such as "wechat"
    int category;
    const char* identity;  // the parameter of the request that contains the player's id
};

// A request to one of the endpoints. If the endpoint needs a token, the token has already been
// checked.
struct AccountService::Call {
    Json parameters;
    Player* player = nullptr;
    const AccountProvider* provider = nullptr;

    std::string Text(const char* key) const {
        const auto found = parameters.find(key);
        if (found == parameters.end() || found->is_null()) return "";
        return found->is_string() ? found->get<std::string>() : found->dump();
    }
    std::string Identity() const { return Text(provider->identity); }
};

}  // namespace server
