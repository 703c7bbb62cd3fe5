// Helps the player to get more of an item. A pop-up lists the sources of the item, and the player
// can jump from there to the screen of each source.
//
//   JumpModule::ShowMore(ItemConfManager::coinID);
#pragma once

struct JumpModule {
    // Opens the pop-up that lists the sources of an item. If this feature is still locked, shows a
    // hint instead and returns false.
    static bool ShowMore(int itemId);
    // Called when the pop-up is closed. If the pop-up showed another item before, opens it again
    // for that item.
    static void CloseMore();
    static void ClearMoreCache();

    // Jumps to a screen, by its ID in the table PopupConf. Sends the events of the jump, which
    // LobbyJumps and the home page handle.
    static void JumpTo(int approachId);
};
