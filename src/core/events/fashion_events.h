// Events of the outfits.
#pragma once

#include "core/events/event.h"

namespace Configs {
enum class FashionPart : int;
}  // namespace Configs

EVENT(65, ON_SKIN_CUSTOM_UI_OPEN);                               // the outfit panel opened
EVENT(78, ON_SKIN_CUSTOM_UI_CLOSE);                              // the outfit panel closed
EVENT(115, ON_SKIN_WEAR, void(Configs::FashionPart, int id));    // an outfit was put on
EVENT(116, ON_SKIN_UNLOCK, void(Configs::FashionPart, int id));  // outfit unlocked; never sent
EVENT(117, ON_SKIN_SELECT, void(int id));                        // this outfit was selected
EVENT(118, ON_SKIN_CLICK_NEW);  // the player looked at a new outfit for the first time
EVENT(119, ON_SKIN_NEW);        // the player received a new outfit
EVENT(120, ON_SKIN_SELECT_RACKET, void(int id));  // this racket was selected or changed
