// Functions about items and offers that several panels use.
#pragma once

#include <string>

struct ItemHelper {
    static std::string GetItemName(int itemId);  // names of clothes depend on the sex

    // Return and set whether the player has hidden the offer of the first gift pack for today. A
    // new day starts at midnight UTC.
    static bool IsFirstGiftTodayToggle();
    static void SetFirstGiftTodayToggle(bool muted);
};
