/*
 * These tests load a few assets, open the debug window on the asset database and operate it with
 * simulated taps, text and scrolling. They compare the urls that the window lists with the row
 * objects it creates and with the database's own report. The fixture loads the assets and runs
 * frames before it opens the window. Each tap is followed by a frame, so that its effect is
 * visible to the next check.
 */
#include <gmock/gmock.h>

#include "assets/asset_db.h"
#include "assets/debug/debug_asset_db_manager.h"
#include "assets/package_test.h"
#include "engine/device/application.h"
#include "engine/draw/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct DebugAssetDBTest : PackageTest {
    DebugAssetDBTest() {
        // Taps use screen positions, and the height decides how many rows are visible, so the size
        // must be fixed.
        engine::Screen::SetSize(750, 1334);
        engine::SceneObject::Create("Events").AddComponent<engine::EventSystem>();
        AddBundle("fonts", {{"font.txt", "font"}});
        // Nothing loads from fonts directly. Its bundle appears in the window because common
        // depends on it.
        AddBundle("common", {{"a.txt", "a"}, {"b.txt", "b"}}, {"fonts"});
        AddFile("loose.txt", "12345");
        for (int i = 0; i < 100; ++i) AddFile(fmt::format("many/{:02}.txt", i), "x");
        Start();
        // b.txt is loaded twice to give it a refCount of 2.
        for (const char* path : {"common/a.txt", "common/b.txt", "common/b.txt", "loose.txt"})
            AssetsManager::DB().Load("asset://" + std::string(path));
        Frames(6);
        view = &DebugAssetDBManager::Open(AssetsManager::DB());
        Frames(1);
    }

    void Tap(const engine::SceneObject& node) {
        engine::Input::Tap(engine::Rectangle::Of(node)->ScreenRect().Center());
        Frames(1);
    }
    template <class T>
    void Tap(const engine::Ref<T>& component) {
        Tap(component->Object());
    }
    std::vector<const engine::SceneObject*> Rows() const {
        std::vector<const engine::SceneObject*> rows;
        // Inactive children are rows that are not in use at the moment.
        for (const auto& row : view->itemsContentRt->Object().Children())
            if (row->ActiveSelf()) rows.push_back(row.get());
        return rows;
    }

    DebugAssetDBManager* view = nullptr;
};

TEST_F(DebugAssetDBTest, ListsTheLoadedBundlesAndFiles) {
    const DebugAssetDBInfo info = AssetsManager::DB().GetDebugAssetDBInfo();
    // Files from bundles are reported under their bundle, which leaves loose.txt as the one
    // separate asset.
    ASSERT_EQ(info.assetInfos.size(), 1u);
    EXPECT_EQ(info.assetInfos[0].ToString(),
              fmt::format("asset://loose.txt\n\trefCount: 1\n\tsize: 5 B\n\tfilePath: "
                          "{}/package/loose.txt",
                          folder));
    EXPECT_THAT(info.ToString(), HasSubstr("\n\tdependencies: (1)\n\t\tfonts.bundle"
                                           "\n\tusedAssets: (2)"
                                           "\n\t\tasset://common/b.txt\n\t\t\trefCount: 2"
                                           "\n\t\t\tassetPath: b.txt"
                                           "\n\t\tasset://common/a.txt\n\t\t\trefCount: 1"));
    EXPECT_EQ(&DebugAssetDBManager::Open(AssetsManager::DB()), view);
    // Init closes the window by the next frame, so `view` must not be used after that.
    AssetsManager::Init();
    Frames(1);
    EXPECT_EQ(DebugAssetDBManager::Instance(), nullptr);
}

TEST_F(DebugAssetDBTest, SortsSearchesAndHidesRows) {
    Tap(view->popupBtn);
    EXPECT_THAT(view->Urls(), ElementsAre("asset://common.bundle", "asset://fonts.bundle"));
    view->sortDropDown->SetValue(3);
    EXPECT_EQ(view->sortDropDown->options.size(), 4u);
    EXPECT_THAT(view->Urls(), ElementsAre("asset://common.bundle", "asset://fonts.bundle"));
    // The search ignores case.
    view->searchInputField->SetText("FONT");
    EXPECT_THAT(view->Urls(), ElementsAre("asset://fonts.bundle"));

    Tap(view->moreOperateBtn);
    // This hides the rows that match at that moment, here fonts.bundle, as well as the window.
    // When the window opens again, the search no longer applies but the row stays hidden.
    Tap(view->hideDisplayBtn);
    EXPECT_EQ(view->debugWindowCanvasGroup->alpha, 0);
    Tap(view->popupBtn);
    EXPECT_THAT(view->Urls(), ElementsAre("asset://common.bundle"));
    Tap(view->assetBtn);
    EXPECT_EQ(view->sortDropDown->options.size(), 2u);
    EXPECT_THAT(view->Urls(), ElementsAre("asset://loose.txt"));
    Tap(view->bundleBtn);
    Tap(view->moreOperateBtn);
    Tap(view->showHiddenBtn);
    EXPECT_EQ(view->Urls().size(), 2u);
    Tap(view->closeBtn);
    // A closed window ignores changes to its search field.
    view->searchInputField->SetText("nobody sees this");
    EXPECT_THAT(view->Urls(), IsEmpty());
    EXPECT_THAT(loggedProblems, IsEmpty());
}

TEST_F(DebugAssetDBTest, ExpandsARowAndCopiesItsText) {
    Tap(view->popupBtn);
    const auto rows = Rows();
    ASSERT_EQ(rows.size(), 2u);
    const auto top = [&](int row) { return engine::Rectangle::Of(*rows[row])->ScreenRect().Top(); };
    const float folded = top(1);
    Tap(*rows[0]);
    // The index counts from 1 and is -1 if no row is selected.
    EXPECT_EQ(view->SelectedIndex(), 1);
    // Screen positions grow upwards, so the second row gets a smaller top when the first one
    // unfolds.
    EXPECT_LT(top(1), folded - 100);
    Tap(rows[0]->Get<DebugAssetDBItem>()->copyBtn);
    EXPECT_THAT(engine::Application::Clipboard(), HasSubstr("usedAssets: (2)"));
    Tap(*rows[1]);
    EXPECT_EQ(view->SelectedIndex(), 2);
    // A second tap folds the row. The old position also proves that the first row was folded when
    // the second was selected.
    Tap(*rows[1]);
    EXPECT_EQ(view->SelectedIndex(), -1);
    EXPECT_EQ(top(1), folded);
}

TEST_F(DebugAssetDBTest, CreatesOnlyVisibleRows) {
    for (int i = 0; i < 100; ++i)
        AssetsManager::DB().Load(fmt::format("asset://many/{:02}.txt", i));
    Frames(6);
    Tap(view->popupBtn);
    Tap(view->assetBtn);
    // These are the 100 small files and loose.txt.
    EXPECT_EQ(view->Urls().size(), 101u);
    const std::size_t shown = Rows().size();
    EXPECT_LT(shown, 30u);
    for (float position : {0.5f, 0.0f, 0.7f}) {
        view->itemsScrollRect->SetVerticalPosition(position);
        Frames(2);
        // Depending on the position, one more or one fewer row can be partly visible.
        EXPECT_NEAR(static_cast<double>(Rows().size()), static_cast<double>(shown), 1);
        // This count includes inactive rows, so it shows that scrolling reuses rows instead of
        // adding new ones.
        EXPECT_LT(view->itemsContentRt->Object().ChildCount(), 30);
    }
}

}  // namespace
