// The methods with which players can log in, such as a phone number, WeChat or a guest account.
// Each has an ID, which the account service calls the login category. Many methods use a provider:
// the player confirms the login in the provider's app, for example in WeChat.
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

// Two options are equal if they have the same ID.
struct LoginOption {
    std::int32_t Id = -1;
    std::string Name = "";
    AccountProviders Provider = AccountProviders::Unknown;

    std::string ToString() const { return Name.empty() ? "未知" + std::to_string(Id) : Name; }
    bool operator==(const LoginOption& other) const { return Id == other.Id; }
};

struct LoginOptions {
    static constexpr std::int32_t Facebook = 1;
    static constexpr std::int32_t Twitter = 2;
    static constexpr std::int32_t Google = 3;
    static constexpr std::int32_t Apple = 4;
    static constexpr std::int32_t Guest = 5;
    static constexpr std::int32_t Email = 6;
    static constexpr std::int32_t WeChat = 7;
    static constexpr std::int32_t QQ = 8;
    static constexpr std::int32_t Phone = 9;
    static constexpr std::int32_t TapTap = 10;
    static constexpr std::int32_t AutoGuest = 11;
    static constexpr std::int32_t MoblieCarrier = 13;
    static constexpr std::int32_t Douyin = 14;
    static constexpr std::int32_t Password = 15;

    // Return the option for a login method. Its name is empty if the method is unknown.
    static LoginOption From(std::int32_t category);
    static LoginOption From(AccountProviders provider);
};

}  // namespace sdk
