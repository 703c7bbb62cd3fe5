#include "data/player_helper.h"

#include "config/tables/level_conf.h"
#include "data/player_datas.h"
#include "data/user_datas.h"

bool PlayerHelper::IsPlayerFemaleSex() {
    return PlayerDatas::GetInstance().userData->sexType == 0;
}

std::string PlayerHelper::GetLevelName(int lv) {
    const Configs::LevelConf* level = LevelConfManager::Get(lv);
    if (!level) level = LevelConfManager::Get(1);
    return level ? level->LevelName : "";
}
