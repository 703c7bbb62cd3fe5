// From the lobby into a level or a duel, once the server has named the opponent: his screen, the
// match that is prepared behind it, its start.
#pragma once

#include <memory>
#include <string>

#include "core/utils/input_utils.h"
#include "engine/tasks/task.h"

namespace engine {
class Text;
}

struct BattleHelper {
    // All of it for a story level; whoever asks while another one begins is not heard. False when
    // the server refuses.
    static engine::Task<bool> EnterLevel(int levelId);
    // BattleLvData::isPVE says which of the two. Entered automatically, no opponent is shown.
    static void CommonBattle(bool isAutoEnter);
    static void StartAutoEnterBattle();
    // On his screen, behind which the match is prepared. Nobody shall wait for one that cannot be
    // opened. Until it is there, another tap on the page below would pay for another match.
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
    // The opponent has been seen.
    static void StartCommonBattle();
    // Something worth knowing, for whoever waits.
    static void SetRandomBattleTips(engine::Text& text);
};

struct RobotHelper {
    static std::string GetRobotIconPath(int robotId);
    static std::string GetRobotIconPathForAvatar(int avatarId);  // empty for 0
};
