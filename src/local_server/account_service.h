// The account service that the SDK uses: registers players, logs them in by password, by code or
// through a provider, and checks who may play and for how long. Passwords are saved as salted
// hashes. Access tokens are signed and expire.
//
//   AccountService accounts("accounts.json", sendCode);
//   accounts.Serve(request);  // a request such as /account/login_by_chk_code
//   accounts.RunCommand("ban 13800000000 3600");
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "local_server/json_file.h"
#include "local_server/sdk_services.h"

namespace server {

class AccountService {
  public:
    // Receives the verification codes, which a real service sends by SMS or mail.
    using SendCode = std::function<void(const std::string& account, const std::string& code)>;

    // Called when an account is finally deleted, some days after the player has requested it. Also
    // called at each start for all accounts that were ever deleted, in case something was left.
    using OnDeleted = std::function<void(const std::string& playerId)>;

    // Loads the accounts from this file and saves them there. Empty: they are only kept in memory.
    AccountService(std::string file, SendCode sendCode, OnDeleted onDeleted = nullptr);
    // Tries again to save the accounts if that has failed.
    ~AccountService();

    std::function<void()> onCodeUsed = nullptr;  // called when a player has entered a valid code

    // Answers a request. Returns nothing if its path does not belong to the account service.
    std::optional<HttpResponse> Serve(const HttpRequest& request);

    // Returns the id of the player who received this game token from VerifyLimits(), or an empty
    // string.
    std::string PlayerIdOf(const std::string& gameToken) const;

    // To be called when a player enters or leaves the game. The play time of minors is only counted
    // in between.
    void SetPlaying(const std::string& accountOrId, bool isPlaying);

    // Runs a command that changes an account or the next responses. `./dev server` lists the
    // commands. Returns an error message, empty on success.
    std::string RunCommand(std::string_view command);

  private:
    using Json = nlohmann::json;
    struct Player {
        std::string id;
        std::string name;
        std::string account;  // phone number or mail address
        std::string salt, passwordHash;
        // The player's ids at providers such as WeChat. The keys are the SDK's numbers for them.
        std::map<std::string, std::string> identities;
        std::int64_t bannedUntil = 0;  // Unix time; -1: forever
        bool isLimited = false;        // may not play, for another reason than a ban
        std::int64_t deletedAt = 0;    // when the account will be deleted; 0: never
        int certification = 1;         // real-name check: 1 done, 2 pending, 3 none
        bool isAdult = true;
        std::int64_t playTime = -1;              // seconds that a minor may play today; -1: adult
        std::int64_t dailyPlayTime = 90 * 60;    // the initial playTime of each day
        std::int64_t seenAt = 0;                 // Unix time until which it was counted
        bool isPlaying = false;                  // whether it is being counted
        std::vector<std::string> refreshTokens;  // keys of refreshTokens_, oldest first

        bool IsGuest() const {
            return account.empty() && identities.size() == 1 && identities.contains("5");
        }
        NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Player, id, name, account, salt, passwordHash,
                                                    identities, bannedUntil, isLimited, deletedAt,
                                                    certification, isAdult, playTime, dailyPlayTime,
                                                    seenAt, isPlaying, refreshTokens)
    };
    struct Code {
        std::string digits;
        std::int64_t expires = 0;
        int tries = 0;  // how often the player has entered a wrong code
    };
    // A simulated fault of an endpoint.
    struct Fault {
        std::string kind;     // "never", "invalid", "late" or "code": see ./dev server
        int number = 0;       // the delay in milliseconds, or the error code
        bool isOnce = false;  // affects only the next request
    };
    struct Call;
    struct Endpoint;
    static const Endpoint* FindEndpoint(std::string_view path);

    // The endpoints. They return the body of the response, or throw an AccountError.
    Json LogInByPassword(Call& call);
    Json LogInByCode(Call& call);
    Json LogInByProvider(Call& call);
    Json SignUp(Call& call);
    Json ChangePassword(Call& call);
    Json BindRequiredPhone(Call& call);
    Json RefreshToken(Call& call);
    Json VerifyLimits(Call& call);
    Json Profile(Call& call);
    Json Bindings(Call& call);
    Json BindAccount(Call& call);
    Json BindProvider(Call& call);
    Json Unbind(Call& call);
    Json CreateCode(Call& call);
    Json VerifyCode(Call& call);
    Json Delete(Call& call);
    Json RecallDeletion(Call& call);
    Json Heartbeat(Call& call);
    Json IdentityAuth(Call& call);
    Json FillIdentityAuth(Call& call);
    Json WeChatTicket(Call& call);

    // Returns the Unix time. The command "pass" advances it, to test what happens later.
    std::int64_t CurrentTime() const;
    // Returns the player with this phone number, mail address or id, or null.
    Player* Find(const std::string& accountOrId);
    // Returns the player whose id at the provider is in the request, or null.
    Player* FindIdentity(const Call& call);
    Player& Add(const std::string& account);
    // Deletes the accounts whose time has come.
    void DeleteExpired();
    static void SetPassword(Player& player, const std::string& password);
    Json LogIn(Player& player, int category, bool isNew);
    void DeleteRefreshToken(Player& player, const std::string& token);
    void CheckCode(const std::string& account, const std::string& digits);
    void RenewPlayTime();
    void CountPlayTime(Player& player) const;
    static Json Certification(const Player& player);
    std::string CreateToken(const Player& player, int category) const;
    void FindCaller(const std::string& token, Call& call);
    void Save();

    // Carry out parts of RunCommand(). `words` contains the rest of the command. Return an error
    // message, empty on success.
    std::string SimulateFault(const std::string& endpoint, std::istream& words);
    std::string ChangePlayer(Player& player, const std::string& verb, std::istream& words) const;

    JsonFile file_;
    SendCode sendCode_;
    OnDeleted onDeleted_;
    std::string key_;
    std::vector<Player> players_;
    // The player's id and the login method for each refresh token. A token is valid for one use.
    std::map<std::string, std::pair<std::string, int>> refreshTokens_;
    // The player's id and the login method for each login that can't continue until the player has
    // bound a phone number. The key is the code with which the client binds the number.
    std::map<std::string, std::pair<std::string, int>> pendingLogins_;

    std::map<std::string, std::string> gameTokens_;  // token -> the player's id
    std::map<std::string, Code> codes_;              // phone number or mail address -> last code
    std::map<std::string, Fault> faults_;            // endpoint -> its simulated fault
    // How far CurrentTime() is ahead of the machine's clock.
    std::int64_t secondsAhead_ = 0;
    bool isPhoneRequired_ = false;
};

}  // namespace server
