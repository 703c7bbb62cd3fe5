// Events of equipment and consumables.
#pragma once

#include "core/events/event.h"

namespace Configs {
enum class EquipPart : int;
}  // namespace Configs

EVENT(82, ON_CLOSE_EQUIP_UI);                           // the equipment panel closed
EVENT(89, ON_EQUIP_WEAR, void(Configs::EquipPart));     // equipment was put on: its slot
EVENT(91, ON_EQUIP_DATA_UPDATE, void(int id));          // equipment changed: its id
EVENT(93, ON_EQUIP_RACKET_SHOW_REFRESH, void(int id));  // redraw a racket after an upgrade
EVENT(94, ON_EQUIP_RP_CHECK);                           // equipment: update the red dots
EVENT(95, ON_EQUIP_ITEM_CLICK, void(int id));           // equipment: an item was pressed: its id
EVENT(96, ON_EQUIP_UPGRADE, void(int id));              // equipment was upgraded: its id
EVENT(97, ON_EQUIP_RED_POINT_UPDATE);                   // equipment: the red dots changed
EVENT(98, ON_CONSUME_WEAR, void(Configs::EquipPart));   // a consumable was put on: its slot
EVENT(136, ON_CLOSE_EQUIP_EVOLVE);                      // the panel of an evolved item closed
EVENT(140, ON_CONSUME_SELECT, void(int id));            // a consumable was selected
EVENT(141, ON_CONSUME_REFRESH);                         // consumables changed
EVENT(142, ON_CONSUME_UPDATE, void(int id));            // a consumable changed
EVENT(143, ON_CONSUME_REFRESH_STATE);                   // consumables: redraw their state
EVENT(144, ON_CONSUME_RP_CHECK);                        // consumables: update the red dots
EVENT(184, ON_OPEN_EQUIP);                              // the equipment panel opened

// Unused. Do not reuse the numbers.
EVENT(41, ON_CLICK_EQUIP_ITEM);
EVENT(90, ON_EQUIP_UNLOCK);
EVENT(92, ON_EQUIP_RACKET_SELECT);
