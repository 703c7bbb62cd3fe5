// Tests changes of an account after the login: binding, passwords, switching accounts, logout.
#include "sdk/account/account_test.h"
#include "sdk/account/user_center/user_center.h"

using namespace sdk;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class AccountChangesTest : public AccountTest {
  protected:
    // Unlike RequestCode, this names the purpose of the code by a SendCodeType, such as binding or
    // confirming the current account.
    std::string RequestCodeFor(SendCodeType type, const std::string& account = "") {
        TovikAccount::API().SendSmsCode(account, type, {});
        Run(0.1);
        return codes.back();
    }
};

TEST_F(AccountChangesTest, GuestBecomesARegularPlayerByBindingAPhone) {
    LogInAsGuest();
    TakeResults();
    EXPECT_TRUE(manager.CurrentUserProfile()->IsGuest);
    // Binding a phone turns the guest login into a phone login with a new token, so the old value
    // is kept for comparison.
    const std::string old = manager.CurrentInnerToken()->Value;
    const std::string code = RequestCodeFor(SendCodeType::BindAccount, PHONE);
    bool wasGuest = false;
    TovikAccount::API().Bind(PHONE, "", code,
                             {.OnSuccess = [&](const UserProfile&, bool is) { wasGuest = is; }});
    // A second request to bind a phone number is ignored until the first one has ended.
    TovikAccount::API().Bind(PHONE, "", code, RecordResult<BindCallable>());
    Run(0.3);
    EXPECT_TRUE(wasGuest);
    // The ignored second call reports neither success nor failure. The first call records nothing
    // here, because its only callback sets wasGuest.
    EXPECT_THAT(TakeResults(), IsEmpty());
    EXPECT_FALSE(manager.CurrentUserProfile()->IsGuest);
    EXPECT_EQ(manager.CurrentInnerToken()->Category(), LoginOptions::Phone);
    EXPECT_NE(manager.CurrentInnerToken()->Value, old);

    // When the player also binds a WeChat account, the login method and the token stay the same.
    const std::string now = manager.CurrentInnerToken()->Value;
    TovikAccount::API().Bind(AccountProviders::WeChat, RecordResult<BindCallable>());
    Run(0.3);
    EXPECT_EQ(manager.CurrentInnerToken()->Value, now);
    const std::string confirmation = RequestCodeFor(SendCodeType::VerifyCurrentAccount, PHONE);
    // A wrong code and then the right one, which give "20002" and "ok" below. The first "ok" in
    // that list comes from binding WeChat.
    for (const std::string& typed : {std::string("0"), confirmation})
        TovikAccount::API().UnbindVerify(PHONE, typed, RecordResult<VerifyCodeCallable>());
    Run(0.1);
    EXPECT_THAT(TakeResults(), ElementsAre("ok", "20002", "ok"));
    // QQ was never bound, so removing it fails with 9004, while WeChat can be removed.
    TovikAccount::API().Unbind(AccountProviders::QQ, RecordResult<UnbindCallable>());
    TovikAccount::API().Unbind(AccountProviders::WeChat, RecordResult<UnbindCallable>());
    Run(0.3);
    EXPECT_THAT(TakeResults(), ElementsAre("9004", "ok"));
}

TEST_F(AccountChangesTest, GuestBecomesARegularPlayerByBindingAProvider) {
    LogInAsGuest();
    TovikAccount::API().Bind(AccountProviders::WeChat, {});
    Run(0.3);
    EXPECT_FALSE(manager.CurrentUserProfile()->IsGuest);
}

// The SDK binds an account in several requests. If another player logs in between them, the
// remaining requests must not change the new player's account.
TEST_F(AccountChangesTest, BindingStopsIfAnotherPlayerLogsIn) {
    // Each case sets up a server answer, starts a change as a guest, and replaces the guest with
    // another player before the change can end. The late answers take 500 ms, but the new login
    // needs only 300 ms of frames: 100 for the code and 200 for the login. They therefore arrive
    // during Run(1), when the other player is already logged in.
    const TovikAccountAPI& api = TovikAccount::API();
    struct Case {
        const char* failure;
        std::function<void()> startBinding;
    };
    for (const auto& [failure, startBinding] : std::initializer_list<Case>{
             {"answer bind_account late 500 once",
              [&] {
                  api.Bind("13700000000", "", RequestCode("13700000000"),
                           RecordResult<BindCallable>());
              }},
             {"answer bind_account code 401 once",
              [&] {
                  // The 401 makes the SDK renew its token before it can go on. Here the renewal is
                  // the late answer, so the player changes in the middle of the binding.
                  accounts.RunCommand("answer refresh_token late 500 once");
                  api.Bind("13600000000", "", RequestCode("13600000000"),
                           RecordResult<BindCallable>());
              }},
             {"", [&] { api.Bind(AccountProviders::WeChat, RecordResult<BindCallable>()); }},
             {"answer unbind_oauth late 500 once",
              [&] {
                  TovikAccount::Manager().Binding.UnBindProvider("5",
                                                                 RecordResult<UnbindCallable>());
              }},
         }) {
        LogInAsGuest();
        const std::string guest = manager.CurrentUserProfile()->ID;
        accounts.RunCommand(failure);
        startBinding();
        // One frame without any time lets the change begin but brings no delayed answer.
        engine::Step(0);
        TovikAccount::Logout();
        // Removes the result of the guest login, so that only the interrupted change and the new
        // login are counted below.
        TakeResults();
        LogInWithCode(OTHER_PHONE);
        const std::string token = manager.CurrentInnerToken()->Value;
        Run(1);
        // The interrupted change must still report its end, as -1. The order is left open because
        // either result may come first.
        EXPECT_THAT(TakeResults(), testing::UnorderedElementsAre("-1", HasSubstr("ok ")))
            << failure;
        EXPECT_EQ(manager.CurrentInnerToken()->Value, token) << failure;
        EXPECT_EQ(manager.CurrentUserProfile()->Account, OTHER_PHONE) << failure;
        // Code 9004 means that no WeChat account is bound. An "ok" here would show that the
        // guest's binding had reached this player.
        TovikAccount::API().Unbind(AccountProviders::WeChat, RecordResult<UnbindCallable>());
        Run(0.3);
        EXPECT_THAT(TakeResults(), ElementsAre("9004"))
            << "an account was bound to the wrong player";
    }
}

