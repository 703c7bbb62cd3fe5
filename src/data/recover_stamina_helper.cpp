/*
 * Checks by the server's time whether the current recovery period is over and then calls
 * RecoverStamina(). A start time of 0 turns the check off.
 */
#include "data/recover_stamina_helper.h"

#include "config/tables/badminton_consumption.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

COMPONENT(RecoverStaminaHelper);

void RecoverStaminaHelper::OnFrame() {
    // Copies the shared pointer, so the module stays alive during this call.
    const auto items = Datas().itemDatas;
    const double now = engine::Clock::Time();
    if (!items || items->startRecoverStaminaTime == 0 || now < nextDetectTime_ ||
        now < items->nextStaminaRequestTime)
        return;
    // Set even if the period isn't over yet, so its end may be noticed about two seconds late.
    nextDetectTime_ = now + 2;
    const Configs::BadmintonConsumption* const row = BadmintonConsumptionManager::Get(1);
    const std::int64_t passed = Datas().GetServerTime() - items->startRecoverStaminaTime;
    // With a start at 1000 and a RecoveryTime of 300, this is true from 1300 on.
    if (row && passed >= row->RecoveryTime) items->RecoverStamina();
}
