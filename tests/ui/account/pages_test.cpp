// Uses the account pages as a player does, by touch and keyboard, with a local account service.
#include <thread>

#include "assets/assets_manager.h"
#include "core/utils/pause_utils.h"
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

class PagesTest : public AccountTest {
  protected:
    explicit PagesTest(ServiceTarget target = ServiceTarget::Mainland)
        : AccountTest(target, Package::Built) {
        engine::FinishWorkEveryFrame(true);
        AssetsManager::InitApp();
        SceneObject::Create("UI").AddComponent<engine::EventSystem>();
        TovikLocalization::SetLanguage(engine::SystemLanguage::ChineseSimplified);
        AccountPages::Install();
        offering_.Add(
            [this](const server::HttpRequest& request) { return accounts.Serve(request); });
    }

    static void Run(double seconds) {
        for (int frames = static_cast<int>(seconds * 60 + 0.5); frames > 0; --frames) {
            engine::Step(1 / 60.0);
            AssetsManager::Update();
        }
    }

    static bool IsSeen(const char* node) { return SceneObject::FindActive(node) != nullptr; }
    static void Tap(const char* node) {
        ASSERT_TRUE(IsSeen(node)) << node;
        engine::Input::Tap(
            engine::Rectangle::Of(*SceneObject::FindActive(node))->ScreenRect().Center());
        Run(0.4);
    }
    static void Type(const char* node, const std::string& text) {
        Tap(node);
        engine::Input::Press("End");
        TypeOn(text);
    }
    static void TypeOn(const std::string& text) {
        engine::Input::Type(text);
        Run(0.1);
    }
    static void Press(const char* key) {
        engine::Input::Press(key);
        Run(0.4);
    }
    static void Empty(const char* node) {
        Type(node, "");
        for (std::size_t letters = Typed(node).size(); letters > 0; --letters)
            engine::Input::Press("Backspace");
        Run(0.1);
    }
    static std::string Text(const char* node) {
        const SceneObject* const found = SceneObject::FindActive(node);
        return found ? found->GetInChildren<engine::Text>()->text : "there is no such node";
    }
    static std::string Typed(const char* node) {
        return SceneObject::FindActive(node)->Get<engine::InputField>()->text;
    }
    // Returns the text of the last toast and waits until the toast has disappeared.
    static std::string Toast() {
        SceneObject* const toast = SceneObject::FindActive("TSDKToast");
        if (!toast) return "";
        std::string text = toast->GetInChildren<engine::Text>()->text;
        Run(2);
        return text;
    }
    // Sets the ways to log in that the service offers, by category.
    void Offer(std::initializer_list<int> ways) {
        std::string items;
        for (const int way : ways)
            items +=
                fmt::format(R"({}{{"category":{},"enable":true}})", items.empty() ? "" : ",", way);
        engine::WriteFile(folder + "/sdk/app/init_info.json",
                          fmt::format(R"({{"app_auth_item":[{}],"app_pay_item":[]}})", items));
        ShortWire::sdkServices = &offering_;
        ModuleRegister::Find<IRegisterConfiguration>()->FetchServerConfig();
        Run(0.1);
    }

    void OpenLogin() {
        TovikAccount::Login(Login());
        Run(0.5);
    }

  private:
    server::SdkServices offering_{folder + "/sdk", "", nullptr};
};

TEST_F(PagesTest, ANumberAndItsCodeLogIn) {
    OpenLogin();
    EXPECT_FALSE(SceneObject::FindActive("commitButton")->Get<engine::Button>()->interactable);
    Type("phoneInputField", "1380000000");
    Tap("sendCodeButton");
    EXPECT_EQ(Toast(), "请正确填写手机号");
    EXPECT_THAT(codes, IsEmpty());

    Type("phoneInputField", "0 and more");  // accepts only digits, up to a phone number's length
    EXPECT_EQ(Typed("phoneInputField"), PHONE);
    Tap("sendCodeButton");
    EXPECT_THAT(codes, IsEmpty());
    Tap("agreeAlertOkButton");  // accept the agreement first
    ASSERT_EQ(codes.size(), 1u);
    EXPECT_EQ(Text("sendCodeButton"), "60s");

    TypeOn("12");  // the code field already has the focus
    Tap("commitButton");
    EXPECT_EQ(Toast(), "验证码错误");
    Type("codeInputField", "3456");
    Press("Return");
    EXPECT_EQ(Toast(), "验证码错误");
    EXPECT_THAT(Heard(), IsEmpty());
    Empty("codeInputField");
    TypeOn(codes.back());
    Press("Return");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_FALSE(IsSeen("TovikLoginView"));
}

