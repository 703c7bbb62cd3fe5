// What bottles and protein powders of a level do, in words.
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
    // Of one of its effects; empty when there is no such effect.
    static std::string GetDesc(const Configs::ProteinPowderUpgradeConf& row, int effectIndex);
};
