/*
 * Plays story matches with the whole client against a local server that runs on its own thread,
 * and checks that the results reach that server even if it is silent, gone or cut off for a while.
 * A test logs in through Online, lets StoryMatch begin a match, and has a simulated finger play it
 * to the end. Live waits at the pace of real time, which the server's thread needs, while Finish
 * runs frames without pausing. The server's log is the evidence: its callback fills a list of
 * lines under a mutex, and the tests search that list for the requests they expect.
 */
#include "client/online.h"

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <optional>
#include <thread>

#include "client/drive/finger_player.h"
#include "client/first_scene.h"
#include "client/services.h"
#include "client/story_match.h"
#include "core/app.h"
#include "engine/draw/screen.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/tasks/random.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "local_server/local_server.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "net/network_system.h"
#include "support/engine_test.h"

namespace {

// The whole client, beside a server on a thread of its own.
struct OnlineTest : EngineTest, engine::Owner {
    OnlineTest() {
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        engine::FinishWorkEveryFrame(true);
        engine::Random::Seed(1);
        engine::Screen::SetSize(540, 960);
        client::StartGame();
        client::BuildFirstScene();
    }

    // Whether it happened within that many seconds, at the pace of the real server.
    static bool Live(double seconds, const std::function<bool()>& happened) {
        // Each round sleeps 5 milliseconds and advances the game by the same 0.005 seconds, so 20
        // seconds take up to 4000 rounds. The condition is called before every step and once more
        // at the end, so it must bear being asked repeatedly.
        for (double time = 0; time < seconds && !happened(); time += 0.005) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            engine::Step(0.005);
        }
        return happened();
    }
    // As fast as the machine can. Whether the player won.
    static bool Finish() {
        const BattleManager& manager = BattleManager::GetInstance();
        FingerPlayer player(1);
        // The limit of 36000 frames is ten minutes of game time. It keeps a match that never ends
        // from hanging the test; the expectation after the loop then fails.
        for (int frame = 0; manager.isInBattle && frame < 60 * 600; ++frame) {
            player.Move(frame / 60.0);
            engine::Step(1 / 60.0);
        }
        EXPECT_FALSE(manager.isInBattle);
        return manager.Logic()->statisticsMgr.isHomeWin;
    }
    // Finds the first logged line that begins with the request's name, whether or not the server
    // accepted it, and returns an empty string if there is none. The result is a copy, because the
    // list may grow as soon as the lock is released.
    std::string Answered(const std::string& request) {
        const std::lock_guard lock(mutex_);
        for (const std::string& line : lines_)
            if (line.starts_with(request)) return line;
        return "";
    }

    // Unlike Answered, this ignores refused requests: a line counts only if it also ends with the
    // mark of success.
    int CountAccepted(const std::string& request) {
        const std::lock_guard lock(mutex_);
        return static_cast<int>(std::ranges::count_if(lines_, [&](const std::string& line) {
            return line.starts_with(request) && line.ends_with("-> Success");
        }));
    }

    // The callback keeps a pointer to the fixture and can run on the server's thread, hence the
    // lock. The servers are local variables of the tests, so they are gone before the fixture and
    // its list.
    server::LocalServer::Options Logged() {
        return {.log = [this](const std::string& line) {
            const std::lock_guard lock(mutex_);
            lines_.push_back(line);
        }};
    }

    Online online;

  private:
    std::mutex mutex_;
    std::vector<std::string> lines_;
};

TEST_F(OnlineTest, TheServerKnowsHowAMatchEnded) {
    server::LocalServer server(Logged());
    online.LogIn("http://" + server.Address());
    StoryMatch match;
    match.Play(1);
    ASSERT_TRUE(Live(20, [&] { return !Answered("StartLevelChallengeReq").empty(); }));
    EXPECT_EQ(App::Instance->openID, "local-player");
    EXPECT_EQ(BattleManager::GetInstance().myInfo.nickName, "羽球新人");
    const bool isWon = Finish();
    ASSERT_TRUE(Live(20, [&] { return !Answered("EndLevelChallengeReq").empty(); }));
    EXPECT_TRUE(Answered("EndLevelChallengeReq").ends_with("-> Success"));

    // 0 means that no snapshot has arrived yet, which is what the wait below looks for. Level 1
    // was played, so the best level is 2 after a win and stays 1 after a defeat.
    int bestLevel = 0;
    App::Instance->networkSystem->proto()->Player().EnterMainView(
        GetLife(), [&](const auto& snapshot) { bestLevel = snapshot.playerlv().bestlv(); });
    EXPECT_TRUE(Live(20, [&] { return bestLevel != 0; }));
    EXPECT_EQ(bestLevel, isWon ? 2 : 1);
}

