// Tests all methods to log in. Each login must end with exactly one call of the game's callbacks.
#include "sdk/account/account_test.h"

using namespace sdk;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Adds the two steps that most page tests share: opening the pages, then finishing the login on
// them with a code. TakeShown and TakeResults hand over what was recorded since their last call,
// so each check sees only new entries.
class LoginTest : public AccountTest {
  protected:
    // Leaves a login running that waits for the player. It also consumes the "page 101 " entry, so
    // later checks of TakeShown start empty. A failed ASSERT_THAT only leaves this helper, and the
    // calling test goes on.
    void OpenPages() {
        TovikAccount::Login(LoginCallbacks());
        Run(0.1);
        ASSERT_THAT(TakeShown(), ElementsAre("page 101 "));
    }
    // Needs open pages, because it enters the code through pages.login. It requests a new code on
    // each call, so a test can call it again after a failed attempt.
    void EnterCode(const std::string& account = PHONE) {
        const std::string code = RequestCode(account);
        pages.login->LoginWithCode(account, code);
        Run(0.2);
    }
};

TEST_F(LoginTest, SecondLoginUsesTheSavedToken) {
    LogInWithCode();
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    EXPECT_EQ(manager.CurrentUserProfile()->LoginCategory, LoginOptions::Phone);

    TovikAccount::Login(LoginCallbacks());
    Run(0.1);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    EXPECT_THAT(TakeShown(), IsEmpty());
    // The request body is a JSON text inside the JSON envelope, so its quotes carry a backslash.
    // The C++ literal stands for quick_login\":true. The count of 1 shows that only the second
    // login used the saved token.
    EXPECT_EQ(CountRequests("quick_login\\\":true"), 1);
}

TEST_F(LoginTest, PagesStayOpenUntilALoginSucceeds) {
    OpenPages();
    pages.login->LoginWithPassword(PHONE, "wrong");
    // Checked before Run, so the indicator must appear during the call itself and not when the
    // response arrives.
    EXPECT_EQ(pages.indicators, 1);
    Run(0.1);
    EXPECT_EQ(pages.indicators, 0);
    EXPECT_THAT(TakeShown(), ElementsAre("toast 账号或密码错误"));
    EXPECT_THAT(TakeResults(), IsEmpty());

    // The code is accepted, but the check for restrictions after it fails. Because of "once", only
    // the next attempt is affected, and the one after it can succeed.
    accounts.RunCommand("answer verify_limits code 500 once");
    EnterCode();
    EXPECT_THAT(TakeShown(), ElementsAre("toast 按要求拒绝"));
    EXPECT_THAT(TakeResults(), IsEmpty());

    EnterCode();
    EXPECT_THAT(TakeShown(), ElementsAre("closed"));
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    // The same phone number was entered three times, but it is listed once.
    EXPECT_THAT(TovikAccount::Manager().Manager.Records.GetAccounts(), ElementsAre(PHONE));
}

TEST_F(LoginTest, ClosingThePagesCancelsTheLogin) {
    OpenPages();
    const std::string code = RequestCode(PHONE);
    // Keeps the response outstanding while the page is closed, so the cancelled login still has a
    // response on its way.
    accounts.RunCommand("answer login_by_chk_code late 500");
    pages.login->LoginWithCode(PHONE, code);
    pages.login->CloseUI();
    // Checked without another Run: closing the page must report the cancellation at once.
    EXPECT_THAT(TakeResults(), ElementsAre("-101"));
    EXPECT_EQ(pages.indicators, 0);
    // Gives the delayed response time to arrive. It must neither call the game a second time nor
    // save a token.
    Run(1);
    EXPECT_THAT(TakeResults(), IsEmpty());
    EXPECT_FALSE(manager.CurrentInnerToken());
}

