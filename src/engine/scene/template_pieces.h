// Templates that are parts of others. What a piece may be given stands on top of it, with what it
// is when nobody says so; $ names it below:
//
//   given text="确定" look=main icon=null
//   /Button height=76
//     Image color=$look lowerColor=$(look)Low cornerRadius=38
//     Button
//     /icon if=$icon width=40         left out when it is null or false
//       Image sprite=$icon
//     /label fill
//       Text text=$text fontSize=30
//
// Another template makes it part of one of its nodes. What else that node has changes the piece:
//
//   /btnClaim right=24 width=150
//     use Button text="领取" look=gain
//     Image shadow=Card               the piece's Image, with a shadow
//     /label
//       Text fontSize=26              and its node
//
// A field that gets null keeps the component's own value. `use Button` stands for the template
// AssetRaw/Prefabs/ui/pieces/Button.prefab.
#pragma once

#include <functional>

#include "engine/scene/template_text.h"

namespace engine {

using TemplateBlocks = std::vector<TemplateBlock>;
// The text of a piece, as it was read; null when there is none.
using FindPiece = std::function<std::shared_ptr<const TemplateBlocks>(const std::string& path)>;

bool IsPiece(const TemplateBlocks& blocks);
// The whole text with the pieces that it uses. Throws TemplateMistake.
TemplateBlocks ExpandPieces(const TemplateBlocks& blocks, const FindPiece& find);

}  // namespace engine
