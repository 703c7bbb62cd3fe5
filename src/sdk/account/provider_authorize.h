// What a provider's own app said of the player: its answer turns into the request that logs him in,
// or into the one that binds the provider's account to his.
#pragma once

#include <map>
#include <string>

#include "engine/files/json.h"
#include "sdk/account/ask.h"
#include "sdk/account/inner_token.h"
#include "sdk/account/login_options.h"

namespace sdk {

class ProviderAuthorize {
  public:
    ProviderAuthorize() = default;
    explicit ProviderAuthorize(std::map<std::string, std::string> info) : info_(std::move(info)) {}

    // Empty if the provider did not say it.
    std::string Text(const std::string& key) const;

    engine::Task<Reply<LoginResult>> RequestLogin(const LoginOption& option) const;
    engine::Task<Reply<TovikVoid>> RequestBind(AccountProviders provider) const;

    friend bool ReadJson(engine::RecordReader& reader, const engine::Json& json,
                         ProviderAuthorize& value);

  private:
    std::map<std::string, std::string> info_;  // secret
};

}  // namespace sdk
