// The player's chests: the points that the player has received for opening chests, and the contents
// of the last chest.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/rewards/reward_item.h"

namespace Player {
class NotifyReward;
}
namespace engine {
class Image;
}

// The player's progress in opening chests.
struct PlayerBox {
    int lv = 0;
    int exp = 0;
    int score = 0;      // the points towards the next chest that the player gets for points
    int score_box = 0;  // the number of chests that the player has received for points
};

class ChestData : public DataModule {
  public:
    using Done = std::function<void()>;

    std::optional<PlayerBox> data;
    std::optional<PlayerBox> prevData;  // the data before the last chest was opened
    int toOpenId = 0;                   // the ID of the chest that is about to be opened
    std::vector<RewardItem> rewardItems;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // Opens chests. Their contents arrive as a notification. The callback receives whether the
    // server has opened them.
    void OpenBoxReq(int boxId, int num, std::function<void(bool isOpened)> openBoxRsp);
    void OpenPointsBox(Done openPointsBoxRsp);
    static void SetChestDisabledIcon(engine::Image& image, int itemId);

  private:
    void OnReward(const Player::NotifyReward& notify);
};
