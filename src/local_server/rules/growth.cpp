// Rules for equipment, drinks and exercise: choosing and upgrading them.
#include <algorithm>

#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/equip_upstar_1.h"
#include "config/tables/exercise.h"
#include "config/tables/item_conf.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "config/tables/role_lv.h"
#include "gameserver/equip.pb.h"
#include "gameserver/exercise.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

// Handles requests that wear, upgrade or use equipment and drinks, or raise the exercise level, by
// editing the account's snapshot in place. The upgrade handlers find the entry, look up its next
// step, check the limits, pay, and only then change the entry, so a refused request leaves it as
// it was. Equipment, stars and exercise rise at once. A drink takes time: UpgradeJuice stores the
// end time, and SpeedUpJuice or EndJuiceUpgrade later raises the level through FinishUpgrade.
// AddGrowth connects the handlers to their requests.
Code WearEquip(PlayerAccount& account, const Equip::WearEquipReq& request,
               Equip::WearEquipRsp& response) {
    using Configs::EquipPart;
    const Configs::Equip1* row = Row<Equip1Manager>(request.equipid());
    Player::EnterMainViewRsp& player = account.Snapshot();
    // The table must know the item and the player must own it. The null check comes first because
    // the search uses row->Id.
    if (!row || !FindById(player.mutable_equips(), row->Id)) return EQUIP_NOT_EXIST;
    Share::PlayerEquip& worn = *player.mutable_playerequip();
    switch (row->Part) {
        case EquipPart::Racket:
            worn.set_racket(row->Id);
            break;
        case EquipPart::Shoes:
            worn.set_shoes(row->Id);
            break;
        case EquipPart::Bottle:
            worn.set_bottle(row->Id);
            break;
        case EquipPart::ProteinPowder:
            worn.set_powder(row->Id);
            break;
        default:
            // Leaves before the response and the power are touched, so an item of another part
            // changes nothing.
            return PARAM_INVALID;
    }
    response.set_equipid(row->Id);
    account.UpdatePower();
    return SUCCESS;
}

using Price = std::map<int, std::int64_t>;

// Returns the price of the next level. Empty if there is none.
Price PriceOfNext(const Share::EquipData& equip) {
    const auto* upgrade = UpgradeRow<EquipUpgrade1Manager>(equip.id(), equip.lv());
    if (!upgrade) return {};
    // The map is keyed by item id and keeps the first of two equal keys, so the material must not
    // be the coin itself.
    return {{ItemConfManager::coinID, upgrade->CoinNum},
            {upgrade->MaterialId, upgrade->MaterialNum}};
}

// Returns the price of the next level of a bottle or a protein powder, which have tables of their
// own. Empty if there is none.
template <class Manager>
Price PriceOfNext(const Share::EquipData& equip) {
    // Callers must name the table, as in PriceOfNext<BottleUpgradeConfManager>. A call without a
    // template argument gets the overload above, whose table names its price columns differently.
    const auto* upgrade = UpgradeRow<Manager>(equip.id(), equip.lv());
    if (!upgrade) return {};
    return {{ItemConfManager::coinID, upgrade->CoinQuantity},
            {upgrade->UpgradeMaterialId, upgrade->UpgradeMaterialQuantity}};
}

Code UpgradeEquip(PlayerAccount& account, const Equip::UpgradeEquipLevelReq& request,
                  Equip::UpgradeEquipLevelRsp& response) {
    using Configs::EquipPart;
    Share::EquipData* equip = FindById(account.Snapshot().mutable_equips(), request.equipid());
    const Configs::Equip1* row = Row<Equip1Manager>(request.equipid());
    if (!equip || !row) return EQUIP_NOT_EXIST;
    // Relies on the table having a row for the account's level.
    const Configs::RoleLv& limits = *Row<RoleLvManager>(account.Level());
    // Bottles and protein powders share this limit with drinks. Other equipment replaces it below.
    int limit = limits.ConsumableMaxLv;
    Price price;
    if (row->Part == EquipPart::Bottle) {
        price = PriceOfNext<BottleUpgradeConfManager>(*equip);
    } else if (row->Part == EquipPart::ProteinPowder) {
        price = PriceOfNext<ProteinPowderUpgradeConfManager>(*equip);
    } else {
        price = PriceOfNext(*equip);
        limit = limits.EquipMaxLv;
    }
    // An empty price means that there is no next level, not that the level is free, so it must
    // never reach Pay.
    if (price.empty()) return UP_LIMIT;
    // With a limit of 10, going from level 9 to 10 is allowed, but level 10 gets UNLOCK_LV.
    if (equip->lv() + 1 > limit) return UNLOCK_LV;
    if (!account.Pay(price)) return ITEM_NOT_ENOUGH;
    equip->set_lv(equip->lv() + 1);
    *response.mutable_equip() = *equip;
    account.Count(PlayerAction::UpgradeEquipment);
    account.UpdatePower();
    return SUCCESS;
}

