// The items of a player's account: adds them, takes them as a price, and restores stamina.
#include <algorithm>
#include <limits>
#include <ranges>

#include "config/goods_price.h"
#include "config/tables/avatar_conf.h"
#include "config/tables/badminton_consumption.h"
#include "config/tables/coach.h"
#include "config/tables/enums.h"
#include "config/tables/fashion.h"
#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "config/tables/title_conf.h"
#include "gameserver/bag.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/player_account.h"
#include "local_server/tables.h"

namespace server {
namespace {

// Adds an element with this id to one of the account's lists, and notifies the client. Returns
// false if the list already contains the element.
template <class Notification, class Record>
bool AddOnce(PlayerAccount& account, google::protobuf::RepeatedPtrField<Record>& records, int id,
             Record* (Notification::*add)()) {
    if (std::ranges::find(records, id, &Record::id) != records.end()) return false;
    Record& record = *records.Add();
    record.set_id(id);
    if constexpr (requires { record.set_lv(1); }) record.set_lv(1);
    if constexpr (std::is_same_v<Record, Share::CoachData>)
        if (const Configs::Coach* coach = Row<CoachManager>(id)) record.set_star(coach->Quality);
    Notification notification;
    *(notification.*add)() = record;
    account.Notify(notification);
    return true;
}

// Adds a title or an avatar. Some expire after row->Duration days. If the player already has it,
// this period begins again. Returns whether the title or avatar is new to the player or had
// expired. The client is not notified, because it requests titles and avatars when it shows them.
template <class Record, class Config>
bool AddOrRenew(google::protobuf::RepeatedPtrField<Record>& records, const Config* row,
                int (Record::*idOf)() const, void (Record::*setId)(int)) {
    if (!row) return false;
    auto record = std::ranges::find(records, row->Id, idOf);
    const bool isNew = record == records.end() || HasExpired(*record);
    if (record == records.end()) {
        records.Add();
        record = records.end() - 1;
    }
    ((*record).*setId)(row->Id);
    record->set_isnew(isNew || record->isnew());
    if (row->Duration > 0) record->set_expireat(ServerTime() + row->Duration * 86400);
    return isNew;
}

}  // namespace

PlayerAccount::Item& PlayerAccount::Entry(int item) {
    Items& items = *Snapshot().mutable_items();
    const auto found = std::ranges::find(items, item, &Item::id);
    if (found != items.end()) return *found;
    Item& added = *items.Add();
    added.set_id(item);
    const Configs::ItemConf* row = Row<ItemConfManager>(item);
    added.set_type(row ? static_cast<int>(row->ItemType) : CommonProtocol::Commonshare::Prop);
    return added;
}

std::int64_t PlayerAccount::CountOf(int item) {
    return Entry(item).num();
}

bool PlayerAccount::Pay(const std::map<int, std::int64_t>& price) {
    for (const auto& [item, count] : price)
        if (count > 0 && CountOf(item) < count) return false;
    Player::NotifyItems change;
    for (const auto& [item, count] : price) {
        if (count <= 0) continue;
        Entry(item).set_num(CountOf(item) - count);
        *change.add_items() = Entry(item);
        if (item == ItemConfManager::staminaID) UpdateStaminaTimer();
    }
    if (change.items_size() > 0) Notify(change);
    return true;
}

PlayerAccount::Items PlayerAccount::Give(const std::vector<int>& ids,
                                         const std::vector<int>& counts, const char* source) {
    Items items;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (ids[i] == 0 || counts[i] <= 0) continue;
        Item& item = *items.Add();
        item.set_id(ids[i]);
        item.set_num(counts[i]);
    }
    Give(items, source);
    return items;
}

void PlayerAccount::Give(Items& items, const char* source) {
    if (items.empty()) return;
    Player::NotifyItems change;
    for (Item& item : items) {
        AddItem(item);
        *change.add_items() = Entry(item.id());
        if (item.id() == ItemConfManager::staminaID) UpdateStaminaTimer();
    }
    Notify(change);
    if (*source) {
        Player::NotifyReward reward;
        reward.set_way(source);
        // Each item is shown once, even if the player drew it several times.
        for (const Item& item : items) {
            const auto shown = std::ranges::find(*reward.mutable_rewards(), item.id(), &Item::id);
            if (shown == reward.mutable_rewards()->end())
                *reward.add_rewards() = item;
            else
                shown->set_num(shown->num() + item.num());
        }
        Notify(reward);
    }
    // New outfits and titles improve the player's attributes.
    if (std::ranges::any_of(items, &Item::isnew)) UpdatePower();
}

PlayerAccount::Items PlayerAccount::GiveMerged(const std::vector<int>& ids,
                                               const std::vector<int>& counts, const char* source) {
    std::map<int, int> sums;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        int& sum = sums[ids[i]];
        // The sum of several mails may not fit into an int, because players can edit their account.
        sum += std::min(counts[i], std::numeric_limits<int>::max() - sum);
    }
    const auto kinds = std::views::keys(sums);
    const auto numbers = std::views::values(sums);
    return Give({kinds.begin(), kinds.end()}, {numbers.begin(), numbers.end()}, source);
}

