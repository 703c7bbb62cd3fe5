// Tests all ways to log in. Each ends with exactly one answer to the game.
#include "sdk/account/account_test.h"

using namespace sdk;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class Logins : public AccountTest {
  protected:
    void OpenPages() {
        TovikAccount::Login(Login());
        Run(0.1);
        ASSERT_THAT(Shown(), ElementsAre("page 101 "));
    }
    void EnterCode(const std::string& account = PHONE) {
        const std::string code = Code(account);
        pages.login->LoginWithCode(account, code);
        Run(0.2);
    }
};

TEST_F(Logins, ACodeLogsInAndTheNextLoginNeedsNone) {
    LogIn();
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_EQ(manager.CurrentUserProfile()->LoginCategory, LoginOptions::Phone);

    TovikAccount::Login(Login());
    Run(0.1);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_THAT(Shown(), IsEmpty());
    EXPECT_EQ(Sent("quick_login\\\":true"), 1);
}

TEST_F(Logins, PagesStayUntilAnAttemptSucceeds) {
    OpenPages();
    pages.login->LoginWithPassword(PHONE, "wrong");
    EXPECT_EQ(pages.indicators, 1);
    Run(0.1);
    EXPECT_EQ(pages.indicators, 0);
    EXPECT_THAT(Shown(), ElementsAre("toast 账号或密码错误"));
    EXPECT_THAT(Heard(), IsEmpty());

    accounts.Tell("answer verify_limits code 500 once");
    EnterCode();
    EXPECT_THAT(Shown(), ElementsAre("toast 按要求拒绝"));
    EXPECT_THAT(Heard(), IsEmpty());

    EnterCode();
    EXPECT_THAT(Shown(), ElementsAre("closed"));
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_THAT(TovikAccount::Manager().Manager.Records.GetAccounts(), ElementsAre(PHONE));
}

TEST_F(Logins, ClosedPagesEndTheLoginAndWhatIsUnderWay) {
    OpenPages();
    const std::string code = Code(PHONE);
    accounts.Tell("answer login_by_chk_code late 500");
    pages.login->LoginWithCode(PHONE, code);
    pages.login->CloseUI();
    EXPECT_THAT(Heard(), ElementsAre("-101"));
    EXPECT_EQ(pages.indicators, 0);
    Run(1);
    EXPECT_THAT(Heard(), IsEmpty());
    EXPECT_FALSE(manager.CurrentInnerToken());
}

