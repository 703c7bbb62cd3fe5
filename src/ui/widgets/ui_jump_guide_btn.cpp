/*
 * The component only carries ButtonType and has no behaviour here.
 */
#include "ui/widgets/ui_jump_guide_btn.h"

#include "engine/scene/component_type.h"

COMPONENT(UIJumpGuideBtn);
