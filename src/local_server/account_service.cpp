#include "local_server/account_service.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <sstream>
#include <stdexcept>

#include "local_server/credentials.h"
#include "local_server/player_account.h"

namespace server {
namespace {

constexpr int GUEST = 5, EMAIL = 6, PHONE = 9;
constexpr std::int64_t TOKEN_LIFE = 2 * 60 * 60;
constexpr std::int64_t CODE_LIFE = 5 * 60;
constexpr std::int64_t COOL_OFF = 16 * 24 * 60 * 60;
constexpr std::int64_t MINORS_PLAY_TIME = 90 * 60;
constexpr int MOST_TRIES = 5;
constexpr std::string_view LOG_IN = "/account/login_by_", BIND = "/account/bind_";

// Thrown by the endpoints. Serve() turns it into an error response.
struct Refusal {
    int status;
    int code;
    const char* message;
};

int CategoryOf(const std::string& account) {
    return account.find('@') != account.npos ? EMAIL : PHONE;
}

// The login providers: the name in the path, the category, and the parameter with the player's id.
struct Provider {
    std::string_view name;
    int category;
    const char* identity;
};
constexpr Provider PROVIDERS[] = {
    {"facebook", 1, "input_token"},  {"twitter", 2, "user_id"},
    {"google_play", 3, "id_token"},  {"apple_id", 4, "identity_token"},
    {"guest", GUEST, "guest_id"},    {"wechat", 7, "code"},
    {"qq", 8, "access_token"},       {"taptap", 10, "kid"},
    {"one_tap", 13, "access_token"}, {"douyin", 14, "code"},
};

const Provider* FindProvider(std::string_view path, std::string_view action) {
    if (!path.starts_with(action)) return nullptr;
    const auto* provider =
        std::ranges::find(PROVIDERS, path.substr(action.size()), &Provider::name);
    return provider != std::end(PROVIDERS) ? provider : nullptr;
}

}  // namespace

// A request whose token has been checked, if the endpoint needs one.
struct AccountService::Call {
    Json parameters;
    Player* player = nullptr;
    int category = -1;  // of the player's login; -1: no valid token
    const Provider* provider = nullptr;