Code UpgradeEquipStar(PlayerAccount& account, const Equip::UpgradeEquipStarReq& request,
                      Equip::UpgradeEquipStarRsp& response) {
    Share::EquipData* equip = FindById(account.Snapshot().mutable_equips(), request.equipid());
    if (!equip) return EQUIP_NOT_EXIST;
    // Works like a level upgrade, with the star as the step. It costs only material, and the
    // player's level sets no limit.
    const auto* upgrade = UpgradeRow<EquipUpstar1Manager>(equip->id(), equip->star());
    if (!upgrade) return UP_LIMIT;
    if (!account.Pay({{upgrade->MaterialId, upgrade->MaterialNum}})) return ITEM_NOT_ENOUGH;
    equip->set_star(equip->star() + 1);
    *response.mutable_equip() = *equip;
    return SUCCESS;
}

Code UseJuice(PlayerAccount& account, const Equip::UseJuiceReq& request, Equip::UseJuiceRsp&) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    if (!FindById(player.mutable_juices(), request.juiceid())) return MISS_DATA;
    player.mutable_playerequip()->set_juice(request.juiceid());
    account.UpdatePower();
    // The response stays empty. The client gets the complete set of worn equipment through this
    // notification instead.
    Equip::NotifyPlayerEquip notification;
    *notification.mutable_equipdata() = player.playerequip();
    account.Notify(notification);
    return SUCCESS;
}

Code UpgradeJuice(PlayerAccount& account, const Equip::UpgradeJuiceLevelReq& request,
                  Equip::UpgradeJuiceLevelRsp& response) {
    Share::JuiceData* juice = FindById(account.Snapshot().mutable_juices(), request.juiceid());
    if (!juice) return MISS_DATA;
    const auto* upgrade = UpgradeRow<ConsumableUpgradeManager>(juice->id(), juice->lv());
    if (!upgrade) return UP_LIMIT;
    if (juice->lv() + 1 > Row<RoleLvManager>(account.Level())->ConsumableMaxLv) return UNLOCK_LV;
    // Only one drink can be upgraded at a time.
    for (const Share::JuiceData& other : account.Snapshot().juices())
        if (other.upgradeat() != 0) return OPERATE_REPEAT;
    // The loop above also covers the requested drink, so a repeated request ends before it is
    // charged again. It does not compare times: a drink whose time is over still blocks others
    // until its upgrade is finished.
    if (!account.Pay({{ItemConfManager::coinID, upgrade->CoinNum},
                      {upgrade->UpgradeMaterialId, upgrade->UpgradeMaterialNum}}))
        return ITEM_NOT_ENOUGH;
    // Stores the end as a point in time: 600 seconds started at 1000 gives 1600. The level stays
    // the old one until FinishUpgrade.
    juice->set_upgradeat(ServerTime() + upgrade->UpgradeTime);
    *response.mutable_juice() = *juice;
    return SUCCESS;
}

// Callers must first check that an upgrade is running. Setting upgradeat to 0 marks the drink as
// idle, which lets UpgradeJuice start the next upgrade and keeps a second request from raising the
// level again.
void FinishUpgrade(PlayerAccount& account, Share::JuiceData& juice) {
    juice.set_lv(juice.lv() + 1);
    juice.set_upgradeat(0);
    account.UpdatePower();
}

