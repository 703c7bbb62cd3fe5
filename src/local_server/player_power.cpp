// Calculates a player's attributes, power and skills from training, equipment, outfits, titles and
// coaches.
#include <algorithm>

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
#include "local_server/player_account.h"
#include "local_server/player_skills.h"
#include "local_server/tables.h"

namespace server {

void PlayerAccount::UpdateSkills() {
    const std::vector<int> skills = SkillsOf(Snapshot());
    auto& known = *Snapshot().mutable_skills();
    if (std::ranges::equal(known, skills)) return;
    known.Assign(skills.begin(), skills.end());
    Player::NotifySkills change;
    *change.mutable_skills() = known;
    Notify(change);
}

void PlayerAccount::UpdatePower() {
    using enum Configs::Attribute;
    UpdateSkills();
    Player::EnterMainViewRsp& player = Snapshot();
    std::map<int, float> attribute;
    const auto add = [&](Configs::Attribute type, int value) {
        attribute[static_cast<int>(type)] += static_cast<float>(value);
    };
    const auto addLists = [&](const std::vector<int>& types, const std::vector<int>& values) {
        for (std::size_t i = 0; i < std::min(types.size(), values.size()); ++i)
            add(static_cast<Configs::Attribute>(types[i]), values[i]);
    };

    if (const auto* row = Row<ExerciseManager>(player.playerexercise().lv())) {
        add(AttributePower, row->Power);
        add(AttributeStamina, row->Stamina);
        add(AttributeEndurance, row->Endurance);
    }
    const Share::PlayerEquip& worn = player.playerequip();
    for (const Share::EquipData& equip : player.equips()) {
        const int id = equip.id();
        if (id != worn.racket() && id != worn.shoes() && id != worn.bottle() && id != worn.powder())
            continue;
        if (const auto* row = LevelRow<EquipUpgrade1Manager>(id, equip.lv()))
            addLists(row->AttributeType, row->AttributeNum);
    }
    for (const Share::FashionData& fashion : player.fashions())
        if (const auto* row = Row<FashionManager>(fashion.id()))
            addLists(row->AttrType, row->AttrNum);
    for (const auto& title : State<Bag::GetTitlesRsp>().titles())
        if (const auto* row = Row<TitleConfManager>(title.title()); row && !HasExpired(title))
            addLists(row->AttrType, row->AttrNum);
    for (const Item& item : player.items()) {
        const Configs::ItemConf* row = item.num() > 0 ? Row<ItemConfManager>(item.id()) : nullptr;
        if (row && row->ItemType == Configs::SysItemType::CoachCollect)
            if (const auto* keepsake = Row<CoachCollectManager>(row->Value))
                addLists(keepsake->AttributeType, keepsake->AttributeNum);
    }
    for (const Share::CoachSlotData& slot : player.slots()) {
        const Configs::Coach* coach = Row<CoachManager>(slot.coachid());
        const auto owned =
            std::ranges::find(player.coachs(), slot.coachid(), &Share::CoachData::id);
        if (!coach || owned == player.coachs().end()) continue;
        if (const auto* row = LevelRow<CoachUpgrade1Manager>(coach->Id, slot.coachlv()))
            addLists(row->AttributeType, row->AttributeNum);
        if (const auto* row = LevelRow<CoachAdvanceManager>(coach->Id, owned->star()))
            addLists(row->AttributeType, row->AttributeNum);
        if (const auto* row = LevelRow<CoachTrainUpgradeManager>(coach->TrainId, slot.traininglv()))
            addLists(row->AttributeType, row->AttributeNum);
    }

    float power = 0;
    for (const auto& [id, value] : attribute)
        power += id == static_cast<int>(AttributeStamina) ? value / 10 : value;
    player.clear_attribute();
    player.mutable_attribute()->insert(attribute.begin(), attribute.end());
    if (player.power() == static_cast<std::int64_t>(power)) return;
    player.set_power(static_cast<std::int64_t>(power));
    Player::NotifyAttribute attributes;
    *attributes.mutable_attribute() = player.attribute();
    Notify(attributes);
    Player::NotifyPower change;
    change.set_power(player.power());
    Notify(change);
}

}  // namespace server
