// Tests the way from the start of the game through the login to the lobby, and logouts.
#include "client/start_up.h"

#include <gmock/gmock.h>

#include "assets/assets_manager.h"
#include "client/game_init_flow.h"
#include "client/init_steps.h"
#include "core/audio/audio_manager.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "core/settings/build_settings.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "data/email_data.h"
#include "data/match/match_request.h"
#include "data/player_helper.h"
#include "data/rewards/ad_data.h"
#include "data/user_datas.h"
#include "drive/first_login.h"
#include "engine/device/application.h"
#include "engine/files/preferences.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "game_test.h"
#include "login/game_service.h"
#include "login/login_helper.h"
#include "match/battle_manager.h"
#include "match/match_content.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/maps/map_loader.h"
#include "match_view/maps/map_loading_screen.h"
#include "match_view/scene/rv_game_scene.h"
#include "net/network_system.h"
#include "sdk/account/account_service.h"
#include "sdk/account/compliance/tovik_compliance.h"
#include "sdk/account/tovik_account.h"
#include "sdk/core/service_hosts.h"
#include "ui/account/account_pages.h"
#include "ui/lobby/stage/ui_rt_panel.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

using engine::Application;
using engine::SceneObject;

namespace {

// The start button on the entry screen. The tests take an active node of this name as the sign
// that the entry screen is shown.
constexpr const char* ENTRY = "startBtn";

// Runs the whole start of the game against the built-in server. The constructor only begins it;
// each test then moves it forward with NavigateTo, which taps as a new player would, or with
// WaitFor, which only lets frames pass.
class StartTest : public GameTest {
  protected:
    StartTest() {
        AccountPages::Install();
        // The package can contain the keys of external services.
        BuildSettings& build = BuildSettings::Current();
        // Set before UseServer, which must replace them: a test below checks that the events are
        // signed with the built-in server's key.
        build.analyticsKey = build.analyticsTestKey = {"external", "secret"};
        sdk::ServiceHosts& hosts = sdk::ServiceHosts::Current();
        hosts.accountAnalysisKey = hosts.accountAnalysisTestKey = {"external", "secret"};
        StartUp::UseServer(address, pages);
        // Must precede Begin, because without a network the start ends in an error message.
        Application::SetInternetReachability(engine::Reachability::LocalNetwork);
        start.Begin();
    }

    // Taps on the buttons that lead a new player to the lobby, until the condition is true.
    bool NavigateTo(const std::function<bool()>& condition) const {
        std::string last;
        int frames = 0;
        return WaitFor(
            [&] {
                if (condition()) return true;
                const std::string next = firstLogin.Next();
                frames = next == last ? frames + 1 : 0;
                last = next;
                if (!next.empty() && frames == 30) FirstLogin::Tap(next);
                if (frames == 60) frames = 0;
                return false;
            },
            80);  // seconds: an unreachable server is only reported after about a minute
    }
    bool NavigateTo(const char* node) const {
        return NavigateTo([node] { return SceneObject::FindActive(node) != nullptr; });
    }
    // Returns the play time that a minor has left, in seconds. 0: it is not being counted.
    static std::int64_t PlayTimeLeft() {
        const auto status = sdk::TovikCompliance::GetCurrentRealnameCer();
        return status ? status->RemainTime : 0;
    }
    // The lobby's page can be open while the loading screen still covers it, so both are checked.
    static bool IsInLobby() { return UIMain::IsOpen() && !UILoading::IsOpen(); }
    // Waits for a dialog and returns its text as "title: text".
    std::string DialogText() const {
        if (!WaitFor([] { return UIPopupTip::IsOpen(); })) return "";
        WaitFor(0.3);
        const SceneObject& view = Panels::Find(UIPopupTip::Info()).View()->Object();
        return view.Find("content/title")->Get<engine::Text>()->text + ": " +
               view.Find("content/contentInfo")->Get<engine::Text>()->text;
    }

