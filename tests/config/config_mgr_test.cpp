/*
 * Checks how ConfigMgr loads the game's tables, keeps the swipe setting and picks robots for a
 * rank score. The fixture can replace the loader with one that stores each request, so a test can
 * answer the files late, in a chosen order or with an error, and then look at configInited, error
 * and its event counters. Without that step the files are read within Init().
 */
#include "config/config_mgr.h"

#include <gmock/gmock.h>

#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/robot.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "support/engine_test.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct ConfigMgrTest : EngineTest {
    ConfigMgr& config = ConfigMgr::GetInstance();

    // A file that ConfigMgr has requested. The test calls `done` or `failed` to end the request.
    struct Request {
        std::string path;
        ConfigMgr::TextDone done;
        ConfigMgr::Failed failed;
    };
    std::vector<Request> requests;
    void DelayRequests() {
        // Answers nothing itself, so Init() returns with its requests still open.
        config.loadText = [this](const std::string& path, ConfigMgr::TextDone done,
                                 ConfigMgr::Failed failed) {
            requests.push_back({path, std::move(done), std::move(failed)});
        };
    }
    int finished = 0;
    // onFinish comes before configInited is set, so a handler must not expect the flag to be true.
    engine::Subscription counting = config.onFinish.Add([this] {
        EXPECT_FALSE(config.configInited);
        ++finished;
    });
};

std::vector<std::uint64_t> Ids(const std::vector<const Configs::Robot*>& robots) {
    std::vector<std::uint64_t> ids;
    for (const Configs::Robot* robot : robots) ids.push_back(robot->Id);
    return ids;
}

}  // namespace

TEST_F(ConfigMgrTest, LoadsTheGamesTablesWithinInitIfTheFilesAreLocal) {
    int started = 0;
    const auto starting = config.onInit.Add([&] {
        EXPECT_EQ(config.totalCount, 91);
        ++started;
    });
    config.Init();
    EXPECT_EQ(config.error, "");
    EXPECT_TRUE(config.configInited);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(started, 1);
    EXPECT_EQ(ItemConfManager::Get(10001)->Name, "金币");
    EXPECT_EQ(LevelConfManager::ManyByChapterId(1).size(), 7u);

    config.Init();
    EXPECT_TRUE(config.configInited);
    EXPECT_EQ(finished, 2);
}

TEST_F(ConfigMgrTest, FinishesOnceWhenTheLastFileIsLoaded) {
    DelayRequests();
    config.Init();
    ASSERT_EQ(requests.size(), 91u);
    EXPECT_EQ(requests.front().path, "AssetRaw/DataTable/confs/item_conf.csv");
    EXPECT_EQ(requests.back().path, "AssetRaw/DataTable/confs/random_text.csv");
    // Empties the list, so that the second Init() fills it afresh and index i names the same file
    // in both.
    const std::vector<Request> stale = std::exchange(requests, {});

    config.Init();
    // Answers from last to first, each after its stale counterpart. If stale answers counted, 91
    // would be reached in the 46th pass and the flag would be true too early.
    for (std::size_t i = requests.size(); i-- > 0;) {
        EXPECT_FALSE(config.configInited);
        stale[i].done("header");
        requests[i].done("header");
    }
    EXPECT_TRUE(config.configInited);
    EXPECT_EQ(finished, 1);
}

TEST_F(ConfigMgrTest, AMissingOrInvalidTableStopsTheStartWithAnError) {
    int failures = 0;
    const auto failing = config.onFail.Add([&] {
        EXPECT_NE(config.error, "");
        ++failures;
    });
    const auto start = [this](auto respond) {
        DelayRequests();
        requests.clear();
        config.Init();
        respond(requests[0]);
        // The other files get a normal answer, yet one bad table is enough to keep configInited
        // false.
        for (std::size_t i = 1; i < requests.size(); ++i) requests[i].done("header");
        EXPECT_FALSE(config.configInited);
        return config.error;
    };
    EXPECT_EQ(start([](Request& request) { request.failed("the file cannot be read"); }),
              "confs/item_conf.csv: the file cannot be read");
    EXPECT_EQ(start([](Request& request) { request.done(""); }),
              "confs/item_conf.csv: the file is empty");
    EXPECT_EQ(start([](Request& request) { request.done("\n1,,,,,12x,,"); }),
              "confs/item_conf.csv, line 2, column max: \"12x\" is not a number or out of range");
    EXPECT_THAT(loggedProblems, testing::Contains(HasSubstr("line 2, column max")));
    EXPECT_EQ(failures, 3);
}

TEST_F(ConfigMgrTest, SwipeSensitivityIsReadOnceAndSaved) {
    config.defaultSwipSensitivity = 1.5f;
    EXPECT_EQ(config.GetSwipSensitivity(), 1.5f);
    // The default matters until the first read; a later change of it no longer shows.
    config.defaultSwipSensitivity = 2;
    EXPECT_EQ(config.GetSwipSensitivity(), 1.5f);
    config.SetSwipSensitivity(0.8f);
    EXPECT_EQ(config.GetSwipSensitivity(), 0.8f);
    EXPECT_EQ(engine::Preferences::GetFloat("sensitivity"), 0.8f);
}

TEST_F(ConfigMgrTest, SelectsOpponentsForARankScore) {
    // Columns: id, scores [from, to), type, boss.
    ASSERT_EQ(RobotManager::Load("\n1,10,100,0,0,0\n2,0,100,0,7,0\n3,0,0,2,0,0\n4,0,100,1,0,0\n"
                                 "5,0,100,0,0,0\n"),
              "");
    // Row 2 covers 50 and has boss 7, so it is chosen alone although rows 1 and 5 match as well.
    EXPECT_THAT(Ids(ConfigMgr::GenTargetRankRobotList(50, {})), ElementsAre(2));
    // Passing 7 rules out the boss row. Rows 5 and 1 of type 0 remain, in this order, and row 4 of
    // type 1 is left out.
    EXPECT_THAT(Ids(ConfigMgr::GenTargetRankRobotList(50, {7})), ElementsAre(5, 1));
    // The upper bound is exclusive: 100 is outside [10, 100) and [0, 100), so row 3 of type 2 is
    // the fallback.
    EXPECT_THAT(Ids(ConfigMgr::GenTargetRankRobotList(100, {})), ElementsAre(3));
}
