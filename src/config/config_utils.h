#pragma once

namespace Configs {
struct BoxLv;
}

struct ConfigUtils {
    // Returns the row of the table BoxLv for a chest and its level. If there is none, logs an error
    // and returns null.
    static const Configs::BoxLv* GetBoxLvConf(int boxId, int lv);
};
