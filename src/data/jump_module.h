// Helps the player to get more of an item. A pop-up lists the sources of the item, and the player
// can jump from there to the screen of each source.
//
//   JumpModule::ShowMore(ItemConfManager::coinID);
#pragma once

struct JumpModule {
    // Opens the pop-up for an item, on top of an open one for another item. If this feature is
    // still locked, shows a hint instead and returns false.
    static bool ShowMore(int itemId);
    // Called when the pop-up is closed. If it was opened on top of another item, opens it for that
    // item again.
    static void CloseMore();
    static void ClearMoreCache();

    // Jumps to a screen, by its ID in the table PopupConf. Sends the events of the jump, which the
    // tab bar and the home panel handle.
    static void JumpTo(int approachId);
};
