// Events of the player: items, attributes, titles, name, exercise.
#pragma once

#include "core/events/event.h"

EVENT(67, ON_OPEN_EXERCISE_UI);      // the exercise panel opened
EVENT(68, ON_CLICK_EXERCISE_BTN);    // exercise: the first button was pressed
EVENT(69, ON_CLICK_EXERCISE_BTN_2);  // exercise: the second button was pressed
EVENT(77, ON_CLOSE_EXERCISE_UI);     // the exercise panel closed
// Several items changed, or one: its id and new count.
EVENT(88, ON_SYNC_ITEM_COUNT, void(), void(int itemId, std::int64_t count));
EVENT(99, SCORE_SYNC);                          // the rank score changed
EVENT(100, PROPS_UPDATE);                       // the player's attributes changed
EVENT(101, TITLE_UPDATE);                       // the player's titles changed; never sent
EVENT(102, POWER_UPDATE);                       // the player's power changed
EVENT(103, UPDATE_NICK_NAME);                   // the player's name changed
EVENT(104, PLAYER_SEX_UPDATE);                  // the player's sex changed
EVENT(105, PLAYER_TITLE_WEAR, void(int id));    // a title was put on
EVENT(106, PLAYER_TITLE_CLICK, void(int id));   // unused
EVENT(107, PLAYER_AVATAR_WEAR, void(int id));   // an avatar was put on
EVENT(108, PLAYER_AVATER_CLICK, void(int id));  // unused
EVENT(133, ON_EXP_REFRESH);                     // redraw the experience bar
EVENT(134, ON_EXPFLY_REACH);                    // the flying experience reached its bar
EVENT(160, ON_EXERCISE_RED_POINT);              // exercise: update the red dots
EVENT(192, ON_TITLE_CHANGE, void(int id));      // another title is worn

// Unused. Do not reuse the numbers.
EVENT(39, ON_CLICK_BAG);
EVENT(85, ON_BAGINFOS_SYNC);
EVENT(86, ON_BAGINFO_ITEM_SYNC);
EVENT(87, ON_SYNC_PARALLEL_COUNT);
EVENT(162, ON_TRAIN_REDDOT_UPDATE);