TEST_F(LoginTest, SecondLoginIsIgnoredWhileOneIsRunning) {
    TovikAccount::SetDebugLog(true);
    OpenPages();
    TovikAccount::Login(LoginCallbacks());
    EXPECT_THAT(loggedProblems, Contains(HasSubstr("已有登录正在进行中")));
    EnterCode();
    // Login was called twice, but there is one result. The ignored call gets no callback of its
    // own.
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

// An account with a restriction, which `command` sets in the account service. The SDK shows `page`.
// If the game uses its own pages instead, it receives the error `resultWithoutPages`.
struct LimitCase {
    const char* command;
    // Only a part of the shown text, because the test compares it with HasSubstr.
    const char* page;
    const char* resultWithoutPages;
};
// Joins the login helpers with a LimitCase parameter, so the test below runs once for each
// restriction.
class LoginLimitTest : public LoginTest, public testing::WithParamInterface<LimitCase> {};

// Goes through three situations with the same restricted account: a login through the API, a login
// on the SDK's pages, and a login while the SDK has no pages.
TEST_P(LoginLimitTest, RestrictedAccountSeesAPageOrGetsAnErrorIfThereAreNoPages) {
    // Creates the account first, so that the command has an account to restrict.
    LogInWithCode();
    TakeResults();
    TovikAccount::Logout();
    // The command must be accepted, which an empty answer shows. Otherwise the checks below would
    // run with an unrestricted account.
    ASSERT_EQ(accounts.RunCommand(GetParam().command), "");

    LogInWithCode();
    EXPECT_THAT(TakeResults(), ElementsAre(GetParam().resultWithoutPages));
    EXPECT_THAT(TakeShown(), IsEmpty());
    TovikAccount::Logout();

    OpenPages();
    EnterCode();
    EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr(GetParam().page)));
    EXPECT_THAT(TakeResults(), IsEmpty());
    // While the page explains the restriction, the login is still running. It ends only here, with
    // the same -101 as any login whose pages are closed.
    pages.login->CloseUI();
    EXPECT_THAT(TakeResults(), ElementsAre("-101"));

    // If the SDK has no pages, it can't explain the restriction, so the login fails at once.
    pages.hasPages = false;
    TovikAccount::Login(LoginCallbacks());
    Run(0.1);
    // Checks only that the game is called exactly once, not which result it gets.
    EXPECT_EQ(TakeResults().size(), 1u);
}
// A ban without a number leads to the page for a permanent ban, and one with 3600 to the page that
// names hours. The game receives -3101 in all three cases, so only the page text tells the
// restrictions apart.
INSTANTIATE_TEST_SUITE_P(
    All, LoginLimitTest,
    testing::Values(LimitCase{"ban 13800000000", "page 401 account.page.block.forever", "-3101"},
                    LimitCase{"ban 13800000000 3600", "page 401 account.page.block.hours", "-3101"},
                    LimitCase{"limit 13800000000", "page 401 当前账号已被限制登录", "-3101"}));

// If the SDK can't find out whether an account is restricted, it must not let the player in. The
// three answers cover an unusable response, no response and an error code.
TEST_F(LoginTest, UnknownLimitStatusFailsTheLogin) {
    LogInWithCode();
    TakeResults();
    for (const char* answer : {"invalid", "never", "code 500"}) {
        accounts.RunCommand(fmt::format("answer verify_limits {} once", answer));
        TovikAccount::Login(LoginCallbacks());
        // Requests have a timeout of 15 seconds, so 16 seconds are enough for the "never" case to
        // fail as well.
        Run(16);
        EXPECT_EQ(TakeResults().size(), 1u) << answer;
        EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("toast "))) << answer;
        // The failure must not remove the saved profile. The next round of the loop also depends
        // on it, because it logs in without a code.
        EXPECT_TRUE(manager.CurrentUserProfile()) << answer;
    }
}

TEST_F(LoginTest, ExpiredTokenIsRefreshedOnceForAllRequests) {
    LogInWithCode();
    TakeResults();
    // Moves the service's clock forward until it no longer accepts the saved token.
    accounts.RunCommand("pass 7201");
    TovikAccount::Login(LoginCallbacks());
    // Starts before the login has received a response, so both requests meet the expired token.
    // They must share one refresh, and both must still get their result.
    TovikAccount::FetchBindInfo(RecordResult<BindStatusCallable>());
    Run(0.3);
    EXPECT_EQ(TakeResults().size(), 2u);
    EXPECT_EQ(CountRequests("/account/refresh_token"), 1);
    EXPECT_THAT(TakeShown(), IsEmpty());
}

