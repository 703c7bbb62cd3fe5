// Limits and special values that belong to the config tables.
#pragma once

namespace Configs {

struct Constants {
    // How many chests can be opened at the same time: in slots that are free of charge (FREE), and
    // in slots that the player gets for watching an advertisement (AD).
    static constexpr int BOX_PARALLEL_LIMIT_FREE = 3;
    static constexpr int BOX_PARALLEL_LIMIT_AD = 3;
    static constexpr int BOX_SLOT_TEMP_EXPIRE = 22;
    static constexpr int BOX_SLOT_TEMP_ID = 1001;
    static constexpr int MAX_PROP_VALUE = 20;
    static constexpr int DISABLE_HELPER = 100;
    static constexpr int NONE = 0;
};

}  // namespace Configs
