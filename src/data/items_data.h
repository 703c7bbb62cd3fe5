// The player's items: how many of each the player owns, their names and icons, and the recovery of
// stamina over time. Only the server changes the counts. Each change dispatches ON_SYNC_ITEM_COUNT.
//
// Stamina is the item with which players pay for story levels. Hits during a match cost another
// kind of stamina: see ActorIngameProps::hp.
//
//   Datas().itemDatas->GetItemCount(ItemConfManager::diamondID);
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "config/tables/item_conf.h"
#include "data/data_module.h"
#include "data/rewards/reward_item.h"
#include "engine/scene/math.h"

namespace Bag {
class NotifyMuscleCD;
}
namespace CommonProtocol::Commonshare {
class Item;
}
namespace Configs {
struct ItemConf;
enum class SysItemType : int;
}  // namespace Configs
namespace Player {
class NotifyItems;
}
namespace Share {
class ItemChange;
}
namespace engine {
class Image;
}
namespace google::protobuf {
template <class>
class RepeatedPtrField;
}

struct Item {
    int id = 0;
    std::int64_t count = 0;
    const Configs::ItemConf* config = nullptr;  // null: the item is not in the table
};

class ItemsData : public DataModule {
  public:
    template <class T>
    using List = google::protobuf::RepeatedPtrField<T>;

    // The ID that stands for real money in prices. The player never owns this item.
    static constexpr int moneyID = 10006;

    std::map<int, Item> itemsMap;
    // When the current recovery period started, in seconds since 1970. 0: stamina is full.
    std::int64_t startRecoverStaminaTime = 0;
    // After a refusal, the next request for stamina is only sent at this Clock::Time().
    double nextStaminaRequestTime = 0;
    struct {
        int getMoreItemId = 0;       // the item for which the pop-up UiMore lists sources
        std::vector<int> moreStack;  // the items for which UiMore is open, the visible one last
    } uiCache;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void OnReplace(const List<CommonProtocol::Commonshare::Item>& items);
    void GenItem(int id, std::int64_t count);

    void OnStaminaEnterMainView(const Player::EnterMainViewRsp& snapshot);
    void OnNotifyMuscleCD(const Bag::NotifyMuscleCD& push);
    // Asks the server to add the stamina that has recovered since the last request. The new count
    // arrives as a notification.
    void RecoverStamina();

    // Returns how many of an item the player owns. Returns -1 for ID 0, which is not an item.
    std::int64_t GetItemCount(int itemId) const;
    std::int64_t GetItemCount(int type, int itemId) const;  // returns 0 unless the type is Prop
    std::int64_t GetChipCount(int chipId) const;
    std::int64_t GetGoldCount() const;
    std::int64_t GetDiamondCount() const;
    std::int64_t GetStaminaCount() const;
    std::int64_t GetDressBuyCoinCount() const;

    // Return the path of the icon and the name of an item. `type` is its ItemType. Empty if there
    // is none.
    static std::string GetIcon(int id, int type);
    static std::string GetItemName(int id, int type);

    static void SetIconSprite(engine::Image& image, const Configs::ItemConf& item) {
        SetIconSprite(image, item.Id, static_cast<int>(item.ItemType));
    }
    static void SetIconSprite(engine::Image& image, int id, int type);
    // Sets an image that does not show an item. Images that also show items need this, because it
    // removes the sign of a fragment.
    static void SetIconSprite(engine::Image& image, const std::string& path);
    static void SetBigIconSprite(engine::Image& image, int id, int type) {
        SetIconSprite(image, id, type);
    }
    // Coaches, titles and other objects also exist as items, so that they can be rewards. Returns
    // the item for the object with this ID, or null.
    static const Configs::ItemConf* FindItem(Configs::SysItemType type, int value);
    static std::string GetPropIconPath(int id);
    static std::string GetTitlePath(int itemId);
    static std::string GetTitleIconPath(int titleId);
    static std::string GetItemRareBgIcon(int rare);
    static engine::Color GetItemRareColor(int /*rare*/) { return {1, 1, 1, 1}; }

    static std::vector<RewardItem> ConvertToReawrd(
        const List<CommonProtocol::Commonshare::Item>& items);
    static std::vector<RewardItem> ConvertToReawrd(const List<Share::ItemChange>& items);

  private:
    void OnNotifyItems(const Player::NotifyItems& push);
    void SetCount(int id, std::int64_t count);
};
