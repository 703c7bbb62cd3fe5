// Events of the application: start, account, connection and clicks. See event.h for the format.
#pragma once

#include <string>

#include "core/events/event.h"

EVENT(0, ON_CONFIG_INIT_FINISH);  // the config tables are loaded
// The connection is lost and cannot be restored. `text` is the message for the player.
EVENT(1, ON_NET_ERROR, void(std::string text));
// The account logged in on another device. `text` is the message for the player.
EVENT(2, ON_ACCOUNT_OTHER_LOGIN, void(std::string text));
// The account is banned. `text` is the message for the player.
EVENT(3, ON_ACCOUNT_BAN, void(std::string text));
EVENT(4, ON_ACCOUNT_LOGIN);   // the player logged in
EVENT(5, ON_ACCOUNT_LOGOUT);  // the player logged out
EVENT(14, ON_CLICK_ANY);      // the pointer was pressed anywhere
// The player accepted the privacy agreement. The argument is always true.
EVENT(195, ON_PROTOCOL_STATE_CHANGE, void(bool isAccepted));

// Deleted events, which nothing sends or receives. Their numbers must not be reused.
EVENT(6, Enter_View);
