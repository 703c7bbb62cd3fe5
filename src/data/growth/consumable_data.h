// The player's drinks. One at a time is improved, which takes a while: the module counts down, ends
// it when it is due, or finishes it at once for a price.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "data/data_module.h"
#include "data/growth/upgrades.h"
#include "gameserver/share.pb.h"

namespace Equip {
class NotifyJuices;
}

class ConsumableData : public DataModule {
  public:
    static constexpr const char *equipedStr = "装备中", *equipStr = "装备", *buyStr = "购买",
                                *lockStr = "未解锁", *lv = "Lv", *equipedTip = "消耗品已装备";

    std::map<int, Share::JuiceData> allMap;
    std::vector<int> newMap;        // not seen yet
    bool existUpgradeItem = false;  // one is being improved
    int existUpgradeItemID = 0;     // which

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void RefreshJuiceMap(const Share::JuiceData& juice);
    void RefreshJuiceNewMap(int id);
    void ClickJuiceNewMap(int id);
    bool HaveNew() const { return !newMap.empty(); }
    bool IsNew(int id) const;
    int GetDrinkLevel(int id) const;  // 0: he does not own it

    // The worn one, his others, those on sale, the rest; the best of his first, of others last.
    std::vector<int> GetConsumableList() const;
    static std::string GetIcon(std::string_view texName);

    UpgradeCheck CanUpgrade(int id) const;
    void UpgradeConsumableReq(int id);

    bool CanQuickUpgrade(int id) const;
    int GetQuickUpgradeSecondTime() const;              // left; -1: none is being improved
    std::int64_t GetQuickUpgradeMaterialCount() const;  // the price; -1 likewise
    void QuickUpgradeConsumableReq(int id);

    void UseConsumableReq(int id);

    bool NeedRedPoint(RPLevel level, int id) const;

  private:
    void OnNotifyJuices(const Equip::NotifyJuices& push);
    void Tick(float seconds);
    void JuiceUpgradeEndReq(int id);
    void AskAgainLater(int id);
    const Share::JuiceData* Find(int id) const;

    float timer_ = 0;  // seconds since the last step of the countdown
    float pause_ = 0;  // before an upgrade that the server does not end is asked for again
};
