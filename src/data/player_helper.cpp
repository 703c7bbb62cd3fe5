#include "data/player_helper.h"

#include "data/player_datas.h"
#include "data/user_datas.h"

bool PlayerHelper::IsPlayerFemaleSex() {
    return PlayerDatas::GetInstance().userData->sexType == 0;
}
