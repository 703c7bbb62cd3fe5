/*
 * Keeps the level of the character's exercise and works out from the table Exercise what further
 * levels cost and add. The level is taken from the server's snapshot or response, not counted up
 * here. The red dot and AffordableLevels() follow the same two limits: gold, and an account level
 * at least as high as the exercise level to reach.
 */
#include "data/growth/exercise_data.h"

#include "config/power_of.h"
#include "config/tables/exercise.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/exercise.h"
#include "gameserver/exercise.pb.h"
#include "gameserver/player.pb.h"

void ExerciseData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    if (snapshot.has_playerexercise()) data = {.lv = snapshot.playerexercise().lv()};
}

void ExerciseData::UpgradeLv(std::function<void()> done) {
    AskForAnyResponse(Server().Exercise().UpgradeLevel(),
                      [this, done = std::move(done)](const Exercise::UpgradeLevelRsp& response) {
                          if (!response.has_data()) return;
                          // Stored before `done` and the event, so that both already find the new
                          // level.
                          data = {.lv = response.data().lv()};
                          if (done) done();
                          Dispatch(EventsDef::ON_EXERCISE_RED_POINT);
                      });
}

bool ExerciseData::GetRedPoint() const {
    const Configs::Exercise* const current = data ? ExerciseManager::Get(data->lv) : nullptr;
    const Configs::Exercise* const next = current ? ExerciseManager::Get(current->Id + 1) : nullptr;
    if (!next) return false;
    const PlayerDatas& player = Datas();
    const std::int64_t gold = player.itemDatas->GetGoldCount();
    const int level = player.userData->accountLevel;
    engine::Log::Info("Exercise", "{}/{}, {}/{}", gold, current->CoinNum, level, next->Id);
    // The price of a level is in the row before it: going from 5 to 6 costs the CoinNum of row 5
    // and needs account level 6.
    return gold >= current->CoinNum && level >= next->Id;
}

AffordableGain ExerciseData::AffordableLevels() const {
    const auto attributesOf = [](const Configs::Exercise& level) {
        using enum Configs::Attribute;
        return std::map<int, int>{{int(AttributePower), level.Power},
                                  {int(AttributeStamina), level.Stamina},
                                  {int(AttributeEndurance), level.Endurance}};
    };
    const Configs::Exercise* const current = data ? ExerciseManager::Get(data->lv) : nullptr;
    if (!current) return {};
    std::int64_t gold = Datas().itemDatas->GetGoldCount();
    const Configs::Exercise* last = current;  // the highest level that the player can buy now
    // Buys level by level on paper. With exercise level 3, account level 5, 250 gold and a price
    // of 100 in rows 3 and 4, it ends at level 5 with 50 gold left.
    while (last->Id < Datas().userData->accountLevel && gold >= last->CoinNum) {
        const Configs::Exercise* const next = ExerciseManager::Get(last->Id + 1);
        if (!next) break;
        gold -= last->CoinNum;
        last = next;
    }
    AffordableGain gain;
    // If no level is affordable, `last` is still `current`, and the gain is 0.
    gain.Add(last->Id - current->Id, attributesOf(*current), attributesOf(*last));
    return gain;
}
