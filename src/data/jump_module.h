// The ways to what the player lacks: a pop-up with all that lead to a thing, and the jump to the
// screen where one of them begins.
//
//   JumpModule::ShowMore(ItemConfManager::coinID);
#pragma once

struct JumpModule {
    // On top of the one that is open. False when the feature is still locked, which is told.
    static bool ShowMore(int itemId);
    // Back to the thing before, if there was one.
    static void CloseMore();
    static void ClearMoreCache();

    // By a row of PopupConf. The tab bar and the home panel know the way.
    static void JumpTo(int approachId);
};
