/*
 * Applies COMPONENT to both view classes here, once, rather than in each file that includes their
 * header.
 */
#include "ui/framework/ui_view.h"

#include "engine/scene/component_type.h"

COMPONENT(UIView);
COMPONENT(UIViewProperties);
