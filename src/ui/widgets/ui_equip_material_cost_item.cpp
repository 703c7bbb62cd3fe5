#include "ui/widgets/ui_equip_material_cost_item.h"

#include "engine/scene/component_type.h"

COMPONENT(UIEquipMaterialCostItem);
