// Events of panels and of the lobby's tabs, and requests to open a page. The argument `approachId`
// is an ID in the table PopupConf, which lists the places where the player can get more of an item.
#pragma once

#include <string>

#include "core/events/event.h"

enum class Tab : int { None = -1, Shop, Course, Game, Role, Fashion };

EVENT(7, UIMAIN_OPEN);     // the home page of the lobby opened
EVENT(8, MAIN_OPEN_LOOP);  // request: open the next automatic pop-up of the lobby
EVENT(9, MESSAGE_VIEW_OPEN, void(int uid, std::string name));    // a panel opened
EVENT(10, MESSAGE_VIEW_FOCUS, void(int uid));                    // a panel came to the front
EVENT(11, MESSAGE_VIEW_CLOSE, void(int uid, std::string name));  // a panel closed
EVENT(57, ON_CLICK_BOTTOM_MENU_GAME_TAB);                        // the lobby's game tab was pressed
EVENT(58, ON_CLICK_MAIN_MENU_START_BTN);  // the start button of the home page was pressed
EVENT(64, ON_CLICK_STADIUM_BTN);          // the lobby's outfit tab was pressed
EVENT(66, ON_CLICK_ROLE_BTN);             // the lobby's equipment tab was pressed
EVENT(75, ON_CLOSE_UNLOCK_FUNCTION_UI);   // the panel that shows a new feature closed
EVENT(83, ON_OPEN_SELECT_LV_UI);          // the level selection opened
EVENT(84, ON_CLICK_SELECT_LV_START_BTN);  // the level selection closed
EVENT(126, ON_TAB_CLOSE, void(Tab));      // a lobby tab closed
EVENT(127, ON_TAB_OPEN, void(Tab));       // a lobby tab opened
EVENT(128, ON_TRY_SELECT_TAB);            // the button of the open lobby tab was pressed again
// Request: open the story levels. `approachId` is an ID in the table PopupConf.
EVENT(167, ON_JUMP_MAINLEVEL, void(int approachId));
// Request: open the page where the player starts duels. `approachId` is an ID in the table
// PopupConf.
EVENT(168, ON_JUMP_MASTERS, void(int approachId));
EVENT(169, ON_JUMP_COACH_RECRUIT);        // request: open the page for recruiting coaches
EVENT(171, ON_JUMP_MAIN_INTERFACE);       // request: open the home page
EVENT(172, ON_JUMP_DRESS_UP);             // request: open the outfits
EVENT(173, ON_JUMP_BOTTLE);               // request: open the page of the bottles
EVENT(174, ON_JUMP_PROTEIN_POWDER);       // request: open the page of the protein powders
EVENT(175, ON_JUMP_RACKET);               // request: open the rackets
EVENT(176, ON_JUMP_SNEAKERS);             // request: open the shoes
EVENT(177, ON_JUMP_COACH);                // request: open the coaches
EVENT(179, ON_JUMP_CHALLENGE);            // request: open the tower, a series of matches
EVENT(181, ON_JUMP_DAILYTASK);            // request: open the daily tasks
EVENT(182, ON_JUMP_SPECIALIZEDTRAINING);  // request: open the drills (specialised training)
EVENT(183, ON_JUMP_GOTO);      // sent after each event ON_JUMP_…, to close open windows
EVENT(186, On_OPEN_SELECTLV);  // the level selection opened; sent after ON_OPEN_SELECT_LV_UI
EVENT(187, On_OPEN_MASTERS);   // the page where the player starts duels opened
EVENT(188, ON_OPEN_MAIN);      // the home page has been open for one frame
EVENT(191, ON_VIEW_CHANGE, void(std::string name));  // the panel with this name came to the top

// Deleted events, which nothing sends or receives. Their numbers must not be reused.
EVENT(59, ON_OPEN_UI_SELECTION);
EVENT(60, ON_CLICK_UI_SELECTION_START_BTN);
EVENT(81, ON_CLOSE_UI_SELECTION);
EVENT(135, ON_PREPARE_TAB_CLICK);
EVENT(170, ON_JUMP_GIFT_BOX);
EVENT(178, ON_JUMP_ELITE);
EVENT(180, ON_JUMP_COACH_COLLECT);