TEST_F(AccountChangesTest, InvalidInputFailsWithoutARequest) {
    LogInWithCode();
    TakeResults();
    const TovikAccountAPI& api = TovikAccount::API();
    api.Bind("", "", "1", RecordResult<BindCallable>());
    // This number has ten digits, one fewer than PHONE.
    api.Bind("1380000000", "", "1", RecordResult<BindCallable>());
    api.Bind(AccountProviders::Phone, RecordResult<BindCallable>());
    Run(0.1);
    // No frames run after these last three calls, so their failures must be reported before the
    // calls return.
    api.SendSmsCode("", CodeAction::Signup, RecordResult<SendCodeCallable>());
    api.ChangeBindVerify(PHONE, "", RecordResult<VerifyCodeCallable>());
    VerifyCode(PHONE, "1", SendCodeType::BindAccount, RecordResult<VerifyCodeCallable>());
    EXPECT_THAT(TakeResults(), ElementsAre("9000", "9002", "-1", "-1", "9000", "9003"));
    EXPECT_EQ(CountRequests("bind_account") + CountRequests("verify_code"), 0);
}

TEST_F(AccountChangesTest, PasswordCanBeReplacedWithACode) {
    const TovikAccountAPI& api = TovikAccount::API();
    // Runs until the login has ended, so the results stay in the order of the calls.
    const auto logIn = [&](const char* password) {
        api.Login(ApiLoginWithPassword{PHONE, password}, RecordResult<LoginApiCallable>());
        Run(0.2);
    };
    api.RegisterAccount(PHONE, "first", RequestCode(PHONE), RecordResult<RegisterCallable>());
    Run(0.1);
    // Registering creates the account but doesn't log the player in.
    EXPECT_FALSE(manager.CurrentInnerToken());
    logIn("first");
    api.RetrieveAccount(PHONE, "second", RequestCode(PHONE), RecordResult<RetrieveCallable>());
    Run(0.1);
    logIn("first");
    logIn("second");
    // In order: registered, logged in with "first", password replaced, "first" refused with 20003,
    // logged in with "second".
    EXPECT_THAT(TakeResults(), ElementsAre("ok", "ok", "ok", "20003", "ok"));
    // The password must not appear in any request as the player typed it.
    for (const std::string& envelope : FakeHttpManager::envelopes)
        EXPECT_THAT(envelope, testing::Not(HasSubstr("first")));
}

// The service numbers players in the order of their first login, so PHONE is 100001 and
// OTHER_PHONE is 100002.
TEST_F(AccountChangesTest, SwitchesBetweenSavedAccounts) {
    LogInWithCode(PHONE);
    LogInWithCode(OTHER_PHONE);
    TakeResults();
    const auto switchTo = [&](const char* uid) {
        TovikAccount::Manager().Logins.SwitchAccount(uid, RecordResult<SwitchCallable>());
        Run(0.3);
    };
    switchTo("nobody");
    accounts.RunCommand("pass 7201");  // seconds; the saved tokens expire after two hours
    // Both saved tokens are out of date by now, so this switch works only if the SDK can renew the
    // token of an account that isn't the current one.
    switchTo("100001");
    EXPECT_EQ(manager.CurrentUserProfile()->Account, PHONE);
    accounts.RunCommand(fmt::format("ban {}", OTHER_PHONE));
    switchTo("100002");
    // The failed switch to the banned account leaves the current player logged in.
    EXPECT_EQ(manager.CurrentUserProfile()->Account, PHONE);
    EXPECT_THAT(TakeResults(), ElementsAre("-1", "ok", "-1200"));
}

