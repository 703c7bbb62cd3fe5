// The way from the lobby into a story level or a duel: the opponent is presented while the match
// loads, then the match starts.
#pragma once

#include <memory>
#include <string>

#include "core/utils/input_utils.h"
#include "engine/tasks/task.h"

namespace engine {
class Text;
}

struct BattleHelper {
    // Requests a story level and starts it. Returns false if the server refuses, or if another
    // level is already being requested.
    static engine::Task<bool> EnterLevel(int levelId);
    // Starts a story level if BattleLvData::isPVE is true, otherwise a duel. If `isAutoEnter` is
    // true, the opponent is not presented.
    static void CommonBattle(bool isAutoEnter);
    static void StartAutoEnterBattle();
    // Presents the opponent on this screen while the match is prepared. If the screen can't be
    // opened, the match starts without it. Input is blocked until then, because another tap on the
    // page would pay for a second match.
    template <class Screen, class Prepare, class Start>
    static void ShowOpponent(Prepare prepare, Start start) {
        const auto block = std::make_shared<engine::Subscription>(InputUtils::Block());
        Screen::Open(
            [=] {
                block->End();
                Screen::StartFakeMatch(prepare, start);
            },
            [=] {
                block->End();
                prepare();
                start();
            });
    }
    // Called when the presentation of the opponent is over.
    static void StartCommonBattle();
    // Shows a random tip while the player waits.
    static void SetRandomBattleTips(engine::Text& text);
};

struct RobotHelper {
    static std::string GetRobotIconPath(int robotId);
    static std::string GetRobotIconPathForAvatar(int avatarId);  // empty for 0
};
