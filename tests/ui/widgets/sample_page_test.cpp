/*
 * Loads one page of sample widgets and operates it by taps at the centres of its nodes, as found
 * by their paths. Each test then reads the state of the widgets, and two of them also require that
 * the engine has logged no problem. A frame runs after the page is created and after typed text,
 * before the results are read.
 */
#include "assets/content_folder.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/ui_fixture.h"
#include "ui/widgets/button_look.h"
#include "ui/widgets/tabs.h"

namespace engine {
namespace {

// Fixture with the page content/Samples/widgets.prefab, which shows examples of buttons, tabs and
// other widgets. The tests tap on this page.
class SamplePageTest : public UiTest {
  protected:
    SamplePageTest() {
        // The size comes before the page, since the positions of all taps follow from the layout
        // on this screen.
        Screen::SetSize(1500, 1420);
        ContentFolder content;
        const auto view = content.Read("content/Samples/widgets.prefab");
        EXPECT_TRUE(view) << view.error;
        page = &(*view)->Instantiate();
        Frame();
    }
    template <class T>
    T& Find(std::string_view path) {
        return *page->Find(path)->Get<T>();
    }
    void TapOn(std::string_view path) {
        Tap(Rectangle::Of(*page->Find(path))->ScreenRect().Center());
    }

    SceneObject* page = nullptr;
};

TEST_F(SamplePageTest, WidgetsReactToTaps) {
    TapOn("Pieces/Settings/Volume");
    // A tap on the centre of the slider sets the middle of its range.
    EXPECT_NEAR(Find<Slider>("Pieces/Settings/Volume").value, 0.5f, 0.01f);
    TapOn("Pieces/Fields/Input");
    Input::Type("小羽");
    Frame();
    EXPECT_EQ(Find<Text>("Pieces/Fields/Input/area/typed").text, "小羽");
    TapOn("Pieces/Fields/Choice");
    EXPECT_TRUE(Find<DropDown>("Pieces/Fields/Choice").IsOpen());
    EXPECT_EQ(loggedProblems, std::vector<std::string>());
}

TEST_F(SamplePageTest, SelectsOneTabAndNotifiesOnlyAfterATap) {
    std::string callLog;
    Tabs& tabs = Find<Tabs>("Pieces/Tabs");
    // The listener is bound to the life of the tabs.
    tabs.onChosen.Add(tabs.GetLife(), [&](int tab) { callLog += std::to_string(tab); });
    const auto chosen = [&] {
        std::string marks;
        for (const auto& tab : tabs.Object().Children())
            marks += tab->Find("chosen")->ActiveSelf() ? '1' : '0';
        return marks;
    };
    EXPECT_EQ(chosen(), "010");
    TapOn("Pieces/Tabs/Feats");
    // The second tap hits the tab that is already chosen and must not notify again.
    TapOn("Pieces/Tabs/Feats");
    EXPECT_EQ(chosen(), "001");
    tabs.Choose(0);
    EXPECT_EQ(chosen(), "100");
    // A repeated notification would give "22", and one from Choose(0) would add "0".
    EXPECT_EQ(callLog, "2");
}

TEST_F(SamplePageTest, SetButtonLookChangesTheColours) {
    auto& button = Find<Button>("Pieces/BigButtons/Play");
    const auto& face = Find<Image>("Pieces/BigButtons/Claim");
    SetButtonLook(button, "gain");
    // The sample button Claim already has this look, so the test needs no fixed colours.
    EXPECT_EQ(button.Object().Get<Image>()->lowerColor, face.lowerColor);
    EXPECT_EQ(Find<Text>("Pieces/BigButtons/Play/words").color,
              Find<Text>("Pieces/BigButtons/Claim/words").color);
    SetButtonLook(button, "off");
    EXPECT_EQ(button.Object().Get<Image>()->lip.a, 0);
}

TEST_F(SamplePageTest, DestroyingThePageDuringInputLogsNothing) {
    TapOn("Pieces/Fields/Input");
    TapOn("Pieces/Fields/Choice");
    // The page is destroyed while a field has the focus, a list is open and two fingers, 0 and 1,
    // are down. The events after that must not reach the destroyed nodes.
    Input::Down(Rectangle::Of(*page->Find("Pieces/Buttons/Free"))->ScreenRect().Center());
    Input::Down(Rectangle::Of(*page->Find("Pieces/Settings/Volume"))->ScreenRect().Center(), 1);
    Frame();
    page->Destroy();
    Input::Move({10, 10}, 1);
    Input::Type("x");
    Frame();
    Input::Up({10, 10}, 0);
    Input::Up({10, 10}, 1);
    Frame();
    EXPECT_EQ(loggedProblems, std::vector<std::string>());
}

}  // namespace
}  // namespace engine
