// Tests the pages of the account SDK by touch and keyboard, with the built-in account service.
#include <thread>

#include "assets/assets_manager.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/utils/pause_utils.h"
#include "engine/draw/screen.h"
#include "engine/draw/window_event.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "match/battle_manager.h"
#include "sdk/account/account_test.h"
#include "sdk/account/user_center/user_center.h"
#include "sdk/core/agreement.h"
#include "sdk/core/localization.h"
#include "ui/account/account_pages.h"
#include "ui/account/additional_info_view.h"
#include "ui/account/link_text.h"
#include "ui/account/phone_messages.h"

using namespace sdk;
using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Until the player has noticed that a new button is where they have tapped.
constexpr double ReactionTime = 0.8;

// Opens the real pages and operates them through touches and keys, while a built-in service
// answers the requests. Results of logins and codes sent by phone or mail are collected in the
// lists results and codes, which come from the base class.
class AccountPagesTest : public AccountTest {
  protected:
    explicit AccountPagesTest(ServiceTarget target = ServiceTarget::Mainland)
        : AccountTest(target, Package::Built) {
        engine::FinishWorkEveryFrame(true);
        AssetsManager::InitApp();
        SceneObject::Create("App").AddComponent<App>();
        SceneObject::Create("UI").AddComponent<engine::EventSystem>();
        // The tests compare texts in Simplified Chinese, so the language must not depend on the
        // system.
        TovikLocalization::SetLanguage(engine::SystemLanguage::ChineseSimplified);
        AccountPages::Install();
        // SetLoginMethods sends the SDK's requests to configurationService_. This handler passes
        // them on to the accounts, so that logins still work afterwards.
        configurationService_.Add(
            [this](const server::HttpRequest& request) { return accounts.Serve(request); });
    }

    static void Run(double seconds) {
        // Rounds to whole frames of 1/60 second: Run(0.1) gives 6 frames, Run(0.4) gives 24.
        for (int frames = static_cast<int>(seconds * 60 + 0.5); frames > 0; --frames) {
            engine::Step(1 / 60.0);
            AssetsManager::Update();
        }
    }

    static bool IsVisible(const char* node) { return SceneObject::FindActive(node) != nullptr; }
    static void Tap(const char* node, double secondsAfterwards = 0.4) {
        // A failed assertion leaves only this function. The test goes on and may report further
        // failures that follow from it.
        ASSERT_TRUE(IsVisible(node)) << node;
        engine::Input::Tap(
            engine::Rectangle::Of(*SceneObject::FindActive(node))->ScreenRect().Center());
        Run(secondsAfterwards);
    }
    static void TypeInto(const char* node, const std::string& text) {
        Tap(node);
        // Moves the cursor behind the existing text, so the new text is added to it. To replace a
        // selected text, use Tap and TypeText instead.
        engine::Input::Press("End");
        TypeText(text);
    }
    static void TypeText(const std::string& text) {
        engine::Input::Type(text);
        Run(0.1);
    }
    static void Press(const char* key) {
        engine::Input::Press(key);
        Run(0.4);
    }
    static std::string TextOf(const char* node) {
        const SceneObject* const found = SceneObject::FindActive(node);
        // Returns words for a missing node, so that a comparison fails with a readable message
        // instead of a crash. InputOf has no such protection and needs a visible node.
        return found ? found->GetInChildren<engine::Text>()->text : "there is no such node";
    }
    static std::string InputOf(const char* node) {
        return SceneObject::FindActive(node)->Get<engine::InputField>()->text;
    }
    // Returns the text of the last toast and waits until the toast has disappeared.
    static std::string TakeToast() {
        SceneObject* const toast = SceneObject::FindActive("TSDKToast");
        if (!toast) return "";
        // A copy, because the toast may no longer exist after the following two seconds.
        std::string text = toast->GetInChildren<engine::Text>()->text;
        Run(2);
        return text;
    }
    // Enables these login methods in the server's configuration. login_options.h lists their IDs.
    void SetLoginMethods(std::initializer_list<int> categories) {
        std::string items;
        // The list {7, 13} becomes two entries with a comma between them. An empty list gives an
        // empty array, which disables all these methods.
        for (const int category : categories)
            items += fmt::format(R"({}{{"category":{},"enable":true}})", items.empty() ? "" : ",",
                                 category);
        engine::WriteFile(folder + "/sdk/app/init_info.json",
                          fmt::format(R"({{"app_auth_item":[{}],"app_pay_item":[]}})", items));
        // The file must be written before this, because the configuration is fetched directly
        // afterwards. The short run lets the answer arrive.
        FakeHttpManager::sdkServices = &configurationService_;
        ModuleRegister::Find<IRegisterConfiguration>()->FetchServerConfig();
        Run(0.1);
    }

    void OpenLogin() {
        // Logs in through the public interface. The callbacks add the outcome to the results that
        // TakeResults returns.
        TovikAccount::Login(LoginCallbacks());
        Run(0.5);
    }

  private:
    // Built before the constructor's body runs, so the handler can be added there. It needs the
    // folder of the base class.
    server::SdkServices configurationService_{folder + "/sdk", "", nullptr};
};

