// The text in which object trees are written:
//
//   /UISetting fill                   a node; its attributes may follow its name
//     UISettingProperties             a component of that node,
//       rows = [{name: "音量", max: 1},    with fields, behind it or a line each
//               {name: "音效", max: 1}]
//     /Panel active=false left=24 right=24 height=300
//       Image sprite=ui/common/panel.png color=#F4F1E8
//       Button target=@Title          @ names a node: one below, or the nearest elsewhere
//       /Title
//     /Close right=16 top=16
//       use Button text="关闭"         another template, made part of this one: template_pieces.h
//   clip Show                         other blocks: clips belong to the template as a whole
//     length = 0.3
//
// Indentation says what belongs to what. Values are written as in JSON, where words need no quotes;
// a word without a value is true. A # after a blank, with a blank behind it, starts a comment.
// Where nodes of the UI are: template_place.h.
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
    // In place of one of that name, if there is any.
    void Set(Field field);

    std::string keyword;  // "/" for a node, else the first word of the line
    std::string name;     // of a node, clip and the like
    int line = 0;
    std::vector<Field> fields;
    std::vector<TemplateBlock> blocks;
};

struct TemplateMistake {
    int line;
    std::string what;
};

// The top level of the text, in order; a mistake is named with file and line.
Result<std::vector<TemplateBlock>> ParseTemplateText(std::string_view text, std::string_view file);

}  // namespace engine
