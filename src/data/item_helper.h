// Functions about items and offers that several panels use: the name and the description of an
// item, and whether the offer of the first gift pack is hidden.
#pragma once

#include <string>

namespace Configs {
struct ItemConf;
}

struct ItemHelper {
    // Returns the name of an item. For clothes, it depends on the character's sex.
    static std::string GetItemName(int itemId);
    // Returns the description of an item. For clothes, it says how many coins replace them if the
    // player already owns them.
    static std::string GetItemDesc(const Configs::ItemConf& item);

    // Return and set whether the player has hidden the offer of the first gift pack until tomorrow.
    // Days change at midnight UTC.
    static bool IsFirstGiftTodayToggle();
    static void SetFirstGiftTodayToggle(bool muted);
};
