// Events of ranks and leaderboards.
#pragma once

#include "core/events/event.h"

enum class RankListLocationType : int;
enum class RankListType : int;
namespace CommonProtocol::Commonshare {
class RankItem;
}  // namespace CommonProtocol::Commonshare
namespace Configs {
enum class RankType : int;
}  // namespace Configs

EVENT(109, ON_RANK_ITEM_REWARD_RECORD, void(int id));  // the player claimed this rank reward
EVENT(110, ON_SYNC_RANK_REWARD_RECORD);                // the list of claimed rank rewards changed
EVENT(111, ON_RANK_LIST_TYPE_SELECT, void(RankListType));  // another leaderboard was selected
// Another region was chosen for the leaderboard.
EVENT(112, ON_RANK_LIST_LOCATION_TYPE_SELECT, void(RankListLocationType));
// The server sent the player's own rank.
EVENT(113, ON_RANK_NOTIFY_SELF, void(CommonProtocol::Commonshare::RankItem));
// The server sent the number of players on a leaderboard. Some senders leave out its type.
EVENT(114, ON_RANK_NOTIFY_TOTAL_COUNT, void(Configs::RankType, int count), void(int count));
