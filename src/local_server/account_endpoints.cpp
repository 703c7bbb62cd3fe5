// The endpoints of the account service: each function answers one kind of request. FindEndpoint()
// in account_service.cpp lists their paths.
#include <fmt/chrono.h>
#include <fmt/format.h>

#include <algorithm>

#include "local_server/account_call.h"
#include "local_server/credentials.h"

namespace server {
namespace {

// How long a verification code is valid, in seconds.
constexpr std::int64_t CodeLifetime = 5 * 60;
constexpr std::int64_t DeletionDelay = 16 * 24 * 60 * 60;
constexpr std::int64_t PlayTimeOfMinors = 90 * 60;  // seconds per day
// While a minor plays, the client sends a request every two minutes. If no request has arrived for
// longer than this, in seconds, the game was closed or the device was asleep.
constexpr std::int64_t MaxInterval = 5 * 60;

int CategoryOf(const std::string& account) {
    return account.find('@') != account.npos ? Email : Phone;
}

}  // namespace

// Endpoints for logging in.

AccountService::Json AccountService::LogInByPassword(Call& call) {
    Player* player = Find(call.Text("account"));
    if (!player || player->passwordHash.empty() ||
        player->passwordHash != HashPassword(call.Text("password"), player->salt))
        throw AccountError{400, 20003, "账号或密码错误"};
    return LogIn(*player, CategoryOf(player->account), false);
}

AccountService::Json AccountService::LogInByCode(Call& call) {
    const std::string account = call.Text("account");
    CheckCode(account, call.Text("chk_code"));
    Player* known = Find(account);
    return LogIn(known ? *known : Add(account), CategoryOf(account), !known);
}

AccountService::Json AccountService::LogInByProvider(Call& call) {
    const int category = call.provider->category;
    Player* player = FindIdentity(call);
    const bool isNew = !player;
    if (isNew) {
        player = &Add("");
        player->identities[std::to_string(category)] = call.Identity();
    }
    if (isPhoneRequired_ && player->account.empty() && category != Guest) {
        const std::string bindCode = RandomHex();
        pendingLogins_[bindCode] = {player->id, category};
        return {{"bind_account", true}, {"bind_account_code", bindCode}};
    }
    return LogIn(*player, category, isNew);
}

AccountService::Json AccountService::BindRequiredPhone(Call& call) {
    const auto login = pendingLogins_.find(call.Text("bind_account_code"));
    Player* const player = login == pendingLogins_.end() ? nullptr : Find(login->second.first);
    if (!player) throw AccountError{400, 20004, "绑定已失效，请重新登录"};
    CheckCode(call.Text("account"), call.Text("chk_code"));
    if (Find(call.Text("account"))) throw AccountError{400, 20005, "该手机号已被其他账号绑定"};
    const int category = login->second.second;
    pendingLogins_.erase(login);
    player->account = call.Text("account");
    return LogIn(*player, category, false);
}

AccountService::Json AccountService::SignUp(Call& call) {
    const std::string account = call.Text("account");
    if (Find(account)) throw AccountError{400, 20006, "该账号已注册"};
    CheckCode(account, call.Text("chk_code"));
    Player& player = Add(account);
    SetPassword(player, call.Text("password"));
    return LogIn(player, CategoryOf(account), true);
}

AccountService::Json AccountService::ChangePassword(Call& call) {
    Player* player = Find(call.Text("account"));
    if (!player) throw AccountError{400, 20007, "该账号尚未注册"};
    CheckCode(player->account, call.Text("chk_code"));
    SetPassword(*player, call.Text("password"));
    return Json::object();
}

AccountService::Json AccountService::RefreshToken(Call& call) {
    const auto token = refreshTokens_.find(call.Text("refresh_token"));
    Player* player = token != refreshTokens_.end() ? Find(token->second.first) : nullptr;
    if (!player) throw AccountError{401, 401, "请重新登录"};
    const int category = call.parameters.value("login_category", token->second.second);
    DeleteRefreshToken(*player, call.Text("refresh_token"));
    return LogIn(*player, category, false);
}

// Endpoints for bans and limits of play time.

AccountService::Json AccountService::VerifyLimits(Call& call) {
    Player& player = *call.player;
    CountPlayTime(player);
    Json response = Profile(call);
    int result = 1;  // 1: the player may play; 2002: deleted, 2004: banned, 1000: other reasons
    if (player.deletedAt > 0) result = 2002;
    if (player.bannedUntil == -1 || player.bannedUntil > CurrentTime()) result = 2004;
    if (player.isLimited) result = 1000;
    response["ret_code"] = result;
    if (result == 1) {
        const std::string gameToken = RandomHex();
        gameTokens_[gameToken] = call.player->id;
        response["oauth_access_token"] = gameToken;
        response["expires_in"] = TokenLifetime;
    }
    return response;
}

AccountService::Json AccountService::Profile(Call& call) {
    const Player& player = *call.player;
    Json response = Certification(player);
    response.update({{"user_id", player.id},
                     {"display_name", player.name},
                     {"guest", player.IsGuest()},
                     {"account", player.account},
                     {"delete_flag", player.deletedAt > 0},
                     {"deadline", player.deletedAt},
                     {"unblocked_at", player.bannedUntil},
                     {"mainland", CategoryOf(player.account) == Phone}});
    return response;
}

AccountService::Json AccountService::Certification(const Player& player) {
    return {{"nppa_status", player.certification},
            {"adult", player.isAdult},
            {"remain_time", player.isAdult ? -1 : player.playTime}};
}

// Subtracts the time since the previous call from the play time of a minor who is in the game.
// Called every two minutes while a minor plays, when the minor leaves the game, at each login, and
// when the service starts.
void AccountService::CountPlayTime(Player& player) const {
    const std::int64_t interval = CurrentTime() - std::exchange(player.seenAt, CurrentTime());
    if (player.isPlaying && !player.isAdult && interval > 0 && interval <= MaxInterval)
        player.playTime = std::max<std::int64_t>(player.playTime - interval, 0);
}

// Does not count the play time: the client also sends this request after playing, until the player
// logs out of the account.
AccountService::Json AccountService::Heartbeat(Call&) {
    return Json::object();
}

AccountService::Json AccountService::IdentityAuth(Call& call) {
    CountPlayTime(*call.player);
    return Certification(*call.player);
}

// Reads the birthday from the id number. Players under 18 may play for 90 minutes a day, players
// under 8 not at all.
AccountService::Json AccountService::FillIdentityAuth(Call& call) {
    const std::string number = call.Text("id_number");
    if (number.size() != 18 || call.Text("name").empty() ||
        !std::all_of(number.begin(), number.end() - 1, [](char c) { return c >= '0' && c <= '9'; }))
        throw AccountError{400, 20008, "身份信息不正确"};
    const std::time_t now = CurrentTime();
    const int today = std::stoi(fmt::format("{:%Y%m%d}", fmt::localtime(now)));
    const int age = (today - std::stoi(number.substr(6, 8))) / 10'000;
    Player& player = *call.player;
    player.certification = 1;
    player.isAdult = age >= 18;
    player.dailyPlayTime = age >= 8 ? PlayTimeOfMinors : 0;
    player.playTime = player.isAdult ? -1 : player.dailyPlayTime;
    return Certification(player);
}

// Endpoints that link an account to a phone number, a mail address or a provider.

AccountService::Json AccountService::Bindings(Call& call) {
    Json items = Json::array();
    const Player& player = *call.player;
    if (!player.account.empty())
        items.push_back({{"id", "account"},
                         {"category", CategoryOf(player.account)},
                         {"bind", true},
                         {"nickname", player.account}});
    for (const auto& [category, identity] : player.identities)
        items.push_back({{"id", category},
                         {"category", std::stoi(category)},
                         {"bind", true},
                         {"nickname", player.name}});
    return {{"oauth_items", items}};
}

AccountService::Json AccountService::BindAccount(Call& call) {
    const std::string account = call.Text("new_account");
    CheckCode(account, call.Text("chk_code"));
    if (Find(account)) throw AccountError{400, 20005, "该账号已被绑定"};
    call.player->account = account;
    if (call.parameters.contains("password")) SetPassword(*call.player, call.Text("password"));
    return Json::object();
}

AccountService::Json AccountService::BindProvider(Call& call) {
    const Player* owner = FindIdentity(call);
    if (owner && owner != call.player) throw AccountError{400, 20005, "该账号已被绑定"};
    call.player->identities[std::to_string(call.provider->category)] = call.Identity();
    return Json::object();
}

AccountService::Json AccountService::Unbind(Call& call) {
    Player& player = *call.player;
    const std::string id = call.Text("id");
    const bool isAccount = id == "account" && !player.account.empty();
    if (!isAccount && !player.identities.contains(id))
        throw AccountError{400, 20009, "未找到绑定信息"};
    if (player.identities.size() + !player.account.empty() == 1)
        throw AccountError{400, 20010, "不能解绑唯一的登录方式"};
    isAccount ? player.account.clear() : void(player.identities.erase(id));
    return Json::object();
}

// Endpoints for verification codes, the deletion of accounts, and other requests.

AccountService::Json AccountService::CreateCode(Call& call) {
    std::string account = call.Text("account");
    if (account.empty() && call.player) account = call.player->account;
    if (account.empty()) throw AccountError{400, 20011, "没有可接收验证码的账号"};
    if (CategoryOf(account) == Phone && account.find_first_not_of("0123456789") != account.npos)
        throw AccountError{400, 20012, "手机号格式不正确"};
    const std::string digits =
        fmt::format("{:06}", std::stoul(RandomHex(4), nullptr, 16) % 1'000'000);
    codes_[account] = {digits, CurrentTime() + CodeLifetime};
    if (sendCode_) sendCode_(account, digits);
    return Json::object();
}

AccountService::Json AccountService::VerifyCode(Call& call) {
    CheckCode(call.Text("account"), call.Text("chk_code"));
    return Json::object();
}

AccountService::Json AccountService::Delete(Call& call) {
    CheckCode(call.player->account, call.Text("chk_code"));
    call.player->deletedAt = CurrentTime() + DeletionDelay;
    return {{"deadline", call.player->deletedAt}};
}

AccountService::Json AccountService::RecallDeletion(Call& call) {
    call.player->deletedAt = 0;
    return Json::object();
}

AccountService::Json AccountService::WeChatTicket(Call&) {
    return {{"ticket", RandomHex()}};
}

}  // namespace server
