#include "ui/framework/behaviours/ui_play_animation.h"

#include "engine/scene/component_type.h"

COMPONENT(UIPlayAnimation);
