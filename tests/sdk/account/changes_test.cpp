// Tests what a player can do with an account after the login.
#include "sdk/account/account_test.h"
#include "sdk/account/user_center/user_center.h"

using namespace sdk;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class Changes : public AccountTest {
  protected:
    std::string CodeFor(SendCodeType type, const std::string& account = "") {
        TovikAccount::API().SendSmsCode(account, type, {});
        Run(0.1);
        return codes.back();
    }
};

TEST_F(Changes, AGuestBecomesSomebody) {
    LogInAsGuest();
    Heard();
    EXPECT_TRUE(manager.CurrentUserProfile()->IsGuest);
    const std::string old = manager.CurrentInnerToken()->Value;
    const std::string code = CodeFor(SendCodeType::BindAccount, PHONE);
    bool wasGuest = false;
    TovikAccount::API().Bind(PHONE, "", code,
                             {.OnSuccess = [&](const UserProfile&, bool is) { wasGuest = is; }});
    TovikAccount::API().Bind(PHONE, "", code, Hearing<BindCallable>());  // only one at a time
    Run(0.3);
    EXPECT_TRUE(wasGuest);
    EXPECT_THAT(Heard(), IsEmpty());
    EXPECT_FALSE(manager.CurrentUserProfile()->IsGuest);
    EXPECT_EQ(manager.CurrentInnerToken()->Category(), LoginOptions::Phone);
    EXPECT_NE(manager.CurrentInnerToken()->Value, old);

    // Binding another provider's account does not change the player's login.
    const std::string now = manager.CurrentInnerToken()->Value;
    TovikAccount::API().Bind(AccountProviders::WeChat, Hearing<BindCallable>());
    Run(0.3);
    EXPECT_EQ(manager.CurrentInnerToken()->Value, now);
    TovikAccount::API().Unbind(AccountProviders::QQ, Hearing<UnbindCallable>());
    TovikAccount::API().Unbind(AccountProviders::WeChat, Hearing<UnbindCallable>());
    Run(0.3);
    EXPECT_THAT(Heard(), ElementsAre("ok", "9004", "ok"));
}

TEST_F(Changes, AGuestWithAProvidersAccountIsNoGuest) {
    LogInAsGuest();
    TovikAccount::API().Bind(AccountProviders::WeChat, {});
    Run(0.3);
    EXPECT_FALSE(manager.CurrentUserProfile()->IsGuest);
}

// Binding and unbinding take several requests. If another player logs in meanwhile, no further
// request is made for that player, and no success is reported.
TEST_F(Changes, WhatOnePlayerBindsNeverGoesToAnother) {
    const TovikAccountAPI& api = TovikAccount::API();
    struct Case {
        const char* trouble;
        std::function<void()> begin;
    };
    for (const auto& [trouble, begin] : std::initializer_list<Case>{
             {"answer bind_account late 500 once",
              [&] { api.Bind("13700000000", "", Code("13700000000"), Hearing<BindCallable>()); }},
             {"answer bind_account code 401 once",
              [&] {
                  accounts.Tell("answer refresh_token late 500 once");
                  api.Bind("13600000000", "", Code("13600000000"), Hearing<BindCallable>());
              }},
             {"", [&] { api.Bind(AccountProviders::WeChat, Hearing<BindCallable>()); }},
             {"answer unbind_oauth late 500 once",
              [&] {
                  TovikAccount::Manager().Binding.UnBindProvider("5", Hearing<UnbindCallable>());
              }},
         }) {
        LogInAsGuest();
        const std::string guest = manager.CurrentUserProfile()->ID;
        accounts.Tell(trouble);
        begin();
        engine::Step(0);
        TovikAccount::Logout();
        Heard();
        LogIn(FRIEND);
        const std::string token = manager.CurrentInnerToken()->Value;
        Run(1);
        EXPECT_THAT(Heard(), testing::UnorderedElementsAre("-1", HasSubstr("ok "))) << trouble;
        EXPECT_EQ(manager.CurrentInnerToken()->Value, token) << trouble;
        EXPECT_EQ(manager.CurrentUserProfile()->Account, FRIEND) << trouble;
        TovikAccount::API().Unbind(AccountProviders::WeChat, Hearing<UnbindCallable>());
        Run(0.3);
        EXPECT_THAT(Heard(), ElementsAre("9004")) << "nothing was bound to him";
    }
}

TEST_F(Changes, MistakesAreToldWithoutARequest) {
    LogIn();
    Heard();
    const TovikAccountAPI& api = TovikAccount::API();
    api.Bind("", "", "1", Hearing<BindCallable>());
    api.Bind("1380000000", "", "1", Hearing<BindCallable>());
    api.Bind(AccountProviders::Phone, Hearing<BindCallable>());
    Run(0.1);
    api.SendSmsCode("", CodeAction::Signup, Hearing<SendCodeCallable>());
    api.ChangeBindVerify(PHONE, "", Hearing<VerifyCodeCallable>());
    VerifyCode(PHONE, "1", SendCodeType::BindAccount, Hearing<VerifyCodeCallable>());
    EXPECT_THAT(Heard(), ElementsAre("9000", "9002", "-1", "-1", "9000", "9003"));
    EXPECT_EQ(Sent("bind_account") + Sent("verify_code"), 0);
}

