// The login methods. Each has a number, its category, which the account service also writes into
// its tokens. Most methods use a provider, whose app identifies the player.
#pragma once

#include <cstdint>
#include <string>

namespace sdk {

enum class AccountProviders : std::int32_t {
    Unknown = -1,
    Facebook = 1,
    Twitter = 2,
    Google = 3,
    Apple = 4,
    Email = 6,
    WeChat = 7,
    QQ = 8,
    Phone = 9,
    TapTap = 10,
    MoblieCarrier = 13,
    Douyin = 14,
};

// Options are equal if their ids are.
struct LoginOption {
    std::int32_t Id = -1;
    std::string Name = "";
    AccountProviders Provider = AccountProviders::Unknown;

    std::string ToString() const { return Name.empty() ? "未知" + std::to_string(Id) : Name; }
    bool operator==(const LoginOption& other) const { return Id == other.Id; }
};

struct LoginOptions {
    static constexpr std::int32_t Guest = 5;
    static constexpr std::int32_t Email = 6;
    static constexpr std::int32_t Phone = 9;
    static constexpr std::int32_t AutoGuest = 11;
    static constexpr std::int32_t MoblieCarrier = 13;

    // Return an option without a name if there is no such login method.
    static LoginOption From(std::int32_t category);
    static LoginOption From(AccountProviders provider);
};

}  // namespace sdk
