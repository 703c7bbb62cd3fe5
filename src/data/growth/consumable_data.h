// The player's drinks. Upgrading a drink takes some time, and only one drink can be upgraded at a
// time. This module counts down the remaining time and then asks the server to complete the
// upgrade. The player can also pay to complete it immediately.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "data/data_module.h"
#include "data/growth/upgrades.h"

namespace Equip {
class NotifyJuices;
}

// A drink that the player owns.
struct JuiceData {
    int id = 0;
    int lv = 0;
    std::int64_t upgradeAt = 0;  // when the running upgrade ends, in seconds since 1970; 0: none
};

class ConsumableData : public DataModule {
  public:
    static constexpr const char *equipedStr = "装备中", *equipStr = "装备", *buyStr = "购买",
                                *lockStr = "未解锁", *lv = "Lv", *equipedTip = "消耗品已装备";

    std::map<int, JuiceData> allMap;
    std::vector<int> newMap;        // new drinks that the player has not seen yet
    bool existUpgradeItem = false;  // a drink is being upgraded
    int existUpgradeItemID = 0;     // the ID of the drink that is being upgraded; 0: none

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void RefreshJuiceMap(const JuiceData& juice);
    void RefreshJuiceNewMap(int id);
    void ClickJuiceNewMap(int id);
    bool HaveNew() const { return !newMap.empty(); }
    bool IsNew(int id) const;
    int GetDrinkLevel(int id) const;  // returns 0 if the player does not own the drink

    // Returns the IDs of all drinks in the order in which the panel shows them:
    //   1. the worn drink
    //   2. the other drinks that the player owns, by falling quality
    //   3. the drinks that can be bought, by rising quality
    //   4. all others, by rising quality
    std::vector<int> GetConsumableList() const;
    static std::string GetIcon(std::string_view texName);

    UpgradeCheck CanUpgrade(int id) const;
    void UpgradeConsumableReq(int id);

    bool CanQuickUpgrade(int id) const;
    // Returns the remaining seconds of the upgrade, or -1 if no drink is being upgraded.
    int GetQuickUpgradeSecondTime() const;
    // Returns the price for finishing the upgrade immediately, or -1 if there is no upgrade.
    std::int64_t GetQuickUpgradeMaterialCount() const;
    void QuickUpgradeConsumableReq(int id);

    void UseConsumableReq(int id);

    bool NeedRedPoint(RPLevel level, int id) const;

  private:
    void OnNotifyJuices(const Equip::NotifyJuices& push);
    void Tick(float seconds);
    void JuiceUpgradeEndReq(int id);
    void AskAgainLater(int id);
    const JuiceData* Find(int id) const;

    float timer_ = 0;  // seconds since the countdown was updated
    float pause_ = 0;  // seconds until the server is asked again to complete the upgrade
};