TEST_F(LoginTest, LoginPagesOpenIfTheTokenCannotBeRefreshed) {
    LogInWithCode();
    TakeResults();
    accounts.RunCommand("pass 7201");
    // Without "once", this answer also applies to later refreshes. The login with a code below
    // succeeds because it doesn't need a refresh.
    accounts.RunCommand("answer refresh_token code 401");
    TovikAccount::Login(LoginCallbacks());
    Run(0.3);
    EXPECT_THAT(TakeShown(), ElementsAre("toast account.message.account.expired", "page 101 "));
    // The failed refresh doesn't end the login. It stays open until the player has logged in on
    // the page, and only then is the game called.
    EXPECT_THAT(TakeResults(), IsEmpty());
    EnterCode();
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

TEST_F(LoginTest, TokenRefreshAfterALogoutIsIgnored) {
    LogInWithCode();
    // The delay makes sure that the logout happens while the refresh is still waiting for its
    // response.
    accounts.RunCommand("answer refresh_token late 500");
    TakeResults();
    TovikAccount::Manager().RefreshInnerToken({.OnFailureCallable = RecordFailure<ServiceError>()});
    TovikAccount::Logout();
    Run(1);
    EXPECT_FALSE(manager.CurrentInnerToken());
    // The caller of the refresh still gets an answer, although the new token is thrown away.
    EXPECT_THAT(TakeResults(), ElementsAre("401"));
    // Without pages and without a token, a login can only fail. The -1 below confirms that the
    // late response didn't bring the old session back.
    pages.hasPages = false;
    TovikAccount::Login(LoginCallbacks());
    Run(0.1);
    EXPECT_THAT(TakeResults(), ElementsAre("-1"));
}

TEST_F(LoginTest, GuestLoginTriesThreeIdentifiers) {
    accounts.RunCommand("answer login_by_guest code 32005 once");
    LogInAsGuest();
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    TovikAccount::Logout();
    accounts.RunCommand("answer login_by_guest code 32005");
    LogInAsGuest();
    EXPECT_THAT(TakeResults(), ElementsAre("32005"));
    // The first login needs two requests, because the first identifier is rejected and the second
    // accepted. The other login has all three identifiers rejected and then gives up with 32005.
    EXPECT_EQ(CountRequests("login_by_guest"), 2 + 3);
}

TEST_F(LoginTest, SavedGuestLogsInAgainWithTheSavedToken) {
    LogInAsGuest();
    TovikAccount::Logout();
    TakeResults();
    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(LoginOptions::Guest), true);
    Run(0.1);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    // The only guest request is the one from the first login. A logout therefore keeps the guest's
    // token, and choosing the guest login on the page uses it again instead of creating another
    // guest.
    EXPECT_EQ(CountRequests("login_by_guest"), 1);
}

TEST_F(LoginTest, ProviderLoginCanRequireAPhoneNumber) {
    accounts.RunCommand("phones required");
    // The API has no page on which the player could enter a phone number, so this login fails
    // instead of waiting.
    TovikAccount::API().Login(ApiLoginWithProvider{AccountProviders::WeChat},
                              RecordResult<LoginApiCallable>());
    Run(0.3);
    EXPECT_THAT(TakeResults(), ElementsAre("-1"));

    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(AccountProviders::WeChat), true);
    Run(0.3);
    EXPECT_THAT(TakeShown(), ElementsAre("bind"));
    EXPECT_TRUE(pages.bind->IsForedBindPhone());
    // A wrong code only shows a message. The page stays usable, and the second attempt below
    // finishes the same login.
    pages.bind->ForedBindAccountWithPhone(PHONE, "000000", nullptr);
    Run(0.1);
    EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("toast 验证码")));
    const std::string code = RequestCode(PHONE);
    pages.bind->ForedBindAccountWithPhone(PHONE, code, nullptr);
    Run(0.3);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    // The flag must be cleared after success, or the manager would still demand a phone number.
    EXPECT_FALSE(TovikAccount::Manager().Binding.IsForedBindPhone());
}

// The player closes the page for the phone number before the response arrives, and starts another
// login that needs the same page. The late response must not end the second login.
TEST_F(LoginTest, BindingResponseAfterClosingThePageIsIgnored) {
    accounts.RunCommand("phones required");
    OpenPages();
    // Logs in with a provider until the page for the phone number appears. Contains allows other
    // entries beside "bind", since the second call follows the closing of a page.
    const auto chooseProvider = [&](AccountProviders provider) {
        pages.login->LoginWithProviderOptions(LoginOptions::From(provider), true);
        Run(0.3);
        EXPECT_THAT(TakeShown(), Contains("bind"));
    };
    chooseProvider(AccountProviders::WeChat);
    const std::string code = RequestCode(PHONE);
    // Delays only the first binding. It is still unanswered when the page is closed and the second
    // provider is chosen.
    accounts.RunCommand("answer third_party_bind_account late 500 once");
    pages.bind->ForedBindAccountWithPhone(PHONE, code, nullptr);
    Run(0.1);
    pages.bind->CloseUI();
    chooseProvider(AccountProviders::QQ);
    // Long enough for the delayed response to arrive while the login with QQ waits on the same
    // page.
    Run(1);
    EXPECT_THAT(TakeResults(), IsEmpty());
    EXPECT_THAT(TakeShown(), IsEmpty());
    EXPECT_TRUE(pages.bind->IsForedBindPhone());
}