TEST_F(AccountPagesTest, LogsInWithAPhoneNumberAndACode) {
    OpenLogin();
    EXPECT_FALSE(SceneObject::FindActive("commitButton")->Get<engine::Button>()->interactable);
    // PHONE has eleven digits, so the first text is one digit short. The second is added to it and
    // doesn't make it valid.
    for (const char* typed : {"1380000000", "+"}) {
        TypeInto("phoneInputField", typed);
        Tap("sendCodeButton");
        EXPECT_EQ(TakeToast(), "请正确填写手机号") << typed;
    }
    // The page itself has refused both numbers, without asking the service for a code.
    EXPECT_THAT(codes, IsEmpty());
    Tap("phoneInputField");
    Press("Backspace");

    // The field only accepts digits, and only as many as a phone number has.
    TypeInto("phoneInputField", "0 and more");
    EXPECT_EQ(InputOf("phoneInputField"), PHONE);
    Tap("sendCodeButton");
    EXPECT_THAT(codes, IsEmpty());
    // The player accepts the agreement. Then the code is sent.
    Tap("agreeAlertOkButton");
    ASSERT_EQ(codes.size(), 1u);
    // The countdown starts with the sending of the code.
    EXPECT_EQ(TextOf("sendCodeButton"), "60s");

    TypeText("12");  // goes to the field for the code, which already has the focus
    Tap("commitButton");
    EXPECT_EQ(TakeToast(), "验证码错误");
    // Added to the 12, this gives six digits, which is a complete but wrong code. It gets the same
    // message as the incomplete one.
    TypeInto("codeInputField", "3456");
    Press("Return");
    EXPECT_EQ(TakeToast(), "验证码错误");
    // A wrong code does not end the login. The player can try again on the same page.
    EXPECT_THAT(TakeResults(), IsEmpty());
    Tap("codeInputField");  // selects the wrong code
    TypeText(codes.back());
    Press("Return");
    // The first account that is created in a test has the ID 100001.
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    EXPECT_FALSE(IsVisible("TovikLoginView"));
}

// The field for names of accounts accepts all characters. Back on the first page, it still contains
// the number.
TEST_F(AccountPagesTest, AcceptsAPhoneNumberWithCountryCodeAndSpaces) {
    // Method 15 is the login with a password. It makes the button available that leads to that
    // page.
    SetLoginMethods({15});
    OpenLogin();
    Tap("agreeToggle/box");
    Tap("pwdSwitchButton");
    // This is the field of the password page. It has the same name as the one on the first page,
    // and closeButton leads back there.
    TypeInto("phoneInputField", "+86 138-0000 0000");
    Tap("closeButton");
    Tap("sendCodeButton");
    // The agreement was accepted with the toggle at the start, so no alert interrupts the sending.
    ASSERT_EQ(codes.size(), 1u);
    TypeText(codes.back());
    Press("Return");
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    // The account is stored under the plain number, without country code, spaces and hyphen.
    EXPECT_EQ(TovikAccount::Manager().Manager.CurrentUserProfile()->Account, PHONE);
}

