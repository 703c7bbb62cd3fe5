// Where a node of the UI is, in the words of whoever draws it:
//
//   /Mask fill                                  all of its parent
//   /Close right=16 top=16 width=64 height=64   in the upper right corner
//   /Title top=38 height=54 left=48 right=48    a strip below the upper edge
//   /Badge width=26 height=26 x=20              20 to the right of the middle
//
// An axis of which nothing is said fills the parent. The pivot is the middle unless pivot=[x, y]
// says otherwise; it moves nothing.
#pragma once

#include "engine/scene/template_text.h"

namespace engine {

bool IsPlaceAttribute(std::string_view name);
// Of these attributes, those that `own` says nothing against stay. One axis is settled by two.
void KeepOldPlace(TemplateBlock& node, const std::vector<TemplateBlock::Field>& old);
// Turns the attributes of the node and of all below it into fields of their rectangles.
void ExpandPlaces(TemplateBlock& node);

}  // namespace engine
