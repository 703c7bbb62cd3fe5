/*
 * Checks when queued pop-ups open: those that belong to a panel wait until it is on top, and the
 * others need just a few frames. The fixture starts an app with a manager and two views. Its Add
 * queues an entry whose callback writes a number to a string, so the PopUp panel appears only
 * where a test opens it itself. The tests run frames after each step and then take that string.
 */
#include "ui/framework/ui_queue_module.h"

#include "assets/package_test.h"
#include "core/app.h"
#include "ui/framework/ui_mgr.h"

namespace {

struct Lobby : Panel<Lobby, 11, "lobby"> {};
struct PopUp : Panel<PopUp, 12, "popup"> {};
class LobbyPanel : public UIViewBehaviour<Lobby> {};
class PopUpPanel : public UIViewBehaviour<PopUp> {};
PANEL(LobbyPanel);
PANEL(PopUpPanel);

class QueueTest : public PackageTest {
  protected:
    QueueTest() {
        engine::SceneObject::Create("App").AddComponent<App>();
        auto& manager = engine::SceneObject::Create("UI").AddComponent<UIMgr>();
        manager.m_Root = &manager.Object();
        const std::string view = "/View\n  UIView m_Canvas=[@]\n  Canvas\n  UIViewProperties\n";
        AddBundle("assetraw", {{"lobby.prefab", view}, {"popup.prefab", view}});
        Start();
        queue = std::make_unique<UIQueueModule>();
    }
    // The number identifies the entry, so adding it again replaces the earlier entry even if the
    // owner differs.
    void Add(int pop, int owner = Lobby::Uid) {
        queue->AddViewToQueue(
            pop, [this, pop] { opened += std::to_string(pop) + " "; }, owner);
    }
    std::string TakeOpened() { return std::exchange(opened, {}); }

    std::unique_ptr<UIQueueModule> queue;
    std::string opened;
};

TEST_F(QueueTest, OpensOnePopUpEachTimeThePanelIsOnTop) {
    for (int pop : {1, 2, 3}) Add(pop);
    Frames(6);
    EXPECT_EQ(TakeOpened(), "");
    Lobby::Open();
    Frames(8);
    EXPECT_EQ(TakeOpened(), "1 ");
    // All pop-ups have the same priority. The queue does not keep their order, so 3 opens before 2.
    for (const char* next : {"3 ", "2 ", ""}) {
        // While this panel covers the lobby, no entry opens. Closing it puts the lobby on top
        // again, which releases exactly one.
        PopUp::Open();
        Frames(6);
        EXPECT_EQ(TakeOpened(), "");
        PopUp::Close();
        Frames(2);
        EXPECT_EQ(TakeOpened(), next);
    }
}

TEST_F(QueueTest, OpensPopUpsWithoutAPanelAtOnceAndLogsExceptions) {
    constexpr int WithoutPanel = UIQueueDefine::IMMEDIATE_OPEN_VIEW;
    Add(1, Lobby::Uid);
    Add(1, WithoutPanel);  // replaces the entry above, which waits for the lobby
    EXPECT_TRUE(queue->IsQueueEmptyByUid(Lobby::Uid));
    Frames(2);
    EXPECT_EQ(TakeOpened(), "1 ");
    queue->AddViewToQueue(
        2, [] { throw std::runtime_error("broken"); }, WithoutPanel);
    Frames(2);
    EXPECT_EQ(loggedProblems.back(), "UI: [UIQueue] 打开界面 2 时发生异常: broken");
    // The exception above must not stop the queue, so later entries still open, in their order.
    Add(3, WithoutPanel);
    Add(4, WithoutPanel);
    Frames(4);
    EXPECT_EQ(TakeOpened(), "3 4 ");
    Add(5, WithoutPanel);
    // Entry 5 has not opened yet, because even entries without a panel wait for a frame.
    queue->ClearQueue();
    Frames(2);
    EXPECT_EQ(TakeOpened(), "");
}

TEST_F(QueueTest, OpensPopUpsWithoutAPanelEvenIfAnotherQueueCancelsTheirWait) {
    Lobby::Open();
    Frames(8);
    for (const bool isRemoved : {false, true}) {
        Add(1, UIQueueDefine::IMMEDIATE_OPEN_VIEW);
        Add(2);
        if (isRemoved) queue->RemoveViewFromQueue(2);
        Frames(3);
        // The lobby is on top, so 2 opens first and interrupts the wait of 1, which must open
        // afterwards. With 2 removed, 1 opens alone.
        EXPECT_EQ(TakeOpened(), isRemoved ? "1 " : "2 1 ");
    }
}

}  // namespace
