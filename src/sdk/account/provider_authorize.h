// A provider's information about the player. Creates the request that logs the player in, or the
// one that binds the provider's account.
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

    // Returns an empty string if the provider did not send this key.
    std::string Text(const std::string& key) const;

    engine::Task<Reply<LoginResult>> RequestLogin(const LoginOption& option) const;
    engine::Task<Reply<TovikVoid>> RequestBind(AccountProviders provider) const;

    friend bool ReadJson(engine::RecordReader& reader, const engine::Json& json,
                         ProviderAuthorize& value);

  private:
    std::map<std::string, std::string> info_;  // secret
};

}  // namespace sdk
