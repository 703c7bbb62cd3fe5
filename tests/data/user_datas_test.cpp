/*
 * Checks the player's account data and the server clock by playing the server's part. Tests send a
 * request or call OnLogin(), pass responses or notifications to Receive() and compare the shared
 * log, in which events, callbacks and panel texts appear in the order they occur. TakeLog() and
 * TakeRequests() separate the steps of a test, so each comparison covers what happened since the
 * last one. Where time matters, the tests move the clock themselves with Run(), engine::Step() or
 * UpdateServerTime().
 */
#include "data/user_datas.h"

#include <cstdlib>

#include "config/tables/guide.h"
#include "config/tables/open_function.h"
#include "config/tables/role_lv.h"
#include "core/events/app_events.h"
#include "core/events/player_events.h"
#include "core/events/red_dot_events.h"
#include "core/events/reward_events.h"
#include "core/utils/time_util.h"
#include "data/db_helper.h"
#include "data/login_data.h"
#include "data/player_test.h"
#include "engine/tasks/clock.h"
#include "gameserver/account.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/rewards.h"

using CommonProtocol::Commonerror::BAN_LOGIN;
using CommonProtocol::Commonerror::MASK_WORD;
using CommonProtocol::Commonerror::SERVER_ERROR;

namespace {

class UserDatasTest : public PlayerTest {
  protected:
    UserDatas& User() { return *player.userData; }
    // Adds "name:text " to the log whenever the event is sent. The dispatcher gets a raw pointer
    // to the recorder, so recorders_ has to keep the recorder alive after this method returns.
    void RecordTextEvent(const std::string& name, const Event<void(std::string)>& event) {
        struct EventRecorder : engine::Owner {
            void RecordEvent(std::string text) { *log += name + ":" + text + " "; }
            std::string name, *log;
        };
        auto recorder = std::make_shared<EventRecorder>();
        recorder->name = name;
        recorder->log = &log;
        app.globalDispatcher->Register(event, recorder.get(), &EventRecorder::RecordEvent);
        recorders_.push_back(recorder);
    }
    static Player::EnterMainViewRsp Snapshot() {
        Player::EnterMainViewRsp snapshot;
        // The name is sent in an encoded form. RefusedSnapshotIsReportedAsAFailedLogin checks the
        // readable name that results from it.
        snapshot.set_nick("6Jma5L2N5Lul5b6F");
        return snapshot;
    }