TEST_F(Logins, ASecondLoginWaitsForTheFirst) {
    TovikAccount::SetDebugLog(true);
    OpenPages();
    TovikAccount::Login(Login());
    EXPECT_THAT(complaints, Contains(HasSubstr("已有登录正在进行中")));
    EnterCode();
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

// An answer of the limit check, and the results with the SDK's pages and without them.
struct Limit {
    const char* told;
    const char* page;
    const char* headless;
};
class Limits : public Logins, public testing::WithParamInterface<Limit> {};

TEST_P(Limits, EndInAPageOrInAnAnswer) {
    LogIn();
    Heard();
    TovikAccount::Logout();
    ASSERT_EQ(accounts.Tell(GetParam().told), "");

    LogIn();
    EXPECT_THAT(Heard(), ElementsAre(GetParam().headless));
    EXPECT_THAT(Shown(), IsEmpty());
    TovikAccount::Logout();

    OpenPages();
    EnterCode();
    EXPECT_THAT(Shown(), ElementsAre(HasSubstr(GetParam().page)));
    EXPECT_THAT(Heard(), IsEmpty());
    pages.login->CloseUI();
    EXPECT_THAT(Heard(), ElementsAre("-101"));

    // Without pages, a login also ends.
    pages.exist = false;
    TovikAccount::Login(Login());
    Run(0.1);
    EXPECT_EQ(Heard().size(), 1u);
}
INSTANTIATE_TEST_SUITE_P(
    All, Limits,
    testing::Values(Limit{"ban 13800000000", "page 401 account.page.block.forever", "-3101"},
                    Limit{"ban 13800000000 3600", "page 401 account.page.block.hours", "-3101"},
                    Limit{"limit 13800000000", "page 401 当前账号已被限制登录", "-3101"}));

TEST_F(Logins, WhatNobodyKnowsIsAFailure) {
    LogIn();
    Heard();
    for (const char* answer : {"nonsense", "never", "code 500"}) {
        accounts.Tell(fmt::format("answer verify_limits {} once", answer));
        TovikAccount::Login(Login());
        Run(16);
        EXPECT_EQ(Heard().size(), 1u) << answer;
        EXPECT_THAT(Shown(), ElementsAre(HasSubstr("toast "))) << answer;
        EXPECT_TRUE(manager.CurrentUserProfile()) << answer;
    }
}

TEST_F(Logins, AnExpiredTokenIsRenewedOnceAndForAll) {
    LogIn();
    Heard();
    accounts.Tell("pass 7201");
    TovikAccount::Login(Login());
    TovikAccount::FetchBindInfo(Hearing<BindStatusCallable>());
    Run(0.3);
    EXPECT_EQ(Heard().size(), 2u);
    EXPECT_EQ(Sent("/account/refresh_token"), 1);
    EXPECT_THAT(Shown(), IsEmpty());
}

TEST_F(Logins, ATokenThatCannotBeRenewedBringsThePages) {
    LogIn();
    Heard();
    accounts.Tell("pass 7201");
    accounts.Tell("answer refresh_token code 401");
    TovikAccount::Login(Login());
    Run(0.3);
    EXPECT_THAT(Shown(), ElementsAre("toast account.message.account.expired", "page 101 "));
    EXPECT_THAT(Heard(), IsEmpty());
    EnterCode();
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

TEST_F(Logins, ALogoutOutlivesARefreshThatIsUnderWay) {
    LogIn();
    accounts.Tell("answer refresh_token late 500");
    Heard();
    TovikAccount::Manager().RefreshInnerToken({.OnFailureCallable = Failure<ServiceError>()});
    TovikAccount::Logout();
    Run(1);
    EXPECT_FALSE(manager.CurrentInnerToken());
    EXPECT_THAT(Heard(), ElementsAre("401"));
    pages.exist = false;
    TovikAccount::Login(Login());
    Run(0.1);
    EXPECT_THAT(Heard(), ElementsAre("-1"));
}

TEST_F(Logins, AGuestGetsOnlySoManyNewIdentifiers) {
    accounts.Tell("answer login_by_guest code 32005 once");
    LogInAsGuest();
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    TovikAccount::Logout();
    accounts.Tell("answer login_by_guest code 32005");
    LogInAsGuest();
    EXPECT_THAT(Heard(), ElementsAre("32005"));
    EXPECT_EQ(Sent("login_by_guest"), 2 + 3);
}

TEST_F(Logins, ARememberedGuestNeedsNoNewLogin) {
    LogInAsGuest();
    TovikAccount::Logout();
    Heard();
    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(LoginOptions::Guest), true);
    Run(0.1);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_EQ(Sent("login_by_guest"), 1);
}

TEST_F(Logins, AProviderMayWantAPhoneNumberFirst) {
    accounts.Tell("phones required");
    TovikAccount::API().Login(ApiLoginWithProvider{AccountProviders::WeChat},
                              Hearing<LoginApiCallable>());
    Run(0.3);
    EXPECT_THAT(Heard(), ElementsAre("-1"));

    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(AccountProviders::WeChat), true);
    Run(0.3);
    EXPECT_THAT(Shown(), ElementsAre("bind"));
    EXPECT_TRUE(pages.bind->IsForedBindPhone());
    pages.bind->ForedBindAccountWithPhone(PHONE, "000000", nullptr);
    Run(0.1);
    EXPECT_THAT(Shown(), ElementsAre(HasSubstr("toast 验证码")));
    const std::string code = Code(PHONE);
    pages.bind->ForedBindAccountWithPhone(PHONE, code, nullptr);
    Run(0.3);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_FALSE(TovikAccount::Manager().Binding.IsForedBindPhone());
}