TEST_F(OnlineTest, ASilentServerHearsOfTheMatchLater) {
    server::LocalServer server(Logged());
    server.Behave({.silent = true});
    online.LogIn("http://" + server.Address());
    StoryMatch match;
    match.Play(1);
    EXPECT_TRUE(Live(20, [&] { return match.HasBegun(); }));
    Finish();
    // The match has been played without any answer to its start, so nothing may be in the log up
    // to here.
    EXPECT_EQ(Answered("StartLevelChallengeReq"), "");
    server.Behave({});
    EXPECT_TRUE(Live(20, [&] { return !Answered("EndLevelChallengeReq").empty(); }));
}

TEST_F(OnlineTest, AResultSurvivesALostLinkAndCountsOnce) {
    server::LocalServer server(Logged());
    online.LogIn("http://" + server.Address());
    StoryMatch match;
    match.Play(1);
    ASSERT_TRUE(Live(20, [&] { return !Answered("StartLevelChallengeReq").empty(); }));
    ASSERT_TRUE(Live(20, [&] { return match.HasBegun(); }));
    server.Behave({.silent = true});
    server.CutLinks();
    Finish();
    // Twelve seconds of game time pass without sleeping. The result must still be waiting in the
    // client afterwards.
    for (int frame = 0; frame < 60 * 12; ++frame) engine::Step(1 / 60.0);
    EXPECT_EQ(Answered("EndLevelChallengeReq"), "");
    server.Behave({});
    // It may be refused at first: logins of lost links that the server reads late make it forget
    // the player.
    EXPECT_TRUE(Live(20, [&] { return CountAccepted("EndLevelChallengeReq") > 0; }));
    // The condition is never true, so this simply lets a second pass in which a repeated result
    // would show up in the log.
    Live(1, [] { return false; });
    EXPECT_EQ(CountAccepted("EndLevelChallengeReq"), 1);
}

TEST_F(OnlineTest, AResultThatWasNotHeardIsToldAfterTheNextStart) {
    // Plants a result as an earlier run would have left it. The key ends with the open id that the
    // local server gives to its player.
    engine::Preferences::SetText("levelResult.local-player", R"({"smash": 7})");
    server::LocalServer server(Logged());
    online.LogIn("http://" + server.Address());
    // No match is played here: the stored result must be sent without one.
    const StoryMatch match;
    EXPECT_TRUE(Live(20, [&] { return !Answered("EndLevelChallengeReq").empty(); }));
    // The stored text has a space after the colon and the logged one has not, so the result was
    // read and written anew on its way.
    EXPECT_NE(Answered("EndLevelChallengeReq").find(R"("smash":7)"), std::string::npos);
    // The stored result must disappear once it has been told, or it would be sent again later.
    EXPECT_TRUE(Live(20, [] { return !engine::Preferences::Has("levelResult.local-player"); }));
}

TEST_F(OnlineTest, ALoginThatFailsIsTriedAgain) {
    const auto port = [](const std::string& address) {
        return static_cast<unsigned short>(std::stoi(address.substr(address.find(':') + 1)));
    };
    // The first server only provides an address with a usable port. After the reset nobody answers
    // there, until a second server takes over the same port.
    std::optional<server::LocalServer> server(std::in_place);
    const std::string address = server->Address();
    server.reset();
    int failures = 0;
    online.onFail.Add(GetLife(), [&](const std::string&) { ++failures; });
    online.LogIn("http://" + address);
    // LogIn was called once, so a second failure proves that the client tries again by itself.
    ASSERT_TRUE(Live(20, [&] { return failures == 2; }));
    auto options = Logged();
    // The client keeps using the address it was given at first, so the new server must listen on
    // the same port.
    options.port = port(address);
    server.emplace(options);
    EXPECT_TRUE(Live(20, Online::IsLoggedIn));
}

TEST_F(OnlineTest, NobodyWaitsForAServerThatIsGone) {
    online.LogIn("http://127.0.0.1:1");
    StoryMatch match;
    match.Play(1);
    EXPECT_TRUE(Live(20, [&] { return match.HasBegun(); }));
    Finish();
}

}  // namespace
