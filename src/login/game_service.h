// HTTP requests to the game service, which are sent before the client connects to the game server.
// They return the game's settings, whether the game server is open, and its address. App::ppsUrl is
// the address of the service for all requests except the first.
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>

#include "core/settings/game_setting.h"
#include "engine/files/result.h"
#include "engine/net/http.h"
#include "engine/tasks/task.h"

namespace game_service {

engine::HttpRequest JsonPost(std::string url, std::string body);

// Fetches the game's settings. If the settings contain this client's IP address in their white
// list, fetches the settings for such clients instead.
engine::Task<engine::Result<GameSetting>> FetchGameSetting(std::string settingUrl);

struct GameServerStatusReq {
    std::string channel, version;
};
BOOST_DESCRIBE_STRUCT(GameServerStatusReq, (), (channel, version))

// Whether players can enter the game now.
struct GameServerStatusRspData {
    bool status = false;
    std::string version;  // version that must be installed first; blank: none
    std::string url;      // download page of that version
};
BOOST_DESCRIBE_STRUCT(GameServerStatusRspData, (), (status, version, url))

engine::Task<engine::Result<GameServerStatusRspData>> GetServerStatus();

struct AccountLoginData {
    std::string auth_code;  // secret; must not be logged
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
    std::string auth_token;  // secret; must not be logged, like `token`
    std::string fastway;     // address of the game server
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

    // Returns whether `time` is within the maintenance period, including its first and last second.
    bool IsMaintenance() const {
        return maintenance_start_at <= time && time <= maintenance_end_at;
    }
};
BOOST_DESCRIBE_STRUCT(AccountLoginRspData, (),
                      (age, aid, amount, auth_token, fastway, in_whitelist, isAuth, is_new,
                       maintenance_end_at, maintenance_start_at, openid, sid, time, token,
                       tovik_uid))

// Sends App::accountCode, the token from the login to the account service. Returns the player's
// account in the game and the address of the game server.
engine::Task<engine::Result<AccountLoginRspData>> GetOpenId();

}  // namespace game_service
