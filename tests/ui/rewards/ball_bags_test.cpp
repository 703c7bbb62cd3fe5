/*
 * Plays through the ball bag panel as a player would: a tap on a button requests the bags, a swipe
 * tears one open, and further taps close the unboxing panel until the reward list appears. Time
 * passes only where a test calls Run, so each step needs enough of it before the next one. The
 * checks compare the requests sent, the visible nodes and the count of input blocks, which has to
 * return to zero however the opening ends.
 */
#include "core/utils/input_utils.h"
#include "engine/draw/camera.h"
#include "engine/draw/line.h"
#include "engine/draw/screen.h"
#include "support/lobby_test.h"
#include "ui/panels/rewards.h"

namespace {

class BallBagsTest : public LobbyTest {
  protected:
    // Gives the player some ball bags and opens their panel. Waits until the animation in which the
    // bag drops in has ended.
    void OpenPanel(int bags) {
        GiveItem(60006, bags);
        Ui_BallBag::Open();
        Run(2);
        TakeRequests();
    }
    // Drags to the right from a point at a quarter of the screen's width and height. A share of
    // 0.4 ends at 0.25 + 0.4 = 0.65 of the width, so the finger stays on the screen. The wait at
    // the end leaves time for what the swipe sets off.
    static void Swipe(float screenShare) {
        const engine::Vector2 screen = engine::Screen::Size(), from = screen * 0.25f;
        engine::Input::Down(from);
        Run(0.05);
        engine::Input::Move({from.x + screen.x * screenShare, from.y});
        engine::Input::Up({from.x + screen.x * screenShare, from.y});
        Run(2);
    }
};

TEST_F(BallBagsTest, OpensABagWithASwipe) {
    // Together with the simple bag of a new player these make ten, so opening ten leaves none and
    // the hint about missing bags appears at the end.
    OpenPanel(9);
    EXPECT_TRUE(Node<Ui_BallBag>("btnTen").ActiveInHierarchy());
    Tap<Ui_BallBag>("btnTen");
    Run(1);
    EXPECT_EQ(TakeRequests(), "OpenBoxReq ");
    EXPECT_FALSE(Node<Ui_BallBag>("content").ActiveInHierarchy());
    Swipe(0.3f);
    EXPECT_TRUE(Node<Ui_BallBag>("swipeTip").ActiveInHierarchy()) << "too short";
    Swipe(0.4f);
    // The limit of 20 taps turns a panel that does not close into a failed check instead of an
    // endless loop.
    for (int taps = 0; UiBagUnboxing::IsOpen() && taps < 20; ++taps) Tap<UiBagUnboxing>("closeBtn");
    EXPECT_TRUE(UIRewardList::IsOpen());
    EXPECT_TRUE(Node<Ui_BallBag>("content").ActiveInHierarchy());
    EXPECT_TRUE(Node<Ui_BallBag>("notHaveTips").ActiveInHierarchy());
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

TEST_F(BallBagsTest, SelectsAnotherBagAfterTheLastOfAKind) {
    // The panel first selects this bag. Opening it moves the selection to the simple bag, and
    // opening that one leaves nothing else to select.
    GiveItem(60007, 1);
    OpenPanel(0);  // a new player has one simple bag
    const auto open = [] {
        Tap<Ui_BallBag>("btnOnce");
        Run(1);
        Swipe(0.4f);
        for (int taps = 0; UiBagUnboxing::IsOpen() && taps < 20; ++taps)
            Tap<UiBagUnboxing>("closeBtn");
        UIRewardList::Close();
        Run(0.5);
        return Text<Ui_BallBag>("bagName");
    };
    EXPECT_EQ(Text<Ui_BallBag>("bagName"), "高级球拍包");
    EXPECT_EQ(open(), "普通球拍包");
    EXPECT_EQ(open(), "普通球拍包") << "after the very last bag, the selection stays";
    EXPECT_TRUE(Node<Ui_BallBag>("notHaveTips").ActiveInHierarchy());
}

TEST_F(BallBagsTest, ZipIsAsLongAsTheSwipeOnAnyScreen) {
    for (const auto& [width, height] :
         {std::pair{540, 1260}, {540, 960}, {900, 1200}, {1200, 900}}) {
        engine::Screen::SetSize(width, height);
        OpenPanel(1);
        Tap<Ui_BallBag>("btnOnce");
        Run(1);
        const engine::SceneObject& studio =
            *engine::SceneObject::FindActive("SinglePhotostudio_bag(Clone)");
        const auto& camera = *studio.Find("camera")->Get<engine::Camera>();
        engine::SceneObject& zip = *studio.Find("bag/bag60006/zip");
        const auto& points = zip.Get<engine::LineRenderer>()->points;
        const auto across = [&](engine::Vector3 point) {
            return camera.WorldToViewport(zip.Transform().ToWorld() * point).x;
        };
        const float image =
            Node<Ui_BallBag>("targetRaw").Get<engine::Rectangle>()->ScreenRect().width;
        // The camera gives positions as shares of its picture, so the difference is multiplied by
        // the width at which the picture is shown. On a screen 540 wide, the zip must cover more
        // than 180. A third lies between the swipe of 0.3 that is too short and the one of 0.4
        // that suffices.
        EXPECT_GT((across(points.back()) - across(points.front())) * image, width / 3) << width;
        Ui_BallBag::Close();
        Run(0.5);
    }
}

TEST_F(BallBagsTest, UnblocksInputAfterARefusalOrWhenClosed) {
    OpenPanel(1);
    SimulateFaults("code 102 for OpenBoxReq");
    Tap<Ui_BallBag>("btnOnce");
    EXPECT_TRUE(Node<Ui_BallBag>("content").ActiveInHierarchy());
    EXPECT_EQ(InputUtils::InputBlock(), 0);
    SimulateFaults("");
    Tap<Ui_BallBag>("btnOnce");
    // Closes the panel while the bag still waits for its swipe. The long run then proves that
    // nothing opens the reward list later.
    Ui_BallBag::Close();
    Run(3);
    EXPECT_EQ(InputUtils::InputBlock(), 0);
    EXPECT_FALSE(UIRewardList::IsOpen());
}

}  // namespace
