// Tests the account service: logins over a long time, and the deletion of accounts.
#include "local_server/account_service.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/files/files.h"
#include "local_server/local_server.h"
#include "support/temporary_folder.h"

using nlohmann::json;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr const char* PHONE = "13800000000";
constexpr int DAY = 24 * 60 * 60;

class AccountServiceTest : public testing::Test {
  protected:
    AccountServiceTest() { Restart(); }

    // `emplace` destroys the old service before it creates the new one. So whatever the old one
    // saves at its end is on the disk when the new one reads the file, as with a real restart.
    void Restart() {
        accounts.emplace(
            file, [this](const std::string&, const std::string& digits) { code = digits; },
            [this](const std::string& player) { deleted.push_back(player); });
    }
    json Post(const char* path, const json& body, const std::string& token = "") {
        const auto response = accounts->Serve({.method = "POST",
                                               .path = path,
                                               .headers = {{"authorization", "Bearer " + token}},
                                               .body = body.dump()});
        return json::parse(response->body);
    }
    // The service hands over the code through the callback during the first request, so `code` is
    // up to date for the second. Each call is a login of its own and adds a refresh token.
    json LogIn(const char* account = PHONE) {
        Post("/common/create_code", {{"account", account}});
        return Post("/account/login_by_chk_code", {{"account", account}, {"chk_code", code}});
    }
    // The login uses up its code, so the deletion needs a second one. The login also leaves one
    // more token behind.
    void RequestDeletion() {
        const std::string token = LogIn()["access_token"];
        Post("/common/create_code", {{"account", PHONE}});
        Post("/pc/permanently_delete", {{"chk_code", code}}, token);
    }
    // The command takes seconds: 15 days are 15 * 86400 = 1296000.
    void PassDays(int days) { accounts->RunCommand(fmt::format("pass {}", days * DAY)); }
    bool IsRefreshed(const json& login) {
        return Post("/account/refresh_token", {{"refresh_token", login["refresh_token"]}})
            .contains("access_token");
    }
    // Reads the file instead of asking the service, so it shows what would survive a crash.
    json Saved() const { return json::parse(*engine::ReadFile(file)); }

    // The order of these members matters. The service is declared last and destroyed first, so the
    // folder and the variables used by its callbacks still exist while it saves for the last time.
    const TemporaryFolder folder;
    const std::string file = folder.path + "/maker_accounts.json";
    std::string code;
    std::vector<std::string> deleted;
    std::optional<server::AccountService> accounts;
};

TEST_F(AccountServiceTest, SendsNoCodeToAnInvalidPhoneNumber) {
    // With the plus sign, this has 11 characters like a valid number, so checking the length would
    // not be enough.
    EXPECT_EQ(Post("/common/create_code", {{"account", "+8613800000"}})["code"], 20012);
    EXPECT_EQ(code, "");
}

TEST_F(AccountServiceTest, DeletesAnAccountAfter16DaysUnlessThePlayerTakesItBack) {
    // The first player to log in becomes 100001, which makes the owner of `PHONE` 100002. The
    // other account must survive everything below.
    LogIn("13900000000");
    RequestDeletion();
    PassDays(15);
    const json login = LogIn();
    EXPECT_EQ(login["is_register"], false);
    Post("/native/recall_delete", json::object(), login["access_token"]);
    // 30 days have now passed since the request. If it had not been taken back, the account would
    // have been deleted on day 16.
    PassDays(15);
    EXPECT_EQ(LogIn()["is_register"], false);
    EXPECT_THAT(deleted, IsEmpty());

    RequestDeletion();
    // This login does not take the request back. Only `recall_delete` does, so the account still
    // disappears after 16 days.
    const json last = LogIn();
    PassDays(16);
    EXPECT_FALSE(IsRefreshed(last));
    EXPECT_THAT(deleted, ElementsAre("100002"));
    EXPECT_EQ(Saved()["refreshTokens"].size(), 1u) << "only the other player's token is left";
    // Must stay behind the check of the tokens, because it registers a new account and adds a
    // token.
    EXPECT_EQ(LogIn()["is_register"], true);
}

// The game was not running on the day of the deletion.
TEST_F(AccountServiceTest, DeletesTheProgressAtTheNextStart) {
    LogIn("13900000000");
    RequestDeletion();
    json saved = Saved();
    // The second player is the one who asked for the deletion. The moment 1 lies far in the past,
    // so the deletion is due as soon as the file is read.
    saved["players"][1]["deletedAt"] = 1;
    engine::WriteFile(file, saved.dump());
    const std::string progress = folder.path + "/account_10000";
    // Gives player 100001 one file and player 100002 three: the progress, its backup and a damaged
    // copy. All three have to go, while the other player's file stays.
    for (const char* name : {"1.json", "2.json", "2.json.last", "2.json.broken2"})
        engine::WriteFile(progress + name, R"({"notes": {}})");
    { const server::LocalServer server({.accountFile = folder.path + "/account.json"}); }
    EXPECT_THAT(engine::ListFiles(folder.path),
                ElementsAre(progress + "1.json", file, file + ".last"));
    // Earlier versions deleted the account, but not its progress.
    engine::WriteFile(progress + "2.json", R"({"notes": {}})");
    Restart();
    // The account is already gone from the saved file, so the report can only come from the
    // progress that was left behind.
    EXPECT_THAT(deleted, ElementsAre("100002"));
}

