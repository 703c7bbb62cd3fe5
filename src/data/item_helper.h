// What several panels ask about offers and things.
#pragma once

#include <string>

struct ItemHelper {
    static std::string GetItemName(int itemId);  // clothes have their own, hers or his

    // The player wants to hear no more of the first gift pack today. Days change at midnight UTC.
    static bool IsFirstGiftTodayToggle();
    static void SetFirstGiftTodayToggle(bool muted);
};
