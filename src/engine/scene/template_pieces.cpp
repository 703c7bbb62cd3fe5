#include "engine/scene/template_pieces.h"

#include <nlohmann/json.hpp>

#include "engine/files/json.h"
#include "engine/scene/template_place.h"

namespace engine {
namespace {

constexpr std::string_view Given = "given", Use = "use";

using Arguments = std::vector<TemplateBlock::Field>;

const Json* FindArgument(const Arguments& arguments, std::string_view name) {
    for (const TemplateBlock::Field& argument : arguments)
        if (argument.name == name) return &argument.value;
    return nullptr;
}

// Inserts arguments into a word. With the argument look=main, "$look" becomes the value "main" and
// "$(look)Low" becomes "mainLow".
Json FillWord(const Arguments& arguments, const std::string& word) {
    if (word.starts_with('$'))
        if (const Json* argument = FindArgument(arguments, std::string_view(word).substr(1)))
            return *argument;
    std::string filled = word;
    for (std::size_t at = 0; (at = filled.find("$(", at)) != filled.npos;) {
        const std::size_t end = filled.find(')', at);
        if (end == filled.npos) break;
        const Json* argument = FindArgument(arguments, filled.substr(at + 2, end - at - 2));
        if (!argument) break;
        const std::string text = argument->is_string() ? argument->get<std::string>()
                                 : argument->is_null() ? ""
                                                       : argument->dump();
        filled.replace(at, end + 1 - at, text);
        at += text.size();
    }
    return filled;
}

// Returns false if the block has an "if" attribute whose value is null or false.
bool IsIncluded(const TemplateBlock& expanded, const TemplateBlock& block) {
    if (!block.Find("if")) return true;
    const TemplateBlock::Field* condition = expanded.Find("if");
    return condition && condition->value != Json(false);
}

// Expands one template: replaces its parameters by their values, and its `use` lines by pieces.
class Expansion {
  public:
    // `useLine` is the line of the template that inserts the piece. Errors in the piece name this
    // line. 0: no piece is expanded, and errors name the line in which they are.
    Expansion(const FindPiece& find, Arguments arguments, int useLine = 0)
        : find_(find), arguments_(std::move(arguments)), useLine_(useLine) {}

    TemplateBlock Expand(const TemplateBlock& block) const {
        TemplateBlock expanded{.keyword = block.keyword, .line = Line(block.line)};
        if (const Json name = FillWord(arguments_, block.name); name.is_string())
            expanded.name = name;
        for (const TemplateBlock::Field& field : block.fields) {
            Json value = Fill(field.value);
            if (!value.is_null())
                expanded.fields.push_back({field.name, std::move(value), Line(field.line)});
        }
        std::size_t ofPieces = 0;
        for (const TemplateBlock& inner : block.blocks) {
            TemplateBlock filled = Expand(inner);
            if (!IsIncluded(filled, inner)) continue;
            std::erase_if(filled.fields, [](const auto& field) { return field.name == "if"; });
            if (filled.keyword == Use)
                ofPieces += AddPiece(filled, expanded, ofPieces);
            else
                AddOwn(std::move(filled), expanded, ofPieces);
        }
        return expanded;
    }

  private:
    int Line(int own) const { return useLine_ ? useLine_ : own; }

    Json Fill(const Json& value) const {
        if (value.is_string()) return FillWord(arguments_, value.get_ref<const std::string&>());
        if (!value.is_structured()) return value;
        Json filled = value;
        for (Json& element : filled) element = Fill(element);
        return filled;
    }

    // Inserts the piece that `use` names into the node, before the block with index `before`.
    // Returns the number of blocks that were added.
    std::size_t AddPiece(const TemplateBlock& use, TemplateBlock& node, std::size_t before) const {
        const std::string path = "AssetRaw/Prefabs/ui/pieces/" + use.name + ".prefab";
        const auto piece = find_(path, use.line);
        if (!piece || !IsPiece(*piece))
            throw TemplateError{use.line, fmt::format("there is no piece {}", use.name)};
        const Expansion expansion(find_, MakeArguments(*piece, use), use.line);
        TemplateBlock root = expansion.Expand(piece->back());
        Merge(root.fields, node);
        const auto position = node.blocks.begin() + static_cast<std::ptrdiff_t>(before);
        node.blocks.insert(position, std::make_move_iterator(root.blocks.begin()),
                           std::make_move_iterator(root.blocks.end()));
        return root.blocks.size();
    }

    static Arguments MakeArguments(const TemplateBlocks& piece, const TemplateBlock& use) {
        Arguments arguments = piece.front().fields;
        for (const TemplateBlock::Field& field : use.fields) {
            const auto given = std::find_if(arguments.begin(), arguments.end(),
                                            [&](auto& known) { return known.name == field.name; });
            if (given != arguments.end()) {
                given->value = field.value;
                continue;
            }
            std::string known;
            for (const auto& argument : arguments)
                known.append(known.empty() ? "" : ", ").append(argument.name);
            throw TemplateError{
                field.line, fmt::format("the piece {} has no parameter {}; its parameters are {}",
                                        use.name, field.name, known)};
        }
        return arguments;
    }

    // Adds the attributes in `old`, which come from a piece, to a node of the template. Attributes
    // that the node already has keep their values.
    static void Merge(const std::vector<TemplateBlock::Field>& old, TemplateBlock& node) {
        KeepOldPlace(node, old);
        for (const TemplateBlock::Field& field : old)
            if (!IsPlaceAttribute(field.name) && !node.Find(field.name)) node.Set(field);
    }

    // Adds a block of the template to a node. The node's first `ofPieces` blocks come from pieces.
    // If one of them has the same keyword and name, the template's block changes it instead of
    // being added.
    static void AddOwn(TemplateBlock own, TemplateBlock& node, std::size_t ofPieces) {
        for (std::size_t i = 0; i < ofPieces; ++i) {
            TemplateBlock& old = node.blocks[i];
            if (old.keyword != own.keyword || old.name != own.name) continue;
            if (own.keyword == "/") {
                const std::vector<TemplateBlock::Field> fields = std::move(old.fields);
                old.fields = std::move(own.fields);
                Merge(fields, old);
                const std::size_t inner = old.blocks.size();
                for (TemplateBlock& block : own.blocks) AddOwn(std::move(block), old, inner);
            } else {
                for (TemplateBlock::Field& field : own.fields) old.Set(std::move(field));
            }
            return;
        }
        node.blocks.push_back(std::move(own));
    }

    const FindPiece& find_;
    const Arguments arguments_;
    const int useLine_;
};

}  // namespace

bool IsPiece(const TemplateBlocks& blocks) {
    return blocks.size() > 1 && blocks.front().keyword == Given && blocks.back().keyword == "/";
}

TemplateBlocks ExpandPieces(const TemplateBlocks& blocks, const FindPiece& find) {
    const bool isPiece = IsPiece(blocks);
    const Expansion expansion(find, isPiece ? blocks.front().fields : Arguments());
    TemplateBlocks expanded;
    for (const TemplateBlock& block : blocks)
        if (!isPiece || &block != &blocks.front()) expanded.push_back(expansion.Expand(block));
    return expanded;
}

}  // namespace engine
