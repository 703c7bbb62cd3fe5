// Returns texts that describe the effects of bottles and protein powders at a certain level.
#pragma once

#include <string>

namespace Configs {
struct BottleUpgradeConf;
struct ProteinPowderUpgradeConf;
}  // namespace Configs

struct ConsumableHelper {
    static std::string GetUseFrequencyStr(const Configs::BottleUpgradeConf& row);
    static std::string GetUseIntervalStr(const Configs::BottleUpgradeConf& row);
    static std::string GetRecoveryStr(const Configs::BottleUpgradeConf& row);
    // Returns the description of one effect, or an empty string if there is no such effect.
    static std::string GetDesc(const Configs::ProteinPowderUpgradeConf& row, int effectIndex);
};
