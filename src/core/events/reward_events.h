// Events of purchases and rewards: shop, mail, tasks, chests, platform rewards.
#pragma once

#include "core/events/event.h"

namespace Player {
class NotifyReward;
}  // namespace Player

EVENT(12, ON_GOODS_BUY_SUCCESS);     // a purchase succeeded
EVENT(40, ON_REWARD_LIST_CLOSE);     // the list of rewards closed
EVENT(70, ON_CLICK_TASK_BTN);        // the lobby's task button was pressed
EVENT(71, ON_OPEN_TASK_UI);          // the task panel opened
EVENT(72, ON_CLICK_CLOSE_TASK_BTN);  // the task panel's close button was pressed
EVENT(76, ON_CLOSE_TASK_UI);         // the task panel closed
EVENT(123, ON_SHOP_BUY);             // the player bought something in a shop
EVENT(124, ON_ALL_SHOP_REFRESH);     // the goods of all shops changed
// The mail with this ID changed; -1: several mails changed.
EVENT(125, ON_EMAIL_UPDATE, void(std::int64_t mailId));
EVENT(132, ON_RECEIVE_LEAD_MISSION);                    // the main mission changed
EVENT(137, ON_REWARD_RSP, void(Player::NotifyReward));  // the server sent a reward
EVENT(138, ON_OPEN_CHEST_RSP);                          // a chest was opened
EVENT(139, ON_RECEIVE_DAY_TASK);                        // a daily task's reward was claimed
EVENT(165, ON_SIGN_IN_STATE_UPDATE);      // the rewards for signing in on seven days changed
EVENT(166, ON_GENERAL_ITEM_POPUP_CLOSE);  // the pop-up that describes an item closed
EVENT(190, ON_REWARD_ANIMATION_CLOSE);    // the panel with the reward animation closed
// The reward for Douyin players can be claimed. No code sends this event yet.
EVENT(196, ON_CAN_GET_TIKTOK_REWARD);
EVENT(197, ON_GET_TIKTOK_REWARD);  // the reward for Douyin players was claimed
// The reward for players who open the game from Bilibili's sidebar was claimed.
EVENT(198, ON_GET_BILIBILI_ENTRY_REWARD);
// The reward for players who add Bilibili's shortcut to their desktop was claimed.
EVENT(199, ON_GET_BILIBILI_DESKTOP_REWARD);
EVENT(201, ON_NEW_DAY);  // a new day on the server: daily limits and tasks start again
