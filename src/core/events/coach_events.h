// Events of the coaches.
#pragma once

#include "core/events/event.h"

namespace engine {
struct Vector3;
}  // namespace engine

EVENT(47, ON_CLICK_COACH_BTN);                  // coaches: the button in the lobby was pressed
EVENT(48, ON_OPEN_COACH_UI);                    // coaches: the panel opened
EVENT(50, ON_OPEN_COACH_POPUP);                 // coaches: the selection opened
EVENT(51, ON_CLICK_COACH_POS_LIST_ITEM);        // coaches: a coach in the list was pressed
EVENT(52, ON_CLICK_COACH_ITEM);                 // coaches: a coach was pressed
EVENT(61, ON_CLOSE_GET_COACH_UI);               // the panel that shows a new coach closed
EVENT(62, ON_COACH_EQUIPED);                    // the player chose a coach for a position
EVENT(63, ON_SELECT_COACH_UI_CLOSE);            // the selection of coaches closed; never sent
EVENT(145, ON_COACH_REFRESH_ID, void(int id));  // a coach changed
EVENT(147, ON_COACH_RP_CHECK);                  // coaches: update the red dots
EVENT(148, ON_COACH_POS_CHANGE);                // a coach was assigned to a position
// A coach's skill was pressed.
EVENT(150, ON_COACH_SKILL_DESC_CLICK, void(int skillId, engine::Vector3 place));
EVENT(151, ON_COACH_BUY_REFRESH);         // coaches: the offers changed after a purchase
EVENT(153, ON_COACH_UPSTAR_ANIM);         // play the animation of a coach's new star; never sent
EVENT(154, ON_COACH_POS_CHANGE_REFRESH);  // coaches: redraw the positions
EVENT(155, ON_COACH_SELECT_CHANGE);       // coaches: another coach was selected
EVENT(156, ON_COACH_TAB_CHANGE);          // coaches: another tab was selected
EVENT(157, ON_COACH_TAB_VAL_CHANGE);      // coaches: the content of a tab changed
// Coaches: the star button in the level-up panel was pressed.
EVENT(158, ON_COACH_STAR_UP_VIRTUAL_BTN_CLICK);
EVENT(159, ON_COACH_RECRUIT_ANIM_CLOSE);  // the recruiting animation closed

// Unused. Do not reuse the numbers.
EVENT(49, ON_CLICK_COACH_SLOT);
EVENT(53, ON_OPEN_COACH_DESC);
EVENT(54, ON_CLICK_COACH_UPGRADE_BTN);
EVENT(55, ON_CLICK_COACH_DESC_CLOSE_BTN);
EVENT(56, ON_CLOSE_COACH_DESC_UI);
EVENT(73, ON_CLICK_COACH_UPGRADE_BTN_1);
EVENT(74, ON_CLOSE_COACH_BTN_PANEL);
EVENT(146, ON_COACH_REFRESH);
EVENT(149, ON_COACH_TAB_CLICK);
EVENT(152, ON_COACH_BOOK_ID_REFRESH);
EVENT(185, ON_OPEN_COACH);
