/*
 * Plays the lobby's guides through real panels and input: a test writes guide tables, hands guide
 * IDs to the player's data, lets time run, taps on the screen, and checks which panels are open
 * and which requests were sent. The tables must be loaded before the IDs are handed over.
 * LobbyGuides then reacts frame by frame, so a test has to let time pass before it looks at the
 * result. The durations are part of the tests: many of them fall just before or just after the
 * moment at which a guide appears, hides or moves to its next step.
 */
#include "guide/lobby/lobby_guides.h"

#include "core/events/guide_events.h"
#include "data/guide/guide_data.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "engine/draw/screen.h"
#include "support/lobby_test.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

namespace {

class LobbyGuidesTest : public LobbyTest {
  protected:
    LobbyGuidesTest() {
        // Without these values, the lobby would open the first story and start the first match.
        player.plotData->UpdatePlotIds(std::vector<int>());
        player.battleLvData->data->bestLv = 2;
        // Leaves no guides pending except those that a test adds itself.
        player.guideData->forceGuids.clear();
        player.guideData->weakGuids.clear();
        guides.Init();
        // Ties the guides to the Update phase, so that each Run also advances them.
        engine::During(engine::Phase::Update).Add(GetLife(), [this] { guides.OnFrame(); });
        UIBottomMenu::Open();
        Run(0.5);
    }
    ~LobbyGuidesTest() override { GuideModule::Use(nullptr); }

    // The target is pasted into a CSV row as it stands. A list of several panels contains a comma
    // and therefore needs its own quotes, as in "\"[uimain,uiselectlv]\",1,tagMain". Kinds 2 and 4
    // are used without a button and end with a tap anywhere.
    struct Step {
        // For example "[uimain],1,BtnPve": the panels, the kind of click, and the button.
        std::string target;
        int wait = 0;            // milliseconds
        bool endsGuide = false;  // the guide counts as completed when this step begins
    };
    // Adds a guide to the tables. Call this before StartGuides() with the guide's ID.
    void AddGuide(int guide, bool isForced, const std::vector<Step>& steps) {
        std::string ids;
        for (const Step& step : steps) {
            // Step IDs go on counting across guides: if the first guide has two steps, it gets
            // "1,2" and the next guide starts with 3.
            ids += (ids.empty() ? "" : ",") + std::to_string(++lastStep_);
            // The twelve values must match the header below. The target fills three columns,
            // endsGuide goes to is_auto_complete and wait to trigger_num, so a first step with a
            // wait of 2900 becomes "1,[uimain],1,BtnPve,1,0,0,0,0,,0,2900".
            steps_ += fmt::format("{},{},1,0,{},0,0,,0,{}\n", lastStep_, step.target,
                                  int{step.endsGuide}, step.wait);
        }
        groups_ += fmt::format("{},\"[{}]\",0,[],{},0,0,\n", guide, ids, isForced ? 1 : 2);
        // The rows of earlier calls are loaded again together with the new ones. Load returns a
        // text that is empty on success, so joining both results reports a failure of either
        // table.
        EXPECT_EQ(GuideStepManager::Load("id,trigger_windows,condition_type,condition_num,talk_id,"
                                         "is_pause,is_auto_complete,is_transparent,rotate,des,"
                                         "trigger_type,trigger_num\n" +
                                         steps_) +
                      GuideStepGroupManager::Load("id,step_id,trigger_type,trigger_num,guide_type,"
                                                  "is_cycle,guide_group_id,des\n" +
                                                  groups_),
                  "");
    }
    // Adds to the guides that are already pending: a weak guide handed over earlier comes back
    // after a forced one from a later call.
    void StartGuides(const std::vector<int>& ids) { player.guideData->SetGuidsData(ids); }
    void StartGuides(bool isForced, const std::vector<Step>& steps) {
        AddGuide(1, isForced, steps);
        StartGuides({1});
    }
    // Taps on the position of a button, even if the button is covered by a guide.
    template <class Panel>
    static void Press(std::string_view name, double seconds = 0.5) {
        // Sends a tap to the centre of the button's rectangle instead of calling its handler, so
        // whatever lies on top there receives it. Running on afterwards gives panels time to
        // react; with 0 seconds, the caller can watch the first frames itself.
        engine::Input::Tap(
            Node<Panel>(name).template Get<engine::Rectangle>()->ScreenRect().Center());
        Run(seconds);
    }

