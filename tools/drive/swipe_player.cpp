/*
 * Plays the commands of an automatic player as touches, one swipe at a time. Each update first
 * performs the touches that are due. Only when the swipe is over does it follow a guide or ask the
 * player for a command, and either can begin the next swipe.
 */
#include "drive/swipe_player.h"

#include "core/utils/pause_utils.h"
#include "drive/first_login.h"
#include "engine/draw/screen.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"

using engine::Vector2;

void SwipePlayer::Update(double time) {
    const BattleManager& manager = BattleManager::GetInstance();
    const std::size_t done = swipe_.next;
    swipe_.DoUntil(time);
    // Every performed touch renews the wait: after a release in frame 100, no command is chosen
    // before frame 102.
    if (swipe_.next > done) waitsForFrame_ = manager.serverFrame + 2;
    const RVGameLogic* logic = manager.Logic();
    if (!swipe_.IsOver() || !logic || logic->IsInitState()) return;
    if (time >= nextTapAt_ && FollowGuide(time)) return;
    // Without the reset, a wait from late in the last match would block the new one.
    if (manager.serverFrame < frame_) frame_ = waitsForFrame_ = 0;  // a new match begins at frame 0
    if (manager.serverFrame < waitsForFrame_) return;
    // Asks for skipped frames one by one. A command ends the loop, and the remaining frames follow
    // after its swipe.
    while (frame_ < manager.serverFrame)
        if (const auto command = player_.StartSwipe(*logic, ++frame_)) return Begin(*command, time);
}

bool SwipePlayer::FollowGuide(double time) {
    // Set before the outcome is known, so that even a search without a result is repeated only
    // after half a second.
    nextTapAt_ = time + 0.5;
    for (const char* const node :
         {"UIStory(Clone)/mask", "UIRewardList(Clone)/CloseBtn", "downPointBtn"})
        if (FirstLogin::Tap(node)) return true;
    if (PauseUtils::PauseCount() == 0) return false;
    // Some guides wait for a smash, so smashes and drops take turns.
    triesSmash_ = !triesSmash_;
    Begin({.shotType = triesSmash_ ? ShotType::Stand_Smash : ShotType::Drop_Far, .strength = 0.5f},
          time);
    return true;
}

// Starts the swipe that the game translates into this command.
void SwipePlayer::Begin(const MatchCommand& command, double time) {
    const SwipConfig& config = BattleManager::GetInstance().tuning->swipConfig;
    const float longestDrop = config.MaxDropLength();
    const bool isSmash = command.shotType == ShotType::Stand_Smash;
    // The extra 1 separates the two drops: if MaxDropLength() is 300, a near drop is at most 300
    // long and a far one at least 301.
    const float shortest =
        command.shotType == ShotType::Drop_Far ? longestDrop + 1 : config.minSwipeCMLength + 1;
    const float longest = isSmash                                   ? config.maxSmashCMLength
                          : command.shotType == ShotType::Drop_Near ? longestDrop
                                                                    : config.maxSwipeCMLength;
    // A smash is swiped in the opposite direction of its angle: 200 becomes 20.
    const float degrees = isSmash ? command.angle - 180 : command.angle;
    const Vector2 direction{std::cos(degrees * engine::DegreesToRadians),
                            std::sin(degrees * engine::DegreesToRadians)};
    const Vector2 distance = direction * engine::Lerp(shortest, longest, command.strength);
    const Vector2 center = engine::Screen::Size() * 0.5f;
    swipe_ = {};
    swipe_.AddSwipe(time, center - distance * 0.5f, center + distance * 0.5f,
                    AutoPlayer::SwipeSeconds(command.swipeTimeType));
}