TEST_F(AccountServiceTest, KeepsTheTokensOfTheLastTenLogins) {
    std::vector<json> logins;
    for (int i = 0; i < 15; ++i) logins.push_back(LogIn());
    EXPECT_EQ(Saved()["refreshTokens"].size(), 10u);
    // Of the logins 0 to 14, the last ten are 5 to 14. So 4 is the newest one that is dropped, and
    // 5 is the oldest one that is kept.
    EXPECT_FALSE(IsRefreshed(logins[4]));
    EXPECT_TRUE(IsRefreshed(logins[5]));
    EXPECT_TRUE(IsRefreshed(logins[14]));
}

// Earlier versions did not save which tokens belong to a player.
TEST_F(AccountServiceTest, KeepsPlayersOfAnEarlierVersionLoggedIn) {
    const json old = LogIn();
    json saved = Saved();
    // Removes only the player's own list. The token itself stays in the common list, but nothing
    // says whose it is.
    saved["players"][0].erase("refreshTokens");
    engine::WriteFile(file, saved.dump());
    Restart();
    for (int i = 0; i < 15; ++i) LogIn();
    // After 15 more logins, a token known to be this player's would have been dropped. One without
    // a known owner must be kept.
    EXPECT_TRUE(IsRefreshed(old));
}

TEST_F(AccountServiceTest, SavesAtTheEndWhatCouldNotBeSavedBefore) {
    std::filesystem::create_directories(file + ".new");  // prevents that the accounts are saved
    const json login = LogIn();
    // The obstacle must be gone before `Restart`, because the old service gets its last chance to
    // save there.
    std::filesystem::remove(file + ".new");
    Restart();
    EXPECT_TRUE(IsRefreshed(login));
}

TEST_F(AccountServiceTest, ReportsWhenACodeIsNotNeededAnyMore) {
    int used = 0;
    accounts->onCodeUsed = [&] { ++used; };
    Post("/common/create_code", {{"account", PHONE}});
    // A wrong code does not use up the right one, so nothing is reported yet.
    Post("/account/login_by_chk_code", {{"account", PHONE}, {"chk_code", "wrong"}});
    EXPECT_EQ(used, 0);
    LogIn();
    EXPECT_EQ(used, 1);
}

TEST_F(AccountServiceTest, InvalidCommandsAreRefusedAndChangeNothing) {
    // Creates player 100001, so that the commands below fail because of their other arguments, and
    // 100002 is a player who does not exist.
    LogIn();
    const json before = Saved();
    // Each command is paired with a part of the expected answer. Several begin with a valid
    // number, as in "2 days", and must not be carried out with just that number.
    const std::pair<const char*, const char*> cases[] = {
        {"", "unknown command"},
        {"promote 100001", "unknown command"},
        {"ban 100002", "there is no player"},
        {"ban 100001 1h", "needs seconds"},
        {"ban 100001 2 days", "needs seconds"},
        {"certify 100001", "adult, waiting, none"},
        {"certify 100001 90m", "adult, waiting, none"},
        {"pass", "number of seconds"},
        {"pass 2 days", "number of seconds"},
        {"phones", "required, free"},
        {"answer profile late", "late MS"},
        {"answer profile wrongly", "late MS"},
        {"answer profile never twice", "once"},
    };
    for (const auto& [command, error] : cases)
        EXPECT_THAT(accounts->RunCommand(command), HasSubstr(error)) << command;
    EXPECT_EQ(Saved(), before);
}

// A game that has crashed could not report that the player has left.
TEST_F(AccountServiceTest, CountsNoPlayTimeOnTheEntryScreenAfterACrash) {
    const std::string token = LogIn()["access_token"];
    // Leaves the player 600 seconds. If the 200 seconds after the restart counted as play time,
    // 400 would be left, which is less than the 500 required below.
    accounts->RunCommand(fmt::format("certify {} 600", PHONE));
    accounts->SetPlaying(PHONE, true);
    // `SetPlaying` is never called with false, just as after a crash.
    Restart();
    accounts->RunCommand("pass 200");
    accounts->SetPlaying(PHONE, true);
    EXPECT_GT(Post("/native/profile", json::object(), token)["remain_time"], 500);
}

}  // namespace
