/*
 * Looks up a drink's row, fills its frame by quality and its icon by resource, and words the time
 * left of an upgrade, so that the panels show drinks alike.
 */
#include "ui/growth/exercise/drink_texts.h"

#include "config/tables/consumable.h"
#include "core/utils/time_util.h"
#include "data/growth/consumable_data.h"
#include "data/items_data.h"
#include "engine/tasks/log.h"
#include "ui/framework/ui_mgr.h"

const Configs::Consumable* FindDrink(int id) {
    const Configs::Consumable* const drink = ConsumableManager::Get(id);
    if (!drink) engine::Log::Info("Consumable", "[UIConsumable] 没有此配置{}", id);
    return drink;
}

void ShowDrink(const Configs::Consumable& drink, engine::Image& frame, engine::Image& icon) {
    UIMgr::SetSprite(frame, ItemsData::GetItemRareBgIcon(drink.Quality));
    UIMgr::SetSprite(icon, ConsumableData::GetIcon(drink.Resource));
}

std::string UpgradeTimeText(std::int64_t secondsLeft) {
    // An int holds about 68 years of seconds, far beyond an upgrade.
    return "升级中 " + TimeUtil::ConvertTimeSecondToHourMinuteSecond(static_cast<int>(secondsLeft));
}
