#include "ui/framework/controls/long_press_button.h"

#include "engine/scene/component_type.h"

COMPONENT(LongPressButton);
