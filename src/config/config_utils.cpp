/*
 * Searches box_lv row by row for a pair of values, and logs both missing and duplicate rows.
 */
#include "config/config_utils.h"

#include "config/tables/box_lv.h"
#include "engine/tasks/log.h"

const Configs::BoxLv* ConfigUtils::GetBoxLvConf(int boxId, int lv) {
    const Configs::BoxLv* found = nullptr;
    BoxLvManager::ForEach([&](const Configs::BoxLv* row) {
        if (row->BoxId != boxId || row->Lv != lv) return;
        // The search goes on after a match to detect duplicates. The first row found is the one
        // returned.
        if (found)
            engine::Log::Error("Config", "box_lv rows {} and {} are both chest {} at level {}",
                               found->Id, row->Id, boxId, lv);
        else
            found = row;
    });
    if (!found) engine::Log::Error("Config", "box_lv has no chest {} at level {}", boxId, lv);
    return found;
}
