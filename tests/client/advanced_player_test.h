// Fixture with an advanced player in the lobby, who has unlocked all game modes.
#pragma once

#include <ctime>
#include <nlohmann/json.hpp>

#include "client/init_steps.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "data/user_datas.h"
#include "drive/advanced_account.h"
#include "engine/tasks/clock.h"
#include "game_test.h"
#include "match/battle_manager.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/lobby/stage/ui_rt_panel.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

class AdvancedPlayerTest : public GameTest {
  protected:
    AdvancedPlayerTest() {
        WriteAdvancedAccount(serverFiles, 20);
        EditResponse(serverFiles, "Player.EnterMainViewRsp", [](nlohmann::json& account) {
            account["sex"] = 0;
            constexpr int TrainingCoin = 10033;
            for (auto& item : account["items"])
                if (item["id"] == TrainingCoin) item["num"] = "100";
            const std::string inAnHour = std::to_string(std::time(nullptr) + 3600);
            account["Chairperson"] = {{"id", 1}, {"attention", 10}, {"end_at", inAnHour}};
        });
        // The player has already signed in today. Otherwise, the lobby would open uisignin.
        EditResponse(serverFiles, "Activity.OpenSignRsp",
                     [](nlohmann::json& signIn) { signIn["data"]["receive"] = 1; });
        LogInWithoutAccount(address);
        EXPECT_TRUE(WaitFor([&] { return player.userData->hasEnterView; }));
        const engine::Task<> lobby = EnterLobby();
        EXPECT_TRUE(WaitFor([&] { return lobby.Done() && UIMain::IsOpen(); }));
        EXPECT_TRUE(UIRTPanel::GetInstance()->IsDressed());
        SkipStories();
    }

    // Waits until the condition is true, and skips all stories that appear meanwhile. Returns false
    // after 20 seconds.
    bool SkipStoriesUntil(const std::function<bool()>& condition) const {
        return WaitFor([&] {
            if (UIStory::IsOpen()) Tap<UIStory>("mask");
            return condition();
        });
    }
    // Taps through stories until none has appeared for a second.
    void SkipStories() const {
        for (int quiet = 0; quiet < 60; ++quiet) {
            WaitFor(1 / 60.0);
            if (!UIStory::IsOpen()) continue;
            Tap<UIStory>("mask");
            quiet = 0;
        }
    }

    void GiveUp() const {
        ASSERT_TRUE(SkipStoriesUntil([] { return BattleManager::GetInstance().isInBattle; }));
        // In a match against a boss, the exit button only appears after the boss's entrance.
        ASSERT_TRUE(WaitFor([] {
            return UIGameTips::IsOpen() && Node<UIGameTips>("btnExist").ActiveInHierarchy();
        }));
        SkipStories();
        Tap<UIGameTips>("btnExist");
        ASSERT_TRUE(WaitFor([] { return UIPopupTip::IsOpen(); }));
        Tap<UIPopupTip>("confirm");
    }
    void ExpectNothingPausedOrBlocked() const {
        EXPECT_FALSE(BattleManager::GetInstance().isInBattle);
        // Input is blocked for a moment while a panel such as a reward is loading.
        EXPECT_TRUE(
            WaitFor([] { return PauseUtils::PauseCount() + InputUtils::InputBlock() == 0; }));
        EXPECT_EQ(engine::Clock::TimeScale(), 1);
    }

    GameMatches matches;
};
