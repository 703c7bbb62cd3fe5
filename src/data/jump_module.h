// Helps the player to get more of an item: a pop-up lists the sources of the item, and the player
// can jump to the screen of each source.
//
//   JumpModule::ShowMore(ItemConfManager::coinID);
#pragma once

struct JumpModule {
    // Opens the pop-up for an item, on top of the one for the previous item. If the feature is
    // still locked, shows a hint and returns false.
    static bool ShowMore(int itemId);
    // Called when the pop-up is closed. Opens it again for the previous item, if there is one.
    static void CloseMore();
    static void ClearMoreCache();

    // Jumps to the screen of a row of PopupConf. It only sends events; the tab bar and the home
    // panel handle them.
    static void JumpTo(int approachId);
};
