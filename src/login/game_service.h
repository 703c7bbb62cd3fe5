// What the game asks of its own service over HTTP, before and beside the link to the game server.
// Its address is App::ppsUrl.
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

// Clients on its white list get another one.
engine::Task<engine::Result<GameSetting>> FetchGameSetting(std::string settingUrl);

struct GameServerStatusReq {
    std::string channel, version;
};
BOOST_DESCRIBE_STRUCT(GameServerStatusReq, (), (channel, version))

// Whether players may come in now.
struct GameServerStatusRspData {
    bool status = false;
    std::string version;  // one that has to be installed first; blank: none
    std::string url;      // where to get it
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
    std::string auth_token;  // secret, as is the other
    std::string fastway;     // the game server's gateway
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

    // Both ends count.
    bool IsMaintenance() const {
        return maintenance_start_at <= time && time <= maintenance_end_at;
    }
};
BOOST_DESCRIBE_STRUCT(AccountLoginRspData, (),
                      (age, aid, amount, auth_token, fastway, in_whitelist, isAuth, is_new,
                       maintenance_end_at, maintenance_start_at, openid, sid, time, token,
                       tovik_uid))

// Trades the code of the SDK's login for who the player is and where he plays.
engine::Task<engine::Result<AccountLoginRspData>> GetOpenId();

}  // namespace game_service
