#pragma once

namespace Configs {
struct BoxLv;
}

struct ConfigUtils {
    // What a chest holds at a level. Null, with a word in the log, when the table doesn't say.
    static const Configs::BoxLv* GetBoxLvConf(int boxId, int lv);
};
