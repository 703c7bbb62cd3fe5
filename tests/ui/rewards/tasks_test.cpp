/*
 * Plays the task page as a player would: taps on its nodes, with the test server behind it, and
 * compares texts, visible nodes, requests and panel calls. A test first sets the server's counters
 * or best level, then opens the page and runs half a second, and only then taps, because the page
 * shows the state that the server had on opening. Calls of TakeRequests and TakePanelCalls whose
 * result is unused discard what opening the page has caused, so that the next comparison sees only
 * the effects of the tap.
 */
#include "core/events/lobby_events.h"
#include "data/rewards/task_data.h"
#include "engine/ui/button.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/framework/guide_view_binding.h"
#include "ui/framework/lists/ui_virtual_list.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/tasks/task_rows.h"

namespace {

class TasksTest : public LobbyTest {
  protected:
    TasksTest() { Events().Register(EventsDef::ON_JUMP_COACH, this, &TasksTest::OnJumpCoach); }

    // Returns the first row whose text contains `word`.
    static engine::SceneObject& FirstRow(const engine::SceneObject& parent,
                                         std::string_view word = "") {
        // Searches the children in their order, and for each one the texts in its whole subtree.
        // The default word is found at position 0 of any text, so without a word this returns the
        // first child that has a text at all.
        for (auto& row : parent.Children())
            for (const auto* text : row->GetAllInChildren<engine::Text>())
                if (text->text.find(word) != std::string::npos) return *row;
        // ClaimsAllAchievementsAtOnce relies on this exception to prove that no matching row is
        // left.
        throw std::logic_error("no row");
    }
    static engine::SceneObject& Part(engine::SceneObject& row, std::string_view name) {
        return *row.Find(name);
    }
    static void Press(engine::SceneObject& node) {
        // The tap goes through the input at a screen position, so the node must be visible and
        // uncovered there. The half second lets the page and the server react.
        engine::Input::Tap(node.Get<engine::Rectangle>()->ScreenRect().Center());
        Run(0.5);
    }
    static void PressTab(int tab) {
        // The number is the position among the tab nodes: 1 shows the daily tasks, 2 the
        // achievements.
        Press(*Node<UITask>("tabs").Children()[static_cast<std::size_t>(tab)]);
    }
    void OnJumpCoach() { isAtCoaches = true; }

