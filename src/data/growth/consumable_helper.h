// Texts that describe what bottles and protein powders of a certain level do.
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
