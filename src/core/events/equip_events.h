// Events of equipment, bottles, protein powders and drinks.
#pragma once

#include "core/events/event.h"

namespace Configs {
enum class EquipPart : int;
}  // namespace Configs

EVENT(82, ON_CLOSE_EQUIP_UI);                           // the equipment panel closed
EVENT(89, ON_EQUIP_WEAR, void(Configs::EquipPart));     // equipment was put on in this slot
EVENT(91, ON_EQUIP_DATA_UPDATE, void(int id));          // the data of this equipment changed
EVENT(93, ON_EQUIP_RACKET_SHOW_REFRESH, void(int id));  // this racket was upgraded: redraw it
// The red notification dots of the equipment may have changed.
EVENT(94, ON_EQUIP_RP_CHECK);
EVENT(95, ON_EQUIP_ITEM_CLICK, void(int id));  // this item was pressed in the equipment panel
EVENT(96, ON_EQUIP_UPGRADE, void(int id));     // this equipment was upgraded
EVENT(97, ON_EQUIP_RED_POINT_UPDATE);          // the red notification dots of the equipment changed
// A bottle or protein powder was put on in this slot.
EVENT(98, ON_CONSUME_WEAR, void(Configs::EquipPart));
// The panel that presents new or upgraded equipment closed.
EVENT(136, ON_CLOSE_EQUIP_EVOLVE);
EVENT(140, ON_CONSUME_SELECT, void(int id));  // this drink was selected
EVENT(141, ON_CONSUME_REFRESH);               // the player's drinks changed
EVENT(142, ON_CONSUME_UPDATE, void(int id));  // the data or the countdown of this drink changed
EVENT(143, ON_CONSUME_REFRESH_STATE);         // request: redraw the list of drinks
EVENT(144, ON_CONSUME_RP_CHECK);  // the red notification dots of the drinks may have changed
EVENT(184, ON_OPEN_EQUIP);        // the equipment panel opened

// Deleted events, which nothing sends or receives. Their numbers must not be reused.
EVENT(41, ON_CLICK_EQUIP_ITEM);
EVENT(90, ON_EQUIP_UNLOCK);
EVENT(92, ON_EQUIP_RACKET_SELECT);