    // Stays true once set, so a test can prove only one visit with it. Each test has its own
    // fixture and starts with false.
    bool isAtCoaches = false;
};

TEST_F(TasksTest, ListsCompletedTasksFirstAndPaysOnce) {
    server->Player().Count(server::PlayerAction::Win, 1);
    UITask::Open();
    Run(0.5);
    EXPECT_EQ(Text<UITask>("titleText"), "主线任务");
    TakeRequests();
    engine::SceneObject& button = Part(FirstRow(Node<UITask>("growthTaskParent")), "receiveBtn");
    ASSERT_TRUE(button.ActiveInHierarchy());
    const auto& dot = Node<UITask>("mainRedPoint").Get<RedPointShowItem>()->imageAssetDB;
    EXPECT_TRUE(dot->ActiveSelf());
    Press(button);
    EXPECT_FALSE(dot->ActiveSelf());
    // The exact text proves that one tap sends one claim, followed by one request for the new
    // list.
    EXPECT_EQ(TakeRequests(), "ReceiveMissionRewardReq GetMissionListReq ");
    // The row is searched again, since the new list may have put another one first.
    EXPECT_FALSE(
        Part(FirstRow(Node<UITask>("growthTaskParent")), "receiveBtn").ActiveInHierarchy());
}

TEST_F(TasksTest, ClaimsAllDailyTasksAtOnce) {
    server->Player().Count(server::PlayerAction::Win, 2);
    server->Player().Count(server::PlayerAction::Duel, 1);
    UITask::Open();
    Run(0.5);
    PressTab(1);
    EXPECT_EQ(Text<UITask>("titleText"), "每日任务");
    TakeRequests();
    Press(Part(FirstRow(Node<UITask>("dayWeekTaskParent")), "receiveBtn"));
    // Press has run only half a second. The four requests below follow one another and get two
    // more seconds.
    Run(2);
    EXPECT_EQ(TakeRequests(),
              "ReceiveMissionRewardReq GetMissionListReq ReceiveActivityRewardReq "
              "GetMissionListReq ");
    // Compares with the player's data instead of a fixed number, so other points in the task table
    // don't break the test. The next check excludes 0, with which this one could hold without any
    // reward.
    EXPECT_EQ(Text<UITask>("curActivityText"), std::to_string(player.taskData->activity));
    EXPECT_GT(player.taskData->activity, 0);
    EXPECT_EQ(TakeFailures(), "") << "no activity box was due, but the player has not tapped one";
    BeginDay();
    EXPECT_EQ(Text<UITask>("curActivityText"), "0");
}

// Otherwise, the player could claim a task again, and would read that it failed.
TEST_F(TasksTest, ShowsThatATaskIsClaimedWithoutANewList) {
    server->Player().Count(server::PlayerAction::Win, 2);
    UITask::Open();
    Run(0.5);
    PressTab(1);
    // Starts after the page has opened, so its first list is unaffected. The claim itself still
    // succeeds, and only the list after it fails.
    SimulateFaults("code 102 for GetMissionListReq");
    engine::SceneObject& button = Part(FirstRow(Node<UITask>("dayWeekTaskParent")), "receiveBtn");
    ASSERT_TRUE(button.ActiveInHierarchy());
    Press(button);
    EXPECT_FALSE(button.ActiveInHierarchy());
}

TEST_F(TasksTest, InformsThePlayerIfATappedActivityBoxStaysClosed) {
    server->Player().today.activityPoints = 100;
    UITask::Open();
    Run(0.5);
    PressTab(1);
    SimulateFaults("code 102 for ReceiveActivityRewardReq");
    Press(*Node<UITask>("dayWeekPanel").GetInChildren<UITaskActivityRewardItem>()->FindNode("btn"));
    // The same message would be wrong in ClaimsAllDailyTasksAtOnce, where the page asks for the
    // reward by itself. Here the player has tapped the box and must get an answer.
    EXPECT_EQ(TakeFailures(), "没有成功，请稍后再试");
}

TEST_F(TasksTest, ANewDayDoesNotScrollTheAchievements) {
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(36);  // unlocks more of them
    UITask::Open();
    Run(0.5);
    PressTab(2);
    auto& list = *Node<UITask>("achievementsList").Get<UIVirtualList>();
    list.ScrollToItem(2, 0);
    const float scrolled = list.Content().anchoredPosition.y;
    // Without this check, the last comparison would also hold for a list that never moved.
    EXPECT_GT(scrolled, 0);
    BeginDay();
    EXPECT_EQ(list.Content().anchoredPosition.y, scrolled);
}

TEST_F(TasksTest, ClaimsAllAchievementsAtOnce) {
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(36);  // the list is long enough
    server->Player().Count(server::PlayerAction::Win, 5);
    server->Player().Count(server::PlayerAction::Smash, 20);
    UITask::Open();
    Run(0.5);
    PressTab(2);
    const engine::SceneObject& rows = *Node<UITask>("achievementsList").Find("achievementRows");
    engine::Rectangle& content = *engine::Rectangle::Of(rows);
    // Any offset other than that of the first row works here: a jump to the top would change it.
    content.anchoredPosition.y = 40;
    Press(Part(FirstRow(rows, "领取"), "receiveBtn"));
    EXPECT_THROW(FirstRow(rows, "领取"), std::logic_error);
    EXPECT_EQ(content.anchoredPosition.y, 40) << "the list must not jump to its first row";
}

TEST_F(TasksTest, AchievementBarShowsItsProgress) {
    // The first achievement needs 5 victories.
    server->Player().Count(server::PlayerAction::Win, 4);
    UITask::Open();
    Run(0.5);
    PressTab(2);
    engine::SceneObject& row =
        FirstRow(*Node<UITask>("achievementsList").Find("achievementRows"), "赢得");
    float gone = 0;
    for (const auto* part : Part(row, "ProgressList").GetAllInChildren<engine::Rectangle>())
        if (part->Object().Name() == "gone") gone += part->anchorMax.x;
    // The parts named "gone" add up to the filled share of the bar: 4 of 5 victories give 0.8.
    EXPECT_FLOAT_EQ(gone, 0.8f);
}

TEST_F(TasksTest, GuidesFindTheWayToTheStore) {
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(6);  // unlocks the store
    UITask::Open();
    Run(0.5);
    const auto* const entry = Panels::Find(UITask::Info())
                                  .View()
                                  ->Object()
                                  .Get<GuideViewBinding>()
                                  ->GetButtonEntry("wayToStore");
    ASSERT_TRUE(entry);
    // Compares addresses: the guide must point to the very button in the store's row, not to one
    // that looks the same.
    EXPECT_EQ(&entry->button->Object(),
              &Part(FirstRow(Node<UITask>("growthTaskParent"), "商店"), "gotoBtn"));
}

TEST_F(TasksTest, TaskButtonOpensThePageOfTheTask) {
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(6);  // unlocks the store
    UITask::Open();
    Run(0.5);
    TakePanelCalls();
    // The first task is to win a match.
    Press(Part(FirstRow(Node<UITask>("growthTaskParent")), "gotoBtn"));
    EXPECT_FALSE(UITask::IsOpen());
    EXPECT_EQ(TakePanelCalls(), "UIBottomMenu::OnClickGameTab ");

    // The achievement for training a coach leads to the coach page.
    UITask::Open();
    Run(0.5);
    PressTab(2);
    const auto* steps = Node<UITask>("achievementsList").Find("achievementRows");
    // Click calls the button directly, without a screen position and without the time that Press
    // runs, so the event must arrive before Click returns.
    Part(FirstRow(*steps, "教练"), "receiveBtn").Get<engine::Button>()->Click();
    EXPECT_TRUE(isAtCoaches);

    // The achievement for purchases leads to the store.
    UITask::Open();
    Run(0.5);
    PressTab(2);
    TakePanelCalls();
    const engine::SceneObject& rows = *Node<UITask>("achievementsList").Find("achievementRows");
    Press(Part(FirstRow(rows, "商店"), "receiveBtn"));
    EXPECT_FALSE(UITask::IsOpen());
    EXPECT_EQ(TakePanelCalls(), "UIBottomMenu::OnClickShopTab ");
}

}  // namespace