    StartUp start;
    GameMatches matches;
    // Its list of buttons decides what NavigateTo taps. Tests change the list to prove that no
    // other dialog is in the way, or to take another way to log in.
    FirstLogin firstLogin;
};

TEST(GameServiceTest, MaintenanceIncludesItsFirstAndLastSecond) {
    const auto isMaintenance = [](std::int64_t start, std::int64_t time, std::int64_t end) {
        game_service::AccountLoginRspData player;
        player.maintenance_start_at = start;
        player.time = time;
        player.maintenance_end_at = end;
        return player.IsMaintenance();
    };
    EXPECT_TRUE(isMaintenance(100, 100, 200) && isMaintenance(100, 200, 200));
    // 201 is one second too late. In the second case, a player without maintenance has 0 at both
    // ends, and the current time lies after them.
    EXPECT_FALSE(isMaintenance(100, 201, 200) || isMaintenance(0, 5, 0));
    // With all three times at 0, the inclusive limits hold as well.
    EXPECT_TRUE(isMaintenance(0, 0, 0));
    EXPECT_EQ((GameSetting{.versionName = "1.4.0", .buildNum = 12, .runtimeNum = 3, .resNum = 7}
                   .VersionText()),
              "1.4.0_12.3.7");
}

TEST_F(EngineTest, ProgressBarFollowsTheWeightsOfTheStepsAndRestartsForEachPage) {
    SceneObject::Create("App").AddComponent<App>();
    std::vector<int> bar;
    UILoading::Progress.Use([&](float progress) { bar.push_back(static_cast<int>(progress)); });
    UILoading::SetTipsText.Use([](const std::string&) {});
    // The copies keep the names and weights of the real steps, but their work is replaced by a
    // wait of one frame. The bar then depends on the weights alone.
    std::vector<InitStep> steps(InitSteps.begin(), InitSteps.end());
    for (InitStep& step : steps)
        step.execute = []() -> engine::Task<> { co_await engine::NextFrame(); };
    GameInitFlow::Instance().Start(steps);
    // Three frames are too few for all steps, so the run is cancelled in the middle.
    for (int frame = 0; frame < 3; ++frame) engine::Step(0.1);
    GameInitFlow::Instance().Cancel();
    // The bar starts again after a cancelled run, and after one that has ended.
    for (int run = 0; run < 2; ++run) {
        bar.clear();
        GameInitFlow::Instance().Start(steps);
        for (int frame = 0; frame < 6; ++frame) engine::Step(0.1);
        // The conversion to int drops fractions. The bar climbs from 12 to 100, falls back to 8
        // for the next page and later to 7. The rise from 37 to 75 is about three times as large
        // as its neighbours, which shows a step with more weight.
        EXPECT_THAT(bar, testing::ElementsAre(12, 25, 37, 75, 87, 100, 8, 100, 7, 100, 99));
        EXPECT_FALSE(GameInitFlow::Instance().IsRunning());
    }
}

// Follows one player through several logins: the first leads through the choice of the sex and a
// story into a match, the later ones end in the lobby. The order matters, as each part starts from
// the state that the previous one has left.
TEST_F(StartTest, FirstLoginStartsAMatchAndLaterLoginsOpenTheLobby) {
    EXPECT_FALSE(App::Instance->isEndShowSplash);
    ASSERT_TRUE(NavigateTo(ENTRY));
    EXPECT_TRUE(App::Instance->isEndShowSplash);
    // The player has not agreed to anything before the first tap on the entry screen. Later in the
    // login, the agreement and the account must both be there.
    EXPECT_FALSE(LoginHelper::IsAgreeProtocol());
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    EXPECT_TRUE(LoginHelper::IsAgreeProtocol() && LoginHelper::IsLoginState());
    EXPECT_FALSE(UIBottomMenu::IsOpen() || UILoading::IsOpen());
    Tap<UISelectSex>("BtnMaskBoyBody");
    ASSERT_TRUE(NavigateTo([] { return UIBottomMenu::IsOpen(); }));
    EXPECT_TRUE(UIRTPanel::GetInstance()->IsDressed());
    const auto* const character =
        UIRTPanel::GetInstance()->RotationActor()->GetInChildren<BoneCtrl>();
    for (const ActorPart part : {ActorPart::Hair, ActorPart::Cloth, ActorPart::Racket})
        EXPECT_TRUE(character->GetPart(part)) << static_cast<int>(part);
    // During the first story, the background shows the player's own hall.
    EXPECT_TRUE(NavigateTo("HomeScene_Male(Clone)"));
    // The hall is visible before the match begins, so this also proves that the story comes first.
    EXPECT_FALSE(BattleManager::GetInstance().isInBattle);
    ASSERT_TRUE(NavigateTo([] { return BattleManager::GetInstance().isInBattle; }));
    // Tapping on the boy stores 1 as the player's sex.
    EXPECT_EQ(player.userData->sexType, 1);
    EXPECT_FALSE(UISelectSex::IsOpen());
    // The match starts with a story, in which the opponent speaks. The banner "Replay" only appears
    // after it.
    ASSERT_TRUE(WaitFor([] { return UIStory::IsOpen(); }));
    WaitFor(0.5);
    EXPECT_FALSE(SceneObject::FindActive("Replay"));
    EXPECT_TRUE(NavigateTo("Replay") && !UIStory::IsOpen());

    MapLoadingScreen::Current().OpenLoading();  // the logout must also close a loading screen
    // Leaves only the game server. The account stays logged in, which is why the two buttons below
    // are enough to return.
    LoginHelper::LogoutGameServer();
    WaitFor(1.0);
    EXPECT_FALSE(BattleManager::GetInstance().isInBattle || UILoading::IsOpen());
    // The logout came during a match, so its place must be neither shown nor still loading.
    const SceneResCache& maps = RVGameScene::GetInstance()->GetMapLoader()->Cache();
    EXPECT_FALSE(maps.CurScene() || maps.IsLoading());
    // Only these two buttons are tapped: no other dialog may open before the lobby.
    firstLogin.buttons = {"UIAnnounceDetail(Clone)/content/cancle", ENTRY};
    EXPECT_TRUE(NavigateTo(IsInLobby));
    // The player's volume applies to the music, also after another login.
    const SceneObject* const music = SceneObject::FindActive("music");
    ASSERT_TRUE(music);
    EXPECT_EQ(music->Get<engine::AudioSource>()->outputGroup,
              App::Instance->audioManager->musGroup);

    // If the player presses the start button before the announcement appears, the game starts
    // without showing it.
    LoginHelper::LogoutGameServer();
    ASSERT_TRUE(WaitFor([] { return SceneObject::FindActive(ENTRY) != nullptr; }));
    // Taps directly instead of through NavigateTo, which waits 30 frames before a tap and would
    // close the announcement if it came first.
    FirstLogin::Tap(ENTRY);
    bool hasAnnouncement = false;
    EXPECT_TRUE(WaitFor([&] {
        // Remembers the announcement over all frames, because it could open and close again before
        // the lobby is reached.
        hasAnnouncement = hasAnnouncement || UIAnnounceDetail::IsOpen();
        return IsInLobby();
    }));
    EXPECT_FALSE(hasAnnouncement);

    // The same applies if the player starts a match, which closes the lobby's page.
    LoginHelper::OpenAnnouncement();
    // The announcement has been requested but is still on its way when the page closes, so it must
    // be dropped on arrival.
    UIBottomMenu::CloseSelfAndCurTab();
    WaitFor(1.0);
    EXPECT_FALSE(UIAnnounceDetail::IsOpen());

    const std::string events = engine::ReadFile(eventsFile).value;
    for (const char* event : {"initialize_db_sdk", "page_show"})
        EXPECT_THAT(events, testing::HasSubstr(event)) << "signed with the built-in server's key";
}

// Each case makes one response of the server invalid. Once the message has appeared, the response
// is restored, so that the retry succeeds.
TEST_F(StartTest, EachLoginErrorShowsAMessageAndAllowsARetry) {
    // The valid answers are kept so that they can be restored after each case.
    const std::string login = *engine::ReadFile(serverFiles + "/http/quendar/login.json");
    const std::string status = *engine::ReadFile(serverFiles + "/http/game/server_status.json");
    const std::string noServer = "网络问题: 暂时连接不上服务器，请稍后再试";
    const std::string noLogin = "网络问题: 服务器登录失败";
    struct Case {
        const char* address;
        std::string answer, expectedText;
    };
    // The first two cases are no JSON and JSON without data, which must give the same message. The
    // last one puts an address that refuses connections in front of the real one, so the login
    // succeeds but the connection to the game server fails.
    const Case cases[] = {
        {"game/server_status", "no JSON", noServer},
        {"game/server_status", R"({"Code": 0})", noServer},
        {"game/server_status", R"({"Data": {"status": true, "version": "2.0", "url": ""}})",
         "提示: 检测到最新版本v2.0，需要更新后才可进入游戏"},
        {"quendar/login", "{}", noLogin},
        {"quendar/login", R"({"Data": {"openid": "me", "auth_token": "", "fastway": "x"}})",
         noLogin},
        {"quendar/login", std::string(login).replace(login.find("ws://"), 5, "ws://127.0.0.1:1/"),
         "网络问题: 服务器断开连接"},
    };
    for (const auto& [address, answer, expectedText] : cases) {
        SCOPED_TRACE(answer);
        // The entry screen must be reached before the answer is spoilt, as the fault belongs to
        // the login that follows.
        ASSERT_TRUE(NavigateTo(ENTRY));
        SetHttpResponse(address, answer);
        ASSERT_TRUE(NavigateTo([] { return UIPopupTip::IsOpen(); }));
        EXPECT_EQ(DialogText(), expectedText);
        // Confirming leads back to the entry screen, where the next attempt begins.
        Tap<UIPopupTip>("confirm");
        EXPECT_TRUE(WaitFor([] { return SceneObject::FindActive(ENTRY) != nullptr; }));
        EXPECT_FALSE(UILoading::IsOpen());
        // Both answers are restored, whichever was changed. The cases for the login depend on
        // this, since the server's status is asked for before it.
        SetHttpResponse("quendar/login", login);
        SetHttpResponse("game/server_status", status);
    }
    EXPECT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
}

TEST_F(StartTest, WebPagesThatCannotBeOpenedAreReported) {
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    // Both settings get a text that no browser can open, one for each of the two functions below.
    BuildSettings::Current().filingPage = sdk::ServiceHosts::Current().help = "no address";
    for (void (*const open)() : {LoginHelper::OpenBeiAn, LoginHelper::OpenCustomerUI}) {
        open();
        ASSERT_TRUE(WaitFor([] { return UITips::IsOpen(); }));
        EXPECT_EQ(Node<UITips>("tip").Get<engine::Text>()->text, "打不开网页，请检查浏览器");
        // Closed so that the next pass waits for a message of its own.
        UITips::Close();
    }
}

// A status of false without a new version means that the server is closed. The player sees a short
// message and stays at the entry screen instead of getting a dialog.
TEST_F(StartTest, ClosedServerKeepsThePlayerAtTheEntryScreen) {
    const std::string status = *engine::ReadFile(serverFiles + "/http/game/server_status.json");
    SetHttpResponse("game/server_status",
                    R"({"Data": {"status": false, "version": " ", "url": ""}})");
    ASSERT_TRUE(NavigateTo([] { return UITips::IsOpen(); }));
    const SceneObject& view = Panels::Find(UITips::Info()).View()->Object();
    EXPECT_EQ(view.GetInChildren<engine::Text>()->text, "服务器维护中，请稍后再来");
    EXPECT_TRUE(SceneObject::FindActive(ENTRY) && !UILoading::IsOpen());
    SetHttpResponse("game/server_status", status);
    EXPECT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
}

TEST_F(StartTest, LoadingScreenExplainsTheWaitForASlowServer) {
    ASSERT_TRUE(NavigateTo(ENTRY));
    // Silenced only now, since the entry screen itself needs answers from the server.
    server.SimulateFaults({.silent = true});
    const auto isExplained = [] {
        const UIView* const view =
            UILoading::IsOpen() ? Panels::Find(UILoading::Info()).View() : nullptr;
        // The wait belongs to the step at index 2, which connects to the game server, and the
        // screen must show the text this step has for a late answer.
        return view &&
               view->Object().Find("tips")->Get<engine::Text>()->text == InitSteps[2].lateText;
    };
    EXPECT_TRUE(NavigateTo(isExplained));
    server.SimulateFaults({});
    // The login must go on by itself as soon as the server answers again.
    EXPECT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));

    // While the player's real name is being verified, the game shows a message instead of the
    // lobby.
    EXPECT_EQ(server.RunCommand("certify 100001 waiting"), "");
    LoginHelper::Logout();
    ASSERT_TRUE(NavigateTo([] { return UITips::IsOpen(); }));
    const SceneObject& view = Panels::Find(UITips::Info()).View()->Object();
    EXPECT_EQ(view.GetInChildren<engine::Text>()->text, "实名认证审核中，请稍后再试");
}

