// What the server knows about a player's progress in addition to the responses in PlayerAccount.
// Both structs are saved as one object, the "notes" in the account's file.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "config/tables/enums.h"
#include "engine/files/json.h"
#include "engine/files/record_names.h"

namespace server {

using Configs::PlayerAction;

// An item and its count, saved as the list [item, count].
struct ItemCount {
    int item = 0;
    int count = 0;
};
bool ReadJson(engine::RecordReader& reader, const engine::Json& json, ItemCount& value);
void WriteJson(engine::Json& json, const ItemCount& value);

// Progress that is reset each day.
struct DailyProgress {
    std::map<int, int> actions;  // how often the player did each PlayerAction today
    std::vector<int> claimedMissions;
    int activityPoints = 0;  // points for the missions claimed today
    std::vector<int> claimedActivityRewards;
    std::map<int, int> shopRefreshes;  // shop id -> refreshes today
    int prizeDraws = 0;
};
RECORD_NAMES(DailyProgress, (actions, "today"), (claimedMissions, "claimedToday"),
             (activityPoints, "activity"), (claimedActivityRewards, "activityToday"),
             (shopRefreshes, "refreshed"), (prizeDraws, "drawsToday"))

struct PlayerProgress {
    // Days and weeks are numbered as in server_clock.h.
    std::int64_t lastDay = 0;    // the latest day on which the player has played
    std::int64_t daysAhead = 0;  // how far ServerTime() is ahead of the machine's clock
    int daysPlayed = 0;
    std::int64_t lastWeek = 0;  // the latest week in which the player has played; 0: none

    // Matches and training that the player has started but not finished. Each field is an id from
    // the table of its kind, or 0.
    int startedLevel = 0;
    int startedDuel = 0;  // 1: a duel has been started
    int startedTowerFloor = 0;
    int startedChairperson = 0;
    int startedTraining = 0;
    bool isTrainingFree = false;  // whether the started training was one of the day's free ones

    int rewardedChapters = 0;
    // The ids of the opponents that the next duel must not repeat: those of the last match and the
    // last duel.
    int lastOpponent = 0;
    int lastDuelOpponent = 0;
    int bestRating = 0;  // the best rating of any duel
    // The reward of the last match, if the player can still get it a second time.
    std::vector<ItemCount> repeatableReward;

    std::map<int, int> actions;  // how often the player did each PlayerAction
    std::vector<int> claimedMainMissions;
    std::vector<int> claimedAchievements;
    std::vector<int> endedStories;
    std::vector<int> endedGuides;

    std::map<int, int> purchases;       // goods id -> purchases since the shop was refreshed
    std::map<int, int> adsWatched;      // goods id -> advertisements watched for the next purchase
    std::vector<std::string> adTokens;  // tokens for watched advertisements that are not used yet
    int prizeDraws = 0;

    std::int64_t lastMail = 100;                               // id of the newest mail
    std::map<std::int64_t, std::vector<ItemCount>> mailItems;  // mail id -> its items
};
RECORD_NAMES(PlayerProgress, (lastDay, "day"), (daysAhead, "daysAhead"), (daysPlayed, "daysPlayed"),
             (lastWeek, "week"), (startedLevel, "level"), (startedDuel, "duel"),
             (startedTowerFloor, "tower"), (startedChairperson, "chairperson"),
             (startedTraining, "training"), (isTrainingFree, "freeTraining"),
             (rewardedChapters, "chapterRewards"), (lastOpponent, "lastRival"),
             (lastDuelOpponent, "lastDuelRival"), (bestRating, "bestRating"),
             (repeatableReward, "doubled"), (actions, "ever"), (claimedMainMissions, "claimedMain"),
             (claimedAchievements, "claimedEver"), (endedStories, "endedPlots"),
             (endedGuides, "endedGuides"), (purchases, "bought"), (adsWatched, "adsWatched"),
             (adTokens, "adTokens"), (prizeDraws, "draws"), (lastMail, "lastMail"),
             (mailItems, "presents"))

}  // namespace server
