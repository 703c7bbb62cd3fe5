#include "ui/framework/turns.h"

#include "assets/package_test.h"
#include "core/app.h"
#include "core/utils/input_utils.h"
#include "engine/tasks/wait.h"
#include "engine/ui/input.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

class StoryPanel : public UIViewBehaviour<UIStory> {};
class RewardPanel : public UIViewBehaviour<UIRewardList> {};
class FlightPanel : public UIViewBehaviour<UIRewardAnimate> {};
class SettingPanel : public UIViewBehaviour<UISetting> {};
class GiftPanel : public LobbyWindow<UIFirstGiftPack> {};
PANEL(StoryPanel);
PANEL(RewardPanel);
PANEL(FlightPanel);
PANEL(SettingPanel);
PANEL(GiftPanel);

class TurnsTest : public PackageTest {
  protected:
    TurnsTest() {
        engine::SceneObject::Create("App").AddComponent<App>();
        auto& manager = engine::SceneObject::Create("UI").AddComponent<UIMgr>();
        manager.m_Root = &manager.Object();
        const std::string view = "/View\n  UIView m_Canvas=[@]\n  Canvas\n  UIViewProperties\n";
        AddBundle("assetraw/prefabs/ui/uistory", {{"uistory.prefab", view}});
        AddBundle("assetraw/prefabs/ui/common",
                  {{"uirewardlist.prefab", view}, {"uirewardanimate.prefab", view}});
        AddBundle("assetraw/prefabs/ui/playerinfo", {{"uisetting.prefab", view}});
        AddBundle("assetraw/prefabs/ui/firstgift", {{"uifirstgiftpack.prefab", view}});
        Start();
    }
    // Waits a second, then returns the names of all panels that have opened since the last call.
    std::string TakeOpened() {
        Frames(60);
        return std::exchange(opened, {});
    }
    std::function<void()> Record(const char* name) {
        return [this, name] { opened += name; };
    }

    std::string opened;
};

TEST_F(TurnsTest, OpensListedPanelsOneAfterAnotherInTheListedOrder) {
    UIStory::Open(Record("story 1 "));
    UIStory::Open(Record("story 2 "));
    Frames(2);
    UIRewardList::Open(Record("reward "));  // comes later than the stories, but is shown first
    EXPECT_EQ(TakeOpened(), "reward ");
    // The player opens this panel, so it does not have to wait for the others.
    UISetting::Open(Record("settings "));
    EXPECT_EQ(TakeOpened(), "settings ");
    EXPECT_FALSE(Turns::IsIdle());
    EXPECT_FALSE(Turns::IsIdle(UIStory::Info().name));
    EXPECT_TRUE(Turns::IsIdle(UIRewardList::Info().name)) << "no entry before it is shown or waits";
    for (const char* const story : {"story 1 ", "story 2 "}) {
        UIRewardList::IsOpen() ? UIRewardList::Close() : Panels::Find(UIStory::Info()).Close();
        EXPECT_EQ(TakeOpened(), story);
    }
    UIStory::Close();
    EXPECT_TRUE(Turns::IsIdle());
}

// Otherwise a story or a guide could open together with the panel that the player has just opened.
TEST_F(TurnsTest, NoticesWaitWhileAPanelIsLoading) {
    UISetting::Open();
    EXPECT_FALSE(Turns::IsIdle());
    TakeOpened();
    EXPECT_TRUE(UISetting::IsOpen());
    EXPECT_TRUE(Turns::IsIdle());
}

TEST_F(TurnsTest, InputIsBlockedWhileAStoryIsLoading) {
    UIStory::Open();
    for (int frame = 0; frame < 60 && InputUtils::InputBlock() == 0; ++frame) Frames(1);
    EXPECT_EQ(InputUtils::InputBlock(), 1);
    EXPECT_FALSE(UIStory::IsOpen());
    TakeOpened();
    EXPECT_EQ(InputUtils::InputBlock(), 0);
    EXPECT_TRUE(UIStory::IsOpen());
}

TEST_F(TurnsTest, DoesNotOpenAWaitingPanelThatWasClosed) {
    UIRewardList::Open();
    UIStory::Open(Record("story "), Record("no story "));
    TakeOpened();
    UIStory::Close();
    EXPECT_EQ(TakeOpened(), "no story ");
    UIRewardList::Close();
    EXPECT_EQ(TakeOpened(), "");
}

TEST_F(TurnsTest, ATouchClosesTheRewardAnimationAndOpensTheNextPanel) {
    UIRewardAnimate::Open();
    UIRewardList::Open(Record("reward "));
    EXPECT_EQ(TakeOpened(), "");
    engine::Input::Tap({1, 1});
    EXPECT_EQ(TakeOpened(), "reward ");
}

TEST_F(TurnsTest, OpensAPanelOnceAfterADoubleClick) {
    for (int tap = 0; tap < 2; ++tap) {
        UIFirstGiftPack::Open();
        Frames(3);
    }
    TakeOpened();
    EXPECT_TRUE(UIFirstGiftPack::IsOpen());
    Panels::Find(UIFirstGiftPack::Info()).Close();
    TakeOpened();
    EXPECT_FALSE(UIFirstGiftPack::IsOpen());
}

TEST_F(TurnsTest, AWaitingWindowIsCancelledWhenItsTabCloses) {
    for (const bool isOpenedAgain : {false, true}) {
        Turns::Turn turn = Turns::HoldNotices();
        UIFirstGiftPack::Open();
        Frames(3);
        Tell(EventsDef::ON_TAB_CLOSE, Tab::Game);
        if (isOpenedAgain) UIFirstGiftPack::Open();
        turn.End();
        TakeOpened();
        EXPECT_EQ(UIFirstGiftPack::IsOpen(), isOpenedAgain);
    }
}

// After a story, the game holds other panels back until the server has sent the story's reward.
TEST_F(TurnsTest, HeldNoticesWaitUntilTheTurnEnds) {
    Turns::Turn turn = Turns::HoldNotices();
    UIStory::Open(Record("story "));
    EXPECT_EQ(TakeOpened(), "");
    turn.End();
    EXPECT_EQ(TakeOpened(), "story ");
}

}  // namespace