    static bool IsVisible(const std::string& node) {
        return engine::SceneObject::FindActive("UIGuideView(Clone)/uiGudieItem/" + node);
    }

    LobbyGuides& guides = LobbyGuides::GetInstance();

  private:
    int lastStep_ = 0;
    std::string steps_, groups_;
};

TEST_F(LobbyGuidesTest, ForcedGuideAllowsOnlyTheButtonsOfItsSteps) {
    StartGuides(true, {{"[uimain],1,BtnPve"}, {"\"[uimain,uiselectlv]\",1,tagMain"}});
    Run(0.5);
    ASSERT_TRUE(UIGuideView::IsOpen());
    EXPECT_TRUE(guides.IsInForceGuide());
    // Reading the requests also clears them, so the next check sees just what the tap on btnClub
    // causes.
    EXPECT_EQ(TakeRequests(), "StartGuideReq ");
    EXPECT_TRUE(IsVisible("NodeDialog"));

    Press<UIMain>("btnClub");
    EXPECT_EQ(TakeRequests(), "");
    // The short run stops between the two steps, when the page has changed but the view for the
    // second step is not open yet.
    Press<UIMain>("BtnPve", 0.1);
    EXPECT_TRUE(UISelectLv::IsOpen());
    EXPECT_FALSE(UIGuideView::IsOpen());
    Run(0.5);
    EXPECT_TRUE(UIGuideView::IsOpen());  // the guide now points at a button of the menu
    Press<UIBottomMenu>("tagMain");
    EXPECT_FALSE(UISelectLv::IsOpen() || UIGuideView::IsOpen() || guides.IsInGuide());
    EXPECT_EQ(TakeRequests(), "EndGuideReq ");
    EXPECT_FALSE(player.guideData->HasGuide(1));
}

TEST_F(LobbyGuidesTest, StepThatLeadsToTheHomePageIsSkippedThere) {
    const std::string toHome = "\"[uimain,uiselectlv]\",1,tagMain";
    // The first and last steps are the same, but the last one is not skipped, because the step
    // between them leaves the home page.
    StartGuides(true, {{toHome}, {"[uimain],1,BtnPve"}, {toHome}});
    Run(0.5);
    ASSERT_TRUE(UIGuideView::IsOpen());
    Press<UIMain>("BtnPve");
    EXPECT_TRUE(UISelectLv::IsOpen() && UIGuideView::IsOpen());
    Press<UIBottomMenu>("tagMain");
    EXPECT_FALSE(UISelectLv::IsOpen() || UIGuideView::IsOpen());
    EXPECT_EQ(TakeRequests(), "StartGuideReq EndGuideReq ");
}

TEST_F(LobbyGuidesTest, ForcedGuideCanBeSkippedAfterADelay) {
    StartGuides(true, {{"[uimain],1,BtnPve"}});
    while (!UIGuideView::IsOpen()) Run(0.05);
    // The loop above advances in small steps, so this check comes right after the view opens,
    // before the skip button appears.
    EXPECT_FALSE(Node<UIGuideView>("BtnSkip").ActiveSelf());
    Run(0.6);
    Press<UIGuideView>("BtnSkip");
    EXPECT_FALSE(UIGuideView::IsOpen() || UISelectLv::IsOpen());
    EXPECT_EQ(TakeRequests(), "StartGuideReq EndGuideReq ");
}

TEST_F(LobbyGuidesTest, WeakGuideEndsWithAnyClickAndWaitsForForcedGuides) {
    AddGuide(1, false, {{"[uimain],1,TreasureBoxBtn"}});
    AddGuide(2, true, {{"[uimain],1,BtnPve"}});
    StartGuides({1});
    Run(0.5);
    EXPECT_TRUE(guides.IsInWeakGuide());
    StartGuides({2});
    Run(0.5);
    EXPECT_TRUE(guides.IsInForceGuide() && !guides.IsInWeakGuide());
    Run(5);
    // Skipping the forced guide brings back the weak one, which was put off and not dropped.
    Press<UIGuideView>("BtnSkip", 1);
    EXPECT_TRUE(guides.IsInWeakGuide() && !guides.IsInForceGuide());
    EXPECT_FALSE(Node<UIGuideView>("BtnSkip").ActiveSelf());
    Press<UIMain>("BtnPve");
    EXPECT_FALSE(UIGuideView::IsOpen() || guides.IsInGuide());
    EXPECT_TRUE(UISelectLv::IsOpen()) << "the click that ends the guide must also reach the button";
}

TEST_F(LobbyGuidesTest, ForcedGuideOfAnotherPageDoesNotBlockWeakGuides) {
    AddGuide(1, true, {{"[uimain],1,TreasureBoxBtn"}});
    AddGuide(2, false, {{"[uiselectlv],2,"}});
    // Guide 1 belongs to the main page and guide 2 to the level selection. Once the page changes,
    // the forced guide can't be shown and must give way, although it is not finished.
    StartGuides({1, 2});
    while (!guides.IsInForceGuide()) Run(1 / 60.0);
    Press<UIMain>("BtnPve");  // just before the guide's panel blocks this button
    ASSERT_TRUE(UISelectLv::IsOpen());
    Run(2);
    EXPECT_TRUE(guides.IsInWeakGuide() && !guides.IsInForceGuide());
}

TEST_F(LobbyGuidesTest, WeakGuideBlocksOnlyTapsOnItsBubble) {
    AddGuide(1, false, {{"[uimain],1,TreasureBoxBtn"}});
    AddGuide(2, false, {{"[uimain],1,TreasureBoxBtn"}});
    const auto centerOf = [](const engine::SceneObject& node) {
        return engine::Rectangle::Of(node)->ScreenRect().Center();
    };
    StartGuides({1});
    Run(0.5);
    engine::Input::Tap(centerOf(*Node<UIGuideView>("uiGudieItem").Find("NodeDialog")));
    Run(0.5);
    EXPECT_FALSE(UIGuideView::IsOpen() || UiMore::IsOpen())
        << "a tap on the bubble must not reach the button behind it";

    // If a guide appears while the player holds a button down, the release must still click this
    // button.
    const engine::Vector2 position = centerOf(Node<UIMain>("BtnPve"));
    engine::Input::Down(position);
    StartGuides({2});
    while (!UIGuideView::IsOpen()) Run(1 / 60.0);
    engine::Input::Up(position);
    Run(0.5);
    EXPECT_TRUE(UISelectLv::IsOpen());
}

TEST_F(LobbyGuidesTest, TapAnywhereThatEndsAStepClicksNoButton) {
    const engine::Vector2 middle = engine::Screen::Size() * 0.5f;
    // The finger goes down before the guide starts and stays there, so the view has to wait for
    // the release.
    engine::Input::Down(middle);
    StartGuides(false, {{"[uimain],2,"}, {"[uimain],4,"}});
    Run(0.5);
    EXPECT_FALSE(UIGuideView::IsOpen()) << "it would block a button that the player is pressing";
    engine::Input::Up(middle);
    Run(0.5);
    for (int step = 0; step < 2; ++step) {
        ASSERT_TRUE(UIGuideView::IsOpen());
        Press<UIMain>("BtnPve");
        EXPECT_FALSE(UISelectLv::IsOpen());
    }
    EXPECT_FALSE(UIGuideView::IsOpen());
}

TEST_F(LobbyGuidesTest, BubbleDoesNotCoverItsButton) {
    engine::Rectangle& button = *engine::Rectangle::Of(Node<UIMain>("BtnPve"));
    button.SetHeight(600);
    StartGuides(true, {{"[uimain],1,BtnPve"}});
    Run(0.5);
    const engine::SceneObject& bubble = *Node<UIGuideView>("uiGudieItem").Find("NodeDialog");
    // The y of a rectangle is its lower edge, and y grows upwards: the bubble must lie entirely
    // above the button.
    EXPECT_GT(engine::Rectangle::Of(bubble)->ScreenRect().y, button.ScreenRect().Top());
    button.anchoredPosition.y += 650;
    Run(0.1);
    EXPECT_LT(engine::Rectangle::Of(bubble)->ScreenRect().Top(), button.ScreenRect().y)
        << "there is no room above the button";
    const auto center = [](const engine::Rectangle& node) { return node.ScreenRect().Center().y; };
    const float middle = center(*engine::Rectangle::Of(Node<UIGuideView>("uiGudieItem")));
    button.SetHeight(1100);
    // The height is changed first, because the centre is measured here. Dividing by PixelsPerUnit
    // turns pixels into units, and -50 puts the centre 50 units below the middle. With a height of
    // 1100, the button reaches 500 units above the middle and 600 below it, which leaves more room
    // above.
    button.anchoredPosition.y += (middle - center(button)) / button.PixelsPerUnit() - 50;
    Run(0.1);
    EXPECT_GT(center(*engine::Rectangle::Of(bubble)), middle)
        << "there is too little room on both sides, but more above the button";
}

TEST_F(LobbyGuidesTest, WeakGuideHidesWhileAnotherPanelIsOpen) {
    StartGuides(false, {{"[uimain],1,BtnPve"}});
    Run(0.5);
    UISelectConfirm::Open();
    Run(0.1);
    EXPECT_FALSE(UIGuideView::IsOpen());
    // The guide must not come back by itself after a while, as long as the other panel is open.
    Run(2);
    EXPECT_FALSE(UIGuideView::IsOpen());
    UISelectConfirm::Close();
    Run(0.5);
    EXPECT_TRUE(UIGuideView::IsOpen());
}

TEST_F(LobbyGuidesTest, WeakGuideStaysWhileAMessageAppearsAndDisappears) {
    StartGuides(false, {{"[uimain],1,BtnPve"}});
    Run(0.5);
    UITips::Show("章节未解锁");
    bool wasShown = false;
    for (int i = 0; i < 60; ++i) {
        Run(0.05);
        ASSERT_TRUE(UIGuideView::IsOpen()) << i;
        // Without this flag, the test would also pass if the message never appeared.
        wasShown |= UITips::IsOpen();
    }
    EXPECT_TRUE(wasShown && !UITips::IsOpen());
}

TEST_F(LobbyGuidesTest, ForcedGuideHidesWhileItsButtonIsMissing) {
    engine::SceneObject& button = Node<UIMain>("BtnPve");
    button.SetActive(false);
    StartGuides(true, {{"[uimain],1,BtnPve"}});
    Run(1);
    EXPECT_FALSE(UIGuideView::IsOpen());
    button.SetActive(true);
    Run(1.1);
    EXPECT_TRUE(UIGuideView::IsOpen());
    button.SetActive(false);
    Run(0.1);
    EXPECT_FALSE(UIGuideView::IsOpen());
    button.SetActive(true);
    Run(1);
    Press<UIMain>("BtnPve");
    EXPECT_TRUE(UISelectLv::IsOpen());
}

TEST_F(LobbyGuidesTest, StepWaitsUntilItsPanelHasBeenOnTopWithoutInterruption) {
    StartGuides(true, {{"[uimain],1,BtnPve", 2900}});
    Run(1.9);
    UISelectConfirm::Open();
    Run(0.5);
    UISelectConfirm::Close();
    // Before and after the interruption, the page was on top for 1.9 + 1.9 = 3.8 seconds, more
    // than the 2.9 required. The guide must still be closed, because the wait starts again; one
    // more second completes 1.9 + 1 = 2.9.
    Run(1.9);
    EXPECT_FALSE(UIGuideView::IsOpen());
    Run(1);
    EXPECT_TRUE(UIGuideView::IsOpen());
}

TEST_F(LobbyGuidesTest, PageDoesNotFlashBetweenTwoSteps) {
    // Returns the brightness of the bar with the tabs, from 0 to 255.
    const auto brightness = [] {
        const engine::Texture& frame = engine::Screen::Draw();
        const std::size_t row = static_cast<std::size_t>(frame.height) - 10;
        return static_cast<int>(frame.pixels[row * static_cast<std::size_t>(frame.width) + 10] &
                                0xFF);
    };
    const int bright = brightness();
    int last = bright, largestStep = 0, brightest = 0;
    // Checks every frame. The brightest value starts anew with each call, but largestStep and last
    // carry over, so the final check covers all the fades. The change is computed before last is
    // overwritten.
    const auto watch = [&](double seconds) {
        brightest = 0;
        for (double time = 0; time < seconds; time += 1 / 60.0) {
            Run(1 / 60.0);
            const int now = brightness();
            largestStep = std::max(largestStep, std::abs(now - last));
            brightest = std::max(brightest, last = now);
        }
    };
    StartGuides(true, {{"[uimain],2,"}, {"[uimain],2,"}});
    watch(1);
    const int dark = last;
    EXPECT_LT(dark, bright / 2);
    // Runs for 0 seconds, so that watch sees the frames right after the tap, where a flash would
    // occur.
    Press<UIMain>("BtnPve", 0);
    watch(1);
    EXPECT_TRUE(UIGuideView::IsOpen());
    EXPECT_LE(brightest, dark + 2) << "the page flashed before the second step";
    Press<UIMain>("BtnPve", 0);
    watch(1);
    EXPECT_FALSE(UIGuideView::IsOpen());
    EXPECT_EQ(last, bright);
    EXPECT_LT(largestStep, bright / 4) << "the veil must fade in and out";
}

TEST_F(LobbyGuidesTest, ForcedGuideWaitsUntilThePlayerReleasesAButton) {
    const engine::Vector2 button =
        engine::Rectangle::Of(Node<UIMain>("BtnPve"))->ScreenRect().Center();
    engine::Input::Down(button);
    StartGuides(true, {{"[uimain],1,TreasureBoxBtn"}});
    Run(2);
    EXPECT_FALSE(UIGuideView::IsOpen());
    engine::Input::Up(button);
    // The release still clicks the button that was held, and this opens the level selection
    // instead of the guide's page.
    Run(1);
    EXPECT_TRUE(UISelectLv::IsOpen());
}

// The tabs reach down to the edge of the screen, and each one touches its neighbours.
TEST_F(LobbyGuidesTest, FrameOfATabCoversNeitherTheEdgeNorItsNeighbours) {
    AddGuide(1, true, {{"[uimain],1,tagRole"}});
    AddGuide(2, true, {{"[uimain],1,TreasureBoxBtn"}});
    StartGuides({1, 2});
    const auto isFrameLarger = [] {
        bool isLarger = false;
        for (int i = 0; i < 60; ++i) {  // the size of the frame changes all the time
            Run(1 / 60.0);
            const auto rect = [](const char* node) {
                return engine::Rectangle::Of(Node<UIGuideView>(node))->ScreenRect();
            };
            const engine::Rect frame = rect("frame"), button = rect("btnForceButton");
            // Compares the left and lower edges, where a frame around a tab would cover a
            // neighbour or leave the screen.
            isLarger |= frame.x < button.x || frame.y < button.y;
        }
        return isLarger;
    };
    Run(1);
    EXPECT_FALSE(isFrameLarger());
    Run(4);
    Press<UIGuideView>("BtnSkip", 1);
    EXPECT_TRUE(isFrameLarger()) << "other buttons have room for badges at their edges";
}

TEST_F(LobbyGuidesTest, StartsTheNextGuideIfTheServerRefusesOne) {
    AddGuide(1, true, {{"[uimain],1,BtnPve"}});
    AddGuide(2, true, {{"[uimain],9,"}});  // skipped, because click kind 9 does not exist
    AddGuide(3, true, {{"[uimain],2,"}});
    SimulateFaults("code 102 for StartGuideReq");
    StartGuides({1});
    Run(1);
    EXPECT_FALSE(UIGuideView::IsOpen() || guides.IsInGuide());
    SimulateFaults("");
    StartGuides({2, 3, 4});
    Run(1);
    // Two start requests are expected in total, although four IDs were handed over: guide 2 is
    // skipped, and guide 4 was never added to the tables.
    EXPECT_EQ(TakeRequests(), "StartGuideReq StartGuideReq ");
    EXPECT_TRUE(IsVisible("TxtClickSceenTips"));
    Press<UIMain>("BtnPve");  // guide 3 ends with a tap at any position
    EXPECT_FALSE(UIGuideView::IsOpen() || UISelectLv::IsOpen());
    EXPECT_EQ(TakeRequests(), "EndGuideReq ");
}

TEST_F(LobbyGuidesTest, SkipsGuidesThatThePlayerHasAlreadyCompleted) {
    AddGuide(1, true, {{"[uimain],1,BtnPve"}});
    AddGuide(2, true, {{"[uimain],2,"}});
    // Just the server knows that guide 1 is completed. The guide is therefore requested like any
    // other, then dropped from the player's data without being shown, and guide 2 follows.
    server->Player().progress.endedGuides = {1};
    StartGuides({1, 2});
    Run(1);
    EXPECT_EQ(TakeRequests(), "StartGuideReq StartGuideReq ");
    EXPECT_TRUE(IsVisible("TxtClickSceenTips"));
    EXPECT_EQ(player.guideData->forceGuids, std::set{2});
}

// The first step is skipped on the home page, so the player has not seen anything of the guide yet.
TEST_F(LobbyGuidesTest, GuideEndsIfThePlayerDoesWhatItTeachesBeforeItAppears) {
    StartGuides(true, {{"\"[uimain,uiselectlv]\",1,tagMain"}, {"[uimain],1,BtnPve", 1000}});
    Run(0.5);
    EXPECT_EQ(TakeRequests(), "StartGuideReq ");
    UISelectConfirm::Open();
    Run(1);
    // The server's record changes while the other panel holds up the second step, which has not
    // been shown yet. After the panel closes, the guide is requested a second time and ends
    // without an EndGuideReq.
    server->Player().progress.endedGuides = {1};
    UISelectConfirm::Close();
    Run(2);
    EXPECT_EQ(TakeRequests(), "StartGuideReq ");
    EXPECT_FALSE(UIGuideView::IsOpen() || guides.IsInGuide());
}

TEST_F(LobbyGuidesTest, ReportsTheEndBeforeAnAutoCompleteStep) {
    StartGuides(true, {{"[uimain],2,"}, {"[uimain],4,", 0, true}});
    Run(0.5);
    Press<UIMain>("BtnPve");
    EXPECT_EQ(TakeRequests(), "StartGuideReq EndGuideReq ");
    EXPECT_TRUE(UIGuideView::IsOpen());
    Press<UIMain>("BtnPve");  // the completed guide no longer blocks the button
    EXPECT_TRUE(UISelectLv::IsOpen());
    // The end was already reported when the last step began, so finishing this step must not
    // report it again.
    EXPECT_EQ(TakeRequests(), "");
}

TEST_F(LobbyGuidesTest, LogoutClosesGuidesEvenWhileTheyLoad) {
    StartGuides(true, {{"[uimain],2,"}});
    Run(0.5);
    EXPECT_TRUE(UIGuideView::IsOpen());
    guides.ClearData();
    EXPECT_FALSE(UIGuideView::IsOpen());

    // Removes the loaded view, so that the next guide has to load it again, and logout can fall
    // into that time.
    Panels::Find(UIGuideView::Info()).Dispose();
    Run(0.1);
    // Guide 1 was interrupted, not completed. Its entry is removed before the same ID is handed
    // over again.
    player.guideData->RemoveGuideData(1);
    StartGuides({1});
    for (int frame = 0; frame < 60 && !guides.IsInGuide(); ++frame) Run(1 / 60.0);
    Run(0.05);  // too short to load the guide's view
    guides.ClearData();
    // Long enough for the loading to finish; a view that arrives after the logout must not open.
    Run(1);
    EXPECT_FALSE(UIGuideView::IsOpen());
}

}  // namespace
