// Tests the monitor that finds faults on the screen during automatic play, such as overlapping
// panels.
#include "drive/screen_monitor.h"

#include <gmock/gmock.h>

#include "assets/package_test.h"
#include "core/app.h"
#include "drive/panel_content.h"
#include "drive/text_check.h"
#include "engine/draw/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"

namespace {

// The paths must match the files that the fixture adds to its package, apart from upper and lower
// case: "Prefabs/ui/gift" is found as gift.prefab in assetraw/prefabs/ui. The numbers differ so
// that the panels can be told apart.
struct Gift : Panel<Gift, 1, "Prefabs/ui/gift"> {};
struct News : Panel<News, 2, "Prefabs/ui/news"> {};
struct Question : Panel<Question, 3, "Prefabs/ui/question"> {};
struct Guide : Panel<Guide, 4, "Prefabs/ui/guide"> {};
class GiftPanel : public UIViewBehaviour<Gift> {};
class NewsPanel : public UIViewBehaviour<News> {};
class QuestionPanel : public UIViewBehaviour<Question> {};
class GuidePanel : public UIViewBehaviour<Guide> {};
PANEL(GiftPanel);
PANEL(NewsPanel);
PANEL(QuestionPanel);
PANEL(GuidePanel);

// Builds a small package with four panels instead of the game's own, so that the tests control
// what is on the screen and when. Times in the expected faults follow from the frames that have
// run, at 60 per second and without fractions: 300 frames give 0:05.
class ScreenMonitorTest : public PackageTest {
  protected:
    ScreenMonitorTest() {
        engine::Screen::SetSize(540, 960);
        engine::SceneObject::Create("App").AddComponent<App>();
        engine::SceneObject::Create("Fingers").AddComponent<engine::EventSystem>();
        auto& manager = engine::SceneObject::Create("UI").AddComponent<UIMgr>();
        manager.m_Root = &manager.Object();
        // The monitor reports panels that close before the player can read them. For the text in
        // these panels, it expects 1.4 seconds.
        const std::string view =
            "  UIView m_Canvas=[@]\n  Canvas\n  UIViewProperties\n"
            "  /Paper width=400 height=300\n    Image\n    Button\n"
            "    /Words width=300 height=100\n      Text text=\"你得到了<b>五十</b>个新羽毛球\"\n";
        // Faults name a panel after the root node of its prefab, not after its type: Question has
        // the root UISelectConfirm, and that is the name the tests expect.
        AddBundle("assetraw/prefabs/ui", {{"gift.prefab", "/Gift\n" + view},
                                          {"news.prefab", "/News\n" + view},
                                          {"question.prefab", "/UISelectConfirm\n" + view},
                                          {"guide.prefab",
                                           "/Guide\n  UIView m_Canvas=[@]\n  Canvas\n"
                                           "  UIViewProperties\n"
                                           "  /btnForceButton width=400 height=300\n"
                                           "    /frame left=-20 right=-20 top=-20 bottom=-20\n"
                                           "      Image border=8\n"}});
        Start();
    }
    std::string FaultTexts() const {
        std::string faults;
        for (const ScreenMonitor::Fault& fault : monitor.Faults())
            faults += fault.ToString() + "\n";
        return faults;
    }