// After a login with WeChat, the player closes the page for the phone number and logs in with a
// code instead.
TEST_F(LoginTest, LoginContinuesAfterClosingThePhonePage) {
    accounts.RunCommand("phones required");
    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(AccountProviders::WeChat), true);
    Run(0.3);
    pages.bind->CloseUI();
    Run(0.1);
    EXPECT_THAT(TakeShown(), ElementsAre("bind"));
    EXPECT_THAT(TakeResults(), IsEmpty());
    // The login with WeChat was accepted by the service, but its token must not count before a
    // phone number is bound.
    EXPECT_FALSE(manager.CurrentInnerToken());
    EnterCode();
    // The service had already created account 100001 for the WeChat login, so the phone number
    // gets the next account.
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100002"));
}

// Must be the first base class. Bases are constructed in the order of their declaration, so the
// network is already off when AccountTest is constructed.
struct StartOffline {
    StartOffline() { FakeHttpManager::isOffline = true; }
};
class OfflineLoginTest : StartOffline, public AccountTest {};

TEST_F(OfflineLoginTest, LoadingIndicatorIsShownUntilTheTimeout) {
    TovikAccount::Login(LoginCallbacks());
    Run(1);
    EXPECT_EQ(pages.indicators, 1);
    // Together with the second above, this makes 16 seconds, just more than the request timeout of
    // 15. The indicator must then disappear, and the player gets the login page although there is
    // no connection.
    Run(15);
    EXPECT_EQ(pages.indicators, 0);
    EXPECT_THAT(TakeShown(), ElementsAre("page 101 "));
}

TEST_F(LoginTest, FailedLoginKeepsTheSavedToken) {
    LogInWithCode();
    accounts.RunCommand("answer verify_limits code 500 once");
    LogInWithCode();
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001", "500"));
    // Works only if the failed login left the earlier token in place. It also changes the token,
    // so the check below covers saving a refreshed one.
    TovikAccount::Manager().RefreshInnerToken({});
    Run(0.1);
    // A second manager reads what has been saved, as the next start of the game would. Comparing
    // only the first manager with itself would miss a token that exists just in memory.
    AccountManager nextStart;
    nextStart.Initialize();
    EXPECT_EQ(nextStart.CurrentInnerToken()->Value, manager.CurrentInnerToken()->Value);
}

TEST_F(LoginTest, OneTapLoginSucceedsAfterAllItsSteps) {
    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(AccountProviders::MoblieCarrier),
                                          true);
    Run(0.3);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

// A player's account is only deleted some time after the request. If the player logs in before, the
// game can revoke the deletion.
TEST_F(LoginTest, GameCanRevokeADeletionDuringTheLogin) {
    // Logs in to the account that is waiting for its deletion and returns the results of this
    // attempt. `decide` is the game's function that is asked whether the login should go on.
    const auto logInAgain = [&](RevokeDeleteAccountDelegate decide) {
        const std::string code = RequestCode(PHONE);
        TovikAccount::API().Login(ApiLoginWithCode{PHONE, code, std::move(decide)},
                                  RecordResult<LoginApiCallable>());
        Run(0.3);
        return TakeResults();
    };
    LogInWithCode();
    TovikAccount::API().SendSmsCode("", SendCodeType::DeleteAccount, {});
    Run(0.1);
    TovikAccount::API().DeleteAccount(codes.back(), RecordResult<DeleteAccountCallable>());
    Run(0.1);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001", "ok"));
    // Requesting the deletion also ends the session, so each attempt below is a new login.
    EXPECT_FALSE(manager.CurrentInnerToken());

    // Without a function, there is nobody to ask, so the login fails with the same code as for a
    // restricted account.
    EXPECT_THAT(logInAgain(nullptr), ElementsAre("-3101"));
    EXPECT_THAT(logInAgain([](auto, auto breakLogin) { breakLogin(); }), ElementsAre("-3101"));
    // The game's function returns without continuing or ending the login, so the login fails.
    EXPECT_THAT(logInAgain([](auto, auto) {}), ElementsAre("-3101"));
    // This function also returns before it has decided, but OnSuccess holds a copy of
    // continueLogin. The login therefore waits for the response and goes on after the deletion has
    // been revoked.
    EXPECT_THAT(logInAgain([](auto continueLogin, auto) {
                    TovikAccount::API().RevokeDeleteAccount(
                        {.OnSuccess = [continueLogin] { continueLogin(); }});
                }),
                ElementsAre("ok"));
}

