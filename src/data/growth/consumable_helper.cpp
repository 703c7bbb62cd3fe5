/*
 * Puts values of a config row into fixed Chinese phrases, or looks up the text of a skill that the
 * row names; it reads no player state.
 */
#include "data/growth/consumable_helper.h"

#include <fmt/format.h>

#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "config/tables/skill.h"

std::string ConsumableHelper::GetUseFrequencyStr(const Configs::BottleUpgradeConf& row) {
    return fmt::format("每局可用次数{}次", row.UseFrequency);
}

std::string ConsumableHelper::GetUseIntervalStr(const Configs::BottleUpgradeConf& row) {
    return fmt::format("使用间隔{}球", row.UseInterval);
}

std::string ConsumableHelper::GetRecoveryStr(const Configs::BottleUpgradeConf& row) {
    return fmt::format("使用恢复{}体力", row.Recovery);
}

std::string ConsumableHelper::GetDesc(const Configs::ProteinPowderUpgradeConf& row,
                                      int effectIndex) {
    // A negative index turns into a huge unsigned number, so the one comparison with size()
    // rejects it as well.
    const auto index = static_cast<std::size_t>(effectIndex);
    const Configs::Skill* const skill =
        index < row.Effect.size() ? SkillManager::Get(row.Effect[index]) : nullptr;
    return skill ? skill->Desc : "";
}