// The player sees an alert with the allowed hours, and can log out of the account.
TEST_F(StartTest, MinorWithoutPlayTimeStaysAtTheEntryScreen) {
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    // The account is registered as that of a minor with 0 seconds left to play.
    EXPECT_EQ(server.RunCommand("certify 100001 0"), "");
    LoginHelper::Logout();
    ASSERT_TRUE(NavigateTo("AlertView"));
    // The refusal comes from the game, not from the account service: the player is still logged in
    // to the account and therefore gets a button to leave it.
    EXPECT_TRUE(SceneObject::FindActive("btnLogout") && LoginHelper::IsLoginState());
    FirstLogin::Tap("AlertView/content/buttons/okButton");
    WaitFor(1.0);
    EXPECT_TRUE(SceneObject::FindActive(ENTRY) && !SceneObject::FindActive("AlertView"));
    FirstLogin::Tap("btnLogout");
    EXPECT_TRUE(WaitFor([] { return !LoginHelper::IsLoginState(); }));
    EXPECT_FALSE(SceneObject::FindActive("btnLogout"));
    EXPECT_EQ(server.RunCommand("certify 100001 adult"), "");
    // Once the account belongs to an adult, the same way leads into the game.
    EXPECT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
}

// Visits the entry screen in four ways: after a login that was stopped, with a closed server, with
// the user center open, and after leaving the game. On each visit, time passes on both sides and
// none of it may be charged.
TEST_F(StartTest, MinorsLoseNoPlayTimeOnTheEntryScreen) {
    const std::string status = *engine::ReadFile(serverFiles + "/http/game/server_status.json");
    const auto isInGame = [] { return UISelectSex::IsOpen(); };
    const auto waitOnEntryScreen = [this] {
        EXPECT_EQ(PlayTimeLeft(), 0);
        // On a busy machine, the server might notice only after the next step that the player has
        // left the game.
        server.DropWebSockets();
        server.WaitUntilIdle();
        // Lets 200 seconds pass on the server. The connection must have ended before, or the
        // server would rightly count them as played.
        server.RunCommand("pass 200");
        Run(125);  // longer than the interval between two requests for the player's status
        EXPECT_EQ(PlayTimeLeft(), 0);
    };
    ASSERT_TRUE(NavigateTo(isInGame));
    EXPECT_EQ(server.RunCommand("certify 100001 waiting"), "");
    LoginHelper::LogoutGameServer();
    ASSERT_TRUE(NavigateTo([] { return UITips::IsOpen(); }));
    // The minor now has ten minutes, enough to notice if one of the visits below were charged.
    EXPECT_EQ(server.RunCommand("certify 100001 600"), "");
    waitOnEntryScreen();

    SetHttpResponse("game/server_status",
                    R"({"Data": {"status": false, "version": " ", "url": ""}})");
    ASSERT_TRUE(NavigateTo([] { return UITips::IsOpen(); }));
    waitOnEntryScreen();
    SetHttpResponse("game/server_status", status);
    UIAnnounceDetail::Close();

    FirstLogin::Tap("btnUserCenter");
    ASSERT_TRUE(WaitFor([] { return SceneObject::FindActive("TovikUserCenter") != nullptr; }));
    waitOnEntryScreen();
    sdk::AccountUI::Current().CloseUserCenter();

    ASSERT_TRUE(NavigateTo(isInGame));
    // Three visits of 200 seconds lie behind the player. Had they been charged, nothing would be
    // left of the 600, while the limit of 550 allows for the seconds that the login takes.
    EXPECT_GT(PlayTimeLeft(), 550);
    LoginHelper::LogoutGameServer();
    waitOnEntryScreen();
    ASSERT_TRUE(NavigateTo(isInGame));
    // Another visit of 200 seconds would have left less than 400, so more than 500 shows that it
    // was free.
    EXPECT_GT(PlayTimeLeft(), 500);
}

