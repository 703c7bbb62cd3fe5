#include "data/player_datas.h"

#include "data/activity_data.h"
#include "data/actor_data.h"
#include "data/ad_data.h"
#include "data/battle_lv_data.h"
#include "data/battle_result_datas.h"
#include "data/chairperson_data.h"
#include "data/challenge_data.h"
#include "data/chest_data.h"
#include "data/coachs_data.h"
#include "data/consumable_data.h"
#include "data/email_data.h"
#include "data/equips_data.h"
#include "data/exercise_data.h"
#include "data/guide_data.h"
#include "data/items_data.h"
#include "data/login_data.h"
#include "data/misc_data.h"
#include "data/plot_data.h"
#include "data/rank_data.h"
#include "data/shop_datas.h"
#include "data/skill_data.h"
#include "data/skin_data.h"
#include "data/story_data.h"
#include "data/task_data.h"
#include "data/user_datas.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"

namespace {

// One may be replaced by what it does itself.
template <class Module>
void Make(std::shared_ptr<Module>& module) {
    if (module) module->EndLife();
    engine::KeepForThisFrame(std::exchange(module, std::make_shared<Module>()));
}

}  // namespace

PlayerDatas& PlayerDatas::GetInstance() {
    return engine::Engine::Part<PlayerDatas>();
}

void PlayerDatas::Init() {
    Make(userData);
    Make(battleResultDatas);
    Make(equipsData);
    Make(consumableData);
    Make(itemDatas);
    Make(actorData);
    Make(coachData);
    Make(loginData);
    Make(miscData);
    Make(adData);
    Make(rankData);
    Make(skinData);
    Make(shopDatas);
    Make(emailData);
    Make(chestData);
    Make(taskData);
    Make(exericeData);
    Make(storyData);
    Make(plotData);
    Make(battleLvData);
    Make(skillData);
    Make(guideData);
    Make(challengeData);
    Make(activityData);
    Make(chairpersonData);
}

void PlayerDatas::OnLogin() {
    userData->OnLogin();
    equipsData->OnLogin();
    itemDatas->OnLogin();
    adData->OnLogin();
    rankData->OnLogin();
    skinData->OnLogin();
    shopDatas->OnLogin();
    chestData->OnLogin();
    taskData->OnLogin();
    storyData->OnLogin();
    plotData->OnLogin();
    skillData->OnLogin();
    guideData->OnLogin();
    challengeData->OnLogin();
    activityData->OnLogin();
    chairpersonData->OnLogin();
}
