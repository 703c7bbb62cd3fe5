// The configuration of the game's mini game, a version of the game that runs inside WeChat. Players
// can use the same account in both.
#pragma once

#include <cstdint>
#include <string>

#include "sdk/account/login_options.h"
#include "sdk/core/configuration.h"

namespace sdk {

enum class WeChatMiniGameType : std::int32_t { Release, Test, Preview };

// The configuration of a mini game inside another app.
struct IMiniGameConfig : IExtraConfig {
    virtual std::string DisplayName() const = 0;  // name of the other app
    virtual std::string GameName() const = 0;
    virtual std::string GameIdentifier() const = 0;
    virtual std::string Path() const = 0;
    virtual std::int32_t Environment() const = 0;
    virtual LoginOption GetLoginOption() const = 0;
};

struct TSDKWeChatExtraConfig : IMiniGameConfig {
    static constexpr const char* ConfigName = "WeChat";

    std::string MiniGameName;
    std::string MiniGameOriginID;
    std::string MiniGamePath;
    WeChatMiniGameType MiniGameType = WeChatMiniGameType::Release;

    std::string Name() const override { return ConfigName; }
    std::string DisplayName() const override { return "微信"; }
    std::string GameName() const override { return MiniGameName; }
    std::string GameIdentifier() const override { return MiniGameOriginID; }
    std::string Path() const override { return MiniGamePath; }
    std::int32_t Environment() const override { return static_cast<std::int32_t>(MiniGameType); }
    LoginOption GetLoginOption() const override {
        return LoginOptions::From(AccountProviders::WeChat);
    }
};

}  // namespace sdk
