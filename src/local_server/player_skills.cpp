/*
 * Collects the skill ids that the worn equipment, the selected juice and the coaches in the slots
 * give the player. It only reads the snapshot; PlayerAccount::UpdateSkills() stores the result and
 * compares it in order, so an unchanged snapshot must yield the same sequence.
 */
#include "local_server/player_skills.h"

#include <algorithm>

#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/coach_advance.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "gameserver/player.pb.h"
#include "local_server/tables.h"

namespace server {

std::vector<int> SkillsOf(const Player::EnterMainViewRsp& player) {
    std::vector<int> skills;
    // Skips 0, which means no skill, and ids that are already in the list. A skill from two
    // sources keeps its first position.
    const auto add = [&](int skill) {
        if (skill != 0 && std::ranges::find(skills, skill) == skills.end()) skills.push_back(skill);
    };
    // An empty list becomes 0, which add() ignores. Further ids in the list are not used.
    const auto addFirst = [&](const std::vector<int>& ids) { add(ids.empty() ? 0 : ids.front()); };

    const Share::PlayerEquip& worn = player.playerequip();
    for (const Share::EquipData& equip : player.equips()) {
        const int id = equip.id(), level = equip.lv();
        if (id == worn.bottle()) {
            if (const auto* row = LevelRow<BottleUpgradeConfManager>(id, level)) add(row->Effect);
        } else if (id == worn.powder()) {
            if (const auto* row = LevelRow<ProteinPowderUpgradeConfManager>(id, level))
                addFirst(row->Effect);
        } else if (id == worn.racket() || id == worn.shoes()) {
            if (const auto* row = LevelRow<EquipUpgrade1Manager>(id, level)) addFirst(row->SkillId);
        }
    }
    for (const Share::JuiceData& drink : player.juices())
        if (drink.id() == worn.juice())
            if (const auto* row = LevelRow<ConsumableUpgradeManager>(drink.id(), drink.lv()))
                add(row->SkillId());
    for (const Share::CoachSlotData& slot : player.slots()) {
        const auto coach =
            std::ranges::find(player.coachs(), slot.coachid(), &Share::CoachData::id);
        // A slot gives no skill unless its coach is among the player's coaches, because the star
        // is stored there.
        if (coach == player.coachs().end()) continue;
        if (const auto* row = LevelRow<CoachAdvanceManager>(coach->id(), coach->star()))
            add(row->UnlockSkillId);
    }
    return skills;
}

}  // namespace server
