// Events of a match, for its view and its guides.
#pragma once

#include "core/events/event.h"

class Actor;
struct HitInfo;

EVENT(13, ON_MAP_LOAD_FINISH);                     // the match scene is loaded
EVENT(15, ON_PLAYER_HIT, void(HitInfo));           // a shot was played
EVENT(17, ON_GAME_START);                          // a match begins
EVENT(18, ON_HOME_HIT_ON_NET);                     // a shot of the home side crossed the net
EVENT(19, ON_AWAY_HIT_ON_NET);                     // a shot of the away side crossed the net
EVENT(20, ON_PLAYER_SCORE, void(bool isHomeWin));  // a point is over
EVENT(21, ON_BATTLE_SERVE);                        // a serve was played
EVENT(22, OnActorInit);                            // both players are on the court
EVENT(23, ON_SINGLE_FINISH);                       // a rally is over
EVENT(24, ON_ROUND_START);                         // a rally begins
EVENT(25, ON_READY_FROM_SINGLE_FINISH);            // a rally begins that is not the first one
EVENT(26, ON_SKILL_ACTIVE, void(int configId));    // a skill starts to act
EVENT(27, ON_SKILL_INACTIVE, void(int configId));  // a skill stops acting
EVENT(28, ON_GAME_STATE_READY);                    // the match is ready to serve
EVENT(29, ON_BATTLE_END);                          // the match is over
EVENT(30, ON_TRY_HIT);                             // the player tries to hit
EVENT(31, ON_START_BULLET_TIME);                   // bullet time begins
EVENT(32, ON_INGAME_TIPS_POPUP);                   // the message at the start of the match is over
EVENT(33, ON_HIT_RESULT_DOWNPOINT);                // the landing point of the shuttle is known
EVENT(34, ON_SPECIALTY_SCORE_CHANGE);              // specialised training: the score changed
EVENT(35, ON_SPECIALTY_GET_SCORE);                 // specialised training: a target was hit
EVENT(36, ON_DRINK_VIEW_LOGIC_END);                // the drink pause is over
EVENT(200, ON_SWIPE_FAIL, void(bool isTooEarly));  // false: too low for a smash
// The skill of a drink takes effect.
EVENT(121, ON_DRINK_TRIGGER_SKILL, void(Actor*, int skillId, int timesLeft));
EVENT(122, ON_DRINK_FINISH);                     // the drink panel of the match is done
EVENT(189, ON_TIMELINE_PLAY_END, void(int id));  // a cut-scene ended
// The panel of specialised training opened or closed.
EVENT(193, ON_UISPECIALTY_OPEN_STATE_CHANGE, void(bool isOpen));

// Unused. Do not reuse the numbers.
EVENT(16, ON_AUTO_HIT);
