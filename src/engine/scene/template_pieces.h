// Pieces are templates that are inserted into other templates. The first line of a piece lists its
// parameters and their defaults; $ inserts the value of a parameter:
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
// Another template inserts the piece into one of its nodes, whose other lines change the piece:
//
//   /btnClaim right=24 width=150
//     use Button text="领取" look=gain
//     Image shadow=Card               adds a shadow to the piece's Image
//     /label
//       Text fontSize=26              changes the Text of the piece's label
//
// A field that gets null keeps the component's default. `use Button` refers to the template
// AssetRaw/Prefabs/ui/pieces/Button.prefab.
#pragma once

#include <functional>

#include "engine/scene/template_text.h"

namespace engine {

using TemplateBlocks = std::vector<TemplateBlock>;
// Returns the parsed text of the piece with this path, or null if the file does not exist. `line`
// is the line of the template that inserts the piece.
using FindPiece =
    std::function<std::shared_ptr<const TemplateBlocks>(const std::string& path, int line)>;

bool IsPiece(const TemplateBlocks& blocks);
// Returns the blocks of a template after replacing each `use` line by the contents of the piece.
// Throws TemplateError.
TemplateBlocks ExpandPieces(const TemplateBlocks& blocks, const FindPiece& find);

}  // namespace engine
