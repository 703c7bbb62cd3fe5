// Tests formats that must not change, because the account service and saved files depend on them.
#include "sdk/account/account_test.h"
#include "sdk/account/inner_analysis.h"
#include "sdk/account/login_limit_status.h"
#include "sdk/account/minigame/tovik_mini_game_sdk.h"
#include "sdk/account/moblie_carrier.h"
#include "sdk/account/wechat_ticket.h"
#include "sdk/core/crypto_helper.h"

using namespace sdk;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The middle part of a token carries both values. The first token contains a "-", which only the
// URL-safe form of Base64 uses, and has no padding. The second has a number as its account, which
// must come back as the text "42".
TEST(Tokens, ContainTheAccountAndTheLoginMethod) {
    const InnerToken text{"e30.eyJzdWIiOiJ1fj8-MSIsImxvZ2luX2NhdGVnb3J5Ijo1fQ.s"};
    EXPECT_EQ(text.Sub(), "u~?>1");
    EXPECT_EQ(text.Category(), 5);
    const InnerToken number{"e30.eyJzdWIiOjQyLCJsb2dpbl9jYXRlZ29yeSI6OX0.s"};
    EXPECT_EQ(number.Sub(), "42");
    EXPECT_EQ(number.Category(), 9);
}

TEST_F(AccountTest, InvalidTokensHaveNoAccount) {
    // The cases are an empty token, too few parts, too many parts, a character that Base64 doesn't
    // have, and a well-formed token without the two fields. None may throw: the account is empty
    // and the category is -1.
    for (const char* token : {"", "a.b", "a.b.c.d", "a.%.c", "e30.e30.s"}) {
        EXPECT_EQ(InnerToken{token}.Sub(), "") << token;
        EXPECT_EQ(InnerToken{token}.Category(), -1) << token;
    }
}

// Compares with a fixed result. A change in the order or format of the signed values would give a
// completely different hash, and the signature would no longer match.
TEST(Tickets, AreSignedWithSha1) {
    EXPECT_EQ(SignTicket("wx123", "0123456789abcdef0123456789abcdef", "T1", 1700000000),
              "287007ed4bb6d19612164e81d88bec5217de98ba");
}

// The deadline is 2023-11-14 22:13:20 in UTC, which is already 06:13:20 on the next day eight
// hours further east. StartDate lies 16 days before the deadline, so it moves by a day as well.
TEST(Profiles, ReturnDatesInLocalTime) {
    const UserProfile profile{.Deadline = 1700000000, .UnblockedAt = 1700000000};
    const char* before = std::getenv("TZ");
    // Copies the value, because setenv may invalidate the pointer from getenv. Afterwards `before`
    // only tells whether the variable was set at all.
    const std::string saved = before ? before : "";
    // POSIX counts the offset west of Greenwich, so "UTC-8" means eight hours ahead of UTC.
    setenv("TZ", "UTC-8", 1);
    tzset();
    EXPECT_EQ(profile.StartDate(), "2023-10-30");
    EXPECT_EQ(profile.DeadlineDate(), "2023-11-15");
    EXPECT_EQ(profile.BanDate(), "2023-11-15 06:13:20");
    setenv("TZ", "UTC", 1);
    tzset();
    EXPECT_EQ(profile.StartDate(), "2023-10-29");
    EXPECT_EQ(profile.DeadlineDate(), "2023-11-14");
    // Removes the variable if it wasn't set before, since an empty TZ is not the same as a missing
    // one. Other tests in this process use the time zone, too.
    before ? setenv("TZ", saved.c_str(), 1) : unsetenv("TZ");
    tzset();
    // A value of -1 means that there is no date, so the text is empty instead of a day in 1969.
    EXPECT_EQ((UserProfile{.Deadline = -1, .UnblockedAt = -1}.BanDate()), "");
}

// Categories and providers are different types with their own lookup. If there is no entry, the
// result is still usable, and its text contains the number, as in "未知12".
TEST(Options, AreFoundByCategoryAndByProvider) {
    EXPECT_EQ(LoginOptions::From(14).Name, "抖音");
    EXPECT_EQ(LoginOptions::From(12).ToString(), "未知12");
    EXPECT_EQ(LoginOptions::From(AccountProviders::WeChat).Id, 7);
    EXPECT_EQ(LoginOptions::From(AccountProviders::Email).ToString(), "未知6");
}

