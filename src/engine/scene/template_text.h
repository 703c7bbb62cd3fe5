// The text in which object trees are written:
//
//   /UISetting                        a node; its attributes may follow its name
//     Rectangle anchorMax=[1, 1]      a component of that node, with fields
//     UISettingProperties
//       title = @Panel/Title          more fields, a line each; @ names a node, from the root down
//       rows = [{name: "音量", max: 1},
//               {name: "音效", max: 1}]
//     /Panel active=false
//       Image sprite=ui/common/panel.png color=#F4F1E8
//   clip Show                         other blocks: clips belong to the template as a whole
//     length = 0.3
//
// Indentation says what belongs to what. Values are written as in JSON, where words need no quotes.
// A # after a blank, with a blank behind it, starts a comment.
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

    std::string keyword;  // "/" for a node, else the first word of the line
    std::string name;     // of a node, clip and the like
    int line = 0;
    std::vector<Field> fields;
    std::vector<TemplateBlock> blocks;
};

// The top level of the text, in order; a mistake is named with file and line.
Result<std::vector<TemplateBlock>> ParseTemplateText(std::string_view text, std::string_view file);

}  // namespace engine