// OTHER_PHONE logs in first here and becomes 100001. Once it is banned, its next login fails with
// -3101, and the token of PHONE must stay in use.
TEST_F(AccountChangesTest, FailedLoginKeepsThePreviousLogin) {
    LogInWithCode(OTHER_PHONE);
    TovikAccount::Logout();
    LogInWithCode(PHONE);
    const std::string token = manager.CurrentInnerToken()->Value;
    accounts.RunCommand(fmt::format("ban {}", OTHER_PHONE));
    LogInWithCode(OTHER_PHONE);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001", "ok 100002", "-3101"));
    EXPECT_EQ(manager.CurrentInnerToken()->Value, token);
}

TEST_F(AccountChangesTest, HeartbeatIsSentEveryTwoMinutesOnTheMainland) {
    LogInWithCode();
    Run(1);
    // The first heartbeat follows the login at once and the second comes 120 seconds later. After
    // the logout, 240 seconds would have room for two more, but none may be sent.
    EXPECT_EQ(CountRequests("/native/heartbeat"), 1);
    Run(120);
    EXPECT_EQ(CountRequests("/native/heartbeat"), 2);
    TovikAccount::Logout();
    Run(240);
    EXPECT_EQ(CountRequests("/native/heartbeat"), 2);
}

TEST_F(AccountChangesTest, LogoutSucceedsWithAFullDisk) {
    LogInWithCode();
    const std::string draft = folder + "/player/sdk/storage.json.new";
    // A folder with the name of the temporary file makes saving fail, as a full disk does.
    std::filesystem::create_directories(draft);
    bool isLoggedOut = false;
    NotificationCenter::Default().AddObserver(*this, AccountNotifications::Logout,
                                              [&] { isLoggedOut = true; });
    TovikAccount::Logout();
    EXPECT_TRUE(isLoggedOut);
    // The failed save is logged as a problem and doesn't stop the logout or its notification.
    EXPECT_THAT(loggedProblems, testing::Contains(HasSubstr("storage.json")));
    std::filesystem::remove(draft);
    LogInAsGuest();  // this login replaces the first player's token in the file
    // A second manager reads the saved file as the next start of the game would. It must find the
    // guest and not the phone login whose removal couldn't be saved.
    AccountManager nextStart;
    nextStart.Initialize();
    EXPECT_TRUE(nextStart.CurrentInnerToken()->Category() == LoginOptions::Guest);
}

// The user center is a page that calls methods of the SDK by name. It must receive one result for
// each call.
TEST_F(AccountChangesTest, EachUserCenterCallGetsOneResult) {
    // Keeps the handler that the SDK gives to the page, so the test can call its methods by name
    // as the page does.
    struct WithUserCenter : FakeAccountPages {
        bool OpenUserCenter(const engine::NativeObject& handler) override {
            page = handler;
            return true;
        }
        engine::NativeObject page;
    } shown;
    AccountUI::Use(&shown);
    LogInWithCode(PHONE);
    LogInWithCode(OTHER_PHONE);
    TakeResults();
    // The returned callback keeps only the pointer, so the event must be a string literal or live
    // as long.
    const auto record = [this](const char* event) {
        return [this, event] { results.push_back(event); };
    };
    TovikUserCenter::OpenUserCenter({.OnOpenAction = record("open"),
                                     .OnLogoutAction = record("logout"),
                                     .OnDeregisterAction = record("deregister"),
                                     .OnAccountSwitchedAction = [&](const auto&, const auto& to) {
                                         results.push_back(to.ID);
                                     }});
    const auto config = nlohmann::json::parse(shown.page.Call<std::string>("GetWebConfig"));
    EXPECT_EQ(config["gameRoleId"], "100002");
    EXPECT_EQ(config["accounts"].size(), 2u);
    // Call a names an unknown account and b the current one, so both fail. Call c starts a real
    // switch, and d and e are refused while it runs. That is why c is answered last, with 0.
    shown.page.Call("SwitchAccount", "a", "nobody");
    shown.page.Call("SwitchAccount", "b", "100002");
    shown.page.Call("SwitchAccount", "c", "100001");
    shown.page.Call("SwitchAccount", "d", "100001");
    shown.page.Call("BindProviderAccount", "e", "WeChat");
    // Only the running switch shows an indicator. The refused calls must not leave one behind.
    EXPECT_EQ(shown.indicators, 1);
    Run(0.3);
    EXPECT_EQ(shown.indicators, 0);
    // Reports the deletion of the account and then logs the player out, which gives the last two
    // results.
    shown.page.Call("AccountDidDeregister");
    EXPECT_THAT(shown.shown, ElementsAre("answer a -100", "answer b -100", "answer d -100",
                                         "answer e -100", "answer c 0"));
    EXPECT_THAT(TakeResults(), ElementsAre("open", "100001", "deregister", "logout"));
    // The local pages end with this function, before the destructor of the fixture runs, so the
    // SDK must drop them here.
    AccountUI::Use(nullptr);
}

}  // namespace
