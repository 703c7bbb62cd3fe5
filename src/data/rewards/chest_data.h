// The player's chests: the points that the player has received for opening chests, and the contents
// of the last chest.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "common/share.common.pb.h"
#include "data/data_module.h"
#include "gameserver/share.pb.h"

namespace Player {
class NotifyReward;
}
namespace engine {
class Image;
}

class ChestData : public DataModule {
  public:
    using Done = std::function<void()>;

    std::optional<Share::PlayerBox> data;
    std::optional<Share::PlayerBox> prevData;  // the data before the last chest was opened
    int toOpenId = 0;                          // the ID of the chest that is about to be opened
    std::vector<CommonProtocol::Commonshare::Item> rewardItems;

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
