// Requests to the game service over HTTP: settings, server status and login. The game server has a
// separate connection. Except for the settings, the address is App::ppsUrl.
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>

#include "core/settings/game_setting.h"
#include "engine/files/result.h"
#include "engine/net/http.h"
#include "engine/tasks/task.h"

namespace game_service {

engine::HttpRequest JsonPost(std::string url, std::string body);

// Clients on the white list of the settings get different ones.
engine::Task<engine::Result<GameSetting>> FetchGameSetting(std::string settingUrl);

struct GameServerStatusReq {
    std::string channel, version;
};
BOOST_DESCRIBE_STRUCT(GameServerStatusReq, (), (channel, version))

// Whether players can enter the game now.
struct GameServerStatusRspData {
    bool status = false;
    std::string version;  // must be installed first; blank: none
    std::string url;      // download page of this version
};
BOOST_DESCRIBE_STRUCT(GameServerStatusRspData, (), (status, version, url))

engine::Task<engine::Result<GameServerStatusRspData>> GetServerStatus();

struct AccountLoginData {
    std::string auth_code;  // secret
    std::string channel;
    bool debug = false;
    std::string device_id;
    bool tovik = false;
};
BOOST_DESCRIBE_STRUCT(AccountLoginData, (), (auth_code, channel, debug, device_id, tovik))

struct AccountLoginRspData {
    std::int32_t age = 0;
    std::int64_t aid = 0;
    std::int32_t amount = 0;
    std::string auth_token;  // secret, like token
    std::string fastway;     // gateway of the game server
    bool in_whitelist = false;
    bool isAuth = false;
    bool is_new = false;
    std::int64_t maintenance_end_at = 0;
    std::int64_t maintenance_start_at = 0;
    std::string openid;
    std::int32_t sid = 0;
    std::int64_t time = 0;
    std::string token;
    std::string tovik_uid;

    // The first and the last second are included.
    bool IsMaintenance() const {
        return maintenance_start_at <= time && time <= maintenance_end_at;
    }
};
BOOST_DESCRIBE_STRUCT(AccountLoginRspData, (),
                      (age, aid, amount, auth_token, fastway, in_whitelist, isAuth, is_new,
                       maintenance_end_at, maintenance_start_at, openid, sid, time, token,
                       tovik_uid))

// Exchanges the login code of the SDK for the player's account and game server.
engine::Task<engine::Result<AccountLoginRspData>> GetOpenId();

}  // namespace game_service
