// Starts a story level or a duel from the lobby: presents the opponent while the match loads, then
// starts the match.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/utils/input_utils.h"
#include "data/match/match_request.h"
#include "engine/tasks/task.h"

namespace engine {
class Text;
}

struct BattleHelper {
    // Requests a story level from the server and starts it. Returns false if the server refuses, or
    // if another match is already being requested.
    static engine::Task<bool> EnterLevel(int levelId);
    // Starts the match that was requested: a story level if BattleLvData::isPVE is true, otherwise
    // a duel. If `isAutoEnter` is true, the opponent is not presented.
    static void CommonBattle(bool isAutoEnter, const MatchRequestPtr& request);
    static void StartAutoEnterBattle();
    // Opens the panel `Screen`, which presents the opponent while the match is prepared. If it
    // can't be opened, the match starts without it. Input is blocked until the panel is open,
    // because the player could otherwise tap what it will hide. The request ends when the panel is
    // open.
    template <class Screen>
    static void ShowOpponent(const MatchRequestPtr& request, const std::function<void()>& prepare,
                             const std::function<void()>& start) {
        ShowOpponent<Screen>(request, prepare, start,
                             [=] { Screen::StartFakeMatch(prepare, start); });
    }
    // The same for a panel without StartFakeMatch(): `present` is called when the panel is open.
    template <class Screen>
    static void ShowOpponent(const MatchRequestPtr& request, const std::function<void()>& prepare,
                             const std::function<void()>& start,
                             const std::function<void()>& present) {
        const auto block = std::make_shared<engine::Subscription>(InputUtils::Block());
        Screen::Open(
            [request, block, present] {
                block->End();
                present();
            },
            [request, block, prepare, start] {
                block->End();
                prepare();
                start();
            });
    }
    // Called when the presentation of the opponent is over. Starts the match.
    static void StartCommonBattle();
    // Writes a random tip into this text, which the player reads while the match loads.
    static void SetRandomBattleTips(engine::Text& text);
};

struct RobotHelper {
    static std::string GetRobotIconPath(int robotId);
    static std::string GetRobotIconPathForAvatar(int avatarId);  // returns an empty string for 0
    static int GetPower(int robotId);                            // as shown to players
};
