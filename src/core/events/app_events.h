// What the application announces: its start, the account, the connection, taps.
#pragma once

#include <string>

#include "core/events/event.h"

EVENT(0, ON_CONFIG_INIT_FINISH);  // the config tables are loaded
// The connection is lost for good: what to tell the player.
EVENT(1, ON_NET_ERROR, void(std::string text));
// The account logged in on another device: what to tell the player.
EVENT(2, ON_ACCOUNT_OTHER_LOGIN, void(std::string text));
EVENT(3, ON_ACCOUNT_BAN, void(std::string text));  // the account is banned: what to tell the player
EVENT(4, ON_ACCOUNT_LOGIN);                        // logged in to the account
EVENT(5, ON_ACCOUNT_LOGOUT);                       // logged out of the account
EVENT(14, ON_CLICK_ANY);                           // the primary pointer went down somewhere
// The privacy agreement was accepted or refused.
EVENT(195, ON_PROTOCOL_STATE_CHANGE, void(bool isAccepted));

// Neither sent nor heard; their numbers stay taken.
EVENT(6, Enter_View);