// The first player has closed the page for the phone number, and another player has opened it.
TEST_F(Logins, ALateAnswerLogsNobodyElseIn) {
    accounts.Tell("phones required");
    OpenPages();
    const auto choose = [&](AccountProviders provider) {
        pages.login->LoginWithProviderOptions(LoginOptions::From(provider), true);
        Run(0.3);
        EXPECT_THAT(Shown(), Contains("bind"));
    };
    choose(AccountProviders::WeChat);
    const std::string code = Code(PHONE);
    accounts.Tell("answer third_party_bind_account late 500 once");
    pages.bind->ForedBindAccountWithPhone(PHONE, code, nullptr);
    Run(0.1);
    pages.bind->CloseUI();
    choose(AccountProviders::QQ);
    Run(1);
    EXPECT_THAT(Heard(), IsEmpty());
    EXPECT_THAT(Shown(), IsEmpty());
    EXPECT_TRUE(pages.bind->IsForedBindPhone());
}

// The phone number belongs to another account of the same player.
TEST_F(Logins, WhoeverHasNoNumberToGiveMayLogInAnotherWay) {
    accounts.Tell("phones required");
    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(AccountProviders::WeChat), true);
    Run(0.3);
    pages.bind->CloseUI();
    Run(0.1);
    EXPECT_THAT(Shown(), ElementsAre("bind"));
    EXPECT_THAT(Heard(), IsEmpty());
    EXPECT_FALSE(manager.CurrentInnerToken());
    EnterCode();
    EXPECT_THAT(Heard(), ElementsAre("ok 100002"));
}

struct CutOff {
    CutOff() { ShortWire::isCut = true; }
};
class WithoutNetwork : CutOff, public AccountTest {};

TEST_F(WithoutNetwork, ThePlayerSeesThatTheGameWaits) {
    TovikAccount::Login(Login());
    Run(1);
    EXPECT_EQ(pages.indicators, 1);
    Run(15);
    EXPECT_EQ(pages.indicators, 0);
    EXPECT_THAT(Shown(), ElementsAre("page 101 "));
}

TEST_F(Logins, AFailedLoginLeavesTheOneBeforeRemembered) {
    LogIn();
    accounts.Tell("answer verify_limits code 500 once");
    LogIn();
    EXPECT_THAT(Heard(), ElementsAre("ok 100001", "500"));
    TovikAccount::Manager().RefreshInnerToken({});
    Run(0.1);
    AccountManager nextStart;
    nextStart.Initialize();
    EXPECT_EQ(nextStart.CurrentInnerToken()->Value, manager.CurrentInnerToken()->Value);
}

