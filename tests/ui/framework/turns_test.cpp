#include "ui/framework/turns.h"

#include "assets/package_test.h"
#include "core/app.h"
#include "core/utils/input_utils.h"
#include "engine/tasks/wait.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

namespace {

class StoryPanel : public UIViewBehaviour<UIStory> {};
class RewardPanel : public UIViewBehaviour<UIRewardList> {};
class FlightPanel : public UIViewBehaviour<UIRewardAnimate> {};
class PowerPanel : public UIViewBehaviour<UIPowerChangeTip> {};
class SettingPanel : public UIViewBehaviour<UISetting> {};
class GiftPanel : public LobbyWindow<UIFirstGiftPack> {};
class HomePage : public TabPage<Tab::Game, UIMain> {};
class MessagePanel : public UIViewBehaviour<UITips> {};
class LevelPage : public LobbyPage<UISelectLv> {};
PANEL(StoryPanel);
PANEL(RewardPanel);
PANEL(FlightPanel);
PANEL(PowerPanel);
PANEL(SettingPanel);
PANEL(GiftPanel);
PANEL(HomePage);
PANEL(LevelPage);
PANEL(MessagePanel);

class TurnsTest : public PackageTest {
  protected:
    TurnsTest() {
        engine::SceneObject::Create("App").AddComponent<App>();
        auto& manager = engine::SceneObject::Create("UI").AddComponent<UIMgr>();
        manager.m_Root = &manager.Object();
        const std::string view = "/View\n  UIView m_Canvas=[@]\n  Canvas\n  UIViewProperties\n";
        AddBundle("assetraw/prefabs/ui/uistory", {{"uistory.prefab", view}});
        AddBundle("assetraw/prefabs/ui/common", {{"uirewardlist.prefab", view},
                                                 {"uirewardanimate.prefab", view},
                                                 {"uipowerchangetip.prefab", view}});
        AddBundle("assetraw/prefabs/ui/playerinfo", {{"uisetting.prefab", view}});
        AddBundle("assetraw/prefabs/ui/firstgift", {{"uifirstgiftpack.prefab", view}});
        AddBundle("assetraw/prefabs/ui/tips",
                  {{"uitips.prefab",
                    "/View\n  UIView m_Order=200 m_Canvas=[@]\n  Canvas\n  UIViewProperties\n"}});
        AddBundle("assetraw/prefabs/ui/uimain", {{"uimain.prefab", view}});
        AddBundle("assetraw/prefabs/ui/uiselectlv", {{"uiselectlv.prefab", view}});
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
    // Opens the home page and adds a button to it.
    engine::Button& AddButton() {
        auto& touch = UIMgr::Instance()->Object().AddComponent<engine::EventSystem>();
        InputUtils::SetEventSystem(&touch);
        UIMain::Open();
        TakeOpened();
        engine::SceneObject& page = Panels::Find(UIMain::Info()).View()->Object();
        auto& image = engine::SceneObject::Create("Button", &page).AddComponent<engine::Image>();
        return image.Object().AddComponent<engine::Button>();
    }
    static engine::Vector2 CenterOf(const engine::Button& button) {
        return engine::Rectangle::Of(button.Object())->ScreenRect().Center();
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

// The player can leave the page between the request for a story and its turn.
TEST_F(TurnsTest, ANoticeWaitsUntilThePlayerIsBackOnItsPageOrAtHome) {
    for (const bool isHome : {false, true}) {
        SCOPED_TRACE(isHome);
        UISelectLv::Open();
        TakeOpened();
        UIStory::Open(Record("story "));
        UIRewardList::Open(Record("reward "));
        UISetting::Open();
        EXPECT_EQ(TakeOpened(), "reward ");
        UIRewardList::Close();
        EXPECT_EQ(TakeOpened(), "") << "in front of the page";
        EXPECT_TRUE(Turns::IsIdle()) << "here, guides don't have to wait for the story";
        EXPECT_FALSE(Turns::IsWaiting(UIStory::Info().name));
        isHome ? UIMain::Open() : UISetting::Close();
        UITips::Open();  // a message does not cover the page
        EXPECT_EQ(TakeOpened(), "story ");
        UIStory::Close();
    }
}

// Otherwise the story could open together with the panel that the response opens.
TEST_F(TurnsTest, ANoticeWaitsWhileAPanelIsExpected) {
    UIMain::Open();
    TakeOpened();
    Turns::Turn response = Turns::ExpectPanel();
    UIStory::Open(Record("story "));
    UIRewardList::Open(Record("reward "));
    EXPECT_EQ(TakeOpened(), "reward ");
    UIRewardList::Close();
    EXPECT_EQ(TakeOpened(), "");
    EXPECT_TRUE(Turns::IsIdle(UIStory::Info().name)) << "matches don't wait";
    response.End();
    EXPECT_EQ(TakeOpened(), "story ");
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

// A touch closes the flying rewards. It must also press the button below it, although the change of
// the player's power has waited for the rewards and appears now, while the player still touches the
// screen.
TEST_F(TurnsTest, TheTouchThatClosesTheRewardAnimationAlsoPressesAButton) {
    engine::Button& button = AddButton();
    int clicks = 0;
    button.onClick.Add(button.GetLife(), [&] { ++clicks; });
    UIRewardAnimate::Open();
    UIPowerChangeTip::Open(Record("power "));
    TakeOpened();
    engine::Input::Down(CenterOf(button));
    EXPECT_EQ(TakeOpened(), "power ");
    engine::Input::Up(CenterOf(button));
    Frames(1);
    EXPECT_EQ(clicks, 1);
}

// The reward appears some frames after the server's response, because its view has to load.
TEST_F(TurnsTest, ASecondClickBeforeTheRewardIsVisibleDoesNotBuyAgain) {
    engine::Button& buy = AddButton();
    int bought = 0;
    buy.onClick.Add(buy.GetLife(), [&] {
        ++bought;
        UIRewardList::Open();
    });
    for (int frame = 0; frame < 60 && !UIRewardList::IsOpen(); ++frame) {
        engine::Input::Tap(CenterOf(buy));
        Frames(1);
    }
    EXPECT_TRUE(UIRewardList::IsOpen());
    EXPECT_EQ(bought, 1);
}

// The player taps a button at the moment when a panel opens by itself in front of the page. The tap
// must not press what the panel shows at the same place.
TEST_F(TurnsTest, APanelThatOpensByItselfIgnoresTapsThatWereMeantForThePage) {
    const engine::Button& start = AddButton();
    UIFirstGiftPack::Open();
    for (int frame = 0; frame < 60 && !UIFirstGiftPack::IsOpen(); ++frame) Frames(1);
    ASSERT_TRUE(UIFirstGiftPack::IsOpen());
    engine::SceneObject& panel = Panels::Find(UIFirstGiftPack::Info()).View()->Object();
    auto& image = engine::SceneObject::Create("Claim", &panel).AddComponent<engine::Image>();
    auto& claim = image.Object().AddComponent<engine::Button>();
    int claims = 0;
    claim.onClick.Add(claim.GetLife(), [&] { ++claims; });
    Frames(15);
    engine::Input::Tap(CenterOf(start));
    Frames(15);
    EXPECT_EQ(claims, 0);
    engine::Input::Tap(CenterOf(start));
    Frames(1);
    EXPECT_EQ(claims, 1);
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

// After a story, the game holds other panels back until the server has sent the story's reward.
TEST_F(TurnsTest, HeldNoticesWaitUntilTheTurnEnds) {
    Turns::Turn turn = Turns::HoldNotices();
    UIStory::Open(Record("story "));
    EXPECT_EQ(TakeOpened(), "");
    turn.End();
    EXPECT_EQ(TakeOpened(), "story ");
}

}  // namespace
