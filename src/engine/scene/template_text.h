// The text format of object trees:
//
//   /UISetting fill                   a node with attributes
//     UISettingProperties             a component of this node,
//       rows = [{name: "音量", max: 1},    with fields in the same line or below
//               {name: "音效", max: 1}]
//     /Panel active=false left=24 right=24 height=300
//       Image sprite=ui/common/panel.png color=#F4F1E8
//       Button target=@Title          @ refers to a node (template_reference.h)
//       /Title
//     /Close right=16 top=16
//       use Button text="关闭"         inserts another template (template_pieces.h)
//   clip Show                         other blocks, such as clips, belong to the whole template
//     length = 0.3
//
// Indentation shows which lines belong to a block. Values are written as in JSON, but words need no
// quotes; a word without a value is true. A # between spaces starts a comment. For the position of
// UI nodes, see template_place.h.
#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/result.h"

namespace engine {

struct TemplateBlock {
    struct Field {
        std::string name;
        nlohmann::ordered_json value;
        int line;
    };

    const Field* Find(std::string_view field) const;
    // Replaces the field of the same name, or adds a new one.
    void Set(Field field);

    std::string keyword;  // "/" for a node, else the first word of the line
    std::string name;     // the name of the node, part or piece
    int line = 0;
    std::vector<Field> fields;
    std::vector<TemplateBlock> blocks;
};

struct TemplateError {
    int line;
    std::string what;
};

// Returns the blocks that are not inside another one, in their order. Errors name the file and the
// line.
Result<std::vector<TemplateBlock>> ParseTemplateText(std::string_view text, std::string_view file);

}  // namespace engine