TEST_F(Changes, APasswordIsSetLostAndSetAnew) {
    const TovikAccountAPI& api = TovikAccount::API();
    const auto logIn = [&](const char* password) {
        api.Login(ApiLoginWithPassword{PHONE, password}, Hearing<LoginApiCallable>());
        Run(0.2);
    };
    api.RegisterAccount(PHONE, "first", Code(PHONE), Hearing<RegisterCallable>());
    Run(0.1);
    EXPECT_FALSE(manager.CurrentInnerToken());
    logIn("first");
    api.RetrieveAccount(PHONE, "second", Code(PHONE), Hearing<RetrieveCallable>());
    Run(0.1);
    logIn("first");
    logIn("second");
    EXPECT_THAT(Heard(), ElementsAre("ok", "ok", "ok", "20003", "ok"));
    for (const std::string& envelope : ShortWire::envelopes)
        EXPECT_THAT(envelope, testing::Not(HasSubstr("first")));
}

TEST_F(Changes, RememberedAccountsTakeTurns) {
    LogIn(PHONE);
    LogIn(FRIEND);
    Heard();
    const auto switchTo = [&](const char* uid) {
        TovikAccount::Manager().Logins.SwitchAccount(uid, Hearing<SwitchCallable>());
        Run(0.3);
    };
    switchTo("nobody");
    accounts.Tell("pass 7201");  // a token of the other player has expired, too
    switchTo("100001");
    EXPECT_EQ(manager.CurrentUserProfile()->Account, PHONE);
    accounts.Tell(fmt::format("ban {}", FRIEND));
    switchTo("100002");
    EXPECT_EQ(manager.CurrentUserProfile()->Account, PHONE);
    EXPECT_THAT(Heard(), ElementsAre("-1", "ok", "-1200"));
}

TEST_F(Changes, AFailedLoginLeavesWhoeverIsLoggedIn) {
    LogIn(FRIEND);
    TovikAccount::Logout();
    LogIn(PHONE);
    const std::string token = manager.CurrentInnerToken()->Value;
    accounts.Tell(fmt::format("ban {}", FRIEND));
    LogIn(FRIEND);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001", "ok 100002", "-3101"));
    EXPECT_EQ(manager.CurrentInnerToken()->Value, token);
}

TEST_F(Changes, TheMainlandHearsEveryTwoMinutesWhoPlays) {
    LogIn();
    Run(1);
    EXPECT_EQ(Sent("/native/heartbeat"), 1);
    Run(120);
    EXPECT_EQ(Sent("/native/heartbeat"), 2);
    TovikAccount::Logout();
    Run(240);
    EXPECT_EQ(Sent("/native/heartbeat"), 2);
}

TEST_F(Changes, AFullDiskHoldsNobodyIn) {
    LogIn();
    const std::string draft = folder + "/player/sdk/storage.json.new";
    std::filesystem::create_directories(draft);  // makes saving fail, as a full disk does
    bool isOut = false;
    NotificationCenter::Default().AddObserver(*this, AccountNotifications::Logout,
                                              [&] { isOut = true; });
    TovikAccount::Logout();
    EXPECT_TRUE(isOut);
    EXPECT_THAT(complaints, testing::Contains(HasSubstr("storage.json")));
    std::filesystem::remove(draft);
    LogInAsGuest();  // the next save no longer contains the first player
    AccountManager nextStart;
    nextStart.Initialize();
    EXPECT_TRUE(nextStart.CurrentInnerToken()->Category() == LoginOptions::Guest);
}

// The page of the account calls the SDK by name, as the native code of a device does.
TEST_F(Changes, ThePlayersPageIsAnsweredOnce) {
    struct WithUserCenter : Pages {
        bool OpenUserCenter(const engine::NativeObject& handler) override {
            page = handler;
            return true;
        }
        engine::NativeObject page;
    } shown;
    AccountUI::Use(&shown);
    LogIn(PHONE);
    LogIn(FRIEND);
    Heard();
    const auto hear = [this](const char* what) { return [this, what] { heard.push_back(what); }; };
    TovikUserCenter::OpenUserCenter(
        {.OnOpenAction = hear("open"),
         .OnLogoutAction = hear("logout"),
         .OnDeregisterAction = hear("deregister"),
         .OnAccountSwitchedAction = [&](const auto&, const auto& to) { heard.push_back(to.ID); }});
    const auto config = nlohmann::json::parse(shown.page.Call<std::string>("GetWebConfig"));
    EXPECT_EQ(config["gameRoleId"], "100002");
    EXPECT_EQ(config["accounts"].size(), 2u);
    shown.page.Call("SwitchAccount", "a", "nobody");
    shown.page.Call("SwitchAccount", "b", "100002");
    shown.page.Call("SwitchAccount", "c", "100001");
    shown.page.Call("SwitchAccount", "d", "100001");
    shown.page.Call("BindProviderAccount", "e", "WeChat");
    EXPECT_EQ(shown.indicators, 1);
    Run(0.3);
    EXPECT_EQ(shown.indicators, 0);
    shown.page.Call("AccountDidDeregister");
    EXPECT_THAT(shown.shown, ElementsAre("answer a -100", "answer b -100", "answer d -100",
                                         "answer e -100", "answer c 0"));
    EXPECT_THAT(Heard(), ElementsAre("open", "100001", "deregister", "logout"));
    AccountUI::Use(nullptr);
}

}  // namespace
