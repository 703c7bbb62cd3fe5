// Constants that belong to the tables.
#pragma once

namespace Configs {

struct Constants {
    static constexpr int BOX_PARALLEL_LIMIT_FREE = 3;  // chests at the same time, by kind of slot
    static constexpr int BOX_PARALLEL_LIMIT_AD = 3;
    static constexpr int BOX_SLOT_TEMP_EXPIRE = 22;
    static constexpr int BOX_SLOT_TEMP_ID = 1001;
    static constexpr int MAX_PROP_VALUE = 20;
    static constexpr int DISABLE_HELPER = 100;
    static constexpr int NONE = 0;
};

}  // namespace Configs