TEST_F(Logins, OneTapWaitsForTheLastStepOfTheCarriersPage) {
    OpenPages();
    pages.login->LoginWithProviderOptions(LoginOptions::From(AccountProviders::MoblieCarrier),
                                          true);
    Run(0.3);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

// An account can be restored until its deletion is final.
TEST_F(Logins, TheGameDecidesAboutADeletedAccount) {
    const auto logInAgain = [&](RevokeDeleteAccountDelegate decide) {
        const std::string code = Code(PHONE);
        TovikAccount::API().Login(ApiLoginWithCode{PHONE, code, std::move(decide)},
                                  Hearing<LoginApiCallable>());
        Run(0.3);
        return Heard();
    };
    LogIn();
    TovikAccount::API().SendSmsCode("", SendCodeType::DeleteAccount, {});
    Run(0.1);
    TovikAccount::API().DeleteAccount(codes.back(), Hearing<DeleteAccountCallable>());
    Run(0.1);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001", "ok"));
    EXPECT_FALSE(manager.CurrentInnerToken());

    EXPECT_THAT(logInAgain(nullptr), ElementsAre("-3101"));
    EXPECT_THAT(logInAgain([](auto, auto breakLogin) { breakLogin(); }), ElementsAre("-3101"));
    EXPECT_THAT(logInAgain([](auto, auto) {}), ElementsAre("-3101"));  // never decides
    EXPECT_THAT(logInAgain([](auto continueLogin, auto) {
                    TovikAccount::API().RevokeDeleteAccount(
                        {.OnSuccess = [continueLogin] { continueLogin(); }});
                }),
                ElementsAre("ok"));
}

TEST_F(Logins, ThePlayerTakesADeletionBackOnItsPage) {
    LogIn();
    TovikAccount::API().SendSmsCode("", SendCodeType::DeleteAccount, {});
    Run(0.1);
    TovikAccount::API().DeleteAccount(codes.back(), {});
    Run(0.1);
    Heard();
    OpenPages();
    EnterCode();
    EXPECT_THAT(Shown(), ElementsAre("page 406 message.account.delete.tips.afterlogin"));
    pages.login->RevokeDeleteAccount();
    Run(0.2);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

TEST_F(Logins, AfterItsCoolOffAnAccountIsGone) {
    LogIn();
    const std::string code = Code(PHONE, CodeAction::DeleteAccount);
    TovikAccount::API().DeleteAccount(code, {});
    Run(0.1);
    accounts.Tell("pass 1382401");
    LogIn();
    EXPECT_THAT(Heard(), ElementsAre("ok 100001", "ok 100002"));
}

class Overseas : public AccountTest {
  protected:
    Overseas() : AccountTest(ServiceTarget::Overseas) {}
};

TEST_F(Overseas, TheVeryFirstLoginMayBeAGuests) {
    TovikAccount::Settings().AutoGuestEnabled = true;
    TovikAccount::Login(Login());
    Run(0.3);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_THAT(Shown(), IsEmpty());
    TovikAccount::Logout();
    TovikAccount::Login(Login());
    Run(0.1);
    EXPECT_THAT(Shown(), ElementsAre("page 101 "));
}

TEST_F(Overseas, AnAddressIsBoundWithAPassword) {
    constexpr const char* ADDRESS = "player@example.com";
    LogInAsGuest();
    Heard();
    const TovikAccountAPI& api = TovikAccount::API();
    api.Bind(PHONE, "abc", "1", Hearing<BindCallable>());
    api.Bind(ADDRESS, "", "1", Hearing<BindCallable>());
    api.SendSmsCode(ADDRESS, SendCodeType::BindAccount, {});
    EXPECT_THAT(ShortWire::envelopes.back(),
                HasSubstr(R"(\"code_action\":16,\"code_category\":2)"));
    Run(0.1);
    api.Bind(ADDRESS, "abc", codes.back(), Hearing<BindCallable>());
    Run(0.3);
    EXPECT_THAT(Heard(), ElementsAre("9001", "9005", "ok"));
    EXPECT_EQ(manager.CurrentInnerToken()->Category(), LoginOptions::Email);
    EXPECT_EQ(Sent("/native/heartbeat"), 0);
}

TEST_F(Logins, NoSecretReachesTheLog) {
    std::string said;
    const auto listening =
        engine::Log::Listen([&](const engine::LogLine& line) { said += line.text; });
    TovikAccount::SetDebugLog(true);
    TovikInitializer::SetDebugLog(true);
    const std::string code = Code(PHONE);
    TovikAccount::API().Login(ApiLoginWithCode{PHONE, code}, {});
    Run(0.3);
    EXPECT_THAT(said, testing::Not(HasSubstr(code)));
    EXPECT_THAT(said, testing::Not(HasSubstr(PHONE)));
    EXPECT_THAT(said, testing::Not(HasSubstr(manager.CurrentInnerToken()->Value)));
    EXPECT_THAT(said, testing::Not(HasSubstr(manager.CurrentInnerToken()->RefreshToken)));
}

}  // namespace
