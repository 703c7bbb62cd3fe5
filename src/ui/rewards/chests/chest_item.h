// Shows an item of a chest: its icon on the background for its quality. Fragments have the quality
// of the equipment that they belong to.
#pragma once

#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "data/items_data.h"
#include "ui/framework/ui_mgr.h"

inline void ShowChestItem(engine::Image& icon, engine::Image& background, int itemId) {
    const Configs::ItemConf* const item = ItemConfManager::Get(itemId);
    if (!item) return;
    int quality = item->Quality;
    if (item->ItemType == Configs::SysItemType::EquipFragment)
        if (const Configs::Equip1* equip = Equip1Manager::Get(item->Value))
            quality = equip->Quality;
    ItemsData::SetIconSprite(icon, *item);
    UIMgr::SetSprite(background, ItemsData::GetItemRareBgIcon(quality));
}