TEST_F(AccountTest, RequestsHaveTheExpectedFormat) {
    // The request below needs a token for its Authorization header.
    LogInWithCode();
    const std::string token = manager.CurrentInnerToken()->Value;
    TovikAccount::API().RevokeDeleteAccount({});
    // Compares the whole envelope, so even the order of the fields is fixed. The language comes
    // from the SDK, because it can differ between the machines that run the test.
    EXPECT_EQ(FakeHttpManager::envelopes.back(),
              R"({"url":"http://sdk/v1/native/recall_delete","method":"POST","timeout":15.0,)"
              R"("body":"{\"app_id\":\"1001\"}","headers":{"Content-Type":"application/json",)"
              R"("device_category":"android","mainland":"true","Accept-Language":")" +
                  ModuleRegister::Find<IRegisterLocalization>()->CurrentLanguageCode() +
                  R"(","Authorization":"Bearer )" + token + R"(","app_id":"1001"}})");
    TovikAccount::API().Login(ApiLoginWithPassword{PHONE, "abc12345"}, {});
    // Fixes the 32-digit value that the request carries for this password. If it changed, existing
    // players could no longer log in.
    EXPECT_THAT(FakeHttpManager::envelopes.back(), HasSubstr("d6b0ab7f1c8ab8f514db9a6d85de160a"));
}

TEST_F(AccountTest, OneTapResultCodesCallTheRightCallback) {
    // Passes one result code with the token "T" to the helper and returns what the callbacks
    // recorded: the token for a success, the error code for a failure.
    const auto handle = [&](const char* code) {
        MoblieCarrierHelper::HandleMoblieCarrierResult(
            {code, "", "T"},
            {.OnSuccessCallable =
                 [&](const auto& player) { results.push_back(player.Text("token")); },
             .OnFailureCallable = RecordFailure<ServiceError>()});
        return TakeResults();
    };
    EXPECT_THAT(handle("600000"), ElementsAre("T"));
    // This code is neither a success nor a failure, so no callback may be called yet.
    EXPECT_THAT(handle("600001"), ElementsAre());
    EXPECT_THAT(handle("600011"), ElementsAre("-1"));
    EXPECT_THAT(handle("700001"), ElementsAre("-1001"));
    // A code without a special meaning for the SDK reaches the game as its own number. If the text
    // isn't a number, as in "70x", the game gets 0.
    EXPECT_THAT(handle("700005"), ElementsAre("700005"));
    EXPECT_THAT(handle("70x"), ElementsAre("0"));
}

// The list of typed account names has a limit. A new name replaces the oldest one.
TEST_F(AccountTest, NewestTypedAccountComesFirst) {
    LoginHistoryRecord& records = manager.Records;
    // Adds A10 first and A1 last, so A1 is the newest. The list holds nine names, which is why A10
    // drops out. Adding A5 again moves it to the front instead of listing it twice.
    for (int i = 10; i > 0; --i) records.AddAccount("A" + std::to_string(i));
    records.AddAccount("A5");
    EXPECT_THAT(records.GetAccounts(),
                ElementsAre("A5", "A1", "A2", "A3", "A4", "A6", "A7", "A8", "A9"));
}

TEST_F(AccountTest, SavedAccountsAreReloadedAndADamagedFileIsKept) {
    LogInWithCode(PHONE);
    LogInWithCode(OTHER_PHONE);
    const std::string path = folder + "/player/TSDKRecord_Mainland_1001.json";
    using std::filesystem::perms;
    // The file contains login tokens, so no other user of the device may read it or open its
    // folder.
    EXPECT_EQ(std::filesystem::status(path).permissions(), perms::owner_read | perms::owner_write);
    EXPECT_EQ(std::filesystem::status(folder + "/player").permissions(), perms::owner_all);

    AccountSettings settings;
    // A new object has nothing in memory, so its records must come from the file. The latest login
    // comes first.
    LoginHistoryRecord again(settings);
    again.Initialize();
    ASSERT_EQ(again.GetLoginRecords().size(), 2u);
    EXPECT_EQ(again.GetLoginRecords()[0].Profile.Account, OTHER_PHONE);

    // The first damaged file is kept as ".broken". That name is taken in the second round, so the
    // next file becomes ".broken2" and the earlier copy isn't overwritten. Each text names its own
    // target, so a mix-up would be noticed.
    for (const std::string kept : {".broken", ".broken2"}) {
        engine::WriteFile(path, "damaged before it became " + kept);
        LoginHistoryRecord broken(settings);
        broken.Initialize();
        // Damage must not stop the start of the SDK. It goes on with an empty list.
        EXPECT_TRUE(broken.GetLoginRecords().empty());
        EXPECT_EQ(*engine::ReadFile(path + kept), "damaged before it became " + kept);
    }
}

