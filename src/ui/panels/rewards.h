// The panels of rewards, shops and tasks.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/panels/panel.h"

struct RewardItem;
namespace Configs {
enum class EquipPart : int;
enum class FashionPart : int;
}  // namespace Configs
namespace engine {
class SceneObject;
}
namespace Player {
class NotifyItems;
class NotifyReward;
}  // namespace Player
namespace Share {
class GoodsGrid;
}
struct GiftData;

struct Ui_BallBag : Panel<Ui_BallBag, 1757393648, "Prefabs/ui/ballbag/ui_ballbag"> {
    // Marks the bags that the player has just received. Call it before the new counts are stored,
    // because it compares them with the old ones.
    PANEL_CALL(RefreshRedPoint, void(const Player::NotifyItems& push));
    PANEL_CALL(CheckSelfRedPoint, void());
    // Shows `redPoint`, a node of another panel, if the player has new bags, otherwise hides it. If
    // `part` is Racket or Shoes, only bags with rackets or with shoes count, otherwise all bags.
    PANEL_CALL(RefreshPointActive, void(engine::SceneObject* redPoint, Configs::EquipPart part));
};

struct UiBagUnboxing : Panel<UiBagUnboxing, 1757398456, "Prefabs/ui/ballbag/uibagunboxing"> {
    PANEL_CALL(ShowReward, void(const std::vector<RewardItem>& rewards, Action closed));
};

struct UIChest : Panel<UIChest, 1738987436, "Prefabs/ui/ui_chests"> {
    PANEL_CALL(OnReward, void(const Player::NotifyReward& push));
    PANEL_CALL(TryLvUp, void());
};

struct UIUnboxing : Panel<UIUnboxing, 1738987437, "Prefabs/ui/ui_unboxing"> {
    PANEL_CALL(OnReward, void());
};

struct UIStore : Panel<UIStore, 1736146058, "Prefabs/ui/uistore/uistore"> {
    PANEL_CALL(JumpToAPos, void(float height));
    // Returns how far a shop is from the top of the page, for JumpToAPos().
    PANEL_CALL(ScrollPositionOf, float(int shopId));
    // Scrolls to the shop that sells this part of an outfit. Call it when the page is open.
    PANEL_CALL(JumpToDress, void(Configs::FashionPart part));
};

struct UIStoreProbDesc : Panel<UIStoreProbDesc, 1746699952, "Prefabs/ui/uistore/uistoreprobdesc"> {
};

struct UICommonBuy : Panel<UICommonBuy, 1758867972, "Prefabs/ui/common/uicommonbuy"> {
    // Call it when the panel is open. `bought` receives the updated goods after the purchase.
    PANEL_CALL(Show, void(const Share::GoodsGrid& goods,
                          std::function<void(const Share::GoodsGrid&)> bought));
};

struct UIFirstGiftPack
    : Panel<UIFirstGiftPack, 1744020612, "Prefabs/ui/firstGift/uifirstgiftpack"> {
    PANEL_CALL(RefreshUI, void(const GiftData& gift));
};

struct UITask : Panel<UITask, 1736148058, "Prefabs/ui/task/ui_Task"> {
    // Shows the tab of the daily tasks. Call it when the panel is open.
    PANEL_CALL(ShowDailyTasks, void());
};

struct uisignin : Panel<uisignin, 1757400154, "Prefabs/ui/signin/uisignin"> {};

struct UIRewardList : Panel<UIRewardList, 1736476132, "Prefabs/ui/common/uirewardlist"> {
    // Opens the panel. When the player has seen the prizes, they fly to their counters. Sends
    // ON_REWARD_LIST_CLOSE, then ON_REWARD_ANIMATION_CLOSE. Without prizes, both are sent at once.
    PANEL_CALL(ShowPrizeList,
               void(const std::vector<RewardItem>& prizes, const std::string& caption));
};

struct UIRewardTitleList
    : Panel<UIRewardTitleList, 1736476133, "Prefabs/ui/common/uirewardtitlelist"> {
    PANEL_CALL(ShowPrizeList, void(const std::vector<RewardItem>& prizes));
};

struct UIRewardAnimate : Panel<UIRewardAnimate, 1736156666, "Prefabs/ui/common/uirewardanimate"> {
    // Moves each reward from its cell to its counter or tab. Closes the panel when all have
    // arrived.
    PANEL_CALL(Fly, void(const std::vector<RewardItem>& rewards));
    PANEL_CALL(TrophyFly, void(int count));
};

struct uiBilibiliAwarded
    : Panel<uiBilibiliAwarded, 1766468816, "Prefabs/ui/bilibili/uibilibiliawarded"> {};

struct uiBilibiliAddDesktop
    : Panel<uiBilibiliAddDesktop, 1766472361, "Prefabs/ui/bilibili/uibilibiliadddesktop"> {};

struct uiDouyinAwarded : Panel<uiDouyinAwarded, 1764751211, "Prefabs/ui/douyin/uidouyinawarded"> {};