    // A member, so it exists before the body of the constructor runs and has seen every panel that
    // a test opens.
    const ScreenMonitor monitor;
};

TEST_F(ScreenMonitorTest, ReportsTwoPanelsThatOpenAutomaticallyAtOnce) {
    Gift::Open();
    Frames(300);
    EXPECT_EQ(FaultTexts(), "");
    News::Open();
    // The fault must appear although Gift had already been open for five seconds: no tap explains
    // why News covers it.
    Frames(300);
    EXPECT_EQ(FaultTexts(), "News opened while Gift was still shown (0:05)\n");
}

TEST_F(ScreenMonitorTest, ReportsTextsThatPlayersCantReadCompletely) {
    Gift::Open();
    Frames(120);
    engine::Text& text = *UIMgr::Opens().front()->Object().GetInChildren<engine::Text>();
    EXPECT_THAT(FindUnreadableTexts(), testing::IsEmpty());
    // The text still fits, but it may now shrink to a size that is hard to read on a phone. No
    // frame runs before the value is reset, so the monitor does not see this state; only the
    // direct call does.
    text.minFontSize = 12;
    EXPECT_THAT(FindUnreadableTexts(), testing::SizeIs(1)) << "too small for a phone";
    text.minFontSize = 0;
    // Without line breaks, the sentence is wider than the 300 units of its rectangle.
    text.wrap = false;
    // The monitor looks at the texts while frames run, so it needs some before it can report.
    // Together with the first 120 these make 140 frames, hence 0:02.
    Frames(20);
    EXPECT_EQ(FaultTexts(), "Gift/Words is too small for \"" + text.text + "\" (0:02)\n");
}

TEST_F(ScreenMonitorTest, ReportsTextsUnderTheFrameAroundAButton) {
    Gift::Open();
    Guide::Open();
    Frames(120);
    // The first open panel is Gift, which was opened before Guide and is the one that has a text.
    engine::Text& text = *UIMgr::Opens().front()->Object().GetInChildren<engine::Text>();
    text.alignment = engine::TextAlignment::MiddleCenter;
    // The button is 300 high and the frame reaches 20 beyond it, so its upper edge lies 170 above
    // the middle (150 + 20). At 0 the text stands in the hollow of the frame. At 160 its rectangle
    // spans 110 to 210 and the edge runs through it. At 220 it begins at 170, just outside.
    for (const auto& [y, isCovered] : {std::pair(0, false), {160, true}, {220, false}}) {
        text.Rectangle().anchoredPosition = {0, static_cast<float>(y)};
        EXPECT_EQ(!FindUnreadableTexts().empty(), isCovered) << y << " units above the middle";
    }
}

TEST_F(ScreenMonitorTest, FindsWhatAPanelShowsDifferentlyThanBefore) {
    Gift::Open();
    Frames(120);
    // This reading stays the point of comparison for all later ones, so the differences add up in
    // the course of the test.
    const PanelContent before = ReadPanel("Gift");
    engine::SceneObject& paper = UIMgr::Opens().front()->Object().Child(0);
    EXPECT_THAT(Differences(before, ReadPanel("Gift")), testing::IsEmpty());
    paper.GetInChildren<engine::Text>()->text = "3";
    // Only the node whose own content has changed is named, not the ones above it.
    EXPECT_THAT(Differences(before, ReadPanel("Gift")), testing::ElementsAre("Gift/Paper/Words"));
    paper.SetActive(false);
    // Hiding a node also hides what lies below it, so both are named.
    EXPECT_THAT(Differences(before, ReadPanel("Gift")),
                testing::ElementsAre("Gift/Paper", "Gift/Paper/Words"));
}

TEST_F(ScreenMonitorTest, AllowsAPanelThatThePlayerOpensOverAnother) {
    Gift::Open();
    Frames(20);
    // The tap comes ten frames before News opens, which is close enough for the monitor to take
    // the panel as the player's doing.
    engine::Input::Tap({270, 480});
    Frames(10);
    News::Open();
    Frames(300);
    EXPECT_EQ(FaultTexts(), "");
}

TEST_F(ScreenMonitorTest, ReportsAPanelThatOpensOverAQuestion) {
    Gift::Open();
    Frames(120);
    // This tap explains why Question takes the place of Gift one frame later. It no longer
    // explains News, which opens 180 frames, or three seconds, after that.
    engine::Input::Tap({270, 480});
    Frames(1);
    Gift::Close();
    Question::Open();
    Frames(180);
    EXPECT_EQ(FaultTexts(), "");
    News::Open();
    Frames(60);
    EXPECT_EQ(FaultTexts(), "News opened while UISelectConfirm was still shown (0:05)\n");
}

// The text needs 1.4 seconds, or 84 frames. After 100 frames the panel may close. After 30 it may
// close only if the player has tapped.
TEST_F(ScreenMonitorTest, ReportsAPanelThatClosesBeforeItCanBeRead) {
    struct Case {
        int frames;
        bool isTapped;
        const char* faults;
    };
    for (const Case& panelCase :
         {Case{100, false, ""}, Case{30, true, ""},
          Case{30, false, "Gift closed before it could be read (0:05)\n"}}) {
        Gift::Open();
        Frames(panelCase.frames);
        if (panelCase.isTapped) engine::Input::Tap({270, 480});
        Frames(1);
        Gift::Close();
        // Lets time pass before the faults are read, and separates this case from the next
        // opening.
        Frames(70);
        // The monitor collects faults over the whole loop, so the case with the fault must come
        // last. It closes the panel after 171 + 101 + 31 = 303 frames, hence 0:05.
        EXPECT_EQ(FaultTexts(), panelCase.faults) << panelCase.frames;
    }
}

// A panel that appears right after a tap may cover others, but must still be readable.
TEST_F(ScreenMonitorTest, ReportsAPanelThatClosesTooSoonAfterATap) {
    Gift::Open();
    Frames(120);
    engine::Input::Tap({270, 480});
    Frames(1);
    Gift::Close();
    News::Open();
    Frames(30);
    News::Close();
    Frames(70);
    EXPECT_EQ(FaultTexts(), "News closed before it could be read (0:02)\n");
}

}  // namespace