Code SpeedUpJuice(PlayerAccount& account, const Equip::FinishJuiceUpgradeReq& request,
                  Equip::FinishJuiceUpgradeRsp& response) {
    Share::JuiceData* juice = FindById(account.Snapshot().mutable_juices(), request.juiceid());
    if (!juice || juice->upgradeat() == 0) return MISS_DATA;
    // The level has not risen yet, so this is still the row that the running upgrade started from.
    const auto* upgrade = LevelRow<ConsumableUpgradeManager>(juice->id(), juice->lv());
    if (!upgrade) return UP_LIMIT;  // an edited account can contain any level
    // The price depends on the minutes that are left. A minute that has begun costs as much as a
    // full one.
    const auto roundUp = [](std::int64_t dividend, std::int64_t divisor) {
        // For example, 90 seconds are (90 + 59) / 60 = 2 minutes.
        return (dividend + divisor - 1) / divisor;
    };
    // An upgrade whose time is over has 0 seconds left, not a negative number, so its price is 0.
    const std::int64_t secondsLeft = std::max<std::int64_t>(juice->upgradeat() - ServerTime(), 0);
    // At least 1, because the price below is divided by it and UpgradeTime can be 0.
    const std::int64_t totalMinutes = std::max<std::int64_t>(roundUp(upgrade->UpgradeTime, 60), 1);
    // Both factors are rounded up. With 25 items for 600 seconds, a minute costs roundUp(25, 10) =
    // 3, so 90 seconds left cost 3 * 2 = 6. Right after the start, the price is 3 * 10 = 30, more
    // than the 25 in the table.
    if (!account.Pay({{upgrade->MaterialId,
                       roundUp(upgrade->MaterialNum, totalMinutes) * roundUp(secondsLeft, 60)}}))
        return ITEM_NOT_ENOUGH;
    FinishUpgrade(account, *juice);
    *response.mutable_juice() = *juice;
    return SUCCESS;
}

Code EndJuiceUpgrade(PlayerAccount& account, const Equip::JuiceUpgradeEndReq& request,
                     Equip::JuiceUpgradeEndRsp& response) {
    Share::JuiceData* juice = FindById(account.Snapshot().mutable_juices(), request.juiceid());
    if (!juice) return MISS_DATA;
    // An idle drink has the time 0, which is always in the past, so without the first test each
    // request would add a level. If the upgrade is still running, the client gets the unchanged
    // drink and SUCCESS.
    if (juice->upgradeat() != 0 && juice->upgradeat() <= ServerTime())
        FinishUpgrade(account, *juice);
    *response.mutable_juice() = *juice;
    return SUCCESS;
}

Code UpgradeExercise(PlayerAccount& account, const Exercise::UpgradeLevelReq&,
                     Exercise::UpgradeLevelRsp& response) {
    Share::PlayerExercise& exercise = *account.Snapshot().mutable_playerexercise();
    const Configs::Exercise* upgrade = Row<ExerciseManager>(exercise.lv());
    // The row of the current level holds the price, but the last level has a row too. Only the
    // missing row after it shows that the end is reached.
    if (!upgrade || !Row<ExerciseManager>(exercise.lv() + 1)) return UP_LIMIT;
    // The exercise level can equal the player's level but not pass it.
    if (exercise.lv() + 1 > account.Level()) return UNLOCK_LV;
    if (!account.Pay({{ItemConfManager::coinID, upgrade->CoinNum}})) return ITEM_NOT_ENOUGH;
    exercise.set_lv(exercise.lv() + 1);
    // Without this data, the client treats the response as a failure.
    *response.mutable_data() = exercise;
    account.UpdatePower();
    return SUCCESS;
}

}  // namespace

// The handlers are local to this file, so a new one can be reached only after it is registered
// here. Register gets nothing but the function, whose signature names the request and the
// response.
void Rules::AddGrowth() {
    Register(WearEquip);
    Register(UpgradeEquip);
    Register(UpgradeEquipStar);
    Register(UseJuice);
    Register(UpgradeJuice);
    Register(SpeedUpJuice);
    Register(EndJuiceUpgrade);
    Register(UpgradeExercise);
}

}  // namespace server
