// Declarations for the two source files of AccountService: account_service.cpp, which receives the
// requests, and account_endpoints.cpp, which answers them.
#pragma once

#include "local_server/account_service.h"

namespace server {

// Categories of logins in the SDK. PROVIDERS in account_service.cpp lists the other ones.
constexpr int GUEST = 5, EMAIL = 6, PHONE = 9;
constexpr std::int64_t TOKEN_LIFETIME = 2 * 60 * 60;  // seconds

// Thrown by the endpoints. Serve() turns it into an error response.
struct AccountError {
    int status;  // the HTTP status
    int code;    // the SDK's error code
    const char* message;
};

// A company whose accounts players can use to log in, such as WeChat.
struct AccountProvider {
    std::string_view name;  // in the request's path
    int category;
    const char* identity;  // the parameter of the request that contains the player's id
};

// A request to one of the endpoints. Its token has been checked, if the endpoint needs one.
struct AccountService::Call {
    Json parameters;
    Player* player = nullptr;
    int category = -1;  // of the player's login; -1: no valid token
    const AccountProvider* provider = nullptr;

    std::string Text(const char* key) const {
        const auto found = parameters.find(key);
        if (found == parameters.end() || found->is_null()) return "";
        return found->is_string() ? found->get<std::string>() : found->dump();
    }
    std::string Identity() const { return Text(provider->identity); }
};

}  // namespace server