// The player switches to a saved account in the user center.
TEST_F(StartTest, SwitchingAccountsEntersTheGameWithTheOtherAccount) {
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    // Gives an empty string while nobody is logged in, so the waits below can tell a logout from a
    // change of the account.
    const auto current = [] {
        const auto& profile = sdk::AccountService::Instance().Manager.CurrentUserProfile();
        return profile ? profile->ID : "";
    };
    const std::string first = current();
    LoginHelper::Logout();
    // Logging in as a guest creates a second account. The first one is then offered in the user
    // center as a saved account.
    sdk::TovikAccount::API().Login(sdk::ApiLoginWithGuest(), {});
    // Checks for an empty id as well, because it also differs from the first account while the
    // login is still running.
    ASSERT_TRUE(WaitFor([&] { return !current().empty() && current() != first; }));
    LoginHelper::OpenUserCenter();
    constexpr const char* OTHER = "accounts/accountTemplate(Clone)/actionButton";
    ASSERT_TRUE(WaitFor([] { return SceneObject::FindActive(OTHER) != nullptr; }));
    WaitFor(0.5);
    FirstLogin::Tap(OTHER);
    ASSERT_TRUE(WaitFor([&] { return current() == first; }));
    EXPECT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    // Entering the game must not change the account again.
    EXPECT_EQ(current(), first);
}

