/*
 * Answers a match's questions about the player by reading the data modules behind Datas() at the
 * moment of each call. The object keeps no copy, so a changed score or level shows up in the next
 * call. Two flags steer the answers: hasEnterView tells whether the character can be built yet,
 * and isPVE selects where robot portraits come from.
 */
#include "data/match/player_facts_from_data.h"

#include <fmt/format.h>

#include "config/tables/tower_conf.h"
#include "data/guide/plot_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/challenge_data.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "data/user_info_creator.h"

// Returns the player's character. It is empty until the server has sent the player's data.
ActorInfo PlayerFactsFromData::GenActorInfo() const {
    return Datas().userData->hasEnterView ? Datas().actorData->GenActorInfo() : ActorInfo();
}

// Maps sexType to 0 or 1: 1 stays 1, and every other value becomes 0.
int PlayerFactsFromData::PlayerSex() const {
    return Datas().userData->sexType == 1 ? 1 : 0;
}

int PlayerFactsFromData::HighestRankScore() const {
    return Datas().rankData->hisRankScore;
}

int PlayerFactsFromData::BestLevel() const {
    return Datas().battleLvData->BestLv();
}

int PlayerFactsFromData::BattleLevel() const {
    return Datas().userData->battleLevel;
}

// Returns an empty string if there is no current floor, so callers must handle a missing map name.
std::string PlayerFactsFromData::TowerMap() const {
    const Configs::TowerConf* floor = Datas().challengeData->CurFloorBean();
    return floor ? floor->Map : "";
}

bool PlayerFactsFromData::IsOpenFunction(Configs::FunctionMark function) const {
    return Datas().userData->IsOpenFunction(function);
}

// Returns whether the lobby shows the player's character, which requires the player's data from the
// server.
bool PlayerFactsFromData::HasCharacterStage() const {
    return Datas().userData->hasEnterView;
}

bool PlayerFactsFromData::IsPVE() const {
    return Datas().battleLvData->isPVE;
}

// In PVE, avatar 7 is looked up as the plot icon "icon-7"; otherwise the ID itself selects the
// avatar URL.
std::string PlayerFactsFromData::GetRobotHeadUrl(int avatarId) const {
    return IsPVE() ? PlotData::GetHeadIcon(fmt::format("icon-{}", avatarId))
                   : UserInfoCreator::GetAvatarUrl(avatarId);
}
