// Events of the player: items, attributes, titles, name, exercise.
#pragma once

#include "core/events/event.h"

EVENT(67, ON_OPEN_EXERCISE_UI);      // the exercise panel opened
EVENT(68, ON_CLICK_EXERCISE_BTN);    // the exercise button was pressed
EVENT(69, ON_CLICK_EXERCISE_BTN_2);  // sent after ON_CLICK_EXERCISE_BTN, for the same click
EVENT(77, ON_CLOSE_EXERCISE_UI);     // the exercise panel closed
// The number of an item changed. Without arguments: several items changed.
EVENT(88, ON_SYNC_ITEM_COUNT, void(), void(int itemId, std::int64_t count));
EVENT(99, SCORE_SYNC);          // the rank score changed
EVENT(100, PROPS_UPDATE);       // the player's attributes changed
EVENT(101, TITLE_UPDATE);       // the player's titles changed; no code sends this event yet
EVENT(102, POWER_UPDATE);       // the player's power (total strength) changed
EVENT(103, UPDATE_NICK_NAME);   // the player's name changed
EVENT(104, PLAYER_SEX_UPDATE);  // the player's sex changed
EVENT(105, PLAYER_TITLE_WEAR, void(int id));   // the player's title changed to this one
EVENT(106, PLAYER_TITLE_CLICK, void(int id));  // a title was pressed; no code sends this event yet
EVENT(107, PLAYER_AVATAR_WEAR, void(int id));  // the player uses this avatar
// An avatar was pressed; no code sends this event yet.
EVENT(108, PLAYER_AVATER_CLICK, void(int id));
EVENT(133, ON_EXP_REFRESH);         // the experience bar must be redrawn
EVENT(134, ON_EXPFLY_REACH);        // the animated experience points reached the experience bar
EVENT(160, ON_EXERCISE_RED_POINT);  // the red notification dot of the exercises may have changed
EVENT(192, ON_TITLE_CHANGE, void(int id));  // the player chose this title, or the old one expired

// Deleted events, which nothing sends or receives. Their numbers must not be reused.
EVENT(39, ON_CLICK_BAG);
EVENT(85, ON_BAGINFOS_SYNC);
EVENT(86, ON_BAGINFO_ITEM_SYNC);
EVENT(87, ON_SYNC_PARALLEL_COUNT);
EVENT(162, ON_TRAIN_REDDOT_UPDATE);
