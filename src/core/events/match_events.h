// Events of a match, for its view and its guides.
#pragma once

#include "core/events/event.h"

class Actor;
enum class LostBy;
struct HitInfo;

EVENT(13, ON_MAP_LOAD_FINISH);                     // the match scene is loaded
EVENT(15, ON_PLAYER_HIT, void(HitInfo));           // a player hit the shuttle
EVENT(17, ON_GAME_START);                          // a match begins
EVENT(18, ON_HOME_HIT_ON_NET);                     // a shot of the home side reached the net
EVENT(19, ON_AWAY_HIT_ON_NET);                     // a shot of the away side reached the net
EVENT(20, ON_PLAYER_SCORE, void(bool isHomeWin));  // a player scored a point
EVENT(21, ON_BATTLE_SERVE);                        // a player served
EVENT(22, OnActorInit);                            // a player appeared on the court
EVENT(23, ON_SINGLE_FINISH);                       // a rally is over
EVENT(24, ON_ROUND_START);                         // a rally begins
EVENT(25, ON_READY_FROM_SINGLE_FINISH);  // a rally begins, but not the first one of the match
EVENT(26, ON_SKILL_ACTIVE, void(int configId));    // this skill takes effect
EVENT(27, ON_SKILL_INACTIVE, void(int configId));  // the effect of this skill ends
EVENT(28, ON_GAME_STATE_READY);                    // the players are ready for the serve
EVENT(29, ON_BATTLE_END);                          // the match is over
EVENT(30, ON_TRY_HIT);                             // the player has swiped to hit the shuttle
EVENT(31, ON_START_BULLET_TIME);                   // bullet time (slow motion) begins
EVENT(32, ON_INGAME_TIPS_POPUP);                   // the message at the start of a match closed
EVENT(33, ON_HIT_RESULT_DOWNPOINT);                // the point where the shuttle will land is known
EVENT(34, ON_SPECIALTY_SCORE_CHANGE);              // the score of specialised training changed
EVENT(35, ON_SPECIALTY_GET_SCORE);                 // a target of specialised training was hit
EVENT(36, ON_DRINK_VIEW_LOGIC_END);                // the scene in which players drink is over
EVENT(200, ON_SWIPE_FAIL, void(LostBy mistake));   // the player swiped at the wrong time
// The skill of a drink takes effect for this player.
EVENT(121, ON_DRINK_TRIGGER_SKILL, void(Actor*, int skillId, int timesLeft));
EVENT(122, ON_DRINK_FINISH);  // the players have drunk, and their drinks take effect
EVENT(189, ON_TIMELINE_PLAY_END, void(int id));  // a cut-scene ended
// The panel of specialised training opened or closed.
EVENT(193, ON_UISPECIALTY_OPEN_STATE_CHANGE, void(bool isOpen));

// Deleted events, which nothing sends or receives. Their numbers must not be reused.
EVENT(16, ON_AUTO_HIT);
