// The player's bag: how much he owns of each thing, what things are called and look like, and the
// recovery of stamina. Counts change only when the server says so; each change is announced with
// ON_SYNC_ITEM_COUNT.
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
    const Configs::ItemConf* config = nullptr;  // null: the table does not know it
};

class ItemsData : public DataModule {
  public:
    template <class T>
    using List = google::protobuf::RepeatedPtrField<T>;

    static constexpr int moneyID = 10006;  // as a price; no thing that one has

    std::map<int, Item> itemsMap;
    std::int64_t startRecoverStaminaTime = 0;  // seconds since 1970; 0: stamina is full
    double noStaminaBefore = 0;                // of the game's time, after a refusal
    struct {
        int getMoreItemId = 0;       // how to get more of it is on show
        std::vector<int> moreStack;  // the same, above those to which the player goes back
    } uiCache;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void OnReplace(const List<CommonProtocol::Commonshare::Item>& items);
    void GenItem(int id, std::int64_t count);

    void OnStaminaEnterMainView(const Player::EnterMainViewRsp& snapshot);
    void OnNotifyMuscleCD(const Bag::NotifyMuscleCD& push);
    // Asks for what has recovered by now. The server tells it with pushes.
    void RecoverStamina();

    // 0 for what he does not own; -1 for id 0, which is no thing.
    std::int64_t GetItemCount(int itemId) const;
    std::int64_t GetItemCount(int type, int itemId) const;  // 0 for all but plain things
    std::int64_t GetChipCount(int chipId) const;
    std::int64_t GetGoldCount() const;
    std::int64_t GetDiamondCount() const;
    std::int64_t GetStaminaCount() const;
    std::int64_t GetDressBuyCoinCount() const;

    // By the kind of thing that the id names. Empty when there is none.
    static std::string GetIcon(int id, int type);
    static std::string GetItemName(int id, int type);
    static void SetIconSprite(engine::Image& image, int id, int type);
    static void SetBigIconSprite(engine::Image& image, int id, int type) {
        SetIconSprite(image, id, type);
    }
    // The item that stands for that coach, title, piece of equipment; null when there is none.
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
