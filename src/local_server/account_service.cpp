/*
 * Answers the account requests of the client and runs the commands that change accounts or
 * simulate faults. Serve() looks up the endpoint, deletes the accounts whose time has come, renews
 * play time, applies a simulated fault, finds the caller by the access token, calls the handler
 * and saves. A player's index in players_ determines the id, so entries are cleared instead of
 * removed. refreshTokens_ and the token list of each player mirror each other and must change
 * together. Find() returns pointers into players_, which may become invalid when Add() lets it
 * grow.
 */
#include "local_server/account_service.h"

#include <algorithm>
#include <sstream>

#include "local_server/account_call.h"
#include "local_server/credentials.h"
#include "local_server/server_clock.h"

namespace server {
namespace {

constexpr int MaxTries = 5;            // how often a player may enter a wrong verification code
constexpr std::size_t MaxLogins = 10;  // of a player; the tokens of older ones are deleted
constexpr std::string_view LoginPath = "/account/login_by_", BindPath = "/account/bind_";

// The numbers are the categories under which Player::identities stores a player's ids, as text
// such as "3" for google_play. They are part of the saved accounts, so changing one would cut
// players off from their logins.
constexpr AccountProvider Providers[] = {
    {"facebook", 1, "input_token"},  {"twitter", 2, "user_id"},
    {"google_play", 3, "id_token"},  {"apple_id", 4, "identity_token"},
    {"guest", Guest, "guest_id"},    {"wechat", 7, "code"},
    {"qq", 8, "access_token"},       {"taptap", 10, "kid"},
    {"one_tap", 13, "access_token"}, {"douyin", 14, "code"},
};

// Cuts the action off the path and compares the rest with the names: "/account/login_by_qq" leaves
// "qq". A rest that is no provider, such as "password", gives null.
const AccountProvider* FindProvider(std::string_view path, std::string_view action) {
    if (!path.starts_with(action)) return nullptr;
    const auto* provider =
        std::ranges::find(Providers, path.substr(action.size()), &AccountProvider::name);
    return provider != std::end(Providers) ? provider : nullptr;
}

// Returns the id of the player at this index of the list. If the account file is lost, the first
// player to register gets the id 100001 again, together with the game progress that was saved for
// this id.
std::string IdOf(std::size_t index) {
    return std::to_string(100'001 + index);
}

// Returns the rest of a command. It is empty if there are no more words.
std::string TakeRest(std::istream& words) {
    std::string rest;
    std::getline(words >> std::ws, rest);
    return rest;
}

// Reads the last word of a command. Returns false if there is none, or if it is no number.
bool ReadLastNumber(std::istream& words, std::int64_t& number) {
    // eof() is tested instead of the stream itself, because skipping spaces at the end of the text
    // can set the fail bit. "3600" passes, "3600 s" does not.
    return words >> number && (words >> std::ws).eof();
}

}  // namespace

// A row of the table in FindEndpoint(). If needsToken is set, Serve() rejects a request without a
// valid token before it calls the handler, so the handler can rely on call.player.
struct AccountService::Endpoint {
    std::string_view path;  // such as "/account/profile", without the version
    Json (AccountService::*handle)(Call& call);
    bool needsToken = false;
};

// Exact paths are tried first, then those that end with a provider's name. The two endpoints for
// the latter have an empty path because it isn't compared; Serve() finds the provider again and
// passes it in the call.
const AccountService::Endpoint* AccountService::FindEndpoint(std::string_view path) {
    static constexpr Endpoint Endpoints[] = {
        {"/account/login_by_password", &AccountService::LogInByPassword},
        {"/account/login_by_chk_code", &AccountService::LogInByCode},
        {"/account/signup", &AccountService::SignUp},
        {"/account/change_password", &AccountService::ChangePassword},
        {"/account/third_party_bind_account", &AccountService::BindRequiredPhone},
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
    static constexpr Endpoint LoginEndpoint{"", &AccountService::LogInByProvider};
    static constexpr Endpoint BindEndpoint{"", &AccountService::BindProvider, true};
    const auto* endpoint = std::ranges::find(Endpoints, path, &Endpoint::path);
    if (endpoint != std::end(Endpoints)) return endpoint;
    if (FindProvider(path, LoginPath)) return &LoginEndpoint;
    return FindProvider(path, BindPath) ? &BindEndpoint : nullptr;
}

AccountService::AccountService(std::string file, SendCode sendCode, OnDeleted onDeleted)
    : file_(std::move(file)),
      sendCode_(std::move(sendCode)),
      onDeleted_(std::move(onDeleted)),
      key_(RandomHex(32)) {
    // All three values are converted before key_ and players_ change, and refreshTokens_ is only
    // assigned once its own conversion has succeeded. An incomplete file therefore can't leave a
    // mixture of old and new values.
    file_.Read([this](const Json& saved) {
        auto key = saved.at("key").get<std::string>();
        auto players = saved.at("players").get<std::vector<Player>>();
        refreshTokens_ = saved.at("refreshTokens").get<decltype(refreshTokens_)>();
        key_ = std::move(key);
        players_ = std::move(players);
    });
    // If the game has crashed, some players still count as playing.
    RenewPlayTime();
    // The remaining time has to be counted before isPlaying is cleared, and after RenewPlayTime(),
    // so that seconds from an earlier day don't reduce today's.
    for (Player& player : players_) {
        CountPlayTime(player);
        player.isPlaying = false;
    }
    DeleteExpired();
    for (std::size_t i = 0; i < players_.size() && onDeleted_; ++i)
        if (players_[i].id.empty()) onDeleted_(IdOf(i));
}

// The disk may have space again since the last request. Without this, the game server would save
// the progress of a new player, but the next player to register would get it.
AccountService::~AccountService() {
    if (file_.IsFailing()) Save();
}

// Writes what has to survive a restart. Codes, game tokens, pending logins, faults and the time
// added by "pass" are left out.
void AccountService::Save() {
    file_.Write({{"key", key_}, {"players", players_}, {"refreshTokens", refreshTokens_}});
}

std::int64_t AccountService::CurrentTime() const {
    return MachineTime() + secondsAhead_;
}

std::optional<HttpResponse> AccountService::Serve(const HttpRequest& request) {
    const Endpoint* endpoint = FindEndpoint(request.path);
    if (!endpoint) return {};
    DeleteExpired();
    RenewPlayTime();
    HttpResponse response;
    // Faults are stored under the last part of the path: "/native/profile" is looked up as
    // "profile".
    if (const auto found = faults_.find(request.path.substr(request.path.rfind('/') + 1));
        found != faults_.end()) {
        // A copy, because erasing the entry invalidates `found`.
        const Fault fault = found->second;
        if (fault.isOnce) faults_.erase(found);
        // "invalid" and "code" return before the handler runs, so it can't change an account.
        // "late" and "never" let it run and only hold back its answer.
        if (fault.kind == "invalid") return HttpResponse{.body = "<html>"};
        if (fault.kind == "code")
            return Refuse(fault.number == 401 ? 401 : 400, fault.number, "按要求拒绝");
        response.delay = fault.kind == "never" ? HttpResponse::Never : fault.number;
    }
    try {
        Call call{
            .parameters = request.body.empty() ? Json(request.query) : Json::parse(request.body),
            .provider = FindProvider(request.path, LoginPath)};
        if (!call.provider) call.provider = FindProvider(request.path, BindPath);
        FindCaller(request.Bearer(), call);
        if (endpoint->needsToken && !call.player) throw AccountError{401, 401, "请重新登录"};
        response.body = (this->*endpoint->handle)(call).dump();
        // Each successful request saves, whether or not it changed something, so the handlers can
        // leave this to Serve(). A handler that throws skips it.
        Save();
        return response;
    } catch (const AccountError& error) {
        return Refuse(error.status, error.code, error.message);
    } catch (const Json::exception&) {
        return Refuse(400, 400, "请求格式不正确");
    }
}

// Signs the player's id, login method and expiry with key_, so the token can be checked without
// being stored. The random jti makes tokens differ even if they are created for the same player in
// the same second.
std::string AccountService::CreateToken(const Player& player, int category) const {
    return MakeToken(Json{{"sub", player.id},
                          {"login_category", category},
                          {"exp", CurrentTime() + TokenLifetime},
                          {"jti", RandomHex(4)}}
                         .dump(),
                     key_);
}

// Finds the player who sent the request. If the token is forged or has expired, call.player stays
// null.
void AccountService::FindCaller(const std::string& token, Call& call) {
    const std::optional<std::string> text = ReadToken(token, key_);
    if (!text) return;
    const Json claims = Json::parse(*text);
    // A token is still valid in the second given by exp. Its player may have been deleted since;
    // Find() then returns null, and the caller counts as not logged in.
    if (claims.at("exp") < CurrentTime()) return;
    call.player = Find(claims.at("sub"));
}

std::string AccountService::PlayerIdOf(const std::string& gameToken) const {
    const auto known = gameTokens_.find(gameToken);
    return known != gameTokens_.end() ? known->second : "";
}

// On a new day, gives minors their full play time again. The time before midnight is then no longer
// subtracted.
void AccountService::RenewPlayTime() {
    for (Player& player : players_) {
        if (player.isAdult || DayOf(player.seenAt) == DayOf(CurrentTime())) continue;
        player.playTime = player.dailyPlayTime;
        player.seenAt = CurrentTime();
    }
}

void AccountService::SetPlaying(const std::string& accountOrId, bool isPlaying) {
    Player* const player = Find(accountOrId);
    if (!player) return;
    RenewPlayTime();
    CountPlayTime(*player);
    player->isPlaying = isPlaying;
    Save();
}

AccountService::Player* AccountService::Find(const std::string& accountOrId) {
    // Cleared entries have an empty id and account, and guests an empty account, so an empty text
    // would match the wrong player.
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

// Clears the entry of a deleted account, but keeps it in the list, because the ids of the other
// players depend on their index.
void AccountService::DeleteExpired() {
    for (std::size_t i = 0; i < players_.size(); ++i) {
        Player& player = players_[i];
        if (player.deletedAt == 0 || player.deletedAt > CurrentTime()) continue;
        std::erase_if(refreshTokens_,
                      [&](const auto& token) { return token.second.first == player.id; });
        player = {};
        // Saved before the callback, so that if the program ends in between, the constructor finds
        // the empty id at the next start and calls onDeleted_ again.
        Save();
        if (onDeleted_) onDeleted_(IdOf(i));
    }
}

// The id comes from the index of the new entry: the third player has index 2 and gets 100003.
// Growing the vector can move all players, so pointers and references from before this call must
// not be used afterwards.
AccountService::Player& AccountService::Add(const std::string& account) {
    Player& player = players_.emplace_back();
    player.id = IdOf(players_.size() - 1);
    player.name = "球友" + player.id;
    player.account = account;
    return player;
}

void AccountService::SetPassword(Player& player, const std::string& password) {
    player.salt = RandomHex();
    player.passwordHash = HashPassword(password, player.salt);
}

AccountService::Json AccountService::LogIn(Player& player, int category, bool isNew) {
    const std::string refreshToken = RandomHex();
    refreshTokens_[refreshToken] = {player.id, category};
    player.refreshTokens.push_back(refreshToken);
    // The eleventh login deletes the oldest token. It is passed as a copy, because
    // DeleteRefreshToken() would otherwise compare the list with a string that is being moved or
    // erased in that same list.
    if (player.refreshTokens.size() > MaxLogins)
        DeleteRefreshToken(player, std::string(player.refreshTokens.front()));
    return {{"is_register", isNew},
            {"access_token", CreateToken(player, category)},
            {"refresh_token", refreshToken},
            {"expires_in", TokenLifetime}};
}

void AccountService::DeleteRefreshToken(Player& player, const std::string& token) {
    refreshTokens_.erase(token);
    std::erase(player.refreshTokens, token);
}

// Throws an AccountError unless this is the account's current code. Each code is valid for one use.
void AccountService::CheckCode(const std::string& account, const std::string& digits) {
    const auto code = codes_.find(account);
    if (code == codes_.end() || code->second.expires < CurrentTime())
        throw AccountError{400, 20001, "验证码已失效，请重新获取"};
    if (code->second.digits != digits) {
        // The fifth wrong code deletes the entry but is still answered with 20002. From then on
        // even the right digits give 20001, until there is a new code.
        if (++code->second.tries == MaxTries) codes_.erase(code);
        throw AccountError{400, 20002, "验证码错误"};
    }
    codes_.erase(code);
    if (onCodeUsed) onCodeUsed();
}

std::string AccountService::RunCommand(std::string_view command) {
    std::istringstream words{std::string(command)};
    std::string verb, target;
    words >> verb;
    if (verb == "pass") {
        std::int64_t seconds = 0;
        if (!ReadLastNumber(words, seconds)) return "\"pass\" needs a number of seconds after it";
        secondsAhead_ += seconds;
        return "";
    }
    words >> target;
    if (verb == "answer") return SimulateFault(target, words);
    if (verb == "phones") {
        if (target != "required" && target != "free")
            return "\"phones\" needs one of these after it: required, free";
        isPhoneRequired_ = target == "required";
        return "";
    }
    if (verb != "ban" && verb != "limit" && verb != "free" && verb != "certify")
        return "unknown command \"" + verb + "\"";
    Player* const player = Find(target);
    if (!player) return "there is no player with the account or id \"" + target + "\"";
    std::string error = ChangePlayer(*player, verb, words);
    if (error.empty()) Save();
    return error;
}

// The endpoint is the last part of its path and isn't checked. "answer profile late 500 once"
// delays the next answer of /native/profile by 500 milliseconds. A new fault replaces the previous
// one of the same endpoint, and "normally" removes it.
std::string AccountService::SimulateFault(const std::string& endpoint, std::istream& words) {
    Fault fault;
    words >> fault.kind;
    if (fault.kind == "normally") {
        faults_.erase(endpoint);
        return "";
    }
    const bool needsNumber = fault.kind == "late" || fault.kind == "code";
    const bool isKnown = needsNumber || fault.kind == "invalid" || fault.kind == "never";
    if (!isKnown || (needsNumber && !(words >> fault.number)))
        return "\"answer " + endpoint +
               "\" needs one of these after it: normally, late MS, code N, invalid, never";
    const std::string option = TakeRest(words);
    if (!option.empty() && option != "once") return "only \"once\" can follow the kind of answer";
    fault.isOnce = !option.empty();
    faults_[endpoint] = fault;
    return "";
}

std::string AccountService::ChangePlayer(Player& player, const std::string& verb,
                                         std::istream& words) const {
    const std::string option = TakeRest(words);
    std::istringstream text(option);
    std::int64_t seconds = 0;
    const bool isNumber = ReadLastNumber(text, seconds);
    if (verb == "ban") {
        if (!isNumber && !option.empty())
            return "\"ban\" needs seconds or nothing after the player";
        player.bannedUntil = isNumber ? CurrentTime() + seconds : -1;
    } else if (verb == "certify") {
        if (!isNumber && option != "adult" && option != "waiting" && option != "none")
            return "\"certify\" needs one of these after the player: adult, waiting, none, SECONDS";
        // A number makes the player a certified minor: 5400 gives certification 1 and 90 minutes a
        // day. "waiting" and "none" also clear isAdult, but leave no play time, because `seconds`
        // is 0 for them.
        player.certification = option == "waiting" ? 2 : option == "none" ? 3 : 1;
        player.isAdult = option == "adult";
        player.playTime = player.dailyPlayTime = seconds;
        // The first day of Unix time is not today, so the next RenewPlayTime() refills a minor's
        // time and counts from then on instead of from an old seenAt.
        player.seenAt = 0;
    } else {
        player.isLimited = verb == "limit";
        if (verb == "free") player.bannedUntil = 0;
    }
    return "";
}

}  // namespace server
