// Starts a story level or a duel from the lobby: presents the opponent while the match loads, then
// starts the match.
#pragma once

#include <memory>
#include <string>

#include "core/utils/input_utils.h"
#include "engine/tasks/task.h"
#include "ui/framework/turns.h"

namespace engine {
class Text;
}

struct BattleHelper {
    // Requests a story level from the server and starts it. Returns false if the server refuses, or
    // if another level is already being requested.
    static engine::Task<bool> EnterLevel(int levelId);
    // Starts the match that was requested: a story level if BattleLvData::isPVE is true, otherwise
    // a duel. If `isAutoEnter` is true, the opponent is not presented.
    static void CommonBattle(bool isAutoEnter);
    static void StartAutoEnterBattle();
    // Opens the panel `Screen`, which presents the opponent while the match is prepared. If it
    // can't be opened, the match starts without it. Input is blocked until the panel is open,
    // because the player could otherwise start and pay for a second match. Panels that open by
    // themselves wait (turns.h), because `Screen` would hide them.
    template <class Screen, class Prepare, class Start>
    static void ShowOpponent(Prepare prepare, Start start) {
        const auto block = std::make_shared<engine::Subscription>(InputUtils::Block());
        const auto turn = std::make_shared<Turns::Turn>(Turns::HoldNotices());
        Screen::Open(
            [=] {
                block->End();
                turn->End();
                Screen::StartFakeMatch(prepare, start);
            },
            [=] {
                block->End();
                turn->End();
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
};