TEST_F(LoginTest, PlayerCanRevokeADeletionOnThePage) {
    LogInWithCode();
    TovikAccount::API().SendSmsCode("", SendCodeType::DeleteAccount, {});
    Run(0.1);
    TovikAccount::API().DeleteAccount(codes.back(), {});
    Run(0.1);
    TakeResults();
    OpenPages();
    EnterCode();
    EXPECT_THAT(TakeShown(), ElementsAre("page 406 message.account.delete.tips.afterlogin"));
    // Finishes the login that is already running. The player doesn't have to enter another code.
    pages.login->RevokeDeleteAccount();
    Run(0.2);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

TEST_F(LoginTest, AccountIsDeletedAfterTheWaitingPeriod) {
    LogInWithCode();
    const std::string code = RequestCode(PHONE, CodeAction::DeleteAccount);
    TovikAccount::API().DeleteAccount(code, {});
    Run(0.1);
    accounts.RunCommand("pass 1382401");
    LogInWithCode();
    // The phone number is the same, but the account is new, which shows that the old one is gone.
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001", "ok 100002"));
}

// Passes the target to the base class, so the overseas service is chosen before a test body runs.
class OverseasLoginTest : public AccountTest {
  protected:
    OverseasLoginTest() : AccountTest(ServiceTarget::Overseas) {}
};

// The guest is created without a page, but only the first time. After a logout, the player has to
// choose on the login page, even though the setting is still on.
TEST_F(OverseasLoginTest, FirstLoginCreatesAGuestIfEnabled) {
    TovikAccount::Settings().AutoGuestEnabled = true;
    TovikAccount::Login(LoginCallbacks());
    Run(0.3);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    EXPECT_THAT(TakeShown(), IsEmpty());
    TovikAccount::Logout();
    TovikAccount::Login(LoginCallbacks());
    Run(0.1);
    EXPECT_THAT(TakeShown(), ElementsAre("page 101 "));
}

TEST_F(OverseasLoginTest, BindingAnEmailAddressRequiresAPassword) {
    constexpr const char* ADDRESS = "player@example.com";
    LogInAsGuest();
    TakeResults();
    const TovikAccountAPI& api = TovikAccount::API();
    // A phone number is refused with 9001, and an email address without a password with 9005. Both
    // are checked before the valid binding.
    api.Bind(PHONE, "abc", "1", RecordResult<BindCallable>());
    api.Bind(ADDRESS, "", "1", RecordResult<BindCallable>());
    api.SendSmsCode(ADDRESS, SendCodeType::BindAccount, {});
    // There is no Run before this check, so the request must be built during the call. The
    // backslashes belong to the expected text, because the body is a JSON text inside the
    // envelope.
    EXPECT_THAT(FakeHttpManager::envelopes.back(),
                HasSubstr(R"(\"code_action\":16,\"code_category\":2)"));
    Run(0.1);
    api.Bind(ADDRESS, "abc", codes.back(), RecordResult<BindCallable>());
    Run(0.3);
    EXPECT_THAT(TakeResults(), ElementsAre("9001", "9005", "ok"));
    // The binding changes the guest's token to one with the email category, without a new login.
    EXPECT_EQ(manager.CurrentInnerToken()->Category(), LoginOptions::Email);
    EXPECT_EQ(CountRequests("/native/heartbeat"), 0);
}

TEST_F(LoginTest, LogsNoSecrets) {
    std::string loggedText;
    // Listens before debug logs are switched on and before the code is requested, so the whole
    // login is covered. The text is declared first and therefore outlives the subscription that
    // writes to it.
    const auto subscription =
        engine::Log::Listen([&](const engine::LogLine& line) { loggedText += line.text; });
    TovikAccount::SetDebugLog(true);
    TovikInitializer::SetDebugLog(true);
    const std::string code = RequestCode(PHONE);
    TovikAccount::API().Login(ApiLoginWithCode{PHONE, code}, {});
    Run(0.3);
    EXPECT_THAT(loggedText, testing::Not(HasSubstr(code)));
    EXPECT_THAT(loggedText, testing::Not(HasSubstr(PHONE)));
    // Reading the token requires that the login above has succeeded. Both tokens come from the
    // response, so this covers logged responses as well as requests.
    EXPECT_THAT(loggedText, testing::Not(HasSubstr(manager.CurrentInnerToken()->Value)));
    EXPECT_THAT(loggedText, testing::Not(HasSubstr(manager.CurrentInnerToken()->RefreshToken)));
}

}  // namespace
