// Tests stories, guides, the tower, the president, chests, and the names of opponents.
#include <fstream>

#include "assets/assets_manager.h"
#include "config/tables/avatar_conf.h"
#include "config/tables/guide_step_group.h"
#include "config/tables/item_conf.h"
#include "config/tables/plot_trigger.h"
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/tower_conf.h"
#include "core/events/coach_events.h"
#include "core/events/guide_events.h"
#include "core/events/reward_events.h"
#include "data/guide/guide_data.h"
#include "data/guide/guide_helper.h"
#include "data/guide/plot_data.h"
#include "data/guide/plot_helper.h"
#include "data/match/challenge_data.h"
#include "data/player_test.h"
#include "data/rewards/chest_data.h"
#include "data/user_info_creator.h"
#include "gameserver/box.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "ui/framework/ui_queue_module.h"
#include "ui/panels/guide.h"
#include "ui/panels/rewards.h"

namespace {

using Configs::ViceControl;

// The fixture is itself the GuideModule, so a guide that would start is written to the log
// instead, in the same way as a story.
class StoriesTest : public PlayerTest, GuideModule {
  protected:
    StoriesTest() {
        GuideModule::Use(this);
        app.uiQueueModule = std::make_shared<UIQueueModule>();
        UIStory::Show.Use([this](int id) { log += fmt::format("story:{} ", id); });
    }
    // The module was registered as a plain pointer to this fixture, so it must be removed before
    // the fixture is gone.
    ~StoriesTest() override { GuideModule::Use(nullptr); }
    void GenGuideTree(int id) override { log += fmt::format("guide:{} ", id); }

