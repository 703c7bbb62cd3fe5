/*
 * Turns attributes such as left, width and x into the anchors, pivot, position and size of a
 * Rectangle block. Both axes go through the same code, which gets the attribute names from an
 * Axis. When a piece is inserted, KeepOldPlace decides which of its attributes still fit the
 * node's own. ExpandPlaces must come after that, because it erases the attributes it converts.
 */
#include "engine/scene/template_place.h"

#include <nlohmann/json.hpp>
#include <optional>

#include "engine/files/records.h"

namespace engine {
namespace {

struct Axis {
    // The names of the attributes for one axis, such as left, right, width and x.
    const char *near, *far, *size, *shift;
};
constexpr Axis Horizontal{"left", "right", "width", "x"}, Vertical{"bottom", "top", "height", "y"};
constexpr std::string_view Fill = "fill", Pivot = "pivot";

// The anchors are fractions of the parent, and size is added to the distance between them: with
// anchors 0 and 1, a size of 0 fills the parent and a negative one leaves margins.
struct Placed {
    float anchorMin, anchorMax, position, size;
};

std::optional<float> Number(const TemplateBlock& node, const char* name) {
    const TemplateBlock::Field* field = node.Find(name);
    if (!field) return {};
    if (!field->value.is_number())
        throw TemplateError{field->line, fmt::format("{}: expected a number", name)};
    return field->value.get<float>();
}

Placed Place(const TemplateBlock& node, const Axis& axis, float pivot) {
    const auto near = Number(node, axis.near), far = Number(node, axis.far),
               size = Number(node, axis.size), shift = Number(node, axis.shift);
    if ((near && far && size) || (shift && (near || far)))
        throw TemplateError{
            node.line,
            fmt::format("use at most two of {}, {}, {} and {}, and {} only with {}", axis.near,
                        axis.far, axis.size, axis.shift, axis.shift, axis.size)};
    constexpr float DefaultSize = 100;
    // With both edges or neither, the node stretches with its parent. left=48 right=48 gives begin
    // 48 and rest -96, so with pivot 0.5 the position is 0 and the size -96.
    if (!size && !shift && (near.has_value() == far.has_value())) {
        const float begin = near.value_or(0), rest = -begin - far.value_or(0);
        return {0, 1, begin + rest * pivot, rest};
    }
    const float length = size.value_or(DefaultSize);
    if (near) return {0, 0, *near + length * pivot, length};
    // The position is that of the pivot, not of the edge: right=16 width=64 with pivot 0.5 gives
    // -16 - 32 = -48.
    if (far) return {1, 1, -*far - length * (1 - pivot), length};
    return {0.5f, 0.5f, shift.value_or(0) + length * (pivot - 0.5f), length};
}

bool IsOf(const Axis& axis, std::string_view name) {
    return name == axis.near || name == axis.far || name == axis.size || name == axis.shift;
}

}  // namespace

bool IsPlaceAttribute(std::string_view name) {
    return name == Fill || name == Pivot || IsOf(Horizontal, name) || IsOf(Vertical, name);
}

void KeepOldPlace(TemplateBlock& node, const std::vector<TemplateBlock::Field>& old) {
    const auto hasOld = [&](std::string_view name) {
        return std::any_of(old.begin(), old.end(), [&](auto& field) { return field.name == name; });
    };
    // The loop adds to `node`, but the tests must see only what the node set itself, or attributes
    // copied from the piece would count as its own.
    const TemplateBlock own = node;
    for (const Axis& axis : {Horizontal, Vertical}) {
        const bool hasSize = own.Find(axis.size);
        int ownCount = 0;
        for (const char* name : {axis.near, axis.far, axis.size, axis.shift})
            ownCount += own.Find(name) != nullptr;
        // Two own attributes already settle the axis, and the node's own fill rules out the
        // piece's values on an axis that it leaves open.
        if (ownCount > 1 || (ownCount == 0 && own.Find(Fill))) continue;
        // `old` are the attributes that a piece gives the node. If the node itself sets
        // - nothing on this axis, it keeps all of them.
        // - only a size, it keeps the piece's position, unless the piece sets both edges.
        // - only an edge, it keeps the piece's size or, if there is none, the opposite edge.
        if (hasSize && hasOld(axis.near) && hasOld(axis.far)) continue;
        for (const TemplateBlock::Field& field : old) {
            if (!IsOf(axis, field.name)) continue;
            // If the piece has right=16 width=64 and the node left=10, the width is kept and right
            // is dropped, since Place throws on all three. A node that sets x takes over just the
            // size.
            if (ownCount == 0 || hasSize || field.name == axis.size ||
                (!hasOld(axis.size) && field.name != axis.shift && !own.Find(axis.shift)))
                if (!own.Find(field.name)) node.Set(field);
        }
    }
    const bool hasPlace = std::any_of(own.fields.begin(), own.fields.end(),
                                      [](auto& field) { return IsPlaceAttribute(field.name); });
    for (const TemplateBlock::Field& field : old)
        if ((field.name == Pivot && !own.Find(Pivot)) || (field.name == Fill && !hasPlace))
            node.Set(field);
}

void ExpandPlaces(TemplateBlock& node) {
    for (TemplateBlock& block : node.blocks)
        if (block.keyword == "/") ExpandPlaces(block);

    const auto isPlace = [](const auto& field) { return IsPlaceAttribute(field.name); };
    // Without such attributes, the node gets no Rectangle here, and one that it already has stays
    // unchanged.
    if (std::none_of(node.fields.begin(), node.fields.end(), isPlace)) return;
    std::array<float, 2> pivot{0.5f, 0.5f};
    if (const TemplateBlock::Field* field = node.Find(Pivot))
        if (!RecordReader().Read(field->value, pivot))
            throw TemplateError{field->line, "pivot: expected [x, y]"};
    const Placed x = Place(node, Horizontal, pivot[0]), y = Place(node, Vertical, pivot[1]);
    std::erase_if(node.fields, isPlace);

    TemplateBlock rectangle{.keyword = "Rectangle", .line = node.line};
    const auto set = [&](const char* name, float x, float y) {
        rectangle.fields.push_back({name, Json::array({x, y}), node.line});
    };
    set("anchorMin", x.anchorMin, y.anchorMin);
    set("anchorMax", x.anchorMax, y.anchorMax);
    set("pivot", pivot[0], pivot[1]);
    set("anchoredPosition", x.position, y.position);
    set("sizeDelta", x.size, y.size);
    const auto own = std::find_if(node.blocks.begin(), node.blocks.end(),
                                  [](const auto& block) { return block.keyword == "Rectangle"; });
    if (own == node.blocks.end()) return void(node.blocks.insert(node.blocks.begin(), rectangle));
    // Fields written in the node's own Rectangle block win over the computed ones.
    for (TemplateBlock::Field& field : own->fields) rectangle.Set(field);
    *own = std::move(rectangle);
}

}  // namespace engine
