/*
 * Plays a story match in the first scene and answers the pop-up dialogs that interrupt it, to
 * check what each button leads to. The shared fixture starts the game, builds the scene and asks
 * for level 1, and its helpers read the open dialog and tap a button in it. Tests then dispatch
 * account events or ask for other levels, and look at the battle state or at whether the
 * application quits. The test with a missing bundle uses the plain engine fixture instead, because
 * it has to point the engine at another package folder before the game starts.
 */
#include <filesystem>

#include "client/first_scene.h"
#include "client/services.h"
#include "client/story_match.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/ui/input.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "support/engine_test.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

// Counts the matches that really start, as opposed to those that were only asked for.
struct CountedMatch : StoryMatch {
    void OnStartGame() override {
        ++started;
        StoryMatch::OnStartGame();
    }
    int started = 0;
};

struct AccountDialogsTest : EngineTest {
    AccountDialogsTest() {
        engine::FinishWorkEveryFrame(true);
        client::BuildFirstScene();
        match.Play(1);
        Run(2);
    }
    std::string Confirm() { return Press("confirm"); }
    // Needs an open dialog. The text is read before the tap, since the tap may close the dialog.
    // Half a second passes before and after.
    std::string Press(const std::string& name) {
        Run(0.5);
        engine::SceneObject& dialog = Panels::Find(UIPopupTip::Info()).View()->Object();
        const std::string text = dialog.Find("content/contentInfo")->Get<engine::Text>()->text;
        const auto* button = dialog.Find("content/buttons/" + name)->Get<engine::Rectangle>();
        engine::Input::Tap(button->ScreenRect().Center());
        Run(0.5);
        return text;
    }

    // Members are initialised in this order and before the constructor body, so the game runs
    // before the match object exists and before the scene is built.
    App& app = client::StartGame();
    CountedMatch match;
};

TEST_F(AccountDialogsTest, AfterALogoutAMatchBeginsAnew) {
    // The second pass interrupts the match that the first pass has restarted.
    for (int times = 0; times < 2; ++times) {
        ASSERT_TRUE(BattleManager::GetInstance().isInBattle);
        const int frames = BattleManager::GetInstance().serverFrame;
        app.globalDispatcher->Dispatch(EventsDef::ON_ACCOUNT_OTHER_LOGIN, "其他设备登录");
        EXPECT_EQ(Confirm(), "其他设备登录");
        Run(1);
        EXPECT_TRUE(BattleManager::GetInstance().isInBattle);
        // Two seconds have passed since `frames` was read, one of them in Confirm(). A match that
        // had merely gone on would have counted on from there.
        EXPECT_LT(BattleManager::GetInstance().serverFrame, frames + 60);
        EXPECT_TRUE(Panels::Find(UIGameTips::Info()).View());
    }
}

TEST_F(AccountDialogsTest, OnlyTheLastMatchThatWasAskedForBegins) {
    ASSERT_EQ(match.started, 1);
    // No frame runs between these requests, so the count may rise by one only, from 1 to 2.
    for (int level : {1, 2, 3}) match.Play(level);
    Run(2);
    EXPECT_EQ(match.started, 2);
}

TEST_F(AccountDialogsTest, AMatchThatCannotBeginIsTriedAgainOrLeft) {
    match.Play(9999);
    // The order matters: "confirm" tries again and fails with a dialog for the next pass, while
    // "cancle" quits the application.
    for (const char* button : {"confirm", "cancle"}) {
        EXPECT_FALSE(engine::Application::IsQuitting());
        EXPECT_NE(Press(button).find(match.Error()), std::string::npos);
        // An empty string is found in any text, so the check above would also pass without an
        // error message.
        EXPECT_NE(match.Error(), "");
    }
    EXPECT_TRUE(engine::Application::IsQuitting());
}

TEST_F(EngineTest, WhatIsMissingIsNamedAndMayComeBack) {
    namespace fs = std::filesystem;
    const fs::path whole = engine::GetFolders().package;
    const fs::path damaged = fs::path(folder) / "package";
    // A recursive copy creates its target folder but not that folder's missing parents.
    fs::create_directories(folder);
    fs::copy(whole, damaged, fs::copy_options::recursive);
    const char* const map = "assetraw/prefabs/map.bundle";
    fs::remove(damaged / map);
    // This has to come before StartGame(), so that the game loads from the damaged copy.
    engine::SetFolders({.package = damaged.string()});
    engine::FinishWorkEveryFrame(true);
    client::StartGame();
    client::BuildFirstScene();
    StoryMatch match;
    match.Play(1);
    Run(5);
    EXPECT_FALSE(match.HasBegun());
    EXPECT_NE(match.Error().find("rvgameview.prefab"), std::string::npos) << match.Error();
    EXPECT_EQ(Panels::Find(UIPopupTip::Info()).State(), UIState::Open);

    // The bundle returns while the game is running. Confirming the dialog must load it now,
    // although the first attempt has failed.
    fs::copy(whole / map, damaged / map);
    const auto& dialog = Panels::Find(UIPopupTip::Info()).View()->Object();
    const auto* button = dialog.Find("content/buttons/confirm")->Get<engine::Rectangle>();
    engine::Input::Tap(button->ScreenRect().Center());
    Run(3);
    EXPECT_TRUE(match.HasBegun());
}

TEST_F(AccountDialogsTest, ABannedPlayerLeaves) {
    app.globalDispatcher->Dispatch(EventsDef::ON_ACCOUNT_BAN, "您的账号已被封禁");
    EXPECT_EQ(Confirm(), "您的账号已被封禁");
    EXPECT_TRUE(engine::Application::IsQuitting());
}

}  // namespace