    PlotData& plots = *player.plotData;
    GuideData& guides = *player.guideData;
};

TEST_F(StoriesTest, EventStartsTheFirstMatchingStory) {
    // The fifth column is the situation and the sixth a number that belongs to it. Story 13 has
    // the list [4] in the fourth column instead. Story 10 is the only one with a 1 in the ninth
    // column.
    LoadRows<PlotTriggerManager>(
        "6,[1],,,6,3,0,,0,,1\n10,[1],,,10,5,0,,1,,1\n11,[1],,,11,2,0,,0,,1\n"
        "13,[1],,[4],13,0,0,,0,,1\n");
    // Id 99 has no row in the table and must be skipped without harm.
    plots.UpdatePlotIds(std::vector{99, 6, 10, 11, 13});
    // A start value other than 0 and 10 shows that the call really writes its result. If nothing
    // is found, the call sets it to 0, as the end of this test checks.
    int id = 7;
    EXPECT_TRUE(plots.TryGetTriggerPlotIdByInterfaceId(Configs::Interface::InterfaceId1, id));
    EXPECT_EQ(id, 10);
    // Guide 5 is now open. It is the number in the row of story 10, so that story has to wait.
    guides.SetGuidsData(std::vector{5});
    // Whatever the new guide has logged is dropped, so the first pass of the loop starts with an
    // empty log.
    TakeLog();
    for (const auto& [situation, number, expectedLog] :
         {std::tuple(ViceControl::ViceControlType6, 2, ""),
          {ViceControl::ViceControlType6, 3, "story:6 "},
          {ViceControl::ViceControlType6, 3, ""},  // a story starts only once per login
          {ViceControl::ViceControlType7, 3, ""},
          {ViceControl::ViceControlType10, 0, ""},  // a guide must be completed before this story
          {ViceControl::ViceControlType11, 2, "story:11 "},
          {ViceControl::ViceControlType13, 4, "story:13 "}}) {
        // The expected log is a C string, so its first character is 0 exactly if no story is
        // expected. For "story:6 " it is 's', and TriggerPlot() must return true.
        EXPECT_EQ(plots.TriggerPlot(situation, number), *expectedLog != 0);
        Run(0.1);
        EXPECT_EQ(TakeLog(), expectedLog) << int(situation);
    }
    plots.UpdatePlotIds(std::vector<int>());
    EXPECT_FALSE(plots.TryGetTriggerPlotIdByInterfaceId(Configs::Interface::InterfaceId1, id));
    EXPECT_EQ(id, 0);
}

TEST_F(StoriesTest, ReportsSeenStoriesToTheServer) {
    LoadRows<PlotTriggerManager>("1,,,,7,1,7,,1,,1\n2,,,,7,2,0,,1,,1\n");
    RecordEvent("finished", EventsDef::ON_STORY_FINISH);
    plots.UpdatePlotIds(std::vector{1, 2});
    PlotHelper::StartPlot(1);  // this story only ends when the player has chosen a coach
    EXPECT_EQ(TakeRequests(), "");
    // The event is sent twice, but the story's end may be reported just once.
    for (int i = 0; i < 2; ++i) app.globalDispatcher->Dispatch(EventsDef::ON_SELECT_COACH_UI_CLOSE);
    EXPECT_EQ(TakeRequests(), "PlotEndReq ");
    Guide::PlotEndRsp response;
    response.set_code(static_cast<Code>(1));
    Receive(response);
    Run(0.1);
    // The story counts as finished for the player although the server has refused the report.
    EXPECT_EQ(TakeLog(), "finished:1 ");
    // The refusal contains no new list, so story 2 stays due.
    EXPECT_EQ(plots.triggerPlotIds, std::vector{2});
    int next = 0;
    EXPECT_TRUE(plots.TryGetTriggerPlotIdByInterfaceId(Configs::Interface::InterfaceId1, next));
    EXPECT_EQ(next, 2);

    PlotHelper::StartPlot(2);
    // The same response object is used again, so the code of the refusal has to be cleared.
    response.set_code({});
    // The response still lists story 1, which the player has already seen. It must not start again.
    for (const int listed : {1, 3}) response.add_plots(listed);
    Receive(response);
    Run(0.1);
    EXPECT_EQ(plots.triggerPlotIds, std::vector{3});
    // The server has confirmed the end of story 2. If it lists the story again after that, the
    // player has to see the story again.
    plots.UpdatePlotIds(std::vector{2});
    EXPECT_EQ(plots.triggerPlotIds, std::vector{2});
}

TEST_F(StoriesTest, AddsEachGuideOnceAndReportsItsEnd) {
    // The fifth column decides the group: guide 1 has a 1 there and is forced, while guide 2 has a
    // 0 and is weak.
    LoadRows<GuideStepGroupManager>("1,,3,,1,0,1,\n2,,3,,0,0,2,\n");
    guides.OnLogin();
    // Guide 1 is listed twice but must start once.
    guides.SetGuidsData(std::vector{1, 2, 1});
    EXPECT_EQ(TakeLog(), "guide:1 guide:2 ");
    EXPECT_EQ(guides.forceGuids, std::set{1});
    EXPECT_EQ(guides.weakGuids, std::set{2});
    // Guide 3 is not active, so ending it sends nothing.
    guides.EndGuideReq(3);
    EXPECT_EQ(TakeRequests(), "");
    guides.EndGuideReq(1);
    EXPECT_FALSE(guides.HasGuide(1));
    // The server has not processed the end of guide 1 yet, so its list still contains the guide.
    // The guide must not start again.
    Guide::NotifyGuides list;
    for (const int listed : {1, 2, 4}) list.add_guides(listed);
    Receive(list);
    // Guide 1 waits for its confirmation and guide 2 is already active, so just guide 4 starts. It
    // does so even though it has no row in the table.
    EXPECT_EQ(TakeLog(), "guide:4 ");
    Receive(Guide::EndGuideRsp());
    Run(0.1);
    // The server has confirmed the end of guide 1. If it lists the guide again after that, the
    // guide has to start again.
    Receive(list);
    EXPECT_EQ(TakeLog(), "guide:1 ");
}

TEST_F(StoriesTest, TowerShowsFiveFloorsAroundTheCurrentOne) {
    std::string rows;
    // The rows are added from the top floor down, and the top floor has id 12 instead of 10. So
    // the code can rely neither on the order of the rows nor on ids without gaps.
    for (int floor = 10; floor >= 1; --floor)
        rows += fmt::format("{},0,,,,,,0,,,0\n", floor == 10 ? 12 : floor);
    LoadRows<TowerConfManager>(rows);
    ChallengeData& tower = *player.challengeData;
    tower.OnLogin();
    // The current floor is in second place, after the one below it, and "-" marks a place without
    // a floor. Id 10 does not exist, so the view stays as it was for 9. Id 13 is accepted and
    // shows the state after the last floor, with 12 as the floor below.
    for (const auto& [floor, shown] : {std::pair(1, "-,1,2,3,4"),
                                       {9, "8,9,12,-,-"},
                                       {10, "8,9,12,-,-"},
                                       {12, "9,12,-,-,-"},
                                       {13, "12,-,-,-,-"}}) {
        tower.SetCurrentFloorId(floor);
        std::vector<std::string> floors;
        for (const Configs::TowerConf* row : tower.CurShowFloors())
            floors.push_back(row ? fmt::to_string(row->LayerId) : "-");
        EXPECT_EQ(fmt::to_string(fmt::join(floors, ",")), shown);
    }
    EXPECT_THAT(loggedProblems,
                testing::Contains(testing::HasSubstr("赋值了一个不合法的楼层id=》10")));
}

TEST_F(StoriesTest, StoresAndShowsTheContentsOfChests) {
    LoadRows<ItemConfManager>("1,,,5,,9,30001,1\n2,,,5,,9,30002,1\n3,,,1,,9,0,1\n");
    ChestData& chests = *player.chestData;
    chests.OnLogin();
    UIChest::OnReward.Use([this](auto&) { log += "chest "; });
    UIUnboxing::OnReward.Use([this] { log += "unboxing "; });
    Player::NotifyReward push;
    for (const int id : {1, 2, 3}) push.add_rewards()->set_id(id);
    // The text in the push decides which panels open: both for "open_box", one for
    // "open_points_box" and none for "mission_day".
    for (const auto& [way, shown] : {std::pair("open_box", "chest unboxing "),
                                     {"open_points_box", "chest "},
                                     {"mission_day", ""}}) {
        push.set_way(way);
        app.globalDispatcher->Dispatch(EventsDef::ON_REWARD_RSP, push);
        EXPECT_EQ(TakeLog(), shown);
    }
    // Three pushes with three rewards each leave three items, not nine, so rewards do not pile up.
    EXPECT_EQ(chests.rewardItems.size(), 3u);

    Box::OpenBoxRsp response;
    for (const int level : {1, 2}) {
        response.mutable_data()->set_lv(level);
        chests.OpenBoxReq(60001, 1, [this](bool) { log += "opened "; });
        Receive(response);
    }
    EXPECT_EQ(TakeLog(), "opened opened ");
    // The second response moves the old contents to prevData before it stores its own, so levels 1
    // and 2 can be compared afterwards.
    EXPECT_EQ(chests.prevData->lv, 1);
    EXPECT_EQ(chests.data->lv, 2);
}

TEST_F(StoriesTest, ChoosesRandomNamesFromTheFile) {
    const std::string place = folder + "/sandbox/assetraw/config/txt";
    std::filesystem::create_directories(place);
    // Both \r and \n end a name, alone or together, and empty lines are dropped. A line with just
    // a space stays a name. The temporary stream is closed at the end of this statement, so the
    // file is complete before the sandbox is read.
    std::ofstream(place + "/ainickname.txt") << "Ann\r\n\r\nBob\n \rCy";
    AssetsManager::InitSandbox();
    UserInfoCreator names;
    // The file is loaded in the background. Until it has arrived, the name is empty, so the code
    // below calls Update() until a name appears.
    EXPECT_EQ(names.GenRandomName(), "");
    ASSERT_TRUE(WaitFor([&] {
        AssetsManager::Update();
        return !names.GenRandomName().empty();
    }));
    std::set<std::string> drawn;
    // If the four names are equally likely, the chance that 200 draws miss one of them is far
    // below one in a billion.
    for (int i = 0; i < 200; ++i) drawn.insert(names.GenRandomName());
    EXPECT_EQ(drawn, (std::set<std::string>{"Ann", "Bob", " ", "Cy"}));
}

TEST_F(StoriesTest, ChoosesAvatarsFromTheTable) {
    LoadRows<AvatarConfManager>("1,,,0,one\n2,,,0,two\n3,,,0,three\n");
    EXPECT_EQ(UserInfoCreator::GetAvatarUrl(2), "AssetRaw/Texture/ui_textures/ui_avatar/two.png");
    // Avatar 4 does not exist, so the first row of the table is used.
    EXPECT_THAT(UserInfoCreator::GetAvatarUrl(4), testing::EndsWith("one.png"));
    LoadRows<RobotNumericConfManager>("7,0,0,0,0,0,0,0,0,0,0,0,1,0,0,0,0,10001,,0,,0,0,,\n");
    EXPECT_THAT(UserInfoCreator::GetAvatarUrl(10001), testing::EndsWith("icon-10001.png"))
        << "a robot's portrait";
    // The last row must never be drawn. If it were as likely as the others, 50 draws would miss it
    // with a chance of about two in a billion.
    for (int i = 0; i < 50; ++i)
        EXPECT_THAT(UserInfoCreator::GenRandomAvatarUrl(),
                    testing::Not(testing::EndsWith("three.png")));
}

}  // namespace
