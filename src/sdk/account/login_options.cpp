#include "sdk/account/login_options.h"

#include <algorithm>
#include <iterator>

namespace sdk {
namespace {

using enum AccountProviders;

const LoginOption Options[] = {
    {LoginOptions::Facebook, "Facebook", Facebook},
    {LoginOptions::Twitter, "Twitter", Twitter},
    {LoginOptions::Google, "Google", Google},
    {LoginOptions::Apple, "Apple", Apple},
    {LoginOptions::Guest, "Guest"},
    {LoginOptions::Email, "Email"},
    {LoginOptions::WeChat, "WeChat", WeChat},
    {LoginOptions::QQ, "QQ", QQ},
    {LoginOptions::Phone, "Phone"},
    {LoginOptions::TapTap, "TapTap", TapTap},
    {LoginOptions::AutoGuest, "AutoGuest"},
    {LoginOptions::MoblieCarrier, "MoblieCarrier", MoblieCarrier},
    {LoginOptions::Douyin, "抖音", Douyin},
    {LoginOptions::Password, "密码登录"},
};

}  // namespace

LoginOption LoginOptions::From(std::int32_t category) {
    const auto* option = std::ranges::find(Options, category, &LoginOption::Id);
    return option != std::end(Options) ? *option : LoginOption{category};
}

LoginOption LoginOptions::From(AccountProviders provider) {
    const LoginOption unknown{static_cast<std::int32_t>(provider)};
    if (provider == Unknown) return unknown;
    const auto* option = std::ranges::find(Options, provider, &LoginOption::Provider);
    return option != std::end(Options) ? *option : unknown;
}

}  // namespace sdk
