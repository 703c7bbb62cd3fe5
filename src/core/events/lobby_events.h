// Events of panels and tabs, and requests to open another page.
#pragma once

#include <string>

#include "core/events/event.h"

enum class Tab : int { None = -1, Shop, Course, Game, Role, Fashion };

EVENT(7, UIMAIN_OPEN);     // the lobby home opened
EVENT(8, MAIN_OPEN_LOOP);  // open the next automatic pop-up of the lobby
EVENT(9, MESSAGE_VIEW_OPEN, void(int uid, std::string name));    // a panel opened
EVENT(10, MESSAGE_VIEW_FOCUS, void(int uid));                    // a panel came to the front
EVENT(11, MESSAGE_VIEW_CLOSE, void(int uid, std::string name));  // a panel closed
EVENT(57, ON_CLICK_BOTTOM_MENU_GAME_TAB);                        // the game tab was pressed
EVENT(58, ON_CLICK_MAIN_MENU_START_BTN);  // the start button of the home was pressed
EVENT(64, ON_CLICK_STADIUM_BTN);          // the ball court button was pressed
EVENT(66, ON_CLICK_ROLE_BTN);             // the role button was pressed
EVENT(75, ON_CLOSE_UNLOCK_FUNCTION_UI);   // the panel that shows a new feature closed
EVENT(83, ON_OPEN_SELECT_LV_UI);          // the level selection opened
EVENT(84, ON_CLICK_SELECT_LV_START_BTN);  // the level selection's start button was pressed
EVENT(126, ON_TAB_CLOSE, void(Tab));      // a lobby tab closed
EVENT(127, ON_TAB_OPEN, void(Tab));       // a lobby tab opened
EVENT(128, ON_TRY_SELECT_TAB);            // the button of the open lobby tab was pressed again
EVENT(167, ON_JUMP_MAINLEVEL, void(int approachId));  // go to the main levels
EVENT(168, ON_JUMP_MASTERS, void(int approachId));    // go to the masters
EVENT(169, ON_JUMP_COACH_RECRUIT);                    // go to recruiting
EVENT(171, ON_JUMP_MAIN_INTERFACE);                   // go to the lobby home
EVENT(172, ON_JUMP_DRESS_UP);                         // go to the outfits
EVENT(173, ON_JUMP_BOTTLE);                           // go to the bottles
EVENT(174, ON_JUMP_PROTEIN_POWDER);                   // go to the protein powder
EVENT(175, ON_JUMP_RACKET);                           // go to the rackets
EVENT(176, ON_JUMP_SNEAKERS);                         // go to the shoes
EVENT(177, ON_JUMP_COACH);                            // go to the coaches
EVENT(179, ON_JUMP_CHALLENGE);                        // go to the challenge
EVENT(181, ON_JUMP_DAILYTASK);                        // go to the daily tasks
EVENT(182, ON_JUMP_SPECIALIZEDTRAINING);              // go to specialised training
EVENT(183, ON_JUMP_GOTO);                             // another page was requested
EVENT(186, On_OPEN_SELECTLV);                         // follows ON_OPEN_SELECT_LV_UI
EVENT(187, On_OPEN_MASTERS);                          // the masters panel opened
EVENT(188, ON_OPEN_MAIN);                             // one frame after UIMAIN_OPEN
EVENT(191, ON_VIEW_CHANGE, void(std::string name));   // the top panel changed

// Unused. Do not reuse the numbers.
EVENT(59, ON_OPEN_UI_SELECTION);
EVENT(60, ON_CLICK_UI_SELECTION_START_BTN);
EVENT(81, ON_CLOSE_UI_SELECTION);
EVENT(135, ON_PREPARE_TAB_CLICK);
EVENT(170, ON_JUMP_GIFT_BOX);
EVENT(178, ON_JUMP_ELITE);
EVENT(180, ON_JUMP_COACH_COLLECT);