TEST_F(StartTest, WhiteListedClientsGetTheirOwnSetting) {
    std::string setting = *engine::ReadFile(serverFiles + "/http/game_setting.json");
    // Changes the first place where the old text stands. The text must occur: otherwise
    // std::string::replace throws, so a changed setting file is noticed.
    const auto replace = [&](std::string_view old, const char* now) {
        setting.replace(setting.find(old), old.size(), now);
    };
    replace(R"("whiteList": [])", R"("whiteList": ["10.0.0.7", "10.0.0.8"])");
    const auto version = [this](const char* ip) {
        App::Instance->ip = ip;
        std::string name;
        // The coroutine uses variables of this function through references, and the captures live
        // in the lambda itself. Both must exist until the answer has arrived, so the function
        // waits before it returns.
        const auto fetch = [&]() -> engine::Task<> {
            const auto request = game_service::FetchGameSetting(address + "/game_setting.json");
            const auto setting = co_await request;
            // An error is stored in the same variable, so that the wait also ends after a failure
            // and the comparison shows the reason.
            name = setting ? setting->versionName : setting.error;
        };
        engine::Detach(fetch, "the setting");
        WaitFor([&] { return !name.empty(); });
        return name;
    };
    SetHttpResponse("game_setting", setting);
    EXPECT_EQ(version("10.0.0.8"), "1.0.0");  // the white list is not enabled yet
    replace(R"("openWhiteList": false)", R"("openWhiteList": true)");
    SetHttpResponse("game_setting", setting);
    // The same address gets another version as soon as the list is enabled, while an address that
    // is not on the list keeps the normal one.
    EXPECT_EQ(version("10.0.0.8"), "1.1.0");
    EXPECT_EQ(version("10.0.0.9"), "1.0.0");
}

// The setting is needed before the entry screen can appear, so a broken one stops the start with a
// dialog. Confirming it must send the request again, not merely close the dialog.
TEST_F(StartTest, MissingSettingCanBeFetchedAgain) {
    const std::string setting = *engine::ReadFile(serverFiles + "/http/game_setting.json");
    SetHttpResponse("game_setting", "<html>");
    EXPECT_EQ(DialogText(), "网络问题: 暂时连接不上服务器，请稍后再试");
    SetHttpResponse("game_setting", setting);
    Tap<UIPopupTip>("confirm");
    EXPECT_TRUE(NavigateTo(ENTRY));
}