    std::string Text(const char* key) const {
        const auto found = parameters.find(key);
        if (found == parameters.end() || found->is_null()) return "";
        return found->is_string() ? found->get<std::string>() : found->dump();
    }
    std::string Identity() const { return Text(provider->identity); }
};

struct AccountService::Endpoint {
    std::string_view path;  // after the version
    Json (AccountService::*answer)(Call& call);
    bool needsToken = false;
};

const AccountService::Endpoint* AccountService::FindEndpoint(std::string_view path) {
    static constexpr Endpoint ENDPOINTS[] = {
        {"/account/login_by_password", &AccountService::LogInByPassword},
        {"/account/login_by_chk_code", &AccountService::LogInByCode},
        {"/account/signup", &AccountService::SignUp},
        {"/account/change_password", &AccountService::ChangePassword},
        {"/account/third_party_bind_account", &AccountService::BindByDemand},
        {"/account/refresh_token", &AccountService::RefreshToken},
        {"/account/wechat_scan_ticket", &AccountService::WeChatTicket},
        {"/common/create_code", &AccountService::CreateCode},
        {"/common/verify_code", &AccountService::VerifyCode},
        {"/native/verify_limits", &AccountService::VerifyLimits, true},
        {"/native/profile", &AccountService::Profile, true},
        {"/native/heartbeat", &AccountService::Heartbeat, true},
        {"/native/query_identity_auth", &AccountService::IdentityAuth, true},
        {"/native/fill_identity_auth", &AccountService::FillIdentityAuth, true},
        {"/native/recall_delete", &AccountService::RecallDeletion, true},
        {"/pc/permanently_delete", &AccountService::Delete, true},
        {"/account/oauth", &AccountService::Bindings, true},
        {"/account/bind_account", &AccountService::BindAccount, true},
        {"/account/unbind_oauth", &AccountService::Unbind, true},
    };
    static constexpr Endpoint BY_PROVIDER{"", &AccountService::LogInByProvider};
    static constexpr Endpoint BIND_PROVIDER{"", &AccountService::BindProvider, true};
    const auto* endpoint = std::ranges::find(ENDPOINTS, path, &Endpoint::path);
    if (endpoint != std::end(ENDPOINTS)) return endpoint;
    if (FindProvider(path, LOG_IN)) return &BY_PROVIDER;
    return FindProvider(path, BIND) ? &BIND_PROVIDER : nullptr;
}

AccountService::AccountService(std::string save, SendCode sendCode)
    : file_(std::move(save)), sendCode_(std::move(sendCode)), key_(RandomHex(32)) {
    file_.Read([this](const Json& kept) {
        auto key = kept.at("key").get<std::string>();
        auto players = kept.at("players").get<std::vector<Player>>();
        refreshTokens_ = kept.at("refreshTokens").get<decltype(refreshTokens_)>();
        key_ = std::move(key);
        players_ = std::move(players);
    });
}

void AccountService::Save() {
    file_.Write({{"key", key_}, {"players", players_}, {"refreshTokens", refreshTokens_}});
}

std::int64_t AccountService::Now() const {
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count() + passed_;
}

// Requests.

std::optional<HttpResponse> AccountService::Serve(const HttpRequest& request) {
    const Endpoint* endpoint = FindEndpoint(request.path);
    if (!endpoint) return {};
    for (Player& player : players_) {
        // Clears a deleted account but keeps its place in the list, because ids are counted from
        // the list's size.
        if (player.deletedAt > 0 && player.deletedAt <= Now()) player = {};
        // A new day restores a minor's play time. Setting seenAt keeps the next heartbeat from
        // counting the whole night as played.
        if (!player.isAdult && PlayerAccount::DayOf(player.seenAt) != PlayerAccount::DayOf(Now())) {
            player.playTime = player.dailyPlayTime;
            player.seenAt = Now();
        }
    }
    HttpResponse answer;
    if (const auto told = faults_.find(request.path.substr(request.path.rfind('/') + 1));
        told != faults_.end()) {
        const Fault fault = told->second;
        if (fault.isOnce) faults_.erase(told);
        if (fault.kind == "nonsense") return HttpResponse{.body = "<html>"};
        if (fault.kind == "code")
            return Refuse(fault.number == 401 ? 401 : 400, fault.number, "按要求拒绝");
        answer.delay = fault.kind == "never" ? HttpResponse::NEVER : fault.number;
    }
    try {
        Call call{
            .parameters = request.body.empty() ? Json(request.query) : Json::parse(request.body),
            .provider = FindProvider(request.path, LOG_IN)};
        if (!call.provider) call.provider = FindProvider(request.path, BIND);
        FindCaller(request.Bearer(), call);
        if (endpoint->needsToken && !call.player) throw Refusal{401, 401, "请重新登录"};
        answer.body = (this->*endpoint->answer)(call).dump();
        Save();
        return answer;
    } catch (const Refusal& refusal) {
        return Refuse(refusal.status, refusal.code, refusal.message);
    } catch (const Json::exception&) {
        return Refuse(400, 400, "请求格式不正确");
    }
}

std::string AccountService::NewToken(const Player& player, int category) const {
    return MakeToken(Json{{"sub", player.id},
                          {"login_category", category},
                          {"exp", Now() + TOKEN_LIFE},
                          {"jti", RandomHex(4)}}
                         .dump(),
                     key_);
}

// Leaves call.player null if the token is forged or has expired.
void AccountService::FindCaller(const std::string& token, Call& call) {
    const std::optional<std::string> text = ReadToken(token, key_);
    if (!text) return;
    const Json claims = Json::parse(*text);
    if (claims.at("exp") < Now()) return;
    call.player = Find(claims.at("sub"));
    call.category = claims.at("login_category");
}

std::string AccountService::PlayerOf(const std::string& gameToken) const {
    const auto known = gameTokens_.find(gameToken);
    return known != gameTokens_.end() ? known->second : "";
}

// Players.

AccountService::Player* AccountService::Find(const std::string& accountOrId) {
    if (accountOrId.empty()) return nullptr;
    const auto found = std::ranges::find_if(players_, [&](const Player& player) {
        return player.id == accountOrId || player.account == accountOrId;
    });
    return found != players_.end() ? &*found : nullptr;
}

AccountService::Player* AccountService::FindIdentity(const Call& call) {
    const std::string category = std::to_string(call.provider->category);
    const auto found = std::ranges::find_if(players_, [&](const Player& player) {
        const auto identity = player.identities.find(category);
        return identity != player.identities.end() && identity->second == call.Identity();
    });
    return found != players_.end() ? &*found : nullptr;
}

// Ids count up from 100001. If the account file is lost, the first player to register gets the
// first id again, and with it the first player's game.
AccountService::Player& AccountService::Add(const std::string& account) {
    Player& player = players_.emplace_back();
    player.id = std::to_string(100'000 + players_.size());
    player.name = "球友" + player.id;
    player.account = account;
    return player;
}

void AccountService::SetPassword(Player& player, const std::string& password) {
    player.salt = RandomHex();
    player.passwordHash = HashPassword(password, player.salt);
}

AccountService::Json AccountService::LogIn(const Player& player, int category, bool isNew) {
    const std::string refreshToken = RandomHex();
    refreshTokens_[refreshToken] = {player.id, category};
    return {{"is_register", isNew},
            {"access_token", NewToken(player, category)},
            {"refresh_token", refreshToken},
            {"expires_in", TOKEN_LIFE}};
}

// Throws a Refusal unless these are the account's current digits. A code is valid for one use.
void AccountService::CheckCode(const std::string& account, const std::string& digits) {
    const auto code = codes_.find(account);
    if (code == codes_.end() || code->second.expires < Now())
        throw Refusal{400, 20001, "验证码已失效，请重新获取"};
    if (code->second.digits != digits) {
        if (++code->second.tries == MOST_TRIES) codes_.erase(code);
        throw Refusal{400, 20002, "验证码错误"};
    }
    codes_.erase(code);
}

// Logging in.

AccountService::Json AccountService::LogInByPassword(Call& call) {
    const Player* player = Find(call.Text("account"));
    if (!player || player->passwordHash.empty() ||
        player->passwordHash != HashPassword(call.Text("password"), player->salt))
        throw Refusal{400, 20003, "账号或密码错误"};
    return LogIn(*player, CategoryOf(player->account), false);
}

AccountService::Json AccountService::LogInByCode(Call& call) {
    const std::string account = call.Text("account");
    CheckCode(account, call.Text("chk_code"));
    const Player* known = Find(account);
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
    if (needsPhone_ && player->account.empty() && category != GUEST) {
        const std::string demand = RandomHex();
        demands_[demand] = {player->id, category};
        return {{"bind_account", true}, {"bind_account_code", demand}};
    }
    return LogIn(*player, category, isNew);
}

AccountService::Json AccountService::BindByDemand(Call& call) {
    const auto demand = demands_.find(call.Text("bind_account_code"));
    if (demand == demands_.end()) throw Refusal{400, 20004, "绑定已失效，请重新登录"};
    CheckCode(call.Text("account"), call.Text("chk_code"));
    if (Find(call.Text("account"))) throw Refusal{400, 20005, "该手机号已被其他账号绑定"};
    const auto [id, category] = demand->second;
    demands_.erase(demand);
    Find(id)->account = call.Text("account");
    return LogIn(*Find(id), category, false);
}

AccountService::Json AccountService::SignUp(Call& call) {
    const std::string account = call.Text("account");
    if (Find(account)) throw Refusal{400, 20006, "该账号已注册"};
    CheckCode(account, call.Text("chk_code"));
    Player& player = Add(account);
    SetPassword(player, call.Text("password"));
    return LogIn(player, CategoryOf(account), true);
}

AccountService::Json AccountService::ChangePassword(Call& call) {
    Player* player = Find(call.Text("account"));
    if (!player) throw Refusal{400, 20007, "该账号尚未注册"};
    CheckCode(player->account, call.Text("chk_code"));
    SetPassword(*player, call.Text("password"));
    return Json::object();
}

AccountService::Json AccountService::RefreshToken(Call& call) {
    const auto token = refreshTokens_.find(call.Text("refresh_token"));
    const Player* player = token != refreshTokens_.end() ? Find(token->second.first) : nullptr;
    if (!player) throw Refusal{401, 401, "请重新登录"};
    const int category = call.parameters.value("login_category", token->second.second);
    refreshTokens_.erase(token);
    return LogIn(*player, category, false);
}

// Bans and limits of play time.

AccountService::Json AccountService::VerifyLimits(Call& call) {
    Player& player = *call.player;
    Json answer = Profile(call);
    player.seenAt = Now();
    int outcome = 1;
    if (player.deletedAt > 0) outcome = 2002;
    if (player.bannedUntil == -1 || player.bannedUntil > Now()) outcome = 2004;
    if (player.isLimited) outcome = 1000;
    answer["ret_code"] = outcome;
    if (outcome == 1) {
        const std::string gameToken = RandomHex();
        gameTokens_[gameToken] = call.player->id;
        answer["oauth_access_token"] = gameToken;
        answer["expires_in"] = TOKEN_LIFE;
    }
    return answer;
}

AccountService::Json AccountService::Profile(Call& call) {
    const Player& player = *call.player;
    Json answer = Certification(player);
    answer.update({{"user_id", player.id},
                   {"display_name", player.name},
                   {"guest", player.IsGuest()},
                   {"account", player.account},
                   {"delete_flag", player.deletedAt > 0},
                   {"deadline", player.deletedAt},
                   {"unblocked_at", player.bannedUntil},
                   {"mainland", CategoryOf(player.account) == PHONE}});
    return answer;
}

AccountService::Json AccountService::Certification(const Player& player) {
    return {{"nppa_status", player.certification},
            {"adult", player.isAdult},
            {"remain_time", player.isAdult ? -1 : player.playTime}};
}

AccountService::Json AccountService::Heartbeat(Call& call) {
    Player& player = *call.player;
    const std::int64_t played = Now() - std::exchange(player.seenAt, Now());
    if (!player.isAdult) player.playTime = std::max<std::int64_t>(player.playTime - played, 0);
    return Json::object();
}

AccountService::Json AccountService::IdentityAuth(Call& call) {
    Heartbeat(call);
    return Certification(*call.player);
}

// Reads the birthday from the id number. Players under 18 may play for 90 minutes a day, players
// under 8 not at all.
AccountService::Json AccountService::FillIdentityAuth(Call& call) {
    const std::string number = call.Text("id_number");
    if (number.size() != 18 || call.Text("name").empty() ||
        !std::all_of(number.begin(), number.end() - 1, [](char c) { return c >= '0' && c <= '9'; }))
        throw Refusal{400, 20008, "身份信息不正确"};
    const std::time_t now = Now();
    const int today = std::stoi(fmt::format("{:%Y%m%d}", fmt::localtime(now)));
    const int age = (today - std::stoi(number.substr(6, 8))) / 10'000;
    Player& player = *call.player;
    player.certification = 1;
    player.isAdult = age >= 18;
    player.dailyPlayTime = age >= 8 ? MINORS_PLAY_TIME : 0;
    player.playTime = player.isAdult ? -1 : player.dailyPlayTime;
    return Certification(player);
}

// Bound accounts and providers.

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
    if (Find(account)) throw Refusal{400, 20005, "该账号已被绑定"};
    call.player->account = account;
    if (call.parameters.contains("password")) SetPassword(*call.player, call.Text("password"));
    return Json::object();
}

AccountService::Json AccountService::BindProvider(Call& call) {
    const Player* owner = FindIdentity(call);
    if (owner && owner != call.player) throw Refusal{400, 20005, "该账号已被绑定"};
    call.player->identities[std::to_string(call.provider->category)] = call.Identity();
    return Json::object();
}

AccountService::Json AccountService::Unbind(Call& call) {
    Player& player = *call.player;
    const std::string id = call.Text("id");
    const bool isAccount = id == "account" && !player.account.empty();
    if (!isAccount && !player.identities.contains(id)) throw Refusal{400, 20009, "未找到绑定信息"};
    if (player.identities.size() + !player.account.empty() == 1)
        throw Refusal{400, 20010, "不能解绑唯一的登录方式"};
    isAccount ? player.account.clear() : void(player.identities.erase(id));
    return Json::object();
}

// Verification codes, deletion, and others.

AccountService::Json AccountService::CreateCode(Call& call) {
    std::string account = call.Text("account");
    if (account.empty() && call.player) account = call.player->account;
    if (account.empty()) throw Refusal{400, 20011, "没有可接收验证码的账号"};
    const std::string digits =
        fmt::format("{:06}", std::stoul(RandomHex(4), nullptr, 16) % 1'000'000);
    codes_[account] = {digits, Now() + CODE_LIFE};
    if (sendCode_) sendCode_(account, digits);
    return Json::object();
}

AccountService::Json AccountService::VerifyCode(Call& call) {
    CheckCode(call.Text("account"), call.Text("chk_code"));
    return Json::object();
}

AccountService::Json AccountService::Delete(Call& call) {
    CheckCode(call.player->account, call.Text("chk_code"));
    call.player->deletedAt = Now() + COOL_OFF;
    return {{"deadline", call.player->deletedAt}};
}

AccountService::Json AccountService::RecallDeletion(Call& call) {
    call.player->deletedAt = 0;
    return Json::object();
}

AccountService::Json AccountService::WeChatTicket(Call&) {
    return {{"ticket", RandomHex()}};
}

// Commands.

std::string AccountService::Tell(std::string_view words) {
    std::istringstream stream{std::string(words)};
    std::string verb, who, what;
    std::int64_t number = 0;
    stream >> verb >> who;
    if (verb == "answer") {
        Fault fault;
        stream >> fault.kind;
        if (fault.kind == "late" || fault.kind == "code") stream >> fault.number;
        stream >> what;
        fault.isOnce = what == "once";
        if (fault.kind == "well") return faults_.erase(who), "";
        constexpr std::string_view KINDS[] = {"never", "nonsense", "late", "code"};
        if (std::ranges::find(KINDS, fault.kind) == std::end(KINDS))
            return "it can answer well, late, with a code, with nonsense or never";
        faults_[who] = fault;
        return "";
    }
    if (verb == "pass") return passed_ += std::atoll(who.c_str()), "";
    if (verb == "phones") return needsPhone_ = who == "required", "";

    Player* player = Find(who);
    if (!player) return "nobody is called \"" + who + "\"";
    if (verb == "ban") {
        player->bannedUntil = stream >> number ? Now() + number : -1;
    } else if (verb == "limit") {
        player->isLimited = true;
    } else if (verb == "free") {
        player->isLimited = false;
        player->bannedUntil = 0;
    } else if (verb == "certify" && stream >> what) {
        player->certification = what == "waiting" ? 2 : what == "none" ? 3 : 1;
        player->isAdult = what == "adult";
        player->playTime = player->certification == 1 ? std::atoll(what.c_str()) : 0;
        player->dailyPlayTime = player->playTime;
    } else {
        return "nobody knows how to " + verb;
    }
    Save();
    return "";
}

}  // namespace server
