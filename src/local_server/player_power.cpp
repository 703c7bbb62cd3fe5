// Calculates a player's attributes, power and skills from exercise, equipment, outfits, titles,
// keepsakes and coaches.
#include <algorithm>

#include "config/power_of.h"
#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_collect.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/exercise.h"
#include "config/tables/fashion.h"
#include "config/tables/item_conf.h"
#include "config/tables/title_conf.h"
#include "gameserver/bag.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/player_account.h"
#include "local_server/player_skills.h"
#include "local_server/tables.h"

namespace server {

namespace {

using Configs::Attribute;

// The sum of all bonuses for the player's attributes.
struct AttributeSum {
    // An attribute without any bonus has no entry here, but a bonus of 0 creates one.
    // UpdatePower() compares whole maps, so this difference counts as a change.
    std::map<int, float> values;  // keys: values of the enum Attribute

    void Add(Attribute type, int value) {
        values[static_cast<int>(type)] += static_cast<float>(value);
    }
    // The two lists run in parallel: bonuses[i] belongs to types[i]. Surplus elements of the
    // longer list are ignored, and a type that occurs twice gets both bonuses, so the types {1, 2,
    // 1} with {5, 3, 4} add 9 to attribute 1 and 3 to attribute 2.
    void Add(const std::vector<int>& types, const std::vector<int>& bonuses) {
        for (std::size_t i = 0; i < std::min(types.size(), bonuses.size()); ++i)
            Add(static_cast<Attribute>(types[i]), bonuses[i]);
    }
};

void AddExerciseAndEquipment(AttributeSum& sum, const Player::EnterMainViewRsp& player) {
    if (const auto* row = Row<ExerciseManager>(player.playerexercise().lv())) {
        sum.Add(Attribute::AttributePower, row->Power);
        sum.Add(Attribute::AttributeStamina, row->Stamina);
        sum.Add(Attribute::AttributeEndurance, row->Endurance);
    }
    const Share::PlayerEquip& worn = player.playerequip();
    // The list contains all equipment that the player owns, while `worn` has only the ids of the
    // selected pieces. The level is stored in the list, hence the loop. The selected juice adds no
    // attributes; it matters only in SkillsOf().
    for (const Share::EquipData& equip : player.equips()) {
        const int id = equip.id();
        if (id != worn.racket() && id != worn.shoes() && id != worn.bottle() && id != worn.powder())
            continue;
        if (const auto* row = LevelRow<EquipUpgrade1Manager>(id, equip.lv()))
            sum.Add(row->AttributeType, row->AttributeNum);
    }
}

// Adds the bonuses of outfits, titles and coaches' keepsakes, which count even if they are not
// worn. Expired titles don't count.
void AddCollection(AttributeSum& sum, const Player::EnterMainViewRsp& player,
                   const Bag::GetTitlesRsp& titles) {
    for (const Share::FashionData& fashion : player.fashions())
        if (const auto* row = Row<FashionManager>(fashion.id()))
            sum.Add(row->AttrType, row->AttrNum);
    // Expiry is checked only when this runs, so the bonus of a title that expires later stays in
    // the stored attributes until the next UpdatePower().
    for (const auto& title : titles.titles())
        if (const auto* row = Row<TitleConfManager>(title.title()); row && !HasExpired(title))
            sum.Add(row->AttrType, row->AttrNum);
    for (const auto& item : player.items()) {
        // Being in the list doesn't prove that the player has the item: PlayerAccount::Entry()
        // adds an entry with the count 0 even if only the count is asked for.
        const Configs::ItemConf* row = item.num() > 0 ? Row<ItemConfManager>(item.id()) : nullptr;
        if (row && row->ItemType == Configs::SysItemType::CoachCollect)
            if (const auto* keepsake = Row<CoachCollectManager>(row->Value))
                sum.Add(keepsake->AttributeType, keepsake->AttributeNum);
    }
}

// The level and the training level belong to the slot, but the star belongs to the coach. A coach
// who replaces another one therefore takes over the slot's levels and brings along their own star.
void AddCoaches(AttributeSum& sum, const Player::EnterMainViewRsp& player) {
    for (const Share::CoachSlotData& slot : player.slots()) {
        const Configs::Coach* coach = Row<CoachManager>(slot.coachid());
        const auto owned =
            std::ranges::find(player.coachs(), slot.coachid(), &Share::CoachData::id);
        if (!coach || owned == player.coachs().end()) continue;
        if (const auto* row = LevelRow<CoachUpgrade1Manager>(coach->Id, slot.coachlv()))
            sum.Add(row->AttributeType, row->AttributeNum);
        if (const auto* row = LevelRow<CoachAdvanceManager>(coach->Id, owned->star()))
            sum.Add(row->AttributeType, row->AttributeNum);
        // Training rows are found by the coach's TrainId, unlike the two tables above, which use
        // the coach's id.
        if (const auto* row = LevelRow<CoachTrainUpgradeManager>(coach->TrainId, slot.traininglv()))
            sum.Add(row->AttributeType, row->AttributeNum);
    }
}

}  // namespace

void PlayerAccount::UpdateSkills() {
    const std::vector<int> skills = SkillsOf(Snapshot());
    auto& known = *Snapshot().mutable_skills();
    // The order counts too: the same skills in another order are stored and sent again. The
    // notification contains the complete list, not just the new skills.
    if (std::ranges::equal(known, skills)) return;
    known.Assign(skills.begin(), skills.end());
    Player::NotifySkills change;
    *change.mutable_skills() = known;
    Notify(change);
}

// Everything is summed up anew from the current state, so bonuses of removed equipment disappear
// without being subtracted. A second call without a change in between notifies the client of
// nothing.
void PlayerAccount::UpdatePower() {
    UpdateSkills();
    Player::EnterMainViewRsp& player = Snapshot();
    AttributeSum sum;
    AddExerciseAndEquipment(sum, player);
    AddCollection(sum, player, State<Bag::GetTitlesRsp>());
    AddCoaches(sum, player);
    // The power can stay the same although the attributes change, for example if a coach replaces
    // another one of the same level.
    const std::map<int, float> known(player.attribute().begin(), player.attribute().end());
    if (known != sum.values) {
        Player::NotifyAttribute change;
        // The message starts empty, so it receives the complete sums. Assigning them to the
        // snapshot also removes attributes that no longer have a bonus.
        change.mutable_attribute()->insert(sum.values.begin(), sum.values.end());
        *player.mutable_attribute() = change.attribute();
        Notify(change);
    }

    // The cast drops any fraction, so 250.9 is stored as 250. A small change of the attributes may
    // thus be sent without a change of the power.
    const auto power = static_cast<std::int64_t>(Configs::PowerOf(sum.values));
    if (player.power() == power) return;
    player.set_power(power);
    Player::NotifyPower change;
    change.set_power(power);
    Notify(change);
}

}  // namespace server
