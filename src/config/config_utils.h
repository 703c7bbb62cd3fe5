#pragma once

namespace Configs {
struct BoxLv;
}

struct ConfigUtils {
    // Returns the contents of a chest at a level. Null, with an error in the log, if there are
    // none.
    static const Configs::BoxLv* GetBoxLvConf(int boxId, int lv);
};