Share::ItemChange PlayerAccount::DescribeChange(const Item& given) {
    Share::ItemChange change;
    change.set_id(given.id());
    change.set_type(given.type());
    change.set_changenum(given.num());
    change.set_curnum(CountOf(given.id()));
    return change;
}

bool PlayerAccount::OwnsOutfit(int item) {
    const Configs::ItemConf* row = Row<ItemConfManager>(item);
    return row && row->ItemType == Configs::SysItemType::Appearance &&
           std::ranges::find(Snapshot().fashions(), row->Value, &Share::FashionData::id) !=
               Snapshot().fashions().end();
}

// Adds an item to the account. Equipment, outfits, coaches and the like are also added to lists of
// their own, where the client looks for them.
void PlayerAccount::AddItem(Item& item) {
    using Configs::SysItemType;
    using namespace CommonProtocol::Commonshare;
    // An outfit that the player already owns is replaced by coins.
    if (OwnsOutfit(item.id())) {
        const int outfit = Row<ItemConfManager>(item.id())->Value;
        const auto* const goods = Row<ShopGoodsManager>(Row<FashionManager>(outfit)->ShopId);
        item.set_num(item.num() * (goods ? Configs::CoinsForOwned(*goods) : 0));
        item.set_id(ItemConfManager::dressBuyCoin);
    }
    const Configs::ItemConf* row = Row<ItemConfManager>(item.id());
    const SysItemType type = row ? row->ItemType : SysItemType::Props;
    const int value = row ? row->Value : 0;
    Player::EnterMainViewRsp& player = Snapshot();
    bool isNew = false;
    if (type == SysItemType::Equip)
        isNew =
            AddOnce(*this, *player.mutable_equips(), item.id(), &Equip::NotifyEquips::add_equips);
    else if (type == SysItemType::EquipFragment)
        isNew = AddOnce(*this, *player.mutable_equips(), value, &Equip::NotifyEquips::add_equips);
    else if (type == SysItemType::Appearance)
        isNew = AddOnce(*this, *player.mutable_fashions(), value,
                        &Fashion::NotifyFashions::add_fashions);
    else if (type == SysItemType::Consumables)
        isNew = AddOnce(*this, *player.mutable_juices(), value, &Equip::NotifyJuices::add_juices);
    else if (type == SysItemType::Coach)
        isNew = AddOnce(*this, *player.mutable_coachs(), value, &Coach::NotifyCoachs::add_coachs);
    else if (type == SysItemType::Title)
        isNew = AddOrRenew(*State<Bag::GetTitlesRsp>().mutable_titles(),
                           Row<TitleConfManager>(value), &TitleData::title, &TitleData::set_title);
    else if (type == SysItemType::Avatar)
        isNew = AddOrRenew(*State<Bag::GetAvatarsRsp>().mutable_avatars(),
                           Row<AvatarConfManager>(value), &AvatarData::avatarid,
                           &AvatarData::set_avatarid);
    item.set_type(static_cast<int>(type));
    item.set_isnew(isNew);
    // The first fragment of a piece of equipment unlocks it, and the first card of a coach unlocks
    // the coach. This fragment or card is used up.
    const bool isUsed = isNew && (type == SysItemType::EquipFragment || type == SysItemType::Coach);
    Entry(item.id()).set_num(CountOf(item.id()) + item.num() - isUsed);
}

void PlayerAccount::UpdateStaminaTimer() {
    const bool isMissing =
        CountOf(ItemConfManager::staminaID) < Row<BadmintonConsumptionManager>(1)->UpperLimit;
    if (isMissing == (Snapshot().musclecd() != 0)) return;
    Snapshot().set_musclecd(isMissing ? ServerTime() : 0);
    Bag::NotifyMuscleCD period;
    period.set_cd(Snapshot().musclecd());
    Notify(period);
}

void PlayerAccount::RestoreStamina() {
    const Configs::BadmintonConsumption& rule = *Row<BadmintonConsumptionManager>(1);
    Player::EnterMainViewRsp& player = Snapshot();
    // musclecd is the time when stamina began to recover. It is in the future if the machine's
    // clock was set back. In this case, stamina begins to recover now.
    const std::int64_t since = std::min(player.musclecd(), ServerTime());
    if (since == 0) return;
    player.set_musclecd(since);
    const std::int64_t periods = (ServerTime() - since) / std::max(rule.RecoveryTime, 1);
    const std::int64_t missing = rule.UpperLimit - CountOf(ItemConfManager::staminaID);
    if (periods <= 0 && missing > 0) return;
    Entry(ItemConfManager::staminaID)
        .set_num(CountOf(ItemConfManager::staminaID) +
                 std::clamp<std::int64_t>(periods, 0, std::max<std::int64_t>(missing, 0)));
    player.set_musclecd(periods >= missing ? 0 : since + periods * rule.RecoveryTime);
    Player::NotifyItems change;
    *change.add_items() = Entry(ItemConfManager::staminaID);
    Notify(change);
    Bag::NotifyMuscleCD period;
    period.set_cd(player.musclecd());
    Notify(period);
}

}  // namespace server