  private:
    // A shared_ptr<void> can hold the recorder although its type is local to RecordTextEvent(),
    // and it still calls the right destructor.
    std::vector<std::shared_ptr<void>> recorders_;
};

TEST_F(UserDatasTest, OnlyASuccessfulLoginStartsTheModules) {
    RecordTextEvent("ban", EventsDef::ON_ACCOUNT_BAN);
    RecordTextEvent("error", EventsDef::ON_NET_ERROR);
    const auto logIn = [&](Code code, bool isReconnection) {
        player.loginData->LoginToServe(isReconnection, [&](const auto&) { log += "answered "; });
        // Drops the login request itself, so that TakeRequests() later returns what the response
        // has triggered.
        TakeRequests();
        Account::LoginRsp response;
        response.set_code(code);
        response.set_pid(7);
        response.set_servertime(1000);
        Receive(response);
        return TakeLog();
    };
    // The event comes before the callback, and a ban has its own event and text.
    EXPECT_EQ(logIn(BAN_LOGIN, false), "ban:您的账号已被封禁 answered ");
    EXPECT_EQ(logIn(SERVER_ERROR, false), "error:服务器登录失败 answered ");
    EXPECT_EQ(logIn({}, true), "answered ");
    // During a reconnection a refusal sends no error event; the callback alone learns of it.
    EXPECT_EQ(logIn(SERVER_ERROR, true), "answered ");
    // The pid is still 0, although each response carried 7: neither refusals nor reconnections
    // store it.
    EXPECT_EQ(TakeRequests() + std::to_string(User().pid), "0");
    EXPECT_EQ(logIn({}, false), "answered ");
    EXPECT_EQ(TakeRequests() + std::to_string(User().pid), "EnterMainViewReq 7");
    EXPECT_EQ(player.GetServerTime(), 1000);
}

TEST_F(UserDatasTest, ServerTimeAdvancesWithTheFrames) {
    engine::Clock::SetUtcMilliseconds(5'000'000);
    // Until the server has sent its time, the device's UTC clock is used: 5'000'000 ms are 5000 s.
    EXPECT_EQ(player.GetServerTime(), 5000);
    player.UpdateServerTime(1000);
    for (int i = 0; i < 3; ++i) {
        engine::Step(0.9);
        player.Tick();
    }
    // Three frames of 0.9 s make 2.7 s. The result has whole seconds, so it is 1'002'000 and not
    // 1'002'700. Cutting off the fraction in each frame would leave the clock at 1'000'000.
    EXPECT_EQ(player.GetServerTimeMs(), 1'002'000);
    player.UpdateServerTime(1000);
    // Sets the frame length that each Tick() of the loop below adds again.
    engine::Step(1 / 60.0);
    // Simulates all frames of eight hours, because rounding errors could add up.
    for (int i = 0; i < 8 * 3600 * 60; ++i) player.Tick();
    EXPECT_NEAR(player.GetServerTime(), 1000 + 8 * 3600, 1);
    player.UpdateServerTime(1000);
    engine::Step(0.3, 8 * 3600);  // the device has slept for eight hours
    // One Tick() has to make up for all eight hours, although the frame itself counts as 0.3 s.
    player.Tick();
    EXPECT_NEAR(player.GetServerTime(), 1000 + 8 * 3600, 2);
}

TEST_F(UserDatasTest, AnalyticsEventsContainThePlayersProgress) {
    std::string report;
    const auto listening = engine::Log::Listen([&](const engine::LogLine& line) {
        if (line.tag == "DBReport") report = line.text;
    });
    User().sexType = 1;
    app.openID = "me";
    using Number = std::int64_t;
    player.ReportTovikEvent("before the player has agreed", {});
    EXPECT_EQ(report, "");
    // Events reported before this call are dropped, as the check above shows.
    DBHelper::InitTovikDB();
    // The player's own properties win over the event's, so sex_type stays 1 instead of 5. Of two
    // equal names in the event, the first one counts, so "a" is 1.
    player.ReportTovikEvent("x", {{"sex_type", Number{5}}, {"a", Number{1}}, {"a", Number{2}}});
    EXPECT_EQ(report,
              R"(x, properties: {"account":"me","#server_id":0,"player_level":1,"player_rank":0,)"
              R"("player_trophies":0,"max_level_id":0,"challenge_level_id":0,"sex_type":1,"a":1})");
}

TEST_F(UserDatasTest, RefusedSnapshotIsReportedAsAFailedLogin) {
    RecordTextEvent("error", EventsDef::ON_NET_ERROR);
    User().AddLoginEndCallBack([&] { log += "first "; });
    // There is one place for a callback, so this one replaces "first". The refusal below neither
    // runs nor removes it, and the next successful snapshot runs it.
    User().AddLoginEndCallBack([&] { log += "in "; });
    User().EnterMainViewReq();
    Player::EnterMainViewRsp refused = Snapshot();
    refused.set_code(SERVER_ERROR);
    Receive(refused);
    EXPECT_EQ(TakeLog(), "error:服务器登录失败 ");
    EXPECT_FALSE(User().hasEnterView);

    // If the server's snapshot lacks fields, the player's data get default values.
    User().EnterMainViewReq();
    Receive(Snapshot());
    EXPECT_EQ(TakeLog(), "in ");
    EXPECT_EQ(User().nickName, "虚位以待");
    EXPECT_EQ(User().curGuideId, 1001);
    // Once the snapshot has been accepted, a callback runs immediately instead of being stored.
    User().AddLoginEndCallBack([&] { log += "at once "; });
    EXPECT_EQ(TakeLog(), "at once ");

    Player::EnterMainViewRsp next = Snapshot();
    // The server's id is that of the last finished guide, so the player goes on with the one after
    // it, 1006.
    next.set_guideid(1005);
    // This text cannot be decoded, which gives an empty name rather than an error.
    next.set_nick("?");
    User().EnterMainViewReq();
    Receive(next);
    EXPECT_EQ(User().curGuideId, 1006);
    EXPECT_EQ(User().nickName, "");
}

TEST_F(UserDatasTest, ItemNotificationSendsEventsAndRaisesTheLevel) {
    // Levels 1, 2 and 3 start at 0, 100 and 300 experience points.
    LoadRows<RoleLvManager>("1,0,0,0,0\n2,100,0,0,0\n3,300,0,0,0\n");
    player.OnLogin();
    // Item 10004 holds the experience. Starting from 0 sets the level to 1, so that the push has a
    // level to raise.
    SetItemCount(10004, 0);
    User().SetAccountLevel();
    struct EventRecorder : engine::Owner {
        void One(int id, std::int64_t count) { *log += fmt::format("{}:{} ", id, count); }
        std::string* log;
    } recorder;
    recorder.log = &log;
    app.globalDispatcher->Register(EventsDef::ON_SYNC_ITEM_COUNT, &recorder, &EventRecorder::One);
    RecordEvent("level", EventsDef::ON_EXP_REFRESH);
    Player::NotifyItems push;
    for (const auto& [id, count] : {std::pair(10004, 100), {10001, 7}}) {
        push.add_items()->set_id(id);
        push.mutable_items()->rbegin()->set_num(count);
    }
    Receive(push);
    // Each item has its own event in the order of the push, and the level event follows once after
    // them.
    EXPECT_EQ(TakeLog(), "10004:100 10001:7 level ");
    EXPECT_EQ(User().accountLevel, 2);
    // The same push with an error code must be ignored as a whole.
    push.set_code(SERVER_ERROR);
    Receive(push);
    EXPECT_EQ(TakeLog(), "");
    // A level begins exactly at its limit, so 99 is still level 1 and 100 is level 2. Beyond the
    // last row, the last level remains.
    for (const auto& [exp, level] : {std::pair(0, 1), {99, 1}, {100, 2}, {5000, 3}})
        EXPECT_EQ(UserDatas::GetAccountLevel(exp), level);
}

TEST_F(UserDatasTest, ShowsRewardsUnlessAnotherPanelShowsThem) {
    player.OnLogin();
    // Replaces the real panel with a function that logs the title and the number of prizes.
    UIRewardList::ShowPrizeList.Use(
        [&](const std::vector<RewardItem>& prizes, const std::string& title) {
            log += fmt::format("{}{} ", title, prizes.size());
        });
    Player::NotifyReward push;
    push.add_rewards();
    std::string shown;
    for (const char* way : {"mail", "open_box", "open_points_box", "mission_day"}) {
        push.set_way(way);
        Receive(push);
        shown += TakeLog() + "|";
    }
    // The bars separate the four ways. Only "mail" opens the list; the other three leave their
    // part empty.
    EXPECT_EQ(shown, "恭喜获得1 ||||");
}

TEST_F(UserDatasTest, NotificationSetsRedDots) {
    player.OnLogin();
    struct EventRecorder : engine::Owner {
        void RecordEvent(std::string path, bool isOn) { *log += path + (isOn ? "+ " : "- "); }
        std::string* log;
    } recorder;
    recorder.log = &log;
    app.globalDispatcher->Register(EventsDef::ON_REDPOINT_SET, &recorder,
                                   &EventRecorder::RecordEvent);
    Player::NotifyRedPoint push;
    push.set_shop(Share::RED_NORED);
    push.set_tutorial(Share::RED_HASRED);
    Receive(push);
    // The tutorial field sets two red dots. Fields that the push leaves unset send no event.
    EXPECT_EQ(TakeLog(), "Main|Shop- Main|MainTutorial+ Main|tutoriallevel+ ");
}

TEST_F(UserDatasTest, DefaultsReplaceAnExpiredTitleAndAvatar) {
    RecordEvent("title", EventsDef::PLAYER_TITLE_WEAR);
    RecordEvent("change", EventsDef::ON_TITLE_CHANGE);
    RecordEvent("avatar", EventsDef::PLAYER_AVATAR_WEAR);
    const std::int64_t now = TimeUtil::Stamp_NowDateTime();
    const auto wear = [&](int id, std::int64_t expireAt) {
        UserDatas::TitleData title;
        title.set_title(id);
        title.set_expireat(expireAt);
        User().SetTitleData(title);
        UserDatas::AvatarData avatar;
        avatar.set_avatarid(id);
        avatar.set_expireat(expireAt);
        User().SetAvatarData(avatar);
    };
    wear(5, now - 10);
    // Something already expired is put on first and then replaced by the default 1. The title
    // sends an additional change event, the avatar does not.
    EXPECT_EQ(TakeLog(), "title:5 title:1 change:1 avatar:5 avatar:1 ");
    // Title 6 would expire during Run(5) below, but 7 and 8 have replaced it by then, so its
    // expiry must no longer have an effect.
    wear(6, now + 3);
    Run(1);
    // Forty days are 3'456'000'000 ms, more than a signed 32-bit integer can hold.
    wear(7, now + 40 * 86400);
    // An expiry of 0 means that the title and avatar never expire.
    wear(8, 0);
    Run(5);
    EXPECT_EQ(TakeLog(), "title:6 avatar:6 title:7 avatar:7 title:8 avatar:8 ");
    // Reads the clock again, because `now` is out of date after the runs above.
    wear(9, TimeUtil::Stamp_NowDateTime() + 2);
    Run(4);
    EXPECT_EQ(TakeLog(), "title:9 avatar:9 title:1 change:1 avatar:1 ");
    wear(9, TimeUtil::Stamp_NowDateTime() + 2);
    player.Init();  // logs the player out, so the title no longer expires
    Run(4);
    EXPECT_EQ(TakeLog(), "title:9 avatar:9 ");
}

TEST_F(UserDatasTest, NameChangesOnlyIfTheServerAcceptsIt) {
    // A question mark in the log would show that the popup offers a cancel button. The expected
    // texts have none.
    UIPopupTip::ShowTips.Use([&](auto, std::string text, auto, auto, bool hasCancel, auto) {
        log += text + (hasCancel ? "?" : "");
    });
    const auto rename = [&](Code code) {
        User().ModifyNickNameReq("新名");
        Player::ModifyNickRsp response;
        response.set_code(code);
        Receive(response);
        // Joins the popup's text, the current name and the number of changes, so one comparison
        // shows that a refusal leaves both name and number alone.
        return TakeLog() + User().nickName + std::to_string(User().modifyNickNameTimes);
    };
    EXPECT_EQ(rename(MASK_WORD), "昵称包含敏感词，请重新输入匿名玩家0");
    EXPECT_EQ(rename(SERVER_ERROR), "昵称修改失败匿名玩家0");
    EXPECT_EQ(rename({}), "昵称修改成功新名1");
}

TEST_F(UserDatasTest, AccountLevelUnlocksFeatures) {
    // The feature in this row needs level 3, and the {0} in its text is replaced by that level.
    LoadRows<OpenFunctionManager>("10,,,3,0,0,levels {0},icon,0,\n");
    std::string tips = "old";
    // Features that are not in the table are always unlocked.
    EXPECT_TRUE(User().IsOpenFunction(Configs::FunctionMark::Coach, tips));
    // An unlocked feature clears the old tip, so callers may reuse the variable.
    EXPECT_EQ(tips, "");
    EXPECT_FALSE(User().IsOpenFunction(Configs::FunctionMark::Equipment, tips));
    EXPECT_EQ(tips, "levels 3");
    User().accountLevel = 3;
    EXPECT_TRUE(User().IsOpenFunction(Configs::FunctionMark::Equipment));
}

TEST_F(UserDatasTest, DaysSinceRegistrationChangeAtLocalMidnight) {
    const char* const zone = std::getenv("TZ");
    // Copies the value, because setenv() may invalidate the text that getenv() returned. Later,
    // `zone` only tells whether TZ was set at all.
    const std::string before = zone ? zone : "";
    // POSIX reverses the sign, so "CST-8" is eight hours ahead of UTC. The C library takes over
    // the change when tzset() is called.
    setenv("TZ", "CST-8", 1);
    tzset();
    // This is 23:59:59 in that time zone. The day of registration counts as day 1, and one second
    // later day 2 begins.
    User().registerTime = 1709308799;
    player.UpdateServerTime(1709308799);
    EXPECT_EQ(User().RegisterDay(), 1);
    player.UpdateServerTime(1709308800);
    EXPECT_EQ(User().RegisterDay(), 2);
    // Restores the zone, or removes it if there was none, because the environment belongs to the
    // whole process and other tests use it too.
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
}

TEST_F(UserDatasTest, SavesTheGuideAfterTheLastStepOfASavePoint) {
    const std::string rest = ",0,0,0,,0,False,0,0,0,,0,0,False,0,0,0\n";
    // Guides 1001 and 1002 share save point 1, while 1003 belongs to save point 2.
    LoadRows<GuideManager>("1001,1" + rest + "1002,1" + rest + "1003,2" + rest);
    player.OnLogin();
    TakeRequests();
    // Another step of save point 1 follows, so nothing is saved yet. The unknown guide 9 is
    // ignored.
    User().SavePoint(1001);
    User().SavePoint(9);
    EXPECT_EQ(TakeRequests(), "");
    // This is the last step of save point 1, so it is saved and the player moves on to 1003.
    User().SavePoint(1002);
    EXPECT_EQ(TakeRequests(), "SetGuideReq ");
    EXPECT_EQ(User().curGuideId, 1003);
}

}  // namespace
