// Events of the coaches. The player can assign coaches to three positions.
#pragma once

#include "core/events/event.h"

namespace engine {
struct Vector3;
}  // namespace engine

EVENT(47, ON_CLICK_COACH_BTN);            // the lobby's coach button was pressed
EVENT(48, ON_OPEN_COACH_UI);              // the coach panel opened
EVENT(50, ON_OPEN_COACH_POPUP);           // the pop-up for choosing a coach opened
EVENT(51, ON_CLICK_COACH_POS_LIST_ITEM);  // a coach was pressed in the pop-up for choosing a coach
EVENT(52, ON_CLICK_COACH_ITEM);           // a coach was pressed in the coach panel
EVENT(61, ON_CLOSE_GET_COACH_UI);         // the panel that shows a new coach closed
EVENT(62, ON_COACH_EQUIPED);              // the player put a coach into one of the three positions
EVENT(63, ON_SELECT_COACH_UI_CLOSE);      // the panel for choosing a coach closed
EVENT(145, ON_COACH_REFRESH_ID, void(int id));  // the data of this coach changed
EVENT(147, ON_COACH_RP_CHECK);    // the red notification dots of the coaches may have changed
EVENT(148, ON_COACH_POS_CHANGE);  // the server put a coach into one of the three positions
// Request: open the description of a coach's skill. `place` is the position of the button that was
// pressed. No code sends this event yet.
EVENT(150, ON_COACH_SKILL_DESC_CLICK, void(int skillId, engine::Vector3 place));
EVENT(151, ON_COACH_BUY_REFRESH);         // something was bought in the coach shop
EVENT(153, ON_COACH_UPSTAR_ANIM);         // a coach was upgraded by one star
EVENT(154, ON_COACH_POS_CHANGE_REFRESH);  // a coach was assigned or upgraded: redraw the coaches
EVENT(155, ON_COACH_SELECT_CHANGE);       // another coach was selected in the coach panel
EVENT(156, ON_COACH_TAB_CHANGE);          // request: update the attributes in the coach panel
EVENT(157, ON_COACH_TAB_VAL_CHANGE);      // a coach was upgraded in the coach panel
// The star button in the level-up tab of the coach panel was pressed.
EVENT(158, ON_COACH_STAR_UP_VIRTUAL_BTN_CLICK);
EVENT(159, ON_COACH_RECRUIT_ANIM_CLOSE);  // the animation that presents a new coach closed

// Deleted events, which nothing sends or receives. Their numbers must not be reused.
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