// Without the first page, no dialog could be shown either, so the game ends and the error names
// the file it could not load.
TEST_F(StartTest, GameQuitsIfTheEntryScreenCannotBeLoaded) {
    AssetsManager::Init();  // a package without any files
    EXPECT_TRUE(WaitFor(Application::IsQuitting));
    EXPECT_THAT(start.error, testing::HasSubstr("uiappentry.prefab"));
}

// Uses GameTest because the fixture above would begin the start with a network. Checking after 25
// seconds and once more a second later pins down the moment of the message.
TEST_F(GameTest, MissingNetworkIsReportedAfter25Seconds) {
    AccountPages::Install();
    StartUp::UseServer(address, pages);
    Application::SetInternetReachability(engine::Reachability::None);
    StartUp start;
    start.Begin();
    Run(25);
    EXPECT_FALSE(UIPopupTip::IsOpen());
    Run(1);
    EXPECT_TRUE(UIPopupTip::IsOpen());
    Application::SetInternetReachability(engine::Reachability::Carrier);
    Tap<UIPopupTip>("confirm");
    EXPECT_TRUE(WaitFor([] { return SceneObject::FindActive(ENTRY) != nullptr; }));
}

// The address of the built-in server contains a secret key. Other users of the machine can see
// which addresses a browser opens, and may be able to read the log.
TEST_F(GameTest, WebPagesAndLogsDoNotContainTheServersKey) {
    StartUp::UseServer(address, pages);
    EXPECT_EQ(BuildSettings::Current().agreements, pages);
    EXPECT_EQ(sdk::ServiceHosts::Current().help, pages);
    std::string logged;
    const engine::Subscription subscription =
        engine::Log::Listen([&](const engine::LogLine& line) { logged = line.text; });
    engine::Log::Info("", "{}", address);
    // The logged text must be the public address of the pages, although the address with the key
    // was passed in.
    EXPECT_EQ(logged, pages);

    std::map<std::string, int> statuses;
    // Through the public address, the page for the player is found, while the setting gives 404:
    // it is served only at the address with the key.
    for (const char* target : {"/quendar/teenager.html", "/game_setting.json"})
        engine::SendHttp({.url = pages + target}, GetLife(),
                         [&, target](const auto& response) { statuses[target] = response.status; });
    EXPECT_TRUE(WaitFor([&] { return statuses.size() == 2; }));
    EXPECT_EQ(statuses["/quendar/teenager.html"], 200);
    EXPECT_EQ(statuses["/game_setting.json"], 404);
}

// The built-in server has another port at each start.
TEST_F(StartTest, SavedSettingsDoNotContainTheServersAddress) {
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    // Writes the settings at once, so that the file holds everything the login has stored.
    engine::Preferences::Save();
    EXPECT_THAT(*engine::ReadFile(folder + "/player/preferences.json"),
                testing::Not(testing::HasSubstr(server.Host())));
}

// Checks several ways in which a message can meet a match: it is still loading when the match
// starts, it is open already, it becomes outdated during the match, or it is still true at the
// end.
TEST_F(StartTest, ConnectionMessagesWaitUntilTheMatchIsOver) {
    BattleManager& battles = BattleManager::GetInstance();
    // Nine points are needed to win, so the match does not end by itself during the waits.
    const auto startMatch = [&battles] {
        battles.myInfo = battles.rivalInfo = MakePlayer(1);
        ASSERT_TRUE(battles.PreloadGame({.victoryScore = 9}));
        battles.StartGame();
    };
    const auto requestMails = [this] {
        // Only the request for the mails stays unanswered, so the connection itself stays intact.
        server.SimulateFaults({.silent = true, .request = "MailListReq"});
        player.emailData->GetEmailList();
    };
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    Dispatch(EventsDef::ON_NET_ERROR, "服务器断开连接");
    startMatch();  // the message is still loading
    WaitFor(0.5);
    EXPECT_FALSE(UIPopupTip::IsOpen());
    battles.OnGameFinish();
    WaitFor(0.5);

    Dispatch(EventsDef::ON_NET_ERROR, "服务器断开连接");
    // The same message as before, but without a match it appears at once. It is still open when
    // the next match starts, which must hide it.
    EXPECT_EQ(DialogText(), "网络问题: 服务器断开连接");
    // During maintenance, the game shows the latest announcement after each login to the server.
    App::Instance->isMaintenance = true;
    player.userData->LatestBulletin();  // the response arrives during the match
    startMatch();
    WaitFor(3.0);
    EXPECT_FALSE(UIPopupTip::IsOpen() || UIAnnounceDetail::IsOpen());
    server.DropWebSockets();
    // Leaves the client time to connect again while the match is running.
    WaitFor(5.0);
    // Removes what the lost connection has logged, so that the check below covers only the time
    // after the match.
    loggedProblems.clear();
    battles.OnGameFinish();
    WaitFor(0.5);
    EXPECT_FALSE(UIPopupTip::IsOpen()) << "the game has reconnected during the match";
    EXPECT_TRUE(UIAnnounceDetail::IsOpen());
    EXPECT_THAT(loggedProblems,
                testing::Each(testing::Not(testing::HasSubstr("LatestBulletinReq"))))
        << "the game must request the announcement once, not once for each reconnection";
    App::Instance->isMaintenance = false;

    requestMails();
    ASSERT_TRUE(WaitFor([] { return UINetReqMask::IsOpen(); }));
    startMatch();
    WaitFor(0.5);
    // The page that blocks input during a request must not cover the match.
    EXPECT_FALSE(UINetReqMask::IsOpen());
    // Marks the login as failed. Unlike the lost connection before, this problem still exists when
    // the match is over, so its message must then be shown.
    App::Instance->networkSystem->UpdateProtoLoginStatus(App::Instance->sid, false);
    Dispatch(EventsDef::ON_NET_ERROR, "服务器登录失败");
    WaitFor(0.5);
    EXPECT_FALSE(UIPopupTip::IsOpen());
    battles.OnGameFinish();
    EXPECT_EQ(DialogText(), "网络问题: 服务器登录失败");
}

