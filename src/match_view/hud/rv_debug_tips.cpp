/*
 * Registers the component RVDebugTips, whose methods are in its header.
 */
#include "match_view/hud/rv_debug_tips.h"

#include "engine/scene/component_type.h"

COMPONENT(RVDebugTips);
