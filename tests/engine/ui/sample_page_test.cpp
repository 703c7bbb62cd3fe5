/*
 * Loads a page from a prefab file and drives it with simulated touches, typing and frames. The
 * constructor reads the file, instantiates it and runs one frame, so that the widgets have their
 * places before a test taps on the center of one. Both tests end by comparing `complaints` with an
 * empty list, so a problem reported on the way fails them too.
 */
#include "engine/files/files.h"
#include "engine/scene/template.h"
#include "engine/scene/template_reference.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

// Finds nothing, so the page has to be read and used without the assets it refers to.
class NoAssets : public AssetSource {
    AssetRef<Asset> Find(std::string_view, const std::type_info&) override { return nullptr; }
};

// The page that shows every widget, used by a finger.
class SamplePageTest : public UiTest {
  protected:
    SamplePageTest() {
        constexpr const char* File = "content/Samples/widgets.prefab";
        NoAssets assets;
        const auto text = ReadFile(File);
        const auto view = ViewTemplate::Read(*text, File, assets);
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

TEST_F(SamplePageTest, ReactsToTheFinger) {
    TapOn("Page/Settings/Shake/Switch");
    // One tap turns the switch off, so the file has to store it as on.
    EXPECT_FALSE(Find<Toggle>("Page/Settings/Shake/Switch").isOn);
    TapOn("Page/Settings/Sound/Volume");
    // The tap hits the center of the slider, which is half of a range from 0 to 1.
    EXPECT_NEAR(Find<Slider>("Page/Settings/Sound/Volume").value, 0.5f, 0.01f);
    TapOn("Page/Fields/Input");
    Input::Type("小羽");
    Frame();
    EXPECT_EQ(Find<Text>("Page/Fields/Input/Area/Text").text, "小羽");
    TapOn("Page/Fields/Choice");
    EXPECT_TRUE(Find<DropDown>("Page/Fields/Choice").IsOpen());
    EXPECT_EQ(complaints, std::vector<std::string>());
}

TEST_F(SamplePageTest, EndsInTheMiddleOfEverything) {
    TapOn("Page/Fields/Input");
    TapOn("Page/Fields/Choice");
    Input::Down(Rectangle::Of(*page->Find("Page/Buttons/Play"))->ScreenRect().Center());
    Input::Down(Rectangle::Of(*page->Find("Page/List"))->ScreenRect().Center(), 1);
    Frame();
    // Pointers 0 and 1 are still down here. What follows is addressed by position or focus, never
    // through `page`.
    page->Destroy();
    Input::Move({10, 10}, 1);
    Input::Type("x");
    Frame();
    Input::Up({10, 10}, 0);
    Input::Up({10, 10}, 1);
    Frame();
    EXPECT_EQ(complaints, std::vector<std::string>());
}

}  // namespace
}  // namespace engine