TEST_F(StartTest, BanQuitsTheGameAndLoginOnAnotherDeviceLogsOut) {
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    // The dialogs below must react even while the game ignores other input.
    const engine::Subscription block = InputUtils::Block();
    // Together with the user center and the ad below, this puts everything on the screen that
    // could cover a dialog: the page that waits for an answer, a page of the account service and a
    // video.
    server.SimulateFaults({.silent = true, .request = "MailListReq"});
    player.emailData->GetEmailList();
    ASSERT_TRUE(WaitFor([] { return UINetReqMask::IsOpen(); }));
    LoginHelper::OpenUserCenter();
    engine::Application::SetInternetReachability(engine::Reachability::LocalNetwork);
    player.adData->CreateAd(AdType::Repeated);
    WaitFor(0.2);
    player.adData->WatchAd(AdType::Repeated, [](const std::string&) {});
    constexpr const char* Covers[] = {"TovikUserCenter", "RewardedVideo"};
    for (const char* cover : Covers)
        ASSERT_TRUE(WaitFor([cover] { return SceneObject::FindActive(cover) != nullptr; }));
    EXPECT_EQ(server.Notify("NotifyClose", R"({"closeType": "KICK"})"), "");
    EXPECT_EQ(DialogText(), "提示: 其他设备登录");
    // The dialog about the other device must remove the covers, or the player could not reach its
    // button.
    for (const char* cover : Covers) EXPECT_EQ(SceneObject::FindActive(cover), nullptr) << cover;
    WaitFor(1.0);
    EXPECT_FALSE(UINetReqMask::IsOpen());
    Tap<UIPopupTip>("confirm");
    ASSERT_TRUE(WaitFor([] { return SceneObject::FindActive(ENTRY) != nullptr; }));
    // The player is logged out of the account too, so the old device does not return to the game
    // by itself.
    EXPECT_FALSE(LoginHelper::IsLoginState());
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    EXPECT_EQ(server.Notify("NotifyClose", R"({"closeType": "BAN"})"), "");
    EXPECT_EQ(DialogText(), "账号封禁: 您的账号已被封禁");
    Tap<UIPopupTip>("confirm");
    // A ban ends the game only after the player has confirmed the message.
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(StartTest, LoadingContinuesOnceThePlayersDataIsComplete) {
    std::vector<std::int64_t> registerTimes;
    // Listens to the texts of the loading screen, which change as its steps begin. The first one
    // after the player has entered marks the moment at which the next step starts, and by then the
    // time of his registration must be known. 0 would mean that his data had not arrived.
    const engine::Subscription listening = Panels::Called().Add([&](const std::string& call) {
        if (call == "UILoading::SetTipsText" && player.userData->hasEnterView)
            registerTimes.push_back(player.userData->registerTime);
    });
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    ASSERT_FALSE(registerTimes.empty());
    EXPECT_NE(registerTimes.front(), 0) << "the next step has started too early";
}

// Fixture for logouts at certain moments, such as within a handler of an event, or during a step of
// the loading screen.
class LogoutTest : public StartTest {
  protected:
    void Logout() {
        hasLoggedOut = true;
        LoginHelper::Logout();
    }
    // Makes a condition for NavigateTo that registers Logout as a handler when it is checked. The
    // logout then happens within the handling of the event, and the condition becomes true at a
    // later check. The event is copied, as the condition outlives the call.
    template <class Event>
    std::function<bool()> When(const Event& event) {
        return [this, event] {
            if (!hasLoggedOut) Events().RegisterWithoutArguments(event, this, &LogoutTest::Logout);
            return hasLoggedOut;
        };
    }
    // Recognizes a step by the text on the loading screen. The condition keeps a reference to the
    // step, so it must be given one that lasts, such as an element of InitSteps.
    static std::function<bool()> During(const InitStep& step) {
        return [&step] {
            const UIView* const view =
                UILoading::IsOpen() ? Panels::Find(UILoading::Info()).View() : nullptr;
            return view && view->Object().Find("tips")->Get<engine::Text>()->text == step.stepName;
        };
    }

    bool hasLoggedOut = false;
};

TEST_F(LogoutTest, LogoutButtonReturnsToTheEntryScreen) {
    ASSERT_TRUE(NavigateTo([] { return UIStory::IsOpen(); }));
    // The story of the first login would lie over the page with the button.
    UIStory::Close();
    UIPlayerInfo::Open();
    ASSERT_TRUE(WaitFor([] { return UIPlayerInfo::IsOpen(); }));
    WaitFor(0.5);  // waits until the panel's opening animation has ended
    Tap<UIPlayerInfo>("BtnLogout");
    ASSERT_TRUE(WaitFor([] { return UIPopupTip::IsOpen(); }));
    Tap<UIPopupTip>("confirm");
    EXPECT_TRUE(WaitFor([] { return SceneObject::FindActive(ENTRY) != nullptr; }));
    EXPECT_FALSE(LoginHelper::IsLoginState());
}

TEST_F(LogoutTest, LogoutAtAnyTimeLeavesNoDataOfThePlayer) {
    const auto isSeen = [](const char* node) {
        return [node] { return SceneObject::FindActive(node) != nullptr; };
    };
    // The moments follow the way of a new player from the login to the match. Some are states that
    // NavigateTo can see, after which the test logs out itself; those made by When log out within
    // the event.
    const std::pair<const char*, std::function<bool()>> moments[] = {
        {"the account service's pages", isSeen("wechatLoginButton")},
        {"the server's status", [] { return LoginHelper::IsLoginState(); }},
        {"the account's event", When(EventsDef::ON_ACCOUNT_LOGIN)},
        {"the open id", During(InitSteps[0])},
        {"the game server", During(InitSteps[2])},
        {"the movements", During(InitSteps[3])},
        {"the scene", During(InitSteps[4])},
        {"the choice", [] { return UISelectSex::IsOpen(); }},
        {"the question", [] { return UISelectConfirm::IsOpen(); }},
        {"the chosen sex", When(EventsDef::PLAYER_SEX_UPDATE)},
        {"the home's event", When(EventsDef::UIMAIN_OPEN)},
        {"the story", [] { return UIStory::IsOpen(); }},
        {"the opponent", [] { return UIMatchGameLevel::IsOpen(); }},
        {"the place of the match", When(EventsDef::ON_MAP_LOAD_FINISH)},
        {"the start of the match", When(EventsDef::ON_GAME_START)},
        {"the match", [] { return BattleManager::GetInstance().isInBattle; }},
    };
    for (const auto& [moment, condition] : moments) {
        SCOPED_TRACE(moment);
        // Without a delay, a step could end in the frame in which it begins. The step for the open
        // id waits for a single response, and frames take longer on a busy machine.
        server.SimulateFaults({.delay = moment == std::string_view("the open id") ? 400 : 50});
        // Must be reset before NavigateTo, or the conditions made by When would be true at once
        // without registering anything.
        hasLoggedOut = false;
        ASSERT_TRUE(NavigateTo(condition));
        // The conditions made by When have already logged out, and a second logout would hide
        // whether the first was complete.
        if (!hasLoggedOut) Logout();
        ASSERT_TRUE(WaitFor(isSeen(ENTRY)));
        // Gives late answers to old requests a second to arrive. They must not bring back any data
        // of the player.
        WaitFor(1.0);
        const App& app = *App::Instance;
        // The joined text is empty only if all four parts are.
        EXPECT_EQ(app.openID + app.loginToken + app.token + app.accountCode, "");
        EXPECT_EQ(player.userData->pid, 0);
        EXPECT_FALSE(LoginHelper::IsLoginState() || GameInitFlow::Instance().IsRunning());
        EXPECT_FALSE(BattleManager::GetInstance().isInBattle || MatchRequest::IsPending());
        EXPECT_FALSE(UILoading::IsOpen() || UIMain::IsOpen() || UISelectSex::IsOpen());
        // No pause and no block of the input may be left over, since nothing would release it
        // after the logout.
        EXPECT_EQ(PauseUtils::PauseCount() + InputUtils::InputBlock(), 0);
        EXPECT_EQ(engine::Clock::TimeScale(), 1);
    }
    // After all these logouts, another way to log in must still lead into a match. This shows that
    // the checks above did not pass merely because the game had stopped working.
    std::ranges::replace(firstLogin.buttons, "wechatLoginButton", "qqLoginButton");
    ASSERT_TRUE(NavigateTo([] { return UISelectSex::IsOpen(); }));
    EXPECT_TRUE(NavigateTo([] { return BattleManager::GetInstance().isInBattle; }));
    EXPECT_NE(player.userData->pid, 0);
}

}  // namespace