// The SDK stores a report of each click in a file until it can be sent. The file must not contain
// tokens.
TEST_F(AccountTest, ClicksAreReportedWithTheirResultButWithoutTokens) {
    // Set before Initialize, so the reports have a key from the start.
    ServiceHosts::Current().accountAnalysisKey = {"key", "secret"};
    InnerAnalysis::Initialize();
    InnerAnalysis::ReportButtonClick("验证码登录", "登录", "{}", true);
    // The status is built in a function that is called at once, so that only the token is set. The
    // token is what must not reach the file.
    InnerAnalysis::ReportLimitStatus([] {
        LoginLimitStatus status;
        status.AccessTokenValue = "T0KEN";
        return status;
    }());
    // There is no Run before this, so the reports must be in the file as soon as the calls return.
    const std::string saved = *engine::ReadFile(folder + "/player/analytics/account.jsonl");
    // The expected text contains the SDK's version and has to change with it.
    EXPECT_THAT(saved,
                HasSubstr(R"({"curr_page":"验证码登录","click_button":"登录","app_id":"1001",)"
                          R"("sdk_version":"2.6.5"})"));
    EXPECT_THAT(saved, HasSubstr(R"("result_code":200)"));
    EXPECT_THAT(saved, testing::Not(HasSubstr("T0KEN")));
}

// Replaces the app in which the mini game runs. Each login in this app succeeds.
struct FakeBridge : minigame::ICoreBridge {
    // Calls back before it returns. The token "T" is made up, so the real account service rejects
    // it, while a service in a test may accept it.
    void Login(ResultCallable<InnerAccessToken> callable) override {
        ++logins;
        callable.InvokeSuccess({.TokenValue = "T", .RefreshToken = "R"});
    }
    int logins = 0;
};

TEST_F(AccountTest, MiniGameLogsInAgainOnceIfTheTokenHasExpired) {
    auto newBridge = std::make_unique<FakeBridge>();
    // Taken before the bridge moves into the account, which then owns it. The reference is valid
    // as long as the account exists.
    FakeBridge& bridge = *newBridge;
    minigame::InnerAccount account(std::move(newBridge));
    account.Setup();
    minigame::LoginCallable callable;
    callable.OnFailure = RecordFailure<minigame::AccountError>();
    // The app's token is invalid, so the account service rejects it.
    account.Login(callable);
    Run(1);
    EXPECT_THAT(TakeResults(), ElementsAre("401"));
    // The first rejection leads to one more login in the app, and the second ends the attempt with
    // 401. Without this limit, a token that is always rejected would cause an endless loop.
    EXPECT_EQ(bridge.logins, 2);
    // The login fails, because the mini game runs without an app.
    minigame::TovikMiniGameSdk::Login(callable);
    Run(0.1);
    EXPECT_THAT(TakeResults(), ElementsAre("-1"));
}

TEST_F(AccountTest, MiniGameLoginContinuesAfterADeletionIsRevoked) {
    bool isDeleted = true;
    server::SdkServices service{"", "", nullptr};
    // Answers all requests with 2008 until the deletion is revoked. The flag changes before the
    // response is built, so the request that revokes the deletion already gets the successful
    // answer.
    service.Add([&](const server::HttpRequest& request) {
        if (request.path == "/native/recall_delete") isDeleted = false;
        return server::HttpResponse{.body = isDeleted
                                                ? R"({"ret_code":2008})"
                                                : R"({"ret_code":1,"oauth_access_token":"A"})"};
    });
    FakeHttpManager::sdkServices = &service;
    minigame::InnerAccount account(std::make_unique<FakeBridge>());
    // The register ignores a module whose identifier is already taken, so the existing one has to
    // be removed before this account can replace it.
    ModuleRegister::Service().UnRegister(account.Identifier());
    ModuleRegister::Service().Register(account);

    const auto recordSuccess = [this](const char* name) {
        minigame::LoginCallable callable;
        callable.OnSuccess = [this, name](const auto&...) { results.push_back(name); };
        return callable;
    };
    minigame::LoginCallable first = recordSuccess("first");
    // Revokes the deletion with a different callable. The login then goes on with that one, so
    // "second" is recorded and "first" never is.
    first.OnFreezeTime = [&](const minigame::RevokeFreezeTimeHelper& deletion) {
        deletion.RevokeFreezeTimeWithCallable(recordSuccess("second"));
    };
    minigame::TovikMiniGameSdk::Login(first);
    Run(1);
    EXPECT_THAT(TakeResults(), ElementsAre("second"));
}

}  // namespace
