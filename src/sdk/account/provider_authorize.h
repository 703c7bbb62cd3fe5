// The response of a login provider, such as WeChat, after the player has confirmed the login there.
// Sends this information to the account service, to log the player in or to bind the provider's
// account.
#pragma once

#include <map>
#include <string>

#include "engine/files/json.h"
#include "sdk/account/inner_token.h"
#include "sdk/account/login_options.h"
#include "sdk/account/send_async.h"

namespace sdk {

class ProviderAuthorize {
  public:
    ProviderAuthorize() = default;
    explicit ProviderAuthorize(std::map<std::string, std::string> info) : info_(std::move(info)) {}

    // Returns a value of the response, or an empty string if there is none with this key.
    std::string Text(const std::string& key) const;

    engine::Task<Reply<LoginResult>> RequestLogin(const LoginOption& option) const;
    engine::Task<Reply<TovikVoid>> RequestBind(AccountProviders provider) const;

    friend bool ReadJson(engine::RecordReader& reader, const engine::Json& json,
                         ProviderAuthorize& value);

  private:
    std::map<std::string, std::string> info_;  // secret
};

}  // namespace sdk
