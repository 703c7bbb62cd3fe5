#include "sdk/account/login_options.h"

#include <algorithm>
#include <iterator>

namespace sdk {
namespace {

using enum AccountProviders;

const LoginOption OPTIONS[] = {
    {1, "Facebook", Facebook},
    {2, "Twitter", Twitter},
    {3, "Google", Google},
    {4, "Apple", Apple},
    {LoginOptions::Guest, "Guest"},
    {LoginOptions::Email, "Email"},
    {7, "WeChat", WeChat},
    {8, "QQ", QQ},
    {LoginOptions::Phone, "Phone"},
    {10, "TapTap", TapTap},
    {LoginOptions::AutoGuest, "AutoGuest"},
    {LoginOptions::MoblieCarrier, "MoblieCarrier", MoblieCarrier},
    {14, "抖音", Douyin},
    {15, "密码登录"},
};

}  // namespace

LoginOption LoginOptions::From(std::int32_t category) {
    const auto* option = std::ranges::find(OPTIONS, category, &LoginOption::Id);
    return option != std::end(OPTIONS) ? *option : LoginOption{category};
}

LoginOption LoginOptions::From(AccountProviders provider) {
    const LoginOption unknown{static_cast<std::int32_t>(provider)};
    if (provider == Unknown) return unknown;
    const auto* option = std::ranges::find(OPTIONS, provider, &LoginOption::Provider);
    return option != std::end(OPTIONS) ? *option : unknown;
}

}  // namespace sdk