TEST_F(AccountPagesTest, LogsInThroughAProviderWithOneTap) {
    OpenLogin();
    // Without this tap, the page would first ask the player to accept the agreement.
    Tap("agreeToggle/box");
    Tap("wechatLoginButton");
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

// If one-tap login is enabled, it starts as soon as the login page opens.
TEST_F(AccountPagesTest, OneTapLoginStartsAutomaticallyOnce) {
    SetLoginMethods({13});
    // The built-in service refuses the next request of this kind once and then answers normally
    // again.
    accounts.RunCommand("answer login_by_one_tap code 500 once");
    OpenLogin();
    EXPECT_EQ(TakeToast(), "按要求拒绝");
    EXPECT_THAT(TakeResults(), IsEmpty());
    Tap("phoneLoginButton");  // after the failure, the player can log in with this button
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    // One request was started by the page and one by the button. After the failure, the page has
    // not tried again by itself.
    EXPECT_EQ(CountRequests("login_by_one_tap"), 2);
}

// If one-tap login is enabled, the page is hidden during each request. When the service asks for
// another authorization, the player can cancel it, and then needs the page again.
TEST_F(AccountPagesTest, PageReturnsBeforeASecondAuthorization) {
    // Gets one entry for each login request, at the moment when it is about to start. It is
    // declared before the observer and therefore outlives it.
    std::vector<bool> wasVisible;
    const engine::Owner observer;
    NotificationCenter::Default().AddObserver(observer, AccountNotifications::WillInnerLogin, [&] {
        wasVisible.push_back(IsVisible("newLoginView"));
    });
    SetLoginMethods({7, 13});
    // The automatic login must fail, or the page would close before the button can be tapped.
    accounts.RunCommand("answer login_by_one_tap code 500 once");
    OpenLogin();
    accounts.RunCommand("answer login_by_wechat code 32005 once");
    // Drops the entry of the automatic login, so that only the requests after the tap are counted.
    wasVisible.clear();
    Tap("agreeToggle/box");
    Tap("wechatLoginButton");
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    // The first request was refused with 32005 and the second one succeeded. The page was visible
    // before both.
    EXPECT_THAT(wasVisible, ElementsAre(true, true));
}

// The login page may open before the server's configuration has arrived.
TEST_F(AccountPagesTest, LoginButtonsAppearWhenTheConfigurationArrives) {
    // Stands for the time before the configuration arrives, because no method is enabled.
    SetLoginMethods({});
    OpenLogin();
    EXPECT_FALSE(IsVisible("wechatLoginButton") || IsVisible("qqLoginButton"));
    // Method 7 shows the WeChat button, 8 the QQ button, and 15 the way to the password page.
    SetLoginMethods({7, 15});
    EXPECT_TRUE(IsVisible("wechatLoginButton"));
    Tap("pwdSwitchButton");
    // The new configuration arrives while the password page is open. Its effect must wait until
    // the player returns.
    SetLoginMethods({7, 8});
    // The page for passwords does not show the buttons of the login page.
    EXPECT_FALSE(IsVisible("qqLoginButton"));
    Tap("closeButton");
    EXPECT_TRUE(IsVisible("qqLoginButton"));
}

TEST_F(AccountPagesTest, PagesClosedDuringARequestStayClosed) {
    SetLoginMethods({15});
    OpenLogin();
    Tap("pwdSwitchButton");
    TypeInto("phoneInputField", "somebody");
    // In the field for the name, Return moves on to the password. In the password field, it
    // submits both.
    Press("Return");
    TypeText("a password");
    // Holds the answer back, so the request is still running when the pages are closed.
    accounts.RunCommand("answer login_by_password late 500");
    Press("Return");
    TovikAccount::Manager().Logins.CloseUI();
    // Long enough for the late answer, which must not bring back a page or the loading sign.
    Run(1);
    EXPECT_FALSE(IsVisible("TovikLoginView"));
    EXPECT_FALSE(IsVisible("Loading"));
    // Closing the pages ends the login with -101, just like the close button below.
    EXPECT_THAT(TakeResults(), ElementsAre("-101"));
    OpenLogin();
    // The name typed before must not appear in the newly opened page.
    EXPECT_EQ(InputOf("phoneInputField"), "");
    Tap("closeButton");
    EXPECT_THAT(TakeResults(), ElementsAre("-101"));
}

// A new code can be requested after 60 seconds. The countdown also runs while the page is hidden.
// The old code is then removed, because it would leave no room for the new one.
TEST_F(AccountPagesTest, CodeCanBeRequestedAgainAfterAMinute) {
    OpenLogin();
    Tap("agreeToggle/box");
    TypeInto("phoneInputField", PHONE);
    accounts.RunCommand("answer create_code code 500 once");
    Tap("sendCodeButton");
    // A failed request starts no countdown, so the player can try again at once.
    EXPECT_EQ(TextOf("sendCodeButton"), "获取验证码");
    Tap("sendCodeButton");
    Run(20);
    // The label rounds up. At most 20.4 seconds have passed since the tap, so at least 39.6 are
    // left.
    EXPECT_EQ(TextOf("sendCodeButton"), "40s");
    // The countdown must go on when the window gets the focus back, and not start again.
    engine::WindowEvents().Call({.kind = engine::WindowEvent::Kind::FocusGained});
    SceneObject::FindActive("newLoginView")->SetActive(false);
    Run(20);
    OpenLogin();  // ignored, because a login is already running
    // FindActive does not find a hidden node, so the search goes through its visible parent.
    SceneObject::FindActive("TovikLoginView")->Find("newLoginView")->SetActive(true);
    Run(0.1);
    EXPECT_EQ(TextOf("sendCodeButton"), "20s");
    Run(20);
    EXPECT_EQ(TextOf("sendCodeButton"), "获取验证码");
    // Six digits fill the field. If they stayed there, the 12 typed below would find no room.
    TypeInto("codeInputField", "000000");
    Tap("sendCodeButton");
    TypeText("12");
    EXPECT_EQ(InputOf("codeInputField"), "12");
}

TEST_F(AccountPagesTest, BannedAccountSeesTheReason) {
    // The account must exist before it can be banned. Its result is not part of the test and is
    // thrown away.
    LogInWithCode();
    TovikAccount::Logout();
    TakeResults();
    accounts.RunCommand(fmt::format("ban {}", PHONE));
    OpenLogin();
    Tap("agreeToggle/box");
    // Requested directly from the service and not with the button on the page, so the test types
    // the code into its field itself.
    const std::string code = RequestCode(PHONE);
    TypeInto("phoneInputField", PHONE);
    TypeInto("codeInputField", code);
    // The page with the reason has a button of its own, which ignores taps that come too early.
    // The longer wait makes the next tap count.
    Tap("commitButton", ReactionTime);
    EXPECT_EQ(TextOf("contentText"), "这个账号已被永久停用。");
    Tap("otherLoginButton");
    EXPECT_TRUE(IsVisible("newLoginView"));
    // The banned number is removed, so the player starts with an empty field.
    EXPECT_EQ(InputOf("phoneInputField"), "");
}

TEST_F(AccountPagesTest, DeletionCanBeRevoked) {
    LogInWithCode();
    // Each code is for one purpose, so deletion needs a code with its own action.
    const std::string code = RequestCode(PHONE, CodeAction::DeleteAccount);
    TovikAccount::API().DeleteAccount(code, {});
    Run(0.1);
    TakeResults();
    OpenLogin();
    Tap("agreeToggle/box");
    TypeInto("phoneInputField", PHONE);
    Tap("sendCodeButton");
    TypeText(codes.back());
    Press("Return");
    // Logging in to an account that is waiting for its deletion does not finish. A page asks first
    // whether to keep it.
    EXPECT_THAT(TextOf("contentLabel"), HasSubstr(PHONE));
    Tap("recallButton");
    // It is the old account with its old ID and not a new one for the same number.
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

// After a login with WeChat, the player may have to enter a phone number and a code. The page for
// the code has no button, so the last digit submits the code.
TEST_F(AccountPagesTest, CompleteCodeIsSubmittedAutomatically) {
    accounts.RunCommand("phones required");
    OpenLogin();
    Tap("agreeToggle/box");
    Tap("wechatLoginButton");
    // The full path selects the button of this page, since other pages have buttons with the same
    // name. Going back cancels the binding but keeps the login page, where the player can start
    // again.
    Tap("newBindPhoneView/content/backButton");
    EXPECT_FALSE(IsVisible("TovikBindView"));
    Tap("wechatLoginButton");
    Tap("nextButton");
    EXPECT_EQ(TakeToast(), "请填写手机号");
    TypeInto("newBindPhoneView/content/phoneInputField", std::string("+86 ") + PHONE);
    Tap("nextButton", ReactionTime);
    // The number is shown as its first three and last two digits, with six stars between them.
    EXPECT_THAT(TextOf("contentText"), HasSubstr("138******00"));
    Tap("sendCodeBtn");
    const auto typeWrongCode = [this] {
        // Types six zeros, or six ones if the real code happens to be 000000, so the code is wrong
        // in both cases. The sixth digit submits it without a button.
        for (int i = 0; i < 6; ++i) TypeText(codes.back() == "000000" ? "1" : "0");
        Run(0.3);
    };
    typeWrongCode();
    EXPECT_TRUE(IsVisible("warnText"));
    // This error is not about the code, so the warning of the first attempt must disappear and not
    // come back.
    accounts.RunCommand("answer third_party_bind_account code 20005 once");
    Tap("mainInputField");
    typeWrongCode();  // replaces the first one
    EXPECT_FALSE(IsVisible("warnText")) << "the warning is only for a wrong code";
    Tap("newSendCodeView/content/backButton");
    Tap("nextButton");
    // Leaving the page and returning to it removes the digits typed before.
    EXPECT_EQ(TextOf("digit1"), "");
    Tap("mainInputField");
    typeWrongCode();
    Tap("sendCodeBtn");
    const std::string code = codes.back();
    TypeText(code.substr(0, 5));
    // The digits are shown in separate nodes, counted from 1, so digit5 shows the character at
    // index 4.
    EXPECT_EQ(TextOf("digit5"), code.substr(4, 1));
    // Five digits are not submitted yet.
    EXPECT_THAT(TakeResults(), IsEmpty());
    TypeText(code.substr(5));
    Run(0.4);
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
    EXPECT_FALSE(IsVisible("TovikBindView"));
}

// The player can take over the progress from the mini game. The button for this only works once the
// player has opened the mini game.
TEST_F(AccountPagesTest, MiniGameMustBeOpenedBeforeItsProgressIsUsed) {
    OpenLogin();
    // Opens the page directly, in place of an answer from the service. The login started above
    // stays the same and receives the result.
    AccountUI::Current().OpenLogin({UILoginPageState::MiniGameSyncPage, "WeChat"},
                                   TovikAccount::Manager().Logins);
    EXPECT_THAT(TextOf("tipsContentText"), HasSubstr("羽你同行"));
    Tap("tipsBindButton");
    Tap("syncFinnishButton");
    // The button has no effect yet, because the mini game has not been opened.
    EXPECT_THAT(TakeResults(), IsEmpty());
    Tap("syncConfirmButton");
    // Cancelling also forgets that the mini game was opened. On the second visit, the button does
    // nothing again until syncConfirmButton is tapped.
    Tap("syncCancelButton");
    Tap("tipsBindButton");
    Tap("syncFinnishButton");
    EXPECT_THAT(TakeResults(), IsEmpty());
    Tap("syncConfirmButton");
    Tap("syncFinnishButton");
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

TEST_F(AccountPagesTest, VerifiesTheRealName) {
    LogInWithCode();
    // Removes the verification of this account in the service. The account then logs in again, so
    // that the SDK gets the new state.
    accounts.RunCommand(fmt::format("certify {} none", PHONE));
    TovikAccount::Logout();
    LogInWithCode();
    TakeResults();
    TovikCompliance::AddObserver(std::make_shared<AntiAddictionObserver>(AntiAddictionObserver{
        .OnRealnameCerResultAction = [this](const RealnameCerResult* result, const auto*) {
            // Adds the outcome to the same list as the logins, so TakeResults returns it too.
            results.push_back(result && result->IsAdult ? "adult" : "?");
        }}));
    TovikCompliance::ExecuteAntiAddiction();
    Run(0.5);
    TypeInto("nameInputField", "张三");
    // Moves on to the field for the ID number.
    Press("Return");
    // An ID number has 18 characters, so these 17 digits are refused. The last character may be an
    // X, which the field must accept although it is not a digit.
    TypeText("11010119900307123");
    Tap("commitButton");
    EXPECT_EQ(TakeToast(), "请输入正确的身份证号码");
    TypeInto("idInputField", "X");
    Tap("commitButton");
    EXPECT_THAT(TakeResults(), ElementsAre("adult"));
    EXPECT_FALSE(IsVisible("TovikComplianceView"));
}

// A guest binds a phone number, then switches to another saved account and deletes it.
TEST_F(AccountPagesTest, UserCenterBindsSwitchesAndDeletesAccounts) {
    // This account gets the ID 100001 and stays saved on the device, so the guest can switch to it
    // later.
    LogInWithCode(OTHER_PHONE);
    TovikAccount::Logout();
    LogInAsGuest();
    TakeResults();
    const auto record = [this](const char* event) {
        // The name is captured by value, because the callback runs long after record has returned.
        // The names passed to it are literals, which stay valid.
        return [this, event] { results.push_back(event); };
    };
    // The user center closes itself on a switch, so the test has to open it a second time. The
    // callbacks write the order of events into the results.
    const auto open = [&] {
        TovikUserCenter::OpenUserCenter(
            {.OnClosedAction = record("closed"),
             .OnIdentityChangedAction =
                 [this](const UserProfile& profile) {
                     results.push_back("now " + profile.Account);
                 },
             .OnLogoutAction = record("logout"),
             .OnDeregisterAction = record("deregister"),
             .OnAccountSwitchedAction =
                 [this](const auto&, const auto& to) { results.push_back("switched " + to.ID); }});
        Run(0.5);
    };
    open();
    EXPECT_EQ(TextOf("accountLabel"), "游客");
    // To delete an account, the player needs a code by phone. A guest has no phone number, so the
    // page for binding one opens.
    Tap("deregisterButton");
    EXPECT_FALSE(IsVisible("deregisterView"));
    // The whole path is needed, because the user center below this page is still open and has
    // similar names.
    Tap("TovikBindView/oldBindView/closeButton");
    // The first row of the login methods is the one for the phone number.
    Tap("ways/wayTemplate(Clone)/actionButton");
    TypeInto("phoneInputField", PHONE);
    Tap("TovikBindView/oldBindView/codeInputField/sendCodeButton");
    TypeText(codes.back());
    Press("Return");
    // The page shows the new number at once and reports the change of identity, without being
    // opened again.
    EXPECT_EQ(TextOf("accountLabel"), PHONE);
    EXPECT_THAT(TakeResults(), ElementsAre("now 13800000000"));

    Tap("accounts/accountTemplate(Clone)/actionButton");
    // The user center closes before the switch is reported. A game that reacts to the switch finds
    // it gone.
    EXPECT_THAT(TakeResults(), ElementsAre("closed", "switched 100001"));
    open();
    Tap("deregisterButton");
    Tap("sendCodeButton");
    TypeText(codes.back());
    Tap("deleteButton");
    EXPECT_THAT(TakeToast(), HasSubstr("在此之前登录就能留下它"));
    // Deletion has a fixed order too: the page closes, then the deletion is reported, then the
    // logout.
    EXPECT_THAT(TakeResults(), ElementsAre("closed", "deregister", "logout"));
    EXPECT_FALSE(manager.CurrentUserProfile());
}

TEST_F(AccountPagesTest, UserCenterCorrectsOutdatedLoginMethodsAfterAnError) {
    SetLoginMethods({8});
    LogInWithCode();
    TovikUserCenter::OpenUserCenter({});
    Run(0.5);
    // The last row belongs to the only provider that is enabled, which is QQ here.
    const SceneObject& row = *SceneObject::FindActive("ways")->Children().back();
    // A reference, so each check below reads the current text of the label. Row and label must not
    // be replaced during the test.
    const std::string& state = row.Find("noteLabel")->Get<engine::Text>()->text;
    const auto pressButton = [&] {
        engine::Input::Tap(engine::Rectangle::Of(*row.Find("actionButton"))->ScreenRect().Center());
        Run(0.5);
    };
    pressButton();
    EXPECT_EQ(state, "已绑定");
    // The service carries out the removal, but the request for the new state fails once.
    accounts.RunCommand("answer oauth code 500 once");
    pressButton();  // removes the binding, but the page can't fetch the new state
    EXPECT_EQ(state, "已绑定");
    // The button still offers to remove the binding, which no longer exists. The page learns this
    // from the service and corrects the label.
    pressButton();
    EXPECT_EQ(state, "未绑定");

    TakeToast();
    FakeHttpManager::isOffline = true;  // each request fails after 15 seconds
    pressButton();
    // With the half second in pressButton, 15.5 seconds have passed, so the request has just
    // failed.
    Run(15);
    EXPECT_EQ(TakeToast(), "no answer");
    // The toast took 2 seconds, so this ends 30.5 seconds after the tap. A second request, started
    // after the first one failed at 15 seconds, would have failed at 30 and shown another message.
    Run(13);
    EXPECT_EQ(TakeToast(), "") << "the error was shown twice";
}

// The first tap removes an account, and the next account moves up to the same position. The second
// tap must not remove it.
TEST_F(AccountPagesTest, DoubleTapRemovesOnlyOneSavedAccount) {
    // With the guest, there are then three saved accounts.
    for (const char* account : {OTHER_PHONE, PHONE}) {
        LogInWithCode(account);
        TovikAccount::Logout();
    }
    LogInAsGuest();
    TovikUserCenter::OpenUserCenter({});
    Run(1.5);
    // The first tap leaves two accounts of three. The second comes 0.4 seconds later, which is
    // sooner than ReactionTime, and must change nothing.
    for (const std::size_t expectedCount : {2u, 2u}) {
        Tap("accounts/accountTemplate(Clone)/removeButton");
        EXPECT_EQ(AccountService::Instance().GetLocalRecord().size(), expectedCount);
    }
}

// After the first tap, the same button would remove the binding. When binding a phone number, the
// second request would fail for another reason, because its code has been used.
TEST_F(AccountPagesTest, DoubleTapBindsOnlyOnce) {
    // This number already belongs to an account, so the guest can't bind it later.
    LogInWithCode(OTHER_PHONE);
    TovikAccount::Logout();
    SetLoginMethods({8});
    LogInAsGuest();
    TovikUserCenter::OpenUserCenter({});
    Run(0.5);
    const SceneObject& provider = *SceneObject::FindActive("ways")->Children().back();
    for (int i = 0; i < 2; ++i) {
        engine::Input::Tap(
            engine::Rectangle::Of(*provider.Find("actionButton"))->ScreenRect().Center());
        Run(0.2);
    }
    EXPECT_EQ(provider.Find("noteLabel")->Get<engine::Text>()->text, "已绑定");

    Tap("ways/wayTemplate(Clone)/actionButton");
    TypeInto("phoneInputField", OTHER_PHONE);
    Tap("TovikBindView/oldBindView/codeInputField/sendCodeButton");
    TypeText(codes.back());
    for (int i = 0; i < 2; ++i) Tap("bindButton", 0.2);
    // With a second request, the toast could be about the used code and hide the real reason,
    // which is checked below.
    EXPECT_EQ(CountRequests("bind_account"), 1);
    EXPECT_EQ(TakeToast(), "该账号已被绑定");
}

TEST_F(AccountPagesTest, AgreementOpensAgainUntilItIsAccepted) {
    TovikPrivacy::Initialize({"1001"});
    AgreementService& agreement = TovikPrivacy::Agreement();
    // Counts the calls of the callback, which must come once for each final answer, whether yes or
    // no.
    int answers = 0;
    const auto ask = [&] {
        agreement.OpenUI([&] { ++answers; });
        Run(0.5);
    };
    ask();
    // The first refusal is not final. It opens a second page, from which the player can go back to
    // the text or confirm with disagreeButton.
    Tap("declineButton");
    Tap("backButton");
    Tap("declineButton");
    EXPECT_EQ(answers, 0);
    Tap("disagreeButton");
    EXPECT_EQ(answers, 1);
    // Since the refusal is not stored as an acceptance, the next call shows the pages again.
    EXPECT_FALSE(agreement.IsAgreementAccepted());
    ask();
    Tap("agreeButton");
    EXPECT_EQ(answers, 2);
    EXPECT_TRUE(agreement.IsAgreementAccepted());
    EXPECT_FALSE(IsVisible("TovikAgreementView"));
}

TEST_F(AccountPagesTest, OnlyTheTextOfALinkOpensIt) {
    auto& canvas = SceneObject::Create("Canvas");
    canvas.AddComponent<engine::Canvas>();
    engine::Building building("Text");
    auto& text = building.Root().AddComponent<TovikLinkText>();
    // The tags do not count as characters. The words before the first link have the indexes 0 to
    // 6, the first link 7 to 19, the word between them 20, and the second link 21 to 27.
    text.text =
        "我已阅读并同意<a i=privacy>《隐私保护政策全文说明书》</a>和<a i=usage>《用户 协议》</a>";
    text.fontSize = 30;
    building.Finish(&canvas);
    // The node is high enough for two lines of text.
    engine::Rectangle::Of(text.Object())->sizeDelta = {400, 200};
    std::vector<std::string> opened;
    text.Set_TextLinkFuncCB([&](const std::string& link) { opened.push_back(link); });
    Run(0.1);
    const auto tapCharacter = [&](int character) {
        engine::Input::Tap(
            text.Rectangle().LocalToScreen(text.RectsOf(character, character + 1).at(0).Center()));
        Run(0.1);
    };
    // Taps on both ends of each link and on the characters directly outside. Indexes 6 and 20 open
    // nothing, the other four open their link.
    for (const int character : {6, 7, 19, 20, 21, 27}) tapCharacter(character);
    EXPECT_THAT(opened, ElementsAre("privacy", "privacy", "usage", "usage"));
}

TEST_F(AccountPagesTest, LongToastsAreShortened) {
    std::string text;
    // One character more than a toast may have.
    for (int i = 0; i < 301; ++i) text += "长";
    AccountUI::Current().Toast(text, ToastStyle::Fail);
    // Arrives while the first toast is shown and must not replace it.
    AccountUI::Current().Toast("short", ToastStyle::Normal);
    Run(0.1);
    // Each of these characters takes three bytes in UTF-8, so 900 bytes are 300 characters. A cut
    // in the middle of a character would give invalid text.
    EXPECT_EQ(TextOf("TSDKToast"), text.substr(0, 300 * 3) + "...");
    Run(2);
    EXPECT_FALSE(IsVisible("TSDKToast"));
}

TEST_F(AccountPagesTest, ToastsDoNotCoverTheNameOfTheGame) {
    OpenLogin();
    const auto areaOf = [](const char* node) {
        return engine::Rectangle::Of(*SceneObject::FindActive(node))->ScreenRect();
    };
    // Tries a short and a tall screen of the same width, because the pages arrange themselves
    // according to its size.
    for (const int height : {960, 1200}) {
        engine::Screen::SetSize(540, height);
        AccountUI::Current().Toast("账号或密码错误", ToastStyle::Fail);
        Run(0.5);
        // On the screen, y grows upwards. The upper edge of the toast must be below the lower edge
        // of the game's name.
        EXPECT_LT(areaOf("TSDKToast/styles/fail").Top(), areaOf("court/game").y) << height;
        // Waits for the toast to end, so the next size gets its own.
        TakeToast();
    }
}

TEST_F(AccountPagesTest, TechnicalErrorsAreReplacedByAReadableMessage) {
    // An empty answer, a web page and JSON tell the player nothing, so they are replaced.
    for (const char* answer : {"", "<html>502 Bad Gateway</html>", R"({"error":502})"}) {
        AccountUI::Current().Toast(answer, ToastStyle::Fail);
        Run(0.1);
        EXPECT_EQ(TakeToast(), "服务暂时不可用，请稍后再试");
    }
    AccountUI::Current().Toast("[-7] 没有移动网络", ToastStyle::Fail);
    Run(0.1);
    EXPECT_EQ(TakeToast(), "[-7] 没有移动网络") << "an error code does not make it technical";
}

TEST_F(AccountPagesTest, ShowsMessagesOfTheBuiltInServer) {
    PhoneMessages phone;
    // The built-in server works on a thread of its own, so calls from there must be possible. The
    // message appears when the frames run, not during the call.
    std::thread([&] { phone.ShowCode("012345"); }).join();
    Run(0.5);
    EXPECT_EQ(TextOf("PhoneMessage/styles/message/words"), "你的验证码是 012345");
    // Nobody closes this message. It disappears by itself after at most 31.5 seconds.
    Run(31);
    EXPECT_FALSE(IsVisible("PhoneMessage"));

    phone.ShowCode("123450");
    Run(0.5);
    std::thread([&] { phone.CloseCodes(); }).join();
    Run(0.1);
    EXPECT_FALSE(IsVisible("PhoneMessage"));

    // Two messages are waiting now. The login makes the code useless and removes it, but the
    // warning about saving must stay.
    phone.ShowCode("543210");
    phone.ShowSavingFailed();
    Run(0.5);
    Dispatch(EventsDef::ON_ACCOUNT_LOGIN);
    Run(0.1);
    EXPECT_EQ(TextOf("PhoneMessage/styles/message/words"), "游戏进度无法保存，请检查存储空间");

    std::thread([&] { phone.ShowDamagedSave("/home/me/account.json.broken"); }).join();
    Run(11);
    // The path is shown in full, so that the player can find the damaged file.
    EXPECT_THAT(TextOf("contentLabel"), HasSubstr("/home/me/account.json.broken"));
}

TEST_F(AccountPagesTest, SavedAccountsCanBeScrolledToTheOldest) {
    // The last account added is the newest, so the number ending in 9 is offered first and the one
    // ending in 0 is the oldest.
    for (int i = 0; i < 10; ++i) manager.Records.AddAccount(fmt::format("1380000000{}", i));
    OpenLogin();
    AccountUI::Current().OpenLogin({UILoginPageState::PwdLoginPage},
                                   TovikAccount::Manager().Logins);
    Run(0.5);
    EXPECT_EQ(InputOf("phoneInputField"), "13800000009");
    Tap("recordButton");
    const auto center = [](const SceneObject& node) {
        return engine::Rectangle::Of(node)->ScreenRect().Center();
    };
    const engine::Vector2 start = center(*SceneObject::FindActive("selectButton"));
    engine::Input::Down(start);
    // Ten moves of 40 pixels with three frames between them. The list must take this as a drag and
    // not as a tap on the entry where it starts.
    for (int i = 1; i <= 10; ++i) {
        engine::Input::Move(start + engine::Vector2{0, 40.0f * static_cast<float>(i)});
        Run(0.05);
    }
    engine::Input::Up(start + engine::Vector2{0, 400});
    // Lets the list come to rest. The position of the last entry is read only afterwards.
    Run(1);
    const engine::Vector2 oldest =
        center(*SceneObject::FindActive("scrollContent")->Children().back());
    EXPECT_GT(oldest.y, 20);  // the drag has scrolled the last entry into view
    engine::Input::Tap(oldest);
    Run(0.4);
    EXPECT_EQ(InputOf("phoneInputField"), "13800000000");
    // Choosing an entry fills in the name and closes the list.
    EXPECT_FALSE(IsVisible("recordScrollView"));
}

class OverseasAccountPagesTest : public AccountPagesTest {
  protected:
    // Runs the same fixture with the service for other countries, where accounts have mail
    // addresses and the login page has other buttons.
    OverseasAccountPagesTest() : AccountPagesTest(ServiceTarget::Overseas) {}
    static constexpr const char* ADDRESS = "player@example.com";
};

TEST_F(OverseasAccountPagesTest, RegistersAnAccountAndRemembersItsName) {
    OpenLogin();
    Tap("quendarLoginButton");
    Tap("registerButton");
    TypeInto("emailInputField", "player");
    Tap("smsButton");
    EXPECT_EQ(TakeToast(), "这个邮箱好像不对");
    // Completes the text from above to the address in ADDRESS.
    TypeInto("emailInputField", "@example.com");
    Tap("smsButton");
    const std::string code = codes.back();
    Run(2);
    TypeInto("pwdInputField", "1234567");
    TypeInto("smsInputField", code);
    Tap("registerButton");
    EXPECT_EQ(TakeToast(), "密码至少要八位");
    // The eighth character makes the password long enough. The code in the other field is still
    // there and has not been used up by the refused attempt.
    TypeInto("pwdInputField", "8");
    Tap("registerButton");
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));

    TovikAccount::Logout();
    OpenLogin();
    Tap("quendarLoginButton");
    // The name is remembered after the logout, but the password must be typed again.
    EXPECT_EQ(InputOf("emailInputField"), ADDRESS);
    Tap("recordButton");
    Tap("removeButton");
    // Removing the last remembered name also clears the field and hides the button for the list.
    EXPECT_EQ(InputOf("emailInputField"), "");
    EXPECT_FALSE(IsVisible("recordButton"));
    TypeInto("emailInputField", ADDRESS);
    TypeInto("pwdInputField", "12345678");
    Press("Return");
    // Only the name on this device was removed. The account still exists with its old ID.
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

TEST_F(OverseasAccountPagesTest, DoubleTapRemovesOnlyOneAccountName) {
    auto& records = AccountService::Instance().Manager.Records;
    for (const char* name : {"first", "second", "third"}) records.AddAccount(name);
    OpenLogin();
    Tap("quendarLoginButton");
    Tap("recordButton");
    for (int i = 0; i < 2; ++i) Tap("removeButton");
    // The newest name comes first, so the first tap removes third. Then second moves up under the
    // finger, and the next tap must not remove it.
    EXPECT_THAT(records.GetAccounts(), ElementsAre("second", "first"));
}

TEST_F(OverseasAccountPagesTest, ReplacesAForgottenPassword) {
    // Creates the account directly through the interface, because the test is only about the pages
    // for a new password.
    TovikAccount::API().RegisterAccount(ADDRESS, "forgotten", RequestCode(ADDRESS), {});
    Run(0.1);
    OpenLogin();
    Tap("quendarLoginButton");
    TypeInto("emailInputField", ADDRESS);
    Tap("retrieveButton");
    // The page for a new password has taken over the address from the login page.
    EXPECT_EQ(InputOf("emailInputField"), ADDRESS);
    Tap("retSmsButton");
    const std::string code = codes.back();
    TypeInto("newPwdInputField", "remembered");
    TypeInto("retSmsInputField", code);
    Tap("retrieveButton");
    // After the change, the player is back on the login page and has to log in with the new
    // password.
    EXPECT_TRUE(IsVisible("emailOrPhonePwdView"));
    Run(2);
    TypeInto("pwdInputField", "remembered");
    Press("Return");
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

TEST_F(OverseasAccountPagesTest, GuestLogsInWithOneTap) {
    OpenLogin();
    Tap("guestLoginButton");
    EXPECT_THAT(TakeResults(), ElementsAre("ok 100001"));
}

TEST_F(OverseasAccountPagesTest, AdditionalInfoIsSubmittedOnlyIfComplete) {
    std::string submitted;
    // Both actions write to the same string, so it also shows their order.
    AdditionalInfoView::SetActions(
        [&](const std::string& gender, const std::string& date) {
            submitted += gender + " " + date;
        },
        [&] { submitted += " later"; });
    AdditionalInfoView::Open("FEMALE", "");
    Run(0.5);
    // The gender is given but the date is empty, so nothing may be submitted.
    Tap("commitButton");
    EXPECT_EQ(submitted, "");
    TypeInto("dateText", "2001-05-17");
    // Replaces the gender that was given when the view was opened.
    Tap("maleToggle");
    Tap("commitButton");
    Tap("nextTimeButton");
    EXPECT_EQ(submitted, "MALE 2001-05-17 later");
    AdditionalInfoView::Close();
}

TEST_F(AccountPagesTest, ReportsEachTimeThatAPageCannotBeOpened) {
    // There is no such view in the package, so loading it fails each time.
    SdkView<engine::Canvas> missing("TSDK/Missing", "Missing");
    int submitted = 0;
    for (int i = 0; i < 2; ++i) {
        missing.Open([](engine::Canvas&) {}, [&] { ++submitted; });
        // Opened again without a frame in between, while the first attempt is not finished yet.
        missing.Open([](engine::Canvas&) {}, [&] { ++submitted; });
        Run(0.2);
    }
    // The second callback must run once for each of the four attempts, because a caller would
    // otherwise wait forever.
    EXPECT_EQ(submitted, 4);
    EXPECT_THAT(TakeToast(), HasSubstr("请重新安装游戏"));
}

TEST_F(AccountPagesTest, NewMessageAboutThePlayTimeClosesThePreviousOne) {
    std::string confirmed;
    // The three messages come without a frame between them. The text is captured by value, because
    // the loop variable ends with its round.
    for (const char* message : {"5", "1", "0"})
        AccountUI::Current().PlayTimeAlert("提示", message, "好的",
                                           [&, message] { confirmed += message; });
    Run(0.5);
    AccountUI::Current().PlayTimeAlert("提示", "over", "好的", [&] { confirmed += "over"; });
    Run(0.5);
    EXPECT_EQ(TextOf("contentLabel"), "over");
    Tap("okButton");
    Run(0.1);
    // The replaced messages are closed without being confirmed, so their callbacks do not run.
    EXPECT_EQ(confirmed, "over");
    // No older message may appear behind the closed one.
    EXPECT_FALSE(engine::SceneObject::FindActive("AlertView"));
}

TEST_F(AccountPagesTest, AlertPausesAMatch) {
    // A reference to the flag of the single battle manager, so the test can pretend that a match
    // is running.
    bool& isInBattle = BattleManager::GetInstance().isInBattle;
    AccountUI::Current().Alert("提示", "还有十分钟", "好的", [] {});
    Run(0.5);
    EXPECT_EQ(PauseUtils::PauseCount(), 0);
    isInBattle = true;  // if a match starts while the alert is open, it must pause
    Run(0.1);
    EXPECT_EQ(PauseUtils::PauseCount(), 1);
    Tap("okButton");
    // Closing the alert must give back the pause that it has taken, or the match would stand
    // still.
    EXPECT_EQ(PauseUtils::PauseCount() + PauseUtils::RealtimePauseCount(), 0);
    // The manager outlives this test, so the flag must be set back for the following ones.
    isInBattle = false;
}

}  // namespace