TEST_F(PagesTest, OneTapIsEnoughForAProvider) {
    OpenLogin();
    Tap("agreeToggle/box");
    Tap("wechatLoginButton");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

// If the service offers it, the page first tries the phone's own number.
TEST_F(PagesTest, OneTapComesByItselfOnce) {
    Offer({13});
    accounts.Tell("answer login_by_one_tap code 500 once");
    OpenLogin();
    EXPECT_EQ(Toast(), "按要求拒绝");
    EXPECT_THAT(Heard(), IsEmpty());
    Tap("phoneLoginButton");  // the page has appeared again
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_EQ(Sent("login_by_one_tap"), 2);
}

// Without a network, the page opens before the service has said which ways to log in it offers.
TEST_F(PagesTest, WaysToLogInAppearAsSoonAsTheyAreKnown) {
    Offer({});
    OpenLogin();
    EXPECT_FALSE(IsSeen("wechatLoginButton") || IsSeen("qqLoginButton"));
    Offer({7, 15});
    EXPECT_TRUE(IsSeen("wechatLoginButton"));
    Tap("pwdSwitchButton");
    Offer({7, 8});
    EXPECT_FALSE(IsSeen("qqLoginButton"));  // there is no room for it
    Tap("closeButton");
    EXPECT_TRUE(IsSeen("qqLoginButton"));
}

TEST_F(PagesTest, ClosedDuringARequestTheyStayClosed) {
    Offer({15});
    OpenLogin();
    Tap("pwdSwitchButton");
    Type("phoneInputField", "somebody");
    Press("Return");
    TypeOn("a password");
    accounts.Tell("answer login_by_password late 500");
    Press("Return");
    TovikAccount::Manager().Logins.CloseUI();
    Run(1);
    EXPECT_FALSE(IsSeen("TovikLoginView"));
    EXPECT_FALSE(IsSeen("Loading"));
    EXPECT_THAT(Heard(), ElementsAre("-101"));
    OpenLogin();
    EXPECT_EQ(Typed("phoneInputField"), "");
    Tap("closeButton");
    EXPECT_THAT(Heard(), ElementsAre("-101"));
}

// The countdown continues while the page is hidden.
TEST_F(PagesTest, ACodeCanBeHadAgainAfterAMinute) {
    OpenLogin();
    Tap("agreeToggle/box");
    Type("phoneInputField", PHONE);
    accounts.Tell("answer create_code code 500 once");
    Tap("sendCodeButton");
    EXPECT_EQ(Text("sendCodeButton"), "获取验证码");
    Tap("sendCodeButton");
    Run(20);
    EXPECT_EQ(Text("sendCodeButton"), "40s");
    engine::WindowEvents().Call({.kind = engine::WindowEvent::Kind::FocusGained});
    SceneObject::FindActive("newLoginView")->SetActive(false);
    Run(20);
    OpenLogin();  // refused: a login is already in progress
    SceneObject::FindActive("TovikLoginView")->Find("newLoginView")->SetActive(true);
    Run(0.1);
    EXPECT_EQ(Text("sendCodeButton"), "20s");
    Run(20);
    EXPECT_EQ(Text("sendCodeButton"), "获取验证码");
}

TEST_F(PagesTest, AnAccountThatMayNotPlaySaysWhy) {
    LogIn();
    TovikAccount::Logout();
    Heard();
    accounts.Tell(fmt::format("ban {}", PHONE));
    OpenLogin();
    Tap("agreeToggle/box");
    const std::string code = Code(PHONE);
    Type("phoneInputField", PHONE);
    Type("codeInputField", code);
    Tap("commitButton");
    EXPECT_EQ(Text("contentText"), "这个账号已被永久停用。");
    Tap("otherLoginButton");
    EXPECT_TRUE(IsSeen("newLoginView"));
    EXPECT_EQ(Typed("phoneInputField"), "");
}

TEST_F(PagesTest, ADeletionIsTakenBack) {
    LogIn();
    const std::string code = Code(PHONE, CodeAction::DeleteAccount);
    TovikAccount::API().DeleteAccount(code, {});
    Run(0.1);
    Heard();
    OpenLogin();
    Tap("agreeToggle/box");
    Type("phoneInputField", PHONE);
    Tap("sendCodeButton");
    TypeOn(codes.back());
    Press("Return");
    EXPECT_THAT(Text("contentLabel"), HasSubstr(PHONE));
    Tap("recallButton");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

// An account of another provider may need a phone number. The page sends the code by itself.
TEST_F(PagesTest, TheSixthDigitBindsTheNumber) {
    accounts.Tell("phones required");
    OpenLogin();
    Tap("agreeToggle/box");
    Tap("wechatLoginButton");
    Tap("newBindPhoneView/content/backButton");
    EXPECT_FALSE(IsSeen("TovikBindView"));
    Tap("wechatLoginButton");
    Tap("nextButton");
    EXPECT_EQ(Toast(), "请填写手机号");
    Type("newBindPhoneView/content/phoneInputField", PHONE);
    Tap("nextButton");
    EXPECT_THAT(Text("contentText"), HasSubstr("138******00"));
    Tap("sendCodeBtn");
    const std::string code = codes.back();
    TypeOn(code == "000000" ? "111111" : "000000");
    Run(0.3);
    EXPECT_TRUE(IsSeen("warnText"));
    accounts.Tell("answer third_party_bind_account code 20005 once");
    Press("Backspace");
    TypeOn("0");
    Run(0.3);
    EXPECT_FALSE(IsSeen("warnText")) << "something else was wrong";
    Press("Backspace");
    for (int i = 0; i < 5; ++i) Press("Backspace");
    TypeOn(code.substr(0, 5));
    EXPECT_EQ(Text("digit5"), code.substr(4, 1));
    EXPECT_THAT(Heard(), IsEmpty());
    TypeOn(code.substr(5));
    Run(0.4);
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
    EXPECT_FALSE(IsSeen("TovikBindView"));
}

// A player with progress in the mini game must open it once more before logging in with that app.
TEST_F(PagesTest, ProgressIsTakenAlongFromAMiniGame) {
    OpenLogin();
    AccountUI::Current().OpenLogin({UILoginPageState::MiniGameSyncPage, "WeChat"},
                                   TovikAccount::Manager().Logins);
    EXPECT_THAT(Text("tipsContentText"), HasSubstr("羽你同行"));
    Tap("tipsBindButton");
    Tap("syncFinnishButton");
    EXPECT_THAT(Heard(), IsEmpty());
    Tap("syncConfirmButton");
    Tap("syncCancelButton");
    Tap("tipsBindButton");
    Tap("syncFinnishButton");
    EXPECT_THAT(Heard(), IsEmpty());
    Tap("syncConfirmButton");
    Tap("syncFinnishButton");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

TEST_F(PagesTest, ARealNameIsCertified) {
    LogIn();
    accounts.Tell(fmt::format("certify {} none", PHONE));
    TovikAccount::Logout();
    LogIn();
    Heard();
    TovikCompliance::AddObserver(std::make_shared<AntiAddictionObserver>(AntiAddictionObserver{
        .OnRealnameCerResultAction = [this](const RealnameCerResult* result, const auto*) {
            heard.push_back(result && result->IsAdult ? "adult" : "?");
        }}));
    TovikCompliance::ExecuteAntiAddiction();
    Run(0.5);
    Type("nameInputField", "张三");
    Press("Return");
    TypeOn("11010119900307123");
    Tap("commitButton");
    EXPECT_EQ(Toast(), "请输入正确的身份证号码");
    Type("idInputField", "X");
    Tap("commitButton");
    EXPECT_THAT(Heard(), ElementsAre("adult"));
    EXPECT_FALSE(IsSeen("TovikComplianceView"));
}

// A guest binds a phone number to keep the progress, then switches accounts, and deletes one.
TEST_F(PagesTest, ThePlayersOwnPageBindsSwitchesAndDeletes) {
    LogIn(FRIEND);
    TovikAccount::Logout();
    LogInAsGuest();
    Heard();
    const auto hear = [this](const char* what) { return [this, what] { heard.push_back(what); }; };
    const auto open = [&] {
        TovikUserCenter::OpenUserCenter(
            {.OnClosedAction = hear("closed"),
             .OnIdentityChangedAction =
                 [this](const UserProfile& profile) { heard.push_back("now " + profile.Account); },
             .OnLogoutAction = hear("logout"),
             .OnDeregisterAction = hear("deregister"),
             .OnAccountSwitchedAction =
                 [this](const auto&, const auto& to) { heard.push_back("switched " + to.ID); }});
        Run(0.5);
    };
    open();
    EXPECT_EQ(Text("accountLabel"), "游客");
    Tap("deregisterButton");  // a guest has no number for a code
    EXPECT_FALSE(IsSeen("deregisterView"));
    Tap("TovikBindView/oldBindView/closeButton");
    Tap("ways/wayTemplate(Clone)/actionButton");
    Type("phoneInputField", PHONE);
    Tap("TovikBindView/oldBindView/codeInputField/sendCodeButton");
    TypeOn(codes.back());
    Press("Return");
    EXPECT_EQ(Text("accountLabel"), PHONE);
    EXPECT_THAT(Heard(), ElementsAre("now 13800000000"));

    Tap("accounts/accountTemplate(Clone)/actionButton");
    EXPECT_THAT(Heard(), ElementsAre("closed", "switched 100001"));
    open();
    Tap("deregisterButton");
    Tap("sendCodeButton");
    TypeOn(codes.back());
    Tap("deleteButton");
    EXPECT_THAT(Toast(), HasSubstr("在此之前登录就能留下它"));
    EXPECT_THAT(Heard(), ElementsAre("closed", "deregister", "logout"));
    EXPECT_FALSE(manager.CurrentUserProfile());
}

// After the first tap, the next account has moved to the same place.
TEST_F(PagesTest, ASecondTapForgetsNobodyElse) {
    for (const char* account : {FRIEND, PHONE}) {
        LogIn(account);
        TovikAccount::Logout();
    }
    LogInAsGuest();
    TovikUserCenter::OpenUserCenter({});
    Run(1.5);
    for (const std::size_t remembered : {2u, 2u}) {
        Tap("accounts/accountTemplate(Clone)/removeButton");
        EXPECT_EQ(AccountService::Instance().GetLocalRecord().size(), remembered);
    }
}

TEST_F(PagesTest, TheAgreementIsAskedForUntilItIsAccepted) {
    TovikPrivacy::Initialize({"1001"});
    AgreementService& agreement = TovikPrivacy::Agreement();
    int answers = 0;
    const auto ask = [&] {
        agreement.OpenUI([&] { ++answers; });
        Run(0.5);
    };
    ask();
    Tap("declineButton");
    Tap("backButton");
    Tap("declineButton");
    EXPECT_EQ(answers, 0);
    Tap("disagreeButton");
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(agreement.IsAgreementAccepted());
    ask();
    Tap("agreeButton");
    EXPECT_EQ(answers, 2);
    EXPECT_TRUE(agreement.IsAgreementAccepted());
    EXPECT_FALSE(IsSeen("TovikAgreementView"));
}

TEST_F(PagesTest, OnlyTheWordsOfALinkOpenIt) {
    auto& canvas = SceneObject::Create("Canvas");
    canvas.AddComponent<engine::Canvas>();
    engine::Building building("Text");
    auto& text = building.Root().AddComponent<TovikLinkText>();
    text.text =
        "我已阅读并同意<a i=privacy>《隐私保护政策全文说明书》</a>和<a i=usage>《用户 协议》</a>";
    text.fontSize = 30;
    building.Finish(&canvas);
    engine::Rectangle::Of(text.Object())->sizeDelta = {400, 200};  // two lines high
    std::vector<std::string> opened;
    text.Set_TextLinkFuncCB([&](const std::string& link) { opened.push_back(link); });
    Run(0.1);
    const auto tapLetter = [&](int letter) {
        engine::Input::Tap(
            text.Rectangle().LocalToScreen(text.PlacesOf(letter, letter + 1).at(0).Center()));
        Run(0.1);
    };
    for (const int letter : {6, 7, 19, 20, 21, 27}) tapLetter(letter);
    EXPECT_THAT(opened, ElementsAre("privacy", "privacy", "usage", "usage"));
}

TEST_F(PagesTest, LongMessagesAreShortened) {
    std::string text;
    for (int i = 0; i < 301; ++i) text += "长";
    AccountUI::Current().Toast(text, ToastStyle::Fail);
    AccountUI::Current().Toast("short", ToastStyle::Normal);
    Run(0.1);
    EXPECT_EQ(Text("TSDKToast"), text.substr(0, 300 * 3) + "...");
    Run(2);
    EXPECT_FALSE(IsSeen("TSDKToast"));
}

TEST_F(PagesTest, WhatAGatewayAnswersIsNoMessageForPlayers) {
    for (const char* answer : {"", "<html>502 Bad Gateway</html>", R"({"error":502})"}) {
        AccountUI::Current().Toast(answer, ToastStyle::Fail);
        Run(0.1);
        EXPECT_EQ(Toast(), "服务暂时不可用，请稍后再试");
    }
}

TEST_F(PagesTest, ACodeThatTheServerSendsIsSeenOnTheScreen) {
    PhoneMessages phone;
    std::thread([&] { phone.SendCode("012345"); }).join();
    Run(0.5);
    EXPECT_EQ(Text("PhoneMessage/styles/message/words"), "你的验证码是 012345");
    Run(11);
    EXPECT_FALSE(IsSeen("PhoneMessage"));

    std::thread([&] { phone.SendLost("/home/me/account.json.broken"); }).join();
    Run(11);
    EXPECT_THAT(Text("contentLabel"), HasSubstr("/home/me/account.json.broken"));
}

TEST_F(PagesTest, TheOldestOfManyRememberedAccountsCanBeChosen) {
    for (int i = 0; i < 10; ++i) manager.Records.AddAccount(fmt::format("1380000000{}", i));
    OpenLogin();
    AccountUI::Current().OpenLogin({UILoginPageState::PwdLoginPage},
                                   TovikAccount::Manager().Logins);
    Run(0.5);
    EXPECT_EQ(Typed("phoneInputField"), "13800000009");
    Tap("recordButton");
    const auto center = [](const SceneObject& node) {
        return engine::Rectangle::Of(node)->ScreenRect().Center();
    };
    const engine::Vector2 finger = center(*SceneObject::FindActive("selectButton"));
    engine::Input::Down(finger);
    for (int i = 1; i <= 10; ++i) {
        engine::Input::Move(finger + engine::Vector2{0, 40.0f * static_cast<float>(i)});
        Run(0.05);
    }
    engine::Input::Up(finger + engine::Vector2{0, 400});
    Run(1);
    const engine::Vector2 oldest =
        center(*SceneObject::FindActive("scrollContent")->Children().back());
    EXPECT_GT(oldest.y, 20);  // it has scrolled into view
    engine::Input::Tap(oldest);
    Run(0.4);
    EXPECT_EQ(Typed("phoneInputField"), "13800000000");
    EXPECT_FALSE(IsSeen("recordScrollView"));
}

class OverseasPages : public PagesTest {
  protected:
    OverseasPages() : PagesTest(ServiceTarget::Overseas) {}
    static constexpr const char* ADDRESS = "player@example.com";
};

TEST_F(OverseasPages, AnAccountIsRegisteredAndRemembered) {
    OpenLogin();
    Tap("quendarLoginButton");
    Tap("registerButton");
    Type("emailInputField", "player");
    Tap("smsButton");
    EXPECT_EQ(Toast(), "这个邮箱好像不对");
    Type("emailInputField", "@example.com");
    Tap("smsButton");
    const std::string code = codes.back();
    Run(2);
    Type("pwdInputField", "1234567");
    Type("smsInputField", code);
    Tap("registerButton");
    EXPECT_EQ(Toast(), "密码至少要八位");
    Type("pwdInputField", "8");
    Tap("registerButton");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));

    TovikAccount::Logout();
    OpenLogin();
    Tap("quendarLoginButton");
    EXPECT_EQ(Typed("emailInputField"), ADDRESS);
    Tap("recordButton");
    Tap("removeButton");
    EXPECT_EQ(Typed("emailInputField"), "");
    EXPECT_FALSE(IsSeen("recordButton"));
    Type("emailInputField", ADDRESS);
    Type("pwdInputField", "12345678");
    Press("Return");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

TEST_F(OverseasPages, AForgottenPasswordIsSetAnew) {
    TovikAccount::API().RegisterAccount(ADDRESS, "forgotten", Code(ADDRESS), {});
    Run(0.1);
    OpenLogin();
    Tap("quendarLoginButton");
    Type("emailInputField", ADDRESS);
    Tap("retrieveButton");
    EXPECT_EQ(Typed("emailInputField"), ADDRESS);  // the address is already filled in
    Tap("retSmsButton");
    const std::string code = codes.back();
    Type("newPwdInputField", "remembered");
    Type("retSmsInputField", code);
    Tap("retrieveButton");
    EXPECT_TRUE(IsSeen("emailOrPhonePwdView"));
    Run(2);
    Type("pwdInputField", "remembered");
    Press("Return");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

TEST_F(OverseasPages, AGuestNeedsOneTap) {
    OpenLogin();
    Tap("guestLoginButton");
    EXPECT_THAT(Heard(), ElementsAre("ok 100001"));
}

TEST_F(OverseasPages, AdditionalInformationIsCompleteOrNotGiven) {
    std::string told;
    AdditionalInfoView::SetActions(
        [&](const std::string& gender, const std::string& date) { told += gender + " " + date; },
        [&] { told += " later"; });
    AdditionalInfoView::Open("FEMALE", "");
    Run(0.5);
    Tap("commitButton");
    EXPECT_EQ(told, "");
    Type("dateText", "2001-05-17");
    Tap("maleToggle");
    Tap("commitButton");
    Tap("nextTimeButton");
    EXPECT_EQ(told, "MALE 2001-05-17 later");
    AdditionalInfoView::Close();
}

TEST_F(PagesTest, WhoeverWantsAMissingPageHearsOfItEachTime) {
    SdkView<engine::Canvas> missing("TSDK/Missing", "Missing");
    int told = 0;
    for (int i = 0; i < 2; ++i) {
        missing.Open([](engine::Canvas&) {}, [&] { ++told; });
        missing.Open([](engine::Canvas&) {}, [&] { ++told; });
        Run(0.2);
    }
    EXPECT_EQ(told, 4);
}

TEST_F(PagesTest, AMatchStandsStillWhileThePlayerIsWarned) {
    bool& isInBattle = BattleManager::GetInstance().isInBattle;
    AccountUI::Current().Alert("提示", "还有十分钟", "好的", [] {});
    Run(0.5);
    EXPECT_EQ(PauseUtils::PauseCount(), 0);
    isInBattle = true;  // a match was about to start
    Run(0.1);
    EXPECT_EQ(PauseUtils::PauseCount(), 1);
    Tap("okButton");
    EXPECT_EQ(PauseUtils::PauseCount() + PauseUtils::RealtimePauseCount(), 0);
    isInBattle = false;
}

}  // namespace
