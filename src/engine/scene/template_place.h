// Attributes for the position and size of UI nodes:
//
//   /Mask fill                                  all of its parent
//   /Close right=16 top=16 width=64 height=64   in the upper right corner
//   /Title top=38 height=54 left=48 right=48    a strip below the upper edge
//   /Badge width=26 height=26 x=20              20 to the right of the middle
//
// Along an axis without attributes, the node fills its parent. The pivot is the middle of the node;
// pivot=[x, y] changes it, but does not move the node.
#pragma once

#include "engine/scene/template_text.h"

namespace engine {

bool IsPlaceAttribute(std::string_view name);
// Adds the position and size attributes in `old`, which come from a piece, to a node. Leaves out
// those that contradict the node's own attributes, so that each axis has at most two.
void KeepOldPlace(TemplateBlock& node, const std::vector<TemplateBlock::Field>& old);
// Replaces the position and size attributes of the node, and of all nodes below it, by fields of
// their Rectangle components.
void ExpandPlaces(TemplateBlock& node);

}  // namespace engine
